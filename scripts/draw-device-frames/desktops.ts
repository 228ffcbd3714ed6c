/*
 * Turns the screen rectangle and body colour of an all-in-one computer into the art that
 * drawDeviceFrame paints. The measurements are derived once, outwards from the screen: the glass,
 * then the housing, then the stand. They stay fixed in the returned closure, because drawBody runs
 * again for each band of rows. Painting goes from back to front, so overlaps hide the seams. The
 * screen needs no care here, as it is cut out of the finished body.
 */
import type { Rect } from "#domain/core/geometry.ts";
import type { DeviceFrameImageSpec } from "#domain/deviceFrames/DeviceFrameImageSpec.ts";
import { RectangleCornerRadii } from "#domain/deviceFrames/RectangleCornerRadii.ts";
import { fillShape } from "#render/devices/primitives.ts";
import { inset } from "#render/paint/rects.ts";
import { screenOf } from "./FrameArt.ts";
import type { FrameArt } from "./FrameArt.ts";
import { drawFrontCamera } from "./lenses.ts";
import { paintRim } from "./metal.ts";
import { css, gradient, mix, scaled } from "./paint.ts";
import type { Rgb } from "./paint.ts";

/** The housing's width around the screen. */
const BORDER = 108;
/**
 * Added to the glass at the bottom only, so the screen sits high in the housing.
 */
const CHIN_HEIGHT = 470;
const STAND_WIDTH = 1150;
const STAND_HEIGHT = 730;

/** An all-in-one computer: a pale border, a metal chin below it and a stand of bent sheet. */
export function desktop(spec: DeviceFrameImageSpec, color: Rgb): FrameArt {
  // A negative inset grows the rectangle, here by 108 pixels on each side of the screen.
  const glass = inset(screenOf(spec), -BORDER);
  const housing = { ...glass, height: glass.height + CHIN_HEIGHT };
  // Centred under the housing and started 8 pixels above its lower edge. The stand has to be drawn
  // first, so that the housing covers this overlap and no gap shows between them.
  const stand = {
    x: housing.x + (housing.width - STAND_WIDTH) / 2,
    y: housing.y + housing.height - 8,
    width: STAND_WIDTH,
    height: STAND_HEIGHT,
  };
  return {
    drawBody(surface) {
      drawStand(surface, stand, color);
      drawHousing(surface, housing, glass, color);
      const cameraX = glass.x + glass.width / 2;
      drawFrontCamera(surface, cameraX, glass.y + BORDER / 2, 17);
    },
  };
}

function drawHousing(
  surface: CanvasRenderingContext2D,
  housing: Rect,
  glass: Rect,
  color: Rgb,
): void {
  const radius = 62;
  // The rim is 8 wide but the chin's fill starts 7 in, so they overlap by a pixel and no seam
  // shows through. The corner radius shrinks by the same 7 to keep the curves parallel.
  paintRim(surface, housing, radius, 8, { color, polish: 0.3 });
  const chin = gradient(
    surface,
    { ...housing, y: glass.y + glass.height, height: CHIN_HEIGHT },
    "down",
    [
      [0, css(mix(color, [1, 1, 1], 0.28))],
      [0.7, css(mix(color, [1, 1, 1], 0.1))],
      [1, css(scaled(color, 0.95))],
    ],
  );
  fillShape(surface, inset(housing, 7), radius - 7, chin);
  const pale = mix(color, [1, 1, 1], 0.72);
  // The inset moves the top down by 7, and a height only 7 smaller puts the bottom exactly on the
  // glass's lower edge, where the chin's gradient begins. A plain inset would end 7 pixels short
  // of it.
  const border = { ...inset(glass, 7), height: glass.height - 7 };
  fillShape(surface, border, RectangleCornerRadii.top(radius - 7), css(pale));
  surface.fillStyle = css(scaled(color, 0.82));
  surface.fillRect(border.x, border.y + border.height, border.width, 3);
}

/** The stand's neck bends forward into the foot, which the viewer sees from a little above. */
function drawStand(surface: CanvasRenderingContext2D, stand: Rect, color: Rgb): void {
  const { x, y, width, height } = stand;
  const spread = 34;
  const edge = 20;
  const footTop = y + height * 0.8;
  const sheet = gradient(surface, stand, "down", [
    [0, css(scaled(color, 0.42))],
    [0.07, css(scaled(color, 0.62))],
    [0.25, css(scaled(color, 0.84))],
    [0.6, css(scaled(color, 0.96))],
    [0.76, css(mix(color, [1, 1, 1], 0.35))],
    [0.83, css(mix(color, [1, 1, 1], 0.6))],
    [0.9, css(mix(color, [1, 1, 1], 0.3))],
    [1, css(mix(color, [1, 1, 1], 0.12))],
  ]);
  // The front edge of the foot, 34 pixels wider than the neck at both sides: 1150 + 68 = 1218.
  const front = { x: x - spread, y: y + height - edge, width: width + 2 * spread, height: edge };
  fillShape(surface, front, 7, css(scaled(color, 0.6)));
  const bend = footTop - height * 0.1;
  // The sheet ends 4 pixels below the top of the front edge, which it overlaps.
  const tip = front.y + 4;
  surface.beginPath();
  surface.moveTo(x, y);
  surface.lineTo(x + width, y);
  surface.lineTo(x + width, bend);
  surface.quadraticCurveTo(x + width, footTop, x + width + spread, tip);
  surface.lineTo(x - spread, tip);
  surface.quadraticCurveTo(x, footTop, x, bend);
  surface.closePath();
  surface.fillStyle = sheet;
  surface.fill();
  // The cut edges of the sheet.
  surface.save();
  // Clipping keeps the current path, so the stroke below follows the same outline. Its outer half
  // is cut off, which leaves 2.5 of the 5 pixels, all within the sheet.
  surface.clip();
  surface.strokeStyle = css(scaled(color, 0.45), 0.5);
  surface.lineWidth = 5;
  surface.stroke();
  surface.restore();
}
