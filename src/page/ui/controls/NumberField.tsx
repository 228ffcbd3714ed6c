/*
 * Draws a text input for a decimal number, with its suffix beside it; the draft and what is
 * committed are the work of `useDraft`.
 */
import type { ReactElement } from "react";
import styles from "./NumberField.module.css";
import { OverrideWash } from "./OverrideWash.tsx";
import { type DraftOptions, useDraft } from "./useDraft.ts";

interface NumberFieldProps extends DraftOptions {
  readonly label: string;
  readonly width?: number;
  readonly suffix?: string | undefined;
  /** The override field that this number belongs to. */
  readonly override?: string | undefined;
}

export function NumberField(props: NumberFieldProps): ReactElement {
  const input = (
    <input
      className={styles.field}
      style={{ width: props.width ?? 44 }}
      aria-label={props.label}
      inputMode="decimal"
      {...useDraft(props)}
    />
  );
  // Keep `override` set or unset while the field is shown: a change between the two moves the
  // input in the tree, and React would build it anew without its draft.
  return (
    <span className={styles.numberField}>
      {props.override ? <OverrideWash field={props.override}>{input}</OverrideWash> : input}
      {props.suffix && <span className={styles.suffix}>{props.suffix}</span>}
    </span>
  );
}
