import type { Wording } from "#domain/core/Wording.ts";
import type { LanguageMenuState } from "../LanguageMenuState.ts";
import type { TextEditCommand } from "../textEditCommands.ts";
import type { InterfaceCatalog } from "../translate.ts";
import { notice, request, subscription } from "./declare.ts";

/** The application itself: window, menus, system services, updates. */
export const shellServices = {
  copyText: request<(text: string) => void>(1),
  /** A system notification, shown only while no window has the focus. The host translates it. */
  notify: notice<(title: string, body: Wording) => void>(2),
  /** False when the user cancelled. */
  createBackup: request<() => boolean>(0),
  /** The text block that a user sends to support. */
  diagnostics: request<() => string>(0),
  setAppearance: request<(appearance: Appearance) => void>(1),
  appVersion: request<() => string>(0),
  /** The language to speak, chosen by the override or the system, and its texts. */
  loadInterfaceLanguage: request<(override: string) => InterfaceLanguage>(1),
  restartApp: request<() => void>(0),
  onboardingMode: request<() => "force" | "skip" | "normal">(0),
  reviewAvailability: request<() => { readonly available: boolean; readonly version: string }>(0),
  openStoreReview: request<() => void>(0),

  /** Receives the id of every menu entry chosen. */
  onMenuCommand: subscription<string>(),
  /** Null while no project is open. */
  setLanguageMenu: notice<(state: LanguageMenuState | null) => void>(1),
  /** Runs an editing command on the page's focus, as the system's own menus do. */
  textEdit: notice<(command: TextEditCommand) => void>(1),

  updateSettings: request<() => UpdateSettings>(0),
  setAutomaticUpdateChecks: request<(enabled: boolean) => void>(1),
  checkForUpdates: request<() => void>(0),
};

export type Appearance = "auto" | "light" | "dark";

export interface InterfaceLanguage {
  readonly locale: string;
  readonly strings: InterfaceCatalog;
}

export interface UpdateSettings {
  /** False where the application doesn't update itself. */
  readonly available: boolean;
  readonly automaticChecks: boolean;
}
