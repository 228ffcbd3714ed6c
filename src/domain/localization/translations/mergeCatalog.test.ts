/*
 * Runs mergeCatalog, together with writeTexts, on a one-text project whose languages are en, de
 * and fr. The table tests drive both through play, which hands page, file and memory from step to
 * step the way a live session would, since each decision depends on what earlier merges left in
 * memory. The later tests call mergeCatalog once, mostly with an empty memory, and look at the
 * edit that it returns. Checks with toBe matter: where nothing is taken in, the very same document
 * has to come back.
 */
import { describe, expect, test } from "vitest";
import { makeDocument, makeLocaleState, makeRow, makeShape } from "#test/documents.ts";
import type { ShapeLocaleOverride } from "#domain/document/LocaleState.ts";
import type { ProjectData } from "#domain/document/ProjectData.ts";
import { RichText } from "#domain/text/RichText.ts";
import { LocaleEditing } from "../LocaleEditing.ts";
import { CatalogMemory } from "./CatalogMemory.ts";
import { mergeCatalog } from "./mergeCatalog.ts";
import { PageTranslations } from "./PageTranslations.ts";
import { TranslationCatalog } from "./TranslationCatalog.ts";
import { writeTexts } from "./writeTexts.ts";

const TITLE = makeShape({ id: "title", type: "text", text: "Hello" });
const unit = (value: string, state = "translated") => ({ stringUnit: { state, value } });

const project = (german?: ShapeLocaleOverride, codes = ["en", "de", "fr"]): ProjectData =>
  makeDocument(
    [makeRow({ shapes: [TITLE] })],
    makeLocaleState(codes, german && { de: { title: german } }),
  );

const germanOf = ({ localeState }: ProjectData): ShapeLocaleOverride | undefined =>
  localeState?.overrides["de"]?.["title"];

/** The German title of a project in two hands: the steps are words such as "type Hallo". */
function play(steps: readonly string[]) {
  // Page, memory, version and file change together from step to step; copy holds the file as some
  // writer last read it, and is the starting file until a "read" step.
  let page = project();
  let memory = CatalogMemory.NONE;
  let version = 0;
  let file = PageTranslations.of(page).catalog;
  let copy = file;
  const named = new Set<string>();
  const merge = (): void => {
    const merged = mergeCatalog(page, fileOf(file, String(version)), memory);
    page = merged.edit(page);
    // The memory carries earlier displaced words along, so the same ones turn up again at later
    // merges; the set names them once, in the order in which they first made way.
    for (const { words } of merged.memory.displaced) named.add(words);
    memory = merged.memory;
  };
  const save = (): void => {
    // Merging comes first, because writeTexts returns undefined when the file has words in a cell
    // that the memory doesn't know yet. After a merge the cells of all texts and languages are
    // known, which is what the assertion below relies on.
    merge();
    const texts = { page: PageTranslations.of(page), memory, open: new Set<string>() };
    file = writeTexts(file, texts, new Map())!;
    version += 1;
    // The memory has to follow the write: the next merge compares the file's words with what page
    // and file last had in common.
    memory = {
      ...CatalogMemory.written(memory, texts.page, texts.open),
      version: String(version),
    };
  };
  for (const step of steps) {
    const [verb, ...rest] = step.split(" ");
    // Joined again so that words may hold spaces, as in "Plane jede"; "type " and "write " leave
    // an empty text.
    const words = rest.join(" ");
    if (verb === "type") page = LocaleEditing.setTranslation(page, "title", "de", words);
    if (verb === "read") copy = file;
    if (verb === "save") save();
    if (verb === "merge") merge();
    if (verb === "write") {
      // The whole step is compared, so "write copy" puts back the file read earlier, while other
      // words replace the German entry alone. No save follows, only a merge.
      file = step === "write copy" ? copy : withGerman(file, unit(words));
      version += 1;
      merge();
    }
  }
  return { page: germanOf(page)?.text ?? "", named: [...named] };
}

const fileOf = (catalog: TranslationCatalog, version = "1") => ({
  text: TranslationCatalog.json(catalog),
  version,
});

function withGerman(file: TranslationCatalog, de: object): TranslationCatalog {
  const localizations = { ...TranslationCatalog.localizations(file, "title"), de };
  // Passing through JSON and decode gives a catalog as it would be read from disk; all strings but
  // the title are dropped.
  return TranslationCatalog.decode(
    JSON.stringify({ ...file, strings: { title: { localizations } } }),
  )!;
}

describe("in both hands", () => {
  // Columns are the case, its steps, the German text at the end and the words that made way.
  // Refused words count as well: in the first case the copy brings "Hallo" back after "Moin" was
  // saved, so the page keeps "Moin" and "Hallo" is named. In "he corrects the user's words",
  // "Halo" is still what page and file last shared, so "Hallo" is taken and "Halo" is named.
  test.each<[string, readonly string[], string, readonly string[]]>([
    [
      "an old copy takes nothing back",
      ["type Hallo", "save", "read", "type Moin", "save", "write copy"],
      "Moin",
      ["Hallo"],
    ],
    [
      "an assistant writes what the user has reset",
      ["type Hallo", "save", "type ", "save", "write Hallo"],
      "Hallo",
      [],
    ],
    [
      "an editor saves while its translator writes",
      ["write Pla", "write Plane", "write Plane jede"],
      "Plane jede",
      [],
    ],
    [
      "a translator takes his own words back",
      ["write Alle", "write Jede", "save", "write Alle"],
      "Alle",
      [],
    ],
    ["he corrects the user's words", ["type Halo", "save", "write Hallo"], "Hallo", ["Halo"]],
    [
      "an old copy has the text as untranslated",
      ["read", "type Hallo", "save", "write copy"],
      "Hallo",
      [],
    ],
    ["an empty entry takes nothing away", ["type Hallo", "save", "write "], "Hallo", []],
    [
      "the file is written as it was, and isn't saved yet",
      ["type Hallo", "save", "read", "type Moin", "write copy", "write copy"],
      "Moin",
      [],
    ],
    [
      "both write at once",
      ["type Hallo", "save", "type Moin", "write Servus", "save", "save"],
      "Moin",
      ["Servus"],
    ],
    [
      "the user goes back to a translator's words, and others come meanwhile",
      ["write Hallo", "read", "type Moin", "write copy", "type Hallo", "write Servus"],
      "Servus",
      ["Hallo"],
    ],
    [
      "the user's words stay his own when he types them again",
      ["write Hallo", "type Moin", "save", "type Hallo", "save", "write Servus"],
      "Servus",
      ["Hallo"],
    ],
  ])("%s", (_, steps, page, named) => {
    expect(play(steps)).toEqual({ page, named });
  });
});

/** The document after a file with these localizations of its text. */
function merged(
  data: ProjectData,
  localizations: Readonly<Record<string, object>>,
  sourceLanguage = "en",
): ProjectData {
  // The document has no text with the key "other", so its words must be passed over.
  const strings = { title: { localizations }, other: { localizations: { de: unit("Nichts") } } };
  const text = JSON.stringify({ sourceLanguage, strings, version: "1.0" });
  return mergeCatalog(data, { text, version: "1" }, CatalogMemory.NONE).edit(data);
}

const HALLO = RichText.encode([{ text: "Hallo", bold: true }]);

// Rich text survives only if its plain text equals the new words. "Neu" therefore loses the old
// runs but keeps the font size, which belongs to the override and not to the words.
test.each<[string, ShapeLocaleOverride, string, ShapeLocaleOverride]>([
  [
    "another text takes the old one's format along",
    { text: "Alt", richText: "runs", fontSize: 9 },
    "Neu",
    { text: "Neu", fontSize: 9 },
  ],
  [
    "equal words keep theirs",
    { text: "Hallo", richText: HALLO },
    "Hallo",
    { text: "Hallo", richText: HALLO },
  ],
  [
    "so do those that had a format only",
    { richText: HALLO },
    "Hallo",
    { text: "Hallo", richText: HALLO },
  ],
])("%s", (_, german, words, expected) => {
  expect(germanOf(merged(project(german), { de: unit(words) }))).toEqual(expected);
});

test("base texts, languages that the project lacks and copies of the base text are no translations", () => {
  const data = project({ text: "Alt" });
  const fr = unit("Changed", "new");
  // French repeats the file's own English text in state "new", which makes it a copy. Below, the
  // English is "Hi", so the same French entry differs from it and is taken in.
  expect(merged(data, { en: unit("Changed"), es: unit("Hola"), fr })).toBe(data);
  const { localeState } = merged(data, { en: unit("Hi"), fr });
  expect(localeState?.overrides["fr"]).toEqual({ title: { text: "Changed" } });
});

test("a file from before another base language was chosen leaves the languages in their order", () => {
  const data = project({ text: "Hallo" });
  const { localeState, rows } = merged(
    data,
    { de: unit("Hi"), en: unit("Hey"), fr: unit("Salut") },
    "de",
  );
  // German is the file's source and goes unread, so "Hi" is ignored, whereas "Hey" is an ordinary
  // translation there and replaces the base text "Hello".
  expect(rows[0]?.shapes[0]?.text).toBe("Hey");
  expect(localeState?.locales.map(({ code }) => code)).toEqual(["en", "de", "fr"]);
  expect(localeState?.overrides).toMatchObject({
    de: { title: { text: "Hallo" } },
    fr: { title: { text: "Salut" } },
  });
});

test("an undo step takes new words only where it shows those that made way", () => {
  const before = project({ text: "Hallo" });
  const reset = LocaleEditing.resetTranslation(before, "title", "de");
  const text = fileOf(withGerman(PageTranslations.of(reset).catalog, unit("Servus")));
  // The merge sees the reset page, so the replacement expects an empty text. The step before still
  // shows "Hallo", and the same edit leaves it as it is.
  const { edit } = mergeCatalog(reset, text, CatalogMemory.NONE);
  expect(germanOf(edit(reset))?.text).toBe("Servus");
  expect(edit(before)).toBe(before);
});

test("a copy of the base text changes with it, and stays no translation", () => {
  const page = project();
  const file = withGerman(PageTranslations.of(page).catalog, unit("Hello", "new"));
  const { memory } = mergeCatalog(page, fileOf(file), CatalogMemory.NONE);
  // The shape keeps its id, so the changed base text still belongs to the same entry of the file.
  const edited = { ...page, rows: [makeRow({ shapes: [{ ...TITLE, text: "Welcome" }] })] };
  const texts = { page: PageTranslations.of(edited), memory, open: new Set<string>() };
  const written = writeTexts(file, texts, new Map())!;
  expect(TranslationCatalog.localizations(written, "title")["de"]).toEqual(unit("Welcome", "new"));
  expect(mergeCatalog(edited, fileOf(written), CatalogMemory.NONE).edit(edited)).toBe(edited);
});

test("a text that is being typed is left alone, in the file as well", () => {
  const page = project({ text: "Hal" });
  // Cells are named by text key and language code, joined by a slash.
  const open = new Set(["title/de"]);
  const file = withGerman(PageTranslations.of(project()).catalog, unit("Servus"));
  const { edit, memory } = mergeCatalog(page, fileOf(file), CatalogMemory.NONE, open);
  expect(edit(page)).toBe(page);
  // The refused words are listed as waiting rather than displaced, as they may still be merged
  // once the typing ends.
  expect(memory.waiting).toEqual(["title/de"]);
  const texts = { page: PageTranslations.of(page), memory, open };
  const written = writeTexts(file, texts, new Map())!;
  expect(TranslationCatalog.translation(written, "title", "de")).toBe("Servus");
});
