/** The text of the in-place editor's field: how runs are shown in it, and its selection as offsets. */
import { CodableColor } from "#domain/document/fills/CodableColor.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { RichText } from "#domain/text/RichText.ts";
import type { RichTextRun, TextRange } from "#domain/text/RichTextRun.ts";
import { capitalsLanguage } from "#domain/text/textLanguage.ts";
import { runsFromRight } from "#render/text/bidi.ts";
import { PARAGRAPH_BREAK } from "#render/text/breakLines.ts";
import { BLANK } from "#render/text/splitWords.ts";
import { runFont } from "#render/text/textStyle.ts";
import styles from "./InlineTextEditor.module.css";

interface ShownText {
  readonly runs: readonly RichTextRun[];
  readonly shape: CanvasShapeModel;
  /** Whether the runs have a look of their own; plain text has that of the field. */
  readonly isRich: boolean;
  /** Where the drawing begins its lines. */
  readonly lineStarts: readonly number[];
}

/** The characters that the field holds: a tab is drawn as a blank, so it is typed as one too. */
export function shownText(text: string): string {
  return text.replaceAll("\t", " ");
}

/** What ends a line of the drawing without being seen. */
const LINE_END = new RegExp(`${BLANK}*$`);

/** Fills the field anew, in the lines of the drawing: the page itself would end some of them elsewhere. */
export function renderRuns(field: HTMLElement, shown: ShownText): void {
  const { runs, lineStarts } = shown;
  const text = RichText.text(runs);
  const parts = lineStarts.flatMap((start, index) => {
    const next = lineStarts[index + 1] ?? text.length;
    const end = start + text.slice(start, next).search(LINE_END);
    return [...lineElements(shown, text, start, end), ...runSpans(shown, end, next)];
  });
  const { dir } = field;
  // As long as it is "auto", the browser looks through the text again for every part that comes in.
  field.dir = "";
  // The break shows the empty line after a text that ends in one.
  field.replaceChildren(...parts, document.createElement("br"));
  field.dir = dir;
}

/** A line, and before it what ends the one above in the same paragraph. */
function lineElements(shown: ShownText, text: string, start: number, end: number): HTMLElement[] {
  const line = document.createElement("span");
  line.className = styles.line!;
  line.append(...runSpans(shown, start, end));
  if (start > 0 && !PARAGRAPH_BREAK.test(text[start - 1]!)) {
    const wrap = document.createElement("span");
    wrap.className = styles.wrap!;
    return [wrap, line];
  }
  // The page may not see by the first letter that a paragraph runs from right to left.
  const [paragraph] = /^.*/.exec(text.slice(start))!;
  if (runsFromRight(paragraph, shown.shape.language)) line.classList.add(styles.fromRight!);
  return end > start ? [line] : [];
}

function runSpans({ runs, shape, isRich }: ShownText, start: number, end: number): HTMLElement[] {
  let runStart = 0;
  return runs.flatMap((run) => {
    const text = run.text.slice(Math.max(start - runStart, 0), Math.max(end - runStart, 0));
    runStart += run.text.length;
    if (text === "") return [];
    const span = document.createElement("span");
    if (isRich) setRunStyle(span, run, shape);
    span.append(shownText(text));
    const language = shape.uppercase && capitalsLanguage(text, shape.language);
    if (language) span.lang = language;
    return [span];
  });
}

function setRunStyle({ style }: HTMLElement, run: RichTextRun, shape: CanvasShapeModel): void {
  style.font = runFont(run, shape);
  style.lineHeight = "inherit";
  if (run.color) style.color = CodableColor.css(run.color);
  const lines = [run.underline && "underline", run.strikethrough && "line-through"];
  style.textDecorationLine = lines.filter(Boolean).join(" ");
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

/** Where the caret is in the window: twice where a line wraps, at its end and below. */
export function caretRects(field: HTMLElement): readonly DOMRect[] {
  const range = selectionIn(field);
  if (!range || range.end > range.start) return [];
  const caret = document.getSelection()!.getRangeAt(0);
  const lineEnd = document.createRange();
  const { node, offset } = pointAt(field, range.start);
  lineEnd.setStart(node, offset);
  const rects = [lineEnd, caret].flatMap((place) => [...place.getClientRects()]);
  if (rects.length > 0) return rects;
  // On an empty line only the break that follows has a place.
  const rest = caret.cloneRange();
  rest.setEnd(field, field.childNodes.length);
  return [...rest.getClientRects()].slice(0, 1);
}

function offsetOf(field: HTMLElement, container: Node, offset: number): number {
  const before = document.createRange();
  before.setStart(field, 0);
  before.setEnd(container, offset);
  return before.toString().length;
}

export function placeSelection(field: HTMLElement, { start, end }: TextRange): void {
  const [from, to] = [pointAt(field, start), pointAt(field, end)];
  const selection = document.getSelection();
  // In an emptied field it is there already, of which the page has told nobody.
  selection?.removeAllRanges();
  selection?.setBaseAndExtent(from.node, from.offset, to.node, to.offset);
  if (start === end) beginLine(field);
}

/** Where a line begins, the caret stands before its first letter, not behind the last one above. */
function beginLine(field: HTMLElement): void {
  const selection = document.getSelection();
  const node = selection?.focusNode;
  if (!(node instanceof Text) || selection!.focusOffset < node.length) return;
  const texts = document.createTreeWalker(field, NodeFilter.SHOW_TEXT);
  texts.currentNode = node;
  const next = texts.nextNode();
  const line = next?.parentElement?.closest(`.${styles.line}`);
  if (line && !line.contains(node)) selection!.collapse(next, 0);
}

/** The page itself would stay behind a line that wraps, though the next letter comes below. */
export function moveCaret(
  field: HTMLElement,
  direction: "left" | "right",
  granularity: "character" | "word",
): void {
  document.getSelection()?.modify("move", direction, granularity);
  beginLine(field);
  revealCaret(field);
}

/** Scrolls to the caret, as the page does after its own edits. */
export function revealCaret(field: HTMLElement): void {
  const caret = caretRects(field).at(-1);
  if (!caret) return;
  const box = field.parentElement!;
  const { left, top } = box.getBoundingClientRect();
  const scale = Number(box.style.scale);
  const mark = document.createElement("span");
  mark.style.position = "absolute";
  mark.style.left = `${(caret.x - left) / scale}px`;
  mark.style.top = `${(caret.y - top) / scale}px`;
  mark.style.height = `${caret.height / scale}px`;
  box.append(mark);
  mark.scrollIntoView({ block: "nearest" });
  mark.remove();
}

export function hasWrappedLines(field: HTMLElement): boolean {
  return field.querySelector(`.${styles.wrap}`) !== null;
}

/** The page itself would stay where a line wraps: it takes the end of one for the start of the next. */
export function extendByLine(direction: "backward" | "forward"): void {
  const selection = document.getSelection();
  if (!selection?.anchorNode) return;
  const { anchorNode, anchorOffset } = selection;
  selection.collapse(selection.focusNode, selection.focusOffset);
  selection.modify("move", direction, "line");
  const { focusNode, focusOffset } = selection;
  selection.setBaseAndExtent(anchorNode, anchorOffset, focusNode!, focusOffset);
  focusNode!.parentElement?.scrollIntoView({ block: "nearest", inline: "nearest" });
}

/** The page itself would go on to the second line where a word is broken over two. */
export function moveToLineEnd(field: HTMLElement, extendsSelection: boolean): void {
  const selection = document.getSelection();
  selection?.modify(extendsSelection ? "extend" : "move", "forward", "lineboundary");
  const focusNode = selection?.focusNode;
  if (!(focusNode instanceof Text) || selection!.focusOffset > 0) return;
  const { node, offset } = pointAt(field, offsetOf(field, focusNode, 0));
  if (extendsSelection) selection!.extend(node, offset);
  else selection!.collapse(node, offset);
}

interface Place {
  readonly node: Node;
  readonly offset: number;
}

/** The place at that offset; on the border of two texts, the end of the earlier one. */
function pointAt(field: HTMLElement, offset: number): Place {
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
