import { createContext, useContext } from "react";

/**
 * Gives the element to which the keys belong once a menu has closed. Without one they go to the menu's
 * own button, whose arrow keys would open it again.
 */
export const FocusHome = createContext<() => HTMLElement | undefined>(() => undefined);

/** For `finalFocus`, where null means the menu's button. */
export function useFocusHome(): () => HTMLElement | null {
  const home = useContext(FocusHome);
  return () => home() ?? null;
}

export const NO_FOCUS_HOME = (): undefined => undefined;
