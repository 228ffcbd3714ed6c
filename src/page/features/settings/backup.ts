import { createStore } from "zustand/vanilla";
import { failureText } from "#domain/core/failureText.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { holdingWindow, stillRunning } from "#page/lib/unfinishedWork.ts";

interface Backup {
  readonly isRunning: boolean;
  /** How the last one went, until it is told. */
  readonly result?: BackupResult | undefined;
}

export interface BackupResult {
  /** False where the user named no file. */
  readonly isSaved: boolean;
  readonly failure?: string;
}

/** A backup goes on when its settings are left. */
export const backup = createStore<Backup>(() => ({ isRunning: false }));

export async function createBackup(saveOpenProject: () => Promise<boolean>): Promise<void> {
  backup.setState({ isRunning: true, result: undefined });
  const result = await saveBackup(saveOpenProject).then(
    (isSaved) => ({ isSaved }),
    (error: unknown) => ({ isSaved: false, failure: failureText(error) }),
  );
  backup.setState({ isRunning: false, result });
}

async function saveBackup(saveOpenProject: () => Promise<boolean>): Promise<boolean> {
  if (!(await saveOpenProject())) throw new Error("The open project couldn't be saved.");
  return holdingWindow(stillRunning(t("Creating Backup…")), () => host.createBackup());
}
