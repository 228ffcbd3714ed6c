/** The buttons of a screenshot's bar, those kept longest first. */
const PRIORITY = [
  "more",
  "delete",
  "background",
  "preview",
  "moveLeft",
  "moveRight",
  "download",
] as const;

export type BarButton = (typeof PRIORITY)[number];

const PADDING = 8;
const SPACING = 6;
const BUTTON = 24;

/** Which buttons fit into a bar of that width. */
export function visibleButtons(width: number, canDelete: boolean): ReadonlySet<BarButton> {
  const slots = Math.max(1, Math.floor((width - PADDING + SPACING) / (BUTTON + SPACING)));
  return new Set(PRIORITY.filter((button) => canDelete || button !== "delete").slice(0, slots));
}
