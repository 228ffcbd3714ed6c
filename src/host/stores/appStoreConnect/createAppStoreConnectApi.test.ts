import { createHash } from "node:crypto";
import { beforeEach, describe, expect, test, vi } from "vitest";
import { AppStoreConnectStandIn } from "#test/stores/AppStoreConnectStandIn.ts";
import { fetchFromStandIns } from "#test/stores/fetchFromStandIns.ts";
import { untilTestEnds } from "#test/stores/untilTestEnds.ts";
import { ASCScreenshotSetParent } from "#domain/appStoreConnect/ASCScreenshotSetParent.ts";
import { createAppStoreConnectAuth } from "./appStoreConnectAuth.ts";
import { type AppStoreConnectApi, createAppStoreConnectApi } from "./createAppStoreConnectApi.ts";

let store: AppStoreConnectStandIn;
let api: AppStoreConnectApi;
const sleep = vi.fn<(ms: number) => Promise<void>>(async () => undefined);
const onDecodeFailure = vi.fn<(method: string, path: string) => void>();

beforeEach(async () => {
  vi.clearAllMocks();
  store = await untilTestEnds(AppStoreConnectStandIn.start());
  const auth = createAppStoreConnectAuth(async () => store.credentials);
  const fetch = fetchFromStandIns({ appStoreConnect: store.url });
  const { token: bearerToken, tokenRefused } = auth;
  api = createAppStoreConnectApi({ fetch, bearerToken, tokenRefused, sleep, onDecodeFailure });
});

describe("what is tried again", () => {
  test("a GET is, after growing pauses", async () => {
    store.failNext({ kind: "status", status: 503 }, {}, 2);
    expect(await api.listAppsWithVersions()).toEqual([]);
    expect(store.journal.map(({ status }) => status)).toEqual([503, 503, 200]);
    expect(sleep.mock.calls).toEqual([[500], [1000]]);
  });

  test("a POST that may have arrived isn't", async () => {
    const { versionId } = store.addApp("Notes");
    store.failNext({ kind: "status", status: 503 });
    await expect(api.createVersionLocalization(versionId, "de-DE")).rejects.toMatchObject({
      message: "App Store Connect returned 503: HTTP 503",
    });
    store.failNext({ kind: "dropAfter" });
    await expect(api.createVersionLocalization(versionId, "de-DE")).rejects.toMatchObject({
      failure: { kind: "transport", transport: "ambiguous" },
    });
    expect(store.journal).toHaveLength(2);
    expect(await api.listLocalizations(versionId)).toHaveLength(2);
  });

  test("a change is, since it only assigns values", async () => {
    const { localizations } = store.addApp("Notes");
    store.failNext({ kind: "dropAfter" });
    await api.updateVersionLocalization(localizations["en-US"]!, { keywords: "notes" });
    expect(store.journal).toHaveLength(2);
    await api.updateVersionLocalization(localizations["en-US"]!, {});
    expect(store.journal).toHaveLength(2);
  });

  test("a look that its caller repeats isn't", async () => {
    const { localizations } = store.addApp("Notes");
    const parent = { type: "appStoreVersionLocalizations", id: localizations["en-US"]! };
    const setId = store.addScreenshotSet(parent, "APP_IPHONE_67");
    store.failNext({ kind: "status", status: 503 }, {}, 5);
    await expect(api.listScreenshots(setId, { singleAttempt: true })).rejects.toThrow("503");
    expect(store.journal).toHaveLength(1);
  });
});

test.each([
  ["a minute fast", 60, 1],
  ["a minute slow", -60, 1],
  ["hours fast", 7200, 2],
  ["hours slow", -7200, 2],
])("a clock that is %s keeps nobody out", async (_, seconds, requests) => {
  store.now = () => Date.now() - seconds * 1000;
  expect(await api.testConnection()).toBe("Connected. No apps found on this account yet.");
  expect(store.journal).toHaveLength(requests);
  await api.testConnection();
  expect(store.journal).toHaveLength(requests + 1);
});

test("a token that is refused is replaced once", async () => {
  store.failNext({ kind: "status", status: 401 });
  expect(await api.listAppsWithVersions()).toEqual([]);
  const tokens = store.journal.map(({ headers }) => headers.authorization);
  expect(new Set(tokens).size).toBe(2);
  store.failNext({ kind: "status", status: 401 }, {}, Infinity);
  await expect(api.listAppsWithVersions()).rejects.toThrow("401");
  expect(store.journal).toHaveLength(4);
});

test.each(["..", ".", ""])("the id %j never gets into an address", async (id) => {
  const calls = [
    () => api.listAppInfos(id),
    () => api.deleteScreenshot(id),
    () => api.listScreenshotSets(ASCScreenshotSetParent.versionLocalization(id)),
    () => api.updateAppStoreVersion(id, { copyright: "2026" }),
    () => api.experiment(id),
    () => api.deletePlacement(id),
  ];
  for (const call of calls) await expect(call()).rejects.toThrow("is no id of a store");
  expect(store.journal).toEqual([]);
});

test("apps and their texts are read, made and changed", async () => {
  const { appId, versionId, localizations } = store.addApp("Notes", ["en-US", "de-DE"]);
  expect(await api.testConnection()).toBe("Connected. First app: Notes");
  const [app] = await api.listAppsWithVersions();
  expect(app!.versions.map(({ id }) => id)).toEqual([versionId]);
  store.addSoldVersion(appId);
  const made = await api.createAppStoreVersion(appId, "MAC_OS", "2.0");
  expect(await api.listAppStoreVersions(appId)).toHaveLength(3);
  await api.createVersionLocalization(made.id, "fr-FR", { locale: "xx", description: "Des notes" });
  expect(await api.listLocalizations(made.id)).toMatchObject([
    { attributes: { locale: "fr-FR", description: "Des notes" } },
  ]);
  await api.updateVersionLocalization(localizations["de-DE"]!, { whatsNew: "Neu" });
  expect((await api.listLocalizations(versionId))[1]!.attributes.whatsNew).toBe("Neu");
  const [info] = await api.listAppInfos(appId);
  expect(await api.listAppInfoLocalizations(info!.id)).toHaveLength(2);
  const [page] = await api.listCustomProductPages(appId);
  const [version] = await api.listCustomProductPageVersions(page!.id);
  await api.createCustomProductPageLocalization(version!.id, "ja");
  expect(await api.listCustomProductPageLocalizations(version!.id)).toHaveLength(3);
  await expect(api.createCustomProductPageLocalization(version!.id, "ja")).rejects.toThrow(
    "App Store Connect returned 409: An attribute value is invalid: There is a record",
  );
});

test("a screenshot goes up in parts, is delivered and comes back", async () => {
  const { pageLocalizations } = store.addApp("Notes");
  const parent = {
    kind: "customProductPageLocalization",
    id: pageLocalizations["en-US"]!,
  } as const;
  const set = await api.createScreenshotSet(parent, "APP_IPHONE_67");
  const picture = Buffer.from("a picture of some length");
  const md5 = createHash("md5").update(picture).digest("hex");
  const upload = async (fileName: string) => {
    const { id, attributes } = await api.reserveScreenshot(set.id, fileName, picture.length);
    for (const operation of attributes.uploadOperations!) {
      const { offset, length } = operation;
      await api.uploadChunk(operation, picture.subarray(offset, offset + length));
    }
    await api.commitScreenshot(id, md5);
    return id;
  };
  store.failNext({ kind: "dropAfter" }, { path: "/upload/" });
  const one = await upload("01_画面.png");
  const two = await upload("02.png");

  const states = [];
  for (let read = 0; read < 3; read++) states.push((await api.screenshot(one)).attributes);
  expect(states.map((state) => state.assetDeliveryState?.state)).toEqual([
    "UPLOAD_COMPLETE",
    "UPLOAD_COMPLETE",
    "COMPLETE",
  ]);
  expect(states[2]!.sourceFileChecksum).toBe(md5);
  expect(Buffer.from(await api.downloadScreenshotData(await api.screenshot(one)))).toEqual(picture);

  await api.setScreenshotOrder(set.id, [two, one]);
  expect(await api.listScreenshotOrder(set.id)).toEqual([two, one]);
  expect((await api.listScreenshots(set.id)).map(({ id }) => id)).toEqual([two, one]);
  expect(await api.screenshotCounts(parent)).toEqual({ APP_IPHONE_67: 2 });
  await api.deleteScreenshot(one);
  await api.deleteScreenshotSet(set.id);
  expect(await api.listScreenshotSets(parent)).toEqual([]);
});

test.each(["ftp://x.test/a", "/upload/1", ""])("nothing is uploaded to %j", async (url) => {
  const operation = { method: "PUT", url, offset: 0, length: 1, requestHeaders: [] };
  await expect(api.uploadChunk(operation, new Uint8Array(1))).rejects.toThrow(
    "Invalid request URL.",
  );
});

test("an answer that can't be read is told", async () => {
  store.failNext({ kind: "brokenJson" });
  await expect(api.listAppsWithVersions()).rejects.toThrow("Response decoding failed: SyntaxError");
  expect(onDecodeFailure).toHaveBeenCalledExactlyOnceWith(
    "GET",
    expect.stringContaining("/v1/apps?"),
  );
});

test("an icon is looked up once, and downloaded again after a failure", async () => {
  store.addApp("Notes");
  store.failNext({ kind: "status", status: 500 }, { path: "/image/" });
  expect(await api.appIcon("com.example.notes")).toBeUndefined();
  const icons = await Promise.all([1, 2].map(() => api.appIcon("com.example.notes")));
  expect(icons.map((icon) => Buffer.from(icon!).toString())).toEqual([
    "icon of com.example.notes",
    "icon of com.example.notes",
  ]);
  expect(store.requests.map((request) => request.split("/")[1])).toEqual([
    "lookup",
    "image",
    "image",
  ]);
  expect(await api.appIcon("com.example.other")).toBeUndefined();
});

describe("long lists", () => {
  let appId: string;
  beforeEach(async () => {
    ({ appId } = store.addApp("Notes"));
    for (const name of ["A", "B", "C"]) await api.createExperiment(appId, "IOS", name, 50);
    store.pageSize = 1;
    store.journal.length = 0;
  });

  test.each(["absolute", "relative"] as const)(
    "are read to their end by %s links",
    async (links) => {
      store.pageLinks = links;
      const experiments = await api.listExperiments(appId);
      expect(experiments.map(({ attributes }) => attributes.name)).toEqual(["A", "B", "C"]);
    },
  );

  test.each([
    ["foreign", "Unexpected App Store Connect pagination URL."],
    ["repeated", "App Store Connect repeated a page of results."],
  ] as const)("end at a %s link", async (links, message) => {
    store.pageLinks = links;
    await expect(api.listExperiments(appId)).rejects.toThrow(message);
    expect(store.journal).toHaveLength(1);
  });
});

describe("an experiment goes to review", () => {
  let appId: string;
  let experimentId: string;
  const submissions = () =>
    store.resources.ofType("reviewSubmissions").map(({ attributes }) => attributes["state"]);
  beforeEach(async () => {
    ({ appId } = store.addApp("Notes"));
    ({ id: experimentId } = await api.createExperiment(appId, "IOS", "Colours", 50));
  });

  test("in a submission of its own, and starts once accepted", async () => {
    const treatment = await api.createTreatment(experimentId, "Dark");
    await api.createTreatmentLocalization(treatment.id, "en-US");
    expect(await api.listTreatmentLocalizations(treatment.id)).toHaveLength(1);
    await api.submitExperimentForReview(appId, "IOS", experimentId);
    expect(submissions()).toEqual(["WAITING_FOR_REVIEW"]);
    const experiment = store.resources.find("appStoreVersionExperiments", experimentId)!;
    expect(experiment.attributes["state"]).toBe("WAITING_FOR_REVIEW");
    store.resources.change(experiment, { state: "ACCEPTED" });
    expect((await api.startExperiment(experimentId)).attributes.startDate).toBeDefined();
  });

  test("and starts, also when the store's answers get lost", async () => {
    store.failNext({ kind: "dropAfter" }, { method: "PATCH" });
    await api.submitExperimentForReview(appId, "IOS", experimentId);
    expect(submissions()).toEqual(["WAITING_FOR_REVIEW"]);
    const experiment = store.resources.find("appStoreVersionExperiments", experimentId)!;
    await expect(api.startExperiment(experimentId)).rejects.toThrow("isn't accepted");
    store.resources.change(experiment, { state: "ACCEPTED" });
    store.failNext({ kind: "dropAfter" }, { method: "PATCH" });
    expect((await api.startExperiment(experimentId)).attributes.startDate).toBeDefined();
  });

  test("in an open submission that holds it already", async () => {
    store.failNext({ kind: "status", status: 500 }, { method: "PATCH" }, 6);
    await expect(api.submitExperimentForReview(appId, "IOS", experimentId)).rejects.toThrow("500");
    expect(submissions()).toEqual(["READY_FOR_REVIEW"]);
    await api.submitExperimentForReview(appId, "IOS", experimentId);
    expect(submissions()).toEqual(["WAITING_FOR_REVIEW"]);
    expect(store.resources.ofType("reviewSubmissionItems")).toHaveLength(1);
  });

  test("never together with anything else", async () => {
    const app = store.resources.find("apps", appId)!;
    const [version] = store.resources.ofType("appStoreVersions");
    const submission = store.resources.add(
      "reviewSubmissions",
      { platform: "IOS", state: "READY_FOR_REVIEW" },
      { app },
    );
    store.resources.add(
      "reviewSubmissionItems",
      {},
      {
        reviewSubmission: submission,
        appStoreVersion: version!,
      },
    );
    store.journal.length = 0;
    await expect(api.submitExperimentForReview(appId, "IOS", experimentId)).rejects.toThrow(
      "App Store Connect already has an unsubmitted iOS review submission.",
    );
    expect(store.journal.every(({ method }) => method === "GET")).toBe(true);
  });

  test("and a submission that couldn't be sent is taken back", async () => {
    store.failNext({ kind: "status", status: 409 }, { path: "reviewSubmissionItems" });
    await expect(api.submitExperimentForReview(appId, "IOS", experimentId)).rejects.toThrow("409");
    expect(submissions()).toEqual(["CANCELING"]);
  });
});

test("a library image is uploaded and placed", async () => {
  const { appId, localizations } = store.addApp("Notes");
  const parent = ASCScreenshotSetParent.versionLocalization(localizations["en-US"]!);
  expect(await api.placementGroups()).toEqual({ PRODUCT_PAGE_HEADER_ASSET: "HEADER_GROUP" });
  const libraryId = await api.assetLibraryId(appId);
  const name = "Zentarro · header 1&2";
  const { id, attributes } = await api.reserveLibraryImage(libraryId, "header.png", 4, name);
  for (const operation of attributes.uploadOperations!) {
    await api.uploadChunk(operation, new Uint8Array(operation.length));
  }
  await api.commitLibraryImage(id);
  store.readsUntilDelivered = 0;
  expect(await api.libraryImages(libraryId, name)).toMatchObject([{ id }]);
  expect(await api.libraryImages(libraryId, "other")).toEqual([]);
  const placementId = await api.createPlacement(
    id,
    "PRODUCT_PAGE_HEADER_ASSET",
    "HEADER_GROUP",
    parent,
  );
  expect(await api.placements(parent)).toEqual([
    {
      id: placementId,
      placementType: "PRODUCT_PAGE_HEADER_ASSET",
      imageId: id,
      imageFileName: "header.png",
    },
  ]);
  await api.deletePlacement(placementId);
  expect((await api.libraryImage(id)).attributes.state).toBe("UPLOAD_COMPLETE");
  expect((await api.libraryImage(id)).attributes.state).toBe("PREPARE_FOR_SUBMISSION");
  await api.deleteLibraryImage(id);
  expect(await api.placements(parent)).toEqual([]);
});
