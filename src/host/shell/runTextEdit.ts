import type { TextEditCommand } from "#shared/textEditCommands.ts";
import type { BrowserWindow } from "./BrowserWindow.ts";

/** Runs an editing command in the text that has the focus. */
export async function runTextEdit(window: BrowserWindow, command: TextEditCommand): Promise<void> {
  const historyType = { undo: "historyUndo", redo: "historyRedo" }[command as string];
  // An editor with a history of its own takes the event; the browser's commands never reach it.
  const isTaken =
    historyType !== undefined &&
    (await window.evaluate<boolean>(
      `!document.activeElement.dispatchEvent(new InputEvent("beforeinput", ` +
        `{ inputType: "${historyType}", bubbles: true, cancelable: true }))`,
    ));
  if (!isTaken)
    await window.ask("Input.dispatchKeyEvent", { type: "keyDown", commands: [command] });
}
