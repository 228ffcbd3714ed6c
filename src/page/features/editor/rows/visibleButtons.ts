import { clamp } from "#domain/core/numbers.ts";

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

/** How many buttons fit into a bar of that width. */
export function buttonSlots(width: number): number {
  const slots = Math.floor((width - PADDING + SPACING) / (BUTTON + SPACING));
  return clamp(slots, 1, PRIORITY.length);
}

/** Which buttons a bar with so many slots shows. */
export function visibleButtons(slots: number, canDelete: boolean): ReadonlySet<BarButton> {
  return new Set(PRIORITY.filter((button) => canDelete || button !== "delete").slice(0, slots));
}
