/** How agents bring screenshots to the App Store: a preview leaves a plan, which they then apply. */
import { ASCScreenshotSetDiff } from "#domain/appStoreConnect/screenshotSync/ASCScreenshotSetDiff.ts";
import type { ASCDocumentStamp } from "#domain/appStoreConnect/screenshotSync/ASCScreenshotSyncPlan.ts";
import { Wording } from "#domain/core/Wording.ts";
import { MCPJobSizing } from "#domain/mcp/jobs/MCPJobSizing.ts";
import type { MCPArguments } from "#domain/mcp/MCPArguments.ts";
import { MCPToolError } from "#domain/mcp/MCPToolError.ts";
import { MCPASCPlan } from "#domain/mcp/stores/MCPASCPlan.ts";
import type { MCPPlannedTargets } from "#domain/mcp/stores/MCPScreenshotTargetPlanner.ts";
import { requireConfirmation } from "#domain/mcp/stores/requireConfirmation.ts";
import { sameId } from "#domain/project/Project.ts";
import { ascDocumentStamp } from "#page/lib/appStoreConnect/ascDocumentStamp.ts";
import { appStoreScreenshotRenderer } from "#page/lib/appStoreConnect/appStoreScreenshotRenderer.ts";
import { appStoreScreenshotSync } from "#page/lib/appStoreConnect/appStoreScreenshotSync.ts";
import { shapeDemo } from "#page/lib/appStoreConnect/shapeDemo.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { holdingWindow, stillRunning } from "#page/lib/unfinishedWork.ts";
import { findProject, requireProject, savedProject } from "../findProject.ts";
import { givingWay } from "../givingWay.ts";
import { jobTool } from "../jobs/jobTool.ts";
import { type JobWork, runRendererJob } from "../jobs/runRendererJob.ts";
import { inEditor } from "../mcpApp.ts";
import { withStoreRenderCache } from "../storeRenderCache.ts";
import { readSavedProject } from "#page/lib/savedProject.ts";
import { type ProjectTarget, withProject } from "../withProject.ts";
import { requireAppStore } from "./appStoreAccess.ts";
import { applying } from "./applyScreenshots.ts";
import { experimentStore } from "./experimentTools.ts";

/**
 * The preview runs in two steps: the targets are planned first, which gives the number of renders
 * for the estimate, and then comparing renders them and builds the plan whose id an agent passes
 * to applyAppStoreScreenshots.
 */
export const previewAppStoreScreenshots = jobTool(async (args, call) => {
  const demo = await requireAppStore();
  const project = await requireProject(args);
  // An empty app_id is treated like a missing one, and the saved link is looked up only then.
  const appId = args.string("app_id") || (await savedProject(project.id))?.ascAppId;
  if (!appId) {
    throw MCPToolError.expected(
      `No App Store Connect app id — pass app_id, or link ${project.name} with link_project_stores.`,
    );
  }
  return withProject(project, async (target) => {
    const { data } = target;
    // Has to come before the targets are planned, because planning and rendering both read this
    // same data.
    if (demo) await shapeDemo(data);
    const store = experimentStore(demo);
    const planned = await MCPASCPlan.targets(store, appId, args, data, "screenshots");
    const units = MCPJobSizing.previewRenderCount(planned.targets);
    const estimate = {
      units,
      unitName: "renders",
      fitsSync: units <= MCPJobSizing.SYNC_PREVIEW_RENDER_LIMIT,
      hardLimit: MCPJobSizing.HARD_PREVIEW_RENDER_LIMIT,
    };
    const work = comparing(target, planned, appId, demo);
    return runRendererJob(call, MCPJobSizing.resolveMode(args), estimate, work);
  });
});

function comparing(
  { project, data, loader }: ProjectTarget,
  { targets, issues }: MCPPlannedTargets,
  appId: string,
  demo: boolean,
): JobWork {
  // The sync is bound to the demo mode found at the start of the call, and stays so however long
  // the renders take.
  const sync = appStoreScreenshotSync(demo);
  const total = MCPJobSizing.previewRenderCount(targets);
  return (signal, report) =>
    withStoreRenderCache(project.id, async (cache) => {
      const plan = await sync.buildPlan({
        appId,
        targets,
        issues: issues.map(Wording.name),
        document: ascDocumentStamp(project.id, data),
        render: appStoreScreenshotRenderer(data, givingWay(loader), cache),
        signal,
        progress: ({ stage: phase, completedRenders: completed, totalRenders, label }) => {
          report({ completed, total: totalRenders, phase, label });
        },
      });
      // The mode may be switched while the renders run. The plan then belongs to the wrong mode,
      // so it is discarded before the error, and its id is never reported.
      if ((await host.appStoreConnect.status()).isDemoMode !== demo) {
        await sync.discardPlan(plan.id);
        throw MCPToolError.expected("Demo mode changed during preview. Refresh before syncing.");
      }
      report({ completed: total, total, phase: "comparing", planId: plan.id });
      return MCPASCPlan.preview(plan, project.name);
    });
}

export const applyAppStoreScreenshots = jobTool(async (args, call) => {
  const demo = await requireAppStore();
  const planId = args.requiredString("plan_id");
  requireConfirmation(args);
  const setIds = requireSetIds(args);
  const plan = await appStoreScreenshotSync(demo).plan(planId);
  // An explicit project_id comes before the one in the plan, but the two must name the same
  // project. They are compared with sameId because one id can be spelled in different ways.
  const projectId = args.optionalUUID("project_id") ?? plan?.projectId;
  if (plan && projectId !== undefined && !sameId(plan.projectId, projectId)) {
    throw MCPToolError.expected("The preview belongs to a different project.");
  }
  // The project found isn't used; the call is awaited so that a rejection ends the tool before a
  // job starts.
  if (projectId !== undefined) await findProject(projectId);

  // Ids that the plan doesn't contain drop out of the estimate only. The work still receives the
  // full setIds.
  const chosen = plan?.sets.filter(({ id }) => setIds.has(id)) ?? [];
  // A step count of 0 gives way to the number of sets. With no plan and three set ids, units
  // becomes 3; it can't be 0, as requireSetIds refuses an empty list.
  const units = ASCScreenshotSetDiff.applyStepCount(chosen) || setIds.size;
  const estimate = {
    units,
    unitName: "upload steps",
    fitsSync:
      units <= MCPJobSizing.SYNC_APPLY_STEP_LIMIT &&
      setIds.size <= MCPJobSizing.SYNC_APPLY_SET_LIMIT,
    hardLimit: MCPJobSizing.HARD_APPLY_STEP_LIMIT,
  };
  const work = applying({
    demo,
    planId,
    setIds,
    units,
    // As the plan spells it: the stamps of one project must be equal.
    projectId: plan?.projectId ?? projectId,
    currentDocument,
  });
  return await holdingWindow(stillRunning(t("Sync App Store Screenshots")), () =>
    runRendererJob(call, MCPJobSizing.resolveMode(args), estimate, work),
  );
});

/**
 * A missing list and an empty one raise the same error. Duplicates are refused rather than merged:
 * ["a", "b", "a"] has three entries but a set of two.
 */
function requireSetIds(args: MCPArguments): ReadonlySet<string> {
  const ids = args.stringArray("set_ids") ?? [];
  if (ids.length === 0) throw MCPToolError.missingArgument("set_ids");
  const setIds = new Set(ids);
  if (setIds.size < ids.length)
    throw MCPToolError.invalidArgument("set_ids", "contains duplicates");
  return setIds;
}

/**
 * Handed to applying as a function, so the stamp can describe the document at the time of the call
 * and not when the tool was started.
 */
async function currentDocument(projectId: string): Promise<ASCDocumentStamp> {
  const open = inEditor(projectId);
  // Waiting edits must land before the document is read, or the stamp would miss them. A project
  // that isn't open has none to wait for and is read as saved.
  await open?.store.getState().settled();
  const data = open?.store.getState().document ?? (await readSavedProject(projectId)).data;
  return ascDocumentStamp(projectId, data);
}
