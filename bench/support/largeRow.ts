/** The large rows on which the editor is measured. */
import { DeviceFrameCatalog } from "#domain/deviceFrames/DeviceFrameCatalog.ts";
import { CodableColor } from "#domain/document/fills/CodableColor.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import type { ShapeType } from "#domain/document/shapes/shapeTypes.ts";
import { makeShape } from "#test/documents.ts";

export const SCREENSHOT = { width: 1290, height: 2796 };

const TYPES: readonly ShapeType[] = ["rectangle", "circle", "star", "text", "rectangle", "text"];

/** The shapes of a screenshot stand in five columns. */
export function someShape(index: number, perScreenshot: number): CanvasShapeModel {
  const screenshot = Math.floor(index / perScreenshot);
  const place = index % perScreenshot;
  return makeShape({
    type: TYPES[index % TYPES.length]!,
    x: screenshot * SCREENSHOT.width + 60 + (place % 5) * 240,
    y: 120 + Math.floor(place / 5) * 260,
    width: 210,
    height: 220,
    rotation: place % 7 === 0 ? 12 : 0,
    borderRadius: 24,
    colorData: CodableColor.make((place % 10) / 10, 0.5, 1 - (place % 10) / 10),
    text: "Plan every trip",
    fontSize: 44,
    fontWeight: 600,
  });
}

/** A phone in the middle of a screenshot, with that screenshot's capture. */
export function someDevice(screenshot: number): CanvasShapeModel {
  return makeShape({
    type: "device",
    deviceCategory: "iphone",
    deviceFrameId: DeviceFrameCatalog.firstPortraitFrameId("iphone"),
    screenshotFileName: captureName(screenshot),
    x: screenshot * SCREENSHOT.width + 175,
    y: 700,
    width: 940,
    height: 1936,
  });
}

export function captureName(screenshot: number): string {
  return `capture-${screenshot}.png`;
}

/** Until loading has answered and the drawings that waited for it are done. */
export function drawings(): Promise<void> {
  const { port1, port2 } = new MessageChannel();
  return new Promise((resolve) => {
    port1.onmessage = () => resolve();
    port2.postMessage(undefined);
  });
}

export function untilQuiet(): Promise<void> {
  return new Promise((resolve) => setTimeout(resolve, 1000));
}
