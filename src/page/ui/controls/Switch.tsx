/*
 * Draws an on-off switch inside its label, so a press on the words turns it as well. The state is
 * the owner's: the switch shows `checked` and reports the new state, and it stays as it was until
 * the owner passes that back.
 */
import { Switch as Base } from "@base-ui/react/switch";
import type { ReactElement } from "react";
import { classes } from "../classes.ts";
import { Tip } from "../Tip.tsx";
import styles from "./toggles.module.css";

interface SwitchProps {
  readonly label: string;
  readonly checked: boolean;
  readonly onChange: (checked: boolean) => void;
  readonly title?: string | undefined;
  /**
   * Dims nothing by itself: it blocks the switch and gives the whole label the disabled style.
   */
  readonly disabled?: boolean;
  /** The label at the leading edge and the switch at the trailing one, as in a form. */
  readonly spread?: boolean;
}

export function Switch(props: SwitchProps): ReactElement {
  return (
    <Tip label={props.title}>
      <label
        className={classes(
          styles.labelled,
          props.spread && styles.spread,
          props.disabled && styles.disabled,
        )}
      >
        {props.label}
        <Base.Root
          className={styles.switch}
          checked={props.checked}
          disabled={props.disabled ?? false}
          onCheckedChange={(checked) => props.onChange(checked)}
        >
          <Base.Thumb className={styles.knob} />
        </Base.Root>
      </label>
    </Tip>
  );
}
