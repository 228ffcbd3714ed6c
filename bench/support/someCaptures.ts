/*
 * Makes the captures side by side and keys them by `captureName`, the name that `someDevice` gives
 * its shapes. One capture that can't be decoded rejects them all.
 */
import type { LoadedImage } from "#render/resources/LoadedImage.ts";
import { loadReducedPicture } from "#render/resources/loadReducedPicture.ts";
import { SCREEN_ROOM } from "#render/resources/ResourceLoader.ts";
import { captureFile } from "./captureFile.ts";
import { captureName, SCREENSHOT } from "./largeRow.ts";

/** The captures of so many screenshots, as the canvas keeps them. */
export async function someCaptures(count: number): Promise<Record<string, LoadedImage>> {
  const captures = Array.from({ length: count }, async (_, index) => {
    const address = URL.createObjectURL(await captureFile({ ...SCREENSHOT, index }));
    const picture = await loadReducedPicture(address, SCREEN_ROOM);
    // The address has to last until the picture is loaded; it goes before the check, so a failed
    // decoding leaves none behind.
    URL.revokeObjectURL(address);
    if (!picture) throw new Error(`Capture ${index} can't be decoded`);
    return [captureName(index), picture] as const;
  });
  return Object.fromEntries(await Promise.all(captures));
}
