import { isJsonRecord, type JsonValue } from "#domain/core/json.ts";
import { cellOf, type PageTranslations } from "./PageTranslations.ts";
import { TranslationCatalog } from "./TranslationCatalog.ts";

/**
 * What is remembered of how a project's page and its catalog met. Who saves the project keeps it. Without
 * it, all words count as the user's own.
 */
export interface CatalogMemory {
  /** The file that the page has merged, as the host names it; "" where there was none. */
  readonly version?: string | undefined;
  /** The language from which the file translates. */
  readonly base?: string | undefined;
  /** By `cellOf`: the texts in each language, and their comments. */
  readonly cells: ReadonlyMap<string, CellMemory>;
  /** Words that made way, and are yet to be kept beside the file. */
  readonly displaced: readonly Words[];
  /** Whether the next save is to keep this, or the file lacks something of the page's. */
  readonly isDue: boolean;
  /** Cells with new words in the file, in which the user was typing. */
  readonly waiting: readonly string[];
}

export interface CellMemory {
  /** The file's words when the page last had them, too, or put its own there. */
  readonly met: string;
  /** The page took these words from the file: the user has written none of his own. */
  readonly isTheirs?: boolean;
  /** What stood here before. */
  readonly past?: readonly string[];
}

/** What a text says in a language. */
export interface Words {
  readonly key: string;
  readonly code: string;
  readonly words: string;
}

/** Stands for a language where a text's comment is meant. */
export const COMMENT = "";

const NONE: CatalogMemory = { cells: new Map(), displaced: [], isDue: false, waiting: [] };

export const CatalogMemory = {
  NONE,
  first,
  seen,
  replaced,
  refused,
  written,
  mergedVersion,
  languages,
  withoutLanguage,
  encode,
  decode,
};

/** Editors save half sentences as one writes them. */
const MOST_PAST = 100;

/** Of a project that has no catalog yet: one that is made for a translator has what is there now. */
function first(page: PageTranslations): CatalogMemory {
  return { ...written(NONE, page, new Set()), isDue: true };
}

/** The cell of a page that has these words: others than the file's are the user's own. */
function seen(cell: CellMemory | undefined, words: string): CellMemory | undefined {
  return cell?.isTheirs && cell.met !== words ? { ...cell, isTheirs: false } : cell;
}

/** The cell once both have the words. */
function replaced(cell: CellMemory | undefined, words: string, ...gone: string[]): CellMemory {
  if (cell?.met === words) return cell;
  const earlier = [...(cell?.past ?? []), cell?.met ?? "", ...gone];
  const past = [...new Set(earlier)].filter((each) => each !== "" && each !== words);
  return past.length > 0 ? { met: words, past: past.slice(-MOST_PAST) } : { met: words };
}

/** The cell once the page has left words in the file where they were. */
function refused(cell: CellMemory, words: string): CellMemory {
  const past = [...(cell.past ?? []).filter((each) => each !== words), words];
  return { ...cell, past: past.slice(-MOST_PAST) };
}

/** The memories of files that have all that these pages have. */
const upToDate = new WeakMap<PageTranslations, CatalogMemory>();

/**
 * The memory once the file has the page's texts, but for the cells in which the user types. The very same
 * one when it had them already.
 */
function written(
  memory: CatalogMemory,
  page: PageTranslations,
  open: ReadonlySet<string>,
): CatalogMemory {
  if (upToDate.get(page) === memory) return memory;
  const { catalog, languages } = page;
  const base = catalog.sourceLanguage;
  const cells = new Map<string, CellMemory>();
  let isSame = memory.base === base && !memory.isDue && memory.displaced.length === 0;
  let isDue = false;
  const meet = (cell: string, words: string): void => {
    const before = memory.cells.get(cell);
    const met = replaced(before, words);
    // The file keeps what it has of an open text: a new one has nothing.
    const kept = memory.version ? before : undefined;
    const after = open.has(cell) ? kept : met;
    if (after) cells.set(cell, after);
    isSame &&= met === before;
    isDue ||= after !== met;
  };
  for (const [key, { comment }] of Object.entries(catalog.strings)) {
    meet(cellOf(key, COMMENT), typeof comment === "string" ? comment : "");
    for (const code of languages) {
      meet(cellOf(key, code), TranslationCatalog.translation(catalog, key, code) ?? "");
    }
  }
  if (isSame && cells.size === memory.cells.size) {
    if (open.size === 0) upToDate.set(page, memory);
    return memory;
  }
  return { ...memory, base, cells, displaced: [], isDue };
}

/** None once the user has left a text for which the file has new words: it has to be merged again. */
function mergedVersion(
  { version, waiting }: CatalogMemory,
  open: ReadonlySet<string>,
): string | undefined {
  return waiting.every((cell) => open.has(cell)) ? version : undefined;
}

/** Those that the page had when it last met the file. */
function languages({ cells }: CatalogMemory): readonly string[] {
  const codes = [...cells.keys()].map((cell) => cell.slice(cell.lastIndexOf("/") + 1));
  return [...new Set(codes)].filter((code) => code !== COMMENT);
}

function withoutLanguage(memory: CatalogMemory, code: string): CatalogMemory {
  const others = [...memory.cells].filter(([cell]) => !cell.endsWith(cellOf("", code)));
  return { ...memory, cells: new Map(others) };
}

function encode({ version, base, cells, displaced, waiting }: CatalogMemory): string {
  return JSON.stringify({ version, base, cells: [...cells], displaced, waiting });
}

/** What is no memory, perhaps from another version of the application, counts as none. */
function decode(text: string): CatalogMemory {
  const { version, base, cells, displaced, waiting }: Record<string, JsonValue> = recordIn(text);
  if (!Array.isArray(cells) || !Array.isArray(displaced)) return NONE;
  return {
    ...NONE,
    ...(typeof version === "string" && { version }),
    ...(typeof base === "string" && { base }),
    ...(Array.isArray(waiting) && { waiting: waiting as string[] }),
    cells: new Map(cells as [string, CellMemory][]),
    displaced: displaced as Words[],
  };
}

function recordIn(text: string): Record<string, JsonValue> {
  try {
    const value = JSON.parse(text) as JsonValue;
    return isJsonRecord(value) ? value : {};
  } catch {
    return {};
  }
}
