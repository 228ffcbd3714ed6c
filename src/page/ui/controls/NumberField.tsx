import type { ReactElement } from "react";
import styles from "./NumberField.module.css";
import { OverrideWash } from "./OverrideWash.tsx";
import { useDraft } from "./useDraft.ts";

interface NumberFieldProps {
  /** The model's value, already formatted. */
  readonly value: string;
  /** Receives the text as typed; reading and clamping it is the owner's. */
  readonly onCommit: (text: string) => void;
  /** Receives the text at every keystroke, for a live preview. */
  readonly onLive?: (text: string) => void;
  /** Ends that preview: the typed text was dropped. */
  readonly onDrop?: () => void;
  readonly label: string;
  readonly width?: number;
  readonly suffix?: string | undefined;
  /** The override field that this number belongs to. */
  readonly override?: string | undefined;
}

export function NumberField(props: NumberFieldProps): ReactElement {
  const { draft, setDraft, commit, onKeyDown } = useDraft(props.onCommit, props.onDrop);
  const input = (
    <input
      className={styles.field}
      style={{ width: props.width ?? 44 }}
      aria-label={props.label}
      inputMode="decimal"
      dir="ltr"
      autoComplete="off"
      spellCheck={false}
      value={draft ?? props.value}
      onChange={(event) => {
        setDraft(event.target.value);
        props.onLive?.(event.target.value);
      }}
      onKeyDown={onKeyDown}
      onBlur={commit}
    />
  );
  return (
    <span className={styles.numberField}>
      {props.override ? <OverrideWash field={props.override}>{input}</OverrideWash> : input}
      {props.suffix && <span className={styles.suffix}>{props.suffix}</span>}
    </span>
  );
}
