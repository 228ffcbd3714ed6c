/*
 * Maps calls about apps, versions, app infos and custom product pages to App Store Connect
 * requests, and decodes each answer into a record. The id from one list is the input of the next:
 * an app leads to its versions or pages, and these lead to their localizations. Ids placed in an
 * address go through `storePathSegment`, while those in a body are given as they are. Nothing is
 * kept between calls, and errors from the `JsonApi` reach the caller.
 */
import { ASCApp } from "#domain/appStoreConnect/records/ASCApp.ts";
import { ASCAppInfo } from "#domain/appStoreConnect/records/ASCAppInfo.ts";
import { ASCAppInfoLocalization } from "#domain/appStoreConnect/records/ASCAppInfoLocalization.ts";
import { ASCAppStoreVersion } from "#domain/appStoreConnect/records/ASCAppStoreVersion.ts";
import { ASCAppStoreVersionLocalization } from "#domain/appStoreConnect/records/ASCAppStoreVersionLocalization.ts";
import { ASCAppWithVersions } from "#domain/appStoreConnect/records/ASCAppWithVersions.ts";
import {
  ASCCustomProductPage,
  ASCCustomProductPageVersion,
} from "#domain/appStoreConnect/records/ASCCustomProductPage.ts";
import type { ASCPlatform } from "#domain/appStoreConnect/ASCPlatform.ts";
import { decodeList, decodeSingle } from "#domain/appStoreConnect/records/responses.ts";
import { Wording, wording } from "#domain/core/Wording.ts";
import { storePathSegment } from "#domain/store/storePathSegment.ts";
import type { ASCTextAttributes } from "#shared/services/appStoreConnectServices.ts";
import { createBody, type JsonApi, relationship, updateBody } from "./jsonApi.ts";

/**
 * Also used for custom product pages, whose localizations are decoded to the same record as those
 * of a version.
 */
const decodeLocalization = decodeSingle(ASCAppStoreVersionLocalization.decode);
const decodeLocalizations = decodeList(ASCAppStoreVersionLocalization.decode);

/** Apps with their versions and product pages, and the texts of each. Lists read one page. */
export function createAppsApi(api: JsonApi) {
  // Takes the resource type first and returns the method for it, so the update methods below share
  // one rule. The same type is used in the address and in the body, which keeps the two in step.
  const updates =
    (type: string) =>
    async (id: string, attributes: ASCTextAttributes): Promise<void> => {
      // With no attributes there is nothing to change, so no request is sent and the call still
      // succeeds.
      if (Object.keys(attributes).length === 0) return;
      await api.assign(`/v1/${type}/${storePathSegment(id)}`, updateBody(type, id, attributes));
    };

  return {
    async testConnection(): Promise<string> {
      // One app is enough to prove that the credentials work. An account without apps counts as
      // connected and gets its own message; a refused call rejects instead of returning text.
      const [app] = await api.get("/v1/apps?limit=1", decodeList(ASCApp.decode));
      return Wording.english(
        app
          ? wording("Connected. First app: %@", app.attributes.name)
          : wording("Connected. No apps found on this account yet."),
      );
    },
    // Fetches apps and versions in a single request by including the versions, up to 200 apps
    // sorted by name. `%5B` and `%5D` are the encoded brackets of `fields[appStoreVersions]`. Only
    // the three version fields named there are asked for, so a further one must be added here
    // before it can be read.
    listAppsWithVersions: () =>
      api.get(
        "/v1/apps?limit=200&sort=name&include=appStoreVersions&fields%5BappStoreVersions%5D=appStoreState,versionString,platform",
        ASCAppWithVersions.decodeList,
      ),

    // Asks for no particular fields, unlike the combined list above. Up to 20 versions come back.
    // Being `async`, it turns an error thrown while the address is built into a rejection.
    listAppStoreVersions: async (appId: string) =>
      await api.get(
        `/v1/apps/${storePathSegment(appId)}/appStoreVersions?limit=20`,
        decodeList(ASCAppStoreVersion.decode),
      ),
    // The app is named in the relationships of the body and not in the address, so its id isn't
    // turned into a path segment.
    createAppStoreVersion: (appId: string, platform: ASCPlatform, versionString: string) =>
      api.post(
        "/v1/appStoreVersions",
        createBody(
          "appStoreVersions",
          { platform, versionString },
          { app: relationship("apps", appId) },
        ),
        decodeSingle(ASCAppStoreVersion.decode),
      ),
    updateAppStoreVersion: updates("appStoreVersions"),

    listLocalizations: async (versionId: string) =>
      await api.get(
        `/v1/appStoreVersions/${storePathSegment(versionId)}/appStoreVersionLocalizations?limit=200`,
        decodeLocalizations,
      ),
    // The language is written after the texts, so it wins should they hold a `locale` of their
    // own. Without `texts` the spread adds nothing, and the language alone is sent.
    createVersionLocalization: (versionId: string, locale: string, texts?: ASCTextAttributes) =>
      api.post(
        "/v1/appStoreVersionLocalizations",
        createBody(
          "appStoreVersionLocalizations",
          { ...texts, locale },
          { appStoreVersion: relationship("appStoreVersions", versionId) },
        ),
        decodeLocalization,
      ),
    updateVersionLocalization: updates("appStoreVersionLocalizations"),

    // The ids of these infos are what `listAppInfoLocalizations` needs: the name and subtitle
    // texts hang on an app info, not on the app or a version.
    listAppInfos: async (appId: string) =>
      await api.get(`/v1/apps/${storePathSegment(appId)}/appInfos`, decodeList(ASCAppInfo.decode)),
    listAppInfoLocalizations: async (appInfoId: string) =>
      await api.get(
        `/v1/appInfos/${storePathSegment(appInfoId)}/appInfoLocalizations?limit=200`,
        decodeList(ASCAppInfoLocalization.decode),
      ),
    updateAppInfoLocalization: updates("appInfoLocalizations"),

    listCustomProductPages: async (appId: string) =>
      await api.get(
        `/v1/apps/${storePathSegment(appId)}/appCustomProductPages?limit=200`,
        decodeList(ASCCustomProductPage.decode),
      ),
    // A step that can't be skipped: localizations belong to a version of the page, so going from a
    // page to its texts takes this call and then the next one.
    listCustomProductPageVersions: async (pageId: string) =>
      await api.get(
        `/v1/appCustomProductPages/${storePathSegment(pageId)}/appCustomProductPageVersions?limit=200`,
        decodeList(ASCCustomProductPageVersion.decode),
      ),
    listCustomProductPageLocalizations: async (versionId: string) =>
      await api.get(
        `/v1/appCustomProductPageVersions/${storePathSegment(versionId)}/appCustomProductPageLocalizations?limit=200`,
        decodeLocalizations,
      ),
    // Takes no texts, unlike its counterpart for versions; the new localization starts with its
    // language alone.
    createCustomProductPageLocalization: (versionId: string, locale: string) =>
      api.post(
        "/v1/appCustomProductPageLocalizations",
        createBody(
          "appCustomProductPageLocalizations",
          { locale },
          {
            appCustomProductPageVersion: relationship("appCustomProductPageVersions", versionId),
          },
        ),
        decodeLocalization,
      ),
  };
}
