/*
 * Warns when the languages of a destination would have unequal screenshots of one row's display
 * type. The expected state after the upload is worked out first, then compared language by
 * language, and each difference gets a remedy if this row could mend it. Languages that some row
 * already goes to are still named in the message, but no remedy is offered for them.
 */
import { Wording, wording } from "#domain/core/Wording.ts";
import type { ASCAppStoreVersionLocalization } from "../records/ASCAppStoreVersionLocalization.ts";
import type { ASCDestinationPlan } from "./ASCDestinationPlan.ts";
import { ASCDisplayType } from "../ASCDisplayType.ts";
import type { ASCRemoteCounts } from "./ASCRemoteCounts.ts";
import { ASCRowPlan } from "./ASCRowPlan.ts";
import type { ASCIssueFix, ASCUploadIssue } from "./ASCUploadIssue.ts";
import { expectedListing } from "./expectedListing.ts";
import { listingDifferences, referenceCount } from "./listingDifferences.ts";

/** How the languages of a destination will differ in one row's display type after the upload. */
export const ASCListingConsistency = { issues, referenceCount };

function issues(
  row: ASCRowPlan,
  destination: ASCDestinationPlan,
  remoteCounts: ASCRemoteCounts,
  primaryLocale?: string,
): ASCUploadIssue[] {
  const type = row.selectedAssetType;
  if (!row.isEnabled || row.templateCount === 0 || !type || ASCDisplayType.isCreativeAsset(type)) {
    return [];
  }
  const listing = expectedListing(row, type, destination, remoteCounts, primaryLocale);
  // A difference needs two languages whose counts are known.
  if (listing.known.length < 2) return [];
  const label = ASCDisplayType.shortLabel(type);
  const differences = listingDifferences(listing, label, row.templateCount, primaryLocale);
  // Where a row of the project already goes, uploading this one too would change nothing.
  const served = new Set([...listing.claimedByOthers, ...ASCRowPlan.uploadedLocalizationIds(row)]);
  return differences.map(({ message, flagged }) => {
    const unserved = flagged
      .map(({ localization }) => localization)
      .filter(({ id }) => !served.has(id));
    return { severity: "warning", message, ...remedy(row, destination.id, unserved) };
  });
}

/** The row can go to those localizations that belong to a language of the project. */
function remedy(
  row: ASCRowPlan,
  destinationId: string,
  localizations: readonly ASCAppStoreVersionLocalization[],
): { readonly hint?: Wording; readonly fix?: ASCIssueFix } {
  const ids = new Set(localizations.map(({ id }) => id));
  // A language of the project is picked if any one of its candidates is flagged. With fr-FR and ja
  // flagged and only fr in the project, fr goes into the fix and ja is named as absent.
  const targets = row.localeTargets.filter((target) =>
    target.candidates.some(({ id }) => ids.has(id)),
  );
  const reachable = new Set(targets.flatMap(({ candidates }) => candidates.map(({ id }) => id)));
  const unmatched = localizations.filter(({ id }) => !reachable.has(id));
  const appLocaleCodes = targets.map(({ appLocaleCode }) => appLocaleCode);
  const fixable = Wording.list(appLocaleCodes);
  const absent = Wording.list(unmatched.map(({ attributes }) => attributes.locale));
  // No language of the project can take the row, so there is no fix to offer. The hint is left out
  // too when every flagged language was already served.
  if (appLocaleCodes.length === 0) {
    if (unmatched.length === 0) return { hint: undefined };
    return {
      hint: wording(
        "Not in this project: %@. Add those languages to upload this row to them.",
        absent,
      ),
    };
  }
  // The fix carries the project's language codes and not the store's ids, which is why absent
  // languages can only be mentioned in the hint.
  return {
    hint:
      unmatched.length === 0
        ? wording("Fix uploads this row to %@ too.", fixable)
        : wording(
            "Fix uploads this row to %@ too. Not in this project: %@. Add those languages to upload this row to them.",
            fixable,
            absent,
          ),
    fix: { action: "selectMatchingStoreLocales", destinationId, rowId: row.id, appLocaleCodes },
  };
}
