/*
 * Offers the two ways to start a project as a pair of toggle buttons. The component holds no
 * state: the parent passes the chosen mode in, hears of a click through onChange and must pass the
 * new mode back for the check mark to move.
 */
import type { ReactElement } from "react";
import { t } from "#page/lib/interfaceLanguage.ts";
import { Icon, type IconName } from "#page/ui/Icon.tsx";
import styles from "./ModeCards.module.css";

export type NewProjectMode = "template" | "blank";

/**
 * The titles are translated once, as the module loads, so they keep the language that applied at
 * that moment.
 */
const MODES: readonly {
  readonly mode: NewProjectMode;
  readonly title: string;
  readonly subtitle: string;
  readonly icon: IconName;
}[] = [
  {
    mode: "template",
    title: t("Template"),
    subtitle: t("Pre-designed layouts"),
    icon: "shapes",
  },
  { mode: "blank", title: t("Blank"), subtitle: t("Set up your own rows"), icon: "dashedRect" },
];

interface ModeCardsProps {
  readonly mode: NewProjectMode;
  readonly onChange: (mode: NewProjectMode) => void;
}

/**
 * Clicking the card already chosen calls onChange too, with the same mode.
 */
export function ModeCards({ mode: chosen, onChange }: ModeCardsProps): ReactElement {
  return (
    <div className={styles.cards}>
      {MODES.map(({ mode, title, subtitle, icon }) => (
        <button
          key={mode}
          type="button"
          aria-pressed={mode === chosen}
          className={styles.card}
          onClick={() => onChange(mode)}
        >
          <span className={styles.icon}>
            <Icon name={icon} size={20} />
          </span>
          <span className={styles.text}>
            <span className={styles.title}>{title}</span>
            <span className={styles.subtitle}>{subtitle}</span>
          </span>
          {mode === chosen && <Icon name="check" />}
        </button>
      ))}
    </div>
  );
}
