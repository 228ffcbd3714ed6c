/** Controls that are disabled, by themselves or with all around them. */
const UNUSABLE = ":disabled, [inert] *";

/**
 * For the panel of a dialog: when what has the focus is deleted or disabled, the panel takes it.
 * Otherwise the next key would go to the page below. What is enabled again gets it back, unless the
 * user has moved on. Returns what ends it.
 */
export function keepFocus(panel: HTMLElement): () => void {
  let focused: EventTarget | null = null;
  let disabled: HTMLElement | undefined;
  const remember = (event: FocusEvent) => {
    focused = event.target;
  };
  const leave = ({ target, relatedTarget }: FocusEvent) => {
    if (relatedTarget) {
      // A field may be deleted as it is left, before the focus has arrived elsewhere.
      focused = relatedTarget;
    } else if (target instanceof HTMLElement && target.matches(UNUSABLE)) {
      // The browser takes the focus from a disabled control a moment after that.
      disabled = target;
      queueMicrotask(() => panel.focus({ preventScroll: true }));
    }
  };
  const takeOver = () => {
    const isDeleted = focused instanceof Node && !panel.contains(focused);
    if (isDeleted && document.activeElement === document.body) panel.focus({ preventScroll: true });
    if (!disabled || disabled.matches(UNUSABLE)) return;
    if (document.activeElement === panel) disabled.focus({ preventScroll: true });
    disabled = undefined;
  };
  panel.addEventListener("focusin", remember);
  panel.addEventListener("focusout", leave);
  const changes = new MutationObserver(takeOver);
  changes.observe(panel, {
    childList: true,
    subtree: true,
    attributeFilter: ["disabled", "inert"],
  });
  return () => {
    panel.removeEventListener("focusin", remember);
    panel.removeEventListener("focusout", leave);
    changes.disconnect();
  };
}

/** For what lies around a dialog: a press there leaves the focus where it is. */
export function leaveFocus(event: { readonly preventDefault: () => void }): void {
  event.preventDefault();
}
