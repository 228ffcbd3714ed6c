import type { ReactElement } from "react";
import { t } from "#page/lib/interfaceLanguage.ts";
import { Button } from "../Button.tsx";
import { Icon } from "../Icon.tsx";
import { Tip } from "../Tip.tsx";
import styles from "./PopoverHeader.module.css";

interface PopoverHeaderProps {
  readonly title: string;
  /** A word in a capsule beside the title. */
  readonly badge?: string;
  readonly badgeTitle?: string;
  readonly resetLabel?: string;
  readonly resetTitle: string;
  readonly resetDisabled: boolean;
  readonly onReset: () => void;
}

/** The first line of a panel whose settings can be taken back as a whole. */
export function PopoverHeader(props: PopoverHeaderProps): ReactElement {
  const { title, badge, badgeTitle = badge, resetLabel = t("Reset") } = props;
  return (
    <div className={styles.header}>
      <h2 className={styles.title}>{title}</h2>
      {badge && (
        <Tip label={badgeTitle}>
          <span className={styles.badge}>{badge}</span>
        </Tip>
      )}
      <Tip label={props.resetTitle}>
        <Button
          look="ghost"
          size="tiny"
          className={styles.reset}
          disabled={props.resetDisabled}
          onClick={props.onReset}
        >
          <Icon name="reset" size={12} />
          {resetLabel}
        </Button>
      </Tip>
    </div>
  );
}
