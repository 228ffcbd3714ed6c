import { CustomFont } from "./CustomFont.ts";

/**
 * The face closest to a weight and slant. The slant outweighs any difference in weight, and the
 * wish for a regular style outweighs both; among equals the plainer style wins.
 */
export function bestMatch(
  faces: readonly CustomFont[],
  weight: number,
  italic: boolean,
  weightOf: (face: CustomFont) => number,
  preferRegularStyle = false,
): CustomFont | undefined {
  const order = (a: CustomFont, b: CustomFont): number =>
    (preferRegularStyle ? irregular(a) - irregular(b) : 0) ||
    Number(a.isItalic !== italic) - Number(b.isItalic !== italic) ||
    Math.abs(weightOf(a) - weight) - Math.abs(weightOf(b) - weight) ||
    CustomFont.plainerStyleFirst(a, b);
  return faces.toSorted(order)[0];
}

function irregular(face: CustomFont): number {
  return CustomFont.isRegularStyle(face.styleName) ? 0 : 1;
}
