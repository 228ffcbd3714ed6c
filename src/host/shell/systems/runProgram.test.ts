/*
 * Checks that `spawnNode` turns to the `node` on PATH when `process.execPath` names no file.
 */
import { once } from "node:events";
import { expect, test } from "vitest";
import { spawnNode } from "./runProgram.ts";

test("programs still run once an update has taken the running Node.js away", async () => {
  const { execPath } = process;
  process.execPath = `${execPath} (removed)`;
  try {
    const program = await spawnNode(["--eval", "process.exitCode = 42"], {});
    expect(await once(program, "exit")).toEqual([42, null]);
  } finally {
    // The path belongs to the whole process, so it is restored even when the test fails.
    process.execPath = execPath;
  }
});
