import type { ReactElement } from "react";
import { roundedHalfAway } from "#domain/core/numbers.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import {
  SHADOW_PRESETS,
  ShadowConfig,
  type ShadowPresetName,
} from "#domain/document/shapes/ShadowConfig.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import {
  Divider,
  Row,
  Section,
  SectionTitle,
  Stack,
  TextButton,
} from "#page/ui/controls/layout.tsx";
import { PresetButtons } from "#page/ui/controls/PresetButtons.tsx";
import { SliderRow } from "#page/ui/controls/Slider.tsx";
import { Switch } from "#page/ui/controls/Switch.tsx";
import { PopoverHeader } from "#page/ui/menus/PopoverHeader.tsx";
import { PopoverButton } from "#page/ui/menus/TriggerButton.tsx";
import { ColorWell } from "./ColorWell.tsx";
import type { ShapeUpdate } from "./ShapeUpdate.ts";

const NO_SHADOW: ShadowConfig = {};

const PRESETS = SHADOW_PRESETS.map(({ name }) => name);
const PRESET_LABELS = {
  soft: "Soft",
  medium: "Medium",
  strong: "Strong",
} as const satisfies Record<ShadowPresetName, string>;

interface ShadowSectionProps {
  readonly shapes: readonly CanvasShapeModel[];
  readonly update: ShapeUpdate;
}

/** The bar's button for the shadows of all these shapes; it shows that of the first. */
export function ShadowSection({ shapes, update }: ShadowSectionProps): ReactElement {
  const active = shapes.map(({ shadow }) => shadow).find(ShadowConfig.isActive);
  return (
    <Section>
      <PopoverButton
        icon="shadow"
        label={t("Shadow")}
        title={t("Shadow")}
        width={260}
        dot={active && shadowName(active)}
        content={<ShadowPopover shadow={shapes[0]?.shadow} update={update} />}
      />
    </Section>
  );
}

function shadowName(shadow: ShadowConfig): string {
  const preset = ShadowConfig.matchingPreset(shadow);
  return preset ? t(PRESET_LABELS[preset]) : t("Custom");
}

interface ShadowProps {
  readonly shadow: ShadowConfig | undefined;
  readonly update: ShapeUpdate;
}

function ShadowPopover({ shadow = NO_SHADOW, update }: ShadowProps): ReactElement {
  return (
    <Stack>
      <PopoverHeader
        title={t("Shadow")}
        resetTitle={t("Remove the shadow")}
        resetDisabled={ShadowConfig.isEmpty(shadow)}
        onReset={() => update(withShadow(NO_SHADOW), true)}
      />
      <Divider />
      <ShadowFields shadow={shadow} update={update} />
    </Stack>
  );
}

interface ShadowRowsProps {
  readonly shape: CanvasShapeModel;
  readonly isAlone: boolean;
  readonly update: ShapeUpdate;
}

/** The inspector's rows. */
export function ShadowRows({ shape, isAlone, update }: ShadowRowsProps): ReactElement {
  const { shadow } = shape;
  return (
    <>
      <ShadowFields shadow={shadow} update={update} />
      {isAlone && shadow && !ShadowConfig.isEmpty(shadow) && (
        <TextButton icon="reset" onClick={() => update(withShadow(NO_SHADOW))}>
          {t("Reset")}
        </TextButton>
      )}
    </>
  );
}

/** Each change gives every shape the whole shadow that shows here. */
function ShadowFields({ shadow = NO_SHADOW, update }: ShadowProps): ReactElement {
  const set = (next: ShadowConfig) => update(withShadow(next), true);
  const change = (fields: ShadowConfig) => set({ ...shadow, ...fields });
  const isActive = ShadowConfig.isActive(shadow);
  return (
    <>
      <Switch
        spread
        label={t("Enable shadow")}
        checked={isActive}
        onChange={(enabled) => change({ enabled })}
      />
      {isActive && (
        <>
          <Divider />
          <SectionTitle>{t("Preset")}</SectionTitle>
          <PresetButtons
            options={PRESETS}
            label={(name) => t(PRESET_LABELS[name])}
            selected={ShadowConfig.matchingPreset(shadow)}
            onPick={(name) => set(ShadowConfig.withPreset(shadow, name))}
          />
          <Divider />
          <SectionTitle>{t("Adjust")}</SectionTitle>
          <Row label={t("Color")} labelWidth={60}>
            <ColorWell
              label={t("Shadow color")}
              color={ShadowConfig.resolvedColor(shadow)}
              onChange={(colorData) => change({ colorData })}
            />
          </Row>
          <SliderRow
            label={t("Blur")}
            value={ShadowConfig.resolvedRadius(shadow)}
            {...ShadowConfig.RADIUS_RANGE}
            onChange={(radius) => change({ radius })}
          />
          <SliderRow
            dir="ltr"
            label={t("Offset X")}
            value={ShadowConfig.resolvedOffsetX(shadow)}
            {...ShadowConfig.OFFSET_RANGE}
            onChange={(offsetX) => change({ offsetX })}
          />
          <SliderRow
            dir="ltr"
            label={t("Offset Y")}
            value={ShadowConfig.resolvedOffsetY(shadow)}
            {...ShadowConfig.OFFSET_RANGE}
            onChange={(offsetY) => change({ offsetY })}
          />
          <SliderRow
            label={t("Opacity")}
            value={ShadowConfig.resolvedOpacity(shadow)}
            {...ShadowConfig.OPACITY_RANGE}
            format={(opacity) => `${roundedHalfAway(opacity * 100)}%`}
            onChange={(opacity) => change({ opacity })}
          />
        </>
      )}
    </>
  );
}

function withShadow(shadow: ShadowConfig): (shape: CanvasShapeModel) => CanvasShapeModel {
  const stored = ShadowConfig.isEmpty(shadow) ? undefined : shadow;
  return (shape) => ({ ...shape, shadow: stored });
}
