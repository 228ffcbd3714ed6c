import { useSyncExternalStore } from "react";

/** A media query knows one density only: with each change another one is asked. */
function subscribe(listener: () => void): () => void {
  const onChange = () => {
    density = currentDensity();
    listener();
  };
  const currentDensity = () => {
    const query = window.matchMedia(`(resolution: ${devicePixelRatio}dppx)`);
    query.addEventListener("change", onChange, { once: true });
    return query;
  };
  let density = currentDensity();
  return () => density.removeEventListener("change", onChange);
}

/** How many pixels of the screen a pixel of the page takes. The window may move to another screen. */
export function usePixelRatio(): number {
  return useSyncExternalStore(subscribe, () => devicePixelRatio);
}
