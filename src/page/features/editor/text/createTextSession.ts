/**
 * An edit of a text in place: runs of styled characters that follow what the user does in a field of
 * the page, with an undo history of their own.
 */
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { RichText } from "#domain/text/RichText.ts";
import type { RichTextRun, RichTextStyle, TextRange } from "#domain/text/RichTextRun.ts";
import { lineStarts } from "#render/text/lineStarts.ts";
import { TextEdit } from "../store/TextEdit.ts";
import { placeSelection, renderRuns, revealCaret, selectionIn, shownText } from "./fieldText.ts";
import { type FormatAction, styleChange } from "./formatAction.ts";
import { typedChange } from "./typedChange.ts";
import { typedEdit } from "./typedEdit.ts";

const UNDO_DEPTH = 100;
/** Keystrokes closer together than this make one undo step. */
const UNDO_COALESCE_MS = 400;

interface Snapshot {
  readonly runs: readonly RichTextRun[];
  readonly isRich: boolean;
  readonly selection: TextRange;
}

/** What the format bar shows. */
export interface TextSelection {
  /** The style that typing takes. */
  readonly style: RichTextStyle;
  readonly hasRange: boolean;
  /** Where the field is on screen. */
  readonly anchor: DOMRect;
}

interface TextSessionOptions {
  readonly field: HTMLElement;
  readonly shape: CanvasShapeModel;
  readonly edit: Pick<TextEdit, "draft" | "runs">;
  /** Hears of every change; without runs the text is plain. */
  readonly onChange: (text: string, runs: readonly RichTextRun[] | undefined) => void;
  readonly onSelect: (selection: TextSelection) => void;
}

export type TextSession = ReturnType<typeof createTextSession>;

export function createTextSession(options: TextSessionOptions) {
  const { field, edit, onChange, onSelect } = options;
  let { shape } = options;
  let baseStyle = RichText.baseStyle(shape);
  let isRich = edit.runs !== undefined;
  let runs = edit.runs ?? plainRuns(edit.draft);
  /** While an input method composes, the field is its own: it is neither read nor written. */
  let isComposing = false;
  /** Dragged letters are gone from their place. The page drops them only in the content as it is. */
  let isDragging = false;
  /** The formatting of a caret, for what is typed next. */
  let pending: RichTextStyle | undefined;
  let selection: TextRange = { start: 0, end: 0 };
  const undone: Snapshot[] = [];
  const redone: Snapshot[] = [];
  let changedAt = 0;
  /** The field's content as last painted. */
  let painted = "";

  function plainRuns(text: string): readonly RichTextRun[] {
    return [{ ...baseStyle, text }];
  }

  const typingStyle = (range: TextRange): RichTextStyle =>
    pending ?? RichText.styleAt(runs, range) ?? baseStyle;

  function paint(range: TextRange): void {
    const typed = TextEdit.shown(shape, {
      draft: RichText.text(runs),
      runs: isRich ? runs : undefined,
    });
    renderRuns(field, { runs, shape, isRich, lineStarts: lineStarts(typed) });
    painted = field.innerHTML;
    if (document.activeElement === field) placeSelection(field, range);
  }

  /**
   * Shows another style. Without the focus, the press that ends the choice of it may be in the text: the
   * letters under it stay until it has set the caret.
   */
  function repaint(): void {
    const update = () => {
      if (!isComposing) paint(selectionIn(field) ?? selection);
    };
    if (document.activeElement === field) update();
    else requestAnimationFrame(update);
  }

  function show(range: TextRange): void {
    paint(range);
    publish();
  }

  function publish(): void {
    onChange(RichText.text(runs), isRich ? runs : undefined);
    refresh();
  }

  function refresh(): void {
    if (isComposing) return;
    // Without the focus, what the page has as the selection is only where the last text stood.
    const hasFocus = document.activeElement === field;
    const current = (hasFocus && selectionIn(field)) || selection;
    if (current.start !== selection.start || current.end !== selection.end) pending = undefined;
    selection = current;
    onSelect({
      style: typingStyle(selection),
      hasRange: selection.end > selection.start,
      anchor: field.getBoundingClientRect(),
    });
  }

  /** Called before every change. One that coalesces joins the step of the change just before it. */
  function remember(coalesces: boolean): void {
    const now = Date.now();
    if (!coalesces || now - changedAt > UNDO_COALESCE_MS) {
      undone.push({ runs, isRich, selection });
      if (undone.length > UNDO_DEPTH) undone.shift();
    }
    changedAt = now;
    redone.length = 0;
  }

  function restore(from: Snapshot[], to: Snapshot[]): void {
    const snapshot = from.pop();
    if (!snapshot) return;
    to.push({ runs, isRich, selection });
    ({ runs, isRich } = snapshot);
    if (!isRich) runs = plainRuns(RichText.text(runs));
    pending = undefined;
    show(snapshot.selection);
  }

  /** Takes over what the page has changed in the field. */
  function applyInput(): void {
    if (isComposing) return;
    const next = field.textContent;
    const caret = selectionIn(field)?.end ?? next.length;
    const { replaced, inserted } = typedChange(shownText(RichText.text(runs)), next, caret);
    const style = typingStyle(replaced.start === replaced.end ? replaced : selection);
    remember(true);
    runs = RichText.replacing(runs, replaced, inserted, style);
    pending = undefined;
    if (isDragging) publish();
    else show({ start: caret, end: caret });
  }

  /**
   * Takes over a change of the letters as soon as it is seen, which may be before the input event or
   * without one.
   */
  function catchUp(): void {
    if (field.textContent !== shownText(RichText.text(runs))) applyInput();
  }

  /** The letters may be the same, and yet not stand as they were painted. */
  function inputCame(): void {
    if (field.innerHTML !== painted) applyInput();
  }

  /** Puts a text in the place of a range, and the caret behind it. */
  function replace(range: TextRange, text: string, coalesces: boolean): void {
    const style = typingStyle(range);
    remember(coalesces);
    runs = RichText.replacing(runs, range, text, style);
    pending = undefined;
    const caret = range.start + text.length;
    show({ start: caret, end: caret });
    revealCaret(field);
  }

  function insert(text: string): void {
    const range = selectionIn(field);
    if (range) replace(range, text, false);
  }

  /** What a key does is done here: between two writing directions the page would take other letters. */
  function inputBegins(event: InputEvent): void {
    isDragging = event.inputType === "deleteByDrag";
    const selected = isComposing ? undefined : selectionIn(field);
    const edit = selected && typedEdit(event, RichText.text(runs), selected);
    if (!edit) return;
    event.preventDefault();
    const { start, end } = edit.replaced;
    if (start < end || edit.inserted !== "") replace(edit.replaced, edit.inserted, true);
  }

  /** Takes over what others have made of the text. An undo brings back what was typed before. */
  function follow(stored: TextSessionOptions["edit"]): void {
    const before = RichText.text(runs);
    const isOwn = stored.draft === before && stored.runs === (isRich ? runs : undefined);
    if (isOwn || isComposing) return;
    remember(false);
    // What is typed now is a step of its own.
    changedAt = 0;
    isRich = stored.runs !== undefined;
    runs = stored.runs ?? plainRuns(stored.draft);
    pending = undefined;
    const { length } = stored.draft;
    const isAll = selection.end - selection.start === before.length;
    selection = isAll
      ? { start: 0, end: length }
      : { start: Math.min(selection.start, length), end: Math.min(selection.end, length) };
    paint(selection);
    refresh();
  }

  /** The same for the text's style, and for the box in which its lines break. */
  function restyle(next: CanvasShapeModel): void {
    if (next === shape) return;
    shape = next;
    baseStyle = RichText.baseStyle(shape);
    if (!isRich) runs = plainRuns(RichText.text(runs));
    repaint();
    refresh();
  }

  function refocus(): void {
    field.focus({ preventScroll: true });
    placeSelection(field, selection);
  }

  function format(action: FormatAction): void {
    // A colour is dragged in the picker, which keeps the focus.
    if (action.kind !== "color") refocus();
    const hasRange = selection.end > selection.start;
    if (action.kind === "clearFormatting") {
      if (!hasRange) return;
      remember(false);
      runs = plainRuns(RichText.text(runs));
      isRich = false;
      show(selection);
      return;
    }
    const first = typingStyle(selection);
    const change = styleChange(action, first);
    if (!hasRange) {
      isRich = true;
      pending = { ...first, ...change(first) };
      refresh();
      return;
    }
    remember(action.kind === "color");
    isRich = true;
    runs = RichText.styling(runs, selection, change);
    publish();
    repaint();
  }

  selection = { start: 0, end: RichText.text(runs).length };
  paint(selection);
  refocus();
  refresh();

  return {
    refresh,
    refocus,
    follow,
    restyle,
    inputCame,
    catchUp,
    insert,
    format,
    undo: () => restore(undone, redone),
    redo: () => restore(redone, undone),
    inputBegins,
    compositionStarted: () => {
      isComposing = true;
      field.dataset["composing"] = "";
    },
    compositionEnded: () => {
      isComposing = false;
      delete field.dataset["composing"];
      applyInput();
    },
  };
}
