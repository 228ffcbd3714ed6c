/**
 * Documents store no infinite number, and no canvas draws one above this. Whatever stays below can be
 * added up and multiplied by later edits without becoming infinite.
 */
export const LARGEST_STORED = 3.4e38;

/** The nearest whole number, halves away from zero. */
export function roundedHalfAway(value: number): number {
  return Math.sign(value) * Math.round(Math.abs(value));
}

/** The lower bound gives way to the upper one where they cross. */
export function clamp(value: number, min: number, max: number): number {
  return Math.min(Math.max(value, min), max);
}
