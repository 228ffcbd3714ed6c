import { expect, onTestFinished, test, vi } from "vitest";
import { createWorkerPool } from "./workerPool.ts";

function workerOf(code: string): Worker {
  return new Worker(URL.createObjectURL(new Blob([code])));
}

test("jobs of workers that can't start fail, one like the other", async () => {
  const run = createWorkerPool(1, () => workerOf("this is no script"));
  const outcomes = await Promise.allSettled([run(1), run(2), run(3)]);
  expect(outcomes.map(({ status }) => status)).toEqual(["rejected", "rejected", "rejected"]);
});

test("a worker that breaks down fails its job only", async () => {
  const code = `onmessage = ({ data }) => {
    if (data === 2) throw new Error("Broken");
    postMessage(data === 3 ? [undefined, "Refused"] : [data]);
  }`;
  const run = createWorkerPool(1, () => workerOf(code));
  const outcomes = await Promise.all(
    [1, 2, 3, () => "no copy", 5].map((value) => run(value).catch(({ message }: Error) => message)),
  );
  expect(outcomes).toEqual([
    1,
    expect.stringContaining("Broken"),
    "Refused",
    expect.stringContaining("could not be cloned"),
    5,
  ]);
});

test("a job that is given up before its turn isn't done", async () => {
  const run = createWorkerPool(1, () =>
    workerOf("let done = 0; onmessage = () => postMessage([++done])"),
  );
  const leaving = new AbortController();
  const jobs = [run(1), run(2, [], leaving.signal), run(3, [], leaving.signal), run(4)];
  leaving.abort();
  const outcomes = await Promise.allSettled(jobs);
  expect(outcomes.map((outcome) => "value" in outcome && outcome.value)).toEqual([
    1,
    false,
    false,
    2,
  ]);
});

test("a job that never ends is given up, and the next one has its turn", async () => {
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
  onTestFinished(() => void vi.useRealTimers());
  const code = "onmessage = ({ data }) => { while (data === 1); postMessage([data]); }";
  const run = createWorkerPool(1, () => workerOf(code), { limitMs: 500 });
  const outcomes = [1, 2].map((value) => run(value).catch(String));
  vi.advanceTimersByTime(500);
  expect(await Promise.all(outcomes)).toEqual(["Error: The job took too long", 2]);
});

test("the limit of a job that was done in time doesn't end the next one", async () => {
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
  onTestFinished(() => void vi.useRealTimers());
  const code = "onmessage = ({ data }) => postMessage([data])";
  const run = createWorkerPool(1, () => workerOf(code), { limitMs: 500 });
  await run(1);
  const next = run(2);
  vi.advanceTimersByTime(499);
  expect(await next).toBe(2);
  const last = run(3);
  vi.advanceTimersByTime(499);
  expect(await last).toBe(3);
});
