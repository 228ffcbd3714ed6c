/** What the wizard says of failures. */
import { failureWording } from "#domain/core/WordedError.ts";
import { type Wording, wording } from "#domain/core/Wording.ts";
import { GooglePlayUploadError } from "#domain/googlePlay/GooglePlayUploadError.ts";
import { StoreCallError } from "#domain/store/StoreCallError.ts";

/** Why a package can't be uploaded to. The store answers 404 for "no such app" and "no access". */
export function verificationFailureMessage(error: unknown): Wording {
  const status = error instanceof StoreCallError ? error.httpStatus : undefined;
  switch (status) {
    case 401:
      return "The service account was rejected. Check the key in Settings → Google Play.";
    case 403:
      return "This service account can't edit that app. Grant it access in the Play Console.";
    case 404:
      return "No app with that package name is reachable by this service account.";
    default:
      return failureSummary(error);
  }
}

/** One line. */
export function failureSummary(error: unknown): Wording {
  return error instanceof GooglePlayUploadError
    ? error.summary
    : wording("Upload failed: %@", failureWording(error));
}

/** As paragraphs. */
export function failureDetails(error: unknown, packageName: string): readonly Wording[] {
  const appName = wording("Package: %@", packageName);
  if (!(error instanceof GooglePlayUploadError)) return [failureWording(error), appName];
  // The details themselves are for whoever helps.
  const technical = wording("Technical details:\n%@", error.technical);
  return [...error.explanation, appName, technical];
}
