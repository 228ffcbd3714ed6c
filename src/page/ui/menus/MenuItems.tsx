/** The entries of menus and their groups. */
import { Menu as Base } from "@base-ui/react/menu";
import { createContext, type ReactElement, type ReactNode, useContext } from "react";
import { classes } from "../classes.ts";
import { Icon } from "../Icon.tsx";
import { INSIDE_PAGE } from "./insidePage.ts";
import styles from "./Menu.module.css";
import { useClosingAtOnce } from "./useClosingAtOnce.ts";

/** Whether the entries around are marked, so that all of a section's texts start in one line. */
const MarkedSection = createContext(false);

interface MenuSectionProps {
  /**
   * Undefined and an empty string both leave the section without a heading.
   */
  readonly title?: string | undefined;
  /** The marked value; with it the section's radio entries form one set. */
  readonly checked?: string | undefined;
  readonly children: ReactNode;
}

/**
 * Whether `checked` is passed at all, not its value, decides the kind of group. With
 * `checked={undefined}` the section is still a radio set, in which null marks no entry; only
 * leaving the property out gives a plain group.
 */
export function MenuSection(props: MenuSectionProps): ReactElement {
  // Built ahead of the choice below because either kind of group must hold its own label inside
  // it.
  const heading = props.title && (
    <Base.GroupLabel className={styles.heading}>{props.title}</Base.GroupLabel>
  );
  return (
    <>
      <Base.Separator className={styles.rule} />
      {"checked" in props ? (
        <Base.RadioGroup value={props.checked ?? null}>
          {heading}
          <MarkedSection value={true}>{props.children}</MarkedSection>
        </Base.RadioGroup>
      ) : (
        <Base.Group>
          {heading}
          {props.children}
        </Base.Group>
      )}
    </>
  );
}

interface TextMenuItemProps {
  readonly onClick: () => void;
  readonly disabled?: boolean;
  readonly destructive?: boolean;
  /** The keys that do the same. */
  readonly shortcut?: string | undefined;
  readonly children: ReactNode;
}

/**
 * In a marked section the entry begins with an empty mark, so that its text lines up with that of
 * the radio entries beside it.
 */
export function TextMenuItem(props: TextMenuItemProps): ReactElement {
  const isAmongMarked = useContext(MarkedSection);
  return (
    <Base.Item
      className={classes(styles.item, props.destructive && styles.destructive)}
      disabled={props.disabled ?? false}
      onClick={props.onClick}
    >
      {isAmongMarked && <span className={styles.leadingMark} />}
      <span className={styles.content}>{props.children}</span>
      {props.shortcut && <kbd className={styles.shortcut}>{props.shortcut}</kbd>}
    </Base.Item>
  );
}

interface CheckMenuItemProps {
  readonly checked: boolean;
  /**
   * Gets the state asked for, not the present one: an entry with `checked` true calls it with
   * false. The mark changes once the owner passes the new value back.
   */
  readonly onChange: (checked: boolean) => void;
  readonly disabled?: boolean;
  readonly children: ReactNode;
}

/**
 * Base UI keeps a menu open after a checkbox entry is clicked, hence `closeOnClick`.
 */
export function CheckMenuItem(props: CheckMenuItemProps): ReactElement {
  return (
    <Base.CheckboxItem
      closeOnClick
      className={styles.item}
      checked={props.checked}
      disabled={props.disabled ?? false}
      onCheckedChange={(checked) => props.onChange(checked)}
    >
      <span className={styles.content}>{props.children}</span>
      <span className={styles.trailingMark}>
        <Base.CheckboxItemIndicator>
          <Icon name="check" size={12} />
        </Base.CheckboxItemIndicator>
      </span>
    </Base.CheckboxItem>
  );
}

interface RadioMenuItemProps {
  readonly value: string;
  /** Called also when the entry already carries the mark. */
  readonly onClick: () => void;
  readonly children: ReactNode;
}

/**
 * Belongs in a `MenuSection` that is given `checked`, whose group decides which entry shows the
 * mark. That group has no change handler, so a click only runs `onClick`: with `checked` "a",
 * clicking "b" leaves the mark on "a" until the owner passes "b".
 */
export function RadioMenuItem(props: RadioMenuItemProps): ReactElement {
  return (
    <Base.RadioItem
      closeOnClick
      className={styles.item}
      value={props.value}
      onClick={props.onClick}
    >
      <span className={styles.leadingMark}>
        <Base.RadioItemIndicator>
          <Icon name="check" size={12} />
        </Base.RadioItemIndicator>
      </span>
      <span className={styles.content}>{props.children}</span>
    </Base.RadioItem>
  );
}

interface SubmenuItemProps {
  readonly label: ReactNode;
  /** Names the submenu for assistive technology where the label is more than text. */
  readonly name?: string;
  readonly width?: number;
  readonly disabled?: boolean;
  readonly children: ReactNode;
}

/**
 * The popup is still a React child of the menu around it, though a portal moves its elements
 * elsewhere. Clicks in it therefore bubble to the outer popup's `onClick` too, and context reaches
 * it.
 */
export function SubmenuItem(props: SubmenuItemProps): ReactElement {
  // A label "Size" names the submenu "Size" by itself. An element as label without `name` gives
  // undefined, and the popup then gets no `aria-label` at all.
  const name = props.name ?? (typeof props.label === "string" ? props.label : undefined);
  // Concerns this entry's own line in the outer menu. The submenu's entries start again from false
  // below, or they would inherit the indent of a marked section that they are not part of.
  const isAmongMarked = useContext(MarkedSection);
  return (
    <Base.SubmenuRoot disabled={props.disabled ?? false} {...useClosingAtOnce()}>
      <Base.SubmenuTrigger className={styles.item}>
        {isAmongMarked && <span className={styles.leadingMark} />}
        <span className={styles.content}>{props.label}</span>
        <span className={styles.trailingMark}>
          <Icon name="chevronRight" size={12} />
        </span>
      </Base.SubmenuTrigger>
      <Base.Portal>
        <Base.Positioner className={styles.positioner} {...INSIDE_PAGE} alignOffset={-4}>
          <Base.Popup
            data-takes-keys
            {...(name === undefined ? {} : { "aria-label": name })}
            className={styles.popup}
            style={{ minWidth: props.width }}
          >
            <MarkedSection value={false}>{props.children}</MarkedSection>
          </Base.Popup>
        </Base.Positioner>
      </Base.Portal>
    </Base.SubmenuRoot>
  );
}
