/*
 * Paints three kinds of phone from flat shapes, layer upon layer: the body with its shadow, the
 * screenshot, the camera cutout, details at the edge, and a shine last. Each frame first works out
 * its geometry and hands it to the shared helpers, so that body, screen and details scale
 * together. The order of the calls matters, since a later layer covers the earlier ones. The third
 * frame takes its own measures from the body's width and draws neither buttons nor gesture bar.
 */
import { DeviceCategory } from "#domain/deviceFrames/DeviceCategory.ts";
import { CodableColor } from "#domain/document/fills/CodableColor.ts";
import type { DrawingContext } from "../DrawingContext.ts";
import { centered, inset } from "../paint/rects.ts";
import {
  bodyGeometry,
  deviceBody,
  fittedGeometry,
  gestureBar,
  screenArea,
  shineOverlay,
  sideButtons,
} from "./body.ts";
import type { ProgrammaticDeviceParams, SideButton } from "./body.ts";
import {
  black,
  fillCircle,
  fillShape,
  strokeBorder,
  strokeCircleBorder,
  withShadow,
} from "./primitives.ts";

const PIXEL9_INNER_RIM = CodableColor.make(0.141, 0.125, 0.125);

const IPHONE_BUTTONS: readonly SideButton[] = [
  { side: "left", at: 0.35, length: 29 },
  { side: "left", at: 0.44, length: 34 },
  { side: "left", at: 0.54, length: 34 },
  { side: "right", at: 0.38, length: 46 },
  { side: "right", at: 0.67, length: 25, depth: 1.75, opacity: 0.7 },
];

const ANDROID_BUTTONS: readonly SideButton[] = [
  { side: "right", at: 0.32, length: 30 },
  { side: "right", at: 0.42, length: 30 },
  { side: "right", at: 0.55, length: 38 },
];

export function iPhoneFrame(context: DrawingContext, params: ProgrammaticDeviceParams): void {
  const geometry = fittedGeometry(params);
  const { s, cx, body, bodyRadius, screen } = geometry;
  deviceBody(context, body, bodyRadius, params.bodyColor, s);
  screenArea(context, geometry, params.screenshot);

  // Shares of the screen, not of the body: a screen of 400 x 800 gets an island of 124.8 x 33.6
  // whose top lies 12.8 below the screen's.
  const islandSize = { width: 0.312 * screen.width, height: 0.042 * screen.height };
  const islandTop = screen.y + 0.016 * screen.height;
  const island = centered(cx, islandTop + islandSize.height / 2, islandSize);
  fillShape(context, island, island.height / 2, black(1));
  strokeBorder(context, island, island.height / 2, black(0.06), 0.5 * s);

  gestureBar(context, geometry, 0.333, 8);
  sideButtons(context, geometry, params.bodyColor, IPHONE_BUTTONS);
  shineOverlay(context, body, bodyRadius);
}

/** Generic phones take the proportions of their box. */
export function androidPhoneFrame(context: DrawingContext, params: ProgrammaticDeviceParams): void {
  const { category, size, bodyColor } = params;
  // Height alone sets the scale: a box half as high as the nominal body gives 0.5. The width is
  // free, so the body stretches with the box.
  const s = size.height / DeviceCategory.bodyDimensions(category).height;
  // Leaves room for a button on either side; a box narrower than that gives an empty body, not a
  // negative width.
  const bodyWidth = Math.max(0, size.width - 2 * DeviceCategory.buttonDepth(category) * s);
  const geometry = bodyGeometry(params, s, bodyWidth, size.height);
  const { cx, body, bodyRadius, screen } = geometry;
  deviceBody(context, body, bodyRadius, bodyColor, s);
  screenArea(context, geometry, params.screenshot);

  if (!params.hideCameraCutout) {
    const radius = 4 * s;
    // Adding the radius puts the circle's top, not its centre, 2.2% down the screen.
    const cy = screen.y + 0.022 * screen.height + radius;
    fillCircle(context, cx, cy, radius, black(1));
    strokeCircleBorder(context, cx, cy, radius, black(0.06), 0.5 * s);
  }
  gestureBar(context, geometry, 0.3, 6);
  sideButtons(context, geometry, bodyColor, ANDROID_BUTTONS);
  shineOverlay(context, body, bodyRadius);
}

/** Measured in 452nds of the body's width. */
export function pixel9Frame(context: DrawingContext, params: ProgrammaticDeviceParams): void {
  const { s, cx, body } = fittedGeometry(params);
  // A body 226 wide makes a unit 0.5 and its corner radius 38. The radii of the inner shapes
  // shrink by about their inset (76, then 70 at 7 and 57 at 20), which keeps the corners nearly
  // concentric.
  const unit = body.width / 452;
  const bodyRadius = 76 * unit;
  withShadow(context, black(0.25), 4 * s, 2 * s, () =>
    fillShape(context, body, bodyRadius, CodableColor.css(params.bodyColor)),
  );
  // Leaves the picked body colour visible as a band 7 units wide; the screen then covers all but
  // 13 units of this rim.
  fillShape(context, inset(body, 7 * unit), 70 * unit, CodableColor.css(PIXEL9_INNER_RIM));
  const screen = inset(body, 20 * unit);
  screenArea(context, { s, screen, screenRadius: 57 * unit }, params.screenshot);
  fillCircle(context, cx, body.y + (54 / 964) * body.height, 15 * unit, black(1));
  shineOverlay(context, body, bodyRadius);
}
