/*
 * Joins the stored key, the demo setting and two implementations of the Google Play calls. Both
 * are built once, and api reads the setting at each call to choose between them; a caller keeps
 * the one it was given, even if the setting changes later. The live one reads the key from the
 * secret store whenever it needs it, so an import or a deletion takes effect without building
 * anything anew. Each method that changes the key or the mode answers with a fresh status.
 */
import { failureText } from "#domain/core/failureText.ts";
import { failureWording } from "#domain/core/WordedError.ts";
import { wording } from "#domain/core/Wording.ts";
import type { GooglePlayAccountStatus } from "#domain/googlePlay/GooglePlayAccountStatus.ts";
import type { SecretStore } from "#host/secrets/createSecretStore.ts";
import { createSettingsFile } from "../createSettingsFile.ts";
import { createGooglePlayApi, type GooglePlayApi } from "./createGooglePlayApi.ts";
import { createGooglePlayDemoApi } from "./createGooglePlayDemoApi.ts";
import {
  authFailure,
  createGooglePlayAuth,
  parseServiceAccount,
  type ServiceAccount,
} from "./googlePlayAuth.ts";

interface ServiceParts {
  /** Keeps the service account's key file, whole. */
  readonly secrets: SecretStore;
  readonly settingsFile: string;
  readonly fetch: typeof fetch;
  readonly demoDelayMs?: number | undefined;
}

export type GooglePlayService = ReturnType<typeof createGooglePlayService>;

/** The stored account, the demo switch, and for each call the store that the switch names. */
export function createGooglePlayService(parts: ServiceParts) {
  const { secrets, fetch } = parts;
  const settings = createSettingsFile(parts.settingsFile);
  // Text that is no key file gives undefined; a load that fails is thrown as a sign-in failure.
  async function serviceAccount(): Promise<ServiceAccount | undefined> {
    try {
      return parseServiceAccount(await secrets.load());
    } catch (error) {
      throw authFailure(failureWording(error));
    }
  }
  const live = createGooglePlayApi({
    fetch,
    auth: createGooglePlayAuth(serviceAccount, fetch),
    clientEmail: async () => (await serviceAccount())?.clientEmail,
  });
  // Made once, so its counts outlast a switch to the live store and back.
  const demo = createGooglePlayDemoApi(parts.demoDelayMs);
  // Only a stored true means demo: a missing or different value selects the live store.
  const isDemo = async (): Promise<boolean> => (await settings.read())["demoMode"] === true;

  async function status(): Promise<GooglePlayAccountStatus> {
    const isDemoMode = await isDemo();
    try {
      const account = await serviceAccount();
      // Without an account this is undefined, and spreading it adds no clientEmail to the status.
      const clientEmail = account && { clientEmail: account.clientEmail };
      return { hasServiceAccount: account !== undefined, ...clientEmail, isDemoMode };
    } catch (error) {
      // A key that can't be loaded is told as present, with the reason, so that status still
      // answers.
      return { hasServiceAccount: true, keyFailure: failureText(error), isDemoMode };
    }
  }

  return {
    status,
    /** Refuses work that was planned in the other mode. */
    async api(expectedDemo?: boolean): Promise<GooglePlayApi> {
      const isDemoMode = await isDemo();
      // A caller that expects nothing gets whichever mode is set.
      if (expectedDemo !== undefined && expectedDemo !== isDemoMode) {
        throw authFailure(wording("Demo mode changed. Close and reopen this wizard."));
      }
      return isDemoMode ? demo : live;
    },
    async importServiceAccount(json: string): Promise<GooglePlayAccountStatus> {
      // Checked before saving, so a wrong file leaves the stored key in place. The private key
      // itself is first read when a token is signed.
      if (!parseServiceAccount(json)) {
        throw authFailure(
          wording(
            "This doesn't look like a Google service account key. Download the JSON key from the Google Cloud console.",
          ),
        );
      }
      await secrets.save(json);
      return await status();
    },
    async deleteServiceAccount(): Promise<GooglePlayAccountStatus> {
      await secrets.delete();
      return await status();
    },
    async setDemoMode(demoMode: boolean): Promise<GooglePlayAccountStatus> {
      await settings.change({ demoMode });
      return await status();
    },
  };
}
