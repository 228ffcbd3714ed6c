import { expect, test } from "vitest";
import { CAPACITY, MCPJobRegistry, RESULT_LIFETIME_MS } from "./MCPJobRegistry.ts";

const KIND = "upload_play_screenshots";

test("a job that has ended never changes again", () => {
  const jobs = new MCPJobRegistry();
  const id = jobs.register(KIND, 2, 1000);
  jobs.update(id, 1500, (job) => ({ ...job, phase: "uploading", completedUnits: 2 }));
  jobs.finish(id, "succeeded", 2000);
  const ended = jobs.job(id);
  expect(ended).toMatchObject({ phase: "succeeded", startedAt: 1500, finishedAt: 2000 });

  jobs.update(id, 3000, (job) => ({ ...job, completedUnits: 0 }));
  jobs.finish(id, "failed", 3000);
  expect(jobs.requestCancel(id)).toBe(ended);
  expect(jobs.job(id)).toBe(ended);
});

test("work that stopped short has failed", () => {
  const jobs = new MCPJobRegistry();
  const [plain, told] = [jobs.register(KIND, 5, 0), jobs.register(KIND, 5, 0)];
  jobs.finish(plain, "succeeded", 0, (job) => ({ ...job, completedUnits: 3 }));
  jobs.finish(told, "succeeded", 0, (job) => ({ ...job, errorMessage: "No network" }));
  expect(jobs.job(plain)).toMatchObject({
    phase: "failed",
    errorMessage: "Finished 3 of 5 steps. Check each set's state — some did not complete.",
  });
  expect(jobs.job(told)).toMatchObject({ phase: "failed", errorMessage: "No network" });
});

test("finished jobs make room for new ones: old ones, and the first to end of too many", () => {
  const jobs = new MCPJobRegistry();
  const [old, recent] = [jobs.register(KIND, 0, 0), jobs.register(KIND, 0, 0)];
  jobs.finish(old, "succeeded", 0);
  jobs.finish(recent, "succeeded", 1);
  const running = Array.from({ length: CAPACITY - 1 }, () =>
    jobs.register(KIND, 0, RESULT_LIFETIME_MS),
  );
  expect([old, recent].map((id) => jobs.job(id)?.id)).toEqual([undefined, recent]);

  running.push(jobs.register(KIND, 0, RESULT_LIFETIME_MS));
  expect(jobs.job(recent)).toBeDefined();
  running.push(jobs.register(KIND, 0, RESULT_LIFETIME_MS));
  expect(jobs.job(recent)).toBeUndefined();
  expect(running.every((id) => jobs.job(id))).toBe(true);
});
