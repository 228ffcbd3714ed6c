/*
 * Runs `keepRecent` on a real `once` store whose values equal their keys, so `get` shows directly
 * which ones are still held.
 */
import { expect, test } from "vitest";
import { keepRecent } from "./keepRecent.ts";
import { once } from "./once.ts";

test("what is loading or was loaded lately stays; older values are loaded anew", async () => {
  const values = once(async (key) => key);
  const hold = keepRecent(values, 12);
  const load = (...keys: readonly string[]) =>
    hold(new Set(keys), async () => {
      await Promise.all(keys.map(values.load));
    });

  let finish = () => {};
  // Its value is there before the hold starts, and the hold doesn't end until `finish` is called:
  // only a running load protects it.
  await values.load("slow");
  const slow = hold(new Set(["slow"]), () => new Promise((resolve) => void (finish = resolve)));
  for (let index = 0; index < 20; index += 1) await load("every", String(index));
  // Neither fonts alone nor one thing over and over push out anything.
  for (let count = 0; count < 20; count += 1) await load();
  // The same keys replace their earlier entry, so the ended loads stay at 12: those of 8 to 19.
  for (let count = 0; count < 20; count += 1) await load("every", "19");
  const indexes = Array.from({ length: 20 }, (_, index) => String(index));
  const kept = ["slow", "every", ...indexes].filter((key) => values.get(key));
  expect(kept).toEqual(["slow", "every", ...indexes.slice(8)]);
  finish();
  await slow;
  await load("0");
  expect(values.get("0")).toBe("0");
});

test("what was loaded over and over is let go like all else", async () => {
  const values = once(async (key) => key);
  const hold = keepRecent(values, 2);
  const load = (key: string) => hold(new Set([key]), () => values.load(key));
  // The repeats leave "a" with one use, not three, so the third distinct load, "c", drops it.
  for (const key of ["a", "a", "a", "b", "c"]) await load(key);
  expect(["a", "b", "c"].filter((key) => values.get(key))).toEqual(["b", "c"]);
});
