import { extractFace } from "./extractFace.ts";
import type { FontNames } from "./FontNames.ts";
import { readFontNames } from "./readFontNames.ts";
import { directories } from "./tableDirectory.ts";

/** One face of a font file, with a complete font file for it alone. */
export interface FontFileFace {
  readonly names: FontNames;
  readonly buffer: Uint8Array<ArrayBuffer>;
}

/** The names of every face that reads, in file order; none for another kind of file. */
export function fontFileNames(bytes: Uint8Array): FontNames[] {
  return directories(bytes).flatMap((directory) => readFontNames(bytes, directory) ?? []);
}

/** The faces of a font file, in file order. A face of a collection is rebuilt as it is reached. */
export function* fontFileFaces(bytes: Uint8Array<ArrayBuffer>): Generator<FontFileFace> {
  for (const directory of directories(bytes)) {
    const names = readFontNames(bytes, directory);
    if (!names) continue;
    const buffer = directory === 0 ? bytes : extractFace(bytes, directory);
    if (buffer) yield { names, buffer };
  }
}
