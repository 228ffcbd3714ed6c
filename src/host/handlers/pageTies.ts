import type { ShellWindow, WindowEvent } from "../shell/DesktopShell.ts";

const PAGE_GOES: readonly WindowEvent[] = ["closed", "crash", "load"];

/** Ends what a page began when that page goes before it has ended it itself. */
export function createPageTies() {
  const ties = new Map<string, () => void>();

  const untie = (id: string): void => {
    ties.get(id)?.();
    ties.delete(id);
  };

  return {
    tie(id: string, window: ShellWindow, end: () => Promise<unknown>): void {
      const pageGone = (): void => {
        untie(id);
        end().catch((error: unknown) => {
          console.error("What a closed page had begun could not be ended", error);
        });
      };
      const stops = PAGE_GOES.map((event) => window.on(event, pageGone));
      ties.set(id, () => {
        for (const stop of stops) stop();
      });
    },
    untie,
  };
}
