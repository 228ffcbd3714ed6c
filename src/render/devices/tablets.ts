/*
 * Paints two kinds of tablet in layers: body, screenshot, front camera, details at the edge, and a
 * shine last, so that each layer covers those before it. One takes a fitted geometry and has
 * buttons; the other stretches to its box and has a gesture bar instead.
 */
import { DeviceCategory } from "#domain/deviceFrames/DeviceCategory.ts";
import type { DrawingContext } from "../DrawingContext.ts";
import { centered } from "../paint/rects.ts";
import {
  bodyGeometry,
  deviceBody,
  fittedGeometry,
  gestureBar,
  screenArea,
  shineOverlay,
  sideButtons,
} from "./body.ts";
import type { BodyGeometry, ProgrammaticDeviceParams, SideButton } from "./body.ts";
import { black, buttonColor, fillCircle, sideButton } from "./primitives.ts";

const IPAD_VOLUME_BUTTONS: readonly SideButton[] = [
  { side: "right", at: 0.28, length: 28 },
  { side: "right", at: 0.37, length: 28 },
];

/** The buttons stand out of the box, which holds the body alone. */
export function iPadFrame(context: DrawingContext, params: ProgrammaticDeviceParams): void {
  const geometry = fittedGeometry(params);
  const { s, cx, body, bodyRadius } = geometry;
  deviceBody(context, body, bodyRadius, params.bodyColor, s);
  screenArea(context, geometry, params.screenshot);
  frontCamera(context, geometry);
  // Its centre lies half its height above the body, so its lower side touches the edge: at a scale
  // of 2 it measures 68 x 5, centred 2.5 above.
  const topButton = { width: 34 * s, height: 2.5 * s };
  sideButton(
    context,
    centered(cx + 0.35 * body.width, body.y - topButton.height / 2, topButton),
    buttonColor(params.bodyColor),
  );
  sideButtons(context, geometry, params.bodyColor, IPAD_VOLUME_BUTTONS);
  shineOverlay(context, body, bodyRadius);
}

/** Generic tablets take the proportions of their box. */
export function androidTabletFrame(
  context: DrawingContext,
  params: ProgrammaticDeviceParams,
): void {
  const { width, height } = params.size;
  const s = height / DeviceCategory.bodyDimensions(params.category).height;
  // The body gets the full width, as no side buttons are drawn that need room.
  const geometry = bodyGeometry(params, s, width, height);
  const { body, bodyRadius } = geometry;
  deviceBody(context, body, bodyRadius, params.bodyColor, s);
  screenArea(context, geometry, params.screenshot);
  frontCamera(context, geometry);
  gestureBar(context, geometry, 0.25, 6);
  shineOverlay(context, body, bodyRadius);
}

/**
 * Sits in the middle of the top bezel: a bezel of 20 puts it 10 below the body's top.
 */
function frontCamera(context: DrawingContext, { s, cx, body, topBezel }: BodyGeometry): void {
  fillCircle(context, cx, body.y + topBezel / 2, 3 * s, black(0.35));
}
