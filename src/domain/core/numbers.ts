/** The nearest whole number, halves away from zero. */
export function roundedHalfAway(value: number): number {
  return Math.sign(value) * Math.round(Math.abs(value));
}

/** The lower bound gives way to the upper one where they cross. */
export function clamp(value: number, min: number, max: number): number {
  return Math.min(Math.max(value, min), max);
}
