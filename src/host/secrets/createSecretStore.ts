import { access, mkdir, readFile, rm } from "node:fs/promises";
import { dirname } from "node:path";
import { hasCode } from "../files/hasCode.ts";
import { writeFileAtomic } from "../files/writeFileAtomic.ts";
import { KeyringFailure } from "./KeyringFailure.ts";
import type { SecretCipher } from "./SecretCipher.ts";

/** One secret, kept encrypted in a file of its own. */
export interface SecretStore {
  /** Whether there is one, be it for this account or not. */
  exists(): Promise<boolean>;
  /**
   * Nothing where there is no secret, or none for this account. Fails when it can't be read now: it may
   * be there still.
   */
  load(): Promise<string | undefined>;
  save(secret: string): Promise<void>;
  delete(): Promise<void>;
}

export function createSecretStore(file: string, cipher: SecretCipher): SecretStore {
  return {
    exists: () =>
      access(file).then(
        () => true,
        () => false,
      ),
    load: async () => {
      const encrypted = await readFile(file).catch((error: unknown) => {
        if (hasCode(error, "ENOENT")) return undefined;
        throw error;
      });
      if (!encrypted) return undefined;
      try {
        return await cipher.decrypt(encrypted);
      } catch (error) {
        // It had a keyring when the secret was saved, so this one only has to open.
        if (error instanceof KeyringFailure) throw KeyringFailure.closed(error);
        return undefined;
      }
    },
    save: async (secret) => {
      const encrypted = await cipher.encrypt(secret);
      await mkdir(dirname(file), { recursive: true });
      // Some keys can be downloaded only once: until the new one stands, the old one does.
      await writeFileAtomic(file, encrypted);
    },
    delete: () => rm(file, { force: true }),
  };
}
