/** How shapes look, whatever they show. */
import type { ReactElement } from "react";
import { ShapeProperties } from "#domain/canvas/ShapeProperties.ts";
import { roundedHalfAway } from "#domain/core/numbers.ts";
import type { CodableColor } from "#domain/document/fills/CodableColor.ts";
import { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { Group, Row, Section, Separator } from "#page/ui/controls/layout.tsx";
import { NumberField } from "#page/ui/controls/NumberField.tsx";
import { Property, SliderProperty, SwitchProperty } from "#page/ui/controls/Property.tsx";
import { Slider, SliderRow } from "#page/ui/controls/Slider.tsx";
import { Stepper } from "#page/ui/controls/Stepper.tsx";
import { Switch } from "#page/ui/controls/Switch.tsx";
import { ColorWell } from "./ColorWell.tsx";
import type { ShapeUpdate } from "./ShapeUpdate.ts";

interface StyleProps {
  /** The shape whose values show. */
  readonly shape: CanvasShapeModel;
  readonly update: ShapeUpdate;
}

export function Opacity({ shape, update }: StyleProps): ReactElement {
  return (
    <Property label={t("Opacity")}>
      <NumberField
        label={t("Opacity")}
        width={40}
        suffix="%"
        value={String(ShapeProperties.opacityPercent(shape))}
        onCommit={(text) => {
          const opacity = ShapeProperties.parseOpacity(text);
          if (opacity !== undefined) update((edited) => ({ ...edited, opacity }));
        }}
      />
    </Property>
  );
}

/** The opacity of several shapes. */
export function MultiOpacity({ shape, update }: StyleProps): ReactElement {
  return (
    <SliderProperty
      label={t("Opacity")}
      value={shape.opacity}
      min={0}
      max={1}
      format={() => `${ShapeProperties.opacityPercent(shape)}%`}
      readoutWidth={40}
      onChange={(opacity) => update((edited) => ({ ...edited, opacity }), true)}
    />
  );
}

export function CornerRadius({ shape, update }: StyleProps): ReactElement {
  return (
    <SliderProperty
      label={t("Radius")}
      fullName={t("Corner Radius")}
      value={shape.borderRadius}
      {...ShapeProperties.CORNER_RADIUS_RANGE}
      format={rounded}
      onChange={(borderRadius) => update((edited) => ({ ...edited, borderRadius }), true)}
    />
  );
}

export function StarPoints({ shape, update }: StyleProps): ReactElement {
  const points = ({ starPointCount = CanvasShapeModel.DEFAULT_STAR_POINT_COUNT }) => starPointCount;
  return (
    <Property label={t("Points")}>
      <Stepper
        label={t("Points")}
        value={points(shape)}
        {...ShapeProperties.STAR_POINTS_RANGE}
        onStep={(stepped) => {
          // The first star's new count is that of all.
          let starPointCount: number | undefined;
          update((star) => ({
            ...star,
            starPointCount: (starPointCount ??= stepped(points(star))),
          }));
        }}
      />
    </Property>
  );
}

export function ClipToFrame({ shape, update }: StyleProps): ReactElement {
  return (
    <SwitchProperty
      label={t("Clip to Frame")}
      checked={shape.clipToTemplate === true}
      onChange={(clipToTemplate) => update((edited) => ({ ...edited, clipToTemplate }))}
    />
  );
}

interface OutlineProps extends StyleProps {
  readonly shapes: readonly CanvasShapeModel[];
}

/** The outline as the bar shows it. */
export function OutlineSection({ shape, shapes, update }: OutlineProps): ReactElement {
  const hasOutline = shapes.some(ShapeProperties.hasOutline);
  const width = outlineWidth(shape, update);
  return (
    <Section>
      <OutlineSwitch hasOutline={hasOutline} update={update} />
      {hasOutline && (
        <>
          <OutlineColor shape={shape} update={update} />
          <Separator />
          <Group label={t("Width")}>
            <Slider
              {...width}
              label={`${t("Outline")} · ${t("Width")}`}
              readout={rounded(width.value)}
            />
          </Group>
        </>
      )}
    </Section>
  );
}

/** The outline as the inspector shows it. */
export function OutlineRows({ shape, shapes, update }: OutlineProps): ReactElement {
  const hasOutline = shapes.some(ShapeProperties.hasOutline);
  return (
    <>
      <OutlineSwitch spread hasOutline={hasOutline} update={update} />
      {hasOutline && (
        <>
          <Row label={t("Color")} labelWidth={60}>
            <OutlineColor shape={shape} update={update} />
          </Row>
          <SliderRow label={t("Width")} {...outlineWidth(shape, update)} />
        </>
      )}
    </>
  );
}

interface OutlineSwitchProps {
  readonly hasOutline: boolean;
  readonly spread?: boolean;
  readonly update: ShapeUpdate;
}

function OutlineSwitch({ hasOutline, spread, update }: OutlineSwitchProps): ReactElement {
  return (
    <Switch
      label={t("Outline")}
      title={hasOutline ? t("Disable outline") : t("Enable outline")}
      checked={hasOutline}
      spread={spread}
      onChange={(isOn) => update((shape) => ShapeProperties.withOutline(shape, isOn))}
    />
  );
}

function outlineWidth(shape: CanvasShapeModel, update: ShapeUpdate) {
  return {
    value: shape.outlineWidth ?? CanvasShapeModel.DEFAULT_OUTLINE_WIDTH,
    ...ShapeProperties.OUTLINE_WIDTH_RANGE,
    onChange: (width: number) =>
      update(
        (edited) => ({
          ...edited,
          // Of several shapes, one may have had no outline: it gets the colour that shows.
          outlineColorData: edited.outlineColorData ?? shownOutlineColor(shape),
          outlineWidth: width,
        }),
        true,
      ),
  };
}

function OutlineColor({ shape, update }: StyleProps): ReactElement {
  return (
    <ColorWell
      label={t("Outline")}
      color={shownOutlineColor(shape)}
      onChange={(outlineColorData) => update((edited) => ({ ...edited, outlineColorData }), true)}
    />
  );
}

function shownOutlineColor({ outlineColorData }: CanvasShapeModel): CodableColor {
  return outlineColorData ?? CanvasShapeModel.defaultOutlineColor;
}

function rounded(value: number): string {
  return String(roundedHalfAway(value));
}
