/*
 * Checks one planned row against the upload rules and returns the errors and warnings to show for
 * it. Without a selected display type the only issue is to pick one, because the other checks
 * depend on the type. With one, the row's size and platform, its number of screenshots and its
 * locales are checked independently, so a row can collect several issues at once. The helpers
 * build issues without a scope, and `rowUploadIssues` stamps the row's scope on all of them at the
 * end. Where a remedy can be applied automatically, the issue carries a fix that names the
 * destination and the row.
 */
import { Wording, type WordingValue, wording } from "#domain/core/Wording.ts";
import { StoreRowPlan } from "#domain/store/StoreRowPlan.ts";
import { StoreUploadChecks } from "#domain/store/StoreUploadChecks.ts";
import { ASCDisplayType } from "../ASCDisplayType.ts";
import { ASCPlatform } from "../ASCPlatform.ts";
import type { ASCLocaleTarget, ASCRowPlan } from "./ASCRowPlan.ts";
import type { ASCIssueFix, ASCUploadIssue } from "./ASCUploadIssue.ts";
import { ASCUploadLimits } from "./ASCUploadLimits.ts";

/** What a row is uploaded to. */
interface Destination {
  readonly id: string;
  readonly platform?: ASCPlatform;
}

/**
 * The helpers leave the scope out because it is the same for the whole row and is added in one
 * place.
 */
type Issue = Omit<ASCUploadIssue, "scope">;

/** What the App Store would object to in one row that is on. */
export function rowUploadIssues(plan: ASCRowPlan, destination: Destination): ASCUploadIssue[] {
  const type = plan.selectedAssetType;
  const scope = StoreUploadChecks.row(plan.rowLabel);
  // Worked out once, since both a missing type and an unsuitable one can be remedied by the
  // detected type.
  const fix = detectedTypeFix(plan, destination);
  const issues = type
    ? [
        ...displayTypeIssues(plan, type, destination.platform, fix),
        ...countIssues(plan.templateCount, type, scope),
        ...localeIssues(plan, destination.id),
      ]
    : [missingType(plan, fix)];
  // The scope comes last in the spread, so it also replaces one that an issue already carries, as
  // the one for too many screenshots may.
  return issues.map((issue) => ({ ...issue, scope }));
}

function missingType({ rowSize }: ASCRowPlan, fix: ASCIssueFix | undefined): Issue {
  return objection(
    wording("Pick a display type for this row (%@).", StoreRowPlan.sizeLabel(rowSize)),
    wording('Use the "Display Type" picker above.'),
    fix,
  );
}

/** Offered where the type that the row's size suggests would do. */
function detectedTypeFix(
  { id, rowSize, detectedAssetType: type, selectedAssetType }: ASCRowPlan,
  destination: Destination,
): ASCIssueFix | undefined {
  // A detected type that is already selected would change nothing, and one that fails the size or
  // platform check would only swap one error for another. With no type selected, any detected type
  // differs and just has to pass those two checks.
  const helps =
    type &&
    type !== selectedAssetType &&
    ASCDisplayType.accepts(type, rowSize.width, rowSize.height) &&
    ASCDisplayType.acceptsPlatform(type, destination.platform);
  return helps
    ? { action: "useDetectedAssetType", destinationId: destination.id, rowId: id }
    : undefined;
}

function displayTypeIssues(
  { rowSize }: ASCRowPlan,
  type: ASCDisplayType,
  platform: ASCPlatform | undefined,
  fix: ASCIssueFix | undefined,
): Issue[] {
  // Size and platform are judged separately: a row that fails both gets two errors, each with the
  // same fix.
  const issues: Issue[] = [];
  const label = Wording.of(ASCDisplayType.label(type));
  if (!ASCDisplayType.accepts(type, rowSize.width, rowSize.height)) {
    const size = StoreRowPlan.sizeLabel(rowSize);
    const message = wording("Row size %@ isn't accepted by App Store Connect for %@.", size, label);
    issues.push(objection(message, sizeHint(type), fix));
  }
  // A destination without a platform can't contradict the type, so this check is skipped for it.
  if (platform && !ASCDisplayType.acceptsPlatform(type, platform)) {
    issues.push(
      objection(
        wording("%@ can't be uploaded to a %@ version.", label, ASCPlatform.displayName(platform)),
        wording("Pick a display type that matches the app's platform."),
        fix,
      ),
    );
  }
  return issues;
}

function sizeHint(type: ASCDisplayType): Wording {
  const sizes = ASCDisplayType.acceptedPortraitSizes(type);
  // With no sizes to list, a resize can't be suggested, only another type.
  if (sizes.length === 0) return wording("Pick a different display type.");
  const accepted = ASCDisplayType.isCreativeAsset(type)
    ? ASCDisplayType.acceptedSizeDescription(type)
    : wording("one of: %@", sizes.map(([width, height]) => `${width}×${height}`).join(", "));
  return wording("Resize the row to %@, or pick a matching display type.", accepted);
}

function countIssues(count: number, type: ASCDisplayType, scope: Wording): Issue[] {
  const { MIN_SCREENSHOTS_PER_SET, RECOMMENDED_SCREENSHOTS_PER_SET, MAX_SCREENSHOTS_PER_SET } =
    ASCUploadLimits;
  // Creative assets follow a rule of one image per locale, so this branch returns before the
  // limits for screenshot sets are applied.
  if (ASCDisplayType.isCreativeAsset(type)) {
    if (count <= 1) return [];
    return [
      objection(
        wording(
          "App Store Connect takes one %@ image per locale; this row has %lld.",
          Wording.of(ASCDisplayType.shortLabel(type)),
          count,
        ),
        wording("Keep one column in this row, or move the others to rows of their own."),
      ),
    ];
  }
  if (count < MIN_SCREENSHOTS_PER_SET) {
    return [
      objection(
        wording("This row has no screenshots to upload."),
        wording("Add at least one screenshot column to this row."),
      ),
    ];
  }
  if (count > MAX_SCREENSHOTS_PER_SET) {
    return [ASCUploadLimits.tooManyScreenshotsIssue(count, scope)];
  }
  // From here on the count is within the accepted range but below the recommended one, which
  // merits a warning and doesn't break a rule.
  if (count >= RECOMMENDED_SCREENSHOTS_PER_SET) return [];
  // The order must match the placeholders in both messages: minimum, maximum, then recommended.
  // The plural message puts the row's own count in front.
  const limits = [
    MIN_SCREENSHOTS_PER_SET,
    MAX_SCREENSHOTS_PER_SET,
    RECOMMENDED_SCREENSHOTS_PER_SET,
  ] as const;
  return [
    {
      severity: "warning",
      message:
        count === 1
          ? wording(
              "This row uploads 1 screenshot. App Store Connect accepts %lld–%lld, but most apps show at least %lld.",
              ...limits,
            )
          : wording(
              "This row uploads %lld screenshots. App Store Connect accepts %lld–%lld, but most apps show at least %lld.",
              count,
              ...limits,
            ),
      hint: wording("Add more screenshot columns, or upload as is."),
    },
  ];
}

function localeIssues({ id: rowId, localeTargets }: ASCRowPlan, destinationId: string): Issue[] {
  // Builds the fix for a given set of locales, so that each issue repairs just the locales it is
  // about.
  const select = (targets: readonly ASCLocaleTarget[]): ASCIssueFix => ({
    action: "selectMatchingStoreLocales",
    destinationId,
    rowId,
    appLocaleCodes: targets.map(({ appLocaleCode }) => appLocaleCode),
  });
  // Taken from all targets, including those that are switched off, because the first fix below may
  // offer locales that the user hasn't enabled yet.
  const matchable = localeTargets.filter(({ candidates }) => candidates.length > 0);
  const enabled = localeTargets.filter(({ isEnabled }) => isEnabled);
  // The enabled locales without a selection fall into two groups: these have candidates to choose
  // from, while the unmatched ones have none and can't be fixed by choosing.
  const unselected = enabled.filter((target) => matchable.includes(target) && !hasSelected(target));
  const unmatched = enabled.filter((target) => !matchable.includes(target));

  const issues: Issue[] = [];
  // This can appear together with the issues below. If the only enabled locale has candidates but
  // no selection, both this error and the one asking for its App Store locale are reported; if
  // nothing is enabled, this is the only one.
  if (!enabled.some(hasSelected)) {
    issues.push(
      objection(
        wording("Pick at least one App Store locale to upload to."),
        wording("Enable a locale checkbox and choose an App Store locale."),
        matchable.length > 0 ? select(matchable) : undefined,
      ),
    );
  }
  if (unselected.length > 0) {
    const isOne = unselected.length === 1;
    issues.push(
      objection(
        wording(
          isOne ? "Choose the App Store locale for %@." : "Choose App Store locales for %@.",
          labelsOf(unselected),
        ),
        wording(
          isOne
            ? "Use the locale picker in this row, or disable this locale."
            : "Use the locale pickers in this row, or disable these locales.",
        ),
        select(unselected),
      ),
    );
  }
  // No fix is attached, since there is no candidate that could be selected.
  if (unmatched.length > 0) {
    issues.push(
      objection(
        wording("No App Store locale matches %@ on this version.", labelsOf(unmatched)),
        wording(
          unmatched.length === 1
            ? "Add the locale in App Store Connect, or disable this locale here."
            : "Add the locales in App Store Connect, or disable them here.",
        ),
      ),
    );
  }
  return issues;
}

function hasSelected({ candidates, selectedASCLocalizationIds }: ASCLocaleTarget): boolean {
  // Selected ids are only counted if they belong to a current candidate, so an id left from a
  // localization that is no longer offered doesn't pass as a selection.
  return candidates.some(({ id }) => selectedASCLocalizationIds.has(id));
}

function labelsOf(targets: readonly ASCLocaleTarget[]): WordingValue {
  return Wording.list(targets.map(({ appLocaleLabel }) => appLocaleLabel));
}

/** A rule of the App Store that the row breaks. */
function objection(message: Wording, hint: Wording, fix?: ASCIssueFix): Issue {
  return { severity: "error", message, hint, demoDowngradable: true, fix };
}
