import type { SyntheticEvent } from "react";

/** False for events that menus, panels and dialogs pass on from elsewhere on the page. */
export function isOwnEvent({ target, currentTarget }: SyntheticEvent): boolean {
  return target instanceof Node && currentTarget.contains(target);
}
