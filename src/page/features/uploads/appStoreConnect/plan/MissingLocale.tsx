/*
 * Draws the note that takes the place of the store localizations when a project language has none.
 * It holds no state: the hint for treatments, the button and the error each depend on a prop of
 * their own. More than one can show at once, such as the button for another try above the error of
 * the last one.
 */
import type { ReactElement } from "react";
import type { Wording } from "#domain/core/Wording.ts";
import { LinkButton } from "#page/ui/LinkButton.tsx";
import { message, t } from "#page/lib/interfaceLanguage.ts";
import styles from "./PlanDetails.module.css";

interface MissingLocaleProps {
  /**
   * Adds the hint and nothing else; whether the button appears depends on `storeCode` alone.
   */
  readonly isTreatment: boolean;
  /** None when it can't be created. */
  readonly storeCode: string | undefined;
  /** Why it couldn't be created. */
  readonly error: Wording | undefined;
  readonly onCreate: () => void;
}

/** Stands where the store has nothing for a language of the project. */
export function MissingLocale(props: MissingLocaleProps): ReactElement {
  const { storeCode, error, onCreate } = props;
  return (
    <div className={styles.missing}>
      <p className={styles.muted}>{t("No matching App Store locale")}</p>
      {props.isTreatment && (
        <p className={styles.muted}>
          {t(
            "A treatment can only use your product page's languages. Add this one to the product page in App Store Connect first.",
          )}
        </p>
      )}
      {storeCode !== undefined && (
        <LinkButton onClick={onCreate}>{t("Create %@ in App Store Connect", storeCode)}</LinkButton>
      )}
      {error && (
        <p role="alert" className={styles.problem}>
          {message(error)}
        </p>
      )}
    </div>
  );
}
