import { beforeEach, describe, expect, onTestFinished, test, vi } from "vitest";
import { makeSizedRow } from "#test/appStoreConnect.ts";
import { inEnglish } from "#test/inEnglish.ts";
import { openAppStoreUpload, phones } from "#test/stores/openAppStoreUpload.ts";
import { drawPixel } from "#test/stores/drawPixel.ts";
import { startAppStore } from "#test/stores/startAppStore.ts";

// The pauses between two tries take no time.
vi.mock(import("#domain/store/storeDelay.ts"), () => ({
  storeDelay: async (_ms, signal) => signal?.throwIfAborted(),
}));
vi.mock(import("#page/lib/stores/drawScreenshot.ts"), () => ({
  drawScreenshot: (...screenshot) => drawPixel(...screenshot),
}));
vi.mock(import("#render/screenshotFiles/fileWorkers.ts"), () => ({ FILES_AT_ONCE: 4 }));

const { store, notify, setProjectAscAppId } = await startAppStore();
const HEADER = makeSizedRow("Header", 5244, 2950, { templateCount: 1 });

beforeEach(async () => {
  vi.clearAllMocks();
  store.recover();
  await host.appStoreConnect.setDemoMode(false);
});

type Options = Parameters<typeof openAppStoreUpload>[0];

/** Opens the plan of a version that has English and German. */
async function openPlan(options: Options = {}) {
  const ids = store.addApp("Notes", ["en-US", "de-DE"]);
  const upload = openAppStoreUpload({ savedAppId: ids.appId, ...options });
  await upload.flow.load();
  await upload.flow.versions();
  await upload.flow.configure();
  expect(upload.state()).toMatchObject({ step: "configuringPlan", error: undefined });
  return { ...upload, ids };
}

const written = () => store.journal.filter(({ method }) => method !== "GET");

describe("an action", () => {
  test("runs alone, and marks the flow as busy at once", async () => {
    const { flow, state } = openAppStoreUpload();
    const first = flow.load();
    expect(state().busy).toBe(true);
    store.journal.length = 0;
    await Promise.all([flow.load(), first]);
    expect(store.requests.filter((request) => request === "GET /v1/apps")).toHaveLength(1);
    expect(state().busy).toBe(false);
  });

  test("whose flow is closed changes nothing more, and the flow can begin again", async () => {
    const { appId } = store.addApp("Notes");
    const { flow, state } = openAppStoreUpload({ savedAppId: appId });
    const late = flow.load();
    flow.dispose();
    flow.activate();
    const changes: boolean[] = [];
    flow.store.subscribe(({ busy }) => changes.push(busy));
    // Either may be answered first.
    await Promise.all([late, flow.load()]);
    expect(changes).toEqual([true, true, false]);
    expect(inEnglish(state())).toMatchObject({ busy: false, error: undefined, appId });
  });

  test("keeps its failure until the next one", async () => {
    const { flow, state } = openAppStoreUpload();
    store.failNext({ kind: "status", status: 403 }, { path: "/v1/apps" });
    await flow.load();
    expect(inEnglish(state().error)).toMatch(/^App Store Connect returned 403/);
    await flow.load();
    expect(state().error).toBeUndefined();
  });
});

test.each(["listLocalizations", "screenshotCounts"] as const)(
  "a review can be cancelled while the store doesn't answer %s",
  async (read) => {
    const answering = host;
    onTestFinished(() => void vi.stubGlobal("host", answering));
    const ask = vi.fn<(id: never) => Promise<unknown>>(answering.appStoreConnect[read]);
    const appStoreConnect = { ...answering.appStoreConnect, [read]: ask };
    vi.stubGlobal("host", { ...answering, appStoreConnect });
    const { flow, state } = await openPlan();
    ask.mockClear().mockReturnValue(new Promise(() => {}));
    const review = flow.review();
    await expect.poll(() => ask).toHaveBeenCalled();
    flow.cancel();
    await review;
    expect(inEnglish(state())).toMatchObject({
      busy: false,
      step: "configuringPlan",
      error: expect.stringMatching(/^Sync stopped\./),
    });
  },
);

test("a review that is cancelled at its very end drops its plan's files", async () => {
  const answering = host;
  onTestFinished(() => void vi.stubGlobal("host", answering));
  const { flow, state } = await openPlan();
  const appStoreConnect = { ...answering.appStoreConnect };
  vi.stubGlobal("host", { ...answering, appStoreConnect });
  const begun = vi.spyOn(appStoreConnect, "beginScreenshotSession");
  const discarded = vi.spyOn(appStoreConnect, "discardScreenshotSession");
  vi.spyOn(appStoreConnect, "uploadNote").mockImplementation((message) => {
    if (message === "Plan built") flow.cancel();
  });
  await flow.review();
  expect(inEnglish(state().error)).toMatch(/^Sync stopped\./);
  // The other one has what was drawn, for the next try.
  expect(begun).toHaveBeenCalledTimes(2);
  expect(discarded).toHaveBeenCalledOnce();
});

test("another review, an upload and the end leave no files behind", async () => {
  const answering = host;
  onTestFinished(() => void vi.stubGlobal("host", answering));
  const appStoreConnect = { ...answering.appStoreConnect };
  vi.stubGlobal("host", { ...answering, appStoreConnect });
  const begun = vi.spyOn(appStoreConnect, "beginScreenshotSession");
  const discarded = vi.spyOn(appStoreConnect, "discardScreenshotSession");
  const { flow, state } = await openPlan();
  await flow.review();
  await flow.review();
  await flow.apply();
  expect(state().step).toBe("done");
  flow.dispose();
  const sessions = await Promise.all(begun.mock.results.map(({ value }) => value));
  await expect.poll(() => new Set(discarded.mock.calls.flat())).toEqual(new Set(sessions));
});

describe("what was reviewed", () => {
  test("isn't uploaded once the project has changed", async () => {
    const { flow, state, edit } = await openPlan();
    await flow.review();
    edit((data) => ({ ...data, rows: [phones({ label: "Renamed" })] }));
    store.journal.length = 0;
    await flow.apply();
    expect(inEnglish(state())).toMatchObject({
      step: "reviewingChanges",
      error: "The project changed after review. Refresh before uploading.",
    });
    expect(store.journal).toEqual([]);
  });

  test("isn't uploaded once the demo is on", async () => {
    const { flow, state } = await openPlan();
    await flow.review();
    await host.appStoreConnect.setDemoMode(true);
    await flow.apply();
    expect(inEnglish(state().error)).toBe(
      "Demo mode changed after review. Close and reopen this wizard.",
    );
    await flow.review();
    expect(inEnglish(state().error)).toBe("Demo mode changed. Close and reopen this wizard.");
  });

  test("is uploaded as far as it is selected, and then has no changes", async () => {
    const { flow, state, recordReviewSuccess } = await openPlan();
    await flow.review();
    const [english, german] = state().plan!.sets.map(({ id }) => id);
    flow.selectSet(german!, false);
    flow.selectSet("unknown", true);
    expect([...state().selectedSets]).toEqual([english]);
    await flow.apply();
    expect(inEnglish(state())).toMatchObject({ step: "done", result: { sets: [{ id: english }] } });
    expect(inEnglish(notify.mock.calls)).toEqual([
      ["Screenshot sync complete", "Review and publish your changes in App Store Connect."],
    ]);

    flow.back();
    await expect.poll(state).toMatchObject({ busy: false, countsLoading: false });
    expect(Object.values(state().remoteCounts)).toContainEqual({ APP_IPHONE_67: 2 });
    await flow.review();
    flow.selectSet(english!, true);
    expect([...state().selectedSets]).toEqual([german]);
    flow.deselectAll();
    flow.selectAllChanged();
    expect([...state().selectedSets]).toEqual([german]);
    flow.dispose();
    flow.dispose();
    expect(recordReviewSuccess).toHaveBeenCalledOnce();
  });
});

test("after a failure, what is done is no longer selected, and the rest can be sent", async () => {
  const { flow, state, ids } = await openPlan();
  const german = { type: "appStoreVersionLocalizations", id: ids.localizations["de-DE"]! };
  const setId = store.addScreenshotSet(german, "APP_IPHONE_67", { "old.png": Buffer.from("old") });
  await flow.review();
  const [, rest] = state().plan!.sets.map(({ id }) => id);
  store.faultFor = ({ method, path, body }) =>
    method === "POST" && path === "/v1/appScreenshots" && body.includes("_de.png")
      ? { kind: "status", status: 403 }
      : undefined;
  await flow.apply();
  expect(state().error).toBeDefined();
  expect([...state().selectedSets]).toEqual([rest]);

  store.recover();
  await flow.apply();
  expect(inEnglish(state())).toMatchObject({ step: "done", result: { sets: [{ id: rest }] } });
  expect(store.screenshots(setId).map(({ fileName }) => fileName)).toEqual([
    "01_Phones_de.png",
    "02_Phones_de.png",
  ]);
});

test("the way back from an upload that stopped counts what it left in the store", async () => {
  const { flow, state } = await openPlan({ codes: ["en"] });
  await flow.review();
  store.faultFor = ({ method, path }) => {
    if (method === "PATCH" && path.startsWith("/v1/appScreenshots/")) flow.cancel();
    return undefined;
  };
  await flow.apply();
  expect(inEnglish(state().error)).toMatch(/^Sync stopped\./);
  flow.back();
  await vi.waitFor(() =>
    expect(Object.values(state().remoteCounts)).toContainEqual({ APP_IPHONE_67: 1 }),
  );
});

describe("an upload without a review", () => {
  test("that changes nothing ends without a notification", async () => {
    const { flow, state } = await openPlan();
    await flow.direct("reconcile");
    vi.clearAllMocks();
    store.journal.length = 0;
    await flow.direct("reconcile");
    expect(inEnglish(state())).toMatchObject({
      step: "done",
      result: { sets: [], didMutate: false },
    });
    expect(written()).toEqual([]);
    expect(notify).not.toHaveBeenCalled();
  });

  test("may be of pictures for the asset library alone", async () => {
    const { flow, state } = await openPlan({ rows: [HEADER] });
    expect(flow.canReview()).toBe(false);
    await flow.direct("reconcile");
    expect(inEnglish(state())).toMatchObject({
      step: "done",
      creativeAssetCount: 4,
      plan: undefined,
    });
    expect(notify).toHaveBeenCalledWith("Header and search assets uploaded", expect.anything());
  });

  test("keeps the screenshots when the asset library refuses", async () => {
    const { flow, state } = await openPlan({ rows: [phones(), HEADER] });
    store.failNext({ kind: "status", status: 403 }, { path: "AssetLibrar" }, Infinity);
    await flow.direct("reconcile");
    expect(inEnglish(state())).toMatchObject({
      step: "configuringPlan",
      result: { sets: [{ state: "succeeded" }, { state: "succeeded" }] },
      error: expect.stringMatching(/^Could not upload the header and search assets: App Store/),
    });
    await expect
      .poll(() => Object.values(state().remoteCounts))
      .toContainEqual({ APP_IPHONE_67: 2 });
  });

  test("names the row whose display type the store doesn't know", async () => {
    const duo = makeSizedRow("Duo", 2007, 2853, { templateCount: 1 });
    const { flow, state } = await openPlan({ rows: [duo, phones()], codes: ["en"] });
    await flow.direct("reconcile");
    expect(inEnglish(state().error)).toMatch(/^App Store Connect does not allow iPhone Duo .* Duo/);
    const [destination] = state().destinations;
    flow.updateRow(destination!.id, duo.id, (plan) => ({ ...plan, isEnabled: false }));
    await flow.direct("reconcile");
    expect(inEnglish(state())).toMatchObject({ step: "done", error: undefined });
  });

  test("doesn't begin before the checks are passed", async () => {
    const { flow, state } = await openPlan();
    const [destination] = state().destinations;
    flow.updateRow(destination!.id, "Phones", (plan) => ({ ...plan, isEnabled: false }));
    store.journal.length = 0;
    await flow.direct("reconcile");
    expect(inEnglish(state().error)).toBe("Fix the preflight errors before reviewing changes.");
    expect(written()).toEqual([]);
  });
});

describe("the demo", () => {
  test("shows an app for the project, and leaves no trace in it", async () => {
    await host.appStoreConnect.setDemoMode(true);
    store.journal.length = 0;
    const { flow, state, recordReviewSuccess } = openAppStoreUpload({
      isDemoMode: true,
      projectName: "Zentarro Demo",
    });
    await flow.load();
    await flow.versions();
    await flow.configure();
    await flow.review();
    await flow.apply();
    expect(inEnglish(state())).toMatchObject({ step: "done", error: undefined });
    flow.dispose();
    expect(setProjectAscAppId).not.toHaveBeenCalled();
    expect(recordReviewSuccess).not.toHaveBeenCalled();
    expect(store.journal).toEqual([]);
  });
});

describe("the plan", () => {
  test("keeps the user's choices when it is made anew", async () => {
    const { flow, state } = await openPlan({ rows: [phones(), HEADER] });
    const [destination] = state().destinations;
    flow.updateRow(destination!.id, "Phones", (plan) => ({ ...plan, isEnabled: false }));
    await flow.configure();
    expect(state().destinations[0]!.rowPlans).toMatchObject([
      { id: "Phones", isEnabled: false },
      { id: "Header", isEnabled: true },
    ]);
  });

  test("creates the languages that the store lacks, whichever it refuses", async () => {
    const { flow, state, ids } = await openPlan({ codes: ["en", "de", "fr", "ja"] });
    const refused = { kind: "status", status: 403 } as const;
    const isFrench = (body: Buffer) => body.includes('"fr-FR"');
    store.faultFor = ({ method, body }) =>
      method === "POST" && isFrench(body) ? refused : undefined;
    await flow.createLocales(ids.versionId);
    const locales = state().destinations[0]!.localizations.map(
      ({ attributes }) => attributes.locale,
    );
    expect(locales).toEqual(["en-US", "de-DE", "ja"]);
    expect(inEnglish(state())).toMatchObject({
      error: undefined,
      localeErrors: {
        [`${ids.versionId}|fr`]: expect.stringContaining("403"),
      },
    });
  });

  test("takes in an excluded row where no other fills its place", async () => {
    const excluded = { excludeFromAppStoreConnect: true, templateCount: 1 };
    const second = makeSizedRow("Second", 5244, 2950, excluded);
    const { flow, state, editor } = await openPlan({
      rows: [phones(), { ...HEADER, ...excluded }, second],
    });
    expect(flow.excludedCreativeRows().map(({ id }) => id)).toEqual(["Header", "Second"]);
    await flow.includeInUpload("Header");
    await flow.includeInUpload("Second");
    expect(editor.getState().document.rows[1]!.excludeFromAppStoreConnect).toBe(false);
    expect(state().destinations[0]!.rowPlans).toMatchObject([
      { id: "Phones", isEnabled: true },
      { id: "Header", isEnabled: true },
      { id: "Second", isEnabled: false },
    ]);
  });

  test("drops the counts of a destination that is no longer chosen", async () => {
    const { flow, state } = await openPlan();
    await expect.poll(() => state().countsLoading).toBe(false);
    let answer = () => {};
    const until = new Promise<void>((resolve) => (answer = resolve));
    store.failNext({ kind: "silence", until }, { path: "appScreenshotSets" }, Infinity);
    await flow.configure();
    expect(state().countsLoading).toBe(true);
    flow.selectSurface("customPage");
    answer();
    await new Promise((resolve) => setTimeout(resolve, 200));
    expect(inEnglish(state())).toMatchObject({ countsLoading: false, destinations: [] });
    expect(state().remoteCounts).toEqual({});
  });
});

test("texts are saved as far as the store takes them, and the rest stays to be saved", async () => {
  const { appId, versionId, localizations } = store.addApp("Notes", ["en-US", "de-DE"]);
  const { flow, state } = openAppStoreUpload({ mode: "metadata", savedAppId: appId });
  await flow.load();
  await flow.versions();
  await flow.metadata();
  flow.editMetadata((edits) => ({
    ...edits,
    versions: edits.versions.map((draft) => ({ ...draft, keywords: "notes" })),
    copyrights: { [versionId]: "2027 Notes" },
  }));
  store.failNext({ kind: "status", status: 403 }, { path: `/${localizations["de-DE"]}` });
  await flow.saveMetadata();
  expect(inEnglish(state())).toMatchObject({
    step: "editingMetadata",
    metadataSummary: { fields: 2 },
  });
  store.journal.length = 0;
  await flow.saveMetadata();
  expect(written()).toHaveLength(1);
  expect(inEnglish(state())).toMatchObject({ step: "done", error: undefined });
  flow.back();
  expect(state().step).toBe("editingMetadata");

  flow.back();
  await flow.metadata();
  expect(state().metadata?.copyrights).toEqual({ [versionId]: "2027 Notes" });
});

test("a language can have its texts as soon as it was created", async () => {
  const { appId, versionId } = store.addApp("Notes");
  const { flow, state } = openAppStoreUpload({ savedAppId: appId });
  await flow.load();
  await flow.versions();
  await flow.metadata();
  await flow.saveMetadata();
  await flow.createLocales(versionId);
  flow.back();
  expect(state()).toMatchObject({ step: "editingMetadata", error: undefined });
  expect(state().metadata!.versions.map(({ locale }) => locale)).toEqual(["en-US", "de-DE"]);
});

test("release notes that a first version can't have don't keep the screenshots back", async () => {
  const { appId, localizations } = store.addApp("Notes");
  const { flow, state } = openAppStoreUpload({ savedAppId: appId });
  await flow.load();
  await flow.versions();
  await flow.metadata();
  flow.editMetadata((edits) => ({
    ...edits,
    versions: edits.versions.map((draft) => ({ ...draft, keywords: "notes", whatsNew: "All" })),
  }));
  await flow.saveMetadata();
  expect(inEnglish(state())).toMatchObject({
    step: "configuringPlan",
    error: undefined,
    metadataSummary: { fields: 1, notice: expect.stringContaining("first version") },
  });
  const texts = store.resources.find("appStoreVersionLocalizations", localizations["en-US"]!);
  expect(texts!.attributes).toMatchObject({ keywords: "notes" });
});

test("texts that are refused for one reason name it once", async () => {
  const { appId } = store.addApp("Notes", ["en-US", "de-DE"]);
  const { flow, state } = openAppStoreUpload({ mode: "metadata", savedAppId: appId });
  await flow.load();
  await flow.versions();
  await flow.metadata();
  flow.editMetadata((edits) => ({
    ...edits,
    versions: edits.versions.map((draft) => ({ ...draft, keywords: "notes" })),
  }));
  store.failNext({ kind: "status", status: 403 }, { method: "PATCH" }, Infinity);
  await flow.saveMetadata();
  expect(inEnglish(state())).toMatchObject({
    error: "App Store Connect returned 403: HTTP 403.",
    metadataSummary: { errors: ["App Store Connect returned 403: HTTP 403"] },
  });
});

test("a version can be created for a platform that awaits one", async () => {
  const { appId, versionId } = store.addApp("Notes");
  store.resources.change(store.resources.find("appStoreVersions", versionId)!, {
    appStoreState: "READY_FOR_SALE",
  });
  const { flow, state } = openAppStoreUpload({ savedAppId: appId });
  await flow.load();
  await flow.versions();
  expect(flow.canAdvance()).toBe(false);
  await flow.createVersion("IOS", "1.0");
  expect(inEnglish(state().error)).toMatch(/^App Store Connect returned 409: .* previously used/);
  store.failNext({ kind: "dropAfter" }, { method: "POST" });
  await flow.createVersion("IOS", " 1.1 ");
  expect(state().error).toBeUndefined();
  await flow.createVersion("IOS", "1.2");
  expect(state().versions.map(({ attributes }) => attributes.versionString)).toEqual([
    "1.1",
    "1.0",
  ]);
  expect(flow.canAdvance()).toBe(true);
});
