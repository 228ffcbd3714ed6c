import { type Wording, wording } from "../core/Wording.ts";
import type { StoreFailure } from "../store/StoreCallError.ts";

export type Refusal = StoreFailure & { readonly kind: "http" };

interface Advice {
  readonly status: RegExp;
  /** Google Play often says only in words what a status stands for. */
  readonly words?: RegExp;
  readonly advice: Wording;
}

export const API_OFF: Advice = {
  status: /^403$/,
  words: /has not been used|is disabled/i,
  advice: wording(
    "The Google Play Android Developer API is switched off in the service account's Google Cloud project. Switch it on there, wait a few minutes, then try again.",
  ),
};

/** The first that fits counts. */
const ADVICE: readonly Advice[] = [
  API_OFF,
  {
    status: /^40[03]$/,
    words: /\btitle\b/i,
    advice: wording(
      "A store listing of this app has no title. Add it in the Play Console, then upload again.",
    ),
  },
  {
    status: /^40[13]$/,
    words: /credential|permission|forbidden|authori[sz]|^HTTP/i,
    advice: wording(
      "Google Play rejected the request because the service account is not authorized for this app. In the Play Console, invite the service account under Users and permissions and grant it access to edit this app's store listing.",
    ),
  },
  {
    status: /^40[049]$/,
    words: /\bedit\b.*(?:deleted|expired|not found)|outside of this edit/i,
    advice: wording(
      "Google Play ended the edit early, so nothing was published. Make sure that nothing else changes this app with the same service account, then upload again.",
    ),
  },
  {
    status: /^(?:408|429|5\d\d)$/,
    advice: wording(
      "Google Play can't take the upload just now, so nothing was published. Try again in a few minutes.",
    ),
  },
];

export function isAdvisedBy({ status, message }: Refusal, advice: Advice): boolean {
  return advice.status.test(String(status)) && (advice.words?.test(message) ?? true);
}

/** What to do about a refusal, as far as its words tell that. */
export function refusalAdvice(refusal: Refusal, languageCode: string): Wording {
  const known = ADVICE.find((advice) => isAdvisedBy(refusal, advice));
  if (known) return known.advice;
  if (refusal.status === 404) {
    return wording(
      "Google Play could not find the target. Check that the package name is correct and that %@ is an active store-listing language for this app.",
      languageCode,
    );
  }
  return wording(
    "Google Play did not accept the request. Check the package name, image type, and language, then retry.",
  );
}
