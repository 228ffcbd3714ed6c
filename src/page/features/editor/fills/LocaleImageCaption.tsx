import type { ReactElement } from "react";
import { t } from "#page/lib/interfaceLanguage.ts";
import { TextButton } from "#page/ui/controls/layout.tsx";
import { Icon } from "#page/ui/Icon.tsx";
import styles from "./fills.module.css";

/** The picture that a fill has in the viewed language, which isn't the base one. */
export interface LocaleImage {
  readonly localeCode: string;
  readonly languageName: string;
  readonly baseLanguageName: string;
  /** Whether the language has a picture of its own. */
  readonly isOverridden: boolean;
  /** Goes back to the base language's picture. */
  readonly onReset: () => void;
}

export function LocaleImageCaption({
  localeImage,
}: {
  readonly localeImage: LocaleImage;
}): ReactElement {
  const { languageName, baseLanguageName, isOverridden, onReset } = localeImage;
  if (!isOverridden) {
    return (
      <p className={styles.hint}>
        {t(
          "%@ uses the %@ image. Replace it to give %@ its own.",
          languageName,
          baseLanguageName,
          languageName,
        )}
      </p>
    );
  }
  return (
    <>
      <p className={styles.ownImage}>
        <Icon name="globe" size={12} />
        {t("%@ uses its own image.", languageName)}
      </p>
      <TextButton onClick={onReset}>{t("Use %@ Image", baseLanguageName)}</TextButton>
    </>
  );
}
