/*
 * Runs holdCloseUntilSaved against a scripted shell and window on fake timers, through saved,
 * failed, hung, unreachable and crashed pages. A test sets the page's close handler, closes the
 * window and, where an answer or timeout is due, moves the clock. The outcome is read from the
 * windows still open and from shell.deeds, while replies to the message box are queued in
 * shell.answers beforehand.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { ScriptedShell, type ScriptedWindow } from "#test/ScriptedShell.ts";
import { holdCloseUntilSaved } from "./holdCloseUntilSaved.ts";

/**
 * Positions in the button list that holdCloseUntilSaved shows; a new order there must be followed
 * here.
 */
const CLOSE_ANYWAY = 0;
const CANCEL = 1;

let shell: ScriptedShell;
let window: ScriptedWindow;
beforeEach(() => {
  vi.useFakeTimers();
  shell = new ScriptedShell("/nowhere");
  window = shell.openWindow();
  holdCloseUntilSaved(shell, window);
  // Vitest runs the returned function as cleanup after each test, so the fake clock doesn't
  // outlive it.
  return () => vi.useRealTimers();
});

/** Lets answers cross between page and host. */
const settle = (): Promise<unknown> => vi.advanceTimersByTimeAsync(1);

test("everything saved closes the window, after one request however often it is closed", async () => {
  const save = vi.fn(async () => true);
  window.host.setCloseHandler(save);
  window.close();
  // The state is already "waiting", so this close is held without a second request to the page.
  window.close();
  expect(shell.windows).toHaveLength(1);
  await settle();
  expect(shell.windows).toHaveLength(0);
  expect(save).toHaveBeenCalledOnce();
});

test("only true counts as saved; a cancelled close can be tried again", async () => {
  // The first reply belongs to the quit, the second to the later close.
  shell.answers.push(CANCEL, CLOSE_ANYWAY);
  // Truthy but not true, so the answer leads to the question for the user.
  window.host.setCloseHandler(async () => "yes" as never);
  shell.relaunch();
  shell.quit();
  await settle();
  expect(shell.windows).toHaveLength(1);
  // The cancelled quit must not start the application again at a later close.
  expect(shell.deeds.at(-1)).toEqual(["stay"]);
  window.close();
  await settle();
  expect(shell.windows).toHaveLength(0);
});

test("while the user is asked, further closes change nothing", async () => {
  let answer = (_: number): void => undefined;
  shell.answers.push(
    new Promise<number>((resolve) => {
      answer = resolve;
    }),
  );
  window.host.setCloseHandler(async () => false);
  window.close();
  await settle();
  window.close();
  // Far beyond the ten seconds: the page's answer cleared the timer, and the "asking" state holds
  // further closes without a second box.
  await vi.advanceTimersByTimeAsync(60_000);
  expect(shell.deeds.filter(([name]) => name === "showMessage")).toHaveLength(1);
  expect(shell.windows).toHaveLength(1);
  answer(CLOSE_ANYWAY);
  await settle();
  expect(shell.windows).toHaveLength(0);
});

test("a hung page closes after ten seconds, and its late answer counts for nothing", async () => {
  let answer = (_: boolean): void => undefined;
  window.host.setCloseHandler(
    () =>
      new Promise((resolve) => {
        answer = resolve;
      }),
  );
  window.close();
  // One millisecond short of the limit; the single step below reaches it.
  await vi.advanceTimersByTimeAsync(9999);
  expect(shell.windows).toHaveLength(1);
  await vi.advanceTimersByTimeAsync(1);
  expect(shell.windows).toHaveLength(0);
  // The state is "closing" by now, so the answer is ignored and no message box appears.
  answer(false);
  await settle();
  expect(shell.deeds).toEqual([]);
});

test("a page that can't be reached is no hung one: its user is asked, or it answers after all", async () => {
  shell.answers.push(CANCEL);
  // Turns the timeout into a question for the user, where a reachable page would simply be closed.
  window.isCutOff = async () => true;
  let answer = (_: boolean): void => undefined;
  window.host.setCloseHandler(
    () =>
      new Promise((resolve) => {
        answer = resolve;
      }),
  );
  window.close();
  await vi.advanceTimersByTimeAsync(10_000);
  expect(shell.deeds.map(([name]) => name)).toEqual(["showMessage", "stay"]);

  window.isCutOff = async () => false;
  window.close();
  // The two waits add up to 18,000 ms, yet the window stays open, because the reconnect between
  // them starts the ten seconds afresh.
  await vi.advanceTimersByTimeAsync(9000);
  window.reconnect();
  await vi.advanceTimersByTimeAsync(9000);
  expect(shell.windows).toHaveLength(1);
  answer(true);
  await settle();
  expect(shell.windows).toHaveLength(0);
});

test.each(["before", "while"])("a page that crashes %s it is asked closes at once", (when) => {
  // This promise never settles, so only the crash can release the window. No clock is moved
  // either: the close must happen at once.
  window.host.setCloseHandler(() => new Promise(() => undefined));
  if (when === "while") window.close();
  window.crash();
  window.close();
  expect(shell.windows).toHaveLength(0);
});

test("a page that crashes while its user is asked closes, and his late answer keeps nothing", async () => {
  let answer = (_: number): void => undefined;
  shell.answers.push(new Promise<number>((resolve) => (answer = resolve)));
  window.host.setCloseHandler(async () => false);
  window.close();
  await settle();
  window.crash();
  expect(shell.windows).toHaveLength(0);
  // The crash has moved the state on from "asking", so the reply is dropped before shell.stay, and
  // no "stay" is recorded.
  answer(CANCEL);
  await settle();
  expect(shell.deeds.map(([name]) => name)).toEqual(["showMessage"]);
});
