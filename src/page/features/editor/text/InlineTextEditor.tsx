import {
  type ClipboardEvent,
  type KeyboardEvent,
  type ReactElement,
  type SyntheticEvent,
  useEffect,
  useLayoutEffect,
  useRef,
  useState,
} from "react";
import { useStore } from "zustand";
import { CodableColor } from "#domain/document/fills/CodableColor.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import type { TextVerticalAlign } from "#domain/document/shapes/textAligns.ts";
import { inLanguage, textLanguage } from "#domain/text/textLanguage.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { panelOpen } from "#page/ui/keyboardOwnership.ts";
import { letterFormsLanguage } from "#render/text/letterFormsLanguage.ts";
import { textEditorStyle } from "#render/text/measureText.ts";
import type { EditorStore } from "../store/EditorStore.ts";
import { TextEdit } from "../store/TextEdit.ts";
import { createTextSession, type TextSelection, type TextSession } from "./createTextSession.ts";
import { extendByLine, hasWrappedLines, moveCaret, moveToLineEnd } from "./fieldText.ts";
import styles from "./InlineTextEditor.module.css";
import { pastedText } from "./pastedText.ts";
import { RichTextFormatBar } from "./RichTextFormatBar.tsx";
import { reopenAfterPress } from "./reopenAfterPress.ts";
import { selectBeyond } from "./selectBeyond.ts";
import { selectFromBeside } from "./selectFromBeside.ts";
import { TextCaret } from "./TextCaret.tsx";
import { TextHighlight } from "./TextHighlight.tsx";
import { typesetting } from "./typesetting.ts";

/** A text too tall for its box begins at the top, as in the drawing. */
const VERTICAL_ALIGN: Readonly<Record<TextVerticalAlign, string>> = {
  top: "start",
  center: "safe center",
  bottom: "safe end",
};

interface InlineTextEditorProps {
  readonly store: EditorStore;
  /** The edited text, as the viewed language shows it. */
  readonly shape: CanvasShapeModel;
  readonly displayScale: number;
}

/** Types over a text on the canvas, with the letters where the drawing will have them. */
export function InlineTextEditor(props: InlineTextEditorProps): ReactElement | null {
  const { store, displayScale } = props;
  const shape = useWordsLanguage(store, props.shape);
  const [field, setField] = useState<HTMLDivElement | null>(null);
  // The shape may come back with another style, which must not begin the edit anew.
  const [edited] = useState(shape);
  const session = useRef<TextSession>(undefined);
  const [selection, setSelection] = useState<TextSelection>();
  const localeCode = useStore(store, ({ textEdit }) => textEdit?.localeCode);
  const measured = textEditorStyle(useTypedShape(store, shape));

  useLayoutEffect(() => {
    const { textEdit, updateTextDraft } = store.getState();
    if (!field || !textEdit) return undefined;
    const opened = createTextSession({
      field,
      shape: edited,
      edit: textEdit,
      onChange: updateTextDraft,
      onSelect: setSelection,
    });
    session.current = opened;
    const stop = followPage(field, opened, store);
    const unsubscribe = store.subscribe((state) => state.textEdit && opened.follow(state.textEdit));
    return () => {
      session.current = undefined;
      unsubscribe();
      stop();
    };
  }, [store, field, edited]);

  useLayoutEffect(() => session.current?.restyle(shape), [shape]);

  // The format bar stays above the text at another zoom.
  useEffect(() => session.current?.refresh(), [displayScale]);

  if (!measured) return null;
  const { fontScale } = measured;
  const scale = displayScale * fontScale;
  const color = selection?.style.color ?? shape.colorData;
  return (
    <>
      <div
        className={styles.box}
        style={{
          left: shape.x * displayScale,
          top: shape.y * displayScale,
          width: shape.width / fontScale,
          height: shape.height / fontScale,
          scale,
          justifyContent: VERTICAL_ALIGN[shape.textVerticalAlign ?? "center"],
        }}
        onPointerDown={stopPropagation}
        onDoubleClick={stopPropagation}
        onMouseDown={(event) => {
          if (field && event.target === event.currentTarget) selectFromBeside(field, event);
        }}
      >
        {field && <TextHighlight field={field} scale={scale} color={color} />}
        <div
          ref={setField}
          role="textbox"
          aria-multiline
          aria-label={t("Text")}
          // In a left-to-right field the browser loses letters typed over right-to-left lines.
          dir="auto"
          lang={localeCode && letterFormsLanguage(localeCode)}
          contentEditable="plaintext-only"
          suppressContentEditableWarning
          spellCheck={false}
          className={styles.field}
          style={{ ...typesetting(shape, measured), color: CodableColor.css(shape.colorData) }}
          onKeyDown={(event) => onKeyDown(event, session.current, store)}
          onPaste={(event) => onPaste(event, session.current)}
        />
        {selection && field && <TextCaret field={field} scale={scale} color={color} />}
      </div>
      {selection && field && (
        <RichTextFormatBar
          {...selection}
          field={field}
          onFormat={(action) => session.current?.format(action)}
          onFocusAway={() => session.current?.refocus()}
        />
      )}
    </>
  );
}

/** Words that the language doesn't have yet are its own from the first letter on. */
function useWordsLanguage(store: EditorStore, shape: CanvasShapeModel): CanvasShapeModel {
  const language = useStore(store, ({ textEdit }) =>
    textEdit && textEdit.draft !== shape.text ? textLanguage(textEdit.localeCode) : shape.language,
  );
  return inLanguage(shape, language);
}

/** A text that shrinks to fit is drawn at another scale after every letter. */
function useTypedShape(store: EditorStore, shape: CanvasShapeModel): CanvasShapeModel {
  const edit = useStore(store, ({ textEdit }) => (shape.shrinkToFit ? textEdit : undefined));
  return edit ? TextEdit.shown(shape, edit) : shape;
}

/** The events that the page has for the field beside those that React passes on. */
function followPage(field: HTMLElement, session: TextSession, store: EditorStore): () => void {
  const listening = new AbortController();
  const { signal } = listening;
  document.addEventListener("selectionchange", session.refresh, { signal });
  // The format bar goes along with the text.
  document.addEventListener("scroll", session.refresh, { signal, capture: true });
  field.addEventListener("beforeinput", session.inputBegins, { signal });
  field.addEventListener("input", session.inputCame, { signal });
  field.addEventListener("compositionstart", session.compositionStarted, { signal });
  field.addEventListener("compositionend", session.compositionEnded, { signal });
  // The application menu's Undo and Redo.
  const restore = (event: InputEvent) => {
    const restores = { historyUndo: session.undo, historyRedo: session.redo }[event.inputType];
    if (!restores) return;
    event.preventDefault();
    restores();
  };
  field.addEventListener("beforeinput", restore, { signal });
  field.addEventListener("pointerdown", (press) => selectBeyond(field, press), { signal });
  // This comes before what was typed elsewhere becomes an edit.
  const press = (event: PointerEvent) => {
    const isInText = event.target instanceof Node && field.contains(event.target);
    if (isInText && document.activeElement !== field) reopenAfterPress(store, event);
  };
  window.addEventListener("pointerdown", press, { signal, capture: true });
  // The browser doesn't tell of every letter that it deletes between two writing directions.
  const changes = new MutationObserver(session.catchUp);
  changes.observe(field, { subtree: true, childList: true, characterData: true });
  return () => {
    listening.abort();
    changes.disconnect();
  };
}

function onKeyDown(
  event: KeyboardEvent<HTMLElement>,
  session: TextSession | undefined,
  store: EditorStore,
): void {
  // The keys of a composition belong to the input method.
  if (!session || event.nativeEvent.isComposing) return;
  const { key, shiftKey, ctrlKey, altKey, metaKey } = event;
  const letter = key.toLowerCase();
  if (key === "Escape" && panelOpen()) return;
  if (key === "Escape" || (key === "Enter" && shiftKey)) {
    event.preventDefault();
    store.getState().commitTextEdit();
  } else if (key === "Enter") {
    event.preventDefault();
    session.insert("\n");
  } else if (key === "End" && !ctrlKey && !altKey) {
    event.preventDefault();
    moveToLineEnd(event.currentTarget, shiftKey);
  } else if ((key === "ArrowLeft" || key === "ArrowRight") && !shiftKey && !altKey && !metaKey) {
    event.preventDefault();
    const direction = key === "ArrowLeft" ? "left" : "right";
    moveCaret(event.currentTarget, direction, ctrlKey ? "word" : "character");
  } else if ((key === "ArrowUp" || key === "ArrowDown") && shiftKey && !ctrlKey && !altKey) {
    // Where none wraps, the page does it itself, and keeps its column over shorter lines.
    if (!hasWrappedLines(event.currentTarget)) return;
    event.preventDefault();
    extendByLine(key === "ArrowUp" ? "backward" : "forward");
  } else if (ctrlKey && !altKey && (letter === "z" || letter === "y")) {
    event.preventDefault();
    event.stopPropagation();
    if (letter === "y" || shiftKey) session.redo();
    else session.undo();
  }
}

/** Pastes only the characters, never their formatting. A picture has none, and replaces nothing. */
function onPaste(event: ClipboardEvent, session: TextSession | undefined): void {
  event.preventDefault();
  const text = pastedText(event.clipboardData);
  if (text !== "") session?.insert(text);
}

function stopPropagation(event: SyntheticEvent): void {
  event.stopPropagation();
}
