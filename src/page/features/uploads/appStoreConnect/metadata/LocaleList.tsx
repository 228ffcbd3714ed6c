/*
 * Renders a button for each language of the version, pressed for the one shown. It holds no state
 * of its own: the parent passes in the shown locale and learns of a click through onChange.
 */
import type { ReactElement } from "react";
import { ASCAppInfoLocaleDraft } from "#domain/appStoreConnect/metadata/ASCAppInfoLocaleDraft.ts";
import type { ASCMetadataEdits } from "#domain/appStoreConnect/metadata/ASCMetadataEdits.ts";
import { ASCVersionLocaleDraft } from "#domain/appStoreConnect/metadata/ASCVersionLocaleDraft.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import styles from "./LocaleList.module.css";

interface LocaleListProps {
  readonly locales: readonly string[];
  /**
   * When undefined, no button is pressed.
   */
  readonly shown: string | undefined;
  readonly edits: ASCMetadataEdits;
  readonly versionId: string;
  readonly onChange: (locale: string) => void;
}

/** The languages of a version, with a mark on those that have something to save. */
export function LocaleList(props: LocaleListProps): ReactElement {
  const { locales, shown, edits, versionId, onChange } = props;
  // Version drafts count only for the shown version, but app info counts whichever version is
  // shown, as it is shared. A changed app name in de-DE therefore marks de-DE under each version
  // that lists it, while changed release notes mark it under their own version alone.
  const changed = new Set(
    [
      ...edits.versions.filter(
        (draft) => draft.versionId === versionId && ASCVersionLocaleDraft.isChanged(draft),
      ),
      ...edits.appInfos.filter(ASCAppInfoLocaleDraft.isChanged),
    ].map(({ locale }) => locale),
  );
  return (
    <nav aria-label={t("Locales")} className={styles.list}>
      <h3 className={styles.heading}>{t("Locales")}</h3>
      {locales.map((locale) => (
        <button
          key={locale}
          type="button"
          aria-pressed={locale === shown}
          className={styles.locale}
          onClick={() => onChange(locale)}
        >
          {locale}
          {changed.has(locale) && (
            <span role="img" aria-label={t("Unsaved changes")} className={styles.dot} />
          )}
        </button>
      ))}
    </nav>
  );
}
