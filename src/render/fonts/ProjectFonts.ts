import type { CustomFont } from "#domain/fonts/CustomFont.ts";
import { CustomFontRegistry } from "#domain/fonts/CustomFontRegistry.ts";
import type { FontResourceFile } from "#domain/fonts/FontResources.ts";
import { BOX_LETTERS } from "../text/fontBox.ts";
import { KEY_TEN } from "../text/lacksLetters.ts";
import { fontFamilies } from "./fontFamilyList.ts";
import { fontSet } from "./fontSet.ts";
import { ProjectFontFile } from "./ProjectFontFile.ts";

/** Which of a project's resources are fonts. */
const FONT_FILE = /\.(?:ttf|otf|ttc|woff2?)$/i;

/**
 * The fonts that a project brings, registered under every name by which a document may ask for
 * them. The page draws with them only while they are active.
 */
export interface ProjectFonts {
  /** Registers the project's font files; later calls wait for the same work. */
  loadFonts(): Promise<void>;
  /** Registers the font files that have come since. */
  reloadFonts(): Promise<void>;
  /** Registers the instances of variable fonts that go by these names. */
  loadInstances(names: Iterable<string>): Promise<void>;
  /** Loads what a font shorthand needs to set these characters. */
  loadFont(font: string, text: string): Promise<unknown>;
  activate(): void;
  deactivate(): void;
  /** Lets the page draw with the fonts until the work has ended, also once they are deactivated. */
  keepActive<Result>(work: () => Promise<Result>): Promise<Result>;
  /** Whether the page draws with the fonts. */
  areActive(): boolean;

  /** The same object until the project's faces change. */
  fontRegistry(): CustomFontRegistry;
  /** Calls the listener after each change, until the answer is called. */
  subscribeFontRegistry(listener: () => void): () => void;
  /** Every face of one file, also one whose name the registry gives to another file. */
  facesOf(fileName: string): readonly CustomFont[];

  /** The font files found so far, as they were listed. */
  fontFiles(): readonly string[];
  /**
   * The files with which a text may be drawn that names one of these fonts, or none, with their
   * addresses. While these are the same, so are the letters.
   */
  filesFor(fontNames: Iterable<string>): ReadonlyMap<string, string>;
  /** The names by which documents refer to the files, as far as these could be read. */
  fontRecords(): readonly FontResourceFile[];
  /** Whether every font file of the project was found and read. */
  knowsAllFonts(): boolean;
  /** Takes deleted files out of the page and the registry. */
  forgetFonts(fileNames: readonly string[]): void;
}

/**
 * @param addressOf where a font file is served
 * @param listResources the project's files: of fonts with the same face, the last one draws it
 */
export function createProjectFonts(
  addressOf: (fileName: string) => string,
  listResources: () => Promise<readonly string[]>,
): ProjectFonts {
  const files = new Map<string, ProjectFontFile>();
  const fontLoads = new Map<string, Promise<unknown>>();
  const listeners = new Set<() => void>();
  let registry = CustomFontRegistry.make([]);
  let listing: Promise<void> | undefined;
  let isListed = false;
  let isActive = true;
  /** Work that goes on drawing with the fonts. */
  let keepers = 0;

  function loadFonts(): Promise<void> {
    return (listing ??= listFonts());
  }

  function reloadFonts(): Promise<void> {
    return (listing = listing ? listing.then(listFonts) : listFonts());
  }

  async function listFonts(): Promise<void> {
    isListed = false;
    let names: readonly string[];
    try {
      names = await listResources();
    } catch (error) {
      console.warn("Project fonts could not be listed", error);
      return;
    }
    isListed = true;
    await Promise.all(
      names.filter((name) => FONT_FILE.test(name) && !files.has(name)).map(registerFont),
    );
    putInOrder(names);
    replaceRegistry();
  }

  function areActive(): boolean {
    return isActive || keepers > 0;
  }

  /** Files are read in any order; of faces that go by one name, that of the last one listed counts. */
  function putInOrder(names: readonly string[]): void {
    for (const name of names) {
      const file = files.get(name);
      if (!file) continue;
      files.delete(name);
      files.set(name, file);
      if (!areActive()) continue;
      for (const face of file.faces) {
        fontSet.delete(face);
        fontSet.add(face);
      }
    }
  }

  async function registerFont(fileName: string): Promise<void> {
    const file = new ProjectFontFile(fileName, (face) => {
      if (areActive() && files.get(fileName) === file) fontSet.add(face);
    });
    files.set(fileName, file);
    await file.register(addressOf(fileName));
  }

  async function loadInstances(names: Iterable<string>): Promise<void> {
    await loadFonts();
    const lastFirst = [...files.values()].toReversed();
    await Promise.all(
      Array.from(names, async (name) => {
        await lastFirst.find((file) => file.names.includes(name))?.registerInstance(name);
      }),
    );
  }

  function loadFont(font: string, text: string): Promise<unknown> {
    const characters = [...new Set(text + BOX_LETTERS + KEY_TEN)].toSorted().join("");
    const key = `${font}\0${characters}`;
    let load = fontLoads.get(key);
    if (!load) {
      // A text whose font doesn't load is drawn in the next one of its family list.
      load = fontSet.load(font, characters).catch(() => []);
      fontLoads.set(key, load);
    }
    return load;
  }

  function activate(): void {
    isActive = true;
    for (const file of files.values()) file.faces.forEach((face) => fontSet.add(face));
  }

  function deactivate(): void {
    isActive = false;
    if (keepers > 0) return;
    for (const file of files.values()) file.faces.forEach((face) => fontSet.delete(face));
  }

  async function keepActive<Result>(work: () => Promise<Result>): Promise<Result> {
    keepers += 1;
    try {
      return await work();
    } finally {
      keepers -= 1;
      if (!isActive) deactivate();
    }
  }

  function replaceRegistry(): void {
    registry = CustomFontRegistry.make([...files.values()].flatMap((file) => file.customFonts));
    for (const listener of listeners) listener();
  }

  function filesFor(fontNames: Iterable<string>): Map<string, string> {
    const families = new Set([undefined, ...fontNames].flatMap(fontFamilies).map(lowerCase));
    const meant = [...files].filter(([, file]) =>
      file.names.some((name) => families.has(lowerCase(name))),
    );
    return new Map(meant.map(([fileName, { address }]) => [fileName, address]));
  }

  function forgetFonts(fileNames: readonly string[]): void {
    for (const fileName of fileNames) {
      files.get(fileName)?.faces.forEach((face) => fontSet.delete(face));
      files.delete(fileName);
    }
    fontLoads.clear();
    replaceRegistry();
  }

  return {
    loadFonts,
    reloadFonts,
    loadInstances,
    loadFont,
    activate,
    deactivate,
    keepActive,
    areActive,
    fontRegistry: () => registry,
    subscribeFontRegistry(listener) {
      listeners.add(listener);
      return () => listeners.delete(listener);
    },
    facesOf: (fileName) => files.get(fileName)?.customFonts ?? [],
    fontFiles: () => [...files.keys()],
    filesFor,
    fontRecords: () => [...files.values()].flatMap((file) => file.record ?? []),
    knowsAllFonts: () => isListed && [...files.values()].every((file) => file.record),
    forgetFonts,
  };
}

/** Browsers find a family whatever the case of its letters. */
function lowerCase(name: string): string {
  return name.toLowerCase();
}
