/*
 * Looks for Apple Watch screenshots of more than one size, at two levels. Among the enabled rows
 * it compares sizes in pixels and gives an error; against what the version already holds it
 * compares display types and gives a warning. Both checks let other devices pass, since isWatch is
 * false for them.
 */
import type { Size } from "#domain/core/geometry.ts";
import { Wording, wording } from "#domain/core/Wording.ts";
import { StoreRowPlan } from "#domain/store/StoreRowPlan.ts";
import type { ASCDestinationPlan } from "./ASCDestinationPlan.ts";
import { ASC_DISPLAY_TYPES, ASCDisplayType } from "../ASCDisplayType.ts";
import type { ASCRemoteCounts } from "./ASCRemoteCounts.ts";
import type { ASCRowPlan } from "./ASCRowPlan.ts";
import type { ASCUploadIssue } from "./ASCUploadIssue.ts";

/** The App Store wants the Apple Watch screenshots of all languages in one size. */
export const ASCWatchSizeConsistency = { sizeKey, mixedPlanIssue, remoteConflictIssue };

/** A watch's size in pixels, since one display type has two; none for other devices. */
function sizeKey(displayType: ASCDisplayType | undefined, size: Size): string | undefined {
  return isWatch(displayType) ? StoreRowPlan.sizeLabel(size) : undefined;
}

/** Tells of rows that are on and disagree among themselves. */
function mixedPlanIssue(plans: readonly ASCRowPlan[]): ASCUploadIssue | undefined {
  // Rows for other devices, or without a type, get an undefined key here and drop out below.
  const keys = plans
    .filter(({ isEnabled }) => isEnabled)
    .map(({ selectedAssetType, rowSize }) => sizeKey(selectedAssetType, rowSize));
  // Rows of equal size fold into one entry, and sorting keeps the message the same when rows
  // change places.
  const sizes = [...new Set(keys.filter((key) => key !== undefined))].sort();
  if (sizes.length < 2) return undefined;
  return {
    severity: "error",
    message: wording(
      "This upload mixes Apple Watch sizes (%@). App Store Connect requires one Apple Watch size across all localizations.",
      Wording.list(sizes),
    ),
    hint: wording("Resize every Apple Watch row to the same size, or turn off the extra rows."),
    demoDowngradable: true,
  };
}

/** Tells of a version that already has another Apple Watch, in any language. */
function remoteConflictIssue(
  { rowPlans, localizations }: ASCDestinationPlan,
  remoteCounts: ASCRemoteCounts,
): ASCUploadIssue | undefined {
  const enabled = rowPlans.filter(({ isEnabled }) => isEnabled);
  const planned = new Set(
    enabled.map(({ selectedAssetType }) => selectedAssetType).filter((type) => isWatch(type)),
  );
  // Without a watch type there is nothing to compare. With several, the rows already differ among
  // themselves, which isn't a matter of what the store holds.
  if (planned.size !== 1) return undefined;
  // Looks at all localizations of the version, including those that this upload doesn't touch. A
  // localization or type without a count is taken as 0.
  const inStore = (type: ASCDisplayType): boolean =>
    isWatch(type) && localizations.some(({ id }) => (remoteCounts[id]?.[type] ?? 0) > 0);
  // Going through the full list of types gives each type once and in a fixed order, even if it is
  // both planned and in the store. A single entry means that the store holds no other watch type.
  const all = ASC_DISPLAY_TYPES.filter((type) => planned.has(type) || inStore(type));
  if (all.length < 2) return undefined;
  return {
    severity: "warning",
    message: wording(
      "This version would have screenshots for more than one Apple Watch size (%@). App Store Connect requires one Apple Watch size across all localizations.",
      Wording.list(all.map(ASCDisplayType.shortLabel)),
    ),
    hint: wording(
      "Delete the other Apple Watch size's screenshots in App Store Connect, or resize your Apple Watch rows to match them.",
    ),
  };
}

/**
 * Accepts undefined, so that callers can pass a row's type before one is picked.
 */
function isWatch(type: ASCDisplayType | undefined): boolean {
  return type !== undefined && ASCDisplayType.family(type) === "watch";
}
