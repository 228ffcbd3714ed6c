/** Captures of an app's screen, as a user brings them from the file manager. */
import { writeFile } from "node:fs/promises";
import path from "node:path";
import { deflateSync } from "node:zlib";
import type { Locator, Page } from "playwright";
import UTIF from "utif2";

/** A red capture as a file in the folder. */
export async function writeCapture(page: Page, folder: string): Promise<string> {
  const png = await page.evaluate(() => {
    const canvas = document.createElement("canvas");
    Object.assign(canvas, { width: 1206, height: 2622 });
    const context = canvas.getContext("2d")!;
    context.fillStyle = "#f00";
    context.fillRect(0, 0, canvas.width, canvas.height);
    return canvas.toDataURL().replace(/.*,/, "");
  });
  const file = path.join(folder, "capture.png");
  await writeFile(file, png, "base64");
  return file;
}

/** The same as print programs write it: a TIFF with Deflate. */
export async function writePackedCapture(folder: string): Promise<string> {
  const [width, height] = [1206, 2622];
  const pixels = deflateSync(Buffer.alloc(width * height * 4, Buffer.from([255, 0, 0, 255])));
  const fields = { t259: [8], t279: [pixels.length] };
  const file = path.join(folder, "capture.tif");
  await writeFile(file, new Uint8Array(UTIF.encodeImage(pixels, width, height, fields as never)));
  return file;
}

/** Writes a photo of twelve megapixels, as a camera gives it. */
export async function writePhoto(page: Page, folder: string): Promise<string> {
  const jpeg = await page.evaluate(async () => {
    const canvas = new OffscreenCanvas(4000, 3000);
    const context = canvas.getContext("2d")!;
    for (let index = 0; index < 3000; index += 1) {
      context.fillStyle = `hsl(${(index * 37) % 360} 80% 50%)`;
      context.fillRect((index * 97) % 4000, (index * 61) % 3000, 300, 200);
    }
    const reader = new FileReader();
    reader.readAsDataURL(await canvas.convertToBlob({ type: "image/jpeg" }));
    await new Promise((resolve) => reader.addEventListener("load", resolve));
    return (reader.result as string).replace(/.*,/, "");
  });
  const file = path.join(folder, "photo.jpg");
  await writeFile(file, jpeg, "base64");
  return file;
}

/** Drops files as the file manager does. */
export async function dropFile(
  page: Page,
  file: string | string[],
  target: Locator,
): Promise<void> {
  const session = await page.context().newCDPSession(page);
  const data = { items: [], files: [file].flat(), dragOperationsMask: 1 };
  for (const type of ["dragEnter", "dragOver", "drop"] as const) {
    await session.send("Input.dispatchDragEvent", { type, ...(await middleOf(target)), data });
  }
}

export async function middleOf(element: Locator): Promise<{ x: number; y: number }> {
  const { x, y, width, height } = (await element.boundingBox())!;
  return { x: x + width / 2, y: y + height / 2 };
}
