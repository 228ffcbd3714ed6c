import { selectionIn } from "./fieldText.ts";
import styles from "./InlineTextEditor.module.css";

/**
 * Lets a press that selects letters go on beyond the field. The browser finds the letters next to the
 * pointer only from an element that is scaled as the field is; from any other it would select from
 * the text's start. So an unseen one lies over the whole window until the release.
 */
export function selectBeyond(field: HTMLElement, press: PointerEvent): void {
  if (press.button !== 0) return;
  const selected = selectionIn(field);
  const isWhole = selected?.start === 0 && selected.end === field.textContent.length;
  // So a text opens. There is nowhere to drag all of it, and the press begins to select anew.
  if (isWhole && !press.shiftKey) document.getSelection()?.collapseToStart();
  const reach = document.createElement("div");
  const listening = new AbortController();
  const { signal } = listening;
  // A press on selected letters begins to drag them instead.
  field.addEventListener("selectstart", () => cover(reach, field.parentElement!), { signal });
  const end = ({ buttons }: PointerEvent) => {
    if (buttons !== 0) return;
    reach.remove();
    listening.abort();
  };
  for (const type of ["pointerup", "pointercancel", "pointermove"] as const) {
    window.addEventListener(type, end, { signal, capture: true });
  }
}

function cover(reach: HTMLElement, box: HTMLElement): void {
  const { left, top } = box.getBoundingClientRect();
  reach.className = styles.reach!;
  Object.assign(reach.style, { left: `${left}px`, top: `${top}px`, scale: box.style.scale });
  document.body.append(reach);
}
