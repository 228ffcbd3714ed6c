/** The font files among a project's resources. */
import { readdir } from "node:fs/promises";
import { basename, dirname, join, parse } from "node:path";
import { ResourceReferences } from "#domain/document/ResourceReferences.ts";
import { fontFileNames } from "#domain/fonts/fontFileFaces.ts";
import type { FontNames } from "#domain/fonts/FontNames.ts";
import { FontResources } from "#domain/fonts/FontResources.ts";
import { copyFileAtomic } from "../files/writeFileAtomic.ts";
import { readPlainFile } from "../files/readPlainFile.ts";
import { unlessVanished } from "../files/unlessVanished.ts";
import { isPlainFileName, projectResourcesDirectory } from "./dataFolder.ts";
import { writeFontOrder } from "./fontOrder.ts";
import { isNameList, isTextList, listProjectResources, plainFiles } from "./resources.ts";
import { noteOwnFile, removeUnlessNew } from "./newFiles.ts";
import { makeResourcesFolder } from "./projectFolder.ts";
import { storedVersions } from "./storedVersions.ts";
import { sharedFontsDirectory } from "./templates.ts";
import { serially } from "./writeChain.ts";

const FONT_FILE = /\.(ttf|otf|ttc)$/i;

/**
 * Takes the picked font files into the project, with the other files of their families that lie
 * beside them. Returns the names that the picked files have there.
 */
export async function importFontFiles(
  root: string,
  projectId: string,
  paths: readonly string[],
): Promise<string[]> {
  const picked: string[] = [];
  const familiesIn = new Map<string, Set<string>>();
  for (const path of paths) {
    const families = await familyNames(path);
    if (families.length === 0) continue;
    picked.push(path);
    const folder = dirname(path);
    familiesIn.set(folder, new Set([...(familiesIn.get(folder) ?? []), ...families]));
  }
  const siblings: string[] = [];
  for (const [folder, families] of familiesIn) {
    for (const name of await readdir(folder).catch(() => [])) {
      const path = join(folder, name);
      if ((await familyNames(path)).some((family) => families.has(family))) siblings.push(path);
    }
  }
  // Only now: a system's font folder takes seconds to read, and saves would wait.
  return serially(async () => {
    await copyFonts(root, projectId, siblings, "unasked");
    return await copyFonts(root, projectId, picked, "picked");
  });
}

/**
 * The names that the files have in the project. Those that were picked draw the faces that they have
 * from now on; one that came unasked draws only what no other file has.
 */
async function copyFonts(
  root: string,
  projectId: string,
  paths: readonly string[],
  reason: "picked" | "unasked",
): Promise<string[]> {
  await makeResourcesFolder(root, projectId);
  const present = (await listProjectResources(root, projectId)).filter(isFontFile);
  const names: string[] = [];
  for (const path of paths) {
    names.push(await copyFont(path, projectResourcesDirectory(root, projectId)));
  }
  const without = (some: readonly string[], others: readonly string[]) =>
    some.filter((name) => !others.includes(name));
  const order =
    reason === "picked"
      ? [...without(present, names), ...names]
      : [...without(names, present), ...present];
  await writeFontOrder(root, projectId, order);
  return names;
}

/**
 * The name of the font file in the folder. Other bytes are another font, whatever their file is called:
 * it gets a name of its own.
 */
async function copyFont(path: string, folder: string): Promise<string> {
  const { name, ext } = parse(path);
  const bytes = await readPlainFile(path);
  for (let count = 1; ; count++) {
    const fileName = count === 1 ? `${name}${ext}` : `${name} ${count}${ext}`;
    const target = join(folder, fileName);
    const present = await unlessVanished(readPlainFile(target));
    if (present?.equals(bytes)) return fileName;
    if (present) continue;
    await copyFileAtomic(path, target);
    noteOwnFile(target);
    return fileName;
  }
}

/** Deletes font files that were taken in and turned out to be of no use. */
export async function discardProjectFonts(
  root: string,
  projectId: string,
  fileNames: unknown,
): Promise<void> {
  if (!isNameList(fileNames)) throw new Error("Invalid font resource names");
  await serially(() => removeUnlessNew(root, projectId, fileNames.filter(isFontFile)));
}

/** Brings those of another project's font files that the names mean. Returns the files' names. */
export async function copyProjectFonts(
  root: string,
  projectId: string,
  sourceProjectId: string,
  fontNames: unknown,
): Promise<string[]> {
  if (!isTextList(fontNames)) throw new Error("Invalid font names");
  const source = projectResourcesDirectory(root, sourceProjectId);
  const names = await listProjectResources(root, sourceProjectId);
  const files = await Promise.all(
    names
      .filter(isFontFile)
      .map(async (name) => FontResources.file(name, await facesIn(join(source, name)))),
  );
  const meant = FontResources.families(files, fontNames);
  const chosen = files.filter(({ families }) => [...families].some((name) => meant.has(name)));
  const paths = chosen.map(({ fileName }) => join(source, fileName));
  return serially(() => copyFonts(root, projectId, paths, "unasked"));
}

/** None for a file that isn't named as a font, or is none. */
async function familyNames(path: string): Promise<string[]> {
  const faces = isFontFile(basename(path)) ? await facesIn(path) : [];
  return faces.flatMap((face) => face.family ?? []);
}

/**
 * Deletes the candidates of which no family is named by a stored version of the document or the
 * retained font names, and returns their names. `reclaimShared` adds the fonts that came with a template.
 */
export async function pruneProjectFonts(
  root: string,
  templatesFolder: string,
  projectId: string,
  candidates: unknown,
  retained: unknown,
  reclaimShared: boolean,
): Promise<string[]> {
  if (!isNameList(candidates) || !isTextList(retained)) {
    throw new Error("Invalid font resource names");
  }
  const folder = projectResourcesDirectory(root, projectId);
  return serially(async () => {
    const present = await plainFiles(folder);
    const shared = reclaimShared ? sharedFontsDirectory(templatesFolder) : undefined;
    const copies = shared ? await copiesAmong(present, folder, shared) : [];
    const eligible = new Set([...candidates, ...copies]);
    const files = [];
    for (const name of present.filter((name) => eligible.has(name) && isFontFile(name))) {
      const file = FontResources.file(name, await facesIn(join(folder, name)));
      if (file.families.size > 0) files.push(file);
    }
    const saved = await storedVersions(root, projectId);
    const texts = ResourceReferences.strings(saved);
    const used = FontResources.families(files, new Set([...retained, ...texts]));
    const removed = files
      .filter(({ families }) => ![...families].some((family) => used.has(family)))
      .map((file) => file.fileName);
    return removeUnlessNew(root, projectId, removed);
  });
}

/** Those of the folder's files that are copied from the other one: users have fonts by the same names. */
async function copiesAmong(
  names: readonly string[],
  folder: string,
  from: string,
): Promise<string[]> {
  const originals = new Set(await readdir(from));
  const copies: string[] = [];
  for (const name of names.filter((each) => originals.has(each))) {
    const original = await readPlainFile(join(from, name));
    if (original.equals(await readPlainFile(join(folder, name)))) copies.push(name);
  }
  return copies;
}

function isFontFile(name: string): boolean {
  return FONT_FILE.test(name) && isPlainFileName(name);
}

/** None for a file that can't be read or is no font. */
async function facesIn(path: string): Promise<FontNames[]> {
  try {
    return fontFileNames(await readPlainFile(path));
  } catch {
    return [];
  }
}
