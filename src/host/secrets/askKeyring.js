/**
 * A program of its own for each question to the system's keyring, in plain JavaScript that runs as it
 * stands. The keyring's library blocks a thread until the user has answered, and for good when the
 * keyring ends meanwhile: only a process can be ended in spite of it.
 */
import { AsyncEntry } from "@napi-rs/keyring";

/**
 * @typedef {{ service: string, account: string, secret?: Uint8Array }} KeyringQuestion What lies under
 *   this name, or with a secret: keep it there.
 *
 * @typedef {{ secret: Uint8Array | null } | { code: unknown, message: string }} KeyringAnswer
 */

process.once("message", (question) => {
  void answer(/** @type {KeyringQuestion} */ (question)).then((given) => process.send?.(given));
});
// Whoever asked is gone. An orderly end would wait for the blocked thread.
process.once("disconnect", () => process.kill(process.pid, "SIGKILL"));

/**
 * @param {KeyringQuestion} question
 * @returns {Promise<KeyringAnswer>}
 */
async function answer({ service, account, secret }) {
  try {
    // Without the name, Linux falls back to a store that forgets everything at the next start.
    const entry = new AsyncEntry(service, account, { linux: { store: "secret-service" } });
    if (secret) {
      await entry.setSecret(secret);
      return { secret };
    }
    const stored = await entry.getSecret();
    return { secret: stored && Uint8Array.from(stored) };
  } catch (error) {
    const { code, message } = /** @type {Error & { code?: unknown }} */ (error);
    return { code, message };
  }
}
