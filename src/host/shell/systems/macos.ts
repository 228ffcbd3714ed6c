/*
 * Serves macOS through its command-line tools. Folder and save dialogs are snippets of JavaScript
 * that `choose` wraps into one script for `osascript`, whose output `choiceOf` turns into paths.
 * Choosing files and notifying are declined with fixed answers, so these start no program.
 */
import { homedir } from "node:os";
import path from "node:path";
import { WordedError } from "#domain/core/WordedError.ts";
import { wording } from "#domain/core/Wording.ts";
import { hasCode } from "#host/files/hasCode.ts";
import { choiceOf, openWith, runProgram, startProgram } from "./runProgram.ts";
import type { System, SystemChoice } from "./System.ts";

export const macos: System = {
  settingsFolder: path.join(homedir(), "Library", "Application Support"),
  // The identifier is cut out of the text that ioreg prints; if the tool fails, the output is
  // empty and so is the result.
  machineId: async () => {
    const { output } = await runProgram("ioreg", ["-rd1", "-c", "IOPlatformExpertDevice"]);
    return /"IOPlatformUUID" = "(.+)"/.exec(output)?.[1] ?? "";
  },
  preferredLanguages: async () => {
    const { output } = await runProgram("defaults", ["read", "-g", "AppleLanguages"]);
    // The list is printed in brackets, with quotes around some tags: `("de-AT", en)` gives "de-AT"
    // and "en". Without a match the result is an empty list.
    return output.match(/[\w-]+/g) ?? [];
  },
  openAddress: openTarget,
  openFolder: openTarget,
  showFile: async (file) => {
    await startProgram("open", ["-R", file]);
  },
  notify: async () => false,
  // The browser shows the system's own dialog for files.
  chooseFiles: async () => "none",
  chooseFolder: async ({ title }, folder) =>
    await choose(
      "app.chooseFolder({ withPrompt: text('DIALOG_TITLE'), defaultLocation: Path(text('DIALOG_FOLDER')) })",
      { DIALOG_TITLE: title, DIALOG_FOLDER: folder },
    ),
  // The `folder` argument isn't used: the dialog gets only a title and a proposed name.
  chooseSavePath: async ({ title, fileName }) =>
    await choose(
      "app.chooseFileName({ withPrompt: text('DIALOG_TITLE'), defaultName: text('DIALOG_FILE') })",
      { DIALOG_TITLE: title, DIALOG_FILE: fileName },
    ),
  explained: (failure) => {
    // The code for what the user hasn't allowed. What is another user's has EACCES.
    if (!hasCode(failure, "EPERM") || !("path" in failure)) return failure;
    return new WordedError(
      wording(
        "macOS doesn't let Zentarro use %@. You can allow it in System Settings > Privacy & Security.",
        String(failure.path),
      ),
    );
  },
};

async function openTarget(target: string): Promise<void> {
  await openWith("open", target);
}

/** What else fails isn't the user's answer. */
const CANCELLED = -128;

/** Texts go through the environment: what stands in them is never read as part of the script. */
async function choose(dialog: string, texts: NodeJS.ProcessEnv): Promise<SystemChoice> {
  // osascript prints the value of the last expression. That is the path, or an empty string after
  // a cancel, which `choiceOf` reads as no paths. Other errors are thrown on, so the program ends
  // with a failure code and the answer is "none". Only `dialog` is inserted as code, so callers
  // must pass fixed snippets and keep variable text in `texts`.
  const script = `
    ObjC.import("Foundation");
    const text = (name) => $.NSProcessInfo.processInfo.environment.objectForKey(name).js;
    const app = Application.currentApplication();
    app.includeStandardAdditions = true;
    app.activate();
    try {
      ${dialog}.toString();
    } catch (error) {
      if (error.errorNumber !== ${CANCELLED}) throw error;
      "";
    }`;
  return choiceOf(await runProgram("osascript", ["-l", "JavaScript", "-e", script], texts));
}
