/*
 * Builds the art of a folding phone in three poses: open from the inside, closed, and open from
 * behind. Each pose derives its body from the screen rectangle, describes it as a slab and returns
 * a closure that paints from back to front. Buttons come first, then the slab or its frame, then
 * hinge details and cameras. The cameras lie in the border beside the screen, clear of the later
 * cut, so no pose needs a drawOverScreen.
 */
import type { Rect } from "#domain/core/geometry.ts";
import type { DeviceFrameImageSpec } from "#domain/deviceFrames/DeviceFrameImageSpec.ts";
import { RectangleCornerRadii } from "#domain/deviceFrames/RectangleCornerRadii.ts";
import { insetRadii } from "#render/continuousRoundedRect.ts";
import { black, fillCircle, fillShape, withShadow } from "#render/devices/primitives.ts";
import { inset } from "#render/paint/rects.ts";
import { screenOf } from "./FrameArt.ts";
import type { FrameArt } from "./FrameArt.ts";
import { drawFrontCamera, drawRearCamera } from "./lenses.ts";
import { bentMetal, paintRim } from "./metal.ts";
import type { Metal } from "./metal.ts";
import { css, gradient, mix, scaled } from "./paint.ts";
import type { Rgb } from "./paint.ts";
import { BUTTON_DEPTH, MILLIMETER } from "./phones.ts";
import { drawAntennaBreaks, drawButton, drawFrame, drawGlass, drawSlab } from "./slab.ts";
import type { Slab } from "./slab.ts";

/** The closed device's width around its cover screen. */
const COVER_BORDER = 56;
/**
 * The same width as COVER_BORDER, but for the inner screen, whose border is wider.
 */
const INNER_BORDER = 92;
const RIM = 18;
const WAKE_BUTTON = 17 * MILLIMETER;
const VOLUME_BUTTON = 10 * MILLIMETER;

/** Unfolded, seen from inside: the hinge runs across the middle of the upright picture. */
export function unfoldedPhone(spec: DeviceFrameImageSpec, color: Rgb): FrameArt {
  // Corners exactly parallel to the screen's would add the full 92 to its radius; 20 less makes
  // the outside a little squarer.
  const slab: Slab = {
    body: inset(screenOf(spec), -INNER_BORDER),
    radii: spec.screenCornerRadii.topLeading + INNER_BORDER - 20,
    rimWidth: RIM,
    metal: { color, polish: 0.6 },
  };
  const { body } = slab;
  const hingeY = body.y + body.height / 2;
  return {
    drawBody(surface) {
      // Buttons precede the slab, which then covers whatever part of them reaches into the body.
      drawButton(surface, slab, "top", 330, WAKE_BUTTON, BUTTON_DEPTH);
      drawButton(surface, slab, "left", 330, VOLUME_BUTTON, BUTTON_DEPTH);
      drawButton(surface, slab, "left", 560, VOLUME_BUTTON, BUTTON_DEPTH);
      drawSlab(surface, slab);
      drawAntennaBreaks(surface, slab, [{ ...body, y: hingeY - 46, height: 92 }]);
      // Three dark lines, 3 pixels high, cross the rim at both sides. The middle one is centred on
      // the hinge; the outer two straddle the ends of the 92 pixel band above, at 46 to either
      // side.
      for (const y of [hingeY - 47, hingeY - 1.5, hingeY + 44]) {
        surface.fillStyle = "rgba(0, 0, 0, 0.75)";
        surface.fillRect(body.x + 1, y, RIM, 3);
        surface.fillRect(body.x + body.width - RIM - 1, y, RIM, 3);
      }
      // Halfway between the rim's inner edge and the screen: 18 and 92 pixels below the top of the
      // body give 55.
      drawFrontCamera(surface, body.x + body.width / 2, body.y + (INNER_BORDER + RIM) / 2, 17);
    },
  };
}

/** Closed: the spine of the hinge shows beside the half that carries the cover screen. */
export function closedPhone(spec: DeviceFrameImageSpec, color: Rgb): FrameArt {
  const slab: Slab = {
    body: inset(screenOf(spec), -COVER_BORDER),
    radii: coverRadii(spec),
    rimWidth: RIM,
    metal: { color, polish: 0.6 },
  };
  const { body } = slab;
  // Reaches from 24 pixels outside the body to 20 inside it. Since the slab is drawn later, the
  // inner part disappears beneath it and the hinge seems to come out from behind.
  const spine = { x: body.x - 24, y: body.y + 12, width: 44, height: body.height - 24 };
  return {
    drawBody(surface) {
      drawButton(surface, slab, "right", 330, WAKE_BUTTON, BUTTON_DEPTH);
      drawButton(surface, slab, "top", body.width - 790, VOLUME_BUTTON, BUTTON_DEPTH);
      drawButton(surface, slab, "top", body.width - 560, VOLUME_BUTTON, BUTTON_DEPTH);
      drawSpine(surface, spine, slab.metal);
      drawSlab(surface, slab);
      drawCoverCamera(surface, spec);
    },
  };
}

/** Unfolded, seen from behind: the back with its cameras on the left, the cover on the right. */
export function unfoldedPhoneBack(spec: DeviceFrameImageSpec, color: Rgb): FrameArt {
  const screen = screenOf(spec);
  const cover = inset(screen, -COVER_BORDER);
  const hingeX = spec.frameWidth / 2;
  const right = cover.x + cover.width;
  // The spec only tells where the cover screen is, so the left half is its mirror image about the
  // middle of the picture. With the hinge at 1000 and the right edge at 1900, the body starts at
  // 100 and is 1800 wide.
  const body = { ...cover, x: 2 * hingeX - right, width: 2 * (right - hingeX) };
  const radius = spec.screenCornerRadii.topTrailing + COVER_BORDER;
  const slab: Slab = { body, radii: radius, rimWidth: RIM, metal: { color, polish: 0.6 } };
  const halfWidth = body.width / 2;
  const spine = { x: hingeX - 15, y: body.y + 3, width: 30, height: body.height - 6 };
  return {
    drawBody(surface) {
      drawButton(surface, slab, "left", 330, WAKE_BUTTON, BUTTON_DEPTH);
      drawButton(surface, slab, "top", 560, VOLUME_BUTTON, BUTTON_DEPTH);
      drawButton(surface, slab, "top", 790, VOLUME_BUTTON, BUTTON_DEPTH);
      // Only the frame, because the two halves inside it are filled separately, one with metal and
      // one with glass.
      drawFrame(surface, slab);
      const inner = inset(body, RIM);
      // Ends 15 pixels before the hinge, and the glass starts 15 after it with the same width,
      // which brings it exactly to the rim on the right. The 30 pixel spine fills the gap between
      // them.
      const back = { ...inner, width: halfWidth - RIM - 15 };
      const outer = radius - RIM;
      // Radii go top left, bottom left, bottom right, top right. The back is therefore round on
      // the left and the glass on the right, with small corners of 12 where they meet the spine.
      drawBackPanel(surface, back, RectangleCornerRadii.make(outer, outer, 12, 12), color);
      drawGlass(
        surface,
        { ...back, x: hingeX + 15 },
        RectangleCornerRadii.make(12, 12, outer, outer),
      );
      drawSpine(surface, spine, slab.metal);
      drawCameraPlateau(surface, { x: back.x + 74, y: back.y + 74 }, slab.metal);
      drawCoverCamera(surface, spec);
    },
  };
}

/** The corners at the hinge are nearly square. */
function coverRadii(spec: DeviceFrameImageSpec): RectangleCornerRadii {
  const { topTrailing, topLeading } = spec.screenCornerRadii;
  const outer = topTrailing + COVER_BORDER;
  // The first two radii belong to the left side, where the hinge is. The right side adds the whole
  // border to the screen's radius, so its curves run parallel.
  return RectangleCornerRadii.make(topLeading + 20, topLeading + 20, outer, outer);
}

function drawCoverCamera(surface: CanvasRenderingContext2D, spec: DeviceFrameImageSpec): void {
  const screen = screenOf(spec);
  // The middle of the strip between rim and screen, 19 pixels above the screen. A radius of 13
  // leaves 6 pixels free, so cutting out the screen does not touch the lens.
  const y = screen.y - (COVER_BORDER - RIM) / 2;
  drawFrontCamera(surface, screen.x + screen.width / 2, y, 13);
}

/** A barrel, lit along its length. */
function drawSpine(surface: CanvasRenderingContext2D, spine: Rect, metal: Metal): void {
  fillShape(surface, spine, 12, css(scaled(metal.color, 0.25)));
  // One pixel of the dark shape beneath stays visible as an outline.
  fillShape(surface, inset(spine, 1), 11, bentMetal(surface, spine, "across", metal, [-1, 1]));
}

function drawBackPanel(
  surface: CanvasRenderingContext2D,
  panel: Rect,
  radii: RectangleCornerRadii,
  color: Rgb,
): void {
  fillShape(surface, panel, radii, css(scaled(color, 0.3)));
  const light = mix(color, [1, 1, 1], 0.12);
  const satin = gradient(surface, panel, "down", [
    [0, css(light)],
    [0.55, css(color)],
    [1, css(scaled(color, 0.86))],
  ]);
  // Leaves 2 pixels of the dark fill around the panel, with the radii reduced to match.
  fillShape(surface, inset(panel, 2), insetRadii(radii, 2), satin);
}

/** Two cameras side by side on a raised island, with a flash and a microphone at its end. */
function drawCameraPlateau(
  surface: CanvasRenderingContext2D,
  { x, y }: { readonly x: number; readonly y: number },
  metal: Metal,
): void {
  const height = 356;
  const plateau = { x, y, width: 930, height };
  // Filled once just to cast the shadow; the rim and the top then cover the plain colour.
  withShadow(surface, black(0.35), 30, 24, () =>
    fillShape(surface, plateau, height / 2, css(metal.color)),
  );
  paintRim(surface, plateau, height / 2, 16, metal);
  const top = gradient(surface, plateau, "down", [
    [0, css(mix(metal.color, [1, 1, 1], 0.1))],
    [1, css(scaled(metal.color, 0.9))],
  ]);
  // Overlaps the 16 pixel rim by one, so the fill beneath does not show between them.
  fillShape(surface, inset(plateau, 15), height / 2 - 15, top);

  const middle = y + height / 2;
  // Half the height is also the radius of the rounded end, so the first camera is concentric with
  // it, 36 pixels from the edge. The second follows 316 further on; two radii make 284, which
  // leaves 32 between the rings.
  drawRearCamera(surface, x + height / 2, middle, 142, metal);
  drawRearCamera(surface, x + height / 2 + 316, middle, 142, metal);
  const flashX = x + plateau.width - 152;
  const flash = surface.createRadialGradient(flashX, middle, 0, flashX, middle, 46);
  flash.addColorStop(0, "#fffdf2");
  flash.addColorStop(0.6, "#f1e7c8");
  flash.addColorStop(1, "#b9ad8c");
  // A dark disc 4 pixels larger than the flash gives it a rim.
  fillCircle(surface, flashX, middle, 50, css(scaled(metal.color, 0.45)));
  fillCircle(surface, flashX, middle, 46, flash);
  fillCircle(surface, flashX + 84, middle, 9, "#08080a");
}
