/** What markup may draw by references, in elements: a browser takes about a second for them. */
const MOST_REPEATED = 20_000;
/** Each needs a picture of its own, however little it holds. */
const LAYERS: ReadonlySet<string> = new Set(["mask", "filter"]);
const LAYER_COST = 20;
/** Many elements share one, and none costs more for it. */
const GRADIENTS: ReadonlySet<string> = new Set(["linearGradient", "radialGradient"]);
/** The deepest nesting of references; an endless chain ends here, too. */
const MOST_NESTED = 2000;
/** References to look at: a short style sheet can give each of many elements hundreds. */
const MOST_REFERENCES = 1_000_000;

class TooMuch extends Error {}

/**
 * Whether the references in SVG markup (`<use>`, masks, patterns and the like) expand to more than a
 * browser can draw: a few lines that refer to each other can stand for billions of elements, and it
 * would try.
 */
export function repeatsTooMuch(markup: string): boolean {
  if (!/#|data:image\/svg/i.test(markup)) return false;
  let references = 0;
  const count = (more: number): void => {
    references += more;
    if (references > MOST_REFERENCES) throw new TooMuch();
  };
  const targetsOf = findTargets(count);
  /** The referenced elements around the current one: a browser doesn't draw them within themselves. */
  const open = new Set<Element>();
  let repeated = 0;

  function follow(element: Element, depth: number): void {
    if (open.size > 0) repeated += LAYERS.has(element.localName) ? LAYER_COST : 1;
    if (repeated > MOST_REPEATED || depth > MOST_NESTED) throw new TooMuch();
    for (const target of targetsOf(element)) {
      if (open.has(target) || GRADIENTS.has(target.localName)) continue;
      open.add(target);
      follow(target, depth + 1);
      open.delete(target);
    }
    for (const child of element.children) follow(child, depth + 1);
  }
  try {
    follow(parsed(markup), 0);
    return false;
  } catch (error) {
    if (error instanceof TooMuch) return true;
    throw error;
  }
}

/** Told how many references are looked at next; fails when they are too many. */
type Count = (more: number) => void;

function parsed(markup: string): Element {
  return new DOMParser().parseFromString(markup, "image/svg+xml").documentElement;
}

/** Finds what an element refers to: parts of its own document, and whole ones in data addresses. */
function findTargets(count: Count): (element: Element) => Element[] {
  const documents = new Map<Document, ReturnType<typeof readDocument>>();
  const embedded = new Map<string, Element>();

  function targetOf(address: string, byId: ReadonlyMap<string, Element>): Element | undefined {
    if (address.startsWith("#")) return byId.get(decoded(address.slice(1)));
    if (!EMBEDDED.test(address)) return undefined;
    const root = embedded.get(address) ?? parsed(embeddedMarkup(address));
    embedded.set(address, root);
    return root;
  }
  return (element) => {
    const { ownerDocument } = element;
    const { byId, styles } = documents.get(ownerDocument) ?? readDocument(ownerDocument, count);
    documents.set(ownerDocument, { byId, styles });
    const all = [...addresses(element), ...(styles.get(element) ?? [])];
    count(all.length);
    return all.flatMap((address) => targetOf(address, byId) ?? []);
  };
}

function readDocument({ documentElement: root }: Document, count: Count) {
  const byId = new Map<string, Element>();
  for (const element of root.querySelectorAll("[id]")) {
    if (!byId.has(element.id)) byId.set(element.id, element);
  }
  return { byId, styles: addressesOfStyles(root, count) };
}

const EMBEDDED = /^data:image\/svg/i;

function embeddedMarkup(address: string): string {
  const start = address.indexOf(",");
  const data = decoded(address.slice(start + 1));
  if (!/;\s*base64$/i.test(address.slice(0, start))) return data;
  try {
    return atob(data);
  } catch {
    return "";
  }
}

/** What an element's attributes refer to. */
function addresses(element: Element): string[] {
  // A link leads to its target, and draws nothing of it.
  if (element.localName === "a") return [];
  return Array.from(element.attributes).flatMap(({ localName, value }) =>
    localName === "href" || localName === "src" ? value.trim() : addressesIn(value),
  );
}

/** The addresses in the notations of CSS: url(#id), with or without quotes. */
function addressesIn(style: string): string[] {
  return Array.from(style.matchAll(/url\(\s*(?:"([^"]+)|'([^']+)|([^"')]+))/g), (found) =>
    found.slice(1).join(""),
  );
}

function decoded(text: string): string {
  try {
    return decodeURIComponent(text);
  } catch {
    return text;
  }
}

/** What the style sheets in the markup let its elements refer to. */
function addressesOfStyles(root: Element, count: Count): ReadonlyMap<Element, readonly string[]> {
  const found = new Map<Element, string[]>();

  /** @param selector of the rule around these: they may stand in it, or in `@media` and the like */
  function read(rules: CSSRuleList, selector?: string): void {
    for (const rule of rules) {
      const own = rule instanceof CSSStyleRule ? withoutNamespaces(rule.selectorText) : selector;
      const referred = "style" in rule ? addressesIn((rule as CSSStyleRule).style.cssText) : [];
      if (own !== undefined && referred.length > 0) {
        const elements = root.querySelectorAll(own);
        count(elements.length * referred.length);
        for (const element of elements) {
          const known = found.get(element);
          if (known) known.push(...referred);
          else found.set(element, [...referred]);
        }
      }
      if ("cssRules" in rule) read((rule as CSSGroupingRule).cssRules, own);
    }
  }
  for (const { textContent } of root.querySelectorAll("style")) {
    const sheet = new CSSStyleSheet();
    sheet.replaceSync(textContent);
    read(sheet.cssRules);
  }
  return found;
}

/** Searches know none: `svg|path` is a path. */
function withoutNamespaces(selector: string): string {
  return selector.replaceAll(/[\w*-]*\|(?=[\w*])/g, "");
}
