import { spawn, spawnSync } from "node:child_process";
import { once } from "node:events";
import { mkdtempSync, rmdirSync } from "node:fs";
import { mkdir } from "node:fs/promises";
import { tmpdir } from "node:os";
import path from "node:path";
import { onTestFinished } from "vitest";

export const isRoot = process.getuid?.() === 0;

/** Only root may mount, and even root not in every container. */
export const canMount = isRoot && tryToMount();

/** Mounts as the command of that name does, for the rest of the test, or until what it gives is called. */
export async function mount(...options: string[]): Promise<() => Promise<void>> {
  await run("mount", ...options);
  let isMounted = true;
  const unmount = async (): Promise<void> => {
    // What is being read just then is no hindrance to a lazy one.
    if (isMounted) await run("umount", "-l", options.at(-1)!);
    isMounted = false;
  };
  onTestFinished(unmount);
  return unmount;
}

/** Makes the folder a disk of so many kilobytes. */
export async function mountSmallDisk(folder: string, kilobytes: number): Promise<void> {
  await mkdir(folder, { recursive: true });
  await mount("-t", "tmpfs", "-o", `size=${kilobytes}k`, "tmpfs", folder);
}

function tryToMount(): boolean {
  const folder = mkdtempSync(path.join(tmpdir(), "zentarro-mount-"));
  const isMounted = spawnSync("mount", ["-t", "tmpfs", "tmpfs", folder]).status === 0;
  if (isMounted) spawnSync("umount", [folder]);
  rmdirSync(folder);
  return isMounted;
}

async function run(command: string, ...values: string[]): Promise<void> {
  const [code] = await once(spawn(command, values, { stdio: "inherit" }), "exit");
  if (code !== 0) throw new Error(`${command} ended with ${code}`);
}
