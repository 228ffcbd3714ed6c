import { Wording, wording } from "../core/Wording.ts";
import { StoreRowPlan } from "../store/StoreRowPlan.ts";
import { StoreUploadChecks } from "../store/StoreUploadChecks.ts";
import type { SlotClaim } from "../store/StoreUploadChecks.ts";
import type { UploadIssue } from "../store/UploadIssue.ts";
import { GPImageType, GPUploadLimits } from "./GPImageType.ts";
import type { GPRowPlan } from "./GPRowPlans.ts";
import type { GPScreenshotCounts } from "./GPScreenshotCounts.ts";
import { UNLISTED_LANGUAGES_ADVICE, unlistedLanguagesMessage } from "./unlistedLanguages.ts";

/** What stands against an upload, as far as the plan itself tells. */
export const GooglePlayUploadValidator = { validate, isValidPackageName };

export const EXAMPLE_PACKAGE_NAME = "com.example.app";
/** What the demo uploads to where no app is named. */
export const DEMO_PACKAGE_NAME = "com.example.demo";

export interface GPUploadIssue extends UploadIssue {
  /** Turns those languages off. */
  readonly fix?: "leaveOutUnlisted";
}

/**
 * The demo needs no package name, and only warns of what the store would refuse. The store's counts,
 * where they are known, tell what it would drop.
 */
function validate(
  packageName: string,
  plans: readonly GPRowPlan[],
  isDemoMode: boolean,
  remoteCounts: GPScreenshotCounts = {},
): GPUploadIssue[] {
  const packageIssues = isDemoMode ? [] : packageNameIssues(packageName.trim());
  const enabled = plans.filter(({ isEnabled }) => isEnabled);
  const emptyIssue = StoreUploadChecks.emptyPlansIssue(plans.length, enabled.length);
  if (emptyIssue) return [...packageIssues, emptyIssue];

  const issues: GPUploadIssue[] = [
    ...packageIssues,
    ...unlistedLanguages(enabled, remoteCounts),
    ...enabled.flatMap(rowIssues),
    ...unsupportedLanguages(enabled),
    ...StoreUploadChecks.collisionIssues(enabled.flatMap(claimsOf), sharedListing, sharedSlot),
  ];
  return isDemoMode ? issues.map((issue) => ({ ...issue, severity: "warning" })) : issues;
}

function isValidPackageName(name: string): boolean {
  return /^[a-z]\w*(?:\.[a-z]\w*)+$/i.test(name);
}

function packageNameIssues(name: string): UploadIssue[] {
  if (isValidPackageName(name)) return [];
  return [
    name === ""
      ? {
          severity: "error",
          message: wording("Enter the app's package name (application ID)."),
          hint: wording("For example: %@", EXAMPLE_PACKAGE_NAME),
        }
      : {
          severity: "error",
          message: wording('"%@" doesn\'t look like a valid package name.', name),
          hint: wording("Use the reverse-DNS application ID, e.g. %@", EXAMPLE_PACKAGE_NAME),
        },
  ];
}

function unlistedLanguages(
  plans: readonly GPRowPlan[],
  remoteCounts: GPScreenshotCounts,
): GPUploadIssue[] {
  const labels = plans
    .flatMap(({ localeTargets }) => localeTargets)
    .filter(
      ({ isEnabled, playLanguageCode = "" }) =>
        isEnabled && remoteCounts[playLanguageCode] === null,
    )
    .map(({ appLocaleLabel }) => appLocaleLabel);
  if (labels.length === 0) return [];
  return [
    {
      severity: "error",
      message: unlistedLanguagesMessage([...new Set(labels)]),
      hint: UNLISTED_LANGUAGES_ADVICE,
      fix: "leaveOutUnlisted",
    },
  ];
}

function rowIssues(plan: GPRowPlan): UploadIssue[] {
  const { rowSize, templateCount, localeTargets } = plan;
  const { MIN_SCREENSHOTS_PER_TYPE: fewest, MAX_SCREENSHOTS_PER_TYPE: most } = GPUploadLimits;
  const issues: Omit<UploadIssue, "severity" | "scope">[] = [];
  if (!GPImageType.accepts(rowSize.width, rowSize.height)) {
    issues.push({
      message: wording(
        "Row size %@ is outside Google Play's limits.",
        StoreRowPlan.sizeLabel(rowSize),
      ),
      hint: wording(
        "Screenshots must be %lld–%lld px per edge with an aspect ratio no greater than 2:1.",
        GPImageType.MIN_EDGE,
        GPImageType.MAX_EDGE,
      ),
    });
  }
  if (templateCount < fewest) {
    issues.push({
      message: wording(
        "Google Play requires at least %lld screenshots per type; this row has %lld.",
        fewest,
        templateCount,
      ),
      hint: wording("Add more screenshot columns to this row."),
    });
  }
  if (templateCount > most) {
    issues.push({
      message: wording(
        "Google Play allows at most %lld screenshots per type; this row has %lld.",
        most,
        templateCount,
      ),
      hint: wording("Remove columns to bring the count to %lld or fewer.", most),
    });
  }
  if (!localeTargets.some(({ isEnabled }) => isEnabled)) {
    issues.push({ message: wording("Enable at least one language to upload to.") });
  }
  const scope = StoreUploadChecks.row(plan.rowLabel);
  return issues.map((issue) => ({ severity: "error", scope, ...issue }));
}

function unsupportedLanguages(plans: readonly GPRowPlan[]): UploadIssue[] {
  const unsupported = plans
    .flatMap(({ localeTargets }) => localeTargets)
    .filter(({ playLanguageCode }) => playLanguageCode === undefined);
  const codes = [...new Set(unsupported.map(({ appLocaleCode }) => appLocaleCode))];
  if (codes.length === 0) return [];
  return [
    {
      severity: "warning",
      message: wording(
        codes.length === 1
          ? "Google Play has no listing language for %@, so it will be skipped."
          : "Google Play has no listing language for %@, so they will be skipped.",
        Wording.list(codes),
      ),
      hint: wording(
        "Play publishes one listing per language it supports; every other language uploads normally.",
      ),
    },
  ];
}

/** Google Play keeps one set of screenshots for each listing language and image type. */
function claimsOf(plan: GPRowPlan): SlotClaim[] {
  const enabled = plan.localeTargets.filter(({ isEnabled }) => isEnabled);
  return enabled.flatMap(({ playLanguageCode, appLocaleLabel }) =>
    playLanguageCode === undefined
      ? []
      : {
          rowId: plan.id,
          row: StoreUploadChecks.row(plan.rowLabel),
          targetLabel: appLocaleLabel,
          key: `${playLanguageCode}|${plan.selectedAssetType}`,
          slotLabel: playLanguageCode,
        },
  );
}

function sharedListing(scope: Wording, labels: readonly string[], playCode: string): UploadIssue {
  return {
    severity: "error",
    scope,
    message: wording(
      labels.length === 2
        ? "%@ both upload to Play's %@ listing."
        : "%@ all upload to Play's %@ listing.",
      Wording.list(labels),
      playCode,
    ),
    hint: wording("Play keeps one screenshot set per language — turn all but one of them off."),
  };
}

function sharedSlot(scope: Wording, earlierRow: Wording): UploadIssue {
  return {
    severity: "error",
    scope,
    message: wording("This row uploads to the same Play listing slot as %@.", earlierRow),
    hint: wording("Disable one of these rows or pick a different image type."),
  };
}
