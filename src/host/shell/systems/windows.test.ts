/*
 * Tests the Windows system on other platforms too, by controlling which programs it finds. Each
 * test gets a fresh folder at the front of PATH, into which `forbid` puts programs that can't run
 * and `answer` puts shell scripts that play reg.exe and PowerShell. One test replaces `spawn`
 * itself instead, to see the options that programs are started with.
 */
import childProcess, { type SpawnOptions } from "node:child_process";
import { writeFile } from "node:fs/promises";
import { syncBuiltinESMExports } from "node:module";
import path from "node:path";
import { beforeEach, describe, expect, test, vi } from "vitest";
import { linkFolder } from "#test/linkFolder.ts";
import { temporaryFolder } from "#test/temporaryFolder.ts";
import { windows } from "./windows.ts";

const isWindows = process.platform === "win32";
/**
 * Computed just as the code under test does it, so the expectations hold in whatever locale the
 * tests run.
 */
const region = new Intl.DateTimeFormat().resolvedOptions().locale;
/** Programs are looked for here first. */
let folder: string;

// Vitest runs the returned function after each test, which restores PATH.
beforeEach(async () => {
  folder = await temporaryFolder();
  vi.stubEnv("PATH", `${folder}${path.delimiter}${process.env["PATH"]}`);
  return () => vi.unstubAllEnvs();
});

/** A program that the system refuses to run, which Node.js doesn't count among a program's failures. */
async function forbid(program: string): Promise<void> {
  const file = path.join(folder, program);
  // An empty file is no valid program on Windows; elsewhere a link to itself can't be resolved.
  await (isWindows ? writeFile(file, "") : linkFolder(file, file));
}

test("where reg.exe and PowerShell may not run, the region and the page's own dialog do", async () => {
  await forbid("reg.exe");
  await forbid("powershell.exe");
  // Both registry queries give empty output, so only the region's locale is left.
  expect(await windows.preferredLanguages()).toEqual([region]);
  expect(await windows.chooseFolder({ title: "Export", button: "" }, folder)).toBe("none");
});

test("no console shows, and no window that the user waits for is hidden", async () => {
  const { spawn } = childProcess;
  const isHidden: Record<string, boolean> = {};
  // Records the option and then throws, so that no real program starts.
  childProcess.spawn = (program: string, _?: unknown, options?: SpawnOptions): never => {
    isHidden[program] = options?.windowsHide === true;
    throw new Error("Not here");
  };
  // Named imports of built-in modules don't follow a changed property until this call, so
  // `runProgram.ts` would keep the real `spawn`. Restoring it needs the same call.
  syncBuiltinESMExports();
  // Opening a folder or an address rejects when the program can't start; `allSettled` lets the
  // test go on to the record.
  await Promise.allSettled([
    windows.preferredLanguages(),
    windows.chooseFolder({ title: "Export", button: "" }, folder),
    windows.openFolder(folder),
    windows.openAddress("https://elsewhere.example"),
  ]);
  childProcess.spawn = spawn;
  syncBuiltinESMExports();
  expect(isHidden).toEqual({
    "reg.exe": true,
    "powershell.exe": true,
    "explorer.exe": false,
    "rundll32.exe": false,
  });
});

// Windows takes no script for a program, and answers itself.
describe.skipIf(isWindows)("on Windows", () => {
  const answer = (program: string, script: string): Promise<void> =>
    writeFile(path.join(folder, program), `#!/bin/sh\n${script}\n`, { mode: 0o755 });

  test("the display's languages come first, the user's choice before that of the system", async () => {
    // The code calls `reg.exe query <key> /v <value>`, so `$2` is the key and `$4` the value's
    // name. After both levels of escaping the script prints `de-AT\0fr` with a literal backslash
    // and zero, which is split into two tags.
    await answer(
      "reg.exe",
      `printf '\\r\\n%s\\r\\n' "$2"
      case $4 in
        PreferredUILanguages) printf '    %s    REG_MULTI_SZ    de-AT\\\\0fr\\r\\n\\r\\n' "$4" ;;
        MachinePreferredUILanguages) printf '    %s    REG_MULTI_SZ    ja-JP\\r\\n\\r\\n' "$4" ;;
      esac`,
    );
    expect(await windows.preferredLanguages()).toEqual(["de-AT", "fr", "ja-JP", region]);
  });

  test("a folder is chosen from the last one, unless scripts are restricted", async () => {
    const choose = () => windows.chooseFolder({ title: "Export", button: "" }, "C:\\Last ü");
    // The script builds its answer from DIALOG_FOLDER, so the expected path appears only if the
    // folder came through the environment.
    await answer("powershell.exe", 'printf "%s\\\\New" "$DIALOG_FOLDER"');
    expect(await choose()).toEqual(["C:\\Last ü\\New"]);
    // Success without output means cancelled, while a failure code means that there is no such
    // dialog.
    await answer("powershell.exe", "exit 0");
    expect(await choose(), "cancelled").toEqual([]);
    await answer("powershell.exe", "echo 'Cannot create type.' >&2; exit 1");
    expect(await choose(), "restricted").toBe("none");
  });
});
