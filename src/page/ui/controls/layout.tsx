/** Pieces that arrange the controls of the properties bar, of panels and of inspector sections. */
import { type ComponentProps, type ReactElement, type ReactNode, useContext } from "react";
import { Button } from "../Button.tsx";
import { classes } from "../classes.ts";
import { Icon, type IconName } from "../Icon.tsx";
import { BareSections } from "./contexts.ts";
import styles from "./layout.module.css";

interface Children {
  readonly children: ReactNode;
}

/** A pill in the bar; inside an inspector section a plain row that wraps. */
export function Section({ children }: Children): ReactElement {
  const bare = useContext(BareSections);
  return <div className={bare ? styles.bareSection : styles.section}>{children}</div>;
}

/** Controls that stay together on a line. */
export function Group({ label, children }: Children & { readonly label?: string }): ReactElement {
  return (
    <div className={styles.group}>
      {label && <span className={styles.muted}>{label}</span>}
      {children}
    </div>
  );
}

export function Separator(): ReactElement {
  return <div className={styles.separator} />;
}

export function Divider(): ReactElement {
  return <div className={styles.divider} />;
}

/** Heads a group of controls inside a panel. */
export function SectionTitle({ children }: Children): ReactElement {
  return <h3 className={styles.sectionTitle}>{children}</h3>;
}

/** Controls of a panel, one below the other. */
export function Stack({ children }: Children): ReactElement {
  return <div className={styles.stack}>{children}</div>;
}

/** Controls side by side, as many to a line as there is room for. */
export function Line({ children }: Children): ReactElement {
  return <div className={styles.line}>{children}</div>;
}

interface RowProps extends Children {
  readonly label: ReactNode;
  /** The least width; longer labels, as some languages have them, take more. */
  readonly labelWidth?: number;
  /** The controls stand at the trailing edge, as in a form. */
  readonly trailing?: boolean;
  /** The controls go below the label where they have no room beside it, as long choices do. */
  readonly wraps?: boolean;
}

export function Row({
  label,
  labelWidth = 76,
  trailing = false,
  wraps = false,
  children,
}: RowProps): ReactElement {
  const kind = trailing ? styles.formRow : wraps ? styles.wrappingRow : styles.labelledRow;
  return (
    <div className={classes(styles.row, kind)}>
      <span
        className={classes(styles.muted, trailing && styles.leading)}
        style={trailing ? undefined : { minWidth: labelWidth }}
      >
        {label}
      </span>
      <div className={classes(styles.rowControls, trailing && styles.trailing)}>{children}</div>
    </div>
  );
}

export function TextButton({
  icon,
  children,
  ...rest
}: ComponentProps<typeof Button> & { readonly icon?: IconName }): ReactElement {
  return (
    <Button {...rest} className={classes(styles.textButton, rest.className)}>
      {icon && <Icon name={icon} size={12} />}
      {children}
    </Button>
  );
}

/** The accent capsule that leads the properties bar. */
export function Badge({ children }: Children): ReactElement {
  return <div className={styles.badge}>{children}</div>;
}
