import { stat } from "node:fs/promises";

/** Another one after each write of the file; undefined without a file. */
export async function stampOf(path: string): Promise<string | undefined> {
  const facts = await stat(path).catch(() => undefined);
  return facts && [facts.ino, facts.size, facts.mtimeMs].join(" ");
}
