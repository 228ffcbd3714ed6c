import { takeOut } from "#domain/core/takeOut.ts";
import type { ShellWindow } from "../shell/DesktopShell.ts";
import { onPageGone } from "../onPageGone.ts";

/** Ends what a page began when that page goes before it has ended it itself. */
export function createPageTies() {
  const ties = new Map<string, () => void>();

  return {
    tie(id: string, window: ShellWindow, end: () => Promise<unknown>): void {
      const untie = onPageGone(window, () => {
        ties.delete(id);
        end().catch((error: unknown) => {
          console.error("What a closed page had begun could not be ended", error);
        });
      });
      ties.set(id, untie);
    },
    untie(id: string): void {
      takeOut(ties, id)?.();
    },
  };
}
