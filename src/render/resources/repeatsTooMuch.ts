/** What markup may draw by references, in elements: a browser takes about a second for them. */
const MOST_REPEATED = 20_000;
/** Each needs a picture of its own, however little it holds. */
const LAYERS: ReadonlySet<string> = new Set(["mask", "filter"]);
const LAYER_COST = 20;
/** Many elements share one, and none costs more for it. */
const GRADIENTS: ReadonlySet<string> = new Set(["linearGradient", "radialGradient"]);
/** Also of an endless chain of references. */
const MOST_NESTED = 2000;

/**
 * Whether the references in SVG markup (`<use>`, masks, patterns and the like) expand to more than a
 * browser can draw: a few lines that refer to each other can stand for billions of elements, and it
 * would try.
 */
export function repeatsTooMuch(markup: string): boolean {
  if (!markup.includes("#")) return false;
  const root = new DOMParser().parseFromString(markup, "image/svg+xml").documentElement;
  const styles = referencesOfStyles(root);
  const byId = new Map<string, Element>();
  for (const element of root.querySelectorAll("[id]")) {
    if (!byId.has(element.id)) byId.set(element.id, element);
  }
  /** The referenced elements around the current one: a browser doesn't draw them within themselves. */
  const open = new Set<Element>();
  let repeated = 0;

  function isTooMuch(element: Element, depth: number): boolean {
    if (open.size > 0) repeated += LAYERS.has(element.localName) ? LAYER_COST : 1;
    if (repeated > MOST_REPEATED || depth > MOST_NESTED) return true;
    for (const id of [...references(element), ...(styles.get(element) ?? [])]) {
      const target = byId.get(id);
      if (!target || open.has(target) || GRADIENTS.has(target.localName)) continue;
      open.add(target);
      if (isTooMuch(target, depth + 1)) return true;
      open.delete(target);
    }
    for (const child of element.children) if (isTooMuch(child, depth + 1)) return true;
    return false;
  }
  return isTooMuch(root, 0);
}

/** The ids that an element's attributes refer to. */
function references(element: Element): string[] {
  // A link leads to its target, and draws nothing of it.
  if (element.localName === "a") return [];
  return Array.from(element.attributes).flatMap(({ localName, value }) =>
    localName === "href" && value.startsWith("#") ? decoded(value.slice(1)) : idsIn(value),
  );
}

/** In the notations of CSS: url(#id), with or without quotes. */
function idsIn(style: string): string[] {
  return Array.from(style.matchAll(/url\(\s*["']?#([^"')]+)/g), ([, id]) => decoded(id!));
}

function decoded(id: string): string {
  try {
    return decodeURIComponent(id);
  } catch {
    return id;
  }
}

/** What the style sheets in the markup let its elements refer to. */
function referencesOfStyles(root: Element): ReadonlyMap<Element, readonly string[]> {
  const found = new Map<Element, readonly string[]>();
  for (const { textContent } of root.querySelectorAll("style")) {
    const sheet = new CSSStyleSheet();
    sheet.replaceSync(textContent);
    for (const rule of sheet.cssRules) {
      const ids = rule instanceof CSSStyleRule ? idsIn(rule.style.cssText) : [];
      if (ids.length === 0) continue;
      for (const element of root.querySelectorAll((rule as CSSStyleRule).selectorText)) {
        found.set(element, [...(found.get(element) ?? []), ...ids]);
      }
    }
  }
  return found;
}
