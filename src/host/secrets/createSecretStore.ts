import { mkdir, readFile, rm } from "node:fs/promises";
import { dirname } from "node:path";
import { WordedError } from "#domain/core/WordedError.ts";
import { wording } from "#domain/core/Wording.ts";
import { writeFileAtomic } from "../files/writeFileAtomic.ts";
import type { SecretCipher } from "./SecretCipher.ts";

/** One secret, kept encrypted in a file of its own. */
export interface SecretStore {
  /** Nothing where there is no secret, or none that this account can read. */
  load(): Promise<string | undefined>;
  save(secret: string): Promise<void>;
  delete(): Promise<void>;
}

export function createSecretStore(file: string, cipher: SecretCipher): SecretStore {
  return {
    load: async () => {
      try {
        return await cipher.decrypt(await readFile(file));
      } catch {
        return undefined;
      }
    },
    save: async (secret) => {
      if (!(await cipher.isAvailable())) {
        // Only Linux may be without a keyring.
        throw new WordedError(
          wording(
            process.platform === "linux"
              ? "This PC can't store the key securely. Install GNOME Keyring or KWallet, then import the key again."
              : "This PC can't store the key securely.",
          ),
        );
      }
      const encrypted = await cipher.encrypt(secret);
      await mkdir(dirname(file), { recursive: true });
      // Some keys can be downloaded only once: until the new one stands, the old one does.
      await writeFileAtomic(file, encrypted);
    },
    delete: () => rm(file, { force: true }),
  };
}
