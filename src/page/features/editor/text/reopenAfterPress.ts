import { flushSync } from "react-dom";
import type { EditorStore } from "../store/EditorStore.ts";

/**
 * A press in the open text may end the typing of a number beside it, and that edit closes the text. It
 * opens again with the caret at the press: the next keys are meant for it, and would delete the shape.
 */
export function reopenAfterPress(store: EditorStore, press: PointerEvent): void {
  const { textEdit } = store.getState();
  if (!textEdit) return;
  const listening = new AbortController();
  const options = { signal: listening.signal, capture: true };
  const end = ({ x, y }: PointerEvent) => {
    listening.abort();
    if (store.getState().textEdit) return;
    flushSync(() => store.getState().beginTextEdit(textEdit.rowId, textEdit.shapeId));
    setCaret(x, y);
  };
  window.addEventListener("pointerup", end, options);
  window.addEventListener("pointerdown", (next) => next !== press && listening.abort(), options);
}

/** Puts it at the end when the edit has moved the text from under the pointer. */
function setCaret(x: number, y: number): void {
  const place = document.caretPositionFromPoint(x, y);
  const selection = document.getSelection();
  if (place?.offsetNode.parentElement?.isContentEditable) {
    selection?.collapse(place.offsetNode, place.offset);
  } else selection?.collapseToEnd();
}
