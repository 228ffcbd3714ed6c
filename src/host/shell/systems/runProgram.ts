import { type ChildProcess, spawn, type SpawnOptions } from "node:child_process";
import { once } from "node:events";
import { setTimeout as sleep } from "node:timers/promises";
import type { SystemChoice } from "./System.ts";

/**
 * Starts a program without a shell between: its arguments arrive as they are. Fails where it can't be
 * run at all, be it missing or forbidden: Node.js itself throws at some reasons, and tells of others.
 */
export async function spawnProgram(
  program: string,
  programArguments: readonly string[],
  options: SpawnOptions,
): Promise<ChildProcess> {
  const child = spawn(program, programArguments, options);
  await once(child, "spawn");
  return child;
}

/**
 * The same with the Node.js that runs. An update may have taken that one away since, as Homebrew's do:
 * then with the one that is found by its name.
 */
export async function spawnNode(
  programArguments: readonly string[],
  options: SpawnOptions,
): Promise<ChildProcess> {
  return await spawnProgram(process.execPath, programArguments, options).catch(() =>
    spawnProgram("node", programArguments, options),
  );
}

export interface ProgramResult {
  /** Undefined when the program can't be run, or was ended from outside. */
  readonly exitCode: number | undefined;
  readonly output: string;
}

/** Runs a program that has no window of its own to its end. */
export async function runProgram(
  program: string,
  programArguments: readonly string[],
  environment: NodeJS.ProcessEnv = {},
): Promise<ProgramResult> {
  const child = await spawnProgram(program, programArguments, {
    stdio: ["ignore", "pipe", "ignore"],
    env: { ...process.env, ...environment },
    // Else Windows gives it a console to show, unless this program has one.
    windowsHide: true,
  }).catch(() => undefined);
  let output = "";
  child?.stdout?.setEncoding("utf8").on("data", (text: string) => {
    output += text;
  });
  const [exitCode] = child ? await once(child, "close") : [];
  return { exitCode: exitCode ?? undefined, output };
}

/** The answer of a program that shows a dialog: a path on each line, none when the user cancelled. */
export function choiceOf({ exitCode, output }: ProgramResult): SystemChoice {
  return exitCode === 0 ? output.split(/\r?\n/).filter((path) => path !== "") : "none";
}

/** Starts a program that goes on by itself. Fails when it can't be run. */
export async function startProgram(
  program: string,
  programArguments: readonly string[],
  options: Pick<SpawnOptions, "windowsVerbatimArguments"> = {},
): Promise<void> {
  const onItsOwn = { ...options, stdio: "ignore", detached: true } as const;
  (await spawnProgram(program, programArguments, onItsOwn)).unref();
}

/** Long enough for a program to find out that nothing can show what it should. */
const OPENING_MS = 3000;

/** Starts a program that hands the target over to another one. Fails when that didn't work. */
export async function openWith(program: string, target: string): Promise<void> {
  const child = await spawnProgram(program, [target], { stdio: "ignore", detached: true });
  // Some stay for as long as what they opened.
  const [code] = await Promise.race([once(child, "exit"), sleep(OPENING_MS, [0], { ref: false })]);
  child.unref();
  if (code) throw new Error(`"${program}" couldn't open "${target}" (code ${code})`);
}
