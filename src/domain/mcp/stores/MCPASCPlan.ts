/*
 * Turns a sync plan, and later the result of carrying it out, into records for agents, with
 * labels, issues and warnings worded in English. The preview maps each set through a helper that
 * sums up its changes as counts. The report on an applied plan tells what became of each set. Both
 * carry the plan's id, by which an agent can connect them.
 */
import { ASCDisplayType } from "#domain/appStoreConnect/ASCDisplayType.ts";
import { ASCScreenshotSetDiff } from "#domain/appStoreConnect/screenshotSync/ASCScreenshotSetDiff.ts";
import type { ASCScreenshotSyncPlan } from "#domain/appStoreConnect/screenshotSync/ASCScreenshotSyncPlan.ts";
import { ASCScreenshotSyncResult } from "#domain/appStoreConnect/screenshotSync/ASCScreenshotSyncResult.ts";
import { Wording } from "#domain/core/Wording.ts";
import type { MCPPayload } from "../MCPResultEncoding.ts";
import { planAppStoreTargets } from "./planAppStoreTargets.ts";

/** A sync of screenshots with the App Store, as agents plan it and read of it. */
export const MCPASCPlan = { targets: planAppStoreTargets, preview, applied };

/**
 * The project's name comes from the caller, since only the project's id is read from the plan. The
 * expiry becomes an ISO text in UTC.
 */
function preview(plan: ASCScreenshotSyncPlan, projectName: string): MCPPayload {
  return {
    plan_id: plan.id,
    project_id: plan.projectId,
    project_name: projectName,
    app_id: plan.appId,
    expires_at: new Date(plan.expiresAt).toISOString(),
    issues: plan.issues.map(Wording.english),
    sets: plan.sets.map(previewOfSet),
  };
}

/**
 * The result's can_apply is narrower than the set's own canApply, as it also asks for a change. A
 * set that can be applied but has no changes reads "unchanged" with can_apply false; one that
 * can't be applied reads "unavailable", changed or not.
 */
function previewOfSet(set: ASCScreenshotSetDiff): MCPPayload {
  const isChanged = ASCScreenshotSetDiff.isChanged(set);
  const status = isChanged ? "changed" : "unchanged";
  return {
    set_id: set.id,
    remote_set_id: set.remoteSetId,
    version_id: set.versionId,
    version: Wording.english(set.versionLabel),
    locale: set.localeLabel,
    display_type: ASCDisplayType.appStoreConnectValue(set.displayType),
    status: set.canApply ? status : "unavailable",
    can_apply: set.canApply && isChanged,
    unchanged: ASCScreenshotSetDiff.unchangedCount(set),
    moved: ASCScreenshotSetDiff.moveCount(set),
    new: ASCScreenshotSetDiff.uploadCount(set),
    removed: ASCScreenshotSetDiff.removalCount(set),
    capacity_first_deletions: ASCScreenshotSetDiff.capacityFirstDeletionCount(set),
    issues: set.issues.map(Wording.english),
    warnings: set.warnings.map(Wording.english),
  };
}

function applied(result: ASCScreenshotSyncResult): MCPPayload {
  // Of five sets with two already applied, done is 2 and attempted is 3. The attempted number is
  // simply the remainder, so it doesn't look at the other states.
  const done = result.sets.filter(({ state }) => state === "already_applied").length;
  return {
    plan_id: result.planId,
    succeeded: ASCScreenshotSyncResult.succeeded(result),
    did_mutate: result.didMutate,
    attempted: result.sets.length - done,
    already_applied: done,
    sets: result.sets.map((set) => ({
      set_id: set.id,
      state: set.state,
      uploaded: set.uploaded,
      removed: set.removed,
      moved: set.moved,
      preserved: set.preserved,
      final_verified: set.verified,
      asset_delivery_states: set.assetDeliveryStates,
      non_complete_assets: set.nonCompleteAssets.map(({ screenshotId, state, messages }) => ({
        screenshot_id: screenshotId,
        state,
        messages,
      })),
      warnings: set.warnings.map(Wording.english),
      error: set.error && Wording.english(set.error),
    })),
  };
}
