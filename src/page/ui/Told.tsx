import type { ReactElement, ReactNode } from "react";
import styles from "./Told.module.css";

interface ToldProps {
  /** Whether only assistive technology tells it. */
  readonly unseen?: boolean;
  readonly children: ReactNode;
}

/**
 * What an action has brought. It stays on the page while there is nothing to tell: assistive technology
 * tells of what changes in an element, not of one that comes with its text.
 */
export function Told({ unseen = false, children }: ToldProps): ReactElement {
  return (
    <div role="status" aria-live="polite" className={unseen ? styles.unseen : styles.told}>
      {children}
    </div>
  );
}
