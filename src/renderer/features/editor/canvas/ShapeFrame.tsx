import type { ReactElement } from "react";
import type { CanvasShapeModel } from "../../../../domain/document/records.ts";

interface ShapeFrameProps {
  readonly shape: CanvasShapeModel;
  readonly className: string | undefined;
  readonly strokeWidth: number;
}

/** The outline of a shape's frame. */
export function ShapeFrame({ shape, className, strokeWidth }: ShapeFrameProps): ReactElement {
  const { x, y, width, height } = shape;
  return (
    <rect
      className={className}
      {...{ x, y, width, height }}
      strokeWidth={strokeWidth}
      transform={turn(shape)}
    />
  );
}

/** The turn of what is drawn for a shape, about the middle of its frame. */
export function turn(shape: CanvasShapeModel): string | undefined {
  const { x, y, width, height, rotation } = shape;
  return rotation === 0 ? undefined : `rotate(${rotation} ${x + width / 2} ${y + height / 2})`;
}
