import { extractFace } from "./extractFace.ts";
import { fontTag, fontView, readTableDirectory } from "./tableDirectory.ts";

/** Without one of them, no browser takes a font. */
const NEEDED: ReadonlySet<number> = new Set(
  [
    "CFF ",
    "CFF2",
    "OS/2",
    "cmap",
    "glyf",
    "head",
    "hhea",
    "hmtx",
    "loca",
    "maxp",
    "name",
    "post",
  ].map(fontTag),
);

/** The same font once for each table that it can do without, and without that table. */
export function* fontsWithoutATable(font: Uint8Array): Generator<Uint8Array<ArrayBuffer>> {
  for (const { tag } of readTableDirectory(fontView(font), 0)?.tables ?? []) {
    const rest = NEEDED.has(tag) ? undefined : extractFace(font, 0, tag);
    if (rest) yield rest;
  }
}
