import { type ReactElement, useLayoutEffect, useRef, useState } from "react";
import type { EditorStore } from "../store/EditorStore.ts";
import { pastedText } from "../text/pastedText.ts";
import { TranslationDraft } from "./TranslationDraft.ts";
import styles from "./translations.module.css";

/** The wait after the last keystroke. */
const COMMIT_DELAY_MS = 300;

interface TranslationTextEditorProps {
  readonly store: EditorStore;
  /** The text and its language, by `cellOf`. */
  readonly cell: string;
  readonly label: string;
  /** The project's text. */
  readonly value: string;
  readonly placeholder?: string;
  readonly autoFocus?: boolean;
  /** What is typed first takes the place of the whole text. */
  readonly isReplaced?: boolean;
  readonly onCommit: (text: string) => void;
  /** Called when the field is left. */
  readonly onDone?: () => void;
}

/** A text of one language. What is typed is kept however the field is left. */
export function TranslationTextEditor(props: TranslationTextEditorProps): ReactElement {
  const { store, cell, label, value, placeholder = label, onCommit, onDone } = props;
  const { autoFocus = true, isReplaced = false } = props;
  const draft = useRef(TranslationDraft.of(value));
  const [text, setText] = useState(value);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  const commit = () => {
    clearTimeout(timer.current);
    if (!TranslationDraft.isDue(draft.current)) return;
    draft.current = TranslationDraft.sending(draft.current);
    onCommit(draft.current.over);
  };
  const latestCommit = useRef(commit);
  useLayoutEffect(() => {
    latestCommit.current = commit;
  });
  useLayoutEffect(() => {
    draft.current = TranslationDraft.following(draft.current, value);
    setText(draft.current.text);
  }, [value]);
  const leave = useRef(() => {});
  useLayoutEffect(
    () => () => {
      latestCommit.current();
      leave.current();
    },
    [],
  );

  const field = useRef<HTMLTextAreaElement>(null);
  // At once: the key that has opened the field is typed into it.
  useLayoutEffect(() => {
    const { current } = field;
    if (!current) return;
    // Typing goes on at the text's end, however the field gets the focus.
    current.setSelectionRange(isReplaced ? 0 : current.value.length, current.value.length);
    if (autoFocus) current.focus();
  }, [autoFocus, isReplaced]);

  return (
    <textarea
      ref={field}
      aria-label={label}
      placeholder={placeholder}
      dir="auto"
      spellCheck={false}
      className={styles.editor}
      value={text}
      onChange={(event) => {
        draft.current = { ...draft.current, text: event.target.value };
        setText(event.target.value);
        clearTimeout(timer.current);
        timer.current = setTimeout(() => latestCommit.current(), COMMIT_DELAY_MS);
      }}
      onPaste={(event) => {
        event.preventDefault();
        const pasted = pastedText(event.clipboardData);
        // As if it was typed: the field's own undo takes it back.
        if (pasted) document.execCommand("insertText", false, pasted);
      }}
      onFocus={() => {
        leave.current = store.getState().typeInField(cell);
      }}
      onBlur={(event) => {
        commit();
        // In a window that loses the focus, the field keeps it: the user comes back to it.
        if (document.activeElement === event.target) return;
        leave.current();
        draft.current = TranslationDraft.of(draft.current.over);
        setText(draft.current.text);
        onDone?.();
      }}
    />
  );
}
