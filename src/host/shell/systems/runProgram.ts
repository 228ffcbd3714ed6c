import { spawn, type SpawnOptions } from "node:child_process";
import type { SystemChoice } from "./System.ts";

export interface ProgramResult {
  /** Undefined when there is no such program. */
  readonly exitCode: number | undefined;
  readonly output: string;
}

/** Runs a program without a shell between: its arguments arrive as they are. */
export async function runProgram(
  program: string,
  programArguments: readonly string[],
  environment: NodeJS.ProcessEnv = {},
): Promise<ProgramResult> {
  const child = spawn(program, programArguments, {
    stdio: ["ignore", "pipe", "ignore"],
    env: { ...process.env, ...environment },
  });
  let output = "";
  child.stdout.setEncoding("utf8").on("data", (text: string) => {
    output += text;
  });
  return await new Promise((resolve) => {
    child.once("error", () => {
      resolve({ exitCode: undefined, output });
    });
    child.once("close", (exitCode) => {
      resolve({ exitCode: exitCode ?? -1, output });
    });
  });
}

/** The answer of a program that shows a dialog: a path on each line, or exit code 1 for none. */
export function choiceOf({ exitCode, output }: ProgramResult): SystemChoice {
  if (exitCode === 0) return output.split(/\r?\n/).filter((path) => path !== "");
  return exitCode === 1 ? [] : "none";
}

/** Starts a program that goes on by itself. Fails when there is none of that name. */
export async function startProgram(
  program: string,
  programArguments: readonly string[],
  options: Pick<SpawnOptions, "windowsVerbatimArguments"> = {},
): Promise<void> {
  const child = spawn(program, programArguments, { ...options, stdio: "ignore", detached: true });
  await new Promise<void>((resolve, reject) => {
    child.once("spawn", resolve);
    child.once("error", reject);
  });
  child.unref();
}

/** Long enough for a program to find out that nothing can show what it should. */
const OPENING_MS = 3000;

/** Starts a program that hands the target over to another one. Fails when that didn't work. */
export async function openWith(program: string, target: string): Promise<void> {
  const child = spawn(program, [target], { stdio: "ignore", detached: true });
  let timer: NodeJS.Timeout | undefined;
  await new Promise<void>((resolve, reject) => {
    // Some stay for as long as what they opened.
    timer = setTimeout(resolve, OPENING_MS);
    child.once("error", reject);
    child.once("exit", (code) => {
      if (code) reject(new Error(`"${program}" couldn't open "${target}" (code ${code})`));
      else resolve();
    });
  }).finally(() => {
    clearTimeout(timer);
  });
  child.unref();
}
