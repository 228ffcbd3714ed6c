import type { ReactElement } from "react";
import { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import styles from "./overlay.module.css";

/** Screen pixels: from the shape's bounds, and from the ends of the canvas. */
const GAP = 18;
const HALF_WIDTH = 100;
const HALF_HEIGHT = 12;

interface CropModeHintProps {
  readonly shape: CanvasShapeModel;
  readonly displayScale: number;
  /** The size of the canvas on screen. */
  readonly width: number;
  readonly height: number;
}

/** How crop mode works, beside the shape that is cropped. */
export function CropModeHint(props: CropModeHintProps): ReactElement {
  const { shape, displayScale, width, height } = props;
  const { minY, maxY } = CanvasShapeModel.aabb(shape);
  const above = minY * displayScale - GAP;
  const below = maxY * displayScale + GAP;
  const center = (shape.x + shape.width / 2) * displayScale;
  return (
    <div
      dir="auto"
      className={styles.cropHint}
      style={{
        left: Math.max(HALF_WIDTH, Math.min(center, width - HALF_WIDTH)),
        top: above > GAP ? above : Math.min(below, height - HALF_HEIGHT),
      }}
    >
      {/* The shared text names the key of another keyboard. */}
      {t("Drag to reposition \u00b7 Return to finish").replace(/\bReturn\b/g, "Enter")}
    </div>
  );
}
