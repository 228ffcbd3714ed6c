import { readPlainFile } from "./readPlainFile.ts";

/** Reads what `readPlainFile` does, as text. */
export async function readPlainText(path: string): Promise<string> {
  return (await readPlainFile(path)).toString();
}
