import { stampOf } from "./stampOf.ts";
import { replaceFileIf } from "./writeFileAtomic.ts";

/** After so many, the write no longer gives way to a program that writes all the time. */
const ATTEMPTS = 10;

/**
 * Replaces a file that other programs write too. `edited` reads it and gives its new text, and is
 * asked again when the file has changed meanwhile; undefined leaves the file alone.
 */
export async function rewriteFile(
  path: string,
  edited: () => Promise<string | undefined>,
): Promise<void> {
  for (let attempt = 1; ; attempt++) {
    const stamp = await stampOf(path);
    const text = await edited();
    if (text === undefined) return;
    const isUnchanged = async (): Promise<boolean> =>
      attempt === ATTEMPTS || (await stampOf(path)) === stamp;
    if (await replaceFileIf(path, text, isUnchanged)) return;
  }
}
