import { clamp } from "../core/numbers.ts";

/** A weight as a font face takes it. Some fonts state weights outside of what a page accepts. */
export function faceWeight(weight: number): number {
  return clamp(Math.round(weight), 1, 1000);
}
