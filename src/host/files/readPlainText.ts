import { readPlainFile } from "./readPlainFile.ts";

/** The same as text. */
export async function readPlainText(path: string): Promise<string> {
  return (await readPlainFile(path)).toString();
}
