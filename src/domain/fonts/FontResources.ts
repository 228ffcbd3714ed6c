import { fontAliases } from "./fontAliases.ts";
import type { FontNames } from "./FontNames.ts";
import { postScriptFamily } from "./postScriptFamily.ts";

/** The names by which documents can refer to one font file of a project. */
export interface FontResourceFile {
  readonly fileName: string;
  readonly families: ReadonlySet<string>;
  /** Every name that a face of the file answers to, with the family of that face. */
  readonly aliases: ReadonlyMap<string, string>;
}

/** Which font files a document still needs, and which may go. */
export const FontResources = { file, families, candidates };

function file(fileName: string, fonts: readonly FontNames[]): FontResourceFile {
  const families = new Set<string>();
  const aliases = new Map<string, string>();
  for (const font of fonts) {
    if (!font.family) continue;
    families.add(font.family);
    for (const alias of fontAliases(font)) aliases.set(alias, font.family);
  }
  return { fileName, families, aliases };
}

/**
 * The families, spelled as the files spell them, that font names refer to. The names may be any
 * texts of a document; letter case doesn't count.
 */
function families(files: readonly FontResourceFile[], names: Iterable<string>): Set<string> {
  const longest = Math.max(0, ...files.flatMap((file) => [...file.families].map((f) => f.length)));
  const keys = new Set<string>();
  for (const name of names) {
    keys.add(name.toLowerCase());
    // Reading a PostScript name only adds blanks: a longer one can't match, and texts can be long.
    const hyphen = name.indexOf("-");
    if ((hyphen < 0 ? name.length : hyphen) <= longest) {
      keys.add(postScriptFamily(name).toLowerCase());
    }
  }
  const found = new Set<string>();
  for (const file of files) {
    for (const family of file.families) if (keys.has(family.toLowerCase())) found.add(family);
    for (const [alias, family] of file.aliases)
      if (keys.has(alias.toLowerCase())) found.add(family);
  }
  return found;
}

/** The files of which some family was once used and none is retained. */
function candidates(
  files: readonly FontResourceFile[],
  everUsed: ReadonlySet<string>,
  retained: ReadonlySet<string>,
): string[] {
  return files
    .filter(({ families }) => {
      const names = [...families];
      return names.some((name) => everUsed.has(name)) && !names.some((name) => retained.has(name));
    })
    .map((file) => file.fileName);
}
