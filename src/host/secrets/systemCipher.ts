import { createKeyringCipher, type KeyringEntry } from "./createKeyringCipher.ts";
import type { SecretCipher } from "./SecretCipher.ts";

/** The cipher of the user's account. Nothing asks the keyring before the first secret. */
export const systemCipher: SecretCipher = createKeyringCipher(keyringEntry("Zentarro", "Secrets"));

/** The user's keyring: macOS Keychain, Windows Credential Manager, or Linux's Secret Service. */
export function keyringEntry(service: string, account: string): KeyringEntry {
  async function open() {
    // Loaded late: the application also starts on systems that this library has no build for.
    const { AsyncEntry } = await import("@napi-rs/keyring");
    // Without the name, Linux falls back to a store that forgets everything at the next start.
    return new AsyncEntry(service, account, { linux: { store: "secret-service" } });
  }
  return {
    read: async () => {
      const secret = await (await open()).getSecret();
      return secret && Uint8Array.from(secret);
    },
    write: async (secret) => {
      await (await open()).setSecret(secret);
    },
  };
}
