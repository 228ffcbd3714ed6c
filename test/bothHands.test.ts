/**
 * A user in the editor and a translator beside it, who writes the catalog whole and may have read it
 * long before. Whatever they do, each of their words is shown, or in the file, or named to the user,
 * until somebody who saw it replaces it. Who works alone hears of nothing.
 */
import { readdir, readFile, writeFile } from "node:fs/promises";
import path from "node:path";
import { expect, test, vi } from "vitest";
import { deepEqual } from "#domain/core/deepEqual.ts";
import { DocumentEncoder } from "#domain/document/DocumentEncoder.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import { TranslationCatalog } from "#domain/localization/translations/TranslationCatalog.ts";
import { projectDirectory, translationCatalogPath } from "#host/library/dataFolder.ts";
import { readDocument } from "#host/library/documentFile.ts";
import { createProject } from "#host/library/projects.ts";
import type { OutsideChanges } from "#shared/services/projectServices.ts";
import { takeIn } from "#page/features/editor/outsideChanges.ts";
import type { EditorStore } from "#page/features/editor/store/EditorStore.ts";
import { makeDocument, makeLocaleState, makeRow, makeShape } from "./documents.ts";
import { openDocument, ROW } from "./editor/openStore.ts";
import { temporaryFolder } from "./temporaryFolder.ts";

const STEPS = 40;
const TEXTS = ["title", "subtitle"];
const LANGUAGES = ["en", "de", "fr"];

test.each(Array.from({ length: 18 }, (_, index) => index + 1))(
  "no word is lost: %i",
  async (seed) => {
    const isAlone = seed % 3 === 0;
    const below = randomNumbers(seed);
    const anyOf = <Item>(items: readonly Item[]): Item => items[below(items.length)]!;
    const root = await temporaryFolder();
    const shapes = TEXTS.map((id) => makeShape({ id, type: "text", text: id }));
    const first = makeDocument([makeRow({ id: ROW, shapes })], makeLocaleState(["en", "de"]));
    const { id } = await createProject(root, "App", DocumentEncoder.projectJson(first));
    const folder = projectDirectory(root, id);
    const file = translationCatalogPath(root, id);

    /** The words that somebody counts on, and how they came about, for who reads a failure. */
    const words = new Set<string>();
    const story: string[] = [];
    const wereShown = new Set<string>();
    const newWord = (hand: string): string => {
      const word = `${hand}${story.length}`;
      words.add(word);
      return word;
    };

    let store!: EditorStore;
    const heard: OutsideChanges[] = [];
    let library = await startLibrary();
    async function open(): Promise<void> {
      if (below(2) === 0) library = await startLibrary();
      const outside = await library.takeTranslations(root, id);
      const opened = openDocument(await readDocument(path.join(folder, "project.json")));
      ({ store } = opened);
      opened.host.saveProject = async (text) => hear(await library.saveProject(root, id, text));
      hear(outside);
    }
    function hear(outside: OutsideChanges): void {
      heard.push(outside);
      takeIn(store, outside);
    }
    const languages = () => ProjectData.resolvedLocaleState(store.getState().document).locales;
    const translations = () =>
      languages()
        .slice(1)
        .map(({ code }) => code);
    const shown = (): string => {
      const { document } = store.getState();
      const state = ProjectData.resolvedLocaleState(document);
      return TranslationCatalog.json(TranslationCatalog.build(document.rows, state));
    };

    /** What the user takes away on purpose is gone. An undo takes back only what he did himself. */
    function act(name: string, action: () => void, isUndo = false): void {
      const before = shown();
      const had = new Set(translations());
      action();
      story.push(name);
      const hasLess = translations().length < had.size;
      for (const word of words) {
        const isMine = !isUndo || hasLess || word.startsWith("user");
        if (isMine && has(before, word) && !has(shown(), word)) words.delete(word);
      }
    }

    const user: readonly (() => void)[] = [
      () => {
        const [text, code] = [anyOf(TEXTS), anyOf(translations())];
        const word = newWord("user");
        const { updateTranslationText } = store.getState();
        if (code)
          act(`types ${word} (${text}, ${code})`, () => updateTranslationText(text, code, word));
        else words.delete(word);
      },
      () => {
        const [text, code] = [anyOf(TEXTS), anyOf(translations())];
        if (code)
          act(`resets ${text}, ${code}`, () => store.getState().resetTranslationText(text, code));
      },
      () => {
        const [text, words] = [anyOf(TEXTS), anyOf(isAlone ? ["", "Hello"] : ["Hello"])];
        const { updateBaseText } = store.getState();
        act(`writes “${words}” as ${text}`, () => updateBaseText(ROW, text, words));
      },
      () => act("undoes", store.getState().undo, true),
      () => act("redoes", store.getState().redo),
      () => {
        const code = anyOf(translations());
        if (code) act(`removes ${code}`, () => store.getState().removeLocale(code));
      },
      () => {
        const code = LANGUAGES.find(
          (language) => !languages().some((locale) => locale.code === language),
        );
        if (code) act(`adds ${code}`, () => store.getState().addLocale({ code, label: code }));
      },
      () => {
        const code = anyOf(translations());
        if (code) act(`makes ${code} the base`, () => store.getState().setBaseLocale(code));
      },
    ];

    const readings: string[] = [];
    async function translate(): Promise<void> {
      const lying = await readFile(file, "utf8");
      const copy = anyOf([lying, ...readings.slice(-4)]);
      const catalog = TranslationCatalog.decode(copy)!;
      const code = anyOf(LANGUAGES.filter((language) => language !== catalog.sourceLanguage));
      const key = anyOf(TEXTS);
      const word = newWord("translator");
      const entry = catalog.strings[key]!;
      const had = TranslationCatalog.translation(catalog, key, code);
      const localizations = {
        ...TranslationCatalog.localizations(catalog, key),
        [code]: TranslationCatalog.unit(word),
      };
      const strings = { ...catalog.strings, [key]: { ...entry, localizations } };
      const written = TranslationCatalog.json({ ...catalog, strings });
      await writeFile(file, written);
      story.push(
        `translator writes ${word} (${key}, ${code}) over ${had} ${copy === lying ? "" : "into an old copy"}`,
      );
      // He has read the one, and replaces his own where the copy has words that were never shown.
      if (had) words.delete(had);
      const present = TranslationCatalog.decode(shown())!;
      for (const text of TEXTS) {
        for (const language of LANGUAGES) {
          const own = TranslationCatalog.translation(present, text, language);
          const now = TranslationCatalog.translation({ ...catalog, strings }, text, language);
          if (own?.startsWith("translator") && now && !wereShown.has(now)) words.delete(own);
        }
      }
      // Nobody else has seen what only lay in the file.
      for (const other of words) {
        if (has(lying, other) && !has(written, other) && !has(shown(), other)) words.delete(other);
      }
    }

    await open();
    await store.getState().flush();
    act("begins", () => store.getState().updateTranslationText("title", "de", newWord("user")));
    await store.getState().flush();
    for (let step = 0; step < STEPS; step++) {
      const hand = below(10);
      if (hand < 5 || (isAlone && hand < 9)) anyOf(user)();
      else if (hand < 7) readings.push(await readFile(file, "utf8"));
      else if (hand < 9) await translate();
      else await open();
      await store.getState().flush();
      if (below(2) === 0) {
        const outside = await library.takeTranslations(root, id);
        // The user goes on meanwhile.
        if (below(2) === 0) anyOf(user)();
        hear(outside);
      }
      await store.getState().flush();
      if (isAlone) {
        expect(
          heard.filter((outside) => !deepEqual(outside, {})),
          story.join("\n"),
        ).toEqual([]);
        continue;
      }

      const told = heard.map(({ notice }) => notice).join("\n");
      const names = (await readdir(folder)).filter(
        (name) => name === path.basename(file) || told.includes(`“${name}”`),
      );
      const files = await Promise.all(
        names.map((name) => readFile(path.join(folder, name), "utf8")),
      );
      for (const word of words) if (has(shown(), word)) wereShown.add(word);
      const lost = [...words].filter((word) => !has([shown(), ...files].join("\n"), word));
      expect(lost, story.join("\n")).toEqual([]);
    }
  },
);

/** Starts as a new run of the application does, which remembers nothing. */
async function startLibrary() {
  vi.resetModules();
  const { saveProject } = await import("#host/library/saveProject.ts");
  const { takeTranslations } = await import("#host/library/translations/translationCatalogs.ts");
  return { saveProject, takeTranslations };
}

const has = (text: string, word: string): boolean => text.includes(`"${word}"`);

function randomNumbers(seed: number): (below: number) => number {
  let state = seed * 7919;
  return (below) => {
    state = (state * 48271) % 2147483647;
    return state % below;
  };
}
