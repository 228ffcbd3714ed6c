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

/** Drops the file as the file manager does. */
export async function dropFile(page: Page, file: string, target: Locator): Promise<void> {
  const session = await page.context().newCDPSession(page);
  const data = { items: [], files: [file], dragOperationsMask: 1 };
  for (const type of ["dragEnter", "dragOver", "drop"] as const) {
    await session.send("Input.dispatchDragEvent", { type, ...(await middleOf(target)), data });
  }
}

export async function middleOf(element: Locator): Promise<{ x: number; y: number }> {
  const { x, y, width, height } = (await element.boundingBox())!;
  return { x: x + width / 2, y: y + height / 2 };
}
