import { type ReactElement, type ReactNode, useContext } from "react";
import { OverrideMarks } from "./contexts.ts";
import styles from "./OverrideWash.module.css";

interface OverrideWashProps {
  readonly field: string;
  readonly children: ReactNode;
}

/**
 * Washes a control in the language colour while the shown language overrides its field. Only the
 * wash's opacity changes, so a control keeps its draft and focus when it becomes overridden.
 */
export function OverrideWash({ field, children }: OverrideWashProps): ReactElement {
  const tip = useContext(OverrideMarks).get(field);
  return (
    <span className={styles.washed} data-tip={tip}>
      {children}
      <span aria-hidden className={styles.wash} style={{ opacity: tip === undefined ? 0 : 0.16 }} />
    </span>
  );
}
