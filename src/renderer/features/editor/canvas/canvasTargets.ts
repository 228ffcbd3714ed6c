import type { Point } from "../../../../domain/core/geometry.ts";
import { clamp } from "../../../../domain/core/numbers.ts";
import { CanvasShapeModel } from "../../../../domain/document/CanvasShapeModel.ts";
import { ScreenshotRow } from "../../../../domain/document/ScreenshotRow.ts";
import type { ToModel } from "./canvasPress.ts";

/** Finds what of a row's canvas lies under the pointer. */
export interface CanvasTargets {
  /** Measures where the canvas's element is now. */
  readonly mapping: (strip: Element) => ToModel;
  /** The frontmost shape; a locked one hides what lies under it. */
  readonly shapeAt: (point: Point) => CanvasShapeModel | undefined;
  /** The same, if a picture can go into it. */
  readonly imageTargetAt: (point: Point) => CanvasShapeModel | undefined;
}

/** @param row as the viewed language shows it */
export function canvasTargets(row: ScreenshotRow, displayScale: number): CanvasTargets {
  const shapes = ScreenshotRow.activeShapes(row);
  const shapeAt = (point: Point) => ScreenshotRow.hitShape(row, point, shapes);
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
