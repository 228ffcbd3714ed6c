import { basename, join } from "node:path";
import { isJsonRecord, type JsonValue } from "#domain/core/json.ts";
import { folderEntries } from "../files/folderEntries.ts";
import { readJson } from "../files/readJson.ts";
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
  const others = names.filter((name) => /\.json$/i.test(name) && name !== saved);
  const [document, ...values] = await Promise.all(
    [saved, ...others].map((name) => readJson(join(folder, name))),
  );
  return [document!, ...values.filter(isDocument)];
}

/** The project keeps other facts in files of this kind, too. */
function isDocument(value: JsonValue): boolean {
  return isJsonRecord(value) && Array.isArray(value["r"]);
}
