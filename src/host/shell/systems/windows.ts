import { homedir } from "node:os";
import path from "node:path";
import { choiceOf, runProgram, startProgram } from "./runProgram.ts";
import type { System, SystemChoice } from "./System.ts";

export const windows: System = {
  settingsFolder: process.env["APPDATA"] || path.join(homedir(), "AppData", "Roaming"),
  preferredLanguages: async () => [new Intl.DateTimeFormat().resolvedOptions().locale],
  open: async (target) => {
    await startProgram("rundll32.exe", ["url.dll,FileProtocolHandler", target]);
  },
  showFile: async (file) => {
    // It reads commas itself, and quotes around the path only. No file's name has any.
    await startProgram("explorer.exe", [`/select,"${file}"`], { windowsVerbatimArguments: true });
  },
  notify: async () => false,
  // The browser shows the system's own dialog for files.
  chooseFiles: async () => "none",
  chooseFolder: async ({ title }) =>
    await choose("FolderBrowserDialog", "$dialog.Description = $env:DIALOG_TITLE", "SelectedPath", {
      DIALOG_TITLE: title,
    }),
  chooseSavePath: async ({ title, fileName, filters }) =>
    await choose(
      "SaveFileDialog",
      "$dialog.Title = $env:DIALOG_TITLE; $dialog.FileName = $env:DIALOG_FILE; " +
        "$dialog.Filter = $env:DIALOG_FILTER",
      "FileName",
      {
        DIALOG_TITLE: title,
        DIALOG_FILE: fileName,
        DIALOG_FILTER: filters
          .flatMap(({ name, extensions }) => [
            name,
            extensions.map((extension) => `*.${extension}`).join(";"),
          ])
          .join("|"),
      },
    ),
};

/** Texts go through the environment: what stands in them is never read as part of the script. */
async function choose(
  type: string,
  settings: string,
  answer: string,
  texts: NodeJS.ProcessEnv,
): Promise<SystemChoice> {
  const script = `
    Add-Type -AssemblyName System.Windows.Forms
    [Console]::OutputEncoding = [System.Text.Encoding]::UTF8
    $owner = New-Object System.Windows.Forms.Form -Property @{ TopMost = $true }
    $dialog = New-Object System.Windows.Forms.${type}
    ${settings}
    if ($dialog.ShowDialog($owner) -ne 'OK') { exit 1 }
    [Console]::Out.Write($dialog.${answer})`;
  const programArguments = ["-NoProfile", "-STA", "-Command", script];
  return choiceOf(await runProgram("powershell.exe", programArguments, texts));
}
