import { useSyncExternalStore } from "react";

const dark = window.matchMedia("(prefers-color-scheme: dark)");

function subscribe(listener: () => void): () => void {
  dark.addEventListener("change", listener);
  return () => dark.removeEventListener("change", listener);
}

/** Whether the window is dark now, by its setting or the system's. */
export function useDarkAppearance(): boolean {
  return useSyncExternalStore(subscribe, () => dark.matches);
}
