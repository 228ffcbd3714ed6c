/*
 * Matches the languages with the version's localizations, then takes the rows in order and turns
 * each into an upload target or a sentence saying why it was skipped. A row must first pass the
 * checks on its own shape and platform, then claim its places in each localization. The places
 * claimed and the watch size are shared by the rows of one call, so the order of the rows matters:
 * earlier ones win. Nothing is thrown here for a row or language that doesn't fit.
 */
import { ASCAppStoreVersionAttributes } from "#domain/appStoreConnect/records/ASCAppStoreVersion.ts";
import type { ASCAppStoreVersion } from "#domain/appStoreConnect/records/ASCAppStoreVersion.ts";
import { ASCDisplayType } from "#domain/appStoreConnect/ASCDisplayType.ts";
import type { ASCScreenshotSetParentKind } from "#domain/appStoreConnect/ASCScreenshotSetParent.ts";
import type {
  ASCTargetLocalization,
  ASCUploadTarget,
} from "#domain/appStoreConnect/ASCUploadTarget.ts";
import { ASCWatchSizeConsistency } from "#domain/appStoreConnect/uploadPlan/ASCWatchSizeConsistency.ts";
import { Wording } from "#domain/core/Wording.ts";
import type { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import { ScreenshotSize } from "#domain/document/rows/ScreenshotSize.ts";
import { ASCLocaleMatcher } from "#domain/localization/codes/ASCLocaleMatcher.ts";
import { StoreUploadChecks } from "#domain/store/StoreUploadChecks.ts";

/** Screenshots and creative assets go up by tools of their own. */
export type MCPAssetsKind = "screenshots" | "creative";

export interface MCPPlannedTargets {
  readonly targets: readonly ASCUploadTarget[];
  /** What was left out, and why. */
  readonly issues: readonly string[];
}

/** A version, or a treatment in the guise of one. */
export interface MCPPlannedVersion {
  readonly version: ASCAppStoreVersion;
  readonly parentKind: ASCScreenshotSetParentKind;
  /** The treatment's name. */
  readonly name?: string;
  /**
   * Only the id and the locale are asked for, so localizations of a version and of a treatment
   * both fit.
   */
  readonly localizations: readonly {
    readonly id: string;
    readonly attributes: { readonly locale: string };
  }[];
}

/**
 * The chosen codes should be among the project's, since only the project's codes take part in the
 * matching. A chosen code without a match is skipped with an issue.
 */
export interface PlannedLanguages {
  /** All languages of the project: each localization of the store belongs to one of them. */
  readonly projectCodes: readonly string[];
  /** The languages that go up. */
  readonly chosenCodes: readonly string[];
}

/** Decides which rows go to one version, as what and in which languages. */
export const MCPScreenshotTargetPlanner = { targets };

function targets(
  planned: MCPPlannedVersion,
  rows: readonly ScreenshotRow[],
  { projectCodes, chosenCodes }: PlannedLanguages,
  kind: MCPAssetsKind,
): MCPPlannedTargets {
  const { version, parentKind, localizations } = planned;
  // All project languages take part, not just the chosen ones. Otherwise a localization that
  // belongs to a language left out could be given to a chosen one.
  const owned = ASCLocaleMatcher.assign(projectCodes, localizations);
  const issues = chosenCodes
    .filter((code) => !owned.has(code))
    .map(
      (code) => `Skipped ${version.id} · ${code}: no unambiguous App Store localization mapping.`,
    );
  // A language may own several localizations, and each becomes an entry of its own. Languages
  // without any add nothing here, having been reported above.
  const available = chosenCodes.flatMap((localeCode) =>
    (owned.get(localeCode) ?? []).map(({ id, attributes }) => ({
      id,
      label: attributes.locale,
      localeCode,
    })),
  );
  const claimed = new Set<string>();
  /** Claims the places of the display type; false where an earlier row has one of them. */
  const claim = ({ id }: ASCTargetLocalization, displayType: ASCDisplayType): boolean => {
    // A place is a localization and a slot joined as "id|slot", so display types that share a slot
    // collide within one localization but not across two. All keys are tested before one is added,
    // so a refused claim leaves nothing behind.
    const keys = ASCDisplayType.uploadSlotKeys(displayType).map((slot) => `${id}|${slot}`);
    if (keys.some((key) => claimed.has(key))) return false;
    for (const key of keys) claimed.add(key);
    return true;
  };

  const found: ASCUploadTarget[] = [];
  // Stays undefined until a watch row has become a target.
  let plannedWatchSize: string | undefined;
  for (const row of rows) {
    const rowSize = { width: row.templateWidth, height: row.templateHeight };
    const displayType = ASCDisplayType.detect(rowSize.width, rowSize.height);
    const watchSize = ASCWatchSizeConsistency.sizeKey(displayType, rowSize);
    // The planned size is passed on only for rows that have a watch size themselves, so other rows
    // are never held to it.
    const problem = problemOf(row, displayType, version, kind, watchSize && plannedWatchSize);
    // The two tests differ on purpose: an empty answer adds no issue but still skips the row, and
    // only undefined lets it pass. A missing display type has already been answered by problemOf;
    // testing it again narrows the type for the code below.
    if (problem) issues.push(`Skipped row ${row.id}${problem}`);
    if (problem !== undefined || !displayType) continue;

    // The filter claims places as it goes, so it must run just once per row. With two
    // localizations, a second row of the same display type adds two issues, ends up with none free
    // and is dropped.
    const free = available.filter((localization) => {
      if (claim(localization, displayType)) return true;
      issues.push(
        `Skipped row ${row.id} · ${localization.label}: another row already targets this display-type set.`,
      );
      return false;
    });
    if (free.length === 0) continue;
    // Set only after the row has won a place, so a watch row that goes nowhere doesn't bind later
    // ones. Once set, the size stays.
    plannedWatchSize ??= watchSize;
    found.push({
      versionId: version.id,
      versionLabel: Wording.name(planned.name ?? titleOf(version)),
      parentKind,
      rowId: row.id,
      rowLabel: StoreUploadChecks.rowName(row.label),
      rowSize,
      displayType,
      localizations: free,
      templateCount: row.templates.length,
    });
  }
  return { targets: found, issues };
}

/**
 * Why a row stays out of the version, to follow its id; empty where that needs no telling, undefined
 * where it goes up.
 */
function problemOf(
  row: ScreenshotRow,
  displayType: ASCDisplayType | undefined,
  { id, attributes }: ASCAppStoreVersion,
  kind: MCPAssetsKind,
  plannedWatchSize: string | undefined,
): string | undefined {
  // The first problem found is the only one told, so the order counts. Exclusion comes before the
  // size, and the size before everything that needs a display type.
  if (row.excludeFromAppStoreConnect) return ": excluded from App Store Connect.";
  const size = ScreenshotSize.label({ width: row.templateWidth, height: row.templateHeight });
  if (!displayType) return `: its ${size} display type is ambiguous or unsupported.`;

  const name = ASCDisplayType.shortLabel(displayType);
  const isCreative = ASCDisplayType.isCreativeAsset(displayType);
  if (kind === "screenshots" && isCreative) {
    return `: ${name} assets upload with upload_app_store_creative_assets, not screenshot sync.`;
  }
  // In an upload of creative assets, ordinary screenshot rows are passed over in silence. The
  // opposite case above is reported, because there the agent needs another tool.
  if (kind === "creative" && !isCreative) return "";
  const count = row.templates.length;
  // Creative assets need exactly one column, so a creative row with none is caught here. The check
  // for 0 below therefore concerns screenshots only.
  if (isCreative && count !== 1) {
    return `: App Store Connect takes one ${name} image per locale, and this row has ${count} columns.`;
  }
  // Its upload would only delete what the store has.
  if (count === 0) return ": it has no screenshots.";
  const platform = ASCAppStoreVersionAttributes.ascPlatform(attributes);
  if (!ASCDisplayType.acceptsPlatform(displayType, platform)) {
    const shown = ASCAppStoreVersionAttributes.displayPlatform(attributes);
    const label = ASCDisplayType.label(displayType);
    // Begins with a space instead of a colon because it continues the sentence after the row's id:
    // "Skipped row 7 for version 12: …".
    return ` for version ${id}: ${label} is incompatible with ${shown ?? "the version platform"}.`;
  }
  // Both are texts, so the planned size and this label have to be written alike for equal sizes to
  // match.
  if (plannedWatchSize !== undefined && plannedWatchSize !== size) {
    return `: App Store Connect allows one Apple Watch size per version, and ${plannedWatchSize} is already planned.`;
  }
  return undefined;
}

/** "iOS · Version 2.1" */
function titleOf({ attributes }: ASCAppStoreVersion): string {
  // A version whose platform has no display name is titled "App Store · Version 2.1".
  const platform = ASCAppStoreVersionAttributes.displayPlatform(attributes) ?? "App Store";
  return `${platform} · Version ${attributes.versionString}`;
}
