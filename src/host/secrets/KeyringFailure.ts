import { WordedError } from "#domain/core/WordedError.ts";
import { type Wording, wording } from "#domain/core/Wording.ts";

/**
 * The keyring gave no answer, or kept nothing. That tells nothing of what lies encrypted already: it
 * may be good as soon as the keyring answers.
 */
export class KeyringFailure extends WordedError {
  /** The failure where the system has no keyring. */
  static missing = (cause: unknown): KeyringFailure =>
    new KeyringFailure(
      wording(
        // Only Linux may be without one.
        process.platform === "linux"
          ? "This PC can't store the key securely. Install GNOME Keyring or KWallet, then import the key again."
          : "This PC can't store the key securely.",
      ),
      cause,
    );

  /** It is locked, its user refused, or it hangs. */
  static closed = (cause: unknown): KeyringFailure =>
    new KeyringFailure(
      wording("The keyring doesn't open. Unlock the keyring, then try again."),
      cause,
    );

  constructor(reason: Wording, cause: unknown) {
    super(reason);
    this.cause = cause;
  }
}
