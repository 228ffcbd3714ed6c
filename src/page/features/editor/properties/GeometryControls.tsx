/** Where a shape stands, how large it is and how far it is turned. */
import type { ReactElement } from "react";
import { type GeometryAxis, ShapeProperties } from "#domain/canvas/ShapeProperties.ts";
import { roundedHalfAway } from "#domain/core/numbers.ts";
import type { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { LocaleOverrideField } from "#domain/localization/overrides/LocaleOverrideField.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { IconButton } from "#page/ui/controls/IconButton.tsx";
import { Group, Section, Separator } from "#page/ui/controls/layout.tsx";
import { NumberField } from "#page/ui/controls/NumberField.tsx";
import { Property, SliderProperty } from "#page/ui/controls/Property.tsx";
import styles from "./GeometryControls.module.css";
import type { ShapeUpdate } from "./ShapeUpdate.ts";
import { useGestureShape } from "./useSelectedShapes.ts";

const AXES = {
  x: { letter: "X", field: "positionX" },
  y: { letter: "Y", field: "positionY" },
  width: { letter: "W", field: "width" },
  height: { letter: "H", field: "height" },
} as const satisfies Record<GeometryAxis, { letter: string; field: LocaleOverrideField }>;

interface GeometryProps {
  readonly row: ScreenshotRow;
  readonly shape: CanvasShapeModel;
  readonly update: ShapeUpdate;
}

/** The bar's fields; they follow gestures on the canvas. */
export function GeometrySection(props: GeometryProps): ReactElement {
  const field = { ...props, shape: useGestureShape(props.shape) };
  return (
    <Section>
      <GeometryField {...field} axis="x" />
      <GeometryField {...field} axis="y" />
      <Separator />
      <GeometryField {...field} axis="width" />
      <GeometryField {...field} axis="height" />
    </Section>
  );
}

/** The inspector's fields; they follow gestures on the canvas. */
export function GeometryRows(props: GeometryProps): ReactElement {
  const field = { ...props, shape: useGestureShape(props.shape) };
  return (
    <div className={styles.geometry}>
      {ShapeProperties.GEOMETRY_AXES.map((axis) => (
        <GeometryField key={axis} {...field} axis={axis} />
      ))}
    </div>
  );
}

function GeometryField(props: GeometryProps & { readonly axis: GeometryAxis }): ReactElement {
  const { row, shape, axis, update } = props;
  const { letter, field } = AXES[axis];
  return (
    <Group label={letter}>
      <NumberField
        label={t(LocaleOverrideField.label(field))}
        width={52}
        override={field}
        value={String(ShapeProperties.geometryValue(row, shape, axis))}
        onCommit={(text) => {
          const value = ShapeProperties.parseGeometry(text);
          if (value === undefined) return;
          update((edited, current) => ShapeProperties.withGeometry(current, edited, axis, value));
        }}
      />
    </Group>
  );
}

/** Follows gestures on the canvas. */
export function Rotation({ shape, update }: Omit<GeometryProps, "row">): ReactElement {
  const { rotation } = useGestureShape(shape);
  return (
    <Property label={t("Rotation")}>
      <NumberField
        label={t("Rotation")}
        suffix="°"
        value={ShapeProperties.formatRotation(rotation)}
        onCommit={(text) => {
          const typed = ShapeProperties.parseRotation(text);
          if (typed !== undefined) update((edited) => ({ ...edited, rotation: typed }));
        }}
      />
      {rotation !== 0 && <ResetRotation update={update} />}
    </Property>
  );
}

interface MultiRotationProps {
  readonly shape: CanvasShapeModel;
  readonly shapes: readonly CanvasShapeModel[];
  readonly update: ShapeUpdate;
}

/** Turns several shapes alike. */
export function MultiRotation({ shape, shapes, update }: MultiRotationProps): ReactElement {
  return (
    <SliderProperty
      label={t("Rotation")}
      value={shape.rotation}
      min={0}
      max={360}
      format={(rotation) => t("%lld°", roundedHalfAway(rotation))}
      readoutWidth={44}
      reset={shapes.some(({ rotation }) => rotation !== 0) && <ResetRotation update={update} />}
      onChange={(rotation) => update((edited) => ({ ...edited, rotation }), true)}
    />
  );
}

function ResetRotation({ update }: Pick<GeometryProps, "update">): ReactElement {
  return (
    <IconButton
      label={t("Reset rotation")}
      icon="reset"
      onClick={() => update((shape) => ({ ...shape, rotation: 0 }))}
    />
  );
}
