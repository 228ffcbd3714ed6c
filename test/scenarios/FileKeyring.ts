import { readFile, writeFile } from "node:fs/promises";
import path from "node:path";
import type { KeyringEntry } from "#host/secrets/createKeyringCipher.ts";

/** Stands for the system's keyring, which many machines that run tests lack. */
export class FileKeyring implements KeyringEntry {
  readonly #file: string;

  constructor(userFolder: string) {
    this.#file = path.join(userFolder, "keyring");
  }

  read(): Promise<Uint8Array | null> {
    return readFile(this.#file).catch(() => null);
  }
  async write(secret: Uint8Array): Promise<void> {
    await writeFile(this.#file, secret);
  }
}
