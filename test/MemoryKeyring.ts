import type { KeyringEntry } from "#host/secrets/createKeyringCipher.ts";

/** An entry of a keyring that outlives the ciphers which use it. */
export class MemoryKeyring implements KeyringEntry {
  secret: Uint8Array | null = null;

  async read(): Promise<Uint8Array | null> {
    return this.secret;
  }
  async write(secret: Uint8Array): Promise<void> {
    this.secret = secret;
  }
}
