/*
 * Draws the foot of a wizard: an optional error, an optional notice and the line of buttons. Error
 * and notice don't depend on each other, so both can show at once. The footer keeps no state; what
 * it shows and what its links do comes from the props.
 */
import type { ReactElement, ReactNode } from "react";
import type { Wording } from "#domain/core/Wording.ts";
import { message, t } from "#page/lib/interfaceLanguage.ts";
import { Icon } from "#page/ui/Icon.tsx";
import { LinkButton } from "#page/ui/LinkButton.tsx";
import { Sentence } from "#page/ui/Sentence.tsx";
import { Told } from "#page/ui/Told.tsx";
import styles from "./StoreWizardFooter.module.css";

interface StoreWizardFooterProps {
  /**
   * When this is undefined the whole alert is left out, and errorAction and onErrorDetails have no
   * effect.
   */
  readonly error?: Wording | undefined;
  /**
   * Without a handler the alert has no "Details" link.
   */
  readonly onErrorDetails?: (() => void) | undefined;
  /** What can be done about the error at once. */
  readonly errorAction?: ReactNode;
  /** What the user should know, and can go on with. */
  readonly notice?: Wording | undefined;
  /**
   * Its wrapper is drawn even when this is missing, so the actions stay the second group of the
   * line.
   */
  readonly back?: ReactNode;
  readonly actions: ReactNode;
}

export function StoreWizardFooter(props: StoreWizardFooterProps): ReactElement {
  const { error, onErrorDetails, notice } = props;
  return (
    <footer className={styles.footer}>
      {error !== undefined && (
        <div role="alert" className={styles.error}>
          <Icon name="warning" />
          <span className={styles.text}>{message(error)}</span>
          {props.errorAction}
          {onErrorDetails && <LinkButton onClick={onErrorDetails}>{t("Details")}</LinkButton>}
        </div>
      )}
      <Told>
        {notice !== undefined && (
          <p className={styles.notice}>
            <Icon name="info" />
            <span className={styles.text}>
              <Sentence text={message(notice)} />
            </span>
          </p>
        )}
      </Told>
      <div className={styles.line}>
        <div className={styles.buttons}>{props.back}</div>
        <div className={styles.buttons}>{props.actions}</div>
      </div>
    </footer>
  );
}
