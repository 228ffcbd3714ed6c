import { GPUploadFailureContext } from "./GPUploadFailureContext.ts";

export const GooglePlayUploadText = {
  ROWS_REMOVED:
    "This plan no longer matches the project: its rows or languages were removed. Go back to the plan and review it again.",
};

interface ErrorTexts {
  /** One line for a banner. */
  readonly summary: string;
  /** The whole explanation. */
  readonly message: string;
  /** For a report of the failure. */
  readonly technical: string;
}

/** Why an upload to Google Play ended. */
export class GooglePlayUploadError extends Error {
  override readonly name = "GooglePlayUploadError";
  readonly summary: string;
  readonly technical: string;
  /** Of a step that the store or the connection failed. */
  readonly context: GPUploadFailureContext | undefined;

  private constructor(
    { summary, message, technical }: ErrorTexts,
    context?: GPUploadFailureContext,
  ) {
    super(message);
    this.summary = summary;
    this.technical = technical;
    this.context = context;
  }

  static unreadableImages(
    rowLabel: string,
    languageLabel: string,
    fileNames: readonly string[],
  ): GooglePlayUploadError {
    return new GooglePlayUploadError({
      summary: `Missing images for ${rowLabel} · ${languageLabel}.`,
      message:
        fileNames.length === 1
          ? `Could not read 1 image used by ${rowLabel} in ${languageLabel}. Re-import the missing screenshot before uploading, or the upload would publish it as a blank area.`
          : `Could not read ${fileNames.length} images used by ${rowLabel} in ${languageLabel}. Re-import the missing screenshots before uploading, or the upload would publish them as blank areas.`,
      technical: [
        "Failure: unreadable images",
        `Row: ${rowLabel}`,
        `Language: ${languageLabel}`,
        `Files: ${fileNames.join(", ")}`,
      ].join("\n"),
    });
  }

  static noRowsSelected(): GooglePlayUploadError {
    const summary = "No rows selected for upload.";
    return new GooglePlayUploadError({
      summary,
      message: summary,
      technical: "Failure: no rows selected",
    });
  }

  static rowsRemoved(): GooglePlayUploadError {
    return new GooglePlayUploadError({
      summary: GooglePlayUploadText.ROWS_REMOVED,
      message: GooglePlayUploadText.ROWS_REMOVED,
      technical: "Failure: every planned row was removed from the project",
    });
  }

  static requestFailed(context: GPUploadFailureContext): GooglePlayUploadError {
    return new GooglePlayUploadError(
      {
        summary: GPUploadFailureContext.summary(context),
        message: GPUploadFailureContext.detailed(context),
        technical: GPUploadFailureContext.technical(context),
      },
      context,
    );
  }
}
