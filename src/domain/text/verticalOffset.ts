import type { TextVerticalAlign } from "../document/shapes/textAligns.ts";

/** The top of a text in its box. A text taller than the box begins at the top, however aligned. */
export function verticalOffset(
  boxHeight: number,
  contentHeight: number,
  align: TextVerticalAlign = "center",
): number {
  if (align === "top") return 0;
  const room = Math.max(boxHeight - contentHeight, 0);
  return align === "bottom" ? room : room / 2;
}
