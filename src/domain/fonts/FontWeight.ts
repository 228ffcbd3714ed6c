/** The weights that the text controls offer, in their order. */
export const FONT_WEIGHTS = [300, 400, 500, 700] as const;
export type FontWeight = (typeof FONT_WEIGHTS)[number];

/** The offered weight nearest to one that a shape stores. */
export function presetWeight(weight: number): FontWeight {
  if (weight < 350) return 300;
  if (weight < 450) return 400;
  return weight < 650 ? 500 : 700;
}
