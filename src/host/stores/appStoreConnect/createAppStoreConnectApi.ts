import { APP_STORE_CONNECT } from "#domain/store/StoreCallError.ts";
import { createStoreHttp, type StoreHttpOptions } from "../storeHttp.ts";
import { createAppsApi } from "./createAppsApi.ts";
import { createASCAssetLibraryApi } from "./createASCAssetLibraryApi.ts";
import { createASCExperimentApi } from "./createASCExperimentApi.ts";
import { createIconFetcher } from "./createIconFetcher.ts";
import { createScreenshotsApi } from "./createScreenshotsApi.ts";
import { extractErrorMessage } from "./extractErrorMessage.ts";
import { createJsonApi, type DecodeFailureListener } from "./jsonApi.ts";

const BASE_URL = "https://api.appstoreconnect.apple.com";

interface ApiOptions extends Omit<StoreHttpOptions, "store" | "baseUrl" | "errorMessage"> {
  readonly onDecodeFailure?: DecodeFailureListener | undefined;
}

/** Every operation of App Store Connect, as the live store and the demo both have it. */
export type AppStoreConnectApi = ReturnType<typeof createAppStoreConnectApi>;

export function createAppStoreConnectApi({ onDecodeFailure, ...options }: ApiOptions) {
  const http = createStoreHttp({
    ...options,
    store: APP_STORE_CONNECT,
    baseUrl: BASE_URL,
    errorMessage: extractErrorMessage,
  });
  const api = createJsonApi(http, onDecodeFailure);
  return {
    ...createAppsApi(api),
    ...createScreenshotsApi(api, http),
    ...createASCExperimentApi(api, BASE_URL),
    ...createASCAssetLibraryApi(api),
    appIcon: createIconFetcher(options.fetch),
  };
}
