import { stat } from "node:fs/promises";
import { basename, join } from "node:path";
import { isJsonRecord, type JsonValue } from "#domain/core/json.ts";
import { folderEntries } from "../files/folderEntries.ts";
import { readJson } from "../files/readJson.ts";
import { unlessVanished } from "../files/unlessVanished.ts";
import { projectDataPath, projectDirectory } from "./dataFolder.ts";

/**
 * The saved document, and those of other programs that were kept beside it, by a save or by a sync
 * client: whoever goes back to one needs its pictures and fonts. As they are stored, since what newer
 * builds keep under keys of their own counts too. Fails where one can't be read.
 */
export async function storedVersions(root: string, projectId: string): Promise<JsonValue[]> {
  const folder = projectDirectory(root, projectId);
  const saved = basename(projectDataPath(root, projectId));
  const names = (await folderEntries(folder)).map(({ name }) => name);
  // macOS leaves hidden files of such names on network drives, which hold no document.
  const others = names.filter((name) => /^[^.].*\.json$/i.test(name) && name !== saved);
  const [document, ...versions] = await Promise.all([
    readJson(join(folder, saved)),
    ...others.map((name) => otherVersion(join(folder, name))),
  ]);
  return [document, ...versions.filter((version) => version !== undefined)];
}

/**
 * Undefined for a file that holds something else. One that can't be read, perhaps for now only, may be a
 * version if it is named after the document, as sync clients and people do: "project (1).json".
 */
async function otherVersion(path: string): Promise<JsonValue | undefined> {
  try {
    const facts = await unlessVanished(stat(path));
    if (facts && !(facts.isFile() && facts.size > 0)) return undefined;
    const value = await unlessVanished(readJson(path));
    return isDocument(value) ? value : undefined;
  } catch (error) {
    if (/project/i.test(basename(path))) throw error;
    return undefined;
  }
}

function isDocument(value: JsonValue | undefined): boolean {
  return isJsonRecord(value) && Array.isArray(value["r"]);
}
