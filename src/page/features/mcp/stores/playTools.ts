/** How agents put screenshots on Google Play. */
import { Wording } from "#domain/core/Wording.ts";
import { GooglePlayUploadError } from "#domain/googlePlay/GooglePlayUploadError.ts";
import { MCPJobSizing } from "#domain/mcp/jobs/MCPJobSizing.ts";
import type { MCPArguments } from "#domain/mcp/MCPArguments.ts";
import { MCPResultEncoding } from "#domain/mcp/MCPResultEncoding.ts";
import { MCPToolError } from "#domain/mcp/MCPToolError.ts";
import type { MCPToolResult } from "#domain/mcp/MCPToolResult.ts";
import { MCPPlayPlan } from "#domain/mcp/stores/MCPPlayPlan.ts";
import { requireConfirmation } from "#domain/mcp/stores/requireConfirmation.ts";
import { googlePlayRenderer } from "#page/lib/googlePlay/googlePlayRenderer.ts";
import { uploadToGooglePlay } from "#page/lib/googlePlay/uploadToGooglePlay.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { holdingWindow, stillRunning } from "#page/lib/unfinishedWork.ts";
import { requireProject, savedProject } from "../findProject.ts";
import { givingWay } from "../givingWay.ts";
import { jobTool } from "../jobs/jobTool.ts";
import { type JobWork, runRendererJob } from "../jobs/runRendererJob.ts";
import { withStoreRenderCache } from "../storeRenderCache.ts";
import { type ProjectTarget, withProject } from "../withProject.ts";

/** Asks nothing of Google Play. */
export async function previewPlayUpload(args: MCPArguments): Promise<MCPToolResult> {
  // The same plan that an upload would follow is built here, but only its snapshot is returned: no
  // confirmation is required and no job starts.
  return withPlan(args, (plan) => MCPResultEncoding.result(MCPPlayPlan.snapshot(plan)));
}

export const uploadPlayScreenshots = jobTool(async (args, call) => {
  // Checked before withPlan, so an unconfirmed call ends before the project is looked up or its
  // fonts are loaded.
  requireConfirmation(args, "this replaces the listing's screenshots on Google Play");
  return withPlan(args, async (plan, target) => {
    // Only issues of severity error stop the upload. Their messages are joined into one answer, so
    // that an agent can correct them all before its next call.
    const errors = plan.issues.filter(({ severity }) => severity === "error");
    if (errors.length > 0) {
      const messages = errors.map(({ message }) => Wording.english(message)).join(" ");
      throw MCPToolError.expected(`Fix these before uploading: ${messages}`);
    }
    // Tested after the errors, so an agent hears of a concrete problem before it is told that the
    // plan is empty.
    if (plan.targets.length === 0) {
      throw MCPToolError.expected(
        "Nothing to upload — no included row has a language Google Play lists.",
      );
    }
    const units = plan.screenshotCount;
    const estimate = {
      units,
      unitName: "screenshots",
      fitsSync: units <= MCPJobSizing.SYNC_PLAY_UPLOAD_LIMIT,
      hardLimit: MCPJobSizing.HARD_PLAY_UPLOAD_LIMIT,
    };
    // Leaving out send_for_review counts as false. This only builds the function that does the
    // work; nothing is rendered or sent until that function is called.
    const work = uploading(plan, target, args.bool("send_for_review") ?? false);
    return await holdingWindow(stillRunning(t("Upload to Google Play")), () =>
      runRendererJob(call, MCPJobSizing.resolveMode(args), estimate, work),
    );
  });
});

async function withPlan(
  args: MCPArguments,
  body: (plan: MCPPlayPlan, target: ProjectTarget) => Promise<MCPToolResult> | MCPToolResult,
): Promise<MCPToolResult> {
  const project = await requireProject(args);
  const [status, saved] = await Promise.all([host.googlePlay.status(), savedProject(project.id)]);
  // The plan is made inside the body, so it rests on the same settled data that uploading later
  // renders from.
  return withProject(project, (target) =>
    body(MCPPlayPlan.make(args, target.data, saved?.googlePlayPackageName, status), target),
  );
}

/** The listing changes as a whole at the end: only then has the job changed the store, or may have. */
function uploading(
  { packageName, targets, isDemoMode, screenshotCount: total }: MCPPlayPlan,
  { project, data, loader }: ProjectTarget,
  sendForReview: boolean,
): JobWork {
  return (signal, report) =>
    withStoreRenderCache(project.id, async (cache) => {
      const sentForReview = await uploadToGooglePlay({
        packageName,
        targets,
        rows: data.rows,
        sendForReview,
        demo: isDemoMode,
        render: googlePlayRenderer(
          () => data,
          givingWay(loader),
          () => "",
          cache,
        ),
        signal,
        // The phase is read off the label, which is why the label is put into English first:
        // "Rendering 2 of 5" gives rendering, while a label without that prefix, a translated one
        // included, would count as uploading.
        onProgress: ({ completedSteps: completed, totalSteps, currentLabel }) => {
          const label = Wording.english(currentLabel);
          const phase = label.startsWith("Rendering ") ? "rendering" : "uploading";
          report({ completed, total: totalSteps, label, phase });
        },
      }).catch((error: unknown) => {
        // When nobody can tell whether the changes arrived, the job is marked as having changed
        // the store before the error goes on. Other failures pass through without that mark.
        if (GooglePlayUploadError.isOutcomeUnknown(error)) {
          report({ completed: total, total, phase: "uploading", didMutate: true });
        }
        throw error;
      });
      // Reached only when the upload has succeeded, since a failure is thrown again above and
      // skips the clearing.
      await cache.clear();
      // A demo upload ends with didMutate false, and its package name isn't kept with the project
      // either.
      report({ completed: total, total, phase: "uploading", didMutate: !isDemoMode });
      if (!isDemoMode) await rememberPackage(project.id, packageName);
      return { package_name: packageName, screenshots: total, sent_for_review: sentForReview };
    });
}

/** The upload stands, whether or not the project remembers where it went. */
async function rememberPackage(projectId: string, packageName: string): Promise<void> {
  try {
    await host.setProjectGooglePlayPackage(projectId, packageName);
  } catch (error) {
    console.error("The package name couldn't be kept with the project", error);
  }
}
