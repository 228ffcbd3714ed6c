import { spawn } from "node:child_process";
import { once } from "node:events";
import { mkdir } from "node:fs/promises";
import { onTestFinished } from "vitest";

export const isRoot = process.getuid?.() === 0;

/** Mounts as the command of that name does, for the rest of the test. Only root can. */
export async function mount(...options: string[]): Promise<void> {
  await run("mount", ...options);
  onTestFinished(() => run("umount", options.at(-1)!));
}

/** Makes the folder a disk of so many kilobytes. */
export async function mountSmallDisk(folder: string, kilobytes: number): Promise<void> {
  await mkdir(folder, { recursive: true });
  await mount("-t", "tmpfs", "-o", `size=${kilobytes}k`, "tmpfs", folder);
}

async function run(command: string, ...values: string[]): Promise<void> {
  const [code] = await once(spawn(command, values, { stdio: "inherit" }), "exit");
  if (code !== 0) throw new Error(`${command} ended with ${code}`);
}
