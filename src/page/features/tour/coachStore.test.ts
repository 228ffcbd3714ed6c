import { expect, test, vi } from "vitest";

/** A new run of the application: what it stored is all that stays. */
async function start() {
  vi.resetModules();
  const { coachStore, prepareOnboarding, startEditorTour } = await import("./coachStore.ts");
  await prepareOnboarding();
  return { isDue: coachStore.getState().pending, startEditorTour };
}

test("the tour is due with each run until it has begun once", async () => {
  const stored = new Map<string, string>();
  vi.stubGlobal("host", { onboardingMode: async () => "normal" });
  vi.stubGlobal("localStorage", {
    getItem: (key: string) => stored.get(key) ?? null,
    setItem: (key: string, value: string) => void stored.set(key, value),
    removeItem: (key: string) => void stored.delete(key),
  });
  expect((await start()).isDue).toBe(true);
  const second = await start();
  expect(second.isDue).toBe(true);
  second.startEditorTour();
  expect((await start()).isDue).toBe(false);
  vi.unstubAllGlobals();
});
