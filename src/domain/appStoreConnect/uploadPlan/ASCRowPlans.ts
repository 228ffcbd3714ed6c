/*
 * Builds the upload plan of one App Store version, with one entry for each row that isn't excluded
 * from App Store Connect. It goes over the rows twice, because whether a row starts on depends on
 * the rows around it: first it detects types and lets defaultEnabledRowIds rank the rows, then it
 * puts the plans together. Earlier plans are found again by row id, and their languages by code,
 * so that a rebuild after an edit keeps choices that still fit. The result is a new list; the
 * earlier plans are left as they were.
 */
import type { LocaleState } from "#domain/document/LocaleState.ts";
import type { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import { ASCLocaleMatcher } from "#domain/localization/codes/ASCLocaleMatcher.ts";
import { StorePlatform } from "#domain/store/StorePlatform.ts";
import type { ASCAppStoreVersion } from "../records/ASCAppStoreVersion.ts";
import { ASCAppStoreVersionAttributes } from "../records/ASCAppStoreVersion.ts";
import type { ASCAppStoreVersionLocalization } from "../records/ASCAppStoreVersionLocalization.ts";
import { ASCDisplayType } from "../ASCDisplayType.ts";
import { ASCLocaleTarget } from "./ASCRowPlan.ts";
import type { ASCRowPlan } from "./ASCRowPlan.ts";
import { defaultEnabledRowIds } from "./defaultEnabledRowIds.ts";
import type { PageNames } from "./defaultEnabledRowIds.ts";
import { uploadTargets } from "./uploadTargets.ts";

export const ASCRowPlans = { defaultEnabledRowIds, build, targets: uploadTargets };

interface BuildOptions {
  /** What the user chose before carries over. */
  readonly previous?: readonly ASCRowPlan[];
  readonly isDemoMode?: boolean;
  /** A row that is named for another page starts off. */
  readonly page?: PageNames;
}

/** The plans of one destination for all rows that go to App Store Connect. */
function build(
  rows: readonly ScreenshotRow[],
  localeState: LocaleState,
  version: ASCAppStoreVersion,
  localizations: readonly ASCAppStoreVersionLocalization[],
  { previous = [], isDemoMode = false, page }: BuildOptions = {},
): ASCRowPlan[] {
  const platform = ASCAppStoreVersionAttributes.ascPlatform(version.attributes);
  // Turns a type that the version's platform doesn't take into undefined, so that the ?? chain
  // below moves on to the next choice.
  const compatible = (type: ASCDisplayType | undefined): ASCDisplayType | undefined =>
    type && ASCDisplayType.acceptsPlatform(type, platform) ? type : undefined;
  // Outside the demo this stays undefined, and a row whose size suggests nothing can end up
  // without a type.
  const fallbackType = isDemoMode ? ASCDisplayType.userSelectableCases(platform)[0] : undefined;

  const listed = rows
    .filter((row) => !row.excludeFromAppStoreConnect)
    .map((row) => ({
      row,
      detectedType: ASCDisplayType.detect(row.templateWidth, row.templateHeight),
      inferredStorePlatform: StorePlatform.inferred(row),
    }));
  // Rows inferred as Android are kept out of the ranking, so they claim no place and start off.
  // They stay in the list and still get a plan, which an earlier choice can have turned on.
  const enabledRowIds = defaultEnabledRowIds(
    listed
      .filter(({ inferredStorePlatform }) => inferredStorePlatform !== "android")
      .map(({ row, detectedType }) => ({
        id: row.id,
        label: row.label,
        displayType: compatible(detectedType),
      })),
    page?.name,
    page?.allNames,
  );
  const codes = localeState.locales.map(({ code }) => code);
  // Matched once for all rows, since the languages and localizations are the same for each of
  // them.
  const candidates = ASCLocaleMatcher.assign(codes, localizations);

  return listed.map(({ row, detectedType, inferredStorePlatform }) => {
    const known = previous.find(({ id }) => id === row.id);
    // An override goes first, then the detected type, then the type selected before, then the
    // demo's fallback. A row resized to a size that suggests nothing thus keeps its earlier type,
    // as long as the platform takes it.
    const selectionOverride = compatible(known?.selectionOverride);
    return {
      id: row.id,
      rowLabel: row.label,
      rowSize: { width: row.templateWidth, height: row.templateHeight },
      templateCount: row.templates.length,
      isEnabled: known?.isEnabled ?? enabledRowIds.has(row.id),
      detectedAssetType: detectedType,
      selectionOverride,
      selectedAssetType:
        selectionOverride ??
        compatible(detectedType) ??
        compatible(known?.selectedAssetType) ??
        fallbackType,
      inferredStorePlatform,
      localeTargets: localeState.locales.map(({ code, label }) =>
        localeTarget(code, label, candidates.get(code) ?? [], known),
      ),
    };
  });
}

/** A language that was off stays off, unless it had nowhere to go before. */
function localeTarget(
  appLocaleCode: string,
  appLocaleLabel: string,
  candidates: readonly ASCAppStoreVersionLocalization[],
  known: ASCRowPlan | undefined,
): ASCLocaleTarget {
  const before = known?.localeTargets.find((target) => target.appLocaleCode === appLocaleCode);
  const ids = candidates.map(({ id }) => id);
  // Earlier picks survive where they are still candidates, and new candidates aren't added to
  // them: picks a and b with candidates b and c give b. If no pick is left, as with pick a alone,
  // all candidates are selected.
  const stillSelected = ids.filter((id) => before?.selectedASCLocalizationIds.has(id));
  // A target without candidates is made with isEnabled false below, so being off counts as a
  // choice only if there was something to upload to.
  const wasTurnedOff = before && !before.isEnabled && before.candidates.length > 0;
  return ASCLocaleTarget.make({
    appLocaleCode,
    appLocaleLabel,
    candidates,
    selectedASCLocalizationIds: new Set(stillSelected.length > 0 ? stillSelected : ids),
    isEnabled: candidates.length > 0 && !wasTurnedOff,
  });
}
