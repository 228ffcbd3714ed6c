/*
 * Renders a link with a target of its own, so the page stays where it is; `noreferrer` withholds
 * both referrer and opener.
 */
import type { ReactElement, ReactNode } from "react";
import styles from "./LinkButton.module.css";

interface ExternalLinkProps {
  readonly href: string;
  readonly children: ReactNode;
}

/** Opens in the system's browser. */
export function ExternalLink({ href, children }: ExternalLinkProps): ReactElement {
  return (
    <a href={href} target="_blank" rel="noreferrer" className={styles.link}>
      {children}
    </a>
  );
}
