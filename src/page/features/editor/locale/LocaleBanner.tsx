import type { ReactElement } from "react";
import { t } from "#page/lib/interfaceLanguage.ts";
import { Button } from "#page/ui/Button.tsx";
import { Icon } from "#page/ui/Icon.tsx";
import { Panel } from "#page/ui/menus/Panel.tsx";
import { Tip } from "#page/ui/Tip.tsx";
import styles from "./LocaleBar.module.css";
import { LocalePill } from "./OverrideMarks.tsx";

interface LocaleBannerProps {
  readonly language: string;
  /** Counts the project's text shapes. */
  readonly progress: { readonly translated: number; readonly total: number };
  readonly canRevert: boolean;
  readonly onRevert: () => void;
  readonly onEditTranslations?: (() => void) | undefined;
}

/** Says what it means to edit in a language other than the base. */
export function LocaleBanner(props: LocaleBannerProps): ReactElement {
  const { language, onEditTranslations } = props;
  const { translated, total } = props.progress;
  return (
    <div className={styles.banner}>
      <Icon name="globe" />
      <strong className={styles.language}>{language}</strong>
      {total > 0 && <LocalePill>{t("%lld of %lld", translated, total)}</LocalePill>}
      <Panel
        title={t("Language Editing")}
        width={300}
        trigger={
          <Tip label={t("Language Editing")}>
            <button type="button" aria-label={t("Language Editing")} className={styles.help}>
              ?
            </button>
          </Tip>
        }
      >
        <div className={styles.explanation}>
          <p className={styles.heading}>{t("Language Editing")}</p>
          <p>
            {t(
              "Changes here affect only %@. The base language text is shared across all languages — edits to other languages are stored as overrides.",
              language,
            )}
          </p>
          <p>{t("Leave a field empty to fall back to base language")}</p>
        </div>
      </Panel>
      <span className={styles.space} />
      {onEditTranslations && (
        <Button size="tiny" look="ghost" onClick={onEditTranslations}>
          {t("Edit Translations")}
        </Button>
      )}
      <Button
        size="tiny"
        look="ghost"
        disabled={!props.canRevert}
        className={styles.revert}
        onClick={props.onRevert}
      >
        {t("Revert to Base")}
      </Button>
    </div>
  );
}
