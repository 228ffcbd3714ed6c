/** Leaving a field commits what was typed into it: for what must not lose it. */
export function leaveField(): void {
  if (document.activeElement instanceof HTMLElement) document.activeElement.blur();
}
