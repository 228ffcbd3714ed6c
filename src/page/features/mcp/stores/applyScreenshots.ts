/*
 * Builds the job that carries out a stored screenshot plan and keeps the job's progress told. The
 * work holds the plan, runs the sync, and passes its step and set events to one progress object,
 * which merges them into a single snapshot and reports that snapshot whole. When the sync ends,
 * its result overwrites the sets' states. The plan is released however the run ends.
 */
import type { ASCSyncSetEvent } from "#domain/appStoreConnect/screenshotSync/applyScreenshotPlan.ts";
import type { ASCDocumentStamp } from "#domain/appStoreConnect/screenshotSync/ASCScreenshotSyncPlan.ts";
import { ASCScreenshotSyncResult } from "#domain/appStoreConnect/screenshotSync/ASCScreenshotSyncResult.ts";
import { Wording } from "#domain/core/Wording.ts";
import type { MCPJobProgress } from "#domain/mcp/jobs/MCPJobReports.ts";
import type { MCPJobSet } from "#domain/mcp/jobs/MCPJobState.ts";
import { MCPASCPlan } from "#domain/mcp/stores/MCPASCPlan.ts";
import { appStoreScreenshotSync } from "#page/lib/appStoreConnect/appStoreScreenshotSync.ts";
import type { JobReport, JobWork } from "../jobs/runRendererJob.ts";
import { clearStoreRenderCache } from "../storeRenderCache.ts";

interface Apply {
  readonly demo: boolean;
  readonly planId: string;
  readonly setIds: ReadonlySet<string>;
  readonly units: number;
  /** None when the plan is gone and the call names no project. */
  readonly projectId: string | undefined;
  readonly currentDocument: (projectId: string) => Promise<ASCDocumentStamp>;
}

/** Writes the chosen sets of a plan; the job tells of each. */
export function applying(apply: Apply): JobWork {
  const { demo, planId, setIds, units, projectId, currentDocument } = apply;
  const sync = appStoreScreenshotSync(demo);
  return async (signal, report) => {
    const progress = createApplyProgress(report, planId, setIds, units);
    sync.retainPlan(planId);
    try {
      const result = await sync.apply({
        planId,
        setIds,
        signal,
        // Asked for when the sync calls it, not when the job starts, so the sync sees the document
        // as it is at that moment.
        currentDocument: async () =>
          projectId === undefined ? undefined : currentDocument(projectId),
        progress: ({ completedSteps: completed, totalSteps, currentLabel }) => {
          const label = Wording.english(currentLabel);
          // A total of 0 means that no steps are counted yet. With 12 units this reports 0 of 12
          // as revalidating; once the sync counts 8 steps, the total becomes 8 and the phase
          // uploading.
          const phase = totalSteps > 0 ? "uploading" : "revalidating";
          progress.update({ completed, total: totalSteps || units, phase, label });
        },
        setEvents: progress.show,
      });
      progress.end(result);
      if (ASCScreenshotSyncResult.succeeded(result) && projectId !== undefined) {
        // A run that didn't fully succeed skips this, so the pictures remain for another try.
        await clearStoreRenderCache(projectId);
      }
      return MCPASCPlan.applied(result);
    } finally {
      await sync.releasePlan(planId);
    }
  };
}

/** Each report tells all that is known: the host keeps only the last. */
function createApplyProgress(
  report: JobReport,
  planId: string,
  setIds: ReadonlySet<string>,
  total: number,
) {
  const sets = [...setIds].sort().map((setId): MCPJobSet => ({ setId, state: "pending" }));
  let current: MCPJobProgress = { completed: 0, total, phase: "revalidating", planId, sets };
  const update = (change: Partial<MCPJobProgress>) => {
    current = { ...current, ...change };
    report(current);
  };
  // Replaces one set's state in place, so the sorted order holds. An id that isn't among the sets
  // changes nothing, yet still sends a report.
  const mark = (setId: string, state: MCPJobSet["state"]) =>
    update({ sets: current.sets?.map((set) => (set.setId === setId ? { setId, state } : set)) });
  // Tells the host of all sets as pending before the first event arrives.
  update({});
  return {
    update,
    show(event: ASCSyncSetEvent): void {
      if (event.kind === "didMutate") update({ didMutate: true });
      else if (event.kind === "started") mark(event.setId, "in_progress");
      else mark(event.result.id, event.result.state);
    },
    end(result: ASCScreenshotSyncResult): void {
      // Success fills the bar; otherwise it stays where it stopped. At 5 of 8 steps, a success
      // reports 8 of 8 and a failure 5 of 8.
      const isDone = ASCScreenshotSyncResult.succeeded(result);
      update({
        completed: isDone ? current.total : current.completed,
        didMutate: result.didMutate,
        sets: result.sets.map(({ id, state }) => ({ setId: id, state })),
      });
    },
  };
}
