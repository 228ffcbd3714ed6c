import type { ShellWindow, WindowEvent } from "./shell/DesktopShell.ts";

const PAGE_GOES: readonly WindowEvent[] = ["closed", "crash", "load"];

/** Calls back once, when the window's page goes. Returns a function that stops watching. */
export function onPageGone(window: ShellWindow, callback: () => void): () => void {
  const stops = PAGE_GOES.map((event) =>
    window.on(event, () => {
      stopWatching();
      callback();
    }),
  );
  const stopWatching = (): void => {
    for (const stop of stops) stop();
  };
  return stopWatching;
}
