/** The roads through an upload, each cancelled or cut off from the store at every step. */
import { beforeEach, expect, test, vi } from "vitest";
import { Wording } from "#domain/core/Wording.ts";
import { makeSizedRow } from "#test/appStoreConnect.ts";
import type { AppIds } from "#test/stores/AppStoreConnectStandIn.ts";
import { openAppStoreUpload, phones } from "#test/stores/openAppStoreUpload.ts";
import type { Reference } from "#test/stores/Resources.ts";
import { drawn, drawPixel } from "#test/stores/drawPixel.ts";
import { startAppStore } from "#test/stores/startAppStore.ts";
import type { AppStoreUploadFlow } from "./AppStoreUploadFlow.ts";
import type { AppStoreSurface } from "./AppStoreUploadFlowState.ts";

// The pauses between two tries take no time.
vi.mock(import("#domain/store/storeDelay.ts"), () => ({
  storeDelay: async (_ms, signal) => signal?.throwIfAborted(),
}));
vi.mock(import("#page/lib/stores/drawScreenshot.ts"), () => ({
  drawScreenshot: (...screenshot) => drawPixel(...screenshot),
}));
vi.mock(import("#render/screenshotFiles/fileWorkers.ts"), () => ({ FILES_AT_ONCE: 4 }));

const { store } = await startAppStore();
beforeEach(() => store.recover());

type Step = (flow: AppStoreUploadFlow) => Promise<void>;

/** Sets that an interrupted apply has changed are to be reviewed again. */
const apply: Step = async (flow) => {
  const hasFailed = () => flow.store.getState().error !== undefined;
  if (hasFailed()) await flow.review();
  if (!hasFailed()) await flow.apply();
};

const ROADS: Readonly<Record<AppStoreSurface, readonly Step[]>> = {
  version: [
    (flow) => flow.versions(),
    (flow) => flow.metadata(),
    async (flow) => {
      flow.editMetadata((edits) => ({
        ...edits,
        versions: edits.versions.map((draft) => ({ ...draft, keywords: "notes" })),
      }));
      await flow.saveMetadata();
    },
    (flow) => flow.review(),
    apply,
  ],
  customPage: [
    (flow) => flow.versions(),
    (flow) => flow.configure(),
    (flow) => flow.direct("replaceAll"),
  ],
  experiment: [
    (flow) => flow.versions(),
    (flow) => flow.configure(),
    (flow) => flow.direct("reconcile"),
  ],
};

type Interruption = "a cancel" | "a dropped line";
interface Interrupted {
  readonly by: Interruption;
  /** The number of the request. */
  readonly at: number;
}

/** Goes on where it was interrupted, as a user would. */
async function walk(surface: AppStoreSurface, interrupted?: Interrupted) {
  const ids = store.addApp("Notes", ["en-US", "de-DE"]);
  for (const parent of surface === "experiment" ? [] : parentsOf(surface, ids)) {
    store.addScreenshotSet(parent, "APP_IPHONE_67", { "old.png": Buffer.from("old") });
  }
  const rows = [phones(), makeSizedRow("Header", 5244, 2950, { templateCount: 1 })];
  const { flow, state } = openAppStoreUpload({ rows, savedAppId: ids.appId });
  drawn.length = 0;
  let requests = 0;
  store.faultFor = () => {
    requests += 1;
    if (interrupted?.by === "a cancel" && requests === interrupted.at) flow.cancel();
    if (interrupted?.by !== "a dropped line" || requests < interrupted.at) return undefined;
    return { kind: requests === interrupted.at ? "dropAfter" : "dropBefore" };
  };

  flow.selectSurface(surface);
  const ends: number[] = [];
  const errors: string[] = [];
  for (const step of [(begun: AppStoreUploadFlow) => begun.load(), ...ROADS[surface]]) {
    await step(flow);
    const { error } = state();
    if (error !== undefined) {
      errors.push(Wording.english(error));
      expect(state()).toMatchObject({ busy: false, progress: undefined });
      store.recover();
      await step(flow);
      expect(state().error).toBeUndefined();
    }
    ends.push(requests);
  }
  const held = parentsOf(surface, ids).map((parent) =>
    store.resources
      .childrenOf(parent, "appScreenshotSets")
      .flatMap(({ id }) => store.screenshots(id).map(({ fileName }) => fileName)),
  );
  return { flow, state, ends, errors, held, appId: ids.appId };
}

/** What the screenshots belong to, in English and in German. */
function parentsOf(surface: AppStoreSurface, ids: AppIds): readonly Reference[] {
  if (surface === "experiment") {
    return experimentsOf(ids.appId)
      .flatMap((each) => store.resources.childrenOf(each, "appStoreVersionExperimentTreatments"))
      .flatMap((each) =>
        store.resources.childrenOf(each, "appStoreVersionExperimentTreatmentLocalizations"),
      )
      .toSorted((a) => (a.attributes["locale"] === "en-US" ? -1 : 1));
  }
  const [type, byLocale] =
    surface === "version"
      ? ["appStoreVersionLocalizations", ids.localizations]
      : ["appCustomProductPageLocalizations", ids.pageLocalizations];
  return Object.values(byLocale).map((id) => ({ type, id }));
}

const experimentsOf = (appId: string) =>
  store.resources.childrenOf({ type: "apps", id: appId }, "appStoreVersionExperiments");

const EXPECTED = [
  ["01_Phones_en.png", "02_Phones_en.png"],
  ["01_Phones_de.png", "02_Phones_de.png"],
];

test.each(Object.keys(ROADS) as AppStoreSurface[])(
  "%s: whatever interrupts it, the upload can be completed",
  async (surface) => {
    const { ends, errors, held } = await walk(surface);
    expect(errors).toEqual([]);
    expect(held).toEqual(EXPECTED);
    expect(drawn.length).toBe(6);

    const middles = ends.map((end, index) => Math.ceil(((ends[index - 1] ?? 0) + 1 + end) / 2));
    for (const by of ["a cancel", "a dropped line"] as const) {
      for (const at of new Set(middles)) {
        const where = `${by} at request ${at} of ${ends.at(-1)}`;
        const again = await walk(surface, { by, at });
        expect(again.errors, where).toHaveLength(1);
        expect(again.held, where).toEqual(EXPECTED);
        expect(new Set(drawn).size, where).toBe(drawn.length);
        if (surface === "experiment") expect(experimentsOf(again.appId), where).toHaveLength(1);
      }
    }
  },
  120_000,
);

test.each([
  ["POST", "/v1/appScreenshots"],
  ["PUT", "/upload/"],
  ["PATCH", "/v1/appScreenshots"],
  ["DELETE", "/v1/appScreenshots"],
])(
  "a cancel doesn't wait for a store that is silent to %s %s",
  async (method, path) => {
    const { appId, localizations } = store.addApp("Notes");
    const page = { type: "appStoreVersionLocalizations", id: localizations["en-US"]! };
    const setId = store.addScreenshotSet(page, "APP_IPHONE_67", { "old.png": Buffer.from("old") });
    const { flow, state } = openAppStoreUpload({ savedAppId: appId, codes: ["en"] });
    for (const step of [flow.load, flow.versions, flow.configure, flow.review]) await step();
    let asked = () => {};
    const silence = new Promise<void>((resolve) => (asked = resolve));
    let answer = () => {};
    const until = new Promise<void>((resolve) => (answer = resolve));
    store.faultFor = (request) => {
      if (request.method !== method || !request.path.startsWith(path)) return undefined;
      asked();
      return { kind: "silence", until };
    };
    store.journal.length = 0;
    const applying = flow.apply();
    await silence;
    flow.cancel();
    expect(state()).toMatchObject({ busy: true, isCancelling: true });
    await applying;
    expect(state()).toMatchObject({ busy: false, isCancelling: false });
    expect(store.journal.filter((request) => request.method === method)).toEqual([]);

    store.recover();
    answer();
    await flow.review();
    expect(state().error).toBeUndefined();
    await flow.apply();
    expect(state().error).toBeUndefined();
    expect(store.screenshots(setId).map(({ fileName }) => fileName)).toEqual(EXPECTED[0]);
  },
  30_000,
);

test.each(["a cancel", "a dropped line"] as const)(
  "an experiment that is submitted through %s goes to review once",
  async (by) => {
    const { flow, state, appId } = await walk("experiment");
    let requests = 0;
    store.faultFor = ({ path }) => {
      requests += path.includes("reviewSubmission") ? 1 : 0;
      if (requests === 2 && by === "a cancel") flow.cancel();
      return requests > 1 && by === "a dropped line" ? { kind: "dropBefore" } : undefined;
    };
    await flow.submitExperiment();
    expect(state().error).toBeDefined();
    store.recover();
    await flow.submitExperiment();
    expect(experimentsOf(appId)[0]!.attributes["state"]).toBe("WAITING_FOR_REVIEW");
    const submissions = store.resources.ofType("reviewSubmissions");
    const ofApp = submissions.filter(({ relationships }) => relationships["app"]?.id === appId);
    expect(ofApp.map(({ attributes }) => attributes["state"])).toContain("WAITING_FOR_REVIEW");
  },
);
