import { CustomFont } from "./CustomFont.ts";
import { faceWeight } from "./faceWeight.ts";
import type { FontInstance, FontNames } from "./FontNames.ts";
import { readNameTable } from "./nameTable.ts";
import { fontTag, fontView, readTableDirectory } from "./tableDirectory.ts";
import {
  instanceRecords,
  variableWeightRange,
  variationTable,
  type VariationTable,
} from "./variationTable.ts";

const NAME_FAMILY = 1;
const NAME_SUBFAMILY = 2;
const NAME_FULL = 4;
const NAME_POSTSCRIPT = 6;
const NAME_TYPOGRAPHIC_FAMILY = 16;
const NAME_TYPOGRAPHIC_SUBFAMILY = 17;

const FS_ITALIC = 1;
const FS_BOLD = 32;

/**
 * The names of the face whose table directory starts there; nothing for a damaged face or another
 * kind of file.
 */
export function readFontNames(bytes: Uint8Array, directoryOffset = 0): FontNames | undefined {
  try {
    return readNames(fontView(bytes), directoryOffset);
  } catch (error) {
    // A table points past the end of the file.
    if (error instanceof RangeError) return undefined;
    throw error;
  }
}

function readNames(view: DataView, directoryOffset: number): FontNames | undefined {
  const directory = readTableDirectory(view, directoryOffset);
  if (!directory) return undefined;
  const tables = new Map(directory.tables.map((table) => [table.tag, table.offset]));
  const nameOffset = tables.get(fontTag("name"));
  if (nameOffset === undefined) return undefined;
  const names = readNameTable(view, nameOffset);
  const family = names.get(NAME_TYPOGRAPHIC_FAMILY) ?? names.get(NAME_FAMILY);

  const metricsOffset = tables.get(fontTag("OS/2"));
  const weightClass = metricsOffset === undefined ? 400 : view.getUint16(metricsOffset + 4);
  const selection = metricsOffset === undefined ? 0 : view.getUint16(metricsOffset + 62);

  const variationsOffset = tables.get(fontTag("fvar"));
  const variations =
    variationsOffset === undefined ? undefined : variationTable(view, variationsOffset);

  return {
    family,
    styleName: names.get(NAME_TYPOGRAPHIC_SUBFAMILY) ?? names.get(NAME_SUBFAMILY),
    fullName: names.get(NAME_FULL),
    postScriptName: names.get(NAME_POSTSCRIPT),
    bold: (selection & FS_BOLD) !== 0,
    italic: (selection & FS_ITALIC) !== 0,
    weight:
      (variations && variableWeightRange(view, variations)) ?? String(faceWeight(weightClass)),
    instances: variations && family ? readInstances(view, variations, names, family) : [],
  };
}

function readInstances(
  view: DataView,
  variations: VariationTable,
  names: ReadonlyMap<number, string>,
  family: string,
): FontInstance[] {
  return instanceRecords(view, variations).flatMap((record) => {
    const storedStyle = names.get(record.styleNameId);
    if (!storedStyle) return [];
    const styleName = storedStyle.trim();
    const displayName = CustomFont.displayName({ familyName: family, styleName });
    const postScriptName = names.get(record.postScriptNameId);
    return [{ styleName, displayName, postScriptName, weight: record.weight }];
  });
}
