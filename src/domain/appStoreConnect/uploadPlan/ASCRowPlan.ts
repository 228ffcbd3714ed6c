import type { StoreLocaleTarget, StoreRowPlan } from "#domain/store/StoreRowPlan.ts";
import type { ASCAppStoreVersionLocalization } from "../records/ASCAppStoreVersionLocalization.ts";
import type { ASCDisplayType } from "../ASCDisplayType.ts";

/** What an upload to one destination does with one row of the project. */
export interface ASCRowPlan extends StoreRowPlan<ASCDisplayType, ASCLocaleTarget> {
  /** The type that the user picked; absent while the selection follows the row's size. */
  readonly selectionOverride?: ASCDisplayType;
}

/** One language of the project, and the App Store's localizations that it can go to. */
export interface ASCLocaleTarget extends StoreLocaleTarget {
  /** No other language of the project has them. */
  readonly candidates: readonly ASCAppStoreVersionLocalization[];
  readonly selectedASCLocalizationIds: ReadonlySet<string>;
}

export const ASCLocaleTarget = { make, selectedCandidates };
export const ASCRowPlan = { uploadedLocalizationIds };

function make(fields: Omit<ASCLocaleTarget, "isToggleable">): ASCLocaleTarget {
  return { ...fields, isToggleable: fields.candidates.length > 0 };
}

function selectedCandidates({
  candidates,
  selectedASCLocalizationIds,
}: ASCLocaleTarget): readonly ASCAppStoreVersionLocalization[] {
  return candidates.filter(({ id }) => selectedASCLocalizationIds.has(id));
}

/** Whether the row itself is on doesn't matter. */
function uploadedLocalizationIds({ localeTargets }: ASCRowPlan): ReadonlySet<string> {
  const enabled = localeTargets.filter((target) => target.isEnabled);
  return new Set(enabled.flatMap(selectedCandidates).map(({ id }) => id));
}
