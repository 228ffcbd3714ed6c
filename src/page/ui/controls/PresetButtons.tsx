/*
 * Draws one small button for each option and reports the option that is pressed, even when it is
 * the chosen one already.
 */
import type { ReactElement } from "react";
import { Button } from "../Button.tsx";
import { classes } from "../classes.ts";
import styles from "./PresetButtons.module.css";

interface PresetButtonsProps<Option> {
  readonly options: readonly Option[];
  /**
   * Also the React key, so two options must not share a label.
   */
  readonly label: (option: Option) => string;
  readonly selected: Option | undefined;
  readonly onPick: (option: Option) => void;
}

export function PresetButtons<Option>(props: PresetButtonsProps<Option>): ReactElement {
  return (
    <div className={styles.presets}>
      {props.options.map((option) => {
        // Compared by identity: an equal object that is built anew marks no button.
        const chosen = option === props.selected;
        return (
          <Button
            key={props.label(option)}
            size="tiny"
            aria-pressed={chosen}
            className={classes(styles.preset, chosen && styles.chosen)}
            onClick={() => props.onPick(option)}
          >
            {props.label(option)}
          </Button>
        );
      })}
    </div>
  );
}
