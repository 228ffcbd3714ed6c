import type { ReactElement, Ref } from "react";
import { TELLS_EACH_LETTER } from "../leaveField.ts";
import styles from "./TextField.module.css";

interface TextProps {
  readonly label: string;
  readonly value: string;
  /** Says that the text can't be used as it is. */
  readonly invalid?: boolean;
  readonly onChange: (text: string) => void;
}

interface TextFieldProps extends TextProps {
  readonly ref?: Ref<HTMLInputElement>;
  readonly type?: "text" | "url";
  readonly placeholder?: string;
  readonly disabled?: boolean;
  /** Takes the focus with its text selected when it appears. */
  readonly selectOnOpen?: boolean;
  /** Small letters become capitals as they are typed. */
  readonly capitals?: boolean;
  readonly onEnter?: () => void;
}

/** A one-line text of a dialog. */
export function TextField(props: TextFieldProps): ReactElement {
  return (
    <input
      {...TELLS_EACH_LETTER}
      ref={props.ref}
      type={props.type ?? "text"}
      aria-label={props.label}
      aria-invalid={props.invalid}
      placeholder={props.placeholder}
      disabled={props.disabled}
      autoComplete="off"
      spellCheck={false}
      className={styles.field}
      value={props.value}
      autoFocus={props.selectOnOpen}
      onFocus={(event) => {
        if (props.selectOnOpen) event.target.select();
      }}
      onChange={({ target }) => {
        if (props.capitals) capitalize(target);
        props.onChange(target.value);
      }}
      onKeyDown={(event) => {
        if (event.key !== "Enter" || event.nativeEvent.isComposing || !props.onEnter) return;
        // Else the key would also press the button that gets the focus back from a closed dialog.
        event.preventDefault();
        props.onEnter();
      }}
    />
  );
}

/** Changes the text in place: one that its owner changed would send the caret to its end. */
function capitalize(field: HTMLInputElement): void {
  const { selectionStart, selectionEnd } = field;
  field.value = field.value.toUpperCase();
  field.setSelectionRange(selectionStart, selectionEnd);
}

/** A text of several lines. */
export function TextArea({ rows, ...props }: TextProps & { readonly rows: number }): ReactElement {
  return (
    <textarea
      {...TELLS_EACH_LETTER}
      aria-label={props.label}
      aria-invalid={props.invalid}
      rows={rows}
      spellCheck={false}
      className={styles.area}
      value={props.value}
      onChange={(event) => props.onChange(event.target.value)}
    />
  );
}
