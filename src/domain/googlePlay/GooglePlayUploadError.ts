import { Wording, wording } from "../core/Wording.ts";
import { StoreUploadFailure } from "../store/StoreUploadFailure.ts";
import type { GPUploadLanguage } from "./GPRowPlans.ts";
import { GPUploadFailureContext, NOTHING_UPLOADED } from "./GPUploadFailureContext.ts";
import { UNLISTED_LANGUAGES_ADVICE, unlistedLanguagesMessage } from "./unlistedLanguages.ts";

export const GooglePlayUploadText = {
  ROWS_REMOVED: wording(
    "This plan no longer matches the project: its rows or languages were removed. Go back to the plan and review it again.",
  ),
};

interface ErrorFacts {
  /** One line for a banner. */
  readonly summary: Wording;
  /** The whole explanation, as paragraphs. */
  readonly explanation: readonly Wording[];
  /** The details for a report of the failure. */
  readonly technical: string;
  readonly uploadFailure?: StoreUploadFailure;
}

/** Why an upload to Google Play ended. */
export class GooglePlayUploadError extends Error {
  override readonly name = "GooglePlayUploadError";
  readonly summary: Wording;
  readonly explanation: readonly Wording[];
  readonly technical: string;
  readonly uploadFailure: StoreUploadFailure;
  /** Present when the store or the connection failed a step. */
  readonly context: GPUploadFailureContext | undefined;

  private constructor(
    { summary, explanation, technical, uploadFailure }: ErrorFacts,
    context?: GPUploadFailureContext,
  ) {
    super(explanation.map(Wording.english).join("\n\n"));
    this.summary = summary;
    this.explanation = explanation;
    this.technical = technical;
    this.uploadFailure = uploadFailure ?? StoreUploadFailure.classify(context?.error);
    this.context = context;
  }

  /** Whether nobody knows if the listing has changed. */
  static isOutcomeUnknown(error: unknown): boolean {
    return error instanceof GooglePlayUploadError && error.context?.isOutcomeUnknown === true;
  }

  static unreadableImages(
    rowLabel: string,
    languageLabel: string,
    fileNames: readonly string[],
  ): GooglePlayUploadError {
    return new GooglePlayUploadError({
      summary: wording("Missing images for %@ · %@.", rowLabel, languageLabel),
      explanation: [
        fileNames.length === 1
          ? wording(
              "Could not read 1 image used by %@ in %@. Re-import the missing screenshot before uploading, or the upload would publish it as a blank area.",
              rowLabel,
              languageLabel,
            )
          : wording(
              "Could not read %lld images used by %@ in %@. Re-import the missing screenshots before uploading, or the upload would publish them as blank areas.",
              fileNames.length,
              rowLabel,
              languageLabel,
            ),
      ],
      technical: [
        "Failure: unreadable images",
        `Row: ${rowLabel}`,
        `Language: ${languageLabel}`,
        `Files: ${fileNames.join(", ")}`,
      ].join("\n"),
    });
  }

  /** Google Play would take the pictures, and keep none. */
  static unlistedLanguages(languages: readonly GPUploadLanguage[]): GooglePlayUploadError {
    const summary = unlistedLanguagesMessage(languages.map(({ label }) => label));
    return new GooglePlayUploadError({
      summary,
      explanation: [summary, NOTHING_UPLOADED, UNLISTED_LANGUAGES_ADVICE],
      technical: [
        "Failure: no store listing",
        `Languages: ${languages.map(({ playCode }) => playCode).join(", ")}`,
      ].join("\n"),
    });
  }

  /** Of the screenshots of one language, the store holds more than were sent, or fewer. */
  static miscounted(screenshots: Wording, sent: number, held: number): GooglePlayUploadError {
    const summary = wording(
      "The screenshots for %@ didn't arrive on Google Play as they were sent: %lld instead of %lld.",
      screenshots,
      held,
      sent,
    );
    return new GooglePlayUploadError({
      summary,
      explanation: [summary, NOTHING_UPLOADED],
      technical: `Failure: ${held} screenshots instead of ${sent}\nScreenshots: ${Wording.english(screenshots)}`,
    });
  }

  static cancelled(isEditDiscarded: boolean): GooglePlayUploadError {
    const summary = isEditDiscarded
      ? wording("Upload cancelled. The draft edit was discarded.")
      : wording("Upload cancelled.");
    return new GooglePlayUploadError({
      summary,
      explanation: [summary],
      technical: "Failure: cancelled",
      uploadFailure: { kind: "cancelled" },
    });
  }

  static noRowsSelected(): GooglePlayUploadError {
    const summary = wording("No rows selected for upload.");
    return new GooglePlayUploadError({
      summary,
      explanation: [summary],
      technical: "Failure: no rows selected",
    });
  }

  static rowsRemoved(): GooglePlayUploadError {
    return new GooglePlayUploadError({
      summary: GooglePlayUploadText.ROWS_REMOVED,
      explanation: [GooglePlayUploadText.ROWS_REMOVED],
      technical: "Failure: every planned row was removed from the project",
    });
  }

  static requestFailed(context: GPUploadFailureContext): GooglePlayUploadError {
    return new GooglePlayUploadError(
      {
        summary: GPUploadFailureContext.summary(context),
        explanation: GPUploadFailureContext.detailed(context),
        technical: GPUploadFailureContext.technical(context),
      },
      context,
    );
  }
}
