import type { Size } from "#domain/core/geometry.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";

/**
 * By what all devices of a row grow when its screenshots take another size. Upright ones go by the height alone:
 * a tablet gets as large whether it takes a phone's place before or after this. Those on their side need room in
 * the width. Only the sizes and the devices' form count, so the way back is exact, but for devices that were
 * laid on their side, or became others, before their screenshots.
 */
export function deviceFactor(
  devices: readonly CanvasShapeModel[],
  before: Size,
  after: Size,
): number {
  const seen = devices.map(seenSize);
  const lying = seen.filter(({ width, height }) => width > height);
  const upright = seen.filter(({ width, height }) => width <= height);
  // Those that fill more decide; where one phone stands and one lies, the one that stands.
  if (area(lying) <= 1.01 * area(upright)) return after.height / before.height;
  const width = sum(lying, (size) => size.width) / lying.length;
  const height = sum(lying, (size) => size.height) / lying.length;
  const form = width / height;
  const factor = lyingLength(form, after) / lyingLength(form, before);
  if (after.width <= after.height) return factor;

  if (before.width < before.height) {
    const largest = Math.min(after.width / width, after.height / height);
    // Those that wouldn't fit were turned first, and are as long as they were when they stood.
    return factor > 1.001 * largest ? after.width / before.height : factor;
  }
  // A tablet fills a phone's screenshot from top to bottom, but not from side to side, where it was a phone first.
  // It stays as long.
  const share = height / before.height;
  const wasOther = share > 0.95 && share > (1.2 * width) / before.width;
  return wasOther ? Math.min(factor, after.width / before.width) : factor;
}

/** A tilted phone still stands. */
export function seenSize({ width, height, rotation }: CanvasShapeModel): Size {
  const isOnItsSide = Math.abs(Math.sin((rotation * Math.PI) / 180)) > 0.9;
  return isOnItsSide ? { width: height, height: width } : { width, height };
}

const area = (sizes: readonly Size[]) => sum(sizes, ({ width, height }) => width * height);

function sum(sizes: readonly Size[], of: (size: Size) => number): number {
  return sizes.reduce((total, size) => total + of(size), 0);
}

/** What a device usually fills of a screenshot; the rest is for words. */
const USUAL_SHARE = 0.8;

/** How long a device on its side usually is. Its form is its width by its height. */
function lyingLength(form: number, { width, height }: Size): number {
  return Math.min(width, USUAL_SHARE * Math.max(width, height), USUAL_SHARE * height * form);
}
