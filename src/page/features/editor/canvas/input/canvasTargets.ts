import type { Point } from "#domain/core/geometry.ts";
import { clamp } from "#domain/core/numbers.ts";
import { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import type { ShapeGesture } from "#page/features/editor/store/EditorData.ts";
import type { ToModel } from "./canvasPress.ts";

/** Finds what of a row's canvas lies under the pointer. */
export interface CanvasTargets {
  /** Measures where the canvas's element is now. */
  readonly mapping: (strip: Element) => ToModel;
  /** The frontmost shape; a locked one hides what lies under it. */
  readonly shapeAt: (point: Point) => CanvasShapeModel | undefined;
  /** The shape of `shapeAt`, if a picture can go into it. */
  readonly imageTargetAt: (point: Point) => CanvasShapeModel | undefined;
}

/**
 * @param row as the viewed language shows it
 * @param previewed the shapes that are drawn elsewhere: what was dragged stands where it was
 *   dropped, also while its edit waits
 */
export function canvasTargets(
  row: ScreenshotRow,
  displayScale: number,
  previewed: () => ShapeGesture["preview"] | undefined,
): CanvasTargets {
  const shapes = ScreenshotRow.activeShapes(row);
  function shapeAt(point: Point): CanvasShapeModel | undefined {
    const preview = previewed();
    const drawn = preview?.size ? shapes.map((shape) => preview.get(shape.id) ?? shape) : shapes;
    return ScreenshotRow.hitShape(row, point, drawn);
  }
  return {
    mapping: (strip) => {
      const { left, top } = strip.getBoundingClientRect();
      return (clientX, clientY) => ({
        x: clamp((clientX - left) / displayScale, 0, ScreenshotRow.width(row)),
        y: clamp((clientY - top) / displayScale, 0, row.templateHeight),
      });
    },
    shapeAt,
    imageTargetAt: (point) => {
      const shape = shapeAt(point);
      return shape && CanvasShapeModel.acceptsImage(shape) ? shape : undefined;
    },
  };
}
