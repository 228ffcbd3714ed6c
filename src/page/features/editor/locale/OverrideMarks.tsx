/** Small capsules that mark what belongs to a language other than the base. */
import type { ReactElement, ReactNode } from "react";
import { Tip } from "#page/ui/Tip.tsx";
import styles from "./OverrideMarks.module.css";

interface LocalePillProps {
  readonly title?: string;
  readonly children: ReactNode;
}

export function LocalePill({ title, children }: LocalePillProps): ReactElement {
  return (
    <Tip label={title}>
      <span className={styles.pill}>{children}</span>
    </Tip>
  );
}

interface RowOverrideBadgeProps {
  readonly count: number;
  readonly language: string;
  readonly onSelect: () => void;
}

/** Counts the shapes of a row that the shown language overrides; a click selects them. */
export function RowOverrideBadge({
  count,
  language,
  onSelect,
}: RowOverrideBadgeProps): ReactElement {
  const shapes = count === 1 ? "1 shape" : `${count} shapes`;
  const label = `${shapes} overridden for ${language} — click to select them`;
  return (
    <Tip label={label}>
      <button
        type="button"
        aria-label={label}
        className={styles.badge}
        onPointerDown={(event) => event.stopPropagation()}
        onClick={onSelect}
      >
        <LocalePill>
          <span className={styles.dot} />
          {count}
        </LocalePill>
      </button>
    </Tip>
  );
}
