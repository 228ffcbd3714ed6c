/** The fields and switches of single properties, which the bar and the inspector share. */
import type { ReactElement } from "react";
import { type GeometryAxis, ShapeProperties } from "#domain/canvas/ShapeProperties.ts";
import type { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { LocaleOverrideField } from "#domain/localization/LocaleOverrideField.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { IconButton } from "#page/ui/controls/IconButton.tsx";
import { Group } from "#page/ui/controls/layout.tsx";
import { NumberField } from "#page/ui/controls/NumberField.tsx";
import { Stepper } from "#page/ui/controls/Stepper.tsx";
import { Switch } from "#page/ui/controls/Switch.tsx";
import { ColorWell } from "./ColorWell.tsx";
import type { ShapesUpdate, ShapeUpdate } from "./ShapeUpdate.ts";

const AXES = {
  x: { letter: "X", field: "positionX" },
  y: { letter: "Y", field: "positionY" },
  width: { letter: "W", field: "width" },
  height: { letter: "H", field: "height" },
} as const satisfies Record<GeometryAxis, { letter: string; field: LocaleOverrideField }>;

interface GeometryFieldProps {
  readonly row: ScreenshotRow;
  readonly shown: CanvasShapeModel;
  readonly axis: GeometryAxis;
  readonly update: ShapeUpdate;
}

export function GeometryField({ row, shown, axis, update }: GeometryFieldProps): ReactElement {
  const { letter, field } = AXES[axis];
  return (
    <Group label={letter}>
      <NumberField
        label={t(LocaleOverrideField.label(field))}
        width={52}
        override={field}
        value={String(ShapeProperties.geometryValue(row, shown, axis))}
        onCommit={(text) => {
          const value = ShapeProperties.parseGeometry(text);
          if (value === undefined) return;
          update((shape, current) => ShapeProperties.withGeometry(current, shape, axis, value));
        }}
      />
    </Group>
  );
}

interface FieldProps {
  readonly shape: CanvasShapeModel;
  readonly update: ShapesUpdate;
}

export function OpacityField({ shape, update }: FieldProps): ReactElement {
  return (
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
  );
}

export function RotationField({ shape, update }: FieldProps): ReactElement {
  return (
    <>
      <NumberField
        label={t("Rotation")}
        suffix="°"
        value={ShapeProperties.formatRotation(shape.rotation)}
        onCommit={(text) => {
          const rotation = ShapeProperties.parseRotation(text);
          if (rotation !== undefined) update((edited) => ({ ...edited, rotation }));
        }}
      />
      {shape.rotation !== 0 && <ResetRotation update={update} />}
    </>
  );
}

export function ResetRotation({ update }: Pick<FieldProps, "update">): ReactElement {
  return (
    <IconButton
      label={t("Reset rotation")}
      icon="reset"
      onClick={() => update((shape) => ({ ...shape, rotation: 0 }))}
    />
  );
}

export function StarPointsStepper({ shape, update }: FieldProps): ReactElement {
  return (
    <Stepper
      label={t("Points")}
      value={shape.starPointCount ?? CanvasShapeModel.DEFAULT_STAR_POINT_COUNT}
      {...ShapeProperties.STAR_POINTS_RANGE}
      onChange={(starPointCount) => update((star) => ({ ...star, starPointCount }))}
    />
  );
}

interface SpreadProps {
  /** The label at the leading edge and the switch at the trailing one. */
  readonly spread?: boolean;
}

interface OutlineSwitchProps extends SpreadProps {
  readonly hasOutline: boolean;
  readonly update: ShapesUpdate;
}

export function OutlineSwitch({
  hasOutline,
  update,
  spread = false,
}: OutlineSwitchProps): ReactElement {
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

export function OutlineColor({ shape, update }: FieldProps): ReactElement {
  return (
    <ColorWell
      label={t("Outline")}
      color={shape.outlineColorData ?? CanvasShapeModel.defaultOutlineColor}
      onChange={(outlineColorData) => update((edited) => ({ ...edited, outlineColorData }), true)}
    />
  );
}

export function ClipToFrameSwitch({
  shape,
  update,
  spread = false,
}: FieldProps & SpreadProps): ReactElement {
  return (
    <Switch
      label={t("Clip to Frame")}
      checked={shape.clipToTemplate === true}
      spread={spread}
      onChange={(clipToTemplate) => update((edited) => ({ ...edited, clipToTemplate }))}
    />
  );
}

export function CustomColorSwitch({
  shape,
  update,
  spread = false,
  title,
}: FieldProps & SpreadProps & { readonly title?: string }): ReactElement {
  return (
    <Switch
      label={t("Custom color")}
      title={title}
      checked={shape.svgUseColor === true}
      spread={spread}
      onChange={(svgUseColor) => update((edited) => ({ ...edited, svgUseColor }))}
    />
  );
}

export function SvgColor({ shape, update }: FieldProps): ReactElement {
  return (
    <ColorWell
      label={t("SVG custom color")}
      color={shape.colorData}
      onChange={(colorData) => update((edited) => ({ ...edited, colorData }), true)}
    />
  );
}
