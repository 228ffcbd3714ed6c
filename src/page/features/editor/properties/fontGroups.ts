import type { CSSProperties } from "react";
import { CustomFont, type FontSelection } from "#domain/fonts/CustomFont.ts";
import type { CustomFontRegistry } from "#domain/fonts/CustomFontRegistry.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { fontOfName } from "./fontOfName.ts";

export interface FontEntry {
  readonly label: string;
  readonly selection: FontSelection;
  /** The font itself, if one can read it. */
  readonly style: CSSProperties;
}

/**
 * What the font list offers: the system's font, the project's faces, then the installed families.
 * A chosen font that none of them has stands beside the system's.
 *
 * @param installed undefined while they load
 */
export function fontGroups(
  value: string,
  registry: CustomFontRegistry,
  installed: readonly string[] | undefined,
): readonly (readonly FontEntry[])[] {
  const families = installed?.filter((family) => !registry.byFamily.has(family)) ?? [];
  const isUnlisted =
    installed && value && !registry.byDisplayName.has(value) && !families.includes(value);
  return [
    [named("", t("System")), ...(isUnlisted ? [named(value)] : [])],
    registry.faces.map(faceEntry),
    families.map((family) => named(family)),
  ];
}

function named(fontName: string, label = fontName): FontEntry {
  return { label, selection: { fontName }, style: { fontFamily: fontOfName(fontName) } };
}

function faceEntry(face: CustomFont): FontEntry {
  return {
    label: CustomFont.displayName(face),
    selection: CustomFont.selection(face),
    style: {
      fontFamily: fontOfName(face.familyName),
      fontWeight: face.typographicWeight,
      fontStyle: face.isItalic ? "italic" : "normal",
    },
  };
}
