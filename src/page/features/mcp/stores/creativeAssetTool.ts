/*
 * Uploads the header and search pictures of a project's rows to the App Store as a job. The tool
 * checks access and consent, finds the project and app, plans the targets and sizes the work
 * before the job is started. The job then draws each language of a target once and puts that
 * picture into each of its placement types. The same two counts, renders and placements, size the
 * estimate and tell the drawing phase from the uploading phase.
 */
import { ASCDisplayType } from "#domain/appStoreConnect/ASCDisplayType.ts";
import type { ASCUploadTarget } from "#domain/appStoreConnect/ASCUploadTarget.ts";
import { Wording } from "#domain/core/Wording.ts";
import type { ProjectData } from "#domain/document/ProjectData.ts";
import { MCPJobSizing } from "#domain/mcp/jobs/MCPJobSizing.ts";
import type { MCPArguments } from "#domain/mcp/MCPArguments.ts";
import { MCPASCPlan } from "#domain/mcp/stores/MCPASCPlan.ts";
import type { MCPPlannedTargets } from "#domain/mcp/stores/MCPScreenshotTargetPlanner.ts";
import { requireConfirmation } from "#domain/mcp/stores/requireConfirmation.ts";
import { shapeDemo } from "#page/lib/appStoreConnect/shapeDemo.ts";
import { uploadCreativeAssets } from "#page/lib/appStoreConnect/uploadCreativeAssets.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { holdingWindow, stillRunning } from "#page/lib/unfinishedWork.ts";
import { requireProject } from "../findProject.ts";
import { givingWay } from "../givingWay.ts";
import { jobTool } from "../jobs/jobTool.ts";
import { type JobWork, runRendererJob } from "../jobs/runRendererJob.ts";
import { withStoreRenderCache } from "../storeRenderCache.ts";
import { type ProjectTarget, withProject } from "../withProject.ts";
import { requireAppStore, resolveASCApp } from "./appStoreAccess.ts";
import { experimentStore } from "./experimentTools.ts";

/** Puts a project's header and search pictures into the App Store. */
export const uploadAppStoreCreativeAssets = jobTool(async (args, call) => {
  const demo = await requireAppStore();
  // Consent is asked for before the project is looked up, so a call without it ends before any
  // planning or drawing.
  requireConfirmation(args, "this replaces the header and search artwork on App Store Connect");
  const project = await requireProject(args);
  const appId = await resolveASCApp(args);
  return withProject(project, async (target) => {
    const { data } = target;
    if (demo) await shapeDemo(data);
    const store = experimentStore(demo);
    const { targets, issues } = await MCPASCPlan.targets(store, appId, args, data, "creative");
    // Rows that this tool leaves out are told beside the planner's own issues and don't stop the
    // upload of the others.
    const planned = { targets, issues: [...issues, ...screenshotRowIssues(args, data)] };
    const units = rendersOf(targets) + placementsOf(targets);
    const estimate = {
      units,
      unitName: "renders and placements",
      fitsSync: units <= MCPJobSizing.SYNC_CREATIVE_UPLOAD_LIMIT,
      hardLimit: MCPJobSizing.HARD_CREATIVE_UPLOAD_LIMIT,
    };
    const work = uploading(target, planned, appId, demo);
    return await holdingWindow(stillRunning(t("Upload to App Store Connect")), () =>
      runRendererJob(call, MCPJobSizing.resolveMode(args), estimate, work),
    );
  });
});

/** The rows that the agent named and that another tool uploads. */
function screenshotRowIssues(args: MCPArguments, { rows }: ProjectData): readonly string[] {
  // Without row_ids no row counts as named, so nothing is told about skipped screenshot rows.
  const named = args.uuidArray("row_ids") ?? [];
  return rows.flatMap(({ id, excludeFromAppStoreConnect, templateWidth, templateHeight }) => {
    const type = ASCDisplayType.detect(templateWidth, templateHeight);
    // Silent for rows that weren't named, that are excluded from the store, or whose size matches
    // no display type.
    if (!named.includes(id) || excludeFromAppStoreConnect || !type) return [];
    if (ASCDisplayType.isCreativeAsset(type)) return [];
    const name = ASCDisplayType.shortLabel(type);
    return `Skipped row ${id}: ${name} is a screenshot size — preview_app_store_screenshot_sync uploads it.`;
  });
}

/**
 * Prepares the work without starting it: drawing begins when the job runner calls the returned
 * function with its signal and report.
 */
function uploading(
  { project, data, loader }: ProjectTarget,
  { targets, issues }: MCPPlannedTargets,
  appId: string,
  demo: boolean,
): JobWork {
  const renders = rendersOf(targets);
  const total = renders + placementsOf(targets);
  return (signal, report) =>
    withStoreRenderCache(project.id, async (cache) => {
      const { placements, unchanged } = await uploadCreativeAssets({
        appId,
        targets,
        data,
        loader: givingWay(loader),
        cache,
        demo,
        signal,
        progress: ({ completedSteps: completed, totalSteps, currentLabel }) => {
          const label = Wording.english(currentLabel);
          // The first steps are counted as renders. With 3 renders and 6 placements, step 2 still
          // reports rendering, and from step 3 on the phase is uploading and the store counts as
          // changed, except in the demo.
          const isDrawn = completed >= renders;
          const phase = isDrawn ? "uploading" : "rendering";
          report({ completed, total: totalSteps, label, phase, didMutate: isDrawn && !demo });
        },
      });
      // Reached only when the upload didn't throw; after a failure the pictures stay cached and
      // can serve the next run.
      await cache.clear();
      // Corrects the cautious guess made during progress: if 6 placements were made and all 6 were
      // unchanged, the last report says that nothing was mutated.
      const didMutate = placements > unchanged && !demo;
      report({ completed: total, total, phase: "uploading", didMutate });
      return { app_id: appId, placements, unchanged, issues, targets: targets.map(answerOf) };
    });
}

function answerOf(target: ASCUploadTarget) {
  return {
    row_id: target.rowId,
    destination_id: target.versionId,
    destination: Wording.english(target.versionLabel),
    display_type: ASCDisplayType.shortLabel(target.displayType),
    placement_types: ASCDisplayType.creativePlacementTypes(target.displayType),
    locales: target.localizations.map(({ label }) => label),
  };
}

/**
 * One picture is drawn for each language of each target, however many placements it later fills.
 */
function rendersOf(targets: readonly ASCUploadTarget[]): number {
  return targets.reduce((sum, { localizations }) => sum + localizations.length, 0);
}

/**
 * A target with 3 languages and 2 placement types counts 3 × 2 = 6 placements. Together with its 3
 * renders that makes 9 units.
 */
function placementsOf(targets: readonly ASCUploadTarget[]): number {
  return targets.reduce(
    (sum, { localizations, displayType }) =>
      sum + localizations.length * ASCDisplayType.creativePlacementTypes(displayType).length,
    0,
  );
}
