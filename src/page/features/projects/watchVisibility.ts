const listeners = new WeakMap<Element, (visible: boolean) => void>();

const observer = new IntersectionObserver((entries) => {
  for (const { target, isIntersecting } of entries.toSorted(byTimeAndPlace)) {
    listeners.get(target)?.(isIntersecting);
  }
});

/**
 * Tells when an element enters or leaves the window, until the returned function is called. Elements
 * that do so together are told in the page's order, which the browser doesn't promise.
 */
export function watchVisibility(
  element: Element,
  listener: (visible: boolean) => void,
): () => void {
  listeners.set(element, listener);
  observer.observe(element);
  return () => {
    observer.unobserve(element);
    listeners.delete(element);
  };
}

function byTimeAndPlace(a: IntersectionObserverEntry, b: IntersectionObserverEntry): number {
  const follows = a.target.compareDocumentPosition(b.target) & Node.DOCUMENT_POSITION_FOLLOWING;
  return a.time - b.time || (follows ? -1 : 1);
}
