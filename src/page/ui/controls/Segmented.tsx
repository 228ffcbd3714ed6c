/*
 * Lets the user pick one of several string values in a radio group drawn as segments. An option
 * with an icon shows the icon and has its label as tooltip and accessible name, while one without
 * shows the label as text. One direction goes both to the library's provider and to the `dir`
 * attribute, so that the arrow keys agree with the layout.
 */
import { DirectionProvider, useDirection } from "@base-ui/react/direction-provider";
import { Radio } from "@base-ui/react/radio";
import { RadioGroup } from "@base-ui/react/radio-group";
import type { ReactElement } from "react";
import { classes } from "../classes.ts";
import { Icon, type IconName } from "../Icon.tsx";
import { Tip } from "../Tip.tsx";
import { keepOwnKeys } from "./keepOwnKeys.ts";
import styles from "./Segmented.module.css";

export interface SegmentedOption<Value extends string> {
  readonly value: Value;
  readonly label: string;
  readonly icon?: IconName;
}

interface SegmentedProps<Value extends string> {
  readonly label: string;
  readonly value: Value | undefined;
  readonly options: readonly SegmentedOption<Value>[];
  readonly onChange: (value: Value) => void;
  readonly disabled?: boolean;
  /** Set where left and right are those of the canvas: nothing is mirrored. */
  readonly leftToRight?: boolean;
}

export function Segmented<Value extends string>(props: SegmentedProps<Value>): ReactElement {
  // A single icon among the options is enough to lose the wide style.
  const textOnly = props.options.every((option) => !option.icon);
  // Read outside the provider below, so this is the direction of the surroundings.
  const own = useDirection();
  const direction = props.leftToRight ? "ltr" : own;
  return (
    <DirectionProvider direction={direction}>
      <RadioGroup
        dir={direction}
        aria-label={props.label}
        className={classes(styles.segmented, textOnly && styles.wide)}
        value={props.value ?? ""}
        disabled={props.disabled ?? false}
        onValueChange={(value) => {
          // The cast holds because the group's values come from `options`.
          if (value !== props.value) props.onChange(value as Value);
        }}
        onKeyDown={keepOwnKeys}
      >
        {props.options.map(({ value, label, icon }) => (
          <Tip key={value} label={icon && label}>
            <Radio.Root
              value={value}
              aria-label={label}
              {...(props.disabled && { tabIndex: -1 })}
              className={classes(styles.segment, icon && styles.iconSegment)}
            >
              {icon ? <Icon name={icon} /> : label}
            </Radio.Root>
          </Tip>
        ))}
      </RadioGroup>
    </DirectionProvider>
  );
}
