import { beforeEach, describe, expect, test } from "vitest";
import { ASCScreenshotSetParent } from "#domain/appStoreConnect/ASCScreenshotSetParent.ts";
import type { AppStoreConnectApi } from "./createAppStoreConnectApi.ts";
import { createAppStoreConnectDemoApi } from "./createAppStoreConnectDemoApi.ts";
import {
  type AppStoreConnectDemoData,
  createAppStoreConnectDemoData,
} from "./createAppStoreConnectDemoData.ts";

const IPHONE = { width: 1320, height: 2868 };
const MAC = { width: 2880, height: 1800 };

let data: AppStoreConnectDemoData;
let demo: AppStoreConnectApi;
beforeEach(() => {
  data = createAppStoreConnectDemoData();
  demo = createAppStoreConnectDemoApi(data, 0);
});

/** How many screenshots each of the first version's languages has. */
async function counts(): Promise<Record<string, Record<string, number>>> {
  const [app] = await demo.listAppsWithVersions();
  const localizations = await demo.listLocalizations(app!.versions[0]!.id);
  const entries = localizations.map(async ({ id, attributes }) => [
    attributes.locale,
    await demo.screenshotCounts(ASCScreenshotSetParent.versionLocalization(id)),
  ]);
  return Object.fromEntries(await Promise.all(entries)) as Record<string, Record<string, number>>;
}

test("the demo's app follows the project, and shows each state of a language", async () => {
  expect(Object.keys(await counts())).toEqual(["en-US"]);
  data.updateContext(["de-DE", "en-US", "fr-FR"], [IPHONE, IPHONE, { width: 5, height: 5 }]);
  expect(await counts()).toEqual({
    "en-US": { APP_IPHONE_67: 5 },
    "de-DE": {},
    "fr-FR": { APP_IPHONE_40: 3 },
  });
  data.updateContext([], [MAC]);
  const [app] = await demo.listAppsWithVersions();
  expect(app!.versions.map(({ attributes }) => attributes.platform)).toEqual(["MAC_OS"]);
  data.updateContext([], []);
  expect(Object.keys((await counts())["en-US"]!).length).toBeGreaterThan(10);
});

test("what is uploaded to a set counts, until the set goes", async () => {
  data.updateContext([], [IPHONE]);
  const parent = ASCScreenshotSetParent.versionLocalization("demo-vloc-demo-version-IOS-en-US");
  const set = await demo.createScreenshotSet(parent, "APP_IPHONE_67");
  for (const name of ["1.png", "2.png"]) await demo.reserveScreenshot(set.id, name, 1);
  expect(await counts()).toEqual({ "en-US": { APP_IPHONE_67: 2 } });
  expect(await demo.listScreenshotSets(parent)).toEqual([set]);
  await demo.deleteScreenshotSet(set.id);
  expect(await counts()).toEqual({ "en-US": { APP_IPHONE_67: 5 } });
  await expect(demo.screenshot("1")).rejects.toThrow(
    "App Store Connect returned 404: Demo screenshot not found",
  );
});

describe("the demo's experiments", () => {
  test("are reviewed at once, and then start", async () => {
    const { id } = await demo.createExperiment("app", "IOS", "Colours", 50);
    await expect(demo.startExperiment(id)).rejects.toThrow("must be approved before it starts");
    for (const name of ["A", "B", "C"]) await demo.createTreatment(id, name);
    await expect(demo.createTreatment(id, "D")).rejects.toThrow("cannot take another treatment");
    await demo.submitExperimentForReview("app", "IOS", id);
    await expect(demo.submitExperimentForReview("app", "IOS", id)).rejects.toThrow(
      "cannot be submitted in its current state",
    );
    const started = await demo.startExperiment(id);
    expect(started.attributes).toMatchObject({ state: "APPROVED", name: "Colours" });
    expect(await demo.listExperiments("app")).toEqual([started]);
    expect(await demo.listExperiments("other")).toEqual([]);
    await expect(demo.experiment("x")).rejects.toThrow("Experiment not found");
  });
});

test("the demo's library keeps images and where they are shown", async () => {
  const image = await demo.reserveLibraryImage("library", "header.png", 5, "Header");
  await demo.commitLibraryImage(image.id);
  expect(await demo.libraryImages("any", "Header")).toMatchObject([
    { id: image.id, attributes: { state: "PREPARE_FOR_SUBMISSION" } },
  ]);
  const parent = ASCScreenshotSetParent.versionLocalization("1");
  const other = ASCScreenshotSetParent.treatmentLocalization("1");
  const id = await demo.createPlacement(image.id, "PRODUCT_PAGE_HEADER_ASSET", "", parent);
  expect(await demo.placements(parent)).toMatchObject([{ id, imageFileName: "header.png" }]);
  expect(await demo.placements(other)).toEqual([]);
  await demo.deletePlacement(id);
  expect(await demo.placements(parent)).toEqual([]);
});
