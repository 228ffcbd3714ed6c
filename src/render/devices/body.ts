/** What the device frames drawn in code have in common: a body, its screen and a sheen. */
import type { Rect, Size } from "#domain/core/geometry.ts";
import { DeviceCategory } from "#domain/deviceFrames/DeviceCategory.ts";
import { CodableColor } from "#domain/document/fills/CodableColor.ts";
import { continuousRoundedRect } from "../continuousRoundedRect.ts";
import type { DrawingContext } from "../DrawingContext.ts";
import { drawPicture } from "../paint/drawPicture.ts";
import { centered, inset } from "../paint/rects.ts";
import type { LoadedImage } from "../resources/LoadedImage.ts";
import { DeviceFrameLayout } from "./DeviceFrameLayout.ts";
import { drawAlike } from "./drawAlike.ts";
import {
  black,
  buttonColor,
  drawInShape,
  fillCapsule,
  fillShape,
  sideButton,
  strokeBorder,
  white,
  withShadow,
} from "./primitives.ts";

/** How far a body's shadow shows around it, in base units. */
const SHADOW_REACH = 14;

export interface ProgrammaticDeviceParams {
  readonly category: DeviceCategory;
  readonly bodyColor: CodableColor;
  /** The box of the shape. */
  readonly size: Size;
  readonly screenshot?: LoadedImage;
  readonly invisibleCornerRadius: number;
  readonly invisibleOutlineWidth: number;
  readonly invisibleOutlineColor: CodableColor;
  readonly hideCameraCutout: boolean;
}

export interface BodyGeometry {
  /** The length of one base unit. */
  readonly s: number;
  readonly cx: number;
  readonly body: Rect;
  readonly bodyRadius: number;
  readonly screen: Rect;
  readonly screenRadius: number;
  /** The width between the top of the body and the screen. */
  readonly topBezel: number;
}

/** A device that keeps its proportions, in the middle of the box. */
export function fittedGeometry(params: ProgrammaticDeviceParams): BodyGeometry {
  const s = DeviceFrameLayout.fitScale(params.category, params.size);
  const { width, height } = DeviceCategory.bodyDimensions(params.category);
  return bodyGeometry(params, s, width * s, height * s);
}

export function bodyGeometry(
  { category, size }: ProgrammaticDeviceParams,
  s: number,
  bodyWidth: number,
  bodyHeight: number,
): BodyGeometry {
  const cx = size.width / 2;
  const body = centered(cx, size.height / 2, { width: bodyWidth, height: bodyHeight });
  const bezels = DeviceCategory.bezels(category);
  const [sideBezel, topBezel] = [bezels.lr * s, bezels.tb * s];
  const bodyRadius = DeviceCategory.bodyCornerRadius(category) * s;
  return {
    s,
    cx,
    body,
    bodyRadius,
    topBezel,
    screen: {
      x: body.x + sideBezel,
      y: body.y + topBezel,
      width: bodyWidth - 2 * sideBezel,
      height: bodyHeight - 2 * topBezel,
    },
    // A corner of the screen is never rounder than the body leaves room for.
    screenRadius: Math.min(
      DeviceCategory.screenCornerRadius(category) * s,
      Math.max(0, bodyRadius - Math.max(sideBezel, topBezel)),
    ),
  };
}

export function deviceBody(
  context: DrawingContext,
  body: Rect,
  radius: number,
  color: CodableColor,
  s: number,
): void {
  const paint = CodableColor.css(color);
  const { x, y, width, height } = body;
  const look = ["body", x, y, width, height, radius, paint, s];
  drawAlike(context, look, inset(body, -SHADOW_REACH * s), (target) => {
    withShadow(target, black(0.25), 4 * s, 2 * s, () => fillShape(target, body, radius, paint));
    const edge = target.createLinearGradient(0, y, 0, y + height);
    edge.addColorStop(0, white(0.12));
    edge.addColorStop(1, white(0.03));
    strokeBorder(target, body, radius, edge, 0.5 * s);
  });
}

export function screenArea(
  context: DrawingContext,
  { s, screen, screenRadius }: Pick<BodyGeometry, "s" | "screen" | "screenRadius">,
  screenshot: LoadedImage | undefined,
): void {
  drawInShape(context, screen, screenRadius, (layer) =>
    drawScreenContent(layer, screenshot, screen),
  );
  strokeBorder(context, screen, screenRadius, black(0.08), Math.max(0.5 * s, 0.5));
}

/** The screenshot covering the screen, in its own proportions; white without one. */
export function drawScreenContent(
  context: DrawingContext,
  screenshot: LoadedImage | undefined,
  { x, y, width, height }: Rect,
): void {
  if (!screenshot || screenshot.width <= 0 || screenshot.height <= 0) {
    context.fillStyle = "#fff";
    context.fillRect(x, y, width, height);
    return;
  }
  const scale = Math.max(width / screenshot.width, height / screenshot.height);
  const size = { width: screenshot.width * scale, height: screenshot.height * scale };
  drawPicture(context, screenshot.source, centered(x + width / 2, y + height / 2, size));
}

/** A sheen from the body's top left to its bottom right, stretched with it. */
export function shineOverlay(context: DrawingContext, body: Rect, radius: number): void {
  const { x, y, width, height } = body;
  if (width <= 0 || height <= 0) return;
  drawAlike(context, ["shine", x, y, width, height, radius], body, (target) => {
    target.save();
    target.beginPath();
    continuousRoundedRect(target, body, radius);
    target.translate(x, y);
    target.scale(width, height);
    const sheen = target.createLinearGradient(0, 0, 1, 1);
    sheen.addColorStop(0, white(0.08));
    sheen.addColorStop(0.5, white(0));
    sheen.addColorStop(1, white(0.03));
    target.fillStyle = sheen;
    target.fill();
    target.restore();
  });
}

/** The bar that a phone or tablet shows at the foot of its screen, in base units. */
export function gestureBar(
  context: DrawingContext,
  { s, cx, screen }: BodyGeometry,
  widthShare: number,
  gapBelow: number,
): void {
  const size = { width: widthShare * screen.width, height: 2.5 * s };
  const bottom = screen.y + screen.height - gapBelow * s;
  fillCapsule(context, centered(cx, bottom - size.height / 2, size), black(0.15));
}

/** A button on a long side: where its centre lies along the body, and its size in base units. */
export interface SideButton {
  readonly side: "left" | "right";
  readonly at: number;
  readonly length: number;
  readonly depth?: number;
  readonly opacity?: number;
}

export function sideButtons(
  context: DrawingContext,
  { s, body }: BodyGeometry,
  bodyColor: CodableColor,
  buttons: readonly SideButton[],
): void {
  for (const { side, at, length, depth = 2.5, opacity } of buttons) {
    const size = { width: depth * s, height: length * s };
    const cx = side === "left" ? body.x - size.width / 2 : body.x + body.width + size.width / 2;
    const rect = centered(cx, body.y + at * body.height, size);
    sideButton(context, rect, buttonColor(bodyColor, opacity));
  }
}
