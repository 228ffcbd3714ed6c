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
    const shown = [...document.querySelector("[data-row-id]")!.querySelectorAll("canvas")];
    const width = shown.reduce((sum, canvas) => sum + canvas.width, 0);
    const { height } = shown[0]!;
    const pixels = (images: readonly (HTMLImageElement | HTMLCanvasElement)[]) => {
      const context = new OffscreenCanvas(width, height).getContext("2d")!;
      context.imageSmoothingQuality = "high";
      const step = width / images.length;
      for (const [index, image] of images.entries()) {
        context.drawImage(image, index * step, 0, step, height);
      }
      return context.getImageData(0, 0, width, height).data;
    };
    const [a, b] = [pixels(seen), pixels(shown)];
    return a.reduce((sum, value, at) => sum + Math.abs(value - b[at]!), 0) / a.length;
  }, pngs);
}
