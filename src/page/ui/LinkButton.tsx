/*
 * Renders a real button that shares its style sheet with the external link. The explicit type
 * keeps a press from submitting a form around it.
 */
import type { ReactElement, ReactNode } from "react";
import { classes } from "./classes.ts";
import styles from "./LinkButton.module.css";

interface LinkButtonProps {
  readonly onClick: () => void;
  readonly className?: string | undefined;
  readonly children: ReactNode;
}

/** A small action that stands in a line of text. */
export function LinkButton({ onClick, className, children }: LinkButtonProps): ReactElement {
  return (
    <button type="button" className={classes(styles.link, className)} onClick={onClick}>
      {children}
    </button>
  );
}
