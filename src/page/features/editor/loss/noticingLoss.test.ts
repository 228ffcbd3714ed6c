/*
 * Checks that the loss of a project is not told when a later save succeeds before the user stops
 * typing.
 */
import { expect, onTestFinished, test, vi } from "vitest";
import { open } from "#test/editor/openStore.ts";
import { noticingLoss } from "./noticingLoss.ts";

test("who types isn't asked about a project that is back by the time he pauses", async () => {
  vi.stubGlobal("host", { isProjectGone: async () => true });
  onTestFinished(() => void vi.unstubAllGlobals());
  const { store, host: files } = open([]);
  let pause = () => {};
  const paused = new Promise<void>((resolve) => (pause = resolve));
  // Only the first save fails; the second one succeeds.
  const saveProject = vi.fn().mockRejectedValueOnce(new Error("Gone"));
  const host = noticingLoss({ ...files, saveProject, idleHands: () => paused }, () => store);
  await expect(host.saveProject("", store.getState(), true)).rejects.toThrow("Gone");
  await host.saveProject("", store.getState(), true);
  pause();
  // Lets the waiting promise callbacks run first, so that a wrongly set `isLost` would show.
  await new Promise(setImmediate);
  expect(store.getState().isLost).toBeUndefined();
});
