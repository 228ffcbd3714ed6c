/** What of an element lies within the screen's main part: panels cover the rest of the window. */
export function partInView(element: Element): DOMRect | undefined {
  const main = element.closest("main");
  const view = main?.getBoundingClientRect() ?? new DOMRect(0, 0, innerWidth, innerHeight);
  const box = element.getBoundingClientRect();
  const [left, top] = [Math.max(box.left, view.left), Math.max(box.top, view.top)];
  const width = Math.min(box.right, view.right) - left;
  const height = Math.min(box.bottom, view.bottom) - top;
  return width > 0 && height > 0 ? new DOMRect(left, top, width, height) : undefined;
}
