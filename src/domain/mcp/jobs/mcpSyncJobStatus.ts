import type { MCPPayload } from "../MCPResultEncoding.ts";
import { MCPJobState } from "./MCPJobState.ts";

/** What agents read of a job, also as the final answer of its tool. */
export function mcpSyncJobStatus(job: MCPJobState, now: number): MCPPayload {
  return {
    job_id: job.id,
    tool: job.kind,
    phase: job.phase,
    plan_id: job.planId,
    started_at: iso8601(job.startedAt),
    finished_at: iso8601(job.finishedAt),
    elapsed_ms: MCPJobState.elapsedMs(job, now),
    completed: job.completedUnits,
    total: job.totalUnits,
    current_label: job.currentLabel,
    cancel_requested: job.cancelRequested,
    did_mutate: job.didMutate,
    sets: job.sets.map(({ setId, state }) => ({ set_id: setId, state })),
    error: job.errorMessage,
    result: job.result,
  };
}

/** "2026-01-31T08:30:00Z", begun seconds cut off. */
function iso8601(time: number | undefined): string | undefined {
  return time === undefined ? undefined : `${new Date(time).toISOString().slice(0, 19)}Z`;
}
