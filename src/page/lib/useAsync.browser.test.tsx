/*
 * Drives the hook through a small component whose loads the test settles by hand, in an order of
 * its choosing.
 */
import { expect, test } from "vitest";
import { render } from "vitest-browser-react";
import { useAsync } from "./useAsync.ts";

test("the last run's answer is shown, whichever comes first, and the one before stays meanwhile", async () => {
  const runs: Record<string, PromiseWithResolvers<string>> = {};
  function Shown({ name }: { readonly name: string }) {
    // Each run leaves its resolvers under its name, so a run can still be settled after a later
    // one has replaced it.
    const answer = useAsync(() => (runs[name] = Promise.withResolvers<string>()).promise, [name]);
    return answer.state === "loaded" ? answer.value : answer.state;
  }
  const { container, rerender } = await render(<Shown name="a" />);
  const shown = () => container.textContent;
  expect(shown()).toBe("loading");
  runs["a"]!.resolve("first");
  await expect.poll(shown).toBe("first");
  await rerender(<Shown name="b" />);
  await rerender(<Shown name="c" />);
  expect(shown()).toBe("first");
  runs["c"]!.resolve("third");
  // The superseded run fails after the current one has succeeded; if its answer counted, the text
  // would end as "failed".
  runs["b"]!.reject(new Error("second"));
  await expect.poll(shown).toBe("third");
  await rerender(<Shown name="d" />);
  runs["d"]!.reject(new Error("gone"));
  await expect.poll(shown).toBe("failed");
});
