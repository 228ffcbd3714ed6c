/** Small App Store Connect records for tests. Localizations are named by their locales. */
import type { ASCAppStoreVersion } from "#domain/appStoreConnect/records/ASCAppStoreVersion.ts";
import type { ASCAppStoreVersionLocalization } from "#domain/appStoreConnect/records/ASCAppStoreVersionLocalization.ts";
import type { ASCDestinationPlan } from "#domain/appStoreConnect/uploadPlan/ASCDestinationPlan.ts";
import { ASCRowPlans } from "#domain/appStoreConnect/uploadPlan/ASCRowPlans.ts";
import type { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import { makeLocaleState, makeRow } from "./documents.ts";

/** Version 2.1 for iOS, being prepared. */
export function makeVersion(
  attributes: Partial<ASCAppStoreVersion["attributes"]> = {},
  id = "version",
): ASCAppStoreVersion {
  return {
    id,
    attributes: {
      versionString: "2.1",
      platform: "IOS",
      appStoreState: "PREPARE_FOR_SUBMISSION",
      ...attributes,
    },
  };
}

export function makeLocalizations(
  locales: readonly string[],
): readonly ASCAppStoreVersionLocalization[] {
  return locales.map((locale) => ({ id: locale, attributes: { locale } }));
}

/** A row of three screenshots that is named by its id. */
export function makeSizedRow(
  id: string,
  templateWidth: number,
  templateHeight: number,
  fields: Parameters<typeof makeRow>[0] = {},
): ScreenshotRow {
  return makeRow({ id, label: id, templateWidth, templateHeight, ...fields });
}

/** A version that receives the rows in each language that it has. */
export function makeDestination(
  rows: readonly ScreenshotRow[],
  {
    codes = ["en", "de"],
    locales = ["en-US", "de-DE"],
    version = makeVersion(),
    isDemoMode = false,
  }: {
    readonly codes?: readonly string[];
    readonly locales?: readonly string[];
    readonly version?: ASCAppStoreVersion;
    readonly isDemoMode?: boolean;
  } = {},
): ASCDestinationPlan {
  const localizations = makeLocalizations(locales);
  return {
    id: version.id,
    version,
    localizations,
    parentKind: "versionLocalization",
    rowPlans: ASCRowPlans.build(rows, makeLocaleState(codes), version, localizations, {
      isDemoMode,
    }),
  };
}
