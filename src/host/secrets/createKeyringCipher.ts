import { createCipheriv, createDecipheriv, randomBytes } from "node:crypto";
import { createSerialQueue } from "#domain/core/createSerialQueue.ts";
import type { SecretCipher } from "./SecretCipher.ts";

/** One entry of the system's keyring. Without an answer from there, both fail with a `KeyringFailure`. */
export interface KeyringEntry {
  /** Null when the keyring has no such entry. */
  read(): Promise<Uint8Array | null>;
  write(secret: Uint8Array): Promise<void>;
}

const KEY_BYTES = 32;
const NONCE_BYTES = 12;
const TAG_BYTES = 16;
/** Work that was refused goes on to what needs the keyring, too, before its user can do anything. */
const REFUSAL_HOLDS_MS = 1000;

/**
 * AES-256-GCM with a random key that lies in the system's keyring. Encrypted bytes are the nonce, the
 * tag and the text.
 */
export function createKeyringCipher(entry: KeyringEntry): SecretCipher {
  const inTurn = createSerialQueue();
  let known: Uint8Array | undefined;
  /** Whoever comes meanwhile, or right after a refusal, shares it: the keyring may ask its user. */
  let question: Promise<Uint8Array | null> | undefined;

  async function readEntry(): Promise<Uint8Array | null> {
    try {
      const stored = await entry.read();
      question = undefined;
      return stored;
    } catch (error) {
      setTimeout(() => (question = undefined), REFUSAL_HOLDS_MS).unref();
      throw error;
    }
  }

  async function storedKey(): Promise<Uint8Array | undefined> {
    const stored = await (question ??= readEntry());
    if (stored && stored.length !== KEY_BYTES) throw new Error("The key in the keyring is damaged");
    return (known = stored ?? undefined);
  }

  /** Read anew: a text encrypted with a key that the keyring has lost could never be read again. */
  const keyForWriting = (): Promise<Uint8Array> =>
    inTurn(async () => {
      const stored = await storedKey();
      if (stored) return stored;
      await entry.write(randomBytes(KEY_BYTES));
      // One that was asked meanwhile may not know of the key yet.
      question = undefined;
      const written = await storedKey();
      if (!written) throw new Error("The keyring doesn't keep its entries");
      return written;
    });

  return {
    encrypt: async (text) => {
      const nonce = randomBytes(NONCE_BYTES);
      const cipher = createCipheriv("aes-256-gcm", await keyForWriting(), nonce);
      const encrypted = [cipher.update(text, "utf8"), cipher.final()];
      return Buffer.concat([nonce, cipher.getAuthTag(), ...encrypted]);
    },
    decrypt: async (bytes) => {
      const key = known ?? (await storedKey());
      if (!key) throw new Error("The keyring has no key");
      const textStart = NONCE_BYTES + TAG_BYTES;
      const decipher = createDecipheriv("aes-256-gcm", key, bytes.subarray(0, NONCE_BYTES), {
        authTagLength: TAG_BYTES,
      });
      decipher.setAuthTag(bytes.subarray(NONCE_BYTES, textStart));
      return Buffer.concat([decipher.update(bytes.subarray(textStart)), decipher.final()]).toString(
        "utf8",
      );
    },
  };
}
