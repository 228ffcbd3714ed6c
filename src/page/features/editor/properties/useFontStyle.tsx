import type { ReactElement } from "react";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import type { TextAlign } from "#domain/document/shapes/textAligns.ts";
import { CustomFontRegistry } from "#domain/fonts/CustomFontRegistry.ts";
import { TextProperties } from "#domain/text/TextProperties.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { OverrideWash } from "#page/ui/controls/OverrideWash.tsx";
import { Segmented, type SegmentedOption } from "#page/ui/controls/Segmented.tsx";
import { Select } from "#page/ui/controls/Select.tsx";
import { Switch } from "#page/ui/controls/Switch.tsx";
import { FontPicker } from "./FontPicker.tsx";
import type { ShapeUpdate } from "./ShapeUpdate.ts";
import { useFontRegistry } from "./useFontRegistry.ts";

const aligns = (): readonly SegmentedOption<TextAlign>[] => [
  { value: "left", label: t("Align Left"), icon: "alignLeft" },
  { value: "center", label: t("Align Center"), icon: "alignCenter" },
  { value: "right", label: t("Align Right"), icon: "alignRight" },
];

interface FontStyleControls {
  readonly font: ReactElement;
  readonly weight: ReactElement | undefined;
  readonly align: ReactElement;
  readonly italic: ReactElement | undefined;
  readonly uppercase: ReactElement;
}

/** The controls of a font, for one text or several. They show the first and write to all. */
export function useFontStyle(
  first: CanvasShapeModel,
  shapes: readonly CanvasShapeModel[],
  update: ShapeUpdate,
): FontStyleControls {
  const registry = useFontRegistry();
  const state = CustomFontRegistry.controlState(registry, first);
  const weight = state?.effectiveWeight ?? first.fontWeight ?? 400;
  const weights = state
    ? TextProperties.WEIGHTS.filter(({ value }) => state.availableWeights.some((w) => w === value))
    : TextProperties.weightOptions(weight);
  return {
    font: (
      <OverrideWash field="font">
        <FontPicker
          value={first.fontName ?? ""}
          onPick={(font) => update((text) => CustomFontRegistry.applying(text, font))}
        />
      </OverrideWash>
    ),
    weight: CustomFontRegistry.showsMultiWeightPicker(registry, shapes) ? (
      <OverrideWash field="fontWeight">
        <Select
          label={t("Weight")}
          value={weight}
          options={weights}
          onChange={(next) => update((text) => CustomFontRegistry.withWeight(registry, text, next))}
        />
      </OverrideWash>
    ) : undefined,
    align: (
      <OverrideWash field="textAlign">
        <Segmented
          leftToRight
          label={t("Horizontal alignment")}
          value={first.textAlign ?? "center"}
          options={aligns()}
          onChange={(textAlign) => update((text) => ({ ...text, textAlign }))}
        />
      </OverrideWash>
    ),
    italic: CustomFontRegistry.showsMultiItalicToggle(registry, shapes) ? (
      <OverrideWash field="italic">
        <Switch
          label={t("Italic")}
          checked={state?.effectiveItalic ?? first.italic === true}
          onChange={(italic) =>
            update((text) => CustomFontRegistry.withItalic(registry, text, italic))
          }
        />
      </OverrideWash>
    ) : undefined,
    uppercase: (
      <OverrideWash field="uppercase">
        <Switch
          label={t("Uppercase")}
          checked={first.uppercase === true}
          onChange={(uppercase) => update((text) => ({ ...text, uppercase }))}
        />
      </OverrideWash>
    ),
  };
}
