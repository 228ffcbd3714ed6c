import { Checkbox as Base } from "@base-ui/react/checkbox";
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

export function Checkbox(props: CheckboxProps): ReactElement {
  return (
    <label className={styles.labelled}>
      <Base.Root
        className={styles.box}
        aria-label={props.bare ? props.label : undefined}
        checked={props.checked}
        disabled={props.disabled ?? false}
        onCheckedChange={(checked) => props.onChange(checked)}
      >
        <Base.Indicator className={styles.mark}>
          <Icon name="check" size={10} />
        </Base.Indicator>
      </Base.Root>
      {props.icon && (
        <span className={styles.muted}>
          <Icon name={props.icon} size={12} />
        </span>
      )}
      {!props.bare && <span className={styles.text}>{props.label}</span>}
    </label>
  );
}
