import { createHash } from "node:crypto";
import type { stageScreenshot } from "#page/lib/stores/stageScreenshot.ts";
import { unwrapped } from "#page/lib/appStoreConnect/unwrapped.ts";

/** What was drawn, in order: "Phones en 0". */
export const drawn: string[] = [];

/** Stages one pixel that tells the screenshot from others, in place of its drawing. */
export const stagePixel: typeof stageScreenshot = async (
  { row, localeCode, index },
  _loader,
  session,
) => {
  const name = `${row.label} ${localeCode} ${index}`;
  drawn.push(name);
  const [red, green, blue] = createHash("md5").update(name).digest();
  const rgba = new Uint8Array([red!, green!, blue!, 255]);
  const image = { format: "png", width: 1, height: 1, rgba } as const;
  return unwrapped(host.appStoreConnect.storeScreenshot(await session, image));
};
