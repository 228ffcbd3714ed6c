/**
 * A user in the editor and translators beside it, who write the catalog whole and may have read it long
 * before. The same short words come again and again. Whatever they do: the user's words are shown or kept,
 * a translator who works alone on a text sees his own, and nobody is told of a change that nobody made.
 */
import { readFile, writeFile } from "node:fs/promises";
import path from "node:path";
import { beforeEach, expect, test, vi } from "vitest";
import { DocumentEncoder } from "#domain/document/DocumentEncoder.ts";
import { cellOf, PageTranslations } from "#domain/localization/translations/PageTranslations.ts";
import { TranslationCatalog } from "#domain/localization/translations/TranslationCatalog.ts";
import { projectDirectory, translationCatalogPath } from "#host/library/dataFolder.ts";
import { createProject } from "#host/library/projects.ts";
import { provideTranslationCatalog } from "#host/library/translations/translationCatalogs.ts";
import { createRandom } from "./createRandom.ts";
import { makeDocument, makeLocaleState, makeRow, makeShape } from "./documents.ts";
import { openOnDisk } from "./editor/openOnDisk.ts";
import { ROW } from "./editor/openStore.ts";
import { temporaryFolder } from "./temporaryFolder.ts";

/** More of them once: `DAYS=2000 npx vitest run --project node test/bothHands.test.ts`. */
const DAYS = Number(process.env["DAYS"] ?? 24);
const STEPS = 24;
const TEXTS = ["title", "subtitle"];
const LANGUAGES = ["en", "de", "fr"];

// Nothing is saved behind a step's back.
beforeEach(() => {
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
  return () => void vi.useRealTimers();
});

test.each(Array.from({ length: DAYS }, (_, index) => index + 1))("day %i", async (seed) => {
  const random = createRandom(seed * 7919);
  for (let index = 0; index < 5; index++) random();
  const below = (count: number): number => Math.floor(random() * count);
  const anyOf = <Item>(items: readonly Item[]): Item => items[below(items.length)]!;
  const root = await temporaryFolder();
  const shapes = TEXTS.map((id) => makeShape({ id, type: "text", text: id }));
  const first = makeDocument([makeRow({ id: ROW, shapes })], makeLocaleState(LANGUAGES));
  const { id } = await createProject(root, "App", DocumentEncoder.projectJson(first));
  const file = translationCatalogPath(root, id);
  await provideTranslationCatalog(root, id);

  let open = await openOnDisk(root, id);
  const state = () => open.store.getState();
  const story: string[] = [];
  /** The cells in which the user's own words stand. */
  const own = new Set<string>();
  let typed: { readonly cell: string; readonly leave: () => void } | undefined;
  let isNews = false;
  let isTold = false;

  function shown(): ReadonlyMap<string, string> {
    const { catalog, languages } = PageTranslations.of(state().document);
    const cells = Object.keys(catalog.strings).flatMap((key) =>
      languages.map((code) => {
        const words = TranslationCatalog.translation(catalog, key, code) ?? "";
        return [cellOf(key, code), words] as const;
      }),
    );
    return new Map(cells);
  }

  const baseCode = () => PageTranslations.of(state().document).catalog.sourceLanguage;

  function hearSaves(): void {
    const { saveProject } = host;
    const heard: typeof saveProject = async (...values) => {
      const answer = await saveProject(...values);
      isTold ||= answer.replaced !== undefined;
      return answer;
    };
    Object.assign(host, { saveProject: heard });
  }

  function act(name: string, action: () => void): void {
    action();
    story.push(name);
  }

  /** What has changed since page and file met, the user has done. */
  function noteOwn(): void {
    const [present, isRebased] = [shown(), baseCode() !== metBase];
    for (const [cell, words] of present) {
      // Another base language leaves the old one's words where there were none.
      const baseText = present.get(cellOf(cell.split("/")[0]!, metBase));
      const isOwn = words.startsWith("word") && !(isRebased && words === baseText);
      if (words !== met.get(cell)) own[isOwn ? "add" : "delete"](cell);
    }
  }

  /** Page and file meet: what makes way in the page is kept. */
  async function meet(name: string, run: () => Promise<void>): Promise<void> {
    noteOwn();
    const before = shown();
    story.push(name);
    isTold = false;
    await run();
    await state().flush();
    const kept = await readFile(
      path.join(projectDirectory(root, id), "translations.other words.txt"),
      "utf8",
    ).catch(() => "");
    for (const [cell, words] of shown()) {
      const was = before.get(cell) ?? "";
      if (words === was) continue;
      const isKept = kept.includes(`\t${cell.replace(/.*\//, "")}\t"${was}"\n`);
      const isLost = was !== "" && own.delete(cell) && !isKept;
      expect(isLost, `the user's “${was}” is gone from ${cell}: ${story.join("; ")}`).toBe(false);
    }
    expect(isTold && !isNews, `told of nothing: ${story.join("; ")}`).toBe(false);
    met = shown();
    metBase = baseCode();
    // What is written for a language that the project lacks, or for an open text, is news later on.
    const hasAll = LANGUAGES.every((code) => met.has(cellOf("title", code)));
    if (!typed && hasAll) isNews = false;
  }

  const copies = Array.from({ length: 2 }, () => "");
  const read = (): Promise<string> => readFile(file, "utf8");
  async function translate(): Promise<void> {
    const who = below(2);
    const isFresh = copies[who] === "" || below(2) === 0;
    const catalog = TranslationCatalog.decode(isFresh ? await read() : copies[who]!)!;
    const code = anyOf(LANGUAGES.filter((language) => language !== catalog.sourceLanguage));
    const [key, words] = [anyOf(TEXTS), `word ${below(6)}`];
    const localizations = {
      ...TranslationCatalog.localizations(catalog, key),
      [code]: TranslationCatalog.unit(words),
    };
    const entry = { ...catalog.strings[key], localizations };
    copies[who] = TranslationCatalog.json({
      ...catalog,
      strings: { ...catalog.strings, [key]: entry },
    });
    await writeFile(file, copies[who]);
    isNews = true;
    const cell = cellOf(key, code);
    noteOwn();
    const isFree = /^word|^$/.test(shown().get(cell) ?? "none") && !own.has(cell);
    // Words that lie there already are no news, though the user may just have reset them.
    const isNew = TranslationCatalog.translation(catalog, key, code) !== words;
    const isAlone = isFresh && isNew && isFree && typed?.cell !== cell;
    const writer = `translator ${who} writes “${words}” into ${cell}`;
    await meet(`${writer}${isFresh ? "" : " of an old copy"}`, open.focus);
    if (isAlone) expect(shown().get(cell), story.join("; ")).toBe(words);
  }

  const user: readonly (() => void)[] = [
    ...Array.from({ length: 4 }, () => () => {
      const [text, code, words] = [anyOf(TEXTS), anyOf(LANGUAGES), `word ${below(6)}`];
      const { updateTranslationText } = state();
      act(`types “${words}” into ${text}/${code}`, () => updateTranslationText(text, code, words));
    }),
    () => {
      const [text, code] = [anyOf(TEXTS), anyOf(LANGUAGES)];
      act(`resets ${text}/${code}`, () => state().resetTranslationText(text, code));
    },
    () => act("undoes", state().undo),
    () => act("redoes", state().redo),
    () => {
      const code = anyOf(LANGUAGES);
      if (shown().has(cellOf("title", code))) {
        act(`removes ${code}`, () => state().removeLocale(code));
      } else act(`adds ${code}`, () => state().addLocale({ code, label: code }));
    },
    () => {
      const code = anyOf(LANGUAGES);
      act(`makes ${code} the base`, () => state().setBaseLocale(code));
    },
    () => {
      const cell = cellOf(anyOf(TEXTS), anyOf(LANGUAGES));
      typed?.leave();
      typed = typed ? undefined : { cell, leave: state().typeInField(cell) };
      story.push(typed ? `opens ${cell}` : "leaves the field");
    },
  ];

  let met = shown();
  let metBase = baseCode();
  hearSaves();
  for (let step = 0; step < STEPS; step++) {
    const hand = below(12);
    if (hand < 4) anyOf(user)();
    else if (hand < 6) await meet("saves", async () => {});
    else if (hand < 7) await meet("comes back", open.focus);
    else if (hand < 8) copies[below(2)] = await read();
    else if (hand < 11) await translate();
    else {
      typed?.leave();
      typed = undefined;
      await meet("opens the project again", async () => {
        await state().flush();
        open.leave();
        open = await openOnDisk(root, id);
        hearSaves();
      });
    }
  }
});
