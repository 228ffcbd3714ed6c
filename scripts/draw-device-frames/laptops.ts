/*
 * Derives the lid and the base of an open laptop from the screen rectangle and a build's
 * measurements, then returns the closure that paints them. Positions depend on one another from
 * top to bottom: the lid surrounds the screen, and the base hangs below the lid by the hinge's
 * height. The hinge is painted first and tucked under both neighbours. The notch is the one part
 * kept back for drawOverScreen, because it stands inside the area that is cut out.
 */
import type { Rect } from "#domain/core/geometry.ts";
import type { DeviceFrameImageSpec } from "#domain/deviceFrames/DeviceFrameImageSpec.ts";
import { RectangleCornerRadii } from "#domain/deviceFrames/RectangleCornerRadii.ts";
import { insetRadii } from "#render/continuousRoundedRect.ts";
import { fillShape } from "#render/devices/primitives.ts";
import { inset } from "#render/paint/rects.ts";
import { screenOf } from "./FrameArt.ts";
import type { FrameArt } from "./FrameArt.ts";
import { drawFrontCamera } from "./lenses.ts";
import { paintRim } from "./metal.ts";
import { css, gradient, mix, scaled } from "./paint.ts";
import type { Rgb } from "./paint.ts";

export interface LaptopBuild {
  /** The lid's width around the screen, at the sides and the top. */
  readonly border: number;
  /**
   * In pixels of the frame picture, like the other measurements here.
   */
  readonly baseHeight: number;
  /** How far the base, which is nearer to the viewer, reaches beyond the lid. */
  readonly overhang: number;
  /** The radius of the base's lower corners. */
  readonly baseRadius: number;
  /**
   * Measured within the screen: the height counts from its upper edge.
   */
  readonly notch: { readonly width: number; readonly height: number };
}

const LID_EDGE = 6;
const HINGE_HEIGHT = 12;

/** Open, seen from the height of its keyboard: the lid stands on the front of the base. */
export function laptop(spec: DeviceFrameImageSpec, color: Rgb, build: LaptopBuild): FrameArt {
  const screen = screenOf(spec);
  const { border } = build;
  // The height adds 2.1 borders, so the strip below the screen is a little taller than the one
  // above: with a border of 60, there are 60 pixels above and 66 below.
  const lid = {
    x: screen.x - border,
    y: screen.y - border,
    width: screen.width + 2 * border,
    height: screen.height + 2.1 * border,
  };
  // Only the upper corners are round; the lower edge meets the hinge.
  const radii = RectangleCornerRadii.top(spec.screenCornerRadii.topLeading + border * 0.8);
  // Wider than the lid by the overhang on both sides: 130 makes the base 260 pixels wider.
  const base = {
    x: lid.x - build.overhang,
    y: lid.y + lid.height + HINGE_HEIGHT,
    width: lid.width + 2 * build.overhang,
    height: build.baseHeight,
  };
  return {
    drawBody(surface) {
      drawHinge(surface, lid, color);
      paintRim(surface, lid, radii, LID_EDGE, { color, polish: 0.3 });
      // Starts one pixel under the rim to close the seam. The next fill begins 3 pixels further
      // in, which leaves a thin black line between the metal and the slightly lighter border.
      fillShape(surface, inset(lid, LID_EDGE - 1), insetRadii(radii, LID_EDGE - 1), "#000");
      fillShape(surface, inset(lid, LID_EDGE + 2), insetRadii(radii, LID_EDGE + 2), "#08080a");
      drawBase(surface, base, color, build.baseRadius);
    },
    // Drawn in drawBody, the notch would be erased together with the screen.
    drawOverScreen: (surface) => drawNotch(surface, screen, build.notch),
  };
}

function drawHinge(surface: CanvasRenderingContext2D, lid: Rect, color: Rgb): void {
  // Overlaps the lid by 2 pixels and the base by 2: 12 + 4 high, starting 2 above the lid's lower
  // edge. Both are painted later and hide these overlaps.
  const hinge = {
    x: lid.x + LID_EDGE,
    y: lid.y + lid.height - 2,
    width: lid.width - 2 * LID_EDGE,
    height: HINGE_HEIGHT + 4,
  };
  surface.fillStyle = gradient(surface, hinge, "down", [
    [0, "#050506"],
    [0.55, css(mix(scaled(color, 0.35), [0.1, 0.1, 0.1], 0.5))],
    [1, "#050506"],
  ]);
  surface.fillRect(hinge.x, hinge.y, hinge.width, hinge.height);
}

/** The front of the base, with the recess that lets a finger lift the lid. */
function drawBase(surface: CanvasRenderingContext2D, base: Rect, color: Rgb, radius: number): void {
  // Starts 4 pixels above the base's lower edge and is 14 high, so 10 pixels stick out once the
  // base is painted over it.
  const feet = { ...base, y: base.y + base.height - 4, height: 14 };
  // Left edges as shares of the width. Each foot is 0.09 wide, so the second ends at 0.91 and both
  // keep the same distance from their end.
  for (const x of [base.x + base.width * 0.09, base.x + base.width * 0.82]) {
    const foot = { ...feet, x, width: base.width * 0.09 };
    fillShape(surface, foot, RectangleCornerRadii.make(0, 6, 6, 0), "#0c0c0e");
  }
  const radii = RectangleCornerRadii.make(5, radius, radius, 5);
  fillShape(surface, base, radii, css(scaled(color, 0.4)));
  const front = gradient(surface, base, "down", [
    [0, css(mix(color, [1, 1, 1], 0.55))],
    [0.05, css(mix(color, [1, 1, 1], 0.3))],
    [0.1, css(scaled(color, 0.98))],
    [0.5, css(scaled(color, 0.88))],
    [0.8, css(scaled(color, 0.68))],
    [1, css(scaled(color, 0.42))],
  ]);
  // The darker fill below remains as an outline 1.2 pixels wide.
  fillShape(surface, inset(base, 1.2), insetRadii(radii, 1.2), front);
  // A second, translucent layer darkens the ends as if they curved away. Between 3% and 97% of the
  // width it is fully transparent and leaves the vertical gradient as it was.
  const ends = gradient(surface, base, "across", [
    [0, "rgba(0, 0, 0, 0.42)"],
    [0.008, "rgba(0, 0, 0, 0.12)"],
    [0.03, "rgba(0, 0, 0, 0)"],
    [0.97, "rgba(0, 0, 0, 0)"],
    [0.992, "rgba(0, 0, 0, 0.12)"],
    [1, "rgba(0, 0, 0, 0.42)"],
  ]);
  fillShape(surface, base, radii, ends);
  drawRecess(surface, base, color);
}

function drawRecess(surface: CanvasRenderingContext2D, base: Rect, color: Rgb): void {
  const width = base.width * 0.135;
  const height = base.height * 0.27;
  const recess = { x: base.x + (base.width - width) / 2, y: base.y, width, height };
  // Square at the top, where the recess opens to the base's upper edge, and rounded below.
  const radii = RectangleCornerRadii.make(0, height * 0.8, height * 0.8, 0);
  const hollow = gradient(surface, recess, "across", [
    [0, css(scaled(color, 0.42))],
    [0.07, css(scaled(color, 0.7))],
    [0.5, css(scaled(color, 0.8))],
    [0.93, css(scaled(color, 0.7))],
    [1, css(scaled(color, 0.42))],
  ]);
  fillShape(surface, recess, radii, css(mix(color, [1, 1, 1], 0.45)));
  // Being 2.5 pixels shorter, the hollow leaves a pale lip of the previous fill along the lower
  // edge.
  fillShape(surface, { ...recess, height: height - 2.5 }, radii, hollow);
}

/** The part of the border that reaches into the screen for the camera. */
function drawNotch(
  surface: CanvasRenderingContext2D,
  screen: Rect,
  { width, height }: LaptopBuild["notch"],
): void {
  const notch = {
    x: screen.x + (screen.width - width) / 2,
    // One pixel further up, where it joins the border.
    y: screen.y - 1,
    width,
    height: height + 1,
  };
  // The same colour as the lid's border, so the two merge without a visible joint.
  fillShape(surface, notch, RectangleCornerRadii.make(0, 20, 20, 0), "#08080a");
  drawFrontCamera(surface, notch.x + width / 2, notch.y + height / 2, height * 0.2);
}
