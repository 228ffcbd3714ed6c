import type { ReactElement, ReactNode } from "react";
import { t } from "#page/lib/interfaceLanguage.ts";
import { Icon, type IconName } from "#page/ui/Icon.tsx";
import { Modal } from "#page/ui/Modal.tsx";
import styles from "./StoreWizard.module.css";

interface StoreWizardProps {
  readonly title: string;
  readonly subtitle: string;
  readonly icon: IconName;
  /** The page that it shows, where it has several. */
  readonly step?: string;
  readonly isBusy: boolean;
  readonly banner?: ReactNode;
  readonly footer: ReactNode;
  /** Called on Escape; none while an upload runs. */
  readonly onDismiss?: (() => void) | undefined;
  readonly children: ReactNode;
}

/** The frame around the steps of an upload to a store. */
export function StoreWizard(props: StoreWizardProps): ReactElement {
  return (
    <Modal
      label={props.title}
      screen={props.step}
      isWorking
      onDismiss={props.onDismiss}
      className={styles.wizard}
    >
      <header className={styles.header}>
        <Icon name={props.icon} size={22} />
        <div className={styles.titles}>
          <h2 className={styles.title}>{props.title}</h2>
          <p aria-live="polite" className={styles.subtitle}>
            {props.subtitle}
          </p>
        </div>
        {props.isBusy && (
          <span role="status" aria-label={t("Working…")} className={styles.busyMark} />
        )}
      </header>
      {props.banner}
      <div className={styles.content}>{props.children}</div>
      {props.footer}
    </Modal>
  );
}

/** Says that nothing reaches the store. */
export function DemoModeBanner({ message: text }: { readonly message: string }): ReactElement {
  return (
    <p className={styles.banner}>
      <Icon name="info" />
      {text}
    </p>
  );
}
