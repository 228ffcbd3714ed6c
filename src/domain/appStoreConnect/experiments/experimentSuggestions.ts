import { textOrder } from "#domain/core/textOrder.ts";
import type { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import { StorePlatform } from "#domain/store/StorePlatform.ts";
import { ASCDisplayType } from "../ASCDisplayType.ts";
import type { ASCPlatform } from "../ASCPlatform.ts";

/** Sets a row's variant apart: "Home — Dark". */
const SEPARATOR = " — ";

interface Variant {
  /** The name as it was first spelled. */
  readonly name: string;
  readonly types: Set<ASCDisplayType>;
  rowCount: number;
}

/** The variant that rows of most device types are named for, and of at least two. */
export function suggestedTreatmentName(
  rows: readonly ScreenshotRow[],
  platform: ASCPlatform,
  excluding: readonly string[],
): string | undefined {
  const excluded = new Set(excluding.map((name) => name.toLowerCase()));
  const variants = new Map<string, Variant>();
  for (const row of rows) {
    const name = variantName(row.label);
    const key = name.toLowerCase();
    const type = uploadedType(row);
    if (name === "" || excluded.has(key) || StorePlatform.inferred(row) === "android") continue;
    if (!type || !ASCDisplayType.acceptsPlatform(type, platform)) continue;
    const variant = variants.get(key) ?? { name, types: new Set(), rowCount: 0 };
    variant.types.add(type);
    variant.rowCount += 1;
    variants.set(key, variant);
  }
  const [best] = [...variants.values()]
    .filter(({ types }) => types.size >= 2)
    .sort(
      (a, b) => b.types.size - a.types.size || b.rowCount - a.rowCount || textOrder(a.name, b.name),
    );
  return best?.name;
}

function variantName(label: string): string {
  const start = label.lastIndexOf(SEPARATOR);
  return start < 0 ? "" : label.slice(start + SEPARATOR.length).trim();
}

/** The platform that takes most of the rows' device types; the first of those that take as many. */
export function preferredPlatform(
  platforms: readonly ASCPlatform[],
  rows: readonly ScreenshotRow[],
): ASCPlatform | undefined {
  const types = rows.map(uploadedType).filter((type) => type !== undefined);
  const accepted = (platform: ASCPlatform) =>
    types.filter((type) => ASCDisplayType.acceptsPlatform(type, platform)).length;
  return platforms.toSorted((a, b) => accepted(b) - accepted(a))[0];
}

function uploadedType(row: ScreenshotRow): ASCDisplayType | undefined {
  return row.excludeFromAppStoreConnect
    ? undefined
    : ASCDisplayType.detect(row.templateWidth, row.templateHeight);
}
