/*
 * Passes the page's desktop requests on to the shell, after checks that differ by service: a wrong
 * text to copy is an error, while an unfit notification or editing command is dropped silently.
 */
import { isJsonRecord } from "#domain/core/json.ts";
import type { Wording } from "#domain/core/Wording.ts";
import type { Appearance } from "#shared/services/shellServices.ts";
import { isTextEditCommand } from "#shared/textEditCommands.ts";
import { handleServices } from "../handleServices.ts";
import { message } from "../hostLanguage.ts";
import type { DesktopShell } from "../shell/DesktopShell.ts";

/** What the page asks of the desktop: clipboard, notifications, text editing and appearance. */
export function registerDesktopHandlers(shell: DesktopShell): void {
  handleServices(shell, {
    copyText: (text) => {
      if (typeof text !== "string") throw new Error("Expected text to copy");
      return shell.copyText(text);
    },
    notify: async (title, body: Wording) => {
      if (typeof title !== "string" || !(typeof body === "string" || isJsonRecord(body))) return;
      // One focused window of the application is enough to hold the notification back, even if
      // another window asked for it.
      if (shell.windows.some((window) => window.isFocused)) return;
      await shell.notify(message(title), message(body));
    },
    textEdit: (command, window) => {
      // The command acts on the window that sent it.
      if (isTextEditCommand(command)) window.runTextEdit(command);
    },
    setAppearance: (appearance: Appearance) => shell.setAppearance(appearance),
  });
}
