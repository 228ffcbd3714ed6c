import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { Project } from "#domain/project/Project.ts";
import type { OpenProject } from "../features/editor/openProject.ts";
import { mcpApp } from "../features/mcp/mcpApp.ts";
import { createNavigation } from "./navigation.ts";
import { withProjectAccess } from "../lib/withProjectAccess.ts";

const A = Project.make("A");
const B = Project.make("B");

beforeEach(() => {
  vi.useFakeTimers();
  // No field has the focus; whatever gets it is a text.
  for (const name of ["Element", "HTMLElement", "HTMLInputElement"]) vi.stubGlobal(name, Object);
  vi.stubGlobal("document", { activeElement: null });
});
afterEach(() => {
  // setOpenProject writes to this shared object, so a project left in it would still look open to
  // the next test.
  mcpApp.open = undefined;
  vi.useRealTimers();
});

/** What the project screen reports once it shows a loaded project. */
const opened = (project: Project, flush = () => Promise.resolve(true)): OpenProject =>
  ({
    project,
    store: { getState: () => ({ flush, save: async () => {}, leave: () => {} }) },
  }) as unknown as OpenProject;
/**
 * Moves the clock by nothing, which lets pending promise steps run without bringing a timeout
 * nearer.
 */
const settle = (): Promise<unknown> => vi.advanceTimersByTimeAsync(0);

test("a switch waits for the one before, and saves the project that it leaves", async () => {
  const { shown, setOpenProject, navigate } = createNavigation();
  // Not awaited: this promise settles only once A is reported open, which the test does further
  // down.
  void navigate(A);
  const last = navigate(B);
  await settle();
  expect(shown.getState().project).toBe(A);
  const save = vi.fn(() => Promise.resolve(true));
  // Reporting A ends the first switch, and the queued one to B then begins by saving A.
  setOpenProject(opened(A, save));
  await settle();
  expect(save).toHaveBeenCalledOnce();
  expect(shown.getState()).toEqual({ project: B, left: A });
  setOpenProject(opened(B));
  await last;
});

test("an agent's switch saves what the user is still typing", async () => {
  const { setOpenProject, navigate } = createNavigation();
  let name = "Trip";
  const saved: string[] = [];
  // Leaving the field changes the name, so "Trips" is saved only if the blur comes before the
  // flush.
  const field = { dataset: {}, blur: () => (name = "Trips") };
  vi.stubGlobal("document", { activeElement: field });
  // `push` returns the new length, here 1, so the flush reports success.
  setOpenProject(opened(A, async () => saved.push(name) > 0));
  await navigate(undefined);
  expect(saved).toEqual(["Trips"]);
});

test("a project that can't be saved stays open, and can be left once it can", async () => {
  const { shown, setOpenProject, navigate } = createNavigation();
  void navigate(A);
  const flush = vi.fn(() => Promise.resolve(true));
  setOpenProject(opened(A, flush));
  await settle();
  // A flush that gives false makes the switch throw before `shown` changes, which is why A stays.
  flush.mockResolvedValue(false);
  await expect(navigate(undefined)).rejects.toThrow("couldn't be saved");
  expect(shown.getState().project).toBe(A);
  flush.mockResolvedValue(true);
  // An impatient user presses the button again while the project is saved.
  await Promise.all([navigate(undefined), navigate(undefined)]);
  // The second switch starts with no project shown, so `left` falls back to its earlier value and
  // remains A.
  expect(shown.getState()).toEqual({ project: undefined, left: A });
});

test.for([
  ["is damaged", "Error: Not JSON"],
  ["takes long", "Error: The project was left before it was open"],
])("a project that %s can be left at once", async ([, reason]) => {
  const { shown, navigate, openFailed, showProject } = createNavigation();
  // Turns the rejection into text such as "Error: Not JSON", and handles it from the start so that
  // it doesn't count as unhandled.
  const failure = navigate(A).catch(String);
  await settle();
  // An aborted signal keeps its first reason, so the abort that showProject makes next doesn't
  // replace "Not JSON".
  if (reason === "Error: Not JSON") openFailed("Not JSON");
  showProject(undefined);
  await settle();
  expect(shown.getState()).toEqual({ project: undefined, left: A });
  expect(await failure).toBe(reason);
});

test("a project that doesn't open holds up an agent's next switch for 15 s, no longer", async () => {
  const { shown, navigate } = createNavigation();
  const failure = navigate(A).catch(String);
  const back = navigate(undefined);
  // At 14,999 ms A is still awaited; one more millisecond completes the 15 s, fails the first
  // switch and lets the queued one run.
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
  // Needs both ids, so it waits for "first" until 2 s although "other" ends at 1 s, and is done at
  // 3 s. "A" has to count as "a" for this order, and naming "b" twice in different case mustn't
  // make the work wait for itself.
  void work("both", ["A", "b", "B"], 1);
  await vi.advanceTimersByTimeAsync(4000);
  expect(await first).toBe("Error: first");
  const inOrder = "first starts, other starts, other ends, first ends, both starts, both ends";
  expect(log.join(", ")).toBe(inOrder);
});
