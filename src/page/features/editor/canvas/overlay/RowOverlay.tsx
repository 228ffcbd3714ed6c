/*
 * Stacks the editing marks of one row in a single SVG whose view box is the row itself, so shapes'
 * coordinates are used unconverted. Each part gets the size of a screen pixel in row units and
 * multiplies its line widths by it. Order in the SVG is order of painting: dividers lie lowest,
 * then the hover outline, the crop picture and the selection frames, with handles, drop highlight,
 * guides and marquee above them. Most marks are drawn as a pale halo with a thinner line on top,
 * to stand out from the screenshots.
 */
import type { ReactElement } from "react";
import type { SnapGuide } from "#domain/canvas/AlignmentService.ts";
import type { Bounds } from "#domain/core/Bounds.ts";
import { clamp } from "#domain/core/numbers.ts";
import { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { classes } from "#page/ui/classes.ts";
import { CropPicture } from "./CropPicture.tsx";
import styles from "./overlay.module.css";
import { ShapeFrame, turn } from "./ShapeFrame.tsx";
import { ShapeHandles } from "./ShapeHandles.tsx";

interface RowOverlayProps {
  /** The row as drawn, with what a gesture shows. */
  readonly row: ScreenshotRow;
  /**
   * Screen pixels per row unit. Must not be zero, since the size of a pixel is its inverse.
   */
  readonly displayScale: number;
  /** The selected shapes, in drawing order. */
  readonly shapes: readonly CanvasShapeModel[];
  /**
   * Without it there are neither handles nor a crop picture, even if isCropping is set.
   */
  readonly handlesShape: CanvasShapeModel | undefined;
  /** Whether the pointer acts on the picture of the handles' shape. */
  readonly isCropping: boolean;
  /**
   * Has an effect only while cropping.
   */
  readonly showsCropGrid: boolean;
  readonly hovered:
    | { readonly shape: CanvasShapeModel; readonly isOverridden: boolean }
    | undefined;
  /**
   * At most one for each axis, because the axis is their React key.
   */
  readonly guides: readonly SnapGuide[] | undefined;
  readonly marquee: Bounds | undefined;
  /** The shape into which a dragged picture would go. */
  readonly dropTarget: CanvasShapeModel | undefined;
}

/**
 * The editing chrome over a row's screenshots, drawn in row units. Its sizes are screen pixels, and
 * so the same at every zoom. Only the handles take presses.
 */
export function RowOverlay(props: RowOverlayProps): ReactElement {
  const { row, displayScale, handlesShape, marquee } = props;
  // At a scale of 0.5 a pixel is 2 row units, so a line of 1.5 pixels is drawn 3 units wide.
  const pixel = 1 / displayScale;
  return (
    <svg
      aria-hidden
      className={styles.overlay}
      viewBox={`0 0 ${ScreenshotRow.width(row)} ${row.templateHeight}`}
      preserveAspectRatio="none"
    >
      {row.showBorders && <Dividers row={row} pixel={pixel} />}
      {props.hovered && <HoverOutline {...props.hovered} row={row} pixel={pixel} />}
      {handlesShape && props.isCropping && (
        <CropPicture shape={handlesShape} pixel={pixel} showsGrid={props.showsCropGrid} />
      )}
      {props.shapes.map((shape) => (
        <ShapeFrame
          key={shape.id}
          shape={shape}
          className={shape.isLocked ? styles.locked : styles.selected}
          strokeWidth={(shape.isLocked ? 1 : 1.5) * pixel}
        />
      ))}
      {handlesShape && (
        <ShapeHandles shape={handlesShape} pixel={pixel} isCropping={props.isCropping} />
      )}
      {props.dropTarget && <DropHighlight shape={props.dropTarget} pixel={pixel} />}
      {props.guides?.map((guide) => (
        <Guide key={guide.axis} guide={guide} pixel={pixel} />
      ))}
      {marquee && <Marquee bounds={marquee} pixel={pixel} />}
    </svg>
  );
}

/** Black and white dashes in turn, to be seen on any background. */
function Dividers({ row, pixel }: { readonly row: ScreenshotRow; readonly pixel: number }) {
  // Dash and gap are equally long, and the white line is shifted by one dash, so it fills exactly
  // the gaps of the black one.
  const dash = 4 * pixel;
  // The first template has no divider, as its left side is the row's edge. Skipping it puts index
  // one behind, hence the index + 1 below; a row with one template gets no dividers.
  return row.templates.slice(1).map((template, index) => {
    const x = ScreenshotRow.templateOriginX(row, index + 1);
    const line = { x1: x, x2: x, y1: 0, y2: row.templateHeight, strokeDasharray: dash };
    return (
      <g key={template.id} strokeWidth={pixel}>
        <line {...line} stroke="black" />
        <line {...line} stroke="white" strokeDashoffset={dash} />
      </g>
    );
  });
}

interface HoverOutlineProps {
  readonly row: ScreenshotRow;
  readonly pixel: number;
  readonly shape: CanvasShapeModel;
  readonly isOverridden: boolean;
}

/**
 * The outline is cut off where the shape itself is, if the row confines it to a column.
 */
function HoverOutline({ row, pixel, shape, isOverridden }: HoverOutlineProps): ReactElement {
  const column = ScreenshotRow.clipColumn(row, shape);
  const outline = (
    <ShapeFrame
      shape={shape}
      className={classes(styles.hovered, isOverridden && styles.overridden)}
      strokeWidth={pixel}
    />
  );
  if (!column) return outline;
  // The inner SVG has the same numbers for its place and its view box, so coordinates inside it
  // are still those of the row and it does nothing but clip. The turn of the shape happens within,
  // and the column stays upright.
  const { x, y, width, height } = column;
  return (
    <svg x={x} y={y} width={width} height={height} viewBox={`${x} ${y} ${width} ${height}`}>
      {outline}
    </svg>
  );
}

interface ShapeChromeProps {
  readonly shape: CanvasShapeModel;
  readonly pixel: number;
}

function DropHighlight({ shape, pixel }: ShapeChromeProps): ReactElement {
  const { x, y, width, height } = shape;
  // The corner radius is 4% of the shorter side, held between 4 and 8 screen pixels: divided by
  // pixel to compare, multiplied to draw. With pixel = 2, a shorter side of 300 gives 12 units, or
  // 6 pixels, and stays 12 units; one of 1000 gives 20 pixels, is held to 8 and becomes 16 units.
  const radius = clamp((0.04 * Math.min(width, height)) / pixel, 4, 8) * pixel;
  const frame = { x, y, width, height, rx: radius };
  return (
    <g transform={turn(shape)}>
      <rect className={styles.halo} {...frame} strokeWidth={4 * pixel} />
      <rect className={styles.dropTarget} {...frame} strokeWidth={2 * pixel} />
    </g>
  );
}

function Marquee({ bounds, pixel }: { readonly bounds: Bounds; readonly pixel: number }) {
  const { minX, minY, maxX, maxY } = bounds;
  // The bounds must be in order, as SVG draws no rectangle with a negative width or height.
  const frame = { x: minX, y: minY, width: maxX - minX, height: maxY - minY };
  return (
    <>
      <rect className={styles.halo} {...frame} strokeWidth={3 * pixel} />
      <rect className={styles.marquee} {...frame} strokeWidth={pixel} />
    </>
  );
}

/**
 * For a vertical guide, position is its x while start and end are ys; for a horizontal one it is
 * the other way round.
 */
function Guide({ guide, pixel }: { readonly guide: SnapGuide; readonly pixel: number }) {
  const { axis, position, start, end } = guide;
  const ends =
    axis === "vertical"
      ? { x1: position, x2: position, y1: start, y2: end }
      : { x1: start, x2: end, y1: position, y2: position };
  return (
    <>
      <line {...ends} className={styles.halo} strokeWidth={1.5 * pixel} />
      <line {...ends} className={styles.guide} strokeWidth={0.5 * pixel} />
    </>
  );
}
