import { homedir } from "node:os";
import path from "node:path";
import { choiceOf, runProgram, startProgram } from "./runProgram.ts";
import type { System, SystemChoice } from "./System.ts";

export const windows: System = {
  settingsFolder: process.env["APPDATA"] || path.join(homedir(), "AppData", "Roaming"),
  // Nothing on Windows asks for it.
  machineId: async () => "",
  preferredLanguages: async () => [
    ...(await displayLanguages()),
    // The language of the region's formats.
    new Intl.DateTimeFormat().resolvedOptions().locale,
  ],
  openAddress: async (url) => {
    await startProgram("rundll32.exe", ["url.dll,FileProtocolHandler", url]);
  },
  openFolder: async (folder) => {
    await explore(`"${folder}"`);
  },
  showFile: async (file) => {
    await explore(`/select,"${file}"`);
  },
  notify: async () => false,
  // The browser shows the system's own dialog for files.
  chooseFiles: async () => "none",
  chooseFolder: async ({ title }, folder) =>
    await choose(
      "FolderBrowserDialog",
      "$dialog.Description = $env:DIALOG_TITLE; $dialog.SelectedPath = $env:DIALOG_FOLDER",
      "SelectedPath",
      { DIALOG_TITLE: title, DIALOG_FOLDER: folder },
    ),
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
  explained: (failure) => failure,
};

/** Where the registry has the languages of the display: the user's choice, then the system's own. */
const DISPLAY_LANGUAGES = [
  ["HKCU\\Control Panel\\Desktop", "PreferredUILanguages"],
  ["HKCU\\Control Panel\\Desktop\\MuiCached", "MachinePreferredUILanguages"],
] as const;

async function displayLanguages(): Promise<readonly string[]> {
  const answers = await Promise.all(
    DISPLAY_LANGUAGES.map(([key, value]) => runProgram("reg.exe", ["query", key, "/v", value])),
  );
  return answers.flatMap(
    ({ output }) => /REG_MULTI_SZ\s+(\S+)/.exec(output)?.[1]?.split("\\0") ?? [],
  );
}

/** The file manager reads commas itself, and quotes around the path only. No file's name has any. */
async function explore(target: string): Promise<void> {
  await startProgram("explorer.exe", [target], { windowsVerbatimArguments: true });
}

/** Texts go through the environment: what stands in them is never read as part of the script. */
async function choose(
  type: string,
  settings: string,
  answer: string,
  texts: NodeJS.ProcessEnv,
): Promise<SystemChoice> {
  // Where a company allows no such scripts, the first line that fails ends this one with code 1. The
  // program's console is hidden, and Windows hides the first window that it shows, too: not the dialog.
  const script = `
    $ErrorActionPreference = 'Stop'
    Add-Type -AssemblyName System.Windows.Forms
    [Console]::OutputEncoding = [System.Text.Encoding]::UTF8
    $owner = New-Object System.Windows.Forms.Form -Property @{ TopMost = $true; Opacity = 0 }
    $owner.Show()
    $dialog = New-Object System.Windows.Forms.${type}
    ${settings}
    if ($dialog.ShowDialog($owner) -eq 'OK') { [Console]::Out.Write($dialog.${answer}) }`;
  const programArguments = ["-NoProfile", "-STA", "-Command", script];
  return choiceOf(await runProgram("powershell.exe", programArguments, texts));
}
