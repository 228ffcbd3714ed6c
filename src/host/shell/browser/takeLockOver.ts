import { mkdir, readFile, readlink, rm, symlink, writeFile } from "node:fs/promises";
import { hostname } from "node:os";
import path from "node:path";

/**
 * A browser that was cut off leaves its lock on the profile: a link to "host-process". When this machine
 * has another name since, the next one takes the lock for another machine's and refuses to start, so it
 * gets the new name: the browser then looks itself whether that process still lives. Machines may share
 * the folder: beside the profile stands which of them used it last.
 */
export async function takeLockOver(profileFolder: string, machineId: string): Promise<void> {
  const lock = path.join(profileFolder, "SingletonLock");
  const note = path.join(path.dirname(profileFolder), "machine");
  const lastMachine = await readFile(note, "utf8").catch(() => "");
  const holder = await readlink(lock).catch(() => undefined);
  const [, host, processId] = /^(.*)-(\d+)$/.exec(holder ?? "") ?? [];
  if (host !== undefined && host !== hostname()) {
    if (!machineId || machineId !== lastMachine) return;
    await rm(lock);
    await symlink(`${hostname()}-${processId}`, lock);
  } else if (machineId !== lastMachine) {
    // Nobody needs it before the machine has another name: no start fails for it, as on a full disk.
    await noteMachine(note, machineId).catch((error: unknown) => {
      console.warn("Which machine has used the browser's profile can't be noted", error);
    });
  }
}

async function noteMachine(note: string, machineId: string): Promise<void> {
  await mkdir(path.dirname(note), { recursive: true });
  await writeFile(note, machineId);
}
