/*
 * Checks that a window is maximized when its right or lower edge lies beyond the screen's usable
 * area, and left alone otherwise.
 */
import { runInNewContext } from "node:vm";
import { expect, test, vi } from "vitest";
import type { SteeredPage } from "./SteeredPage.ts";
import { WindowFrame } from "./WindowFrame.ts";

/** A window as it opens: some window managers let it reach below the screen. */
const WINDOW = { screenX: 10, screenY: 29, outerWidth: 1280, outerHeight: 820 };

// The window ends at 10 + 1280 = 1290 and 29 + 820 = 849. The first screen is too low (768), the
// second too narrow and too low (1280, 680); the third reaches to 1920 and 24 + 1056 = 1080.
test.for([
  ["1366 x 768", { availLeft: 0, availTop: 0, availWidth: 1366, availHeight: 768 }, true],
  ["Full HD at 150 %", { availLeft: 0, availTop: 0, availWidth: 1280, availHeight: 680 }, true],
  ["Full HD", { availLeft: 0, availTop: 24, availWidth: 1920, availHeight: 1056 }, false],
] as const)("a screen of %s is filled: %o", async ([, screen, isFilled]) => {
  const askBrowser = vi.fn(async () => ({ windowId: 1, bounds: {} }));
  const page = {
    askBrowser,
    evaluate: async (code: string) => runInNewContext(code, { ...WINDOW, screen }) as unknown,
  };
  await WindowFrame.fitScreen(page as unknown as SteeredPage);
  const filled = { windowId: 1, bounds: { windowState: "maximized" } };
  if (isFilled) expect(askBrowser).toHaveBeenLastCalledWith("Browser.setWindowBounds", filled);
  else expect(askBrowser).not.toHaveBeenCalled();
});
