/** What the wizard says of failures. English source texts. */
import { failureText } from "#domain/core/failureText.ts";
import { GooglePlayUploadError } from "#domain/googlePlay/GooglePlayUploadError.ts";
import { StoreCallError } from "#domain/store/StoreCallError.ts";

/** Why a package can't be uploaded to. The store answers 404 for "no such app" and "no access". */
export function verificationFailureMessage(error: unknown): string {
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
export function failureSummary(error: unknown): string {
  return error instanceof GooglePlayUploadError
    ? error.summary
    : `Upload failed: ${failureText(error)}`;
}

export function failureDetails(error: unknown, packageName: string): string {
  const paragraphs = [failureText(error), `Package: ${packageName}`];
  if (error instanceof GooglePlayUploadError) {
    paragraphs.push(`Technical details:\n${error.technical}`);
  }
  return paragraphs.join("\n\n");
}
