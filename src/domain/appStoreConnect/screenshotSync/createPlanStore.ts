import { ASCScreenshotSetSyncResult } from "./ASCScreenshotSetSyncResult.ts";
import { PLAN_LIFETIME_MS } from "./ASCScreenshotSyncPlan.ts";
import type { ASCDocumentStamp, ASCScreenshotSyncPlan } from "./ASCScreenshotSyncPlan.ts";
import type { SyncContext } from "./SyncContext.ts";

/** A plan with the state of the world for which it was made. */
export interface ReviewedPlan {
  readonly plan: ASCScreenshotSyncPlan;
  readonly document: ASCDocumentStamp;
  readonly isDemoMode: boolean;
}

/** What is known of a plan; its results outlive the plan itself for a while. */
interface Entry {
  reviewed?: ReviewedPlan;
  /** The sets whose writing has begun, with the results of those that are done. */
  readonly sets: Map<string, ASCScreenshotSetSyncResult | undefined>;
  /** Set when the plan is discarded. */
  forgottenAt?: number;
  /** How many applies need the plan's files: one that is refused leaves those of another alone. */
  holders: number;
  isDiscardPending: boolean;
}

export type PlanStore = ReturnType<typeof createPlanStore>;

export function createPlanStore({ clock, files, log }: SyncContext) {
  const entries = new Map<string, Entry>();

  function add(reviewed: ReviewedPlan): void {
    entries.set(reviewed.plan.id, {
      reviewed,
      sets: new Map(),
      holders: 0,
      isDiscardPending: false,
    });
  }

  /** A session that can't be deleted is no reason to fail what goes on: a later start clears it. */
  async function discardSession(sessionId: string): Promise<void> {
    try {
      await files.discardSession(sessionId);
    } catch (error) {
      log("Staged screenshots not deleted", {}, error);
    }
  }

  async function discard(planId: string): Promise<void> {
    const entry = entries.get(planId);
    if (!entry) return;
    if (entry.holders > 0) {
      entry.isDiscardPending = true;
      return;
    }
    entry.forgottenAt = clock() + PLAN_LIFETIME_MS;
    const { reviewed } = entry;
    entry.reviewed = undefined;
    if (reviewed) await discardSession(reviewed.plan.sessionId);
  }

  /** Drops what has expired, unless it is retained. */
  async function purge(): Promise<void> {
    const now = clock();
    const expired: string[] = [];
    for (const [planId, { reviewed, forgottenAt = Infinity, holders }] of entries) {
      if (holders > 0) continue;
      if (reviewed && reviewed.plan.expiresAt <= now) expired.push(planId);
      if (forgottenAt <= now) entries.delete(planId);
    }
    await Promise.all(expired.map(discard));
  }

  return {
    add,
    discardSession,
    discard,
    purge,
    reviewed: (planId: string): ReviewedPlan | undefined => entries.get(planId)?.reviewed,
    retain(planId: string): void {
      const entry = entries.get(planId);
      if (entry) entry.holders += 1;
    },
    async release(planId: string): Promise<void> {
      const entry = entries.get(planId);
      if (!entry) return;
      entry.holders -= 1;
      if (entry.isDiscardPending) await discard(planId);
    },
    /** The result of a set that is done. */
    applied: (planId: string, setId: string): ASCScreenshotSetSyncResult | undefined =>
      entries.get(planId)?.sets.get(setId),
    /** Whether the writing of a set began and didn't end. */
    wasAttempted(planId: string, setId: string): boolean {
      const sets = entries.get(planId)?.sets;
      return sets?.has(setId) === true && sets.get(setId) === undefined;
    },
    begin(planId: string, setId: string): void {
      entries.get(planId)?.sets.set(setId, undefined);
    },
    finish(planId: string, result: ASCScreenshotSetSyncResult): void {
      entries.get(planId)?.sets.set(result.id, ASCScreenshotSetSyncResult.alreadyApplied(result));
    },
    /** The set isn't done after all. */
    reopen(planId: string, setId: string): void {
      entries.get(planId)?.sets.delete(setId);
    },
  };
}
