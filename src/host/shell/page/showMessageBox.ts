/*
 * Builds a modal alert from the box's texts and buttons and resolves to an index into
 * `box.buttons`. The elements are made first; `showDialog` then appends them, focuses the default
 * button and waits until `choose` is called with an index. A click gives the button's own index, a
 * cancelled dialog gives `box.dismissAnswer`.
 */
import type { MessageBox } from "../DesktopShell.ts";
import { element } from "./element.ts";
import { showDialog } from "./showDialog.ts";
import type { ShellLayer } from "./ShellLayer.ts";

/** Shows the box over everything else; the index of the chosen button. */
export async function showMessageBox(layer: ShellLayer, box: MessageBox): Promise<number> {
  const message = element("p", { id: "message", class: "message" }, box.message);
  const detail = element("p", { id: "detail", class: "detail" }, box.detail ?? "");
  const buttons = box.buttons.map((label, index) =>
    element(
      "button",
      { class: index === box.defaultButton ? "button primary" : "button", value: index },
      label,
    ),
  );
  const dialog = element(
    "dialog",
    {
      role: "alertdialog",
      class: "box",
      "data-kind": box.kind,
      "aria-labelledby": "message",
      "aria-describedby": "detail",
    },
    ...(box.title ? [element("h2", {}, box.title)] : []),
    message,
    ...(box.detail ? [detail] : []),
    element("footer", {}, ...buttons),
  );
  return await showDialog<number>(layer, dialog, buttons[box.defaultButton], (choose) => {
    for (const [index, button] of buttons.entries()) {
      button.addEventListener("click", () => {
        choose(index);
      });
    }
    // A key that is held since before the question was there is no answer.
    dialog.addEventListener("keydown", (event) => {
      // A held Enter would otherwise press the default button, which has the focus as soon as the
      // dialog opens.
      if (event.repeat) event.preventDefault();
    });
    // Escape on a modal dialog fires `cancel` and clicks no button, so it needs an answer of its
    // own.
    dialog.addEventListener("cancel", () => {
      choose(box.dismissAnswer);
    });
  });
}
