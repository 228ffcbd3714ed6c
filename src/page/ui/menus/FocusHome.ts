import { createContext, useContext } from "react";

/**
 * Gives the element to which the keys belong once a menu has closed, by the keyboard or by the mouse.
 * Without one they go to the menu's own button, whose arrow keys would open it again.
 */
export const FocusHome = createContext<FocusHome>(() => undefined);
export type FocusHome = (byKeyboard: boolean) => HTMLElement | undefined;

/** Serves `finalFocus`, where null means the menu's button. */
export function useFocusHome(): (closedBy?: string) => HTMLElement | null {
  const home = useContext(FocusHome);
  return (closedBy) => home(closedBy === "keyboard") ?? null;
}

export const NO_FOCUS_HOME = (): undefined => undefined;
