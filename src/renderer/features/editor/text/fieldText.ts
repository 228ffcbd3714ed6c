/** The text of the in-place editor's field: how runs are shown in it, and its selection as offsets. */
import type { CanvasShapeModel } from "../../../../domain/document/CanvasShapeModel.ts";
import { CodableColor } from "../../../../domain/document/CodableColor.ts";
import type { RichTextRun, TextRange } from "../../../../domain/text/RichTextRun.ts";
import { runFont } from "../../../../render/text/textStyle.ts";
import styles from "./InlineTextEditor.module.css";

const GRAPHEMES = new Intl.Segmenter("en", { granularity: "grapheme" });

/** What the page breaks lines at by itself, beside white space. */
const BREAKS_LINES = /[^\p{L}\p{N}\p{M}\s]/u;

/**
 * Fills the field anew, a span for each run. Without a shape the runs have no look of their own, as
 * in a plain text, and the field's counts.
 */
export function renderRuns(
  field: HTMLElement,
  runs: readonly RichTextRun[],
  shape: CanvasShapeModel | undefined,
): void {
  let before = "";
  const spans = runs.map((run) => {
    const span = document.createElement("span");
    if (shape) setRunStyle(span, run, shape);
    span.append(...unbrokenWords(run.text, before));
    before = run.text;
    return span;
  });
  // Shows the empty line after a text that ends in a line break.
  field.replaceChildren(...spans, document.createElement("br"));
}

function setRunStyle({ style }: HTMLElement, run: RichTextRun, shape: CanvasShapeModel): void {
  style.font = runFont(run, shape);
  style.lineHeight = "inherit";
  if (run.color) style.color = CodableColor.css(run.color);
  const lines = [run.underline && "underline", run.strikethrough && "line-through"];
  style.textDecorationLine = lines.filter(Boolean).join(" ");
}

/**
 * The text with an invisible joint wherever the page would break a line but the drawing doesn't,
 * such as after a hyphen. The joints are no characters of the text.
 * @param before what stands before the text
 */
function unbrokenWords(text: string, before: string): Node[] {
  const nodes: Node[] = [];
  let last = before.at(-1) ?? " ";
  let piece = "";
  for (const { segment } of GRAPHEMES.segment(text)) {
    const pair = last + segment;
    if (BREAKS_LINES.test(pair) && !/\s/.test(pair)) {
      const joint = document.createElement("span");
      joint.className = styles.joint!;
      nodes.push(new Text(piece), joint);
      piece = "";
    }
    piece += segment;
    last = segment.at(-1) ?? last;
  }
  return [...nodes, new Text(piece)].filter(
    (node) => node.nodeType !== Node.TEXT_NODE || node.textContent,
  );
}

/** The page's selection, when both its ends lie in the field. */
export function selectionIn(field: HTMLElement): TextRange | undefined {
  const selection = document.getSelection();
  if (!selection || selection.rangeCount === 0) return undefined;
  const { startContainer, startOffset, endContainer, endOffset } = selection.getRangeAt(0);
  if (!field.contains(startContainer) || !field.contains(endContainer)) return undefined;
  return {
    start: offsetOf(field, startContainer, startOffset),
    end: offsetOf(field, endContainer, endOffset),
  };
}

function offsetOf(field: HTMLElement, container: Node, offset: number): number {
  const before = document.createRange();
  before.setStart(field, 0);
  before.setEnd(container, offset);
  return before.toString().length;
}

export function placeSelection(field: HTMLElement, { start, end }: TextRange): void {
  const [from, to] = [pointAt(field, start), pointAt(field, end)];
  document.getSelection()?.setBaseAndExtent(from.node, from.offset, to.node, to.offset);
}

/** On the border of two texts, the end of the earlier one. */
function pointAt(field: HTMLElement, offset: number): { node: Node; offset: number } {
  const texts = document.createTreeWalker(field, NodeFilter.SHOW_TEXT);
  let last = { node: field as Node, offset: 0 };
  let start = 0;
  while (texts.nextNode()) {
    const { length } = texts.currentNode as Text;
    if (offset <= start + length) return { node: texts.currentNode, offset: offset - start };
    start += length;
    last = { node: texts.currentNode, offset: length };
  }
  return last;
}
