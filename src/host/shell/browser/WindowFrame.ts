import { deepEqual } from "#domain/core/deepEqual.ts";
import type { SteeredPage } from "./SteeredPage.ts";

interface Bounds {
  readonly width?: number;
  readonly height?: number;
  readonly windowState?: "normal" | "minimized" | "maximized" | "fullscreen";
}

/** The window around a page: its size and state on the desktop. */
export const WindowFrame = { fitScreen, restore, toggleFullScreen, keepAtLeast };

/** On a screen too small for the size that it opens with, the window takes all there is. */
async function fitScreen(page: SteeredPage): Promise<void> {
  const isTooLarge = await page.evaluate<boolean>(
    `screenX + outerWidth > screen.availLeft + screen.availWidth ||
      screenY + outerHeight > screen.availTop + screen.availHeight`,
  );
  if (isTooLarge) await change(page, { windowState: "maximized" });
}

async function restore(page: SteeredPage): Promise<void> {
  const { bounds } = await find(page);
  if (bounds.windowState === "minimized") await change(page, { windowState: "normal" });
  await page.askBrowser("Target.activateTarget", { targetId: page.targetId });
}

async function toggleFullScreen(page: SteeredPage): Promise<void> {
  const { bounds } = await find(page);
  const isFull = bounds.windowState === "fullscreen";
  await change(page, { windowState: isFull ? "normal" : "fullscreen" });
}

/** Browsers let their windows become as small as the user likes. */
async function keepAtLeast(page: SteeredPage, minWidth: number, minHeight: number): Promise<void> {
  const { bounds } = await find(page);
  const { width = minWidth, height = minHeight, windowState } = bounds;
  const size = { width: Math.max(width, minWidth), height: Math.max(height, minHeight) };
  if (windowState !== "normal" || deepEqual(size, { width, height })) return;
  await change(page, size);
}

async function find(page: SteeredPage): Promise<{ windowId: number; bounds: Bounds }> {
  return await page.askBrowser("Browser.getWindowForTarget", { targetId: page.targetId });
}

async function change(page: SteeredPage, bounds: Bounds): Promise<void> {
  const { windowId } = await find(page);
  await page.askBrowser("Browser.setWindowBounds", { windowId, bounds });
}
