import { expect, test } from "vitest";
import { keepRecent } from "./keepRecent.ts";
import { once } from "./once.ts";

test("what is loading or was loaded lately stays; older values are loaded anew", async () => {
  const values = once(async (key) => key);
  const hold = keepRecent(values);
  const load = (...keys: readonly string[]) =>
    hold(new Set(keys), async () => {
      await Promise.all(keys.map(values.load));
    });

  let finish = () => {};
  await values.load("slow");
  const slow = hold(new Set(["slow"]), () => new Promise((resolve) => void (finish = resolve)));
  for (let index = 0; index < 20; index += 1) await load("every", String(index));
  for (let count = 0; count < 20; count += 1) await load();
  expect([...values.keys()]).toEqual([
    "slow",
    "every",
    ...Array.from({ length: 12 }, (_, index) => String(index + 8)),
  ]);
  finish();
  await slow;
  await load("0");
  expect(values.get("0")).toBe("0");
});
