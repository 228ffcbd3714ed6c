/*
 * Edits the plate behind a text: its colour, padding, corner radius, opacity and outline. The bar
 * wraps the fields in a popover button, and the fields are exported so that they can also stand
 * elsewhere. Control goes from general to particular: presets and the main switch are there from
 * the start, the plate's fields appear once there is a plate, and the outline's once there is an
 * outline. No state is kept here; values are read from `shape`, and changes go out as functions
 * through `update`.
 */
import type { ReactElement } from "react";
import { ShapeProperties } from "#domain/canvas/ShapeProperties.ts";
import { CodableColor } from "#domain/document/fills/CodableColor.ts";
import { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { TextProperties } from "#domain/text/TextProperties.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { Divider, Row, Section, Stack } from "#page/ui/controls/layout.tsx";
import { PresetButtons } from "#page/ui/controls/PresetButtons.tsx";
import { SliderFieldRow } from "#page/ui/controls/Slider.tsx";
import { Switch } from "#page/ui/controls/Switch.tsx";
import { PopoverButton } from "#page/ui/menus/TriggerButton.tsx";
import { ColorWell } from "./ColorWell.tsx";
import type { ShapeUpdate } from "./ShapeUpdate.ts";
import styles from "./TextBackgroundControls.module.css";

interface TextBackgroundProps {
  readonly shape: CanvasShapeModel;
  readonly update: ShapeUpdate;
}

/** The bar's button for the plate behind a text. */
export function TextBackgroundSection({ shape, update }: TextBackgroundProps): ReactElement {
  // Decides the button's icon: a small sample of the plate if there is one, otherwise the plain
  // symbol.
  const hasPlate = TextProperties.hasTextBackground(shape);
  return (
    <Section>
      <PopoverButton
        icon={hasPlate ? <PlateSwatch shape={shape} /> : "textBackground"}
        title={t("Background")}
        width={280}
        content={
          <Stack>
            <TextBackgroundFields shape={shape} update={update} />
          </Stack>
        }
      />
    </Section>
  );
}

function PlateSwatch({ shape }: Pick<TextBackgroundProps, "shape">): ReactElement {
  // Either colour may be missing. Without a fill no inline background is set. The edge colour
  // counts only while the outline is on, so a colour left over from a disabled outline isn't
  // shown; `undefined` then leaves the border to the stylesheet.
  const { textBackgroundColorData: fill, textBackgroundOutlineColorData: edge } = shape;
  return (
    <span
      className={styles.swatch}
      style={{
        background: fill && CodableColor.css(fill),
        borderColor:
          edge && TextProperties.hasTextBackgroundOutline(shape)
            ? CodableColor.css(edge)
            : undefined,
      }}
    />
  );
}

/**
 * The preset buttons and the switch go through `TextProperties` instead of setting fields here,
 * since turning a plate on or applying a preset may touch several fields together. The highlighted
 * preset is worked out from the shape's present values, so no chosen preset has to be stored or
 * kept in step.
 */
export function TextBackgroundFields({ shape, update }: TextBackgroundProps): ReactElement {
  // The same test drives the switch and the fields below it, so the two can't disagree about
  // whether there is a plate.
  const hasPlate = TextProperties.hasTextBackground(shape);
  return (
    <>
      <PresetButtons
        options={TextProperties.TEXT_BACKGROUND_PRESETS}
        label={({ name }) => name}
        selected={TextProperties.matchingTextBackgroundPreset(shape)}
        onPick={(preset) => update((text) => TextProperties.withTextBackgroundPreset(text, preset))}
      />
      <Divider />
      <Switch
        spread
        label={t("Background")}
        checked={hasPlate}
        onChange={(isOn) => update((text) => TextProperties.withTextBackground(text, isOn))}
      />
      {hasPlate && <PlateFields shape={shape} update={update} />}
    </>
  );
}

/**
 * Expects a text that has a plate. Missing fields are shown with fallbacks: padding and radius 0,
 * opacity 1, and default colours and width. Showing a fallback doesn't write it; a field is stored
 * only when its control is used.
 */
function PlateFields({ shape, update }: TextBackgroundProps): ReactElement {
  // Having an outline is a question for `TextProperties`, separate from the fallbacks below: a
  // default width or colour shown in a control doesn't by itself mean that the outline is on.
  const hasOutline = TextProperties.hasTextBackgroundOutline(shape);
  // Opacity is stored as a fraction but edited in percent: a stored 0.5 shows as 50, and moving
  // the slider to 75 stores 0.75. Both conversions must stay together. The sliders pass on
  // `continuous`, which tells a drag's steps from a finished change; the colour wells report each
  // change as continuous.
  return (
    <>
      <Row label={t("Color")} labelWidth={60}>
        <ColorWell
          supportsOpacity
          label={`${t("Background")} · ${t("Color")}`}
          color={shape.textBackgroundColorData ?? TextProperties.defaultTextBackgroundColor}
          onChange={(color) =>
            update((text) => ({ ...text, textBackgroundColorData: color }), true)
          }
        />
      </Row>
      <SliderFieldRow
        label={t("Padding")}
        value={shape.textBackgroundPadding ?? 0}
        {...TextProperties.TEXT_BACKGROUND_INSET_RANGE}
        onChange={(padding, continuous) =>
          update((text) => ({ ...text, textBackgroundPadding: padding }), continuous)
        }
      />
      <SliderFieldRow
        label={t("Radius")}
        value={shape.textBackgroundCornerRadius ?? 0}
        {...TextProperties.TEXT_BACKGROUND_INSET_RANGE}
        onChange={(radius, continuous) =>
          update((text) => ({ ...text, textBackgroundCornerRadius: radius }), continuous)
        }
      />
      <SliderFieldRow
        label={t("Opacity")}
        value={(shape.textBackgroundOpacity ?? 1) * 100}
        min={0}
        max={100}
        resetValue={100}
        unit="%"
        onChange={(percent, continuous) =>
          update((text) => ({ ...text, textBackgroundOpacity: percent / 100 }), continuous)
        }
      />
      <Divider />
      <Switch
        spread
        label={t("Outline")}
        title={hasOutline ? t("Disable outline") : t("Enable outline")}
        checked={hasOutline}
        onChange={(isOn) => update((text) => TextProperties.withTextBackgroundOutline(text, isOn))}
      />
      {hasOutline && (
        <>
          <Row label={t("Outline")} labelWidth={60}>
            <ColorWell
              supportsOpacity
              label={`${t("Outline")} · ${t("Color")}`}
              color={shape.textBackgroundOutlineColorData ?? CanvasShapeModel.defaultOutlineColor}
              onChange={(color) =>
                update((text) => ({ ...text, textBackgroundOutlineColorData: color }), true)
              }
            />
          </Row>
          <SliderFieldRow
            label={t("Width")}
            value={shape.textBackgroundOutlineWidth ?? CanvasShapeModel.DEFAULT_OUTLINE_WIDTH}
            {...ShapeProperties.OUTLINE_WIDTH_RANGE}
            resetValue={CanvasShapeModel.DEFAULT_OUTLINE_WIDTH}
            onChange={(width, continuous) =>
              update((text) => ({ ...text, textBackgroundOutlineWidth: width }), continuous)
            }
          />
        </>
      )}
    </>
  );
}
