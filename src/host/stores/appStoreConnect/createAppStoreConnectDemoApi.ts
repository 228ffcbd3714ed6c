import { setTimeout as sleep } from "node:timers/promises";
import { Wording, wording } from "#domain/core/Wording.ts";
import { APP_STORE_CONNECT, StoreCallError } from "#domain/store/StoreCallError.ts";
import type { AppStoreConnectApi } from "./createAppStoreConnectApi.ts";
import type { AppStoreConnectDemoData } from "./createAppStoreConnectDemoData.ts";
import { createASCAssetLibraryDemoApi } from "./createASCAssetLibraryDemoApi.ts";
import { createASCExperimentDemoApi } from "./createASCExperimentDemoApi.ts";

const DEMO_DELAY_MS = 80;

const CUSTOM_PAGE = {
  id: "demo-custom-page",
  attributes: { name: "Demo Custom Product Page" },
};
const CUSTOM_PAGE_VERSION = {
  id: "demo-version-custom-page",
  attributes: { version: "1", state: "PREPARE_FOR_SUBMISSION" },
};

/** Plays App Store Connect without a word to Apple: what it is given is accepted and forgotten. */
export function createAppStoreConnectDemoApi(
  data: AppStoreConnectDemoData,
  delayMs = DEMO_DELAY_MS,
): AppStoreConnectApi {
  /** The answer as it is after a pause. */
  const paced =
    <Values extends readonly unknown[], Answer>(answer: (...values: Values) => Answer) =>
    async (...values: Values): Promise<Answer> => {
      await sleep(delayMs);
      return answer(...values);
    };
  const accepted = paced(() => undefined);
  const notFound = paced((): never => {
    const message = Wording.english(wording("Demo screenshot not found"));
    throw new StoreCallError({ kind: "http", status: 404, message }, APP_STORE_CONNECT);
  });

  return {
    ...createASCExperimentDemoApi(),
    ...createASCAssetLibraryDemoApi(),

    testConnection: paced(() =>
      Wording.english(
        wording(
          "Connected (Demo Mode). Sample app: %@.",
          data.apps()[0]?.app.attributes.name ?? "",
        ),
      ),
    ),
    appIcon: paced(() => undefined),
    listAppsWithVersions: paced(data.apps),
    listAppStoreVersions: paced(data.versions),
    listLocalizations: paced(data.versionLocalizations),
    createAppStoreVersion: paced(data.createVersion),
    createVersionLocalization: paced((versionId: string, locale: string) =>
      data.createVersionLocalization(versionId, locale),
    ),
    listAppInfos: paced(data.appInfos),
    listAppInfoLocalizations: paced(data.appInfoLocalizations),
    updateVersionLocalization: accepted,
    updateAppInfoLocalization: accepted,
    updateAppStoreVersion: accepted,

    listScreenshotSets: paced(({ id }) => data.screenshotSets(id)),
    screenshotCounts: paced(({ id }) => data.screenshotCounts(id)),
    createScreenshotSet: paced(({ id }, displayType: string) =>
      data.createScreenshotSet(id, displayType),
    ),
    deleteScreenshotSet: paced(data.deleteScreenshotSet),
    listScreenshots: paced(() => []),
    listScreenshotOrder: paced(() => []),
    screenshot: notFound,
    downloadScreenshotData: notFound,
    setScreenshotOrder: accepted,
    deleteScreenshot: accepted,
    reserveScreenshot: paced(data.reserveScreenshot),
    uploadChunk: accepted,
    commitScreenshot: accepted,

    listCustomProductPages: paced(() => [CUSTOM_PAGE]),
    listCustomProductPageVersions: paced(() => [CUSTOM_PAGE_VERSION]),
    listCustomProductPageLocalizations: paced(data.versionLocalizations),
    createCustomProductPageLocalization: paced(data.createVersionLocalization),
  };
}
