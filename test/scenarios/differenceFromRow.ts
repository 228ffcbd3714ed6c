/*
 * Brings both sides into the same form within the page: the PNGs go in as base64, the row's
 * canvases are copied as bitmaps, and each group is drawn side by side onto a surface of equal
 * size. Only the average difference comes back.
 */
import type { Page } from "playwright";

/**
 * How far the pictures, side by side, are from the first row's screenshots in the window: 0 to 255,
 * on average.
 */
export function differenceFromRow(page: Page, pngs: readonly string[]): Promise<number> {
  return page.evaluate(async (pictures) => {
    const seen = await Promise.all(
      pictures.map(async (data) => {
        const picture = new Image();
        picture.src = `data:image/png;base64,${data}`;
        await picture.decode();
        return picture;
      }),
    );
    const canvases = [...document.querySelector("[data-row-id]")!.querySelectorAll("canvas")];
    const shown = await Promise.all(
      canvases.map((canvas) => {
        // They have room for more than they show.
        const { width, height } = canvas.getBoundingClientRect();
        // Layout size times pixel ratio gives the pixels in use: 300 wide at a ratio of 2 is 600.
        const [columns, lines] = [width, height].map((side) => Math.round(side * devicePixelRatio));
        return createImageBitmap(canvas, 0, 0, columns!, lines!);
      }),
    );
    const width = shown.reduce((sum, picture) => sum + picture.width, 0);
    const { height } = shown[0]!;
    const pixels = (images: readonly (HTMLImageElement | ImageBitmap)[]) => {
      const context = new OffscreenCanvas(width, height).getContext("2d")!;
      context.imageSmoothingQuality = "high";
      // Every picture gets an equal share, whatever its own size: three on a width of 1200 are
      // scaled to 400 each, at 0, 400 and 800.
      const step = width / images.length;
      for (const [index, image] of images.entries()) {
        context.drawImage(image, index * step, 0, step, height);
      }
      return context.getImageData(0, 0, width, height).data;
    };
    const [a, b] = [pixels(seen), pixels(shown)];
    // Runs over all four channels, alpha included, so opaque black against opaque white gives 255
    // × 3 / 4 = 191.25. Equal pictures give 0.
    return a.reduce((sum, value, at) => sum + Math.abs(value - b[at]!), 0) / a.length;
  }, pngs);
}
