import type { Size } from "#domain/core/geometry.ts";
import { LocaleCodeMatcher } from "#domain/localization/codes/LocaleCodeMatcher.ts";
import {
  LocaleFolderImportPlanner,
  type LocaleFolderListing,
} from "#domain/localization/LocaleFolderImportPlanner.ts";
import { imagePixelSize, isDecodableImage } from "#page/lib/imageFiles.ts";
import type { Folder, FolderFile, FolderItem } from "./FolderItem.ts";

/** The pictures of a folder by their paths in it, and which of them belong to which language. */
export interface LocaleFolderContents {
  readonly listing: LocaleFolderListing;
  readonly files: ReadonlyMap<string, File>;
  /** Pictures that can't be measured are missing here. */
  readonly sizes: ReadonlyMap<string, Size>;
}

/** Some pictures must be decoded before their size is known. */
const PROBES_AT_ONCE = 8;

/** Only what an import can use is read: other folders may be large. */
export async function readLocaleFolder(
  folder: Folder,
  projectCodes: readonly string[],
): Promise<LocaleFolderContents> {
  const { localeCodeInFileName, canImportFolder } = LocaleFolderImportPlanner;
  const top = await visibleChildren(folder);
  const named = top.filter(
    (item) => isFile(item) && localeCodeInFileName(item.name, projectCodes) !== undefined,
  );
  const languages = top
    .filter(isFolder)
    .filter(({ name }) => LocaleCodeMatcher.looksLikeLocaleCode(name));
  // A folder that can't be imported is still listed, so that the user hears of it.
  const [atTop, ...inFolders] = await Promise.all([
    pictures(named),
    ...languages.map(async (language) =>
      canImportFolder(language.name, projectCodes) ? picturesIn(language) : [],
    ),
  ]);
  const files = new Map([...atTop, ...inFolders.flat()]);
  return {
    listing: {
      files: paths(atTop),
      folders: languages.map(({ name }, index) => ({ name, files: paths(inFolders[index] ?? []) })),
    },
    files,
    sizes: await measured(files),
  };
}

type Picture = readonly [path: string, file: File];

async function picturesIn(folder: Folder): Promise<Picture[]> {
  return await pictures(await visibleChildren(folder));
}

/** A folder's own come before those of its folders. */
async function pictures(items: readonly FolderItem[]): Promise<Picture[]> {
  const [own, deeper] = await Promise.all([
    Promise.all(
      items.filter(isFile).map(async ({ path, file }): Promise<Picture> => [path, await file()]),
    ),
    Promise.all(items.filter(isFolder).map(picturesIn)),
  ]);
  return [...own.filter(([, file]) => isDecodableImage(file)), ...deeper.flat()];
}

async function visibleChildren(folder: Folder): Promise<FolderItem[]> {
  return (await folder.children()).filter(({ name }) => !name.startsWith("."));
}

async function measured(files: ReadonlyMap<string, File>): Promise<Map<string, Size>> {
  const sizes = new Map<string, Size>();
  const queue = files.entries();
  const probe = async () => {
    for (const [path, file] of queue) {
      const size = await imagePixelSize(file);
      if (size) sizes.set(path, size);
    }
  };
  await Promise.all(Array.from({ length: PROBES_AT_ONCE }, probe));
  return sizes;
}

function isFile(item: FolderItem): item is FolderFile {
  return item.kind === "file";
}

function isFolder(item: FolderItem): item is Folder {
  return item.kind === "folder";
}

function paths(found: readonly Picture[]): string[] {
  return found.map(([path]) => path);
}
