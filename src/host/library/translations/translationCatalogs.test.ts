/*
 * Plays the page, the user and another program in turn, on real files in a temporary folder.
 * `save` stores a document and passes the answer to `hear`, which merges the news into `page` and
 * saves again if that changed anything; `focus` reaches `hear` by asking instead of saving.
 * `translateOutside` writes the catalog as another program would, and `expectGerman` compares page
 * and file. The helpers share the variables below, which are set anew before each test, so steps
 * are awaited in order unless a test overlaps them on purpose.
 */
import { readdirSync } from "node:fs";
import { chmod, copyFile, cp, readdir, readFile, stat, writeFile } from "node:fs/promises";
import path from "node:path";
import { setTimeout } from "node:timers/promises";
import { beforeEach, expect, onTestFinished, test, vi } from "vitest";
import { makeDocument, makeLocaleState, makeRow, makeShape } from "#test/documents.ts";
import { isRoot } from "#test/mount.ts";
import { temporaryFolder } from "#test/temporaryFolder.ts";
import { StringMap } from "#domain/core/StringMap.ts";
import { DocumentEncoder } from "#domain/document/DocumentEncoder.ts";
import type { LocaleState } from "#domain/document/LocaleState.ts";
import type { ProjectData } from "#domain/document/ProjectData.ts";
import { LocaleEditing } from "#domain/localization/LocaleEditing.ts";
import { TranslationCatalog } from "#domain/localization/translations/TranslationCatalog.ts";
import { withNews } from "#domain/localization/translations/withNews.ts";
import type { Project } from "#domain/project/Project.ts";
import type { OutsideChanges } from "#shared/services/projectServices.ts";
import { projectDataPath, projectDirectory, translationCatalogPath } from "../dataFolder.ts";
import { readDocument } from "../documentFile.ts";
import { createProject, duplicateProject, keepProject } from "../projects.ts";
import { saveProject } from "../saveProject.ts";
import {
  provideTranslationCatalog,
  readTranslationCatalog,
  takeTranslations,
} from "./translationCatalogs.ts";

let root: string;
let id: string;
/**
 * Moves along with `id` when `openCopy` switches to another project; the helpers look both up at
 * each call.
 */
let file: string;
/** The open project, which takes in what it hears of, and saves that, too. */
let page: ProjectData;
let notices: string[];
/** The library of this run of the application. */
let library: Pick<typeof import("./translationCatalogs.ts"), "takeTranslations"> &
  Pick<typeof import("../saveProject.ts"), "saveProject">;

/**
 * Id and English text are the same word, so the catalog's key "title" also has the base text
 * "title".
 */
const shapes = ["title", "subtitle"].map((key) => makeShape({ id: key, type: "text", text: key }));
const documentIn = (state?: LocaleState): ProjectData => makeDocument([makeRow({ shapes })], state);
/** English and German, with these German translations. */
const german = (texts: Readonly<Record<string, string>>): ProjectData => {
  // `{ title: "Titel" }` becomes the override `{ title: { text: "Titel" } }`. A key that is left
  // out has no German words, so a later `german({})` deletes "Titel" but keeps the language.
  const overrides = Object.entries(texts).map(([key, text]) => [key, { text }]);
  return documentIn(makeLocaleState(["en", "de"], { de: Object.fromEntries(overrides) }));
};

// `library` goes back to the modules imported at the top, because `restart` may have replaced it
// in an earlier test.
beforeEach(async () => {
  root = await temporaryFolder();
  page = documentIn();
  notices = [];
  library = { saveProject, takeTranslations };
  ({ id } = await createProject(root, "App", DocumentEncoder.projectJson(page)));
  file = translationCatalogPath(root, id);
});

async function save(document: ProjectData): Promise<void> {
  // Set before the save, because `hear` merges the answer into `page`.
  page = document;
  await hear(await library.saveProject(root, id, DocumentEncoder.projectJson(page)));
}

/** Asks as the page does at each focus of its window, and when the project opens. */
const focus = async (): Promise<void> => hear(await library.takeTranslations(root, id));

async function restart(): Promise<void> {
  // The imports below now load their modules afresh, so what the old run held in memory, such as
  // removed entries, is gone and only the files remain. The functions imported at the top still
  // belong to the old run, so steps after a restart go through `library`.
  vi.resetModules();
  const { saveProject } = await import("../saveProject.ts");
  const { takeTranslations } = await import("./translationCatalogs.ts");
  library = { saveProject, takeTranslations };
}

async function hear({ translations, notice }: OutsideChanges): Promise<void> {
  if (notice !== undefined) notices.push(notice);
  // The comparison below is by identity: `withNews` must hand back the same object when there is
  // nothing to take in, which is what ends the round of `save` and `hear`.
  const taken = withNews(page, translations);
  if (taken !== page) await save(taken);
}

/** The open project and its file must both say this. */
async function expectGerman(texts: Readonly<Record<string, string>>): Promise<void> {
  const { rows, localeState } = page;
  const shown = TranslationCatalog.json(TranslationCatalog.build(rows, localeState!));
  expect(textsIn(shown, "de")).toEqual(texts);
  // Empty German entries in the file count as no translation. The page's own catalog above gets no
  // such allowance.
  const written = Object.entries(textsIn(await readFile(file, "utf8"), "de"));
  expect(Object.fromEntries(written.filter(([, words]) => words !== ""))).toEqual(texts);
}

/** The texts of a catalog in one language by key. */
function textsIn(text: string | null, code: string): Record<string, string | undefined> {
  // Null, or text that doesn't decode, gives `{}`, just like a catalog without this language.
  const catalog = TranslationCatalog.decode(text ?? "");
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
  // Changes only keys that the catalog already has, so the file must exist and list the text. An
  // empty string is a change too, since only undefined is passed over: `{ title: "" }` clears the
  // title's words.
  const catalog = TranslationCatalog.decode(await readFile(file, "utf8"))!;
  const strings = Object.entries(catalog.strings).map(([key, entry]) => {
    const value = texts[key];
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
  expect(await exists()).toBe(false);
  await save(german({ title: "Titel" }));
  await expectGerman({ title: "Titel" });
  // Removing the language takes the German words but must leave the file in place, or the read
  // below would fail.
  await save(documentIn(makeLocaleState(["en"])));
  expect(textsIn(await readFile(file, "utf8"), "de")).toEqual({});
});

test("a translator finds the texts of a project without languages, and its work waits for them", async () => {
  await save(documentIn());
  expect(await provideTranslationCatalog(root, id)).toBe(file);
  expect(textsIn(await readFile(file, "utf8"), "en")).toEqual({
    title: "title",
    subtitle: "subtitle",
  });
  // Neither this save nor the one after the outside write has any language, so "Titel" must
  // outlast them in the file until `german({})` adds German.
  await save(documentIn());
  await translateOutside({ title: "Titel" });
  await save(documentIn());
  await save(german({}));
  await expectGerman({ title: "Titel" });
});

test("a project takes in what another program wrote, also while it isn't open", async () => {
  await save(german({}));
  await save(german({ title: "Titel", subtitle: "Unten" }));
  // What the project's own save wrote is no news to it.
  expect(await takeTranslations(root, id)).toEqual({});
  expect(await readTranslationCatalog(root, id)).toBeNull();
  await translateOutside({ title: "Überschrift" });
  // The answer holds the changed title alone; "Unten" is in the file too, but the project knows
  // it.
  expect(textsIn(await readTranslationCatalog(root, id), "de")).toEqual({ title: "Überschrift" });
  await focus();
  await expectGerman({ title: "Überschrift", subtitle: "Unten" });
  // The page still has the "Überschrift" that it took from the file, so the user hasn't edited the
  // title and the outside deletion wins. "Darunter" is the user's own edit and stands.
  await translateOutside({ title: "" });
  await save(german({ title: "Überschrift", subtitle: "Darunter" }));
  expect(page.localeState?.overrides["de"]).toEqual({ subtitle: { text: "Darunter" } });
  expect(notices).toEqual([]);
});

/** The steps of both hands, what both have in the end, and whose words the user is told of. */
test.each<{
  readonly why: string;
  readonly steps: () => Promise<void>;
  readonly shown: Readonly<Record<string, string>>;
  readonly told?: string;
}>([
  {
    why: "a copy that was read earlier takes nothing back",
    // The copy brings back "Hallo" and also "Unten", which the second save deleted. Both are the
    // project's own earlier words, so neither is taken and nobody is told.
    async steps() {
      await save(german({ title: "Hallo", subtitle: "Unten" }));
      const copy = await readFile(file, "utf8");
      await save(german({ title: "Guten Tag" }));
      await writeFile(file, copy);
      await focus();
    },
    shown: { title: "Guten Tag" },
  },
  {
    why: "nor does one with a single old text, which may be meant, written while nothing was open",
    // "Unten" is new and comes in, but "Hallo" beside it could be a leftover or a choice. The page
    // keeps "Guten Tag" and the notice names "Hallo". The restart makes sure that this is decided
    // from what lies on disk.
    async steps() {
      await save(german({ title: "Hallo" }));
      const copy = await readFile(file, "utf8");
      await save(german({ title: "Guten Tag" }));
      await writeFile(file, copy);
      await translateOutside({ subtitle: "Unten" });
      await restart();
      await focus();
    },
    shown: { title: "Guten Tag", subtitle: "Unten" },
    told: "Hallo (de)",
  },
  {
    why: "an earlier wording is heard from who has read the present one",
    // No save ever wrote "Hallo" together with "Unten", so this file can't be an old copy: its
    // writer started from the version with "Guten Tag" and chose "Hallo".
    async steps() {
      await save(german({ title: "Hallo" }));
      await save(german({ title: "Guten Tag" }));
      await save(german({ title: "Guten Tag", subtitle: "Unten" }));
      await translateOutside({ title: "Hallo" });
      await focus();
    },
    shown: { title: "Hallo", subtitle: "Unten" },
  },
  {
    why: "new words replace others that their writer may not have read",
    // "Titel" was typed in the project, so its loss is told although the outside words win.
    async steps() {
      await save(german({ title: "Titel" }));
      await translateOutside({ title: "Überschrift" });
      await focus();
    },
    shown: { title: "Überschrift" },
    told: "Titel (de)",
  },
  {
    why: "a program replaces its own words",
    // "Titel" came from outside this time, so nothing of the user's is lost and no notice is due.
    async steps() {
      await save(german({}));
      await translateOutside({ title: "Titel" });
      await focus();
      await translateOutside({ title: "Überschrift" });
      await focus();
    },
    shown: { title: "Überschrift" },
  },
  {
    why: "what the user changes later stands",
    // There is no `focus` in between, so the last save is the first to meet the outside words. The
    // title was edited on both sides and the user's wins; the subtitle was changed only outside
    // and is taken.
    async steps() {
      await save(german({ title: "Titel" }));
      await translateOutside({ title: "Überschrift", subtitle: "Unten" });
      await save(german({ title: "Mein Titel" }));
    },
    shown: { title: "Mein Titel", subtitle: "Unten" },
    told: "Überschrift (de)",
  },
  {
    why: "a language that was just removed comes back with what was delivered for it",
    // German is added back without words of its own, so both texts must come from the file.
    async steps() {
      await save(german({ title: "Titel" }));
      await save(documentIn(makeLocaleState(["en"])));
      await translateOutside({ title: "Titel", subtitle: "Unten" });
      await save(german({}));
    },
    shown: { title: "Titel", subtitle: "Unten" },
  },
  {
    why: "removing a language leaves in the file what the page never had",
    // The page hasn't heard of "Unten" when German is removed. Only "Titel", which it did have,
    // leaves the file.
    async steps() {
      await save(german({ title: "Titel" }));
      await translateOutside({ subtitle: "Unten" });
      await save(documentIn(makeLocaleState(["en"])));
      await save(german({}));
    },
    shown: { subtitle: "Unten" },
  },
  {
    why: "a language that is added again is a new one, also after an undo of something else",
    // `emptied` lacks the title's shape, and the next save brings it back as an undo would. That
    // must not restore the German "Titel", which went with the language and not with the text.
    async steps() {
      const emptied = makeDocument([makeRow({ shapes: shapes.slice(1) })], makeLocaleState(["en"]));
      await save(german({ title: "Titel" }));
      await save(documentIn(makeLocaleState(["en"])));
      await save(emptied);
      await save(documentIn(makeLocaleState(["en"])));
      await save(german({}));
    },
    shown: {},
  },
  {
    why: "a language that was removed after its words has what was delivered since",
    // The same kind of old copy is refused in the first case. Here it arrives while the project
    // has no German, so it counts as a delivery and both texts are taken.
    async steps() {
      await save(german({ title: "Titel", subtitle: "Unten" }));
      const copy = await readFile(file, "utf8");
      await save(german({}));
      await save(documentIn(makeLocaleState(["en"])));
      await writeFile(file, copy);
      await save(german({}));
    },
    shown: { title: "Titel", subtitle: "Unten" },
  },
  {
    why: "a text that an undo brings back gets what was translated meanwhile",
    // The page never heard of "Überschrift" before the text went. The undo brings "Titel" back,
    // yet the outside words win, and without a notice.
    async steps() {
      await save(german({ title: "Titel", subtitle: "Unten" }));
      await translateOutside({ title: "Überschrift" });
      await save(makeDocument([makeRow()], makeLocaleState(["en", "de"])));
      await save(german({ title: "Titel", subtitle: "Unten" }));
    },
    shown: { title: "Überschrift", subtitle: "Unten" },
  },
  {
    why: "what lies in the file is taken in before the base language changes",
    // `setBase` works on a page that doesn't know "Titel" yet. The save has to merge it first, so
    // that the German words become the texts of the rows and survive the way back to English.
    async steps() {
      await save(german({ subtitle: "Unten" }));
      await translateOutside({ title: "Titel" });
      await save(LocaleEditing.setBase(page, "de"));
      expect(page.rows[0]?.shapes.map(({ text }) => text)).toEqual(["Titel", "Unten"]);
      await save(LocaleEditing.setBase(page, "en"));
    },
    shown: { title: "Titel", subtitle: "Unten" },
  },
  {
    why: "the English words in the state “new” are no translation",
    async steps() {
      await save(german({}));
      await save(german({ title: "Titel", subtitle: "Unten" }));
      const written = await readFile(file, "utf8");
      // Matches the spacing of the written JSON, and `$1` puts the line break and indent back. If
      // that format changes, nothing is replaced and the case fails, because "Titel" is still
      // there.
      const unit = /"state" : "translated",(\s+)"value" : "Titel"/;
      await writeFile(file, written.replace(unit, '"state" : "new",$1"value" : "title"'));
      await focus();
      // One more save must not write "Titel" back into the file.
      await save(page);
    },
    shown: { subtitle: "Unten" },
  },
])("$why", async ({ steps, shown, told }) => {
  await steps();
  await expectGerman(shown);
  // A case without `told` also demands silence: no notice at all, against exactly one otherwise.
  expect(notices).toHaveLength(told ? 1 : 0);
  if (!told) return;
  expect(notices[0]?.endsWith(`: ${told}`)).toBe(true);
  // The words must really be kept: the notice has to name a file that exists in the project's
  // folder.
  const kept = (await readdir(projectDirectory(root, id))).filter((name) =>
    /other words/.test(name),
  );
  expect(notices[0]).toContain(kept[0]);
});

async function openCopy(copied: Project): Promise<void> {
  ({ id } = copied);
  file = translationCatalogPath(root, id);
  // Read from disk, as for a project that is just being opened; the `focus` after it is the first
  // question about its catalog.
  page = await readDocument(projectDataPath(root, id));
  await focus();
}

test("a copy that was read earlier takes nothing back in a duplicate either", async () => {
  await save(german({ title: "Hallo" }));
  const copy = await readFile(file, "utf8");
  await save(german({ title: "Guten Tag" }));
  // The stale copy is in place before the project is duplicated, so the duplicate inherits it.
  // After the restart, only what was stored for the duplicate can show that "Hallo" is old.
  await writeFile(file, copy);
  const duplicate = await duplicateProject(root, id, "Duplicate");
  await restart();
  await openCopy(duplicate);
  await expectGerman({ title: "Guten Tag" });
});

test("work that is kept as a new project wins over the translations that were saved before", async () => {
  await save(german({ title: "Hallo" }));
  const work = DocumentEncoder.projectJson(german({ title: "Guten Tag" }));
  // The new project gets the work with "Guten Tag", while the translations saved before say
  // "Hallo". The work wins and the difference isn't reported.
  await openCopy(await keepProject(root, id, "Kept", work, []));
  await expectGerman({ title: "Guten Tag" });
  expect(notices).toEqual([]);
});

test("who works on two computers is told nothing of himself", async () => {
  await save(german({ title: "Hallo" }));
  const elsewhere = await temporaryFolder();
  await cp(root, elsewhere, { recursive: true });
  // Taken before `restart` replaces `library`: `here` stays the run on this computer, and the new
  // one plays the other.
  const here = library;
  await restart();
  const document = DocumentEncoder.projectJson(german({ title: "Guten Tag" }));
  await library.saveProject(elsewhere, id, document);
  // Only the project's folder travels back, not the rest of `elsewhere`. This run finds a catalog
  // that it didn't write, with the same words as the document beside it, and must answer with no
  // news.
  await cp(projectDirectory(elsewhere, id), projectDirectory(root, id), { recursive: true });
  expect(await here.takeTranslations(root, id)).toEqual({});
});

const CATALOGS = path.resolve(import.meta.dirname, "../../../../test/fixtures/stringCatalogs");

// The folder is listed while tests are collected, so each file put there becomes a test of its
// own.
test.each(readdirSync(CATALOGS))("nothing of %s is lost in saves", async (name) => {
  const written = await readFile(path.join(CATALOGS, name), "utf8");
  // `toMatchObject` lets the file have more than the fixture, such as the project's own texts, but
  // whatever the fixture has must be there unchanged.
  const expectAll = async (): Promise<void> =>
    expect(JSON.parse(await readFile(file, "utf8"))).toMatchObject(JSON.parse(written));
  await save(german({ title: "Titel" }));
  await writeFile(file, written);
  await focus();
  // The page after the merge. Saving this same document again later stands for an undo.
  const loaded = page;
  await expectAll();

  // A text is deleted, and an undo brings it back.
  await save({ ...loaded, rows: [] });
  // Proves that the deletion reached the file; otherwise the check after the undo would pass
  // without anything having been restored.
  const { strings } = TranslationCatalog.decode(await readFile(file, "utf8"))!;
  expect(Object.keys(strings)).not.toContain("title");
  await save(loaded);
  await expectAll();

  // So it does with a language.
  await save(LocaleEditing.remove(loaded, "de"));
  await save(loaded);
  await expectAll();
});

test.each([
  ["plural forms", "de", async () => copyFile(path.join(CATALOGS, "plurals.xcstrings"), file)],
  ["a language by another code", "de_DE", () => translateOutside({ title: "Titel" }, "de_DE")],
])("the page hears once of %s, whatever is saved meanwhile", async (_, code, write) => {
  await save(german({ title: "Titel" }));
  await write();
  const outside = await takeTranslations(root, id);
  // The page can't take these in as they are, so it lists them by key and language code.
  expect(TranslationCatalog.unreadable(page, outside.translations ?? null)).toMatchObject([
    { key: "title", code },
  ]);
  await hear(outside);
  // The file still holds what the page can't read, but it was told once; neither asking again nor
  // saving an edit may repeat it.
  expect(await takeTranslations(root, id)).toEqual({});
  const edited = DocumentEncoder.projectJson(german({ title: "Titel", subtitle: "Am Tag" }));
  expect(await saveProject(root, id, edited)).toEqual({});
});

test("a save tells at once of the document and the translations that other programs wrote", async () => {
  await save(german({ title: "Titel" }));
  await translateOutside({ title: "Überschrift" });
  // Document and catalog are now both changed from outside before the next save. The single
  // expected notice must name the document's other version and end with the replaced
  // "Überschrift".
  await writeFile(projectDataPath(root, id), DocumentEncoder.projectJson(documentIn()));
  await save(german({ title: "Mein Titel" }));
  expect(notices).toEqual([
    expect.stringMatching(/project\.other version .*: Überschrift \(de\)$/),
  ]);
});

test("a save waits for a program that is writing the catalog right now", async () => {
  await save(german({ title: "Titel" }));
  await translateOutside({ title: "Überschrift" });
  const whole = await readFile(file, "utf8");
  // A torn file: its first 50 characters don't make a catalog.
  await writeFile(file, whole.slice(0, 50));
  // No time passes for the save, which looks at the clock after each try.
  const clock = vi.spyOn(performance, "now").mockReturnValue(0);
  onTestFinished(() => clock.mockRestore());
  const saved = save(german({ title: "Titel", subtitle: "Unten" }));
  // `readCatalog` looks at the clock once at the start and again after a failed try, so a second
  // call means that the torn file was read. With the clock held at 0, the 250 ms limit is never
  // reached and the outcome doesn't hang on the machine's speed.
  await expect.poll(() => clock.mock.calls.length).toBeGreaterThan(1);
  await writeFile(file, whole);
  await saved;
  await expectGerman({ title: "Überschrift", subtitle: "Unten" });
});

test("a catalog that can't be read is told as the project opens, and stays until new words need its place", async () => {
  await save(german({ title: "Titel" }));
  const conflict = "<<<<<<< mine";
  await writeFile(file, conflict);
  // A new run stands for opening the project. Two questions and a save without new words must give
  // one notice together and leave the file as it is.
  await restart();
  await focus();
  await focus();
  await save(page);
  expect(notices).toEqual([expect.stringMatching(/can't be read, perhaps because two versions/)]);
  expect(await readFile(file, "utf8")).toBe(conflict);

  await save(german({ title: "Mein Titel" }));
  await expectGerman({ title: "Mein Titel" });
  // The first notice was about reading; the second names the file that was moved aside. Its
  // content must be the conflict, unchanged, since it may be somebody's work.
  const [, aside] = /“(translations\.unreadable .*\.xcstrings)”/.exec(notices[1]!)!;
  expect(await readFile(path.join(projectDirectory(root, id), aside!), "utf8")).toBe(conflict);
  expect(notices).toHaveLength(2);
});

test("a save waits for a program that keeps the catalog to itself", async ({ skip }) => {
  // File modes don't keep root out, and on Windows `chmod` can't take away the right to read.
  skip(isRoot || process.platform === "win32", "no file can be kept from this user");
  await save(german({}));
  await translateOutside({ title: "Titel" });
  await chmod(file, 0);
  const saved = save(german({ subtitle: "Unten" }));
  // Longer than the 250 ms for a half-written file and well within the 3000 ms for one that is
  // held, so the save has to be waiting for the holder when the mode is restored.
  await setTimeout(400);
  await chmod(file, 0o644);
  await saved;
  await expectGerman({ title: "Titel", subtitle: "Unten" });
  expect(notices).toEqual([]);
});
