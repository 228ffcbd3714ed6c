import type { ReactElement } from "react";
import { Icon, type IconName } from "../Icon.tsx";
import styles from "./toggles.module.css";

interface CheckboxProps {
  readonly label: string;
  /** The label is for assistive technology only: what stands beside the box tells its meaning. */
  readonly bare?: boolean;
  readonly icon?: IconName | undefined;
  readonly checked: boolean;
  readonly disabled?: boolean;
  readonly onChange: (checked: boolean) => void;
}

/** The browser's own: a plan of an upload shows a hundred of them at once. */
export function Checkbox(props: CheckboxProps): ReactElement {
  return (
    <label className={styles.labelled}>
      <input
        type="checkbox"
        className={props.bare ? styles.bareBox : styles.box}
        aria-label={props.bare ? props.label : undefined}
        checked={props.checked}
        disabled={props.disabled}
        onChange={(event) => props.onChange(event.target.checked)}
      />
      {props.icon && (
        <span className={styles.muted}>
          <Icon name={props.icon} size={12} />
        </span>
      )}
      {!props.bare && <span className={styles.text}>{props.label}</span>}
    </label>
  );
}
