/** The text of "project.json", which sync clients and other programs may replace at any time. */
import { createHash } from "node:crypto";
import { basename } from "node:path";
import { asideName } from "../files/asideName.ts";
import { readPlainFile } from "../files/readPlainFile.ts";
import { rewriteFile } from "../files/rewriteFile.ts";
import { stampOf } from "../files/stampOf.ts";
import { unlessVanished } from "../files/unlessVanished.ts";
import { writeFileAtomic } from "../files/writeFileAtomic.ts";
import { projectDataPath } from "./dataFolder.ts";

interface Version {
  readonly digest: string;
  /** Another one after each write: then the text need not be read again. */
  readonly stamp: string | undefined;
  /** Where the versions of others lie that no save has told of yet. */
  readonly kept: readonly string[];
}

/** What this run read or wrote last, by path. */
const known = new Map<string, Version>();

export async function readProjectText(root: string, projectId: string): Promise<string> {
  const path = projectDataPath(root, projectId);
  // Before the text: one that is replaced meanwhile is compared again.
  const stamp = await stampOf(path);
  const text = await readPlainFile(path);
  known.set(path, { digest: digestOf(text), stamp, kept: [] });
  return text.toString();
}

/**
 * Stores the text. What others wrote since it was last read or written, also during this very write,
 * stays beside it, under the names returned.
 */
export async function replaceProjectText(
  root: string,
  projectId: string,
  text: string,
): Promise<readonly string[]> {
  const path = projectDataPath(root, projectId);
  await rewriteFile(path, async () => {
    await keepOtherVersion(path);
    return text;
  });
  const kept = known.get(path)?.kept ?? [];
  known.set(path, { digest: digestOf(text), stamp: await stampOf(path), kept: [] });
  return kept;
}

/** Whether another program has replaced the text since it was last read or written here. */
export async function isProjectReplaced(root: string, projectId: string): Promise<boolean> {
  return (await otherVersion(projectDataPath(root, projectId))) !== undefined;
}

async function keepOtherVersion(path: string): Promise<void> {
  const other = await otherVersion(path);
  if (!other) return;
  const { text, ...version } = other;
  const aside = asideName(path, "other version");
  await writeFileAtomic(aside, text);
  known.set(path, { ...version, kept: [...version.kept, basename(aside)] });
}

async function otherVersion(
  path: string,
): Promise<(Version & { readonly text: Buffer }) | undefined> {
  const version = known.get(path);
  const stamp = await stampOf(path);
  if (!version || version.stamp === stamp) return undefined;
  const text = await unlessVanished(readPlainFile(path));
  if (!text) return undefined;
  const digest = digestOf(text);
  return digest === version.digest ? undefined : { ...version, digest, stamp, text };
}

function digestOf(text: string | Buffer): string {
  return createHash("sha256").update(text).digest("hex");
}
