import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { Project } from "#domain/project/Project.ts";
import { mcpApp, type OpenProject } from "../features/mcp/mcpApp.ts";
import { createNavigation } from "./navigation.ts";
import { withProjectAccess } from "../lib/withProjectAccess.ts";

const A = Project.make("A");
const B = Project.make("B");

beforeEach(() => void vi.useFakeTimers());
afterEach(() => {
  mcpApp.open = undefined;
  vi.useRealTimers();
});

/** What the project screen does once it shows a loaded project. */
const showOpened = (project: Project): void => {
  mcpApp.open = { project } as OpenProject;
};
const settle = (): Promise<unknown> => vi.advanceTimersByTimeAsync(0);

test("a switch waits for the one before, and saves the project that it leaves", async () => {
  const { shown, saveSlot, navigate } = createNavigation();
  void navigate(A);
  const last = navigate(B);
  await settle();
  expect(shown.getState().project).toBe(A);
  const save = vi.fn(() => Promise.resolve(true));
  saveSlot.current = save;
  showOpened(A);
  await settle();
  expect(save).toHaveBeenCalledOnce();
  expect(shown.getState()).toEqual({ project: B, left: A });
  showOpened(B);
  await last;
});

test("a project that can't be saved stays open, and can be left once it can", async () => {
  const { shown, saveSlot, navigate } = createNavigation();
  void navigate(A);
  showOpened(A);
  await settle();
  saveSlot.current = () => Promise.resolve(false);
  await expect(navigate(undefined)).rejects.toThrow("couldn't be saved");
  expect(shown.getState().project).toBe(A);
  saveSlot.current = () => Promise.resolve(true);
  await navigate(undefined);
  expect(shown.getState().project).toBeUndefined();
});

test("a project that doesn't open holds up the next switch for 15 s, no longer", async () => {
  const { shown, navigate } = createNavigation();
  const failure = navigate(A).catch(String);
  const back = navigate(undefined);
  await vi.advanceTimersByTimeAsync(14_999);
  expect(shown.getState().project).toBe(A);
  await vi.advanceTimersByTimeAsync(1);
  expect(await failure).toBe("Error: The project didn't open in time");
  await back;
  expect(shown.getState().project).toBeUndefined();
});

test("work on a project comes after earlier work on it, failed or not, and beside all other", async () => {
  const log: string[] = [];
  const work = (name: string, ids: readonly string[], seconds: number): Promise<void> =>
    withProjectAccess(ids, async () => {
      log.push(`${name} starts`);
      await new Promise((resolve) => setTimeout(resolve, seconds * 1000));
      log.push(`${name} ends`);
      if (name === "first") throw new Error(name);
    });
  const first = work("first", ["a"], 2).catch(String);
  void work("other", ["b"], 1);
  void work("both", ["a", "b", "a"], 1);
  await vi.advanceTimersByTimeAsync(4000);
  expect(await first).toBe("Error: first");
  const inOrder = "first starts, other starts, other ends, first ends, both starts, both ends";
  expect(log.join(", ")).toBe(inOrder);
});
