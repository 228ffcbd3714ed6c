import { randomBytes } from "node:crypto";
import { createSecretStore, type SecretStore } from "../secrets/createSecretStore.ts";
import type { SecretCipher } from "../secrets/SecretCipher.ts";

/**
 * What agents must show. It is kept encrypted; where the system can't encrypt, it lasts for this run
 * only.
 */
export class AccessToken {
  readonly #cipher: SecretCipher;
  readonly #store: SecretStore;
  #value: string | undefined;

  constructor(file: string, cipher: SecretCipher) {
    this.#cipher = cipher;
    this.#store = createSecretStore(file, cipher);
  }

  get value(): string | undefined {
    return this.#value;
  }

  async load(): Promise<void> {
    this.#value = await this.#store.load();
  }

  /** In force at once, also when it can't be kept. */
  async adopt(token: string): Promise<void> {
    this.#value = token;
    await this.#keep(token);
  }

  /** Makes a token where there is none. */
  async ensure(): Promise<void> {
    if (this.#value) return;
    const token = randomBytes(32).toString("base64url");
    await this.#keep(token);
    this.#value = token;
  }

  async forget(): Promise<void> {
    await this.#store.delete();
    this.#value = undefined;
  }

  async #keep(token: string): Promise<void> {
    if (await this.#cipher.isAvailable()) await this.#store.save(token);
  }
}
