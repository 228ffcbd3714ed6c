import { type ReactElement, useEffect, useEffectEvent } from "react";
import { inSense, t } from "#page/lib/interfaceLanguage.ts";
import { Button } from "#page/ui/Button.tsx";
import { Icon } from "#page/ui/Icon.tsx";
import styles from "./notice.module.css";
import { settingsClosings } from "./settingsClosings.ts";
import { StoreWizard } from "./StoreWizard.tsx";
import { StoreWizardFooter } from "./StoreWizardFooter.tsx";

interface MissingAccountProps {
  /** The wizard's title. */
  readonly title: string;
  readonly subtitle: string;
  /** What is missing. */
  readonly heading: string;
  /** Where it is added. */
  readonly advice: string;
  /** Looks again. So it does by itself once the settings close, in which it may have been added. */
  readonly onNext: () => void;
  readonly onClose: () => void;
}

/** Stands for a store's wizard while the store can't be asked. */
export function MissingAccount(props: MissingAccountProps): ReactElement {
  const { title, subtitle, heading, advice, onNext, onClose } = props;
  const lookAgain = useEffectEvent(onNext);
  useEffect(() => settingsClosings.subscribe(() => lookAgain()), []);
  return (
    <StoreWizard
      title={title}
      subtitle={subtitle}
      icon="upload"
      isBusy={false}
      onDismiss={onClose}
      footer={
        <StoreWizardFooter
          actions={
            <>
              <Button onClick={onClose}>{t("Cancel")}</Button>
              <Button look="primary" onClick={onNext}>
                {inSense("Next", "step")}
              </Button>
            </>
          }
        />
      }
    >
      <div className={styles.notice}>
        <Icon name="key" size={28} />
        <h3 className={styles.heading}>{heading}</h3>
        <p className={styles.advice}>{advice}</p>
      </div>
    </StoreWizard>
  );
}
