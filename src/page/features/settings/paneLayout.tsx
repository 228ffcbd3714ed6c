/** What the panes are built from. */
import type { ReactElement, ReactNode, Ref } from "react";
import styles from "./paneLayout.module.css";

interface Children {
  readonly children: ReactNode;
}

/** A card with the fields, switches and notes of one topic. */
export function Group({ children }: Children): ReactElement {
  return <div className={styles.group}>{children}</div>;
}

/** One line: what it is about, and its controls at the trailing edge. */
export function Field({ label, children }: Children & { readonly label: string }): ReactElement {
  return (
    <div className={styles.field}>
      <span>{label}</span>
      <div className={styles.controls}>{children}</div>
    </div>
  );
}

/** Heads a group. */
export function SectionHeading({ children }: Children): ReactElement {
  return <h3 className={styles.heading}>{children}</h3>;
}

/** Explains the field above it, within its group. */
export function Note({
  ref,
  children,
}: Children & { readonly ref?: Ref<HTMLParagraphElement> }): ReactElement {
  return (
    <p ref={ref} className={styles.note}>
      {children}
    </p>
  );
}

/** Explains a whole group, below it. */
export function Footnote({ children }: Children): ReactElement {
  return <p className={styles.footnote}>{children}</p>;
}
