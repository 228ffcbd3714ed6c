/** An open project and its String Catalog, which other programs write. */
import { readdirSync } from "node:fs";
import { chmod, copyFile, cp, readdir, readFile, stat, writeFile } from "node:fs/promises";
import path from "node:path";
import { setTimeout } from "node:timers/promises";
import { beforeEach, describe, expect, onTestFinished, test, vi } from "vitest";
import { StringMap } from "#domain/core/StringMap.ts";
import { DocumentEncoder } from "#domain/document/DocumentEncoder.ts";
import type { LocaleState } from "#domain/document/LocaleState.ts";
import type { ProjectData } from "#domain/document/ProjectData.ts";
import { LocaleEditing } from "#domain/localization/LocaleEditing.ts";
import { PageTranslations } from "#domain/localization/translations/PageTranslations.ts";
import { TranslationCatalog } from "#domain/localization/translations/TranslationCatalog.ts";
import type { Project } from "#domain/project/Project.ts";
import {
  projectDataPath,
  projectDirectory,
  translationCatalogPath,
} from "#host/library/dataFolder.ts";
import { createProject, duplicateProject, keepProject } from "#host/library/projects.ts";
import { provideTranslationCatalog } from "#host/library/translations/translationCatalogs.ts";
import { makeDocument, makeLocaleState, makeRow, makeShape } from "./documents.ts";
import { type OpenOnDisk, openOnDisk } from "./editor/openOnDisk.ts";
import { ROW } from "./editor/openStore.ts";
import { canMount, isRoot, mount } from "./mount.ts";
import { temporaryFolder } from "./temporaryFolder.ts";

/**
 * The helpers below read these variables at each call, so a test that opens another project or
 * changes `root` turns all of them to it.
 */
let root: string;
let id: string;
let file: string;
let open: OpenOnDisk;
let leaveField: () => void;

/**
 * Each key is also the shape's English text, which is why an untouched catalog has "title" for
 * `title`.
 */
const TEXTS = ["title", "subtitle"];
const shapes = TEXTS.map((key) => makeShape({ id: key, type: "text", text: key }));
const documentIn = (state?: LocaleState): ProjectData =>
  makeDocument([makeRow({ id: ROW, shapes })], state);

/** English and German, with these German translations. */
const german = (texts: Readonly<Record<string, string>>): ProjectData => {
  // Only the given keys get a translation. `german({})` therefore has the language without any
  // words, and as an edit it resets them all.
  const overrides = Object.entries(texts).map(([key, text]) => [key, { text }]);
  return documentIn(makeLocaleState(["en", "de"], { de: Object.fromEntries(overrides) }));
};
const english = documentIn(makeLocaleState(["en"]));

/**
 * Sets the id, the catalog's path and the editor together, so the helpers don't mix two projects.
 */
async function openProject(projectId: string): Promise<void> {
  id = projectId;
  file = translationCatalogPath(root, id);
  open = await openOnDisk(root, id);
}

/**
 * Reads the project from disk again. It doesn't flush first, so a test that wants its last edits
 * saved must do that itself.
 */
const restart = (): Promise<void> => openProject(id);

// Each test starts from English and German without German words, and with a catalog already beside
// the document.
beforeEach(async () => {
  root = await temporaryFolder();
  const project = await createProject(root, "App", DocumentEncoder.projectJson(german({})));
  await openProject(project.id);
  await provideTranslationCatalog(root, id);
});

/**
 * Asks the store each time, because a state taken before an edit would show the old document.
 */
const state = () => open.store.getState();
const notices = () => state().notices ?? [];

/** One undo step that makes the project's texts and languages these. */
async function edit({ rows, localeState }: ProjectData): Promise<void> {
  // Replaces rows and languages but keeps the document's other fields. The flush makes sure that
  // the file can be looked at right after.
  state().apply("Edit", (document) => ({ ...document, rows, localeState }));
  await state().flush();
}

async function undo(): Promise<void> {
  state().undo();
  await state().flush();
}

/** What a translator does: he reads the file, changes some texts, and writes it. */
async function translate(
  texts: Readonly<Record<string, string>>,
  code = "de",
  translated = "translated",
): Promise<void> {
  // Reads the file as it is now, so a test that first writes an old copy gets the translator's
  // words on top of that copy.
  const catalog = TranslationCatalog.decode(await readFile(file, "utf8"))!;
  const strings = Object.entries(catalog.strings).map(([key, entry]) => {
    const value = texts[key];
    // Entries without new words go back unchanged. A key that the catalog doesn't have is passed
    // over, not added.
    if (value === undefined) return [key, entry] as const;
    // The other languages are copied first, so only the entry for `code` is replaced.
    const localizations = {
      ...TranslationCatalog.localizations(catalog, key),
      [code]: { stringUnit: { state: translated, value } },
    };
    return [key, { ...entry, localizations }] as const;
  });
  // The page isn't told of this. It finds the new words at the next `focus`, `look` or save, and
  // the tests differ in which of these comes first.
  await writeFile(file, TranslationCatalog.json({ ...catalog, strings: StringMap.from(strings) }));
}

/** The texts of a catalog in one language by key, without those that nobody has translated. */
function textsIn(catalog: TranslationCatalog, code = "de"): Record<string, string | undefined> {
  const texts = Object.keys(catalog.strings).map((key) => [
    key,
    TranslationCatalog.translation(catalog, key, code),
  ]);
  // An empty text counts as untranslated and is dropped. A key with undefined may remain, which
  // `toEqual` treats as absent.
  return Object.fromEntries(texts.filter(([, words]) => words !== ""));
}

/**
 * What the page has in memory, in the form of a catalog, so it can be compared directly with what
 * `written` reads from disk.
 */
const shown = () => textsIn(PageTranslations.of(state().document).catalog);
const written = async (code?: string) =>
  textsIn(TranslationCatalog.decode(await readFile(file, "utf8"))!, code);

const keptWords = async (): Promise<string> => {
  // A file that isn't there reads as empty, so a test can also ask that nothing was kept.
  const kept = path.join(projectDirectory(root, id), "translations.other words.txt");
  return readFile(kept, "utf8").catch(() => "");
};

/** The steps of both hands, what both have in the end, and whose words the user is told of. */
describe("words in both hands", () => {
  test.each<{
    readonly why: string;
    readonly steps: () => Promise<void>;
    readonly shows: Readonly<Record<string, string>>;
    readonly told?: string;
  }>([
    {
      why: "an assistant writes again what was reset",
      async steps() {
        await edit(german({ title: "Einstellungen", subtitle: "Weiter" }));
        await edit(german({}));
        // Makes sure that the reset has reached the file. The same words written afterwards are
        // then new ones and must not pass for leftovers.
        expect(await written()).toEqual({});
        await translate({ title: "Einstellungen", subtitle: "Weiter" });
        await open.focus();
      },
      shows: { title: "Einstellungen", subtitle: "Weiter" },
    },
    {
      why: "document and catalog come from another computer",
      async steps() {
        await edit(german({ title: "Hallo" }));
        const edited = german({ title: "Guten Tag" });
        await translate({ title: "Guten Tag" });
        // Both files now say "Guten Tag" while the page still has "Hallo". They agree with each
        // other, so nobody is to be told of a conflict.
        await writeFile(projectDataPath(root, id), DocumentEncoder.projectJson(edited));
        await open.focus();
        state().setActiveLocale("de");
        await state().flush();
      },
      shows: { title: "Guten Tag" },
    },
    {
      why: "an old copy has new words, and some that are the user's of today",
      async steps() {
        await edit(german({ title: "Guten Tag" }));
        const copy = await readFile(file, "utf8");
        await edit(german({ title: "Hallo", subtitle: "Unten" }));
        // The copy brings back "Guten Tag", which the page has since replaced with "Hallo". The
        // newer word stands and the older is kept aside; "Unten" is the same on both sides and
        // needs no decision.
        await writeFile(file, copy);
        await translate({ subtitle: "Unten" });
        await open.focus();
      },
      shows: { title: "Hallo", subtitle: "Unten" },
      told: "Guten Tag (de)",
    },
    {
      why: "the same, written while nothing was open",
      async steps() {
        await edit(german({ title: "Hallo" }));
        const copy = await readFile(file, "utf8");
        await edit(german({ title: "Guten Tag" }));
        // As above, but the old copy is met at the start instead of in a running editor, so what
        // was written last must be known from disk.
        await writeFile(file, copy);
        await translate({ subtitle: "Unten" });
        await restart();
      },
      shows: { title: "Guten Tag", subtitle: "Unten" },
      told: "Hallo (de)",
    },
    {
      why: "a translator's editor saves as he writes",
      async steps() {
        // Each half-finished sentence is taken in by itself. None of them may be reported as lost
        // words when the next one replaces it.
        for (const words of ["Plane", "Plane jede", "Plane jede deiner"]) {
          await translate({ title: words });
          await open.look();
        }
        // The last version isn't looked at first; the flush alone has to find it.
        await translate({ title: "Plane jede deiner Reisen" });
        await state().flush();
      },
      shows: { title: "Plane jede deiner Reisen" },
    },
    {
      why: "it saves faster than the page, which has a sentence of the user's",
      async steps() {
        await edit(german({ title: "Mein Satz" }));
        await translate({ title: "Plane" });
        // Renaming a row causes a save, and "Plane" comes in with it. Only the user's own sentence
        // is reported in the end, not this fragment.
        state().renameRow(ROW, "Hero");
        await state().flush();
        await translate({ title: "Plane jede deiner Reisen" });
        await open.focus();
      },
      shows: { title: "Plane jede deiner Reisen" },
      told: "Mein Satz (de)",
    },
    {
      why: "a tool notes untranslated texts with the English words, which change",
      async steps() {
        // The state "new" marks the text as not translated, although it has a value. Taken for
        // German, "title" would stay when the English text becomes "Welcome".
        await translate({ title: "title" }, "de", "new");
        await open.focus();
        state().updateBaseText(ROW, "title", "Welcome");
        await state().flush();
        await restart();
      },
      shows: {},
    },
    {
      why: "an old copy has German as untranslated",
      async steps() {
        const copy = await readFile(file, "utf8");
        await edit(german({ title: "Titel", subtitle: "Unten" }));
        await writeFile(file, copy);
        // Neither the English word nor the empty text is a translation, so the words of the page
        // go back into the file.
        await translate({ title: "title", subtitle: "" }, "de", "new");
        await open.focus();
      },
      shows: { title: "Titel", subtitle: "Unten" },
    },
    {
      why: "adding a language is undone, and done again",
      async steps() {
        await edit(english);
        // The document has no German at this point, so the words wait in the file until the
        // language is added.
        await translate({ title: "Titel" });
        await edit(german({}));
        expect(shown()).toEqual({ title: "Titel" });
        await undo();
        // Undoing the language takes it out of the document, but what the translator wrote stays
        // in the file for the next time.
        expect(await written()).toEqual({ title: "Titel" });
        state().addLocale({ code: "de", label: "de" });
        await state().flush();
      },
      shows: { title: "Titel" },
    },
    {
      why: "a reset is undone after an assistant wrote other words",
      async steps() {
        await edit(german({ title: "Hallo" }));
        await edit(german({}));
        await translate({ title: "Servus", subtitle: "Unten" });
        await open.focus();
        expect(shown()).toEqual({ title: "Servus", subtitle: "Unten" });
        // The undo brings back "Hallo" over "Servus", without a notice. "Unten" wasn't part of the
        // undone step and stays.
        await undo();
      },
      shows: { title: "Hallo", subtitle: "Unten" },
    },
    {
      why: "what the user changes at the same time stands",
      async steps() {
        await edit(german({ title: "Titel" }));
        await translate({ title: "Überschrift", subtitle: "Unten" });
        // There is no `focus` before this edit: the save itself meets the other words, keeps the
        // user's title and takes in the new subtitle.
        await edit(german({ title: "Mein Titel" }));
      },
      shows: { title: "Mein Titel", subtitle: "Unten" },
      told: "Überschrift (de)",
    },
    {
      why: "a translator whose words made way saves another text from his copy",
      async steps() {
        await edit(german({ title: "Hallo" }));
        await translate({ title: "Servus" });
        await edit(german({ title: "Moin" }));
        // The translator's copy still has "Servus", which lost to "Moin" already. It must neither
        // win now nor be reported a second time.
        await translate({ title: "Servus", subtitle: "Unten" });
        await open.focus();
      },
      shows: { title: "Moin", subtitle: "Unten" },
      told: "Servus (de)",
    },
    {
      why: "the user takes his first word back after a translator has corrected it",
      async steps() {
        await edit(german({ title: "Halo" }));
        await translate({ title: "Hallo" });
        await open.focus();
        // The undone step is the one that wrote "Halo". The correction isn't part of it and stays,
        // while the user's first word is kept aside.
        await undo();
      },
      shows: { title: "Hallo" },
      told: "Halo (de)",
    },
    {
      why: "a tool writes blanks for a text",
      async steps() {
        await edit(german({ title: "Weiter" }));
        // Spaces and a line break are no translation, so "Weiter" stays and is written back.
        await translate({ title: " \n" });
        await open.focus();
      },
      shows: { title: "Weiter" },
    },
    {
      why: "a removed language takes its words out of the file, and comes back with new ones",
      async steps() {
        await edit(german({ title: "Titel" }));
        await edit(english);
        // The page's own word left the file with the language. What is written afterwards is new
        // and comes with the language when it is added again.
        expect(await written()).toEqual({});
        await translate({ subtitle: "Unten" });
        await edit(german({}));
      },
      shows: { subtitle: "Unten" },
    },
    {
      why: "removing a language leaves in the file what the page never had",
      async steps() {
        await edit(german({ title: "Titel" }));
        // The page hasn't read this word when the language is removed. It takes only "Titel" out
        // of the file, so "Unten" is there for the language's return.
        await translate({ subtitle: "Unten" });
        await edit(english);
        await edit(german({}));
      },
      shows: { subtitle: "Unten" },
    },
    {
      why: "a text that an undo brings back gets what was translated meanwhile",
      async steps() {
        await edit(german({ title: "Titel", subtitle: "Unten" }));
        await translate({ title: "Überschrift" });
        // The row here lacks the two texts, so their German words leave the page as well. The undo
        // brings both texts back, but the title gets the translator's word in place of "Titel".
        await edit(makeDocument([makeRow()], makeLocaleState(["en", "de"])));
        await undo();
      },
      shows: { title: "Überschrift", subtitle: "Unten" },
      told: "Titel (de)",
    },
    {
      why: "what lies in the file is taken in before the base language changes",
      async steps() {
        await edit(german({ subtitle: "Unten" }));
        await translate({ title: "Titel" });
        // The German words become the texts of the shapes themselves. "Titel" is only in the file
        // at this moment and would be missing there if the file weren't read first.
        state().setBaseLocale("de");
        await state().flush();
        expect(state().document.rows[0]?.shapes.map(({ text }) => text)).toEqual([
          "Titel",
          "Unten",
        ]);
        state().setBaseLocale("en");
        await state().flush();
      },
      shows: { title: "Titel", subtitle: "Unten" },
    },
  ])("$why", async ({ steps, shows, told }) => {
    await steps();
    // Page and file must agree in the end; either one alone could hide words that never arrived in
    // the other.
    expect([shown(), await written()]).toEqual([shows, shows]);
    // Other notices don't count here, only those that name the file with the kept words.
    const news = notices().filter((notice) => notice.includes("“translations.other words.txt”"));
    expect(news).toHaveLength(told ? 1 : 0);
    if (!told) return;
    expect(news[0]?.endsWith(`: ${told}`)).toBe(true);
    // Cuts the language off: "Guten Tag (de)" is looked for as "Guten Tag" in quotation marks.
    expect(await keptWords()).toContain(`"${told.replace(/ \(.*/, "")}"`);
  });
});

test("a base text that somebody changes in the file is written back, and his words are kept", async () => {
  await edit(german({ title: "Titel" }));
  const copy = await readFile(file, "utf8");
  // Changes an English text, which belongs to the document. The file gets "title" back, and
  // "Headline" is kept in a line of key, language and words, with tabs between them.
  await translate({ title: "Headline" }, "en");
  await open.focus();
  expect([await written("en"), await keptWords()]).toEqual([
    { title: "title", subtitle: "subtitle" },
    '"title"\ten\t"Headline"\n',
  ]);
  state().updateBaseText(ROW, "title", "Welcome");
  await state().flush();
  // The old copy has "title" as the English text, which the project itself had before "Welcome".
  // Nobody else wrote that, so it isn't kept as somebody's words.
  await writeFile(file, copy);
  await open.focus();
  expect(await written("en")).toEqual({ title: "Welcome", subtitle: "subtitle" });
  expect(await keptWords()).not.toContain('"title"\ten\t"title"');
});

test("the user is told once, while somebody corrects one text after another", async () => {
  await edit(german({ title: "Titl", subtitle: "Untn" }));
  await translate({ title: "Titel" });
  await open.focus();
  await translate({ subtitle: "Unten" });
  await open.focus();
  // The second correction adds its line to the same file without a second notice.
  expect(notices()).toHaveLength(1);
  expect(await keptWords()).toBe('"title"\tde\t"Titl"\n"subtitle"\tde\t"Untn"\n');
});

test.each<[string, (words: string) => void, () => void]>([
  [
    "on the canvas",
    (words) => {
      // `type` runs twice in the test, and only the first call may open the text; the second goes
      // on with the same draft.
      if (!state().textEdit) state().beginTextEdit(ROW, "title");
      state().updateTextDraft(words);
    },
    () => state().commitTextEdit(),
  ],
  [
    "in a field",
    (words) => {
      // Keeps the function that ends the typing, since the test calls it later through `end`.
      leaveField = state().typeInField("title/de");
      state().updateTranslationText("title", "de", words);
    },
    () => leaveField(),
  ],
])("what is typed %s is left alone until it is done, in the file as well", async (_, type, end) => {
  await edit(german({ title: "Hallo" }));
  state().setActiveLocale("de");
  type("Guten");
  await translate({ title: "Servus", subtitle: "Unten" });
  await open.focus();
  // The old word or the typed one may show, as the two ways of typing differ in when the document
  // has the words. The subtitle isn't being typed in and must arrive at once.
  expect(shown()).toMatchObject({ title: expect.stringMatching(/Hallo|Guten/), subtitle: "Unten" });
  // The half-typed "Guten" must not replace the translator's word in the file.
  expect(await written()).toEqual({ title: "Servus", subtitle: "Unten" });

  type("Guten Tag");
  end();
  await state().flush();
  // Once the typing is done, the user's words win in both places, and "Servus" is kept aside.
  expect(shown()).toEqual({ title: "Guten Tag", subtitle: "Unten" });
  expect(await written()).toEqual(shown());
  expect(await keptWords()).toContain('"Servus"');
});

test("a text that was opened and not changed gets what came meanwhile", async () => {
  await edit(german({ title: "Hallo" }));
  state().setActiveLocale("de");
  state().beginTextEdit(ROW, "title");
  await translate({ title: "Servus" });
  await open.focus();
  // There was no draft, so this ends the edit without words of the user's that could stand against
  // "Servus".
  state().commitTextEdit();
  await state().flush();
  expect(shown()).toEqual({ title: "Servus" });
});

test("what came for the text in which the user types is there when the window is closed from it", async () => {
  state().setActiveLocale("de");
  state().beginTextEdit(ROW, "title");
  await translate({ title: "Titel", subtitle: "Unten" });
  await open.focus();
  // The text is still open. The flush alone must bring in the words that were held back for it.
  await state().flush();
  const both = { title: "Titel", subtitle: "Unten" };
  expect([shown(), await written()]).toEqual([both, both]);
});

test("words for a text in which the user typed as the application ended come with the next start", async () => {
  state().setActiveLocale("de");
  state().beginTextEdit(ROW, "title");
  await translate({ title: "Titel", subtitle: "Unten" });
  await open.focus();
  // Neither a commit nor a flush comes before this, so the held-back title has to be found again
  // from what is on disk.
  await restart();
  expect(shown()).toEqual({ title: "Titel", subtitle: "Unten" });
});

test.each([
  ["a new", "title"],
  ["a new", "Welcome"],
  ["an earlier", "Welcome"],
])(
  "%s catalog has the text “%s” that was open as others changed the project",
  async (which, words) => {
    // A project with English alone starts here, and French is what brings its languages. The other
    // case uses the project from `beforeEach`, whose catalog exists already.
    if (which === "a new") {
      const project = await createProject(root, "App", DocumentEncoder.projectJson(english));
      await openProject(project.id);
    }
    state().beginTextEdit(ROW, "title");
    state().updateTextDraft(words);
    // Changes the document while the draft is open. The draft must outlast this edit and the save
    // after it, and then reach the catalog under "en".
    await state().applyAgentEdit("Add Language", (document) => ({
      data: LocaleEditing.add(document, { code: "fr", label: "French" }),
      result: undefined,
      writeFiles: async () => {},
    }));
    await state().save();
    state().commitTextEdit();
    await state().flush();
    expect(await written("en")).toEqual({ title: words, subtitle: "subtitle" });
  },
);

test("a look at a text saves nothing", async () => {
  const project = await createProject(root, "App", DocumentEncoder.projectJson(german({})));
  await openProject(project.id);
  const created = await readFile(projectDataPath(root, id), "utf8");
  state().beginTextEdit(ROW, "title");
  state().commitTextEdit();
  await state().flush();
  // Compares the whole text of the file, so even a save with the same content in another form
  // would show.
  expect(await readFile(projectDataPath(root, id), "utf8")).toBe(created);
});

test("a document from before a translator's words takes none of them back when it is merely opened", async () => {
  const old = await readFile(projectDataPath(root, id), "utf8");
  // The subtitle is open while the title's new word comes in, as in a window where somebody is at
  // work.
  state().beginTextEdit(ROW, "subtitle");
  await translate({ title: "Titel" });
  await open.focus();
  const catalog = await readFile(file, "utf8");
  // The document is now older than the catalog. Opening the two must write neither file, so both
  // are compared character by character.
  await writeFile(projectDataPath(root, id), old);
  await restart();
  expect(await readFile(projectDataPath(root, id), "utf8")).toBe(old);
  expect(await readFile(file, "utf8")).toBe(catalog);
});

test("a translator finds the language that he is to translate from", async () => {
  const source = async () =>
    TranslationCatalog.decode(await readFile(file, "utf8"))!.sourceLanguage;
  await edit(german({ title: "Titel", subtitle: "Unten" }));
  state().setBaseLocale("de");
  await state().flush();
  // The base language of the document is the source language of the catalog, and an undo has to
  // take that along.
  expect(await source()).toBe("de");
  await undo();
  expect(await source()).toBe("en");
});

test("a catalog that is made for a translator takes no words back", async () => {
  const hello = DocumentEncoder.projectJson(german({ title: "Hallo" }));
  await openProject((await createProject(root, "App", hello)).id);
  // The catalog gets "Hallo" from the document itself. When the user then writes "Moin", that
  // isn't a quarrel with a translator, so there is no notice.
  await provideTranslationCatalog(root, id);
  state().updateTranslationText("title", "de", "Moin");
  await state().flush();
  expect([shown(), await written(), notices()]).toEqual([{ title: "Moin" }, { title: "Moin" }, []]);
});

test("a document from another computer gives way to the user's edits only", async () => {
  await edit(german({ title: "Hallo" }));
  state().beginTextEdit(ROW, "subtitle");
  state().updateTextDraft("Typed and saved");
  // Saves with the draft still open, so the file that is about to be replaced includes typed
  // words.
  await state().save();
  const theirs = DocumentEncoder.projectJson(german({ title: "Servus", subtitle: "Unten" }));
  await writeFile(projectDataPath(root, id), theirs);
  await translate({ title: "Servus", subtitle: "Unten" });
  const saved = () => readFile(projectDataPath(root, id), "utf8");
  const catalog = await readFile(file, "utf8");
  await open.focus();
  state().setActiveLocale("de");
  // Switching the language and folding a row are no edits of the user's that could justify writing
  // over the other document. Both files stay as they came.
  state().toggleRowCollapsed(ROW);
  expect(await state().flush()).toBe(true);
  expect([await saved(), await readFile(file, "utf8"), notices()]).toEqual([theirs, catalog, []]);

  // A new name is an edit, so now the page's document is written and the other one is put aside
  // under a name of its own.
  state().renameRow(ROW, "Hero");
  await state().flush();
  expect(await saved()).toContain("Hero");
  expect(notices()).toContainEqual(expect.stringMatching(/project\.other version /));
});

test("what is new in the catalog comes beside a document from another computer, too", async () => {
  await edit(german({ title: "Hallo" }));
  state().setActiveLocale("de");
  state().beginTextEdit(ROW, "title");
  await translate({ title: "Servus" });
  await open.focus();
  // This document has no translations, but the catalog still has "Servus", which must come
  // through.
  await writeFile(projectDataPath(root, id), DocumentEncoder.projectJson(documentIn()));
  state().commitTextEdit();
  await state().flush();
  expect(shown()).toEqual({ title: "Servus" });

  // The beginning of a merge conflict instead of JSON, which makes the catalog unreadable.
  await writeFile(file, "<<<<<<< mine");
  await open.focus();
  state().setActiveLocale("en");
  await state().flush();
  expect(state().catalogProblem).toMatch(/can't be read/);
});

test("a catalog comes with a project's languages, or when a translator asks for it", async () => {
  const exists = (): Promise<boolean> =>
    stat(file).then(
      () => true,
      () => false,
    );
  const project = await createProject(root, "App", DocumentEncoder.projectJson(documentIn()));
  await openProject(project.id);
  state().renameRow(ROW, "Hero");
  await state().flush();
  // A save alone makes no catalog for a project without further languages.
  expect(await exists()).toBe(false);
  expect(await provideTranslationCatalog(root, id)).toBe(file);
  expect(await written("en")).toEqual({ title: "title", subtitle: "subtitle" });
  // The words are written before the project has German, and adding the language then takes them
  // in.
  await translate({ title: "Titel" });
  await edit(german({}));
  expect([shown(), await written()]).toEqual([{ title: "Titel" }, { title: "Titel" }]);
});

test("a copy that was read earlier takes nothing back in a duplicate either", async () => {
  await edit(german({ title: "Hallo" }));
  const copy = await readFile(file, "utf8");
  await edit(german({ title: "Guten Tag" }));
  // The old copy lies beside a newer document when the project is duplicated. The duplicate must
  // start with the newer word in both files.
  await writeFile(file, copy);
  await openProject((await duplicateProject(root, id, "Duplicate")).id);
  expect([shown(), await written()]).toEqual([{ title: "Guten Tag" }, { title: "Guten Tag" }]);
});

test("work that is kept as a new project wins over the translations that were saved before", async () => {
  await edit(german({ title: "Hallo" }));
  const work = DocumentEncoder.projectJson(german({ title: "Guten Tag" }));
  // The work has "Guten Tag" while the project it comes from still has "Hallo" in its catalog; the
  // newer work has to win.
  const kept: Project = await keepProject(root, id, "Kept", work, []);
  await openProject(kept.id);
  state().renameRow(ROW, "Hero");
  await state().flush();
  expect([shown(), await written()]).toEqual([{ title: "Guten Tag" }, { title: "Guten Tag" }]);
  expect(notices()).toEqual([]);
});

test("who works on two computers is told nothing of himself", async () => {
  await edit(german({ title: "Hallo" }));
  const here = root;
  const elsewhere = await temporaryFolder();
  await cp(root, elsewhere, { recursive: true });
  // From here the helpers work in the second folder, as on another computer with a full copy.
  root = elsewhere;
  await restart();
  await edit(german({ title: "Guten Tag" }));
  // Document and catalog come back together, as a synchronized folder would bring them. The
  // earlier "Hallo" was the user's own, so there is nothing to tell.
  await cp(projectDirectory(elsewhere, id), projectDirectory(here, id), { recursive: true });
  root = here;
  await restart();
  expect(shown()).toEqual({ title: "Guten Tag" });
  expect(notices()).toEqual([]);
});

const CATALOGS = path.join(import.meta.dirname, "fixtures/stringCatalogs");

test.each(readdirSync(CATALOGS))("nothing of %s is lost in saves", async (name) => {
  const brought = await readFile(path.join(CATALOGS, name), "utf8");
  // The saved file may have more than what was brought, but whatever was brought must still be
  // there with the same values.
  const expectAll = async (): Promise<void> =>
    expect(JSON.parse(await readFile(file, "utf8"))).toMatchObject(JSON.parse(brought));
  await writeFile(file, brought);
  await open.focus();
  // Taken before the deletions, so the second half can remove the language from the whole
  // document.
  const loaded = state().document;
  await expectAll();

  // A text is deleted, and an undo brings it back.
  await edit({ ...loaded, rows: [] });
  const { strings } = TranslationCatalog.decode(await readFile(file, "utf8"))!;
  // Shows that the text really left the file; without this, the undo would prove nothing.
  expect(Object.keys(strings)).not.toContain("title");
  await undo();
  await expectAll();

  // So it does with a language.
  await edit(LocaleEditing.remove(loaded, "de"));
  await undo();
  await expectAll();
});

test.each([
  ["plural forms", "de", async () => copyFile(path.join(CATALOGS, "plurals.xcstrings"), file)],
  ["a language by another code", "de_DE", () => translate({ title: "Titel" }, "de_DE")],
])("the page hears of %s, which stay", async (_, code, write) => {
  await edit(german({ title: "Titel" }));
  await write();
  const brought = JSON.parse(await readFile(file, "utf8")) as object;
  await open.focus();
  // The page can't use such an entry but lists it by key and language.
  expect(state().unreadableTranslations).toMatchObject([{ key: "title", code }]);
  // Causes a save, which must leave the entry in the file as it was brought.
  state().renameRow(ROW, "Hero");
  await state().flush();
  expect(JSON.parse(await readFile(file, "utf8"))).toMatchObject({
    strings: { title: { localizations: localizationIn(brought, code) } },
  });
});

/**
 * Picks out one language of the title, so the comparison doesn't depend on what a save does to the
 * others.
 */
function localizationIn(catalog: object, code: string): object {
  const localizations = TranslationCatalog.localizations(catalog as TranslationCatalog, "title");
  return { [code]: localizations[code] };
}

test("a save tells at once of the document and the translations that other programs wrote", async () => {
  await edit(german({ title: "Titel" }));
  await translate({ title: "Überschrift" });
  await writeFile(projectDataPath(root, id), DocumentEncoder.projectJson(documentIn()));
  // Nothing was looked at in between, so this one save meets both foreign files. The notice about
  // the document comes before the one about the translation.
  await edit(german({ title: "Mein Titel" }));
  expect(notices()).toEqual([
    expect.stringMatching(/project\.other version /),
    expect.stringMatching(/: Überschrift \(de\)$/),
  ]);
});

test("nobody waits for a catalog that doesn't come to rest, and it is never overwritten", async () => {
  await edit(german({ title: "Titel" }));
  const { saveProject } = host;
  let writes = 0;
  const restless: typeof saveProject = async (...values) => {
    // Changes the catalog just before each save, so what the page read is out of date every time.
    // `writes` makes each version differ from the last.
    await translate({ subtitle: `Unten ${writes++}` });
    return saveProject(...values);
  };
  Object.assign(host, { saveProject: restless });
  await edit(german({ title: "Mein Titel" }));
  // The page gave up without touching the catalog: the old title is still there, beside the
  // subtitle that was written last.
  expect(await written()).toEqual({ title: "Titel", subtitle: `Unten ${writes - 1}` });
  Object.assign(host, { saveProject });
  // With the original function back, the waiting title can be written.
  await open.focus();
  expect(await written()).toEqual({ title: "Mein Titel", subtitle: `Unten ${writes - 1}` });
});

test("a save waits for a program that is writing the catalog right now", async () => {
  await edit(german({ title: "Titel" }));
  await translate({ title: "Überschrift" });
  const whole = await readFile(file, "utf8");
  // The first 50 characters aren't complete JSON, like a file that another program has only begun
  // to write.
  await writeFile(file, whole.slice(0, 50));
  // No time passes for the save, which looks at the clock after each try.
  const clock = vi.spyOn(performance, "now").mockReturnValue(0);
  onTestFinished(() => clock.mockRestore());
  const saved = edit(german({ title: "Titel", subtitle: "Unten" }));
  // More than one look at the clock means that at least one try has failed before the whole file
  // comes back. With the clock at 0, the save can't run out of time meanwhile.
  await expect.poll(() => clock.mock.calls.length).toBeGreaterThan(1);
  await writeFile(file, whole);
  await saved;
  expect(await written()).toEqual({ title: "Überschrift", subtitle: "Unten" });
});

test("a catalog that can't be read is told until it is whole again", async () => {
  await edit(german({ title: "Titel" }));
  const whole = await readFile(file, "utf8");
  await writeFile(file, "<<<<<<< mine");
  await restart();
  await open.focus();
  expect(state().catalogProblem).toMatch(/can't be read, perhaps because two versions/);
  await writeFile(file, whole);
  await open.focus();
  // The problem disappears by itself once the file can be read, and no notice is left behind.
  expect([state().catalogProblem, notices()]).toEqual([undefined, []]);
});

test("a catalog that can't be read stays until new words need its place", async () => {
  await edit(german({ title: "Titel" }));
  const conflict = "<<<<<<< mine";
  await writeFile(file, conflict);
  // This edit changes no text, so the catalog has nothing to take in and stays unreadable as it
  // is.
  state().updateRow(ROW, "Borders", (row) => ({ ...row, showBorders: true }));
  await state().flush();
  expect(await readFile(file, "utf8")).toBe(conflict);

  await edit(german({ title: "Mein Titel" }));
  expect(await written()).toEqual({ title: "Mein Titel" });
  const told = notices().join();
  // Takes the new file name out of the notice, to check that the unreadable text was moved there
  // unchanged.
  const [, aside] = /“(translations\.unreadable .*?\.xcstrings)”/.exec(told)!;
  expect(await readFile(path.join(projectDirectory(root, id), aside!), "utf8")).toBe(conflict);
  expect(notices()).toHaveLength(1);
});

test("a save waits for a program that keeps the catalog to itself", async ({ skip }) => {
  // Permissions don't stop root from reading, and on Windows this mode doesn't block reading
  // either, so the test would show nothing there.
  skip(isRoot || process.platform === "win32", "no file can be kept from this user");
  await translate({ title: "Titel" });
  await chmod(file, 0);
  const saved = edit(german({ subtitle: "Unten" }));
  // Long enough for the save to meet the closed file, after which the permissions come back and it
  // can finish.
  await setTimeout(400);
  await chmod(file, 0o644);
  await saved;
  expect(await written()).toEqual({ title: "Titel", subtitle: "Unten" });
  expect(notices()).toEqual([]);
});

test("what a program writes while it holds the catalog is read before the page's words go there", async ({
  skip,
}) => {
  skip(!canMount, "a file can't be held as a lock does here");
  await edit(german({ title: "Hallo" }));
  // A file mounted on itself can still be written in place, but another file can't be renamed onto
  // it; Linux answers that with EBUSY.
  const release = await mount("--bind", file, file);
  const saved = edit(german({ title: "Hallo", subtitle: "Unten" }));
  await setTimeout(150);
  // Writes in place, so it succeeds during the hold. The save must read "Servus" before it puts
  // the page's own words there.
  await translate({ title: "Servus" });
  await release();
  await saved;
  await open.focus();
  const both = { title: "Servus", subtitle: "Unten" };
  expect([shown(), await written()]).toEqual([both, both]);
});

test("while a program holds the catalog, words are kept once, and nobody is told of his own", async ({
  skip,
}) => {
  skip(!canMount, "a file can't be held as a lock does here");
  vi.spyOn(console, "error").mockImplementation(() => {});
  await edit(german({ title: "Hallo" }));
  const release = await mount("--bind", file, file);
  for (const title of ["Moin", "Servus"]) {
    // Each save fails, and the second meets whatever the first left behind.
    await edit(german({ title }));
    expect(state().saveError).toMatch("EBUSY");
  }
  await release();
  await restart();
  await edit(german({ title: "Guten Tag" }));
  // "Moin" and "Servus" were the user's own words from the failed saves, so the restart mustn't
  // present them as somebody else's.
  expect([await written(), notices()]).toEqual([{ title: "Guten Tag" }, []]);

  await translate({ title: "Tach" });
  // The page takes in "Tach" before the file is held again, so the word replaces the user's "Guten
  // Tag".
  await open.look();
  await mount("--bind", file, file);
  for (const subtitle of ["Unten", "Drunten"]) {
    await edit(german({ title: "Tach", subtitle }));
    expect(state().saveError).toMatch("EBUSY");
  }
  const files = await readdir(projectDirectory(root, id));
  // Two failed saves tried to keep the same words, and there must still be just one file of them.
  expect(files.filter((name) => name.includes("other words"))).toHaveLength(1);
});
