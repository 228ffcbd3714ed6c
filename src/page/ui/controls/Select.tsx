/*
 * Draws a button with the chosen option's label and opens a list of options, plain or grouped
 * under titles. The sections are flattened into one array, which serves to find the option that
 * shows and, after a pick, the one to report. Both layouts draw their items with `entry`, and
 * `overlayMargins` places a list that covers its button.
 */
import { Select as Base } from "@base-ui/react/select";
import type { CSSProperties, ReactElement } from "react";
import { classes } from "../classes.ts";
import { Icon } from "../Icon.tsx";
import { INSIDE_PAGE } from "../menus/insidePage.ts";
import menuStyles from "../menus/Menu.module.css";
import { useClosingAtOnce } from "../menus/useClosingAtOnce.ts";
import { keepOwnKeys } from "./keepOwnKeys.ts";
import styles from "./Select.module.css";

export interface SelectOption<Value extends string | number> {
  /**
   * The text forms must differ across all sections: of 1 and "1", the first in the list would be
   * taken for both.
   */
  readonly value: Value;
  readonly label: string;
  readonly disabled?: boolean;
}

export interface SelectSection<Value extends string | number> {
  /**
   * Also the React key of its group, so titles must differ.
   */
  readonly title: string;
  readonly options: readonly SelectOption<Value>[];
}

interface SelectProps<Value extends string | number> {
  readonly label: string;
  readonly value: Value | undefined;
  readonly options: readonly SelectOption<Value>[] | readonly SelectSection<Value>[];
  readonly onChange: (value: Value) => void;
  readonly disabled?: boolean;
  readonly width?: number | string;
}

/** A pop-up list. The list works on the values' text forms and reports the option's own value. */
export function Select<Value extends string | number>(props: SelectProps<Value>): ReactElement {
  const sections: SelectSection<Value>[] = [];
  const plain: SelectOption<Value>[] = [];
  for (const entry of props.options) {
    // An entry with an `options` field is a section. The prop's type rules out a mixture, in which
    // the plain entries would not be drawn.
    if ("options" in entry) sections.push(entry);
    else plain.push(entry);
  }
  const all = sections.length > 0 ? sections.flatMap((section) => section.options) : plain;
  // A value that no option has finds nothing. The root then gets null and not undefined, which
  // would leave the library to keep a state of its own.
  const chosen = all.find((option) => String(option.value) === String(props.value));

  return (
    <Base.Root
      value={chosen ? String(chosen.value) : null}
      disabled={props.disabled ?? false}
      modal={false}
      {...useClosingAtOnce()}
      onValueChange={(text) => {
        // A value of 400 is held as "400" and comes back here as text, so the option is looked up
        // to report the number. A text without an option reports nothing.
        const option = all.find(({ value }) => String(value) === text);
        if (option) props.onChange(option.value);
      }}
    >
      <Base.Trigger
        aria-label={props.label}
        className={styles.trigger}
        style={{ width: props.width }}
        onKeyDown={keepOwnKeys}
      >
        <Base.Value className={styles.value}>{chosen?.label}</Base.Value>
        <Icon name="chevronDown" size={12} />
      </Base.Trigger>
      <Base.Portal>
        <Base.Positioner className={menuStyles.positioner} style={overlayMargins} {...INSIDE_PAGE}>
          <Base.Popup data-takes-keys className={classes(menuStyles.popup, styles.popup)}>
            <Base.List>
              {sections.length > 0
                ? sections.map((section) => (
                    <Base.Group key={section.title}>
                      <Base.GroupLabel className={menuStyles.heading}>
                        {section.title}
                      </Base.GroupLabel>
                      {section.options.map(entry)}
                    </Base.Group>
                  ))
                : plain.map(entry)}
            </Base.List>
          </Base.Popup>
        </Base.Positioner>
      </Base.Portal>
    </Base.Root>
  );
}

/**
 * Only its margins keep a list that lies over its button off the window's menu bar. It is level with
 * the button when both are the same.
 */
function overlayMargins({ side }: Base.Positioner.State): CSSProperties | undefined {
  // The side is `none` while the list lies over its button; in other places it gets no margins
  // from here.
  if (side !== "none") return undefined;
  // Measured from the top of the window: a body that begins 28 pixels down gives margins of 32.
  const margin = document.body.getBoundingClientRect().top + 4;
  return { marginTop: margin, marginBottom: margin };
}

/**
 * Called as a plain function by `map`, not used as a component, so the key on the item is the one
 * that React sees in the list.
 */
function entry(option: SelectOption<string | number>): ReactElement {
  return (
    <Base.Item
      key={option.value}
      value={String(option.value)}
      disabled={option.disabled ?? false}
      className={menuStyles.item}
    >
      <span className={menuStyles.leadingMark}>
        <Base.ItemIndicator>
          <Icon name="check" size={12} />
        </Base.ItemIndicator>
      </span>
      <Base.ItemText className={styles.value}>{option.label}</Base.ItemText>
    </Base.Item>
  );
}
