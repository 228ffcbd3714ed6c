/*
 * Shows the whole picture behind a cropped shape: a ghost of the part outside the frame, a dashed
 * line round the picture and, on request, a grid of thirds over the frame. Picture and frame are
 * both worked out unturned in row units, and one group then turns everything together about the
 * frame's middle. Nothing is drawn for a shape without a croppable picture or while its size isn't
 * known.
 */
import { type ReactElement, useId } from "react";
import type { Rect } from "#domain/core/geometry.ts";
import { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { ImageCrop } from "#domain/document/shapes/ImageCrop.ts";
import { ShapeRotation } from "#domain/document/shapes/ShapeRotation.ts";
import { useEditor } from "#page/features/editor/EditorContext.ts";
import styles from "./overlay.module.css";
import { turn } from "./ShapeFrame.tsx";

interface CropPictureProps {
  readonly shape: CanvasShapeModel;
  /** One screen pixel in row units. */
  readonly pixel: number;
  readonly showsGrid: boolean;
}

/** The part of a picture that its frame hides, so that there is something to aim at. */
export function CropPicture({ shape, pixel, showsGrid }: CropPictureProps): ReactElement | null {
  const { imageSize, resourceUrl } = useEditor();
  // Clip paths are found by id across the whole page, so each instance needs its own.
  const outside = useId();
  const fileName = CanvasShapeModel.croppablePicture(shape);
  const size = fileName === undefined ? undefined : imageSize(fileName);
  if (fileName === undefined || !size) return null;

  const local = ImageCrop.pictureRect(shape.imageCrop ?? ImageCrop.identity, size, shape);
  const picture = ShapeRotation.canvasFrame(local, shape, 0);
  // The clip joins this with the picture's rectangle under the even-odd rule: where the two
  // overlap is counted twice and so left out, which keeps the ghost off the frame.
  const frame = { x: shape.x, y: shape.y, width: shape.width, height: shape.height };
  return (
    <g transform={turn(shape)}>
      <clipPath id={outside}>
        <path d={rectPath(picture) + rectPath(frame)} clipRule="evenodd" />
      </clipPath>
      <image
        {...picture}
        className={styles.cropGhost}
        href={resourceUrl(fileName)}
        preserveAspectRatio="none"
        clipPath={`url(#${outside})`}
      />
      <rect
        {...picture}
        className={styles.cropBounds}
        strokeWidth={pixel}
        strokeDasharray={`${4 * pixel} ${3 * pixel}`}
      />
      {showsGrid && <ThirdsGrid {...frame} pixel={pixel} />}
    </g>
  );
}

function rectPath({ x, y, width, height }: Rect): string {
  // Closed, so that two can be joined into one path. A rectangle at (10, 20) of 100 by 50 gives
  // "M10 20h100v50h-100z".
  return `M${x} ${y}h${width}v${height}h${-width}z`;
}

function ThirdsGrid({ x, y, width, height, pixel }: Rect & { readonly pixel: number }) {
  // For a frame at x = 0 that is 300 wide, the upright lines are at 100 and 200.
  const thirds = [1, 2].map((count) => {
    const [across, down] = [x + (count * width) / 3, y + (count * height) / 3];
    return `M${across} ${y}v${height}M${x} ${down}h${width}`;
  });
  return <path className={styles.cropGrid} d={thirds.join("")} strokeWidth={pixel} />;
}
