import { stat } from "node:fs/promises";
import { homedir, tmpdir } from "node:os";
import path from "node:path";
import { makeOwnFolder } from "./makeOwnFolder.ts";

/**
 * A folder for sockets and the like where no other user of this computer can write, so that nobody can
 * take their names. Every run finds the same one.
 */
export async function runtimeFolder(): Promise<string> {
  const uid = process.getuid?.();
  // The last is the user's own on macOS, and everybody's elsewhere.
  const given = [process.env["XDG_RUNTIME_DIR"], `/run/user/${uid}`, tmpdir()];
  for (const folder of given) if (folder && (await isOwn(folder, uid))) return folder;
  const folder = path.join(homedir(), ".cache", "zentarro");
  await makeOwnFolder(folder);
  if (await isOwn(folder, uid)) return folder;
  throw new Error(`Other users of this computer can write into "${folder}"`);
}

async function isOwn(folder: string, uid: number | undefined): Promise<boolean> {
  const facts = await stat(folder).catch(() => undefined);
  return facts !== undefined && facts.isDirectory() && facts.uid === uid && !(facts.mode & 0o022);
}
