/** Single pictures on their way to a file that the user chose; the page only holds the save's id. */
import { randomUUID } from "node:crypto";
import { takeOut } from "#domain/core/takeOut.ts";
import type { EncodedImage } from "#shared/EncodedImage.ts";
import { writeFileAtomic } from "../files/writeFileAtomic.ts";
import { opaquePng } from "./opaquePng.ts";

const targets = new Map<string, string>();

export function beginImageSave(target: string): string {
  const saveId = randomUUID();
  targets.set(saveId, target);
  return saveId;
}

/** Ends the save in any case; without an image it is given up. */
export async function finishImageSave(saveId: string, image?: EncodedImage): Promise<void> {
  const target = takeOut(targets, saveId);
  if (target === undefined) throw new Error("Unknown save");
  if (!image) return;
  await writeFileAtomic(target, opaquePng(image, "Only PNG images can be saved"));
}
