/** The text of "project.json", which sync clients and other programs may replace at any time. */
import { createHash } from "node:crypto";
import { basename } from "node:path";
import { asideName } from "../files/asideName.ts";
import { readPlainFile } from "../files/readPlainFile.ts";
import { stampOf } from "../files/stampOf.ts";
import { unlessVanished } from "../files/unlessVanished.ts";
import { copyFileAtomic, writeFileAtomic } from "../files/writeFileAtomic.ts";
import { projectDataPath } from "./dataFolder.ts";

interface Version {
  readonly digest: string;
  /** Another one after each write: then the text need not be read again. */
  readonly stamp: string | undefined;
}

/** What this run read or wrote last, by path. */
const known = new Map<string, Version>();

export async function readProjectText(root: string, projectId: string): Promise<string> {
  const path = projectDataPath(root, projectId);
  // Before the text: one that is replaced meanwhile is compared again.
  const stamp = await stampOf(path);
  const text = await readPlainFile(path);
  known.set(path, { digest: digestOf(text), stamp });
  return text.toString();
}

/**
 * Stores the text. What another program wrote since it was last read or written stays beside it,
 * under the name returned.
 */
export async function replaceProjectText(
  root: string,
  projectId: string,
  text: string,
): Promise<string | undefined> {
  const path = projectDataPath(root, projectId);
  const aside = (await isChanged(path)) ? asideName(path, "other version") : undefined;
  if (aside) await copyFileAtomic(path, aside);
  await writeFileAtomic(path, text);
  known.set(path, { digest: digestOf(text), stamp: await stampOf(path) });
  return aside && basename(aside);
}

async function isChanged(path: string): Promise<boolean> {
  const version = known.get(path);
  if (!version || version.stamp === (await stampOf(path))) return false;
  const text = await unlessVanished(readPlainFile(path));
  return text !== undefined && digestOf(text) !== version.digest;
}

function digestOf(text: string | Buffer): string {
  return createHash("sha256").update(text).digest("hex");
}
