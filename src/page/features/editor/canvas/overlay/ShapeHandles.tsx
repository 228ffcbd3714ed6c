/*
 * Draws the resize handles and the rotation knob of a shape and lays an unseen, larger box over
 * each to take the press. Positions are worked out on an upright frame in row units, and one group
 * then turns marks and boxes together, so what is seen and what is pressed can't drift apart.
 * While cropping, brackets replace the dots and the knob is left out.
 */
import type { ReactElement } from "react";
import { type ResizeEdge, RESIZE_EDGES, ResizeGeometry } from "#domain/canvas/ResizeGeometry.ts";
import { ResizeSide } from "#domain/canvas/ResizeSide.ts";
import { RotateGeometry } from "#domain/canvas/RotateGeometry.ts";
import type { Point } from "#domain/core/geometry.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { handleMark, handlesFrame, KNOB_STEM, resizeCursor } from "./handles.ts";
import styles from "./overlay.module.css";
import { turn } from "./ShapeFrame.tsx";

/** Sizes in screen pixels: what is seen of a handle, and the box that takes the press. */
const HANDLE_DIAMETER = 8;
/**
 * Wider than the 8 pixels that are seen, so that a near miss still takes the handle.
 */
const HANDLE_HIT = 20;
const ROTATE_KNOB = 10;
const ROTATE_HIT = 24;
const CROP_BRACKET_ARM = 12;
const CROP_BRACKET_THICKNESS = 3;

interface ShapeHandlesProps {
  readonly shape: CanvasShapeModel;
  /** One screen pixel in row units. */
  readonly pixel: number;
  readonly isCropping: boolean;
}

/** The handles of the one selected shape, turned with it. Later ones take the press first. */
export function ShapeHandles({ shape, pixel, isCropping }: ShapeHandlesProps): ReactElement {
  // Handles are placed on this frame, but the group turns about the middle of the shape's own.
  const frame = handlesFrame(shape, pixel);
  // The rotation is needed for the cursors alone: the group's transform turns what is drawn, but
  // not a mouse cursor.
  const { x, y, width, height, rotation } = frame;
  return (
    <g transform={turn(shape)}>
      {!isCropping && <RotateKnob shape={frame} pixel={pixel} />}
      {RESIZE_EDGES.map((edge) => {
        // Counted from the frame's top left corner, which is why x and y are added.
        const offset = ResizeGeometry.handlePoint(edge, width, height);
        const point = { x: x + offset.x, y: y + offset.y };
        return (
          <g key={edge}>
            {isCropping ? (
              <CropHandle edge={edge} at={point} pixel={pixel} />
            ) : (
              <Dot at={point} diameter={HANDLE_DIAMETER} pixel={pixel} />
            )}
            <HitBox
              name={edge}
              at={point}
              side={HANDLE_HIT * pixel}
              cursor={resizeCursor(edge, rotation)}
            />
          </g>
        );
      })}
    </g>
  );
}

/**
 * Takes the handles' frame as its shape. It is drawn before the resize handles, so where the boxes
 * overlap the press goes to those.
 */
function RotateKnob({ shape, pixel }: Omit<ShapeHandlesProps, "isCropping">): ReactElement {
  const centerX = shape.x + shape.width / 2;
  const centerY = shape.y + shape.height / 2;
  // Counted from the frame's middle, unlike the resize handles' offsets.
  const offset = RotateGeometry.knobLocal(shape, KNOB_STEM * pixel);
  const knob = { x: centerX + offset.x, y: centerY + offset.y };
  // Starts the stem at the rim of a dot on the top edge, not at its centre: with the frame's top
  // at 100 and pixel = 2, that is 100 - 4 × 2 = 92.
  const top = shape.y - (HANDLE_DIAMETER / 2) * pixel;
  const stem = { x1: centerX, y1: top, x2: knob.x, y2: knob.y };
  return (
    <>
      <line {...stem} className={styles.halo} strokeWidth={3 * pixel} />
      <line {...stem} className={styles.selected} strokeWidth={pixel} />
      <Dot at={knob} diameter={ROTATE_KNOB} pixel={pixel} />
      <HitBox name="rotate" at={knob} side={ROTATE_HIT * pixel} cursor="grab" />
    </>
  );
}

interface DotProps {
  readonly at: Point;
  /**
   * In screen pixels; Dot converts it.
   */
  readonly diameter: number;
  readonly pixel: number;
}

function Dot({ at, diameter, pixel }: DotProps): ReactElement {
  return (
    <circle
      className={styles.handle}
      cx={at.x}
      cy={at.y}
      r={(diameter / 2) * pixel}
      strokeWidth={1.5 * pixel}
    />
  );
}

interface HitBoxProps {
  readonly name: ResizeEdge | "rotate";
  readonly at: Point;
  /**
   * Already in row units, unlike the diameter of a Dot.
   */
  readonly side: number;
  readonly cursor: string;
}

function HitBox({ name, at, side, cursor }: HitBoxProps): ReactElement {
  return (
    <rect
      {...handleMark(name)}
      className={styles.hitBox}
      x={at.x - side / 2}
      y={at.y - side / 2}
      width={side}
      height={side}
      style={{ cursor }}
    />
  );
}

interface CropHandleProps {
  readonly edge: ResizeEdge;
  readonly at: Point;
  readonly pixel: number;
}

/** A bracket along the frame: an L at a corner, a bar at a side. */
function CropHandle({ edge, at: { x, y }, pixel }: CropHandleProps): ReactElement {
  // A corner moves a side on both axes, any other edge on one, and the missing axis decides the
  // form of the bracket.
  const sides = ResizeGeometry.movingSides(edge);
  const arm = CROP_BRACKET_ARM * pixel;
  // A bar reaches this far both ways, so it is 1.2 arms long: 14.4 pixels for an arm of 12.
  const half = 0.6 * arm;
  // The sign points out of the frame, so the minus leads the arm back along its edge. Only corners
  // use these two.
  const inwardX = -ResizeSide.sign(sides.x) * arm;
  const inwardY = -ResizeSide.sign(sides.y) * arm;
  let path: string;
  // Runs from the end of the upright arm through the corner to the end of the level one, in one
  // stroke, so that the corner is joined.
  if (sides.x && sides.y) path = `M${x} ${y + inwardY}L${x} ${y}L${x + inwardX} ${y}`;
  else if (sides.x) path = `M${x} ${y - half}L${x} ${y + half}`;
  else path = `M${x - half} ${y}L${x + half} ${y}`;
  return (
    <>
      <path
        className={styles.selected}
        d={path}
        strokeWidth={(CROP_BRACKET_THICKNESS + 2) * pixel}
        strokeLinecap="square"
      />
      <path
        className={styles.bracket}
        d={path}
        strokeWidth={CROP_BRACKET_THICKNESS * pixel}
        strokeLinecap="square"
      />
    </>
  );
}
