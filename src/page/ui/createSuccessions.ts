/** Tells for a control that went with an item of a list which one has taken its place. */
export interface Successions {
  /** The control itself as long as it is on the page. */
  readonly present: (control: HTMLElement) => HTMLElement | undefined;
  readonly end: () => void;
}

export function createSuccessions(): Successions {
  /** What stood next to an element that is gone, the following one first. */
  const neighbours = new WeakMap<Node, readonly (Node | null)[]>();
  const note = (records: readonly MutationRecord[]) => {
    for (const { removedNodes, nextSibling, previousSibling } of records) {
      for (const node of removedNodes) neighbours.set(node, [nextSibling, previousSibling]);
    }
  };
  const removals = new MutationObserver(note);
  removals.observe(document.body, { childList: true, subtree: true });

  function present(control: HTMLElement): HTMLElement | undefined {
    if (control.isConnected) return control;
    note(removals.takeRecords());
    const item = control.getRootNode();
    if (item === control || !(item instanceof HTMLElement)) return undefined;
    for (const neighbour of neighbours.get(item) ?? []) {
      const isAlike = neighbour instanceof HTMLElement && neighbour.className === item.className;
      const successor = isAlike && counterpart(control, item, neighbour);
      if (successor) return successor;
    }
    return undefined;
  }

  return { present, end: () => removals.disconnect() };
}

/** Finds it by its name, or by its place where the name has the item's in it. */
function counterpart(
  control: HTMLElement,
  item: HTMLElement,
  neighbour: HTMLElement,
): HTMLElement | undefined {
  const alike = (part: HTMLElement) =>
    [...part.querySelectorAll<HTMLElement>(control.tagName)].filter(
      ({ className }) => className === control.className,
    );
  const controls = alike(neighbour);
  const namesake = controls.find(({ ariaLabel }) => ariaLabel === control.ariaLabel);
  return namesake ?? controls[alike(item).indexOf(control)];
}
