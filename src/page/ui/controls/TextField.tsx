import type { ReactElement, Ref } from "react";
import styles from "./TextField.module.css";

interface TextFieldProps {
  readonly ref?: Ref<HTMLInputElement>;
  readonly label: string;
  readonly value: string;
  readonly placeholder?: string;
  readonly disabled?: boolean;
  /** Takes the focus with its text selected when it appears. */
  readonly selectOnOpen?: boolean;
  readonly onChange: (text: string) => void;
  readonly onEnter?: () => void;
}

/** A one-line text of a dialog. */
export function TextField(props: TextFieldProps): ReactElement {
  return (
    <input
      ref={props.ref}
      type="text"
      aria-label={props.label}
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
      onChange={(event) => props.onChange(event.target.value)}
      onKeyDown={(event) => {
        if (event.key !== "Enter" || event.nativeEvent.isComposing || !props.onEnter) return;
        // Else the key would also press the button that gets the focus back from a closed dialog.
        event.preventDefault();
        props.onEnter();
      }}
    />
  );
}
