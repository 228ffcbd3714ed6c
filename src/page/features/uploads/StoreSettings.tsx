/** What the settings panes of both stores are built from. */
import type { ReactElement, ReactNode } from "react";
import { Wording } from "#domain/core/Wording.ts";
import { StoreCredentialsStatus } from "#domain/store/StoreCredentialsStatus.ts";
import { message, t } from "#page/lib/interfaceLanguage.ts";
import { Button } from "#page/ui/Button.tsx";
import { comeIntoView } from "#page/ui/comeIntoView.ts";
import { Icon } from "#page/ui/Icon.tsx";
import styles from "./StoreSettings.module.css";

export const KEYRING_ASKS =
  "Waiting for your keyring. It may be asking for its password in a window of its own.";

/** Shows while the account isn't known yet. Mostly it is before anybody could read this. */
export function AwaitedAccount(): ReactElement {
  return (
    <p role="status" className={styles.awaited}>
      {t(KEYRING_ASKS)}
    </p>
  );
}

interface SectionProps {
  readonly title: string;
  readonly children: ReactNode;
}

export function Section({ title, children }: SectionProps): ReactElement {
  return (
    <section aria-label={title} className={styles.section}>
      <h3 className={styles.heading}>{title}</h3>
      {children}
    </section>
  );
}

interface SetupProgressProps {
  readonly status: StoreCredentialsStatus;
  /** What the status means for the user. */
  readonly explanation: string;
  /** Whether each step of the setup is done. */
  readonly steps: readonly boolean[];
}

/** How far the connection to a store is set up. */
export function SetupProgress({ status, explanation, steps }: SetupProgressProps): ReactElement {
  const completed = steps.filter(Boolean).length;
  return (
    <div role="status" className={styles.setup}>
      <div className={styles.line}>
        <span data-status={status} className={styles.chip}>
          {message(StoreCredentialsStatus.title(status))}
        </span>
        <span className={styles.muted}>{t("%lld of %lld complete", completed, steps.length)}</span>
      </div>
      <p>{explanation}</p>
    </div>
  );
}

interface UnreadableKeyProps {
  /** None when the stored key can be read. */
  readonly failure: string | undefined;
  readonly onRetry: () => void;
}

export function UnreadableKey({ failure, onRetry }: UnreadableKeyProps): ReactElement | undefined {
  if (failure === undefined) return undefined;
  return (
    <>
      <SettingsProblem text={Wording.of(failure)} />
      <Button onClick={onRetry}>{t("Try Again")}</Button>
    </>
  );
}

/** Why the last change was refused, as the host tells it. */
export function SettingsProblem({ text }: { readonly text: Wording }): ReactElement {
  return (
    <p ref={comeIntoView} role="alert" className={styles.problem}>
      <Icon name="warning" />
      <span>{message(text)}</span>
    </p>
  );
}

export interface ConnectionTest {
  readonly passed: boolean;
  readonly message: Wording;
}

export function ConnectionTestResult({ passed, message: text }: ConnectionTest): ReactElement {
  return (
    <p ref={comeIntoView} className={passed ? styles.passed : styles.problem}>
      {message(text)}
    </p>
  );
}
