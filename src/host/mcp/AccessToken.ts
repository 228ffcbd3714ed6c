import { randomBytes } from "node:crypto";
import { createSecretStore, type SecretStore } from "../secrets/createSecretStore.ts";
import { KeyringFailure } from "../secrets/KeyringFailure.ts";
import type { SecretCipher } from "../secrets/SecretCipher.ts";

interface Token {
  value?: string;
  /** Whether the next start has it, too. */
  isKept?: boolean;
  /** Present while the keyring may be asking its user. */
  preparing?: Promise<void> | undefined;
}

/**
 * What agents must show. It is kept encrypted; where the system can't encrypt, it lasts for this run
 * only.
 */
export class AccessToken {
  readonly #store: SecretStore;
  #token: Token = {};

  constructor(file: string, cipher: SecretCipher) {
    this.#store = createSecretStore(file, cipher);
  }

  get value(): string | undefined {
    return this.#token.value;
  }

  get exists(): boolean {
    return this.value !== undefined || this.#token.isKept === true;
  }

  /** Whether agents need another one after the next start. */
  get isTemporary(): boolean {
    return this.exists && !this.#token.isKept;
  }

  /** Looks whether one is kept, without a question to the keyring. */
  async find(): Promise<void> {
    this.#token.isKept = await this.#store.exists();
  }

  /**
   * Takes the kept token, or makes one where there is none. Fails when the keyring doesn't give the one
   * that is kept: the agents have it still.
   */
  async ensure(): Promise<void> {
    const token = this.#token;
    if (token.value !== undefined && token.isKept) return;
    token.preparing ??= this.#prepare(token).finally(() => (token.preparing = undefined));
    await token.preparing;
  }

  async #prepare(token: Token): Promise<void> {
    const kept = token.value === undefined ? await this.#store.load() : undefined;
    const value = kept ?? token.value ?? randomBytes(32).toString("base64url");
    token.isKept = kept !== undefined;
    if (!token.isKept) {
      try {
        await this.#store.save(value);
        token.isKept = true;
      } catch (error) {
        if (token.value === undefined && !(error instanceof KeyringFailure)) throw error;
      }
    }
    token.value = value;
  }

  /** Takes a token from elsewhere, unless there is one. */
  adopt(value: string): void {
    if (!this.exists) this.#token = { value };
  }

  async forget(): Promise<void> {
    this.#token = {};
    await this.#store.delete();
  }
}
