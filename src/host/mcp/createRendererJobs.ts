/*
 * Ties jobs in the store to the window that works on them. `begin` registers a job and notes its
 * owner in `owned`; `update` and `finish` look there first, and the entry goes when the job
 * finishes or its page does. Cancelling runs the other way: the store aborts the job's task, which
 * asks the owner, and the job stays open until the page reports an end or disappears.
 */
import { takeOut } from "#domain/core/takeOut.ts";
import type { MCPJobOutcome, MCPJobProgress } from "#domain/mcp/jobs/MCPJobReports.ts";
import {
  MCP_JOB_KINDS,
  MCP_SET_STATES,
  MCP_TERMINAL_PHASES,
  MCP_WORKING_PHASES,
} from "#domain/mcp/jobs/MCPJobState.ts";
import { MCPResultEncoding } from "#domain/mcp/MCPResultEncoding.ts";
import { MCPToolError } from "#domain/mcp/MCPToolError.ts";
import type { MCPToolResult } from "#domain/mcp/MCPToolResult.ts";
import { jobStatusResult, type MCPJobStore } from "./MCPJobStore.ts";

/** The window whose page does a job's work. */
export interface JobOwner {
  /**
   * Must equal the ownerId passed to `update` and `finish`, or the owner's own reports are
   * refused.
   */
  readonly id: string;
  /** Asks the page to end the job. */
  cancel(jobId: string): void;
  /** Calls back once, when the page goes. Returns a function that stops watching. */
  onGone(callback: () => void): () => void;
}

/**
 * Jobs whose work a window does: it begins them within an agent's call, reports on them and ends
 * them. They end with its page.
 */
export interface RendererJobs {
  begin(callId: unknown, total: unknown, owner: JobOwner): MCPToolResult;
  /**
   * Replaces the counts, the phase and the label: a report without a label clears the last one.
   */
  update(jobId: unknown, ownerId: string, progress: MCPJobProgress): void;
  /**
   * Gives up the ownership, so a second `finish` for the same job throws.
   */
  finish(jobId: unknown, ownerId: string, outcome: MCPJobOutcome): MCPToolResult;
}

interface OwnedJob {
  readonly ownerId: string;
  stopWatching(): void;
}

export function createRendererJobs(
  store: MCPJobStore,
  callName: (callId: unknown) => string | undefined,
): RendererJobs {
  const owned = new Map<unknown, OwnedJob>();
  /** A call begins one job, also when that has ended before the call. */
  const spentCalls = new Set<unknown>();

  const release = (jobId: string): void => {
    takeOut(owned, jobId)?.stopWatching();
  };
  // An unknown id yields undefined, which equals no ownerId, so it fails with the same error as
  // another window's job. An id that is found was put there by `begin` and is thus a string.
  const requireOwner = (jobId: unknown, ownerId: string): string => {
    if (owned.get(jobId)?.ownerId !== ownerId) {
      throw MCPToolError.expected("Not a job owned by this window");
    }
    return jobId as string;
  };

  return {
    begin(callId, total, owner) {
      // Keeps the set from growing. A call without a name can be forgotten, since the lookup of
      // its kind below refuses it anyway.
      for (const id of spentCalls) if (!callName(id)) spentCalls.delete(id);
      const name = callName(callId);
      const kind = MCP_JOB_KINDS.find((candidate) => candidate === name);
      if (!kind || spentCalls.has(callId)) {
        throw MCPToolError.expected("Not an active job-producing tool call");
      }
      // Comes before `register` and `spentCalls.add`, so a bad total leaves no job behind and the
      // call may try again.
      requireCount(total);
      const jobId = store.register(kind, total);
      spentCalls.add(callId);

      const task = new AbortController();
      task.signal.addEventListener("abort", () => {
        owner.cancel(jobId);
      });
      // The listener is in place by now, so no abort through the store can miss the owner.
      store.attach(task, jobId);
      const stopWatching = owner.onGone(() => {
        // Marks the job as asked to cancel; `finish` then ends it at once, because the page can't
        // report any more.
        store.cancel(jobId);
        store.finish(jobId, "cancelled", (job) => ({
          ...job,
          errorMessage: "The Zentarro window was closed or reloaded.",
        }));
        release(jobId);
      });
      // `onGone` must not call back before it returns: `release` would find no entry, and this
      // line would then add one for an ended job.
      owned.set(jobId, { ownerId: owner.id, stopWatching });
      return jobStatusResult(store, jobId);
    },

    update(id, ownerId, progress) {
      const jobId = requireOwner(id, ownerId);
      requireProgress(progress);
      const { completed, total, label, phase, planId, sets, didMutate } = progress;
      // planId and sets keep their old values when left out, and didMutate can't go back to false.
      // The sets are copied field by field, so nothing else in a report gets into the store.
      store.update(jobId, (job) => ({
        ...job,
        completedUnits: completed,
        totalUnits: total,
        currentLabel: label,
        phase,
        ...(planId !== undefined && { planId }),
        ...(sets && { sets: sets.map(({ setId, state }) => ({ setId, state })) }),
        didMutate: job.didMutate || didMutate === true,
      }));
    },

    finish(id, ownerId, outcome) {
      const jobId = requireOwner(id, ownerId);
      const { phase, result, error, didMutate } = outcome;
      // A wrong phase throws before anything changes: the job stays open and owned.
      if (!MCP_TERMINAL_PHASES.includes(phase)) {
        throw MCPToolError.failed("Invalid terminal job phase");
      }
      // After a report of didMutate true, "succeeded" with false gives false, "succeeded" without
      // a value keeps true, and "failed" with false keeps true.
      store.finish(jobId, phase, (job) => ({
        ...job,
        errorMessage: error,
        ...(result !== undefined && { result: MCPResultEncoding.value(result) }),
        // Work that failed doesn't take back what it reported.
        didMutate:
          phase === "succeeded" || didMutate ? (didMutate ?? job.didMutate) : job.didMutate,
      }));
      release(jobId);
      return jobStatusResult(store, jobId);
    },
  };
}

function requireCount(value: unknown): asserts value is number {
  // Refuses NaN, 1.5, -1 and texts; 0 passes.
  if (!Number.isSafeInteger(value) || (value as number) < 0) {
    throw MCPToolError.failed("Invalid job progress");
  }
}

function requireProgress({ completed, total, phase, sets }: MCPJobProgress): void {
  requireCount(completed);
  requireCount(total);
  if (!MCP_WORKING_PHASES.includes(phase)) throw MCPToolError.failed("Invalid job phase");
  // Missing or empty sets pass, as `every` holds for an empty list.
  const areKnown = (sets ?? []).every(
    ({ setId, state }) => typeof setId === "string" && MCP_SET_STATES.includes(state),
  );
  if (!areKnown) throw MCPToolError.failed("Invalid job set progress");
}
