/**
 * Encrypts texts for the user's account on this machine: what it wrote can be read by no other user
 * and on no other machine. Both ways fail with a `KeyringFailure` where the system doesn't give the key.
 */
export interface SecretCipher {
  encrypt(text: string): Promise<Uint8Array>;
  /** Fails in another way for bytes that weren't encrypted for this account. */
  decrypt(bytes: Uint8Array): Promise<string>;
}
