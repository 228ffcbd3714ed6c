import type { KeyTaker, ShellLayer } from "./ShellLayer.ts";

/** Shows the dialog until one of its parts gives the answer. The rest of the window waits. */
export async function showDialog<Answer>(
  layer: ShellLayer,
  dialog: HTMLDialogElement,
  focused: HTMLElement | undefined,
  prepare: (answer: (value: Answer) => void) => void,
): Promise<Answer> {
  const taker: KeyTaker = {};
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
