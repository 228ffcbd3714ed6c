export type InlineNode =
  | { readonly kind: "text" | "bold" | "italic" | "code"; readonly text: string }
  | { readonly kind: "link"; readonly text: string; readonly url: string };

/** Where two marks begin at one place, the first of these counts. Marks don't nest. */
const MARKS =
  /\*\*(?<bold>.+?)\*\*|\*(?<italic>[^*]+)\*|`(?<code>[^`]+)`|\[(?<label>[^\]]+)\]\((?<url>https:[^)]+)\)/g;

/** The parts of a help text: **bold**, *italic*, `code` and [links](https://…). */
export function parseInline(text: string): InlineNode[] {
  const nodes: InlineNode[] = [];
  let end = 0;
  for (const match of text.matchAll(MARKS)) {
    if (match.index > end) nodes.push({ kind: "text", text: text.slice(end, match.index) });
    nodes.push(marked(match.groups ?? {}));
    end = match.index + match[0].length;
  }
  if (end < text.length) nodes.push({ kind: "text", text: text.slice(end) });
  return nodes;
}

function marked({ bold, italic, code, label = "", url = "" }: Record<string, string>): InlineNode {
  if (bold !== undefined) return { kind: "bold", text: bold };
  if (italic !== undefined) return { kind: "italic", text: italic };
  if (code !== undefined) return { kind: "code", text: code };
  return { kind: "link", text: label, url };
}
