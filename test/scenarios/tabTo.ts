import type { Page } from "playwright";

/** Presses Tab until something of that name has the focus. */
export async function tabTo(page: Page, name: string, key = "Tab"): Promise<void> {
  for (let presses = 0; presses < 60; presses++) {
    await page.keyboard.press(key);
    const focused = await page.evaluate(async () => {
      // From a dialog's end the focus returns to its start only then.
      await new Promise(requestAnimationFrame);
      await new Promise(requestAnimationFrame);
      const element = document.activeElement;
      return element?.ariaLabel ?? element?.textContent ?? "";
    });
    if (focused.startsWith(name)) return;
  }
  throw new Error(`Tab doesn't reach ${name}`);
}
