/*
 * Reads and changes the browser window that holds one page, through DevTools commands. The public
 * methods look up the present bounds first and send a change only where the state calls for it. No
 * window number or size is kept between calls, so what the user does to the window meanwhile is
 * taken into account.
 */
import type { DevTools } from "./DevTools.ts";

/**
 * All optional, since a change names just the values that it sets.
 */
interface Bounds {
  readonly width?: number;
  readonly height?: number;
  readonly windowState?: "normal" | "minimized" | "maximized" | "fullscreen";
}

/** The window around the page: its size and state on the desktop. */
export class WindowFrame {
  readonly #ask: DevTools["ask"];
  readonly #targetId: string;

  constructor(ask: DevTools["ask"], targetId: string) {
    this.#ask = ask;
    this.#targetId = targetId;
  }

  /**
   * A maximized or full-screen window keeps its state and is merely brought to the front.
   */
  async restore(): Promise<void> {
    const { bounds } = await this.#find();
    if (bounds.windowState === "minimized") await this.#change({ windowState: "normal" });
    await this.#ask("Target.activateTarget", { targetId: this.#targetId });
  }

  /**
   * Leaving full screen leads to a normal window, even if it was maximized before.
   */
  async toggleFullScreen(): Promise<void> {
    const { bounds } = await this.#find();
    const isFull = bounds.windowState === "fullscreen";
    await this.#change({ windowState: isFull ? "normal" : "fullscreen" });
  }

  /** Browsers let their windows become as small as the user likes. */
  async keepAtLeast(minWidth: number, minHeight: number): Promise<void> {
    const { bounds } = await this.#find();
    const { width = minWidth, height = minHeight, windowState } = bounds;
    // A minimized, maximized or full-screen window is left alone. With a minimum of 800 by 600, a
    // normal window of 500 by 700 becomes 800 by 700: the side that is large enough stays.
    if (windowState !== "normal" || (width >= minWidth && height >= minHeight)) return;
    await this.#change({ width: Math.max(width, minWidth), height: Math.max(height, minHeight) });
  }

  async #find(): Promise<{ readonly windowId: number; readonly bounds: Bounds }> {
    return await this.#ask("Browser.getWindowForTarget", { targetId: this.#targetId });
  }

  async #change(bounds: Bounds): Promise<void> {
    const { windowId } = await this.#find();
    await this.#ask("Browser.setWindowBounds", { windowId, bounds });
  }
}
