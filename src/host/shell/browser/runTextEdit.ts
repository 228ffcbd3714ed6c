import type { TextEditCommand } from "#shared/textEditCommands.ts";
import type { SteeredPage } from "./SteeredPage.ts";

/** Runs an editing command in the text that has the focus. */
export async function runTextEdit(page: SteeredPage, command: TextEditCommand): Promise<void> {
  const historyType = { undo: "historyUndo", redo: "historyRedo" }[command as string];
  // An editor with a history of its own takes the event; the browser's commands never reach it.
  const isTaken =
    historyType !== undefined &&
    (await page.evaluate<boolean>(
      `!document.activeElement.dispatchEvent(new InputEvent("beforeinput", ` +
        `{ inputType: "${historyType}", bubbles: true, cancelable: true }))`,
    ));
  if (!isTaken) await page.ask("Input.dispatchKeyEvent", { type: "keyDown", commands: [command] });
}
