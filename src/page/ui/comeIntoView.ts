/**
 * The `ref` of what an action has brought. It appears below the control that was pressed, which may be
 * the last one that a small window shows.
 */
export function comeIntoView(element: Element | null): void {
  element?.scrollIntoView({ block: "nearest" });
}
