import type { Page } from "playwright";

const AROUND = 8;
/** A thin ring around a small control. */
const FEWEST_PIXELS = 45;

/**
 * Goes with Tab through all that takes the focus. The names of what looks the same without it, of
 * each kind of control in each state once.
 */
export async function unseenStops(page: Page): Promise<readonly string[]> {
  const unseen: string[] = [];
  const looks = new Set<string>();
  for (;;) {
    await page.keyboard.press("Tab");
    const stop = await page.evaluate(async (around) => {
      // From a dialog's end the focus returns to its start only then.
      await new Promise(requestAnimationFrame);
      await new Promise(requestAnimationFrame);
      const element = document.activeElement as HTMLElement;
      if (element.dataset["met"]) return undefined;
      element.dataset["met"] = "yes";
      // The input of a slider or a switch lies unseen in what shows it.
      const isUnseen = element.matches("[type=range], [type=checkbox]");
      const seen = isUnseen ? element.parentElement! : element;
      const { left, top, right, bottom } = seen.getBoundingClientRect();
      const [x, y] = [Math.max(0, left - around), Math.max(0, top - around)];
      const width = Math.min(innerWidth, right + around) - x;
      const height = Math.min(innerHeight, bottom + around) - y;
      return {
        name: element.ariaLabel ?? element.textContent,
        look: `${seen.className} ${seen.ariaPressed} ${seen.ariaChecked}`,
        clip: { x, y, width, height },
      };
    }, AROUND);
    if (!stop) return unseen;
    if (looks.has(stop.look)) continue;
    looks.add(stop.look);
    const picture = async () => (await page.screenshot({ clip: stop.clip })).toString("base64");
    const focused = await picture();
    const element = await page.evaluateHandle(() => document.activeElement as HTMLElement);
    await element.evaluate((focus) => focus.blur());
    const left = await picture();
    await element.evaluate((focus) => focus.focus({ preventScroll: true }));
    if ((await differentPixels(page, focused, left)) < FEWEST_PIXELS) unseen.push(stop.name);
  }
}

function differentPixels(page: Page, ...pngs: readonly [string, string]): Promise<number> {
  return page.evaluate(async (pictures) => {
    const [a, b] = await Promise.all(
      pictures.map(async (data) => {
        const picture = new Image();
        picture.src = `data:image/png;base64,${data}`;
        await picture.decode();
        const context = new OffscreenCanvas(picture.width, picture.height).getContext("2d")!;
        context.drawImage(picture, 0, 0);
        return context.getImageData(0, 0, picture.width, picture.height).data;
      }),
    );
    const isFar = (at: number) =>
      [0, 1, 2].some((band) => Math.abs(a![at + band]! - b![at + band]!) > 50);
    let count = 0;
    for (let at = 0; at < a!.length; at += 4) count += Number(isFar(at));
    return count;
  }, pngs);
}
