/*
 * Builds the art of a watch in units of its own, so that one set of numbers fits pictures of any
 * size. The screen is converted into units first, and the surface is scaled back while drawing.
 * Parts are painted from back to front: straps, button and crown, then the case that covers their
 * inner ends, and the glass last.
 */
import type { Rect } from "#domain/core/geometry.ts";
import type { DeviceFrameImageSpec } from "#domain/deviceFrames/DeviceFrameImageSpec.ts";
import { WatchVariant } from "#domain/deviceFrames/WatchVariant.ts";
import { fillShape } from "#render/devices/primitives.ts";
import { inset } from "#render/paint/rects.ts";
import { screenOf } from "./FrameArt.ts";
import type { FrameArt } from "./FrameArt.ts";
import { bentMetal, litMetal, paintRim } from "./metal.ts";
import type { Metal } from "./metal.ts";
import { css, scaled } from "./paint.ts";
import type { Rgb } from "./paint.ts";
import { drawButton, drawGlass } from "./slab.ts";
import { drawStraps } from "./watchBands.ts";

/** The drawing counts in 600ths of the picture's width. */
const UNITS = 600;
/** The case's width around the screen. */
const BORDER = 47;
/**
 * The keys must match the titles that `WatchVariant` answers, as the lookup has no fallback.
 */
const CASES: Readonly<Record<string, Metal>> = {
  "Black Case": { color: [0.2, 0.2, 0.21], polish: 0.2 },
  "Natural Case": { color: [0.76, 0.73, 0.68], polish: 0.3 },
};
const ACTION_ORANGE: Rgb = [0.93, 0.42, 0.13];

/** `colorName` tells the finish of the case, the band and its colour. */
export function watch(spec: DeviceFrameImageSpec, colorName: string): FrameArt {
  const { title, bandName, subtitle } = WatchVariant.of(colorName);
  const metal = CASES[title]!;
  // A picture 1200 pixels wide has 2 pixels to the unit.
  const unit = spec.frameWidth / UNITS;
  const screen = screenOf(spec);
  const body = inset(
    {
      x: screen.x / unit,
      y: screen.y / unit,
      width: screen.width / unit,
      height: screen.height / unit,
    },
    -BORDER,
  );
  // The radius is converted and widened like the body, to keep its corners concentric with the
  // screen's.
  const radius = spec.screenCornerRadii.topLeading / unit + BORDER;
  const middle = body.y + body.height / 2;
  return {
    drawBody(surface) {
      surface.save();
      // From here until `restore`, all coordinates are units, not pixels.
      surface.scale(unit, unit);
      drawStraps(surface, body, bandName, subtitle, metal);
      const action = { ...metal, color: ACTION_ORANGE };
      // Starting 74 above the middle with a length of 148 centres the button on the left side.
      drawButton(surface, { body, metal: action }, "left", body.height / 2 - 74, 148, 8);
      drawCrown(
        surface,
        { x: body.x + body.width - 30, y: middle - 150, width: 38, height: 300 },
        metal,
      );

      paintRim(surface, body, radius, 15, metal);
      // Facing the viewer is also where the rim's bend ends, so the flat part continues its tone.
      // It starts at 14.5, half a unit under the rim of 15, to leave no seam.
      const flat = litMetal(metal, { x: 0, y: 0, z: 1 });
      fillShape(surface, inset(body, 14.5), radius - 14.5, css(flat));
      // The metal rises once more around the crystal.
      paintRim(surface, inset(body, 18), radius - 18, 5, metal);
      drawGlass(surface, inset(body, 23), radius - 23);
      surface.restore();
    },
  };
}

/** The guard stands out of the case and holds the ribbed crown. */
function drawCrown(surface: CanvasRenderingContext2D, guard: Rect, metal: Metal): void {
  // The crown begins 14 units inside the guard, which is painted later and hides that part, so 11
  // units stand out.
  const crown = {
    x: guard.x + guard.width - 14,
    y: guard.y + 46,
    width: 25,
    height: 116,
  };
  fillShape(surface, crown, 7, css(scaled(metal.color, 0.5)));
  // Ribs 4 high at a pitch of 6 run from 5 to 107 within the crown's 116. `turned` thus goes from
  // about -0.91 to 0.84, and the root below stays real.
  for (let y = crown.y + 5; y < crown.y + crown.height - 7; y += 6) {
    // The ribs turn away from the viewer toward both ends.
    const turned = (2 * (y - crown.y)) / crown.height - 1;
    const facing = Math.sqrt(1 - turned * turned);
    // The weights 0.5 and 0.85 tilt the ribs to the right and keep the normal's length close to 1.
    const rib = litMetal(metal, { x: 0.5 * facing, y: turned, z: 0.85 * facing });
    surface.fillStyle = css(rib);
    surface.fillRect(crown.x, y, crown.width - 1.5, 4);
  }
  // The dark shape shows as an outline one unit wide around the lit one, which bends from facing
  // the viewer to facing right.
  fillShape(surface, guard, 18, css(scaled(metal.color, 0.4)));
  fillShape(surface, inset(guard, 1), 17, bentMetal(surface, guard, "across", metal, [0, 1]));
}
