/*
 * Shows the Google Play service account and changes it through the host. A hook holds the last
 * status, connection test and problem, and turns the buttons into host calls; the pane derives
 * what it draws from these. Importing, clearing and switching demo mode share one path, which
 * replaces the status and drops the old test result. A connection test runs beside that path, and
 * its result is discarded if the account changed while it ran.
 */
import { type ReactElement, useEffect, useRef, useState } from "react";
import { failureWording } from "#domain/core/WordedError.ts";
import { Wording } from "#domain/core/Wording.ts";
import type { GooglePlayAccountStatus } from "#domain/googlePlay/GooglePlayAccountStatus.ts";
import { StoreCredentialsStatus } from "#domain/store/StoreCredentialsStatus.ts";
import { fromGooglePlay } from "#page/lib/googlePlay/fromGooglePlay.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { systemName } from "#page/lib/systemName.ts";
import { Button } from "#page/ui/Button.tsx";
import { ConfirmDialog } from "#page/ui/ConfirmDialog.tsx";
import { Line } from "#page/ui/controls/layout.tsx";
import { Switch } from "#page/ui/controls/Switch.tsx";
import { ExternalLink } from "#page/ui/ExternalLink.tsx";
import { Told } from "#page/ui/Told.tsx";
import {
  AwaitedAccount,
  type ConnectionTest,
  ConnectionTestResult,
  Section,
  SettingsProblem,
  SetupProgress,
  UnreadableKey,
} from "../StoreSettings.tsx";
import { AUTHORIZATION_GUIDE_URL, PLAY_CONSOLE_URL } from "./googlePlayLinks.ts";
import styles from "./GooglePlaySettingsPane.module.css";

/**
 * The record type demands a text for each status, so adding a status without one doesn't compile.
 * The texts go through t when they are drawn.
 */
const STATUS_MESSAGES: Readonly<Record<StoreCredentialsStatus, string>> = {
  demoMode: "Demo mode is on. The upload wizard never contacts Google Play.",
  connected: "The service account is connected and ready for screenshot uploads.",
  readyToTest: "Run the connection test once before uploading screenshots.",
  finishSetup: "Import the service account JSON key below, then test the connection.",
};

/** Sets up the connection to Google Play. The key itself stays on the host's side. */
export function GooglePlaySettingsPane(): ReactElement {
  const account = useGooglePlayAccount();
  const [isRemoving, setIsRemoving] = useState(false);
  const { status, test, problem } = account;
  // Hooks have to stay above this return, or their number would differ between the waiting render
  // and the next one.
  if (!status) return <AwaitedAccount />;

  const { hasServiceAccount, clientEmail, isDemoMode } = status;
  const hasPassed = test?.passed ?? false;
  // Three booleans in a row: the compiler won't notice a swap. A key without a passed test
  // resolves to "readyToTest", with the steps [true, false] shown as 1 of 2.
  const setup = StoreCredentialsStatus.resolve(isDemoMode, hasPassed, hasServiceAccount);
  // Testing needs either a key or demo mode, and the button is off while a test runs, so two can't
  // be started side by side. Clearing goes through the confirmation dialog, whereas importing and
  // the demo switch act at once.
  return (
    <>
      <Section title={t("Service Account")}>
        <SetupProgress
          status={setup}
          explanation={t(STATUS_MESSAGES[setup])}
          steps={[hasServiceAccount, hasPassed]}
        />
        {clientEmail !== undefined && <code className={styles.email}>{clientEmail}</code>}
        <Line>
          <Button onClick={account.importKey}>
            {hasServiceAccount ? t("Replace…") : t("Import .json File…")}
          </Button>
          <Button
            disabled={account.isTesting || (!hasServiceAccount && !isDemoMode)}
            onClick={account.testConnection}
          >
            {account.isTesting ? t("Testing…") : t("Test Connection")}
          </Button>
          {hasServiceAccount && (
            <Button className={styles.remove} onClick={() => setIsRemoving(true)}>
              {t("Clear Credentials…")}
            </Button>
          )}
        </Line>
        <UnreadableKey failure={status.keyFailure} onRetry={account.readAgain} />
        {problem !== undefined && <SettingsProblem text={problem} />}
        <Told>{test && <ConnectionTestResult {...test} />}</Told>
        <p className={styles.help}>
          {t(
            "Create a service account in the Google Cloud console, enable the Google Play Android Developer API, and download its JSON key. In the Play Console, invite the service account under Users and permissions and grant it access to edit store listings. The key is stored encrypted for your %@ account.",
            systemName(),
          )}
        </p>
      </Section>
      <Section title={t("Actions")}>
        <ExternalLink href={PLAY_CONSOLE_URL}>{t("Open Play Console")}</ExternalLink>
        <ExternalLink href={AUTHORIZATION_GUIDE_URL}>
          {t("Authorization documentation")}
        </ExternalLink>
      </Section>
      <Section title={t("Demo Mode")}>
        <Switch
          spread
          label={t("Enable demo mode")}
          checked={isDemoMode}
          onChange={account.setDemoMode}
        />
        <p className={styles.help}>
          {isDemoMode
            ? t(
                "Demo mode is active. The service account above is ignored until you turn demo mode off.",
              )
            : t(
                "Run a simulated upload — no service account required and no traffic is sent to Google Play.",
              )}
        </p>
      </Section>
      {isRemoving && (
        <ConfirmDialog
          title={t("Remove Google Play credentials?")}
          message={t("This removes the imported service account key from this device.")}
          confirmLabel={t("Remove")}
          onConfirm={account.clearKey}
          onClose={() => setIsRemoving(false)}
        />
      )}
    </>
  );
}

/** The account as the host last told it, and what the user can do with it. */
function useGooglePlayAccount() {
  // Undefined means that no answer has come yet, which differs from an account without a key.
  const [status, setStatus] = useState<GooglePlayAccountStatus>();
  const [test, setTest] = useState<ConnectionTest>();
  const [isTesting, setIsTesting] = useState(false);
  const [problem, setProblem] = useState<Wording>();
  /** Counts the changes: a test says nothing about an account that came after it began. */
  const version = useRef(0);

  const read = () => {
    host.googlePlay.status().then(setStatus, (error: unknown) => {
      console.error("The Google Play account couldn't be read", error);
    });
  };
  useEffect(read, []);

  // Runs one request that may yield a new status. The old problem goes first, so a fresh attempt
  // doesn't stand beside an earlier refusal. An undefined answer leaves the account and its test
  // result as they were, and so does a failure, which only sets the problem.
  const change = async (request: () => Promise<GooglePlayAccountStatus | undefined>) => {
    setProblem(undefined);
    try {
      const next = await request();
      if (!next) return;
      // A ref, not state: a test still waiting has to see the current number, not the one from the
      // render in which it began.
      version.current += 1;
      setStatus(next);
      // The result belonged to the account before the change. Without this, a replaced key would
      // still count as tested.
      setTest(undefined);
    } catch (error) {
      setProblem(failureWording(error));
    }
  };
  const testConnection = async () => {
    // Taken before the wait and compared after it. A test begun at version 0 whose key is replaced
    // meanwhile finds version 1, and its result is dropped.
    const tested = version.current;
    setTest(undefined);
    setIsTesting(true);
    // Both outcomes become a result object, so a rejected test doesn't throw here and the lines
    // below still run.
    const result = await fromGooglePlay(host.googlePlay.testConnection()).then(
      (message) => ({ passed: true, message: Wording.of(message) }),
      (error: unknown) => ({ passed: false, message: failureWording(error) }),
    );
    // Done even when the result is dropped, or the button would stay disabled.
    setIsTesting(false);
    if (tested === version.current) setTest(result);
  };
  return {
    status,
    test,
    isTesting,
    problem,
    readAgain: () => {
      // Without a status the pane falls back to its waiting view until the new answer comes.
      setStatus(undefined);
      read();
    },
    importKey: () =>
      void change(async () => {
        // An empty answer ends the change without effect. Any other is a result rather than a
        // status, wrapped in a promise because fromGooglePlay takes one; a refusal then rejects
        // and is shown as the problem.
        const answer = await host.googlePlay.importKey();
        return answer ? await fromGooglePlay(Promise.resolve(answer)) : undefined;
      }),
    // This request and the demo switch below answer with the plain status, so there is no result
    // to unwrap.
    clearKey: () => void change(() => host.googlePlay.clearKey()),
    setDemoMode: (on: boolean) => void change(() => host.googlePlay.setDemoMode(on)),
    testConnection: () => void testConnection(),
  };
}
