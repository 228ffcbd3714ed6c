/**
 * Each list supplies both the values accepted from storage and their union type.
 */
export const TEXT_ALIGNS = ["left", "center", "right"] as const;
export type TextAlign = (typeof TEXT_ALIGNS)[number];

export const TEXT_VERTICAL_ALIGNS = ["top", "center", "bottom"] as const;
export type TextVerticalAlign = (typeof TEXT_VERTICAL_ALIGNS)[number];
