import { createHash } from "node:crypto";
import type { drawScreenshot } from "#page/lib/stores/drawScreenshot.ts";
import { pngImage } from "../drawing/pngImage.ts";

/** What was drawn, in order: "Phones en 0". */
export const drawn: string[] = [];

/** One pixel that tells the screenshot from others, in place of its drawing. */
export const drawPixel: typeof drawScreenshot = async ({ row, localeCode, index }) => {
  const name = `${row.label} ${localeCode} ${index}`;
  drawn.push(name);
  const [red, green, blue] = createHash("md5").update(name).digest();
  return await pngImage([red!, green!, blue!, 255]);
};
