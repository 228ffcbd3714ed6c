import type { DeviceFrameImageSpec } from "#domain/deviceFrames/DeviceFrameImageSpec.ts";
import { inset } from "#render/paint/rects.ts";
import { screenOf } from "./FrameArt.ts";
import type { FrameArt } from "./FrameArt.ts";
import { drawFrontCamera } from "./lenses.ts";
import type { Rgb } from "./paint.ts";
import { drawButton, drawSlab } from "./slab.ts";
import type { Slab } from "./slab.ts";

/** The body's width around the screen. */
const BORDER = 90;
const BUTTON_DEPTH = 5;

/** The camera sits on the long side, so that it is above the screen of a tablet held wide. */
export function tablet(spec: DeviceFrameImageSpec, color: Rgb): FrameArt {
  const slab: Slab = {
    body: inset(screenOf(spec), -BORDER),
    radii: spec.screenCornerRadii.topLeading + BORDER,
    rimWidth: 13,
    metal: { color, polish: 0.35 },
  };
  const { body } = slab;
  return {
    drawBody(surface) {
      drawButton(surface, slab, "top", body.width - 330, 150, BUTTON_DEPTH);
      drawButton(surface, slab, "right", 210, 110, BUTTON_DEPTH);
      drawButton(surface, slab, "right", 350, 110, BUTTON_DEPTH);
      drawSlab(surface, slab);
      const cameraX = body.x + body.width - (BORDER - slab.rimWidth) / 2 - slab.rimWidth;
      drawFrontCamera(surface, cameraX, body.y + body.height / 2, 15);
    },
  };
}
