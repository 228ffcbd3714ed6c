import type { ReactElement } from "react";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import styles from "./overlay.module.css";

interface ShapeFrameProps {
  readonly shape: CanvasShapeModel;
  readonly className: string | undefined;
  readonly strokeWidth: number;
}

/** The outline of a shape's frame, on a pale one that sets it off from a background like it. */
export function ShapeFrame({ shape, className, strokeWidth }: ShapeFrameProps): ReactElement {
  const { x, y, width, height } = shape;
  return (
    <g transform={turn(shape)}>
      <rect className={styles.halo} {...{ x, y, width, height }} strokeWidth={2 * strokeWidth} />
      <rect className={className} {...{ x, y, width, height }} strokeWidth={strokeWidth} />
    </g>
  );
}

/** The turn of what is drawn for a shape, about the middle of its frame. */
export function turn(shape: CanvasShapeModel): string | undefined {
  const { x, y, width, height, rotation } = shape;
  return rotation === 0 ? undefined : `rotate(${rotation} ${x + width / 2} ${y + height / 2})`;
}
