/** The mark of what takes a picture or another file from the clipboard while the focus is in it. */
const MARK = "data-takes-pastes";

/** Whether the browser has to tell what is pasted there. */
export function takesPastes(focused: EventTarget | null): boolean {
  return focused instanceof Element && focused.closest(`[${MARK}]`) !== null;
}

/** Lets the element take pasted files; any other paste passes by. Returns what ends that. */
export function takePastedFiles(element: HTMLElement, onPaste: (file: File) => void): () => void {
  const take = (event: ClipboardEvent) => {
    const file = event.clipboardData?.files[0];
    if (!file) return;
    event.preventDefault();
    onPaste(file);
  };
  element.setAttribute(MARK, "");
  element.addEventListener("paste", take);
  return () => {
    element.removeAttribute(MARK);
    element.removeEventListener("paste", take);
  };
}
