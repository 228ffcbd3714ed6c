import { type ReactElement, type ReactNode, useRef, useState } from "react";
import { t } from "#page/lib/interfaceLanguage.ts";
import { useNearness } from "#page/lib/useNearness.ts";
import { Checkbox } from "#page/ui/controls/Checkbox.tsx";
import { IconButton } from "#page/ui/controls/IconButton.tsx";
import styles from "./RowPlanCard.module.css";

interface RowPlanCardProps {
  readonly title: string;
  readonly sizeSummary: string;
  /** Says that the row looks made for another store. */
  readonly foreignPlatformHint?: string | undefined;
  readonly isEnabled: boolean;
  readonly onEnabledChange: (isEnabled: boolean) => void;
  readonly expanded: boolean;
  readonly onToggleExpanded: () => void;
  /** The room in pixels, about, that the content takes before it has been seen. */
  readonly contentHeight: number;
  readonly children: ReactNode;
}

/** A card is filled shortly before it is scrolled into view. */
const MARGIN = 200;

/**
 * What an upload does with one row. Its content is drawn once it can almost be seen: all languages of
 * all rows are too much to wait for.
 */
export function RowPlanCard(props: RowPlanCardProps): ReactElement {
  const { title, expanded, foreignPlatformHint } = props;
  const card = useRef<HTMLElement>(null);
  const isNear = useNearness(card, MARGIN, { scrollMargin: MARGIN });
  const [wasNear, setWasNear] = useState(false);
  if (isNear && !wasNear) setWasNear(true);
  return (
    <section ref={card} aria-label={title} className={styles.card}>
      <header className={styles.header}>
        <Checkbox
          bare
          label={t("Upload %@", title)}
          checked={props.isEnabled}
          onChange={props.onEnabledChange}
        />
        <IconButton
          label={expanded ? t("Collapse %@", title) : t("Expand %@", title)}
          icon={expanded ? "chevronDown" : "chevronRight"}
          aria-expanded={expanded}
          onClick={props.onToggleExpanded}
        />
        <h3 className={styles.title}>
          <bdi>{title}</bdi>
        </h3>
        <span className={styles.size}>{props.sizeSummary}</span>
        {foreignPlatformHint !== undefined && (
          <span className={styles.foreign}>{foreignPlatformHint}</span>
        )}
      </header>
      {expanded && (
        <div
          className={styles.content}
          style={wasNear ? undefined : { height: props.contentHeight }}
        >
          {wasNear && props.children}
        </div>
      )}
    </section>
  );
}
