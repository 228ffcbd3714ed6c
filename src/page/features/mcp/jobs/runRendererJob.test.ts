/*
 * Runs jobs against the host's own job store, through a stubbed `host` that hands the page's calls
 * to `createRendererJobs`. A cancellation goes the other way: the store's owner tells the
 * listeners that the page has added. `run` drives one job and returns how it ended, beside the
 * answers that were given early.
 */
import { beforeEach, expect, test, vi } from "vitest";
import type { MCPJobMode } from "#domain/mcp/jobs/MCPJobSizing.ts";
import type { MCPToolResult } from "#domain/mcp/MCPToolResult.ts";
import { createRendererJobs } from "#host/mcp/createRendererJobs.ts";
import { MCPJobStore } from "#host/mcp/MCPJobStore.ts";
import { type JobWork, runRendererJob } from "./runRendererJob.ts";

let jobs: MCPJobStore;
let listeners: Set<(jobId: string) => void>;

beforeEach(() => {
  jobs = new MCPJobStore();
  listeners = new Set();
  const rendererJobs = createRendererJobs(jobs, () => "upload_play_screenshots");
  const owner = {
    id: "window",
    cancel: (jobId: string) => {
      for (const listener of listeners) listener(jobId);
    },
    onGone: () => () => {},
  };
  vi.stubGlobal("host", {
    beginMcpJob: async (callId, total) => rendererJobs.begin(callId, total, owner),
    updateMcpJob: async (jobId, progress) => rendererJobs.update(jobId, owner.id, progress),
    finishMcpJob: async (jobId, outcome) => rendererJobs.finish(jobId, owner.id, outcome),
    onMcpJobCancel: (listener) => {
      listeners.add(listener);
      return () => listeners.delete(listener);
    },
  } satisfies Partial<typeof host>);
  return () => vi.unstubAllGlobals();
});

async function run(work: JobWork, mode: MCPJobMode = "sync") {
  const answers: MCPToolResult[] = [];
  const call = { callId: "1", respond: (answer: MCPToolResult) => void answers.push(answer) };
  // The job's total comes from `units`, so work counts as complete once a report says 2 of 2.
  const estimate = { units: 2, unitName: "steps", fitsSync: true, hardLimit: 2 };
  const { structuredContent: end } = await runRendererJob(call, mode, estimate, work);
  // However the job ended, its listener must be gone, or it would hear of the cancellations of
  // later jobs.
  expect(listeners.size).toBe(0);
  return { end, early: answers.map(({ structuredContent }) => structuredContent) };
}

/**
 * Without `didMutate` a report leaves standing what an earlier one said.
 */
const step = (completed: number, didMutate?: boolean) =>
  ({ completed, total: 2, phase: "uploading", didMutate }) as const;

test.each<readonly [string, JobWork, object]>([
  [
    "work that is done has succeeded, and says last whether the store has changed",
    async (_signal, report) => {
      report(step(1, true));
      // The last word counts, not the sum: true and then false ends as `did_mutate: false`.
      report(step(2, false));
      return { sent: 2 };
    },
    { phase: "succeeded", completed: 2, did_mutate: false, result: { sent: 2 } },
  ],
  [
    "work that stopped short has failed",
    async (_signal, report) => {
      // The work returns without an error, so the page itself reports success; the host's side
      // finds 1 of 2 steps done and makes it a failure.
      report(step(1));
      return {};
    },
    { phase: "failed", error: expect.stringContaining("Finished 1 of 2 steps") },
  ],
  [
    "a result may tell of a failure",
    async () => ({ succeeded: false, sets: [] }),
    { phase: "failed", result: { succeeded: false, sets: [] } },
  ],
  [
    "an error ends it, and what was changed stays told",
    async (_signal, report) => {
      // The error comes right behind the report. The page still sends the report before it
      // finishes the job, hence `completed: 1`.
      report(step(1, true));
      throw new Error("The store is closed");
    },
    { phase: "failed", completed: 1, did_mutate: true, error: "The store is closed" },
  ],
  [
    "a report that is refused ends it as failed, and no later one is sent",
    async (_signal, report) => {
      // The refusal doesn't interrupt the work, which goes on and returns. It surfaces when the
      // page awaits the chain of reports, where the second was queued behind the first and so is
      // never sent.
      report(step(-1));
      report(step(2));
      return {};
    },
    { phase: "failed", completed: 0, error: "Invalid job progress" },
  ],
])("%s", async (_name, work, end) => {
  expect((await run(work)).end).toMatchObject(end);
});

test("an agent that doesn't wait is answered before the work begins", async () => {
  const { end, early } = await run(async (_signal, report) => {
    report(step(2));
    return {};
  }, "async");
  expect(early).toMatchObject([{ phase: "queued", completed: 0, total: 2 }]);
  expect(end).toMatchObject({ phase: "succeeded" });
});

test.each<readonly [string, JobWork, object]>([
  [
    "throws",
    async (signal) => signal.throwIfAborted() as unknown as {},
    { error: "The job was cancelled." },
  ],
  ["tells what it had done", async () => ({ succeeded: false }), { result: { succeeded: false } }],
])(
  "a job cancelled before the page knows of it ends as cancelled: it %s",
  async (_how, work, told) => {
    const { beginMcpJob } = host;
    Object.assign(host, {
      beginMcpJob: async (...begin: Parameters<typeof beginMcpJob>) => {
        const begun = await beginMcpJob(...begin);
        // This falls between the job's beginning and the page's learning its id. The listener only
        // notes the id; once `begun` arrives, the page finds it noted and aborts the signal before
        // it starts the work.
        jobs.cancelAll();
        return begun;
      },
    });
    // The two get here by different ways: a thrown abort error is classified as a cancellation,
    // while `succeeded: false` counts as cancelled, not failed, because the signal is aborted.
    expect((await run(work)).end).toMatchObject({
      phase: "cancelled",
      cancel_requested: true,
      ...told,
    });
  },
);

test("a job too large to be waited for isn't begun", async () => {
  const call = { callId: "1", respond: vi.fn<(answer: MCPToolResult) => void>() };
  const estimate = { units: 3, unitName: "steps", fitsSync: false, hardLimit: 2 };
  const work = vi.fn<JobWork>();
  await expect(runRendererJob(call, "sync", estimate, work)).rejects.toThrow(
    "an estimated 3 steps exceeds the synchronous cap of 2",
  );
  // The mode is decided before the host is asked for anything, so the refusal leaves no job
  // behind.
  expect(work).not.toHaveBeenCalled();
});
