/**
 * Encrypts texts for the user's account on this machine: what it wrote can be read by no other user
 * and on no other machine.
 */
export interface SecretCipher {
  /** False where the system has no safe place for the key. */
  isAvailable(): Promise<boolean>;
  /** Fails where encryption isn't available: nothing is ever left readable. */
  encrypt(text: string): Promise<Uint8Array>;
  /** Fails for bytes that weren't encrypted for this account. */
  decrypt(bytes: Uint8Array): Promise<string>;
}
