/*
 * Forecasts which localizations will have screenshots of one display type once the plan is
 * uploaded. The counts in the store are overlaid with what the destination's other rows will
 * upload, and the row's own count is used wherever that row goes. The known localizations are then
 * sorted into those with screenshots, those without, and the primary language if it has none at
 * all. Localizations without any information are left out, so they aren't mistaken for empty ones.
 */
import { textOrder } from "#domain/core/textOrder.ts";
import { StoreRemoteScreenshotStatus } from "#domain/store/StoreRemoteScreenshotStatus.ts";
import type { ASCAppStoreVersionLocalization } from "../records/ASCAppStoreVersionLocalization.ts";
import type { ASCDestinationPlan } from "./ASCDestinationPlan.ts";
import { ASC_DISPLAY_TYPES, ASCDisplayType } from "../ASCDisplayType.ts";
import type { ASCRemoteCounts } from "./ASCRemoteCounts.ts";
import { ASCRowPlan } from "./ASCRowPlan.ts";

/** What the localizations of a destination will have of one display type after the upload. */
export interface ExpectedListing {
  /** The localizations of which that is known, in the order of their locales. */
  readonly known: readonly ASCAppStoreVersionLocalization[];
  readonly counted: readonly {
    readonly localization: ASCAppStoreVersionLocalization;
    readonly count: number;
  }[];
  /**
   * The primary language is here too if another size of its device family stands in; it is left
   * out if it has nothing.
   */
  readonly missing: readonly {
    readonly localization: ASCAppStoreVersionLocalization;
    /** Screenshots of the same device family stand in for the missing ones. */
    readonly hasOtherSize: boolean;
  }[];
  /** The primary language, where it will have nothing. */
  readonly primary?: { readonly localization: ASCAppStoreVersionLocalization };
  /** The localizations that get this display type from other rows. */
  readonly claimedByOthers: ReadonlySet<string>;
}

export function expectedListing(
  row: ASCRowPlan,
  type: ASCDisplayType,
  { localizations, rowPlans }: ASCDestinationPlan,
  remoteCounts: ASCRemoteCounts,
  primaryLocale: string | undefined,
): ExpectedListing {
  // Planned counts and family members are keyed by this App Store Connect value as well, so they
  // can be compared directly.
  const key = ASCDisplayType.appStoreConnectValue(type);
  // The row itself is left out, since its count is applied separately below and it would otherwise
  // show up among the others' claims.
  const planned = plannedCounts(rowPlans.filter(({ id }) => id !== row.id));
  const claimedByOthers = new Set(
    [...planned].filter(([, counts]) => counts.has(key)).map(([id]) => id),
  );
  const targeted = ASCRowPlan.uploadedLocalizationIds(row);
  // An entry in remoteCounts is enough to be known, even one without counts, as an empty object is
  // truthy. A localization with no entry is known only if this row or another one uploads to it.
  const known = localizations
    .filter(({ id }) => targeted.has(id) || remoteCounts[id] || claimedByOthers.has(id))
    .toSorted((a, b) => textOrder(a.attributes.locale, b.attributes.locale));

  const family = familyKeys(type);
  const entries = known.map((localization) => {
    const { id } = localization;
    // The planned counts are spread last and replace the stored ones of the same type: 5 in the
    // store and 3 planned give 3. Other types keep their stored counts.
    const counts = { ...remoteCounts[id], ...Object.fromEntries(planned.get(id) ?? []) };
    const ofFamily = Object.entries(counts).filter(([name]) => family.has(name));
    // A targeted localization takes this row's count, whatever the store or other rows have for
    // the type.
    const status = targeted.has(id)
      ? { kind: "present" as const, count: row.templateCount }
      : StoreRemoteScreenshotStatus.resolve(Object.fromEntries(ofFamily), key)!;
    return { localization, status };
  });
  // Locales are compared without regard to case, and an undefined primary locale matches none.
  const isPrimary = ({ localization, status }: (typeof entries)[number]): boolean =>
    status.kind === "empty" &&
    localization.attributes.locale.toLowerCase() === primaryLocale?.toLowerCase();

  return {
    known,
    counted: entries.flatMap(({ localization, status }) =>
      status.kind === "present" ? { localization, count: status.count } : [],
    ),
    missing: entries
      .filter((entry) => entry.status.kind !== "present" && !isPrimary(entry))
      .map(({ localization, status }) => ({
        localization,
        hasOtherSize: status.kind === "missingForThisType",
      })),
    primary: entries.findLast(isPrimary),
    claimedByOthers,
  };
}

/** Counts by localization and display type. Of two rows for one place the later counts. */
function plannedCounts(
  plans: readonly ASCRowPlan[],
): ReadonlyMap<string, ReadonlyMap<string, number>> {
  const planned = new Map<string, Map<string, number>>();
  for (const plan of plans) {
    // Rows that are off or have no type upload nothing, so they add no counts.
    if (!plan.isEnabled || !plan.selectedAssetType) continue;
    const key = ASCDisplayType.appStoreConnectValue(plan.selectedAssetType);
    for (const id of ASCRowPlan.uploadedLocalizationIds(plan)) {
      const counts = planned.get(id) ?? new Map<string, number>();
      // Sets the count and doesn't add to it: rows of 3 and then 5 screenshots for one place give
      // 5, not 8.
      planned.set(id, counts.set(key, plan.templateCount));
    }
  }
  return planned;
}

/**
 * The family includes the type itself, so its own count passes the filter above.
 */
function familyKeys(type: ASCDisplayType): ReadonlySet<string> {
  const family = ASCDisplayType.family(type);
  const types = ASC_DISPLAY_TYPES.filter((other) => ASCDisplayType.family(other) === family);
  return new Set(types.map(ASCDisplayType.appStoreConnectValue));
}
