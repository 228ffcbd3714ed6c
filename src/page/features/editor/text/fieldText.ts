/** The text of the in-place editor's field: how runs are shown in it, and its selection as offsets. */
import { CodableColor } from "#domain/document/fills/CodableColor.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import type { RichTextRun, TextRange } from "#domain/text/RichTextRun.ts";
import { capitalsLanguage } from "#domain/text/textLanguage.ts";
import { runsFromRight } from "#render/text/bidi.ts";
import { placesBesideMarks } from "#render/text/splitWords.ts";
import { runFont } from "#render/text/textStyle.ts";
import styles from "./InlineTextEditor.module.css";

interface ShownText {
  readonly runs: readonly RichTextRun[];
  readonly shape: CanvasShapeModel;
  /** Whether the runs have a look of their own; plain text has that of the field. */
  readonly isRich: boolean;
  /** Where words too long for a line are broken. */
  readonly brokenWords: readonly number[];
}

/** The characters that the field holds: a tab is drawn as a blank, so it is typed as one too. */
export function shownText(text: string): string {
  return text.replaceAll("\t", " ");
}

/** White space after which a line may end. */
const BLANKS = /[^\S\u00A0\u2007\u202F\uFEFF]+/g;
/** After such characters the page would end lines as well, unlike the drawing. */
const BREAKS_LINES = /[^\p{L}\p{N}\p{M}\s]/u;

/** Fills the field anew, with its lines broken as the drawing breaks them. */
export function renderRuns(field: HTMLElement, shown: ShownText): void {
  const { runs, shape, brokenWords } = shown;
  const text = runs.map((run) => run.text).join("");
  const turned = turnedParagraphs(text, shape.language);
  const parts = unbrokenParts(text, brokenWords, turned).map(({ start, end, isKept }) => {
    const spans = runSpans(shown, start, end);
    if (turned.includes(start)) spans[0]!.className = styles.fromRight!;
    if (!isKept) return spans;
    const word = document.createElement("span");
    word.className = styles.word!;
    word.append(...spans);
    return brokenWords.includes(start) ? [document.createElement("wbr"), word] : [word];
  });
  const { dir } = field;
  // As long as it is "auto", the browser looks through the text again for every part that comes in.
  field.dir = "";
  // The break shows the empty line after a text that ends in one.
  field.replaceChildren(...parts.flat(), document.createElement("br"));
  field.dir = dir;
}

interface Part extends TextRange {
  /** Whether the page must be kept from ending a line inside. */
  readonly isKept: boolean;
}

/** Where paragraphs begin that run from right to left, which the page may not see by their first letter. */
function turnedParagraphs(text: string, language: string | undefined): readonly number[] {
  return Array.from(text.matchAll(/^.+/gm))
    .filter(([paragraph]) => runsFromRight(paragraph, language))
    .map(({ index }) => index);
}

function unbrokenParts(
  text: string,
  brokenWords: readonly number[],
  turned: readonly number[],
): readonly Part[] {
  const besideMarks = placesBesideMarks(text);
  const blanks = [...text.matchAll(BLANKS)].flatMap(({ 0: { length }, index }) => {
    const end = index + length;
    return besideMarks.has(end) && !brokenWords.includes(end) ? [] : [index, end];
  });
  const borders = [...new Set([0, ...blanks, ...brokenWords, ...turned, text.length])].sort(
    (a, b) => a - b,
  );
  const parts: Part[] = [];
  for (const [index, start] of borders.slice(0, -1).entries()) {
    const end = borders[index + 1]!;
    const isBroken = brokenWords.includes(start) || brokenWords.includes(end);
    const isKept = isBroken || BREAKS_LINES.test(text.slice(start, end));
    const last = parts.at(-1);
    const isJoined = last && !last.isKept && !isKept && !turned.includes(start);
    if (isJoined) parts[parts.length - 1] = { ...last, end };
    else parts.push({ start, end, isKept });
  }
  return parts;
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
  document.getSelection()?.setBaseAndExtent(from.node, from.offset, to.node, to.offset);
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

/** The place at that offset; on the border of two texts, the end of the earlier one. */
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
