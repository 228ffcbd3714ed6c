/** What the wizard says of failures. */
import { failureWording } from "#domain/core/WordedError.ts";
import { Wording, wording } from "#domain/core/Wording.ts";
import { GooglePlayUploadError } from "#domain/googlePlay/GooglePlayUploadError.ts";
import {
  GPUploadFailureContext,
  NOTHING_UPLOADED,
} from "#domain/googlePlay/GPUploadFailureContext.ts";
import { API_OFF, isAdvisedBy } from "#domain/googlePlay/refusalAdvice.ts";
import { StoreCallError } from "#domain/store/StoreCallError.ts";

/** Why a package can't be uploaded to. The store answers 404 for "no such app" and "no access". */
const VERIFICATION_ADVICE: Readonly<Record<number, Wording>> = {
  401: wording("The service account was rejected. Check the key in Settings → Google Play."),
  403: wording("This service account can't edit that app. Grant it access in the Play Console."),
  404: wording("No app with that package name is reachable by this service account."),
};

/** The store's own words stand below the advice: they may tell more, and where to go. */
export function verificationFailureMessage(error: unknown): Wording {
  const failure = error instanceof StoreCallError ? error.failure : undefined;
  if (failure?.kind !== "http") return failureSummary(error);
  const isApiOff = isAdvisedBy(failure, API_OFF);
  const advice = isApiOff ? API_OFF.advice : VERIFICATION_ADVICE[failure.status];
  if (advice === undefined) return failureSummary(error);
  return Wording.lines([advice, wording("Original response: %@", failureWording(error))]);
}

/** One line. */
export function failureSummary(error: unknown): Wording {
  return error instanceof GooglePlayUploadError
    ? error.summary
    : wording("Upload failed: %@", failureWording(error));
}

/** Adds what became of the listing: the question before the upload spoke of deleting. */
export function failureNotice(error: unknown): Wording {
  const summary = failureSummary(error);
  const context = error instanceof GooglePlayUploadError ? error.context : undefined;
  if (!context || GPUploadFailureContext.tellsOutcome(context)) return summary;
  return Wording.lines([summary, NOTHING_UPLOADED]);
}

/** The failure's details as paragraphs. */
export function failureDetails(error: unknown, packageName: string): readonly Wording[] {
  const appName = wording("Package: %@", packageName);
  if (!(error instanceof GooglePlayUploadError)) return [failureWording(error), appName];
  // The details themselves are for whoever helps.
  const technical = wording("Technical details:\n%@", error.technical);
  return [...error.explanation, appName, technical];
}
