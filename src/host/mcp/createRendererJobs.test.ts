/*
 * Drives the window's side of a job against a real MCPJobStore, with a mocked owner in place of
 * the window. `begin` opens a job for a call named in `CALLS`, reports go in under the owner's id,
 * and the outcome is read back from the store or from the returned status. A new store and a new
 * jobs object before each test keep spent calls and open jobs from leaking into the next one.
 */
import { beforeEach, expect, test, vi } from "vitest";
import type { MCPJobProgress } from "#domain/mcp/jobs/MCPJobReports.ts";
import { createRendererJobs, type RendererJobs } from "./createRendererJobs.ts";
import { jobStatusResult, MCPJobStore } from "./MCPJobStore.ts";

/**
 * "read" names a tool that produces no job, and "over" is left out on purpose of the refusal test:
 * an unsuitable tool and an unknown call must fail alike.
 */
const CALLS = new Map([
  ["upload", "upload_play_screenshots"],
  ["read", "get_project"],
]);
/**
 * Leaves out planId, sets and didMutate, so that a later report can show that it doesn't erase
 * them.
 */
const progress: MCPJobProgress = { completed: 1, total: 2, phase: "uploading", label: "German" };

let store: MCPJobStore;
let jobs: RendererJobs;
let goAway: () => void;
const owner = {
  id: "window",
  cancel: vi.fn<(jobId: string) => void>(),
  // Hands the callback to the test, which plays the closing of the window by calling `goAway`.
  // Once watching has stopped, `goAway` does nothing.
  onGone: (callback: () => void) => {
    goAway = callback;
    return () => {
      goAway = () => undefined;
    };
  },
};

beforeEach(() => {
  // `owner` is shared by the tests, so its recorded cancels must go, or the exact list of calls
  // expected below would hold earlier ones.
  vi.clearAllMocks();
  store = new MCPJobStore();
  jobs = createRendererJobs(store, (callId) => CALLS.get(callId as string));
});

function begin(): string {
  return jobs.begin("upload", 2, owner).structuredContent!["job_id"] as string;
}

test("a job is told from its beginning to its end", () => {
  const first = jobs.begin("upload", 2, owner).structuredContent!;
  const id = first["job_id"] as string;
  expect(id).toMatch(/^job_[\dA-F-]{36}$/);
  expect(first).toEqual({
    cancel_requested: false,
    completed: 0,
    did_mutate: false,
    elapsed_ms: 0,
    job_id: id,
    phase: "queued",
    sets: [],
    tool: "upload_play_screenshots",
    total: 2,
  });

  const sets = [{ setId: "de", state: "in_progress" }] as const;
  jobs.update(id, "window", { ...progress, planId: "plan", sets, didMutate: true });
  // This report names no plan and no sets, and says false for didMutate. The earlier values must
  // survive it: true || false stays true.
  jobs.update(id, "window", { ...progress, completed: 2, didMutate: false });
  expect(jobStatusResult(store, id).structuredContent).toMatchObject({
    completed: 2,
    current_label: "German",
    did_mutate: true,
    phase: "uploading",
    plan_id: "plan",
    sets: [{ set_id: "de", state: "in_progress" }],
  });

  const last = jobs.finish(id, "window", { phase: "succeeded", result: { b: 1, a: undefined } });
  expect(last.structuredContent).toMatchObject({ phase: "succeeded", result: { b: 1 } });
  expect(last.structuredContent).not.toHaveProperty("current_label");
  expect(last.structuredContent!["finished_at"]).toMatch(/^[\d-]{10}T[\d:]{8}Z$/);
});

test("a cancel asks the window once; the job ends when the window says so", () => {
  const id = begin();
  store.cancel(id);
  store.cancelAll();
  // Two cancels reach the store, but an AbortSignal fires its event once, so the window is asked
  // once.
  expect(owner.cancel.mock.calls).toEqual([[id]]);
  expect(store.job(id)).toMatchObject({ phase: "queued", cancelRequested: true });
  jobs.finish(id, "window", { phase: "cancelled", didMutate: true });
  expect(store.job(id)).toMatchObject({ phase: "cancelled", didMutate: true });
});

test("a job ends with its window", () => {
  const id = begin();
  goAway();
  expect(store.job(id)).toMatchObject({
    phase: "cancelled",
    cancelRequested: true,
    errorMessage: "The Zentarro window was closed or reloaded.",
  });
  // The job lost its owner when the window went, so even the right id is refused now.
  expect(() => {
    jobs.update(id, "window", progress);
  }).toThrow("Not a job owned by this window");
});

test.each([
  ["read", 1, "Not an active job-producing tool call"],
  ["over", 1, "Not an active job-producing tool call"],
  ["upload", -1, "Invalid job progress"],
  ["upload", 1.5, "Invalid job progress"],
])("call %s begins no job of %d steps", (callId, total, message) => {
  expect(() => jobs.begin(callId, total, owner)).toThrow(message);
});

test("a call begins one job", () => {
  const id = begin();
  // `CALLS` still names the call, so it stays spent, both while its job runs and after.
  expect(begin).toThrow("Not an active job-producing tool call");
  jobs.finish(id, "window", { phase: "succeeded" });
  expect(begin).toThrow("Not an active job-producing tool call");
});

test.each([
  ["other", progress, "Not a job owned by this window"],
  ["window", { ...progress, completed: NaN }, "Invalid job progress"],
  ["window", { ...progress, phase: "succeeded" }, "Invalid job phase"],
  ["window", { ...progress, sets: [{ setId: "a", state: "lost" }] }, "Invalid job set progress"],
])("a wrong report from %s leaves the job as it was: %o", (ownerId, report, message) => {
  const id = begin();
  const before = store.job(id);
  expect(() => {
    jobs.update(id, ownerId, report as MCPJobProgress);
  }).toThrow(message);
  // `toBe` compares identity: the same object means that the report was refused before the store
  // was touched.
  expect(store.job(id)).toBe(before);
});
