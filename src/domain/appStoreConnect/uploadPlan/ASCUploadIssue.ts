import type { UploadIssue } from "#domain/store/UploadIssue.ts";

export interface ASCUploadIssue extends UploadIssue {
  /** A rule of the App Store for one row, which the demo only warns about. */
  readonly demoDowngradable?: boolean;
  /** What a button beside the issue can do about it. */
  readonly fix?: ASCIssueFix;
}

export type ASCIssueFix =
  /** Uploads the row as what its size suggests. */
  | {
      readonly action: "useDetectedAssetType";
      readonly destinationId: string;
      readonly rowId: string;
    }
  /** Turns the languages on, each with all of its App Store localizations. */
  | {
      readonly action: "selectMatchingStoreLocales";
      readonly destinationId: string;
      readonly rowId: string;
      readonly appLocaleCodes: readonly string[];
    };
