/*
 * Tests the flow from package name to finished upload without any screen. `open` builds a flow
 * over fake ports, of which a test replaces those it cares about; `toPlan` then takes it through
 * the package check. Where timing matters, a test holds back the port's answer, acts meanwhile and
 * then lets it go. The results are read from the flow's store and from the calls that the ports
 * received.
 */
import { beforeEach, describe, expect, test, vi } from "vitest";
import { Wording, wording } from "#domain/core/Wording.ts";
import { makeLocaleState, makeRow } from "#test/documents.ts";
import { GooglePlayUploadError } from "#domain/googlePlay/GooglePlayUploadError.ts";
import type { GPScreenshotCounts } from "#domain/googlePlay/GPScreenshotCounts.ts";
import { GOOGLE_PLAY, StoreCallError } from "#domain/store/StoreCallError.ts";
import { inEnglish } from "#test/inEnglish.ts";
import { createGooglePlayFlow, type GooglePlayFlowPorts } from "./createGooglePlayFlow.ts";

const APP = "com.example.notes";

/** An answer that the test gives when it wants to. */
function held<T>() {
  // The placeholders give the two variables their types. The promise runs its function at once, so
  // both are replaced before they are returned.
  let [resolve, reject] = [(_value: T) => {}, (_error: Error) => {}];
  const promise = new Promise<T>((...settle) => ([resolve, reject] = settle));
  return { promise, resolve, reject };
}

/**
 * A refusal as the store's client reports it, with the status as the part that the tests vary.
 */
const refusal = (status: number) =>
  new StoreCallError({ kind: "http", status, message: "No" }, GOOGLE_PLAY);

/**
 * By default there is one row in two languages, the check passes and the upload goes to review.
 * The store's answer mentions just en-US, so de-DE has no entry. `changes` is spread last and so
 * replaces the defaults.
 */
function open(changes: Partial<GooglePlayFlowPorts> = {}) {
  const ports = {
    isDemoMode: () => false,
    rows: () => [makeRow({ id: "phone", label: "Hero" })],
    localeState: () => makeLocaleState(["en-US", "de-DE"]),
    savedPackageName: () => undefined,
    rememberPackageName: vi.fn(),
    rememberRecentPackage: vi.fn(),
    verifyPackage: vi.fn(async () => {}),
    screenshotCounts: vi.fn(async () => ({ "en-US": { phoneScreenshots: 3 } })),
    upload: vi.fn(async () => true),
    notify: vi.fn(),
    recordReviewSuccess: vi.fn(),
    ...changes,
  } satisfies GooglePlayFlowPorts;
  const flow = createGooglePlayFlow(ports);
  // Can be called again after `goBack`: the same name keeps its verification, so the package isn't
  // checked a second time. The expectation makes a test stop here if the plan wasn't reached.
  const toPlan = async () => {
    flow.setPackageName(APP);
    await flow.continueToPlan();
    expect(flow.store.getState().step).toBe("configuringPlan");
  };
  return { ports, flow, state: flow.store.getState, toPlan };
}

beforeEach(() => vi.clearAllMocks());

describe("the package", () => {
  // A saved name wins even in demo mode; the demo name fills in when there is none. With neither,
  // the field stays empty.
  test.each([
    [undefined, false, ""],
    [APP, true, APP],
    [undefined, true, "com.example.demo"],
  ])("saved as %s, demo %s: the field begins with %j", (saved, isDemo, expected) => {
    const { flow, state } = open({ savedPackageName: () => saved, isDemoMode: () => isDemo });
    flow.prefillPackageName();
    expect(state().packageName).toBe(expected);
  });

  test("is checked and kept without the blanks around it", async () => {
    const { flow, ports, state } = open();
    // `continueToPlan` writes the trimmed name back to the store before the check, so the field,
    // the check and both remembered names agree.
    flow.setPackageName(` ${APP} `);
    await flow.continueToPlan();
    expect(inEnglish(state())).toMatchObject({
      step: "configuringPlan",
      packageName: APP,
      isBusy: false,
    });
    expect(ports.verifyPackage).toHaveBeenCalledExactlyOnceWith(APP);
    expect(ports.rememberPackageName).toHaveBeenCalledWith(APP);
    expect(ports.rememberRecentPackage).toHaveBeenCalledWith(APP);
  });

  // A line break in the expected text marks where the store's own response follows; the first case
  // and the last have none and are compared as they stand. The first name fails the validator, so
  // it has no status.
  test.each([
    ["notes", undefined, "That isn't a valid package name. It looks like com.example.app."],
    [APP, 401, "The service account was rejected. Check the key in Settings → Google Play.\n"],
    [APP, 403, "This service account can't edit that app. Grant it access in the Play Console.\n"],
    [APP, 404, "No app with that package name is reachable by this service account.\n"],
    [APP, 500, "Upload failed: Google Play returned 500: No"],
  ])("%s refused with %s tells why", async (name, status, reason) => {
    const verifyPackage = vi.fn(async () => {
      // The assertion holds because the case without a status never gets as far as this port.
      throw refusal(status!);
    });
    const { flow, state } = open({ verifyPackage });
    flow.setPackageName(name);
    await flow.continueToPlan();
    expect(inEnglish(state())).toMatchObject({
      step: "enteringPackage",
      verification: {
        kind: "failed",
        reason: reason.replace("\n", `\nOriginal response: Google Play returned ${status}: No`),
      },
      isBusy: false,
    });
    expect(verifyPackage).toHaveBeenCalledTimes(status === undefined ? 0 : 1);
  });

  test("another Enter during the check does nothing, and an answer for an older name is dropped", async () => {
    // Holding the answer keeps the flow busy for as long as the test needs.
    const answer = held<void>();
    const { flow, ports, state } = open({ verifyPackage: vi.fn(() => answer.promise) });
    flow.setPackageName(APP);
    // The first call sets `isBusy` before it first waits, so the second finds it set and returns.
    const runs = [flow.continueToPlan(), flow.continueToPlan()];
    expect(inEnglish(state())).toMatchObject({ isBusy: true, verification: { kind: "verifying" } });
    // The check that runs is still the current action, so its end clears `isBusy`. Its verdict is
    // for the name without the 2, though, so it isn't stored and the flow doesn't go on.
    flow.setPackageName(`${APP}2`);
    answer.resolve();
    await Promise.all(runs);
    expect(ports.verifyPackage).toHaveBeenCalledOnce();
    expect(inEnglish(state())).toMatchObject({
      step: "enteringPackage",
      isBusy: false,
      verification: { kind: "unverified" },
    });
  });

  test("a check that ends after the wizard has closed changes nothing", async () => {
    const answer = held<void>();
    const { flow, ports } = open({ verifyPackage: () => answer.promise });
    flow.setPackageName(APP);
    const run = flow.continueToPlan();
    // Tearing down raises the action's number, so the late answer is no longer current. The
    // verification never becomes verified, and the name isn't remembered.
    flow.tearDown();
    answer.resolve();
    await run;
    expect(ports.rememberPackageName).not.toHaveBeenCalled();
  });
});

test("the store's counts are read once for a package, and again after each upload", async () => {
  const upload = vi.fn(async () => true);
  const { flow, ports, state, toPlan } = open({ upload });
  await toPlan();
  // `continueToPlan` doesn't wait for the counts, so the test has to.
  await expect.poll(() => state().remoteCounts["en-US"]).toBeDefined();
  flow.goBack();
  await toPlan();
  // Both visits to the plan call `reloadCounts`, yet the store is asked once. It is asked with
  // de-DE first, though the document was given en-US first.
  expect(ports.screenshotCounts).toHaveBeenCalledExactlyOnceWith(APP, ["de-DE", "en-US"]);
  await flow.startUpload();
  // Going back from the summary leads to the plan, not to the package, and reads the counts again.
  flow.goBack();
  expect(ports.screenshotCounts).toHaveBeenCalledTimes(2);
  // A failed upload returns to the plan by itself and reloads there, so the third reading needs no
  // `goBack`.
  upload.mockRejectedValueOnce(new Error("Offline"));
  await flow.startUpload();
  expect(ports.screenshotCounts).toHaveBeenCalledTimes(3);
});

test("languages without a store listing block the upload until they are left out or listed", async () => {
  // The answers to two readings, in order. In the first, null says that de-DE has no listing; in
  // the second, the empty object says that it has one without screenshots.
  const counts: GPScreenshotCounts[] = [
    { "en-US": { phoneScreenshots: 3 }, "de-DE": null },
    { "en-US": { phoneScreenshots: 3 }, "de-DE": {} },
  ];
  const screenshotCounts = vi.fn(async () => counts.shift()!);
  const { flow, ports, state, toPlan } = open({ screenshotCounts });
  await toPlan();
  await expect.poll(() => state().remoteCounts["de-DE"]).toBeNull();
  const blocking = () => flow.validationIssues().map(({ message }) => inEnglish(message));
  expect(blocking()).toEqual(["This app has no store listing on Google Play in de-DE."]);
  // The missing listing counts as an error, so `startUpload` stops before it reaches the port.
  await flow.startUpload();
  expect(ports.upload).not.toHaveBeenCalled();

  // Edits make new plans, so these objects keep de-DE switched on and can be put back below.
  const planned = state().rowPlans;
  flow.leaveOutUnlisted();
  expect(flow.plannedCounts().languages).toBe(1);
  expect(blocking()).toEqual([]);
  // With de-DE chosen again, the empty list of problems further down must come from the new
  // counts, not from the language being left out.
  for (const plan of planned) flow.updatePlan(plan.id, () => plan);
  flow.reloadCounts();
  await expect.poll(blocking).toEqual([]);
  // No listing is missing any more, so this reload doesn't ask the store.
  flow.reloadCounts();
  expect(screenshotCounts).toHaveBeenCalledTimes(2);
});

describe("an upload", () => {
  test("ends with its summary, and counts once as a success", async () => {
    const { flow, ports, state, toPlan } = open();
    await toPlan();
    await flow.startUpload();
    // Six screenshots over two languages: the one row gives three in each.
    expect(inEnglish(state())).toMatchObject({
      step: "done",
      isBusy: false,
      summary: { packageName: APP, sentForReview: true, counts: { screenshots: 6 } },
    });
    expect(ports.notify).toHaveBeenCalledWith(
      "Upload complete",
      wording("%lld screenshots across %lld languages", 6, 2),
    );
    flow.tearDown();
    // The first call clears the mark of a finished upload, so the second records nothing.
    flow.tearDown();
    expect(ports.recordReviewSuccess).toHaveBeenCalledOnce();
  });

  test("runs alone, and can be cancelled without a notification", async () => {
    // Reports one step and then stays open until it is aborted, like an upload that is cut short
    // on its way.
    const upload = vi.fn<GooglePlayFlowPorts["upload"]>(
      (_name, _targets, _review, onProgress, signal) =>
        new Promise((_resolve, reject) => {
          onProgress({ totalSteps: 6, completedSteps: 1, currentLabel: Wording.of("") });
          signal.addEventListener("abort", () => reject(GooglePlayUploadError.cancelled(true)));
        }),
    );
    const { flow, ports, state, toPlan } = open({ upload });
    await toPlan();
    const run = flow.startUpload();
    // This call and the two after it all return because the flow is busy, so the step stays as it
    // is.
    await flow.startUpload();
    await flow.continueToPlan();
    flow.goBack();
    expect(inEnglish(state())).toMatchObject({
      step: "uploading",
      progress: { completedSteps: 1 },
    });
    expect(upload).toHaveBeenCalledOnce();
    flow.cancelUpload();
    // Cancelling just asks: the step changes once the port's promise has been rejected.
    expect(state()).toMatchObject({ step: "uploading", isCancelling: true });
    await run;
    expect(inEnglish(state())).toMatchObject({
      step: "configuringPlan",
      isBusy: false,
      isCancelling: false,
      errorMessage: "Upload cancelled. The draft edit was discarded.",
    });
    // The user asked for this end, so it shows in the plan but isn't announced.
    expect(ports.notify).not.toHaveBeenCalled();
  });

  test("cancelled too late ends as the store has it", async () => {
    const answer = held<boolean>();
    const { flow, state, toPlan } = open({ upload: () => answer.promise });
    await toPlan();
    const run = flow.startUpload();
    flow.cancelUpload();
    // The port finishes in spite of the abort. What the store did counts, so the flow ends as
    // done; false means that the changes weren't sent to review.
    answer.resolve(false);
    await run;
    expect(state()).toMatchObject({ step: "done", isCancelling: false });
  });

  test("that fails returns to the whole plan with the reason and its details", async () => {
    const upload = async () => {
      throw new Error("The disk is full");
    };
    const { flow, ports, state, toPlan } = open({ upload });
    await toPlan();
    // An edit that differs from the default shows that the plan survives both the reconciling
    // before the upload and the return after the failure.
    flow.updatePlan("phone", (plan) => ({ ...plan, selectedAssetType: "tenInchScreenshots" }));
    await flow.startUpload();
    expect(inEnglish(state())).toMatchObject({
      step: "configuringPlan",
      errorMessage: "Upload failed: The disk is full",
      errorDetails: ["The disk is full", `Package: ${APP}`],
      rowPlans: [{ selectedAssetType: "tenInchScreenshots" }],
    });
    expect(ports.notify).toHaveBeenCalledWith("Upload failed", state().errorMessage);
  });

  test.each([
    [
      "refused",
      {},
      /^Google Play returned 403 .*\nNothing was uploaded .* your listing is untouched/,
    ],
    ["of unknown end", { isOutcomeUnknown: true }, /^[^\n]* may already have the new screenshots/],
  ])("%s tells what became of the listing", async (_, context, message) => {
    // The same refusal of the commit serves both cases; `context` comes last, so it can mark the
    // outcome as unknown.
    const failure = GooglePlayUploadError.requestFailed({
      operation: { kind: "commitEdit", sendForReview: false },
      rowLabel: "Hero",
      imageTypeLabel: "Phone",
      languageLabel: "English",
      languageCode: "en-US",
      error: refusal(403),
      ...context,
    });
    const { flow, state, toPlan } = open({ upload: () => Promise.reject(failure) });
    await toPlan();
    await flow.startUpload();
    expect(inEnglish(state().errorMessage)).toMatch(message);
  });

  test("doesn't begin when the planned rows are gone, a check objects or nothing is chosen", async () => {
    // `rows` reads this at each call, so a new value stands for a document whose row was replaced
    // after the plan was made.
    let id = "phone";
    const { flow, ports, state, toPlan } = open({ rows: () => [makeRow({ id })] });
    await toPlan();
    flow.updatePlan("phone", (plan) => ({ ...plan, isEnabled: false }));
    await flow.startUpload();
    expect(inEnglish(state().errorMessage)).toBe("Fix the preflight errors before uploading.");

    // Switched on again, so the next refusal can't come from the disabled row. The plans are
    // reconciled before they are validated, which is why the removed row is what gets reported.
    flow.updatePlan("phone", (plan) => ({ ...plan, isEnabled: true }));
    id = "another";
    await flow.startUpload();
    expect(inEnglish(state().errorMessage)).toContain("its rows or languages were removed");
    expect(state().step).toBe("configuringPlan");
    expect(ports.upload).not.toHaveBeenCalled();
  });
});
