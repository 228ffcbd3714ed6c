/*
 * Serves the Linux desktop by running command-line helpers and judging them by exit code and
 * output. The three dialogs share one path: each puts the same question in the arguments of zenity
 * and of kdialog, and `firstAnswer` tries them in that order until one gives an answer. Addresses
 * and folders go through `openTarget`, which is also what `showFile` falls back to.
 */
import { readFile } from "node:fs/promises";
import { homedir } from "node:os";
import path from "node:path";
import { pathToFileURL } from "node:url";
import type { FileFilter } from "../DesktopShell.ts";
import { choiceOf, openWith, runProgram } from "./runProgram.ts";
import type { System, SystemChoice } from "./System.ts";

export const linux: System = {
  settingsFolder: process.env["XDG_CONFIG_HOME"] || path.join(homedir(), ".config"),
  // The file ends with a line break, which is trimmed; an unreadable file gives the empty string
  // for "unknown".
  machineId: async () => (await readFile("/etc/machine-id", "utf8").catch(() => "")).trim(),
  preferredLanguages: async () => preferredLanguages(process.env),
  openAddress: openTarget,
  openFolder: openTarget,
  showFile,
  // The `--` ends the options, so a title that begins with a dash is still shown as text. If
  // notify-send is missing, the exit code is undefined and the result false.
  notify: async (title, body) => {
    const { exitCode } = await runProgram("notify-send", [
      "--app-name=Zentarro",
      "--",
      title,
      body,
    ]);
    return exitCode === 0;
  },
  // Both programs are told to put each path on a line of its own, because `choiceOf` splits the
  // output at line breaks. The slash at the end of zenity's `--filename` makes it open inside the
  // folder instead of selecting it in its parent.
  chooseFiles: async ({ title, filters, isMultiple }, folder) =>
    await firstAnswer({
      zenity: [
        "--file-selection",
        ...(isMultiple ? ["--multiple", "--separator=\n"] : []),
        `--title=${title}`,
        `--filename=${path.join(folder, "/")}`,
        ...zenityFilters(filters),
      ],
      kdialog: [
        "--title",
        title,
        ...(isMultiple ? ["--multiple", "--separate-output"] : []),
        "--getopenfilename",
        folder,
        kdialogFilters(filters),
      ],
    }),
  chooseFolder: async ({ title }, folder) =>
    await firstAnswer({
      zenity: [
        "--file-selection",
        "--directory",
        `--title=${title}`,
        `--filename=${path.join(folder, "/")}`,
      ],
      kdialog: ["--title", title, "--getexistingdirectory", folder],
    }),
  chooseSavePath: async ({ title, fileName, filters }, folder) => {
    const proposed = path.join(folder, fileName);
    return await firstAnswer({
      zenity: [
        "--file-selection",
        "--save",
        "--confirm-overwrite",
        `--title=${title}`,
        `--filename=${proposed}`,
        ...zenityFilters(filters),
      ],
      kdialog: ["--title", title, "--getsavefilename", proposed, kdialogFilters(filters)],
    });
  },
  explained: (failure) => failure,
};

/** Locales are named like "de_AT.UTF-8"; "C" is that of no language. */
function preferredLanguages(environment: NodeJS.ProcessEnv): readonly string[] {
  const { LANGUAGE, LC_ALL, LC_MESSAGES, LANG } = environment;
  // With LANGUAGE "de:en" and LANG "de_AT.UTF-8" this gives "de", "en", "de-AT". Unset variables
  // become empty names, which the filter drops; duplicates stay.
  return [...(LANGUAGE ?? "").split(":"), LC_ALL, LC_MESSAGES, LANG]
    .map((name) => (name ?? "").replace(/[.@].*$/, "").replaceAll("_", "-"))
    .filter((name) => name !== "" && name !== "C" && name !== "POSIX");
}

async function openTarget(target: string): Promise<void> {
  await openWith("xdg-open", target);
}

async function showFile(file: string): Promise<void> {
  // `--print-reply` makes dbus-send wait for the file manager, so that a refusal or a missing
  // service shows in the exit code.
  const { exitCode } = await runProgram("dbus-send", [
    "--session",
    "--print-reply",
    "--dest=org.freedesktop.FileManager1",
    "/org/freedesktop/FileManager1",
    "org.freedesktop.FileManager1.ShowItems",
    `array:string:${pathToFileURL(file).href}`,
    "string:",
  ]);
  if (exitCode !== 0) await openTarget(path.dirname(file));
}

function zenityFilters(filters: readonly FileFilter[]): readonly string[] {
  return filters.map((filter) => `--file-filter=${filter.name} | ${patterns(filter)}`);
}

function kdialogFilters(filters: readonly FileFilter[]): string {
  return filters.map((filter) => `${filter.name} (${patterns(filter)})`).join("\n");
}

/** The dialogs tell "ARIAL.TTF" from "Arial.ttf". */
function patterns(filter: FileFilter): string {
  // "ttf" becomes "*.ttf *.TTF"; "*" stays alone, as it matches every name already.
  return filter.extensions
    .flatMap((extension) =>
      extension === "*" ? "*" : [`*.${extension}`, `*.${extension.toUpperCase()}`],
    )
    .join(" ");
}

/** Asks with the first of the programs that is there. */
async function firstAnswer(
  programs: Readonly<Record<string, readonly string[]>>,
): Promise<SystemChoice> {
  for (const [program, programArguments] of Object.entries(programs)) {
    const result = await runProgram(program, programArguments);
    // With this code, both say that the user cancelled.
    if (result.exitCode === 1) return [];
    // A program that is missing has no exit code, so `choiceOf` says "none" and the loop goes on
    // to the next.
    const choice = choiceOf(result);
    if (choice !== "none") return choice;
  }
  return "none";
}
