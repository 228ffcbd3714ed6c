import { isBrowserCommand } from "./keepFromBrowser.ts";
import type { KeyTaker, ShellLayer } from "./ShellLayer.ts";

/** Shows the dialog until one of its parts gives the answer. The rest of the window waits. */
export async function showDialog<Answer>(
  layer: ShellLayer,
  dialog: HTMLDialogElement,
  focused: HTMLElement | undefined,
  prepare: (answer: (value: Answer) => void) => void,
): Promise<Answer> {
  // The dialog's controls have the keys; only the browser's commands are taken from them.
  const taker: KeyTaker = { takeKey: (event) => isBrowserCommand(event, layer.isMac) };
  return await new Promise((resolve) => {
    prepare((value) => {
      dialog.close();
      dialog.remove();
      layer.takeKeysFrom(taker);
      resolve(value);
    });
    layer.giveKeysTo(taker);
    layer.root.append(dialog);
    dialog.showModal();
    focused?.focus();
  });
}
