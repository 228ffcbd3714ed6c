import { LocaleState } from "#domain/document/LocaleState.ts";
import type { ProjectData } from "#domain/document/ProjectData.ts";
import { RichText } from "#domain/text/RichText.ts";
import { LocaleService } from "../LocaleService.ts";
import { mapShapes } from "../mapRows.ts";
import { LocaleOverrideField } from "../overrides/LocaleOverrideField.ts";
import { writeOverrides } from "../overrides/overrideWrites.ts";
import { CatalogMemory, type CellMemory, COMMENT } from "./CatalogMemory.ts";
import { cellOf, PageTranslations } from "./PageTranslations.ts";
import { TranslationCatalog } from "./TranslationCatalog.ts";

const { translation } = TranslationCatalog;

/** The catalog of a project, as it lies there. */
export interface CatalogFile {
  readonly text: string;
  readonly version: string;
}

interface Merged {
  /** Takes in what is new, in the document and in each undo step that shows what makes way. */
  readonly edit: (data: ProjectData) => ProjectData;
  readonly memory: CatalogMemory;
}

/** New words for a text in one language. */
interface Replacement {
  readonly words: string;
  readonly was: string;
}

/**
 * Decides for each text in each language whether the file's words are taken in. Translators write the
 * file whole, perhaps from a copy that they read long before, and nobody can tell what they have seen. So
 * it goes by what stands in the page: an empty cell takes words in, and the user's own words give way to
 * new ones only. Base texts are never read, and the texts in which he types are left alone.
 */
export function mergeCatalog(
  document: ProjectData,
  { text, version }: CatalogFile,
  memory: CatalogMemory,
  open: ReadonlySet<string> = new Set(),
): Merged {
  const file = TranslationCatalog.decode(text);
  if (!file) return { edit: (data) => data, memory };
  const source = file.sourceLanguage;
  const { catalog, languages } = PageTranslations.of(document);
  const base = catalog.sourceLanguage;
  // One from before the document got another base language has words for what is the base now.
  const unread = languages.includes(source) ? source : base;
  const cells = new Map(memory.cells);
  const news = new Map<string, Map<string, Replacement>>();
  const displaced = [...memory.displaced];
  const waiting: string[] = [];
  let isDue = false;

  const mergeCell = (key: string, code: string): void => {
    const cell = cellOf(key, code);
    const theirs = translation(file, key, code);
    const ours = translation(catalog, key, code) ?? "";
    const known = CatalogMemory.seen(cells.get(cell), ours);
    if (known) cells.set(cell, known);
    if (theirs === undefined || theirs === ours) {
      cells.set(cell, CatalogMemory.replaced(known, ours));
      return;
    }
    if (open.has(cell)) {
      if (theirs !== known?.met) waiting.push(cell);
      return;
    }
    isDue = true;
    // Who writes an empty text, or none, may only have an old copy.
    if (theirs === "" || theirs === known?.met) return;
    // Another base language leaves the old one's words where there were none.
    const isFilled = source !== base && !known?.met && ours === translation(catalog, key, source);
    const was = isFilled ? "" : ours;
    const { isTaken, gone } = decide(theirs, was, known, code === unread);
    if (gone !== "") displaced.push({ key, code, words: gone });
    if (!isTaken) {
      // They come again with whatever their writer saves next.
      if (known) cells.set(cell, CatalogMemory.refused(known, theirs));
      return;
    }
    if (!news.has(code)) news.set(code, new Map());
    news.get(code)!.set(key, { words: theirs, was });
    cells.set(cell, { ...CatalogMemory.replaced(known, theirs, ours), isTheirs: true });
  };

  for (const [key, { comment = "" }] of Object.entries(catalog.strings)) {
    const ownComment = cellOf(key, COMMENT);
    if (!cells.has(ownComment)) cells.set(ownComment, { met: comment as string });
    for (const code of languages) mergeCell(key, code);
  }
  return {
    edit: (data) => withNews(data, source, news),
    memory: { version, base: source, cells, displaced, waiting, isDue },
  };
}

interface Decision {
  readonly isTaken: boolean;
  /** The words that make way, if somebody may miss them. */
  readonly gone: string;
}

/** Whether new words in the file take the place of those in the page. */
function decide(
  theirs: string,
  ours: string,
  known: CellMemory | undefined,
  isBase: boolean,
): Decision {
  // Words from before the user's own come from an old copy.
  const isOld = known?.past?.includes(theirs);
  if (isBase) return { isTaken: false, gone: known && !isOld ? theirs : "" };
  if (ours === "" || known?.isTheirs) return { isTaken: true, gone: "" };
  const isLater = known !== undefined && ours !== known.met;
  return isOld || isLater ? { isTaken: false, gone: theirs } : { isTaken: true, gone: ours };
}

/** The news by language and text. */
type News = ReadonlyMap<string, ReadonlyMap<string, Replacement>>;

function withNews(data: ProjectData, source: string, news: News): ProjectData {
  const before = data.localeState;
  if (!before || news.size === 0) return data;
  const base = LocaleState.baseLocaleCode(before);
  /** An empty text takes words in, in each undo step as well. */
  const makesWay = (shown: string, { was }: Replacement, key: string): boolean => {
    const isFilled = source !== base && shown === LocaleState.override(before, source, key)?.text;
    return shown === "" || shown === was || (isFilled && was === "");
  };
  const texts = new Set<string>();
  const rows = mapShapes(data.rows, (shape) => {
    const key = LocaleService.textTranslationKey(shape);
    texts.add(key);
    const replacement = news.get(base)?.get(key);
    if (!replacement || !makesWay(shape.text ?? "", replacement, key)) return shape;
    return { ...shape, text: replacement.words };
  });
  const localeState = before.locales.slice(1).reduce((state, { code }) => {
    return writeOverrides(state, code, (entries) => {
      for (const [key, replacement] of news.get(code) ?? []) {
        const override = entries.entry(key) ?? {};
        const shown = override.text?.trim() ? override.text : "";
        if (!texts.has(key) || !makesWay(shown, replacement, key)) continue;
        // A format that the language gives these very words stays.
        const { words } = replacement;
        const { richText } = override;
        const isFormatted = richText !== undefined && words === RichText.plainText(richText);
        const kept = isFormatted ? override : LocaleOverrideField.clear("text", override);
        entries.replace(key, { ...kept, text: words });
      }
    });
  }, before);
  const isSame = rows === data.rows && localeState === before;
  return isSame ? data : { ...data, rows, localeState };
}
