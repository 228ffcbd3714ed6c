import { type ReactElement, useEffect, useLayoutEffect, useRef, useState } from "react";
import { pastedText } from "../text/pastedText.ts";
import { TranslationDraft } from "./TranslationDraft.ts";
import styles from "./translations.module.css";
import { addField } from "./typedTexts.ts";

/** The wait after the last keystroke. */
const COMMIT_DELAY_MS = 300;

interface TranslationTextEditorProps {
  readonly label: string;
  /** The project's text. */
  readonly value: string;
  readonly placeholder?: string;
  readonly autoFocus?: boolean;
  readonly onCommit: (text: string) => void;
  /** Called when the field is left. */
  readonly onDone?: () => void;
}

/** A text of one language. What is typed is kept however the field is left. */
export function TranslationTextEditor(props: TranslationTextEditorProps): ReactElement {
  const { label, value, placeholder = label, autoFocus = true, onCommit, onDone } = props;
  const draft = useRef(TranslationDraft.of(value));
  const [text, setText] = useState(value);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  const commit = () => {
    clearTimeout(timer.current);
    if (!TranslationDraft.isDue(draft.current)) return;
    draft.current = TranslationDraft.sending(draft.current);
    onCommit(draft.current.text);
  };
  const latestCommit = useRef(commit);
  useLayoutEffect(() => {
    latestCommit.current = commit;
  });
  useLayoutEffect(() => {
    draft.current = TranslationDraft.following(draft.current, value);
    setText(draft.current.text);
  }, [value]);
  useLayoutEffect(() => {
    const remove = addField(() => latestCommit.current());
    return () => {
      remove();
      latestCommit.current();
    };
  }, []);

  const field = useRef<HTMLTextAreaElement>(null);
  useEffect(() => {
    const { current } = field;
    if (!current) return;
    // Typing goes on at the text's end, however the field gets the focus.
    current.setSelectionRange(current.value.length, current.value.length);
    if (autoFocus) current.focus();
  }, [autoFocus]);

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
      onBlur={() => {
        commit();
        onDone?.();
      }}
    />
  );
}
