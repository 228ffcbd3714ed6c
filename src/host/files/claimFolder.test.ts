/*
 * Has child processes and the test's own process claim the same 200 folders, since what a killed
 * run leaves behind needs a process that really dies. One run takes them all and is killed, then
 * three more compete for them.
 */
import { type ChildProcess, spawn } from "node:child_process";
import { once } from "node:events";
import path from "node:path";
import { expect, onTestFinished, test } from "vitest";
import { isWine } from "#test/isWine.ts";
import { temporaryFolder } from "#test/temporaryFolder.ts";
import { claimFolder } from "./claimFolder.ts";

const CLAIM_FOLDERS = path.resolve("test/fixtures/claimFolders.ts");

/** Another run of the application, and the folders that it got. */
async function run(startAt: number, folders: readonly string[]) {
  const values = ["--import", "tsx", CLAIM_FOLDERS, String(startAt), ...folders];
  const child: ChildProcess = spawn(process.execPath, values, {
    stdio: ["ignore", "pipe", "inherit"],
  });
  const kill = async (): Promise<void> => {
    // False once the child is gone, as after the kill within the test: waiting for its exit would
    // then never end.
    if (child.kill("SIGKILL")) await once(child, "exit");
  };
  onTestFinished(kill);
  const [text] = (await once(child.stdout!, "data")) as [Buffer];
  return { taken: JSON.parse(text.toString()) as string[], kill };
}

test("of starts at the same instant after a kill, one gets the folder", async ({ skip }) => {
  skip(isWine, "several starts can get a folder");
  const parent = await temporaryFolder();
  const folders = Array.from({ length: 200 }, (_, number) => path.join(parent, String(number)));
  const killed = await run(0, folders);
  expect(killed.taken).toEqual(folders);
  expect(await claimFolder(folders[0]!, () => undefined)).toBeUndefined();
  await killed.kill();

  const startAt = Date.now() + 1500;
  const runs = await Promise.all([1, 2, 3].map(() => run(startAt, folders)));
  // A folder that two runs got would make the list longer than 200, one that nobody got shorter.
  expect(runs.flatMap(({ taken }) => taken).toSorted()).toEqual(folders.toSorted());
});
