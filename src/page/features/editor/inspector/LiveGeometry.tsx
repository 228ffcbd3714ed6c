/*
 * Renders one field for each geometry axis and one for rotation. The shape passes through
 * useGestureShape first, and the fields show its result, while edits leave through the caller's
 * update.
 */
import type { ReactElement } from "react";
import { ShapeProperties } from "#domain/canvas/ShapeProperties.ts";
import type { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { Row } from "#page/ui/controls/layout.tsx";
import { GeometryField, RotationField } from "../properties/ShapeFields.tsx";
import type { ShapeUpdate } from "../properties/ShapeUpdate.ts";
import { useGestureShape } from "../properties/useSelectedShapes.ts";
import styles from "./Inspector.module.css";

/**
 * The row is needed by the axis fields only; rotation does without it.
 */
interface LiveGeometryProps {
  readonly row: ScreenshotRow;
  readonly shape: CanvasShapeModel;
  readonly update: ShapeUpdate;
}

/** Place, size and turn; they follow a gesture on the canvas while it runs. */
export function LiveGeometry({ row, shape, update }: LiveGeometryProps): ReactElement {
  // Both kinds of field must be given this and not the shape from the props, or some numbers would
  // stand still during a drag while others move.
  const shown = useGestureShape(shape);
  return (
    <>
      <div className={styles.geometry}>
        {ShapeProperties.GEOMETRY_AXES.map((axis) => (
          <GeometryField key={axis} row={row} shown={shown} axis={axis} update={update} />
        ))}
      </div>
      <Row label={t("Rotation")} labelWidth={60}>
        <RotationField shape={shown} update={update} />
      </Row>
    </>
  );
}
