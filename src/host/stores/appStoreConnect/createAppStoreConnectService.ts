/*
 * Holds the App Store Connect credentials and hands out either the live or the demo api. The
 * identifiers and the demo switch lie in a settings file, the private key in the secret store.
 * Both are read again whenever they are needed, so a change takes effect without building the
 * service anew. Each method that changes something writes first and then returns a fresh `status`,
 * so the caller sees what is stored. Callers get the store for a piece of work through `api`,
 * which reads the switch at that moment.
 */
import type { AppStoreConnectStatus } from "#domain/appStoreConnect/AppStoreConnectStatus.ts";
import { failureText } from "#domain/core/failureText.ts";
import type { JsonRecord } from "#domain/core/json.ts";
import { failureWording } from "#domain/core/WordedError.ts";
import { wording } from "#domain/core/Wording.ts";
import type { SecretStore } from "#host/secrets/createSecretStore.ts";
import type { ScreenshotFiles } from "../createScreenshotFiles.ts";
import { createSettingsFile } from "../createSettingsFile.ts";
import { authFailure, createAppStoreConnectAuth, parsePrivateKey } from "./appStoreConnectAuth.ts";
import { type AppStoreConnectApi, createAppStoreConnectApi } from "./createAppStoreConnectApi.ts";
import { createAppStoreConnectDemoApi } from "./createAppStoreConnectDemoApi.ts";
import { createAppStoreConnectDemoData } from "./createAppStoreConnectDemoData.ts";
import type { ASCUploadLog } from "./createASCUploadLog.ts";

interface ServiceParts {
  /** Keeps the private key. */
  readonly secrets: SecretStore;
  readonly settingsFile: string;
  readonly fetch: typeof fetch;
  readonly files: ScreenshotFiles;
  /**
   * Passed on to the demo api alone; live calls don't see it.
   */
  readonly demoDelayMs?: number | undefined;
  readonly log?: ASCUploadLog | undefined;
}

export type AppStoreConnectService = ReturnType<typeof createAppStoreConnectService>;

/** The stored credentials, the demo switch, and for each call the store that the switch names. */
export function createAppStoreConnectService(parts: ServiceParts) {
  const { secrets, fetch, files, demoDelayMs, log } = parts;
  const settings = createSettingsFile(parts.settingsFile);

  async function privateKey(): Promise<string | undefined> {
    // A failing secret store is reported as an authentication failure that keeps its wording, so
    // callers needn't tell the two sources apart. A key that simply isn't there gives undefined
    // instead of an error.
    try {
      return normalizedPrivateKey(await secrets.load());
    } catch (error) {
      throw authFailure(failureWording(error));
    }
  }
  async function credentials() {
    const { issuerId, keyId } = identifiersOf(await settings.read());
    return { issuerId, keyId, privateKeyPem: await privateKey() };
  }
  // Gets the function and not its result, so no credentials are read while the service is being
  // built.
  const auth = createAppStoreConnectAuth(credentials);
  const live = createAppStoreConnectApi({
    fetch,
    bearerToken: auth.token,
    tokenRefused: auth.tokenRefused,
    onExchange: log?.record,
    onDecodeFailure: (method, path) => log?.note(`${method} ${path} · response did not decode`),
  });
  // Made once per service, so sets created in demo mode survive a switch to live and back, until
  // `updateDemoContext` clears them.
  const demoData = createAppStoreConnectDemoData();
  const demo = createAppStoreConnectDemoApi(demoData, demoDelayMs);

  async function status(): Promise<AppStoreConnectStatus> {
    const stored = await settings.read();
    // An unreadable key must not make the whole status fail. It is reported as present, together
    // with the reason, which keeps it apart from a key that was never imported. A settings file
    // that can't be read still rejects.
    return {
      ...identifiersOf(stored),
      ...(await privateKey().then(
        (key) => ({ hasPrivateKey: key !== undefined }),
        (error: unknown) => ({ hasPrivateKey: true, keyFailure: failureText(error) }),
      )),
      isDemoMode: isDemo(stored),
    };
  }

  return {
    files,
    status,
    /** Refuses work that was planned in the other mode. */
    async api(expectedDemo?: boolean): Promise<AppStoreConnectApi> {
      const isDemoMode = isDemo(await settings.read());
      // Leaving out the argument skips the check, while `false` insists on the live store. Work
      // planned in demo mode passes `true` and is stopped here if the switch has been turned off
      // since.
      if (expectedDemo !== undefined && expectedDemo !== isDemoMode) {
        throw authFailure(wording("Demo mode changed after review. Refresh before syncing."));
      }
      return isDemoMode ? demo : live;
    },
    async setIdentifiers(issuerId: string, keyId: string): Promise<AppStoreConnectStatus> {
      await settings.change({ issuerId, keyId });
      return await status();
    },
    async importPrivateKey(pem: string): Promise<AppStoreConnectStatus> {
      const key = normalizedPrivateKey(pem);
      // Checked before saving, so a bad paste leaves the key that is stored untouched.
      if (key === undefined || !parsePrivateKey(key)) {
        throw authFailure(wording("That doesn't look like a valid .p8 private key."));
      }
      await secrets.save(key);
      return await status();
    },
    async removePrivateKey(): Promise<AppStoreConnectStatus> {
      await secrets.delete();
      return await status();
    },
    async clearCredentials(): Promise<AppStoreConnectStatus> {
      // The key goes first. If deleting it fails, the identifiers stay and the error reaches the
      // caller.
      await secrets.delete();
      await settings.change({ issuerId: "", keyId: "" });
      return await status();
    },
    async setDemoMode(demoMode: boolean): Promise<AppStoreConnectStatus> {
      await settings.change({ demoMode });
      return await status();
    },
    updateDemoContext: demoData.updateContext,
  };
}

function identifiersOf({ issuerId, keyId }: JsonRecord) {
  // The file's content is untyped, so anything but a string is read as an empty identifier rather
  // than passed on.
  return {
    issuerId: typeof issuerId === "string" ? issuerId : "",
    keyId: typeof keyId === "string" ? keyId : "",
  };
}

function isDemo({ demoMode }: JsonRecord): boolean {
  // Only the boolean counts: a missing value or the text `"true"` means live.
  return demoMode === true;
}

/** Blanks alone are no key. */
function normalizedPrivateKey(pem: string | undefined): string | undefined {
  return pem?.trim() || undefined;
}
