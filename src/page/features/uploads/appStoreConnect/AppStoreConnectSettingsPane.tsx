/*
 * Lets the user enter, test and clear the credentials for App Store Connect, switch demo mode and
 * save the upload log. The pane gets one account object from useAppStoreConnectAccount and hands
 * it down with the known status; the parts below draw from these and send changes back through the
 * account's methods. Until there is a status, only the waiting text shows. Local state is limited
 * to whether a confirmation is open, and account.isBusy disables the fields and the buttons that
 * change or test the credentials.
 */
import { type ReactElement, useState } from "react";
import { AppStoreConnectStatus } from "#domain/appStoreConnect/AppStoreConnectStatus.ts";
import { StoreCredentialsStatus } from "#domain/store/StoreCredentialsStatus.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { systemName } from "#page/lib/systemName.ts";
import { Button } from "#page/ui/Button.tsx";
import { ConfirmDialog } from "#page/ui/ConfirmDialog.tsx";
import { Line } from "#page/ui/controls/layout.tsx";
import { Switch } from "#page/ui/controls/Switch.tsx";
import { TextField } from "#page/ui/controls/TextField.tsx";
import { ExternalLink } from "#page/ui/ExternalLink.tsx";
import { Told } from "#page/ui/Told.tsx";
import {
  AwaitedAccount,
  ConnectionTestResult,
  Section,
  SettingsProblem,
  SetupProgress,
  UnreadableKey,
} from "../StoreSettings.tsx";
import { API_GUIDE_URL, API_KEYS_URL } from "./appStoreConnectLinks.ts";
import { ASCUploadLogButton } from "./ASCUploadLogButton.tsx";
import { useAppStoreConnectAccount } from "./useAppStoreConnectAccount.ts";
import styles from "./AppStoreConnectSettingsPane.module.css";

/**
 * Appears only as the placeholder of the issuer field, to show the form of a UUID; it is never
 * taken as a value.
 */
const EXAMPLE_ISSUER_ID = "57246542-96fe-1a63-e053-0824d011072a";

/**
 * Taken from the hook's return type, so a change to the hook reaches the components below through
 * the type checker.
 */
type Account = ReturnType<typeof useAppStoreConnectAccount>;

/**
 * The status is passed beside the account because account.status can still be missing. Here it is
 * already known, so the parts needn't check again.
 */
interface AccountProps {
  readonly account: Account;
  readonly status: AppStoreConnectStatus;
}

/** Sets up the connection to App Store Connect. The key itself stays on the host's side. */
export function AppStoreConnectSettingsPane(): ReactElement {
  const account = useAppStoreConnectAccount();
  const { status } = account;
  // This also happens after "Try Again", while the status is being read anew. ApiKey is then
  // unmounted, so its open dialogs are forgotten and it starts afresh with the next status.
  if (!status) return <AwaitedAccount />;
  return (
    <>
      <ApiKey account={account} status={status} />
      <Section title={t("Actions")}>
        <ASCUploadLogButton />
        <p className={styles.help}>
          {t("Save a local log of recent uploads and errors to share with support.")}
        </p>
        <ExternalLink href={API_KEYS_URL}>{t("Open API Keys")}</ExternalLink>
        <ExternalLink href={API_GUIDE_URL}>{t("App Store Connect API documentation")}</ExternalLink>
      </Section>
      <Section title={t("Demo Mode")}>
        <Switch
          spread
          label={t("Enable demo mode")}
          checked={status.isDemoMode}
          disabled={account.isBusy}
          onChange={account.setDemoMode}
        />
        <p className={styles.help}>
          {t(
            "Browse a sample app, version, locales, and run a simulated upload — no API key required and no traffic is sent to App Store Connect.",
          )}
        </p>
      </Section>
    </>
  );
}

/**
 * Shows the setup state, the credential fields and the buttons that act on them all. Test
 * Connection needs a configured account, whereas Clear Credentials is available as soon as one of
 * the three parts is there, even a half-typed id. A test's outcome, passed or not, is shown from
 * test; problem is a separate message, and an unreadable key has its own with a retry.
 */
function ApiKey({ account, status }: AccountProps): ReactElement {
  // The button only opens the question; clearCredentials is called from the dialog's confirmation.
  const [isClearing, setIsClearing] = useState(false);
  const { isBusy, test, problem } = account;
  const { issuerId, keyId, hasPrivateKey, isDemoMode } = status;
  // False before a test as well as after a failed one. With valid ids and a key but no test, the
  // steps are true, true, true, false, which reads "3 of 4 complete".
  const hasPassed = test?.passed ?? false;
  // Not the same as the first three steps being done: in demo mode the connection can be tested
  // with no ids and no key, while the steps still count those as open.
  const isConfigured = AppStoreConnectStatus.isConfigured(status);
  return (
    <Section title={t("API Key")}>
      <SetupProgress
        status={StoreCredentialsStatus.resolve(isDemoMode, hasPassed, isConfigured)}
        explanation={
          isDemoMode
            ? t(
                "Sample apps and a simulated screenshot sync. Nothing is sent to App Store Connect.",
              )
            : t("Complete the API key details below, then test the connection.")
        }
        steps={[
          AppStoreConnectStatus.isIssuerIdValid(issuerId),
          AppStoreConnectStatus.isKeyIdValid(keyId),
          hasPrivateKey,
          hasPassed,
        ]}
      />
      <Identifiers account={account} status={status} />
      <PrivateKey account={account} status={status} />
      <Line>
        <Button disabled={isBusy || !isConfigured} onClick={account.testConnection}>
          {isBusy ? t("Working…") : t("Test Connection")}
        </Button>
        <Button
          disabled={isBusy || !(hasPrivateKey || issuerId || keyId)}
          className={styles.remove}
          onClick={() => setIsClearing(true)}
        >
          {t("Clear Credentials…")}
        </Button>
      </Line>
      <UnreadableKey failure={status.keyFailure} onRetry={account.readAgain} />
      <Told>{test && <ConnectionTestResult {...test} />}</Told>
      {problem !== undefined && <SettingsProblem text={problem} />}
      <p className={styles.help}>
        {t(
          "Use an API key with permission to edit app metadata. Values save automatically; the private key is encrypted for your %@ account. Testing lists one app and does not upload anything.",
          systemName(),
        )}
      </p>
      {isClearing && (
        <ConfirmDialog
          title={t("Clear App Store Connect credentials?")}
          message={t(
            "This removes the Issuer ID, Key ID, and imported private key from this device.",
          )}
          confirmLabel={t("Clear Credentials")}
          onConfirm={account.clearCredentials}
          onClose={() => setIsClearing(false)}
        />
      )}
    </Section>
  );
}

/**
 * Edits the two ids. The fields have no draft of their own: they show the status, and each change
 * goes to editIdentifiers at once, trimmed and with just the id that changed. An invalid id is
 * passed on too, because validity decides the hint and not whether the text is kept. An empty
 * field says where to find the id, "ABC" as a key ID brings up the expected format, and a valid id
 * has no hint.
 */
function Identifiers({ account, status }: AccountProps): ReactElement {
  const { issuerId, keyId } = status;
  return (
    <>
      <div className={styles.field}>
        <span>{t("Issuer ID")}</span>
        <TextField
          label={t("Issuer ID")}
          // The mark keeps the digits' order after Arabic letters.
          placeholder={`${t("e.g.")} \u200e${EXAMPLE_ISSUER_ID}`}
          value={issuerId}
          disabled={account.isBusy}
          onChange={(text) => account.editIdentifiers({ issuerId: text.trim() })}
        />
        {!AppStoreConnectStatus.isIssuerIdValid(issuerId) && (
          <p className={styles.help}>
            {issuerId
              ? t("Issuer ID should be a UUID.")
              : t("Paste the Issuer ID from the API Keys page.")}
          </p>
        )}
      </div>
      <div className={styles.field}>
        <span>{t("Key ID")}</span>
        <TextField
          label={t("Key ID")}
          placeholder={t("10-character key ID")}
          value={keyId}
          capitals
          disabled={account.isBusy}
          onChange={(text) => account.editIdentifiers({ keyId: text.trim() })}
        />
        {!AppStoreConnectStatus.isKeyIdValid(keyId) && (
          <p className={styles.help}>
            {keyId
              ? t("Key ID is usually 10 uppercase letters and numbers.")
              : t("Paste the 10-character Key ID.")}
          </p>
        )}
      </div>
    </>
  );
}

/**
 * Imports, replaces or removes the private key. The page learns from the status only whether there
 * is a key, never its content. Importing and replacing are the same call to importKey, without a
 * question from this component; removing goes through a dialog first, as the key may not be
 * obtainable again.
 */
function PrivateKey({ account, status }: AccountProps): ReactElement {
  // Kept here and not in ApiKey, so this question and the one about clearing all credentials open
  // independently.
  const [isRemoving, setIsRemoving] = useState(false);
  const { isBusy } = account;
  const { hasPrivateKey } = status;
  return (
    <>
      <Line>
        <span>{t("Private Key (.p8)")}</span>
        {hasPrivateKey && <span className={styles.imported}>{t("Imported")}</span>}
        <Button disabled={isBusy} onClick={account.importKey}>
          {hasPrivateKey ? t("Replace…") : t("Import .p8 File…")}
        </Button>
        {hasPrivateKey && (
          <Button disabled={isBusy} onClick={() => setIsRemoving(true)}>
            {t("Remove")}
          </Button>
        )}
      </Line>
      {hasPrivateKey && (
        <p className={styles.help}>
          {t(
            "Private key imported. App Store Connect lets you download a .p8 key only once, so keep the original file somewhere safe.",
          )}
        </p>
      )}
      {isRemoving && (
        <ConfirmDialog
          title={t("Remove private key?")}
          message={t(
            "App Store Connect lets you download a .p8 key only once. Without the original file, you will need a new one.",
          )}
          confirmLabel={t("Remove")}
          onConfirm={account.removeKey}
          onClose={() => setIsRemoving(false)}
        />
      )}
    </>
  );
}
