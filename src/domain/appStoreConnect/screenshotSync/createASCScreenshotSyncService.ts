import { storeDelay } from "#domain/store/storeDelay.ts";
import type { ASCScreenshotApi, ASCSyncLog } from "./ASCScreenshotApi.ts";
import type { ASCScreenshotSyncPlan } from "./ASCScreenshotSyncPlan.ts";
import type { ASCScreenshotSyncResult } from "./ASCScreenshotSyncResult.ts";
import { applyScreenshotPlan } from "./applyScreenshotPlan.ts";
import type { ApplyRequest } from "./applyScreenshotPlan.ts";
import { buildScreenshotPlan } from "./buildScreenshotPlan.ts";
import type { BuildRequest } from "./buildScreenshotPlan.ts";
import { createApplyLock } from "./createApplyLock.ts";
import { createASCScreenshotSetWriter } from "./createASCScreenshotSetWriter.ts";
import type { ASCScreenshotSetWriter } from "./createASCScreenshotSetWriter.ts";
import { createPlanStore } from "./createPlanStore.ts";
import type { ASCScreenshotFiles, SyncContext } from "./SyncContext.ts";

interface SyncSettings {
  readonly api: ASCScreenshotApi;
  readonly files: ASCScreenshotFiles;
  readonly isDemoMode: () => boolean;
  /** The time in milliseconds. */
  readonly clock?: () => number;
  readonly sleep?: SyncContext["sleep"];
  readonly log?: ASCSyncLog;
  readonly writer?: ASCScreenshotSetWriter;
}

/**
 * Changes screenshot sets of App Store Connect in two steps: a plan for the review, then its apply,
 * which refuses to write once the project or the store is no longer as reviewed.
 */
export interface ASCScreenshotSyncService {
  plan(planId: string): Promise<ASCScreenshotSyncPlan | undefined>;
  buildPlan(request: BuildRequest): Promise<ASCScreenshotSyncPlan>;
  apply(request: ApplyRequest): Promise<ASCScreenshotSyncResult>;
  /** Deletes the plan with its files; while it is retained, this waits for its release. */
  discardPlan(planId: string): Promise<void>;
  /** Whoever applies a plan retains it meanwhile. */
  retainPlan(planId: string): void;
  releasePlan(planId: string): Promise<void>;
}

export function createASCScreenshotSyncService(settings: SyncSettings): ASCScreenshotSyncService {
  const { api, files, isDemoMode, clock = Date.now, sleep = storeDelay } = settings;
  const { log = () => {} } = settings;
  const writer = settings.writer ?? createASCScreenshotSetWriter({ api, isDemoMode, log });
  const context: SyncContext = { api, files, isDemoMode, clock, sleep, log, writer };
  const plans = createPlanStore(context);
  const lock = createApplyLock();
  return {
    plan: async (planId) => {
      await plans.purge();
      return plans.reviewed(planId)?.plan;
    },
    buildPlan: async (request) => {
      await lock.cancelledEnded(request.signal);
      return buildScreenshotPlan(context, plans, request);
    },
    apply: (request) => applyScreenshotPlan(context, plans, lock, request),
    discardPlan: plans.discard,
    retainPlan: plans.retain,
    releasePlan: plans.release,
  };
}
