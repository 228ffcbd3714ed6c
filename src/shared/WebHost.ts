import type { LanguageMenuState } from "./LanguageMenuState.ts";

/** What only the host of the web edition offers: it has no menu bar, and keeps projects in the browser. */
export interface WebHost {
  /** Tells the languages of the open project, null when none is open. Returns what ends it. */
  onLanguageMenu(handler: (state: LanguageMenuState | null) => void): () => void;
  /** Delivers a command as a pick in a menu bar would. */
  sendMenuCommand(command: string): void;
  /** Takes new and newer projects from a backup; how many, or null when the user cancelled. */
  importBackup(): Promise<number | null>;
}
