/*
 * Collects the issues of an upload from its plans, without asking what the store already holds.
 * Each destination is checked by itself, in the order of version, rows, watch sizes and
 * collisions, and its issues are then scoped with its title. To find collisions, the enabled rows
 * are turned into claims on slots, which StoreUploadChecks compares; sharedLocale and sharedSet
 * supply the wording. The demo's downgrade comes last, over the finished list.
 */
import { Wording, wording } from "#domain/core/Wording.ts";
import { StoreUploadChecks } from "#domain/store/StoreUploadChecks.ts";
import type { SlotClaim } from "#domain/store/StoreUploadChecks.ts";
import { UploadIssue } from "#domain/store/UploadIssue.ts";
import { ASCAppStoreVersion, ASCAppStoreVersionAttributes } from "../records/ASCAppStoreVersion.ts";
import { ASCDestinationPlan } from "./ASCDestinationPlan.ts";
import { ASCDisplayType } from "../ASCDisplayType.ts";
import { ASCLocaleTarget } from "./ASCRowPlan.ts";
import type { ASCRowPlan } from "./ASCRowPlan.ts";
import type { ASCUploadIssue } from "./ASCUploadIssue.ts";
import { ASCWatchSizeConsistency } from "./ASCWatchSizeConsistency.ts";
import { rowUploadIssues } from "./rowUploadIssues.ts";

/** What stands against an upload, as far as the plan itself tells. */
export const AppStoreConnectUploadValidator = { validate, validateVersion };

/** The demo only warns of rules that it doesn't need. */
function validate(
  destinations: readonly ASCDestinationPlan[],
  isDemoMode: boolean,
): ASCUploadIssue[] {
  // Returns before the downgrade below, so an empty selection is an error in the demo, too.
  if (destinations.length === 0) {
    return [{ severity: "error", message: wording("Select at least one editable version.") }];
  }
  const issues = destinations.flatMap((destination) => {
    const title = ASCDestinationPlan.title(destination);
    // The destination's id goes along so that the fix of a row issue can say which plan it
    // changes.
    return validateVersion(destination.version, destination.rowPlans, destination.id).map((issue) =>
      UploadIssue.scoped(issue, title),
    );
  });
  if (!isDemoMode) return issues;
  // Issues without the mark keep their severity, such as the one for a locked version. The
  // softened ones are copies.
  return issues.map((issue) =>
    issue.demoDowngradable ? { ...issue, severity: "warning" } : issue,
  );
}

function validateVersion(
  version: ASCAppStoreVersion,
  plans: readonly ASCRowPlan[],
  destinationId: string,
): ASCUploadIssue[] {
  const enabled = plans.filter(({ isEnabled }) => isEnabled);
  // Both counts are passed, since a project without rows and one with all rows off get different
  // messages.
  const versionIssues = [
    lockedVersionIssue(version),
    StoreUploadChecks.emptyPlansIssue(plans.length, enabled.length),
  ].filter((issue) => issue !== undefined);
  // The issues of the version are still returned; the checks below need at least one enabled row.
  if (enabled.length === 0) return versionIssues;

  const platform = ASCAppStoreVersionAttributes.ascPlatform(version.attributes);
  // Rows that are off take no part, so they neither raise issues of their own nor collide with
  // others.
  return [
    ...versionIssues,
    ...enabled.flatMap((plan) => rowUploadIssues(plan, { id: destinationId, platform })),
    ...[ASCWatchSizeConsistency.mixedPlanIssue(enabled)].filter((issue) => issue !== undefined),
    ...StoreUploadChecks.collisionIssues(enabled.flatMap(claimsOf), sharedLocale, sharedSet),
  ];
}

/**
 * Isn't marked as downgradable, so it remains an error in the demo.
 */
function lockedVersionIssue(version: ASCAppStoreVersion): ASCUploadIssue | undefined {
  if (ASCAppStoreVersion.isScreenshotUploadable(version)) return undefined;
  return {
    severity: "error",
    message: wording(
      "Version %@ is %@. Screenshots can only be changed when the version is editable.",
      version.attributes.versionString,
      ASCAppStoreVersionAttributes.displayState(version.attributes),
    ),
    hint: wording(
      "Create a new version in App Store Connect, or wait for this one to return to an editable state.",
    ),
  };
}

/** Each screenshot set, or place of the asset library, that the row would fill. */
function claimsOf(plan: ASCRowPlan): SlotClaim[] {
  const type = plan.selectedAssetType;
  // A row without a type fills no set and can't collide; the row checks ask for the type.
  if (!type) return [];
  // A type can fill more than one slot, and the row makes a claim for each pairing of a selected
  // localization and a slot. Two localizations and one slot give two claims, whose keys differ in
  // the localization's id.
  const slots = ASCDisplayType.uploadSlotKeys(type);
  const enabled = plan.localeTargets.filter(({ isEnabled }) => isEnabled);
  return enabled.flatMap((target) =>
    ASCLocaleTarget.selectedCandidates(target).flatMap(({ id, attributes }) =>
      slots.map((slot) => ({
        rowId: plan.id,
        row: StoreUploadChecks.row(plan.rowLabel),
        targetLabel: target.appLocaleLabel,
        key: `${id}|${slot}`,
        slotLabel: attributes.locale,
      })),
    ),
  );
}

/**
 * For languages of one row that go to the same localization. Two labels read "both", as in "en and
 * de both upload", and three or more read "all".
 */
function sharedLocale(
  scope: Wording,
  labels: readonly string[],
  appStoreLocale: string,
): ASCUploadIssue {
  return {
    severity: "error",
    scope,
    message: wording(
      labels.length === 2
        ? "%@ both upload to the %@ App Store localization."
        : "%@ all upload to the %@ App Store localization.",
      Wording.list(labels),
      appStoreLocale,
    ),
    hint: wording("Pick a different App Store locale for one of them, or turn one off."),
    demoDowngradable: true,
  };
}

/**
 * For two different rows. The scope is the later row, and the message names the earlier one.
 */
function sharedSet(scope: Wording, earlierRow: Wording): ASCUploadIssue {
  return {
    severity: "error",
    scope,
    message: wording("This row uploads to the same App Store screenshot set as %@.", earlierRow),
    hint: wording("Disable one of these rows or choose a different display type before uploading."),
    demoDowngradable: true,
  };
}
