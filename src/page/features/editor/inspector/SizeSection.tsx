/*
 * Lets the common size of a row's screenshots be changed in one of two ways: by typing each side,
 * or by picking a preset and its orientation. The mode belongs to the parent, and switching it
 * leaves the size alone. Each change ends in resizeRow with both sides, and the new size returns
 * through the row.
 */
import type { ReactElement } from "react";
import { parseInteger } from "#domain/core/typedNumbers.ts";
import { isPresetSize } from "#domain/document/rows/DisplayCategory.ts";
import type { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import { parseSizeString, ScreenshotSize } from "#domain/document/rows/ScreenshotSize.ts";
import { OrientationPicker } from "#page/features/devices/OrientationPicker.tsx";
import { t } from "#page/lib/interfaceLanguage.ts";
import { Group, Line, Row } from "#page/ui/controls/layout.tsx";
import { NumberField } from "#page/ui/controls/NumberField.tsx";
import { Segmented, type SegmentedOption } from "#page/ui/controls/Segmented.tsx";
import { Select } from "#page/ui/controls/Select.tsx";
import { useEditor } from "../EditorContext.ts";
import { InspectorSection } from "./InspectorSection.tsx";
import { PRESET_SECTIONS } from "./presetSections.ts";

export type SizeMode = "presets" | "custom";

/**
 * A function, so that the labels are translated at each render and not when the module loads.
 */
const sizeModes = (): readonly SegmentedOption<SizeMode>[] => [
  { value: "presets", label: t("Presets") },
  { value: "custom", label: t("Custom") },
];

/** The least and the most pixels of each side. */
const CUSTOM_SIZE_RANGE = { min: 100, max: 5000 };

/** How the size of a row is first offered to change. */
export function initialSizeMode({ templateWidth, templateHeight }: ScreenshotRow): SizeMode {
  // Both sides have to match a preset together: 1242×2688 opens the presets, 1000×1000 the custom
  // fields.
  return isPresetSize(templateWidth, templateHeight) ? "presets" : "custom";
}

interface SizeSectionProps {
  readonly row: ScreenshotRow;
  readonly mode: SizeMode;
  readonly onMode: (mode: SizeMode) => void;
}

/** The common size of a row's screenshots; what they hold is scaled along. */
export function SizeSection({ row, mode, onMode }: SizeSectionProps): ReactElement {
  const { resizeRow } = useEditor().store.getState();
  const { id, templateWidth: width, templateHeight: height } = row;
  const size = { width, height };
  // Follows from the current size and isn't stored, so typing a size in custom mode can change
  // which presets are offered later.
  const landscape = ScreenshotSize.isLandscape(size);
  return (
    <InspectorSection id="size" title={t("Screenshot Size")}>
      <Segmented label={t("Size")} value={mode} options={sizeModes()} onChange={onMode} />
      {mode === "custom" ? (
        <Line>
          <SideField
            letter="W"
            label={t("Width")}
            value={width}
            onChange={(side) => resizeRow(id, side, height)}
          />
          <SideField
            letter="H"
            label={t("Height")}
            value={height}
            onChange={(side) => resizeRow(id, width, side)}
          />
        </Line>
      ) : (
        <>
          <Row trailing label={t("Orientation")}>
            <OrientationPicker
              landscape={landscape}
              onChange={(turned) => {
                // Turning is a swap of the sides, so it must happen only on a real change:
                // choosing landscape again at 2688×1242 would otherwise turn the row back to
                // 1242×2688.
                if (turned !== landscape) resizeRow(id, height, width);
              }}
            />
          </Row>
          <Row trailing label={t("Preset")}>
            <Select
              label={t("Preset")}
              width={170}
              value={ScreenshotSize.tag(size)}
              options={PRESET_SECTIONS[landscape ? "landscape" : "portrait"]}
              onChange={(tag) => {
                const picked = parseSizeString(tag);
                // A tag that can't be parsed leaves the row as it is.
                if (picked) resizeRow(id, picked.width, picked.height);
              }}
            />
          </Row>
        </>
      )}
    </InspectorSection>
  );
}

interface SideFieldProps {
  readonly letter: string;
  readonly label: string;
  readonly value: number;
  readonly onChange: (value: number) => void;
}

/**
 * Shows the side without its fraction and reports a new one only when the field commits, not at
 * each key. The other side is added by the caller, so the two fields never change both at once.
 */
function SideField({ letter, label, value, onChange }: SideFieldProps): ReactElement {
  return (
    <Group label={letter}>
      <NumberField
        label={label}
        width={84}
        value={String(Math.trunc(value))}
        onCommit={(text) => {
          // Text that is no whole number, such as "12.5" or an empty field, gives undefined and is
          // ignored below.
          const side = parseInteger(text.trim());
          const { min, max } = CUSTOM_SIZE_RANGE;
          // A side out of range is refused, not moved to the nearest limit: 100 and 5000 pass, 99
          // and 5001 change nothing.
          if (side !== undefined && side >= min && side <= max) onChange(side);
        }}
      />
    </Group>
  );
}
