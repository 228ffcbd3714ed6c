/*
 * Plays the page and a translation tool against each other over one catalog file: the page saves
 * whole documents, the tool rewrites the file, and the tests check what the file then has and what
 * the page is told. Each test starts with a new project without languages in a temporary folder.
 * The order of calls carries the meaning, since a save is compared with earlier ones, and a change
 * that the page has read counts as taken. Until then the page's older text must not overwrite the
 * tool's.
 */
import { readdirSync } from "node:fs";
import { readFile, stat, writeFile } from "node:fs/promises";
import path from "node:path";
import { setTimeout } from "node:timers/promises";
import { beforeEach, expect, test, vi } from "vitest";
import { makeDocument, makeLocaleState, makeRow, makeShape } from "#test/documents.ts";
import { temporaryFolder } from "#test/temporaryFolder.ts";
import { StringMap } from "#domain/core/StringMap.ts";
import { DocumentEncoder } from "#domain/document/DocumentEncoder.ts";
import type { LocaleState } from "#domain/document/LocaleState.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import { LocaleEditing } from "#domain/localization/LocaleEditing.ts";
import { TranslationCatalog } from "#domain/localization/translations/TranslationCatalog.ts";
import { projectDirectory, translationCatalogPath } from "./dataFolder.ts";
import { createProject } from "./projects.ts";
import { saveProject } from "./saveProject.ts";
import {
  provideTranslationCatalog,
  readChangedTranslationCatalog,
  readTranslationCatalog,
} from "./translationCatalogs.ts";

let root: string;
let id: string;
let file: string;

/**
 * Id and text are the same word, so "title" stands for the shape and for its English text alike.
 */
const shapes = ["title", "subtitle"].map((key) => makeShape({ id: key, type: "text", text: key }));
const documentIn = (state?: LocaleState): string =>
  DocumentEncoder.projectJson(makeDocument([makeRow({ shapes })], state));
/** English and German, with these German translations. */
const german = (texts: Readonly<Record<string, string>>): string => {
  // Turns { title: "Titel" } into the override { title: { text: "Titel" } }. A key that is left
  // out has no German translation at all, which differs from an empty one.
  const overrides = Object.entries(texts).map(([key, text]) => [key, { text }]);
  return documentIn(makeLocaleState(["en", "de"], { de: Object.fromEntries(overrides) }));
};

beforeEach(async () => {
  root = await temporaryFolder();
  ({ id } = await createProject(root, "App", documentIn()));
  file = translationCatalogPath(root, id);
});

const save = (projectJson: string): Promise<string | null> => saveProject(root, id, projectJson);

const germanIn = (text: string | null) => textsIn(text, "de");

/** The texts of a catalog in one language by key. */
function textsIn(text: string | null, code: string): Record<string, string | undefined> {
  const catalog = TranslationCatalog.decode(text ?? "");
  // Only keys with an entry in the language count, so an emptied translation shows as "" and a
  // missing one not at all. Without a catalog there are no keys, and the callbacks that rely on
  // one never run.
  const keys = Object.keys(catalog?.strings ?? {}).filter((key) =>
    Object.hasOwn(TranslationCatalog.localizations(catalog!, key), code),
  );
  return Object.fromEntries(
    keys.map((key) => [key, TranslationCatalog.translation(catalog!, key, code)]),
  );
}

/** What a translation tool does: reads the file, changes some texts, and writes it. */
async function translateOutside(
  texts: Readonly<Record<string, string>>,
  code = "de",
): Promise<void> {
  const catalog = TranslationCatalog.decode(await readFile(file, "utf8"))!;
  // Changes only keys that the file already has; a text for any other key is dropped without
  // notice. Other languages and the remaining fields of an entry are carried over.
  const strings = Object.entries(catalog.strings).map(([key, entry]) => {
    const value = texts[key];
    // Compared with undefined, so that "" goes through as a translation.
    if (value === undefined) return [key, entry] as const;
    const stringUnit = { state: "translated", value };
    const localizations = {
      ...TranslationCatalog.localizations(catalog, key),
      [code]: { stringUnit },
    };
    return [key, { ...entry, localizations }] as const;
  });
  await writeFile(file, TranslationCatalog.json({ ...catalog, strings: StringMap.from(strings) }));
}

test("a catalog comes with a project's languages", async () => {
  const exists = (): Promise<boolean> =>
    stat(file).then(
      () => true,
      () => false,
    );
  await save(documentIn(makeLocaleState(["en"])));
  // One language alone leaves nothing to translate, so no file is made.
  expect(await exists()).toBe(false);
  expect(await readTranslationCatalog(root, id)).toBeNull();
  await save(german({ title: "Titel" }));
  expect(germanIn(await readTranslationCatalog(root, id))).toEqual({ title: "Titel" });
  await save(documentIn(makeLocaleState(["en"])));
  // The file outlives the language: it is still there, without its German texts.
  expect(germanIn(await readFile(file, "utf8"))).toEqual({});
});

test("a translator finds the texts of a project without languages, and its work waits for them", async () => {
  await save(documentIn());
  // Asking for the catalog makes the file even though the project has no languages, and answers
  // its path.
  expect(await provideTranslationCatalog(root, id)).toBe(file);
  expect(textsIn(await readFile(file, "utf8"), "en")).toEqual({
    title: "title",
    subtitle: "subtitle",
  });
  await save(documentIn());
  await translateOutside({ title: "Titel" });
  // The German text has to outlast saves of a document that doesn't have the language. It is
  // reported once the next save adds German.
  await save(documentIn());
  await save(german({}));
  expect(germanIn(await readChangedTranslationCatalog(root, id))).toEqual({ title: "Titel" });
});

test("the page hears once of what another program changed, and of nothing of its own", async () => {
  await save(german({ title: "Titel", subtitle: "Unten" }));
  // A difference that came from the page's own save is no news to it.
  expect(await readChangedTranslationCatalog(root, id)).toBeNull();
  await translateOutside({ title: "Überschrift" });
  expect(germanIn(await readChangedTranslationCatalog(root, id))).toEqual({ title: "Überschrift" });
  // The read above has handed the change over, so the same file content isn't reported again.
  expect(await readChangedTranslationCatalog(root, id)).toBeNull();
});

test("saves keep the changes of other programs until the page has taken them", async () => {
  await save(german({ title: "Titel", subtitle: "Unten" }));
  await translateOutside({ title: "Überschrift" });
  // The page hasn't heard of "Überschrift" and sends its old title again. That must not count as
  // an edit, while the new subtitle must. The second save shows that the change is still
  // remembered after the first.
  await save(german({ title: "Titel", subtitle: "Darunter" }));
  await save(german({ title: "Titel", subtitle: "Darunter!" }));
  const merged = { title: "Überschrift", subtitle: "Darunter!" };
  expect(germanIn(await readFile(file, "utf8"))).toEqual(merged);
  // Has only what the other program changed. The subtitle came from the page and is left out.
  expect(germanIn(await readChangedTranslationCatalog(root, id))).toEqual({ title: "Überschrift" });
  // The page has taken the change by now, so a different title is the user's own and replaces it.
  await save(german({ title: "Neuer Titel", subtitle: "Darunter!" }));
  expect(germanIn(await readFile(file, "utf8"))).toEqual({
    title: "Neuer Titel",
    subtitle: "Darunter!",
  });
});

test("a translation that the user changes later stands over that of another program", async () => {
  await save(german({ title: "Titel" }));
  await translateOutside({ title: "Überschrift", subtitle: "Unten" });
  // The title equals the one saved before, so the other program's stays. Only the next save
  // differs from it and wins, while the subtitle, which the page never had, remains.
  await save(german({ title: "Titel" }));
  await save(german({ title: "Mein Titel" }));
  expect(germanIn(await readFile(file, "utf8"))).toEqual({
    title: "Mein Titel",
    subtitle: "Unten",
  });
});

test("another program can empty a translation", async () => {
  await save(german({ title: "Titel" }));
  await translateOutside({ title: "" });
  await save(german({ title: "Titel" }));
  expect(germanIn(await readFile(file, "utf8"))).toEqual({ title: "" });
  expect(germanIn(await readChangedTranslationCatalog(root, id))).toEqual({ title: "" });
  // A document without a German title doesn't remove the emptied translation from the file.
  await save(german({}));
  expect(germanIn(await readFile(file, "utf8"))).toEqual({ title: "" });
});

test("a language that another program adds is there once the project has it", async () => {
  await save(german({ title: "Titel" }));
  await translateOutside({ title: "Titre" }, "fr");
  // French isn't a language of the project yet, so there is nothing to tell the page.
  expect(await readChangedTranslationCatalog(root, id)).toBeNull();
  // Reading the whole catalog here must not mark the French text as taken: it still has to be
  // reported below.
  await readTranslationCatalog(root, id);
  await save(german({ title: "Überschrift" }));
  const languages = (...codes: string[]): string =>
    documentIn(makeLocaleState(codes, { de: { title: { text: "Überschrift" } } }));
  await save(languages("en", "de", "fr"));
  const french = await readChangedTranslationCatalog(root, id);
  expect(textsIn(french, "fr")).toEqual({ title: "Titre" });
  // Removing the language from the project takes its texts out of the file as well.
  await save(languages("en", "de"));
  expect(textsIn(await readFile(file, "utf8"), "fr")).toEqual({});
});

test("changes made while the application was closed survive its first save", async () => {
  await save(german({ title: "Titel" }));
  await translateOutside({ title: "Überschrift" });
  // Loads the modules anew, as a restart would, so nothing held in their variables is left. What
  // the page saved last must be known from disk to tell the other program's change from an old
  // text.
  vi.resetModules();
  const started = await import("./saveProject.ts");
  await started.saveProject(root, id, german({ title: "Titel", subtitle: "Unten" }));
  expect(germanIn(await readFile(file, "utf8"))).toEqual({
    title: "Überschrift",
    subtitle: "Unten",
  });
});

const CATALOGS = path.resolve(import.meta.dirname, "../../../test/fixtures/stringCatalogs");

// Runs once for each file in the folder, so a catalog placed there is tested without a change
// here.
test.each(readdirSync(CATALOGS))("nothing of %s is lost in saves", async (name) => {
  const written = await readFile(path.join(CATALOGS, name), "utf8");
  await save(german({ title: "Titel" }));
  await writeFile(file, written);
  // Brings the file's translations into the document as an opened project has them, so the save
  // that follows has no edits against the file.
  const loaded = TranslationCatalog.loading(
    ProjectData.decode(JSON.parse(german({ title: "Titel" }))),
    await readTranslationCatalog(root, id),
  );
  await save(DocumentEncoder.projectJson(loaded));
  // Matches loosely in one direction: the save may add entries for the project's own texts, but
  // everything that was written must still be there.
  expect(JSON.parse(await readFile(file, "utf8"))).toMatchObject(JSON.parse(written));

  // A text is deleted, and an undo brings it back.
  await save(DocumentEncoder.projectJson({ ...loaded, rows: [] }));
  const { strings } = TranslationCatalog.decode(await readFile(file, "utf8"))!;
  expect(Object.keys(strings)).not.toContain("title");
  // The file has lost the entry by now, so its details can't come from there and must have been
  // kept elsewhere.
  await save(DocumentEncoder.projectJson(loaded));
  expect(JSON.parse(await readFile(file, "utf8"))).toMatchObject(JSON.parse(written));

  // So it does with a language.
  await save(DocumentEncoder.projectJson(LocaleEditing.remove(loaded, "de")));
  await save(DocumentEncoder.projectJson(loaded));
  expect(JSON.parse(await readFile(file, "utf8"))).toMatchObject(JSON.parse(written));
});

test("the page hears once of translations that it can't read, whatever is saved meanwhile", async () => {
  await save(german({ title: "Titel" }));
  const plurals = await readFile(path.join(CATALOGS, "plurals.xcstrings"), "utf8");
  await writeFile(file, plurals);
  await save(german({ title: "Mein Titel" }));
  const changed = TranslationCatalog.decode((await readChangedTranslationCatalog(root, id)) ?? "");
  // The page is given a catalog, but one without a plain German title, since the file now has a
  // form that can't be read as a single text.
  expect(TranslationCatalog.translation(changed!, "title", "de")).toBeUndefined();
  expect(await readChangedTranslationCatalog(root, id)).toBeNull();
  // Another edit writes the file again, which must not turn the same unreadable translation into
  // news.
  await save(german({ title: "Mein Titel", subtitle: "Jeden Tag" }));
  expect(await readChangedTranslationCatalog(root, id)).toBeNull();
});

test("a translation that the user changes stands over one that replaces a plural form", async () => {
  await save(german({ title: "Titel" }));
  await writeFile(file, await readFile(path.join(CATALOGS, "plurals.xcstrings"), "utf8"));
  await readChangedTranslationCatalog(root, id);
  // Puts a plain text where the plural form was, and the page isn't told before it saves. Its
  // title has changed from "Titel" to "Mein Titel", so the user's edit stands.
  await translateOutside({ title: "Überschrift" });
  await save(german({ title: "Mein Titel" }));
  expect(germanIn(await readFile(file, "utf8"))).toMatchObject({ title: "Mein Titel" });
});

test("a text that an undo brings back gets what another program had translated meanwhile", async () => {
  await save(german({ title: "Titel" }));
  await translateOutside({ title: "Überschrift" });
  // Keeps both languages but has a row without shapes, so the translation's text is gone while
  // German isn't.
  const emptied = makeDocument([makeRow()], makeLocaleState(["en", "de"]));
  await save(DocumentEncoder.projectJson(emptied));
  // A change to a text that the project lacks is held back. It isn't used up by this read, and
  // arrives once the text returns.
  expect(await readChangedTranslationCatalog(root, id)).toBeNull();
  await save(german({ title: "Titel" }));
  expect(germanIn(await readChangedTranslationCatalog(root, id))).toEqual({ title: "Überschrift" });
});

test("a save waits for a program that is writing the catalog right now", async () => {
  await save(german({ title: "Titel" }));
  await translateOutside({ title: "Überschrift" });
  const whole = await readFile(file, "utf8");
  // The first 50 characters stand for a file that is half written and can't be parsed.
  await writeFile(file, whole.slice(0, 50));
  const saved = save(german({ title: "Titel", subtitle: "Unten" }));
  // Gives the save time to meet the partial file before the rest arrives. Awaiting the save first
  // would leave the file cut short for as long as it waits.
  await setTimeout(20);
  await writeFile(file, whole);
  await saved;
  expect(germanIn(await readFile(file, "utf8"))).toEqual({
    title: "Überschrift",
    subtitle: "Unten",
  });
});

test("a catalog that can't be read is kept aside before a new one is written", async () => {
  await save(german({ title: "Titel" }));
  await writeFile(file, "<<<<<<< mine");
  // Text that is no catalog isn't reported as a change, so the page keeps its translations.
  expect(await readChangedTranslationCatalog(root, id)).toBeNull();
  const aside = await save(german({ title: "Titel" }));
  expect(aside).toMatch(/^translations\.unreadable .*\.xcstrings$/);
  expect(germanIn(await readFile(file, "utf8"))).toEqual({ title: "Titel" });
  expect(await readFile(path.join(projectDirectory(root, id), aside!), "utf8")).toBe(
    "<<<<<<< mine",
  );
  expect(await save(german({ title: "Titel" }))).toBeNull();
});
