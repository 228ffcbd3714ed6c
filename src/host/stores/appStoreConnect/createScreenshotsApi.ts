/*
 * Reads and changes screenshot sets, and carries a screenshot through its upload. That takes three
 * steps in order: `reserveScreenshot` registers name and size, `uploadChunk` sends the bytes of
 * each upload operation, and `commitScreenshot` declares the file complete with its checksum.
 * Records go through the `JsonApi`, whereas the picture bytes go through `StoreHttp` straight to
 * the address that the store named. An address that can't be used raises the same `StoreCallError`
 * for uploads and downloads.
 */
import { ASCAppScreenshot } from "#domain/appStoreConnect/records/ASCAppScreenshot.ts";
import {
  ASCAppScreenshotSet,
  ASCAppScreenshotSetLinkage,
} from "#domain/appStoreConnect/records/ASCAppScreenshotSet.ts";
import { ASCImageAsset } from "#domain/appStoreConnect/records/ASCImageAsset.ts";
import {
  ASCScreenshotSetParent,
  ASCScreenshotSetParentKind,
} from "#domain/appStoreConnect/ASCScreenshotSetParent.ts";
import type { ASCUploadOperation } from "#domain/appStoreConnect/records/ASCUploadOperation.ts";
import {
  ASCResourceReference,
  decodeList,
  decodeSingle,
} from "#domain/appStoreConnect/records/responses.ts";
import { Wording, wording } from "#domain/core/Wording.ts";
import { APP_STORE_CONNECT, StoreCallError } from "#domain/store/StoreCallError.ts";
import { storePathSegment } from "#domain/store/storePathSegment.ts";
import { StoreRetryPolicy } from "#domain/store/StoreRetryPolicy.ts";
import type { PollOptions } from "#shared/services/appStoreConnectServices.ts";
import type { StoreHttp } from "../storeHttp.ts";
import { createBody, type JsonApi, relationship, updateBody } from "./jsonApi.ts";

/**
 * Used for a single screenshot and for a set's list, so both give records with the same fields.
 * `imageAsset` has to stay, because `downloadScreenshotData` builds its address from it.
 */
const SCREENSHOT_FIELDS =
  "fileSize,fileName,sourceFileChecksum,imageAsset,assetToken,assetType,assetDeliveryState";

/** Set from the body and the address; `fetch` takes them from nobody. */
const RESTRICTED_HEADERS = new Set(["content-length", "host"]);

const decodeScreenshot = decodeSingle(ASCAppScreenshot.decode);

/** Screenshot sets and what they hold. Lists read one page. */
export function createScreenshotsApi(api: JsonApi, http: StoreHttp) {
  // Only the id is made into a path segment. `rest` is appended as it stands, so it can bring a
  // query, but its brackets must be encoded already.
  const setPath = (setId: string, rest = ""): string =>
    `/v1/appScreenshotSets/${storePathSegment(setId)}${rest}`;
  const screenshotPath = (id: string): string => `/v1/appScreenshots/${storePathSegment(id)}`;
  const screenshot = async (id: string, poll?: PollOptions): Promise<ASCAppScreenshot> =>
    await api.get(
      `${screenshotPath(id)}?fields%5BappScreenshots%5D=${SCREENSHOT_FIELDS}`,
      decodeScreenshot,
      poll,
    );

  return {
    listScreenshotSets: async (parent: ASCScreenshotSetParent) =>
      await api.get(
        `${ASCScreenshotSetParent.screenshotSetsPath(parent)}?limit=50`,
        decodeList(ASCAppScreenshotSet.decode),
      ),
    // Counts without fetching the screenshots' details: they are included with their file name
    // alone, up to 50 sets and 50 screenshots in each.
    async screenshotCounts(parent: ASCScreenshotSetParent): Promise<Record<string, number>> {
      const sets = await api.get(
        `${ASCScreenshotSetParent.screenshotSetsPath(parent)}?include=appScreenshots&fields%5BappScreenshots%5D=fileName&limit=50&limit%5BappScreenshots%5D=50`,
        decodeList(ASCAppScreenshotSetLinkage.decode),
      );
      const counts = new Map<string, number>();
      for (const { attributes, screenshotCount } of sets) {
        const type = attributes.screenshotDisplayType;
        // A set without a type or a count is left out rather than counted as 0, so a type may be
        // absent from the result.
        if (type === undefined || screenshotCount === undefined) continue;
        // Adds up sets of the same type: two with 4 and 3 screenshots give 7.
        counts.set(type, (counts.get(type) ?? 0) + screenshotCount);
      }
      return Object.fromEntries(counts);
    },
    // The parent can be of several kinds, and the name of the relationship depends on the kind. It
    // is therefore a computed key, and kind and resource type must come from the same parent.
    createScreenshotSet: ({ kind, id }: ASCScreenshotSetParent, displayType: string) => {
      const { relationshipKey, resourceType } = ASCScreenshotSetParentKind;
      return api.post(
        "/v1/appScreenshotSets",
        createBody(
          "appScreenshotSets",
          { screenshotDisplayType: displayType },
          { [relationshipKey(kind)]: relationship(resourceType(kind), id) },
        ),
        decodeSingle(ASCAppScreenshotSet.decode),
      );
    },
    deleteScreenshotSet: async (setId: string) => await api.remove(setPath(setId)),

    listScreenshots: async (setId: string, poll?: PollOptions) =>
      await api.get(
        setPath(setId, `/appScreenshots?limit=50&fields%5BappScreenshots%5D=${SCREENSHOT_FIELDS}`),
        decodeList(ASCAppScreenshot.decode),
        poll,
      ),
    screenshot,
    // Gives ids only, in the order of the store's answer, which is the form that
    // `setScreenshotOrder` takes.
    async listScreenshotOrder(setId: string): Promise<string[]> {
      const path = setPath(setId, "/relationships/appScreenshots?limit=50");
      const references = await api.get(path, decodeList(ASCResourceReference.decode));
      return references.map(({ id }) => id);
    },
    /** Replaces the whole order. */
    setScreenshotOrder: async (setId: string, screenshotIds: readonly string[]) => {
      // The position in the array is the order, so the ids must be complete and already sorted as
      // wanted.
      await api.assign(setPath(setId, "/relationships/appScreenshots"), {
        data: screenshotIds.map((id) => ({ type: "appScreenshots", id })),
      });
    },
    deleteScreenshot: async (id: string) => await api.remove(screenshotPath(id)),

    reserveScreenshot: (setId: string, fileName: string, fileSize: number) =>
      api.post(
        "/v1/appScreenshots",
        createBody(
          "appScreenshots",
          { fileName, fileSize },
          { appScreenshotSet: relationship("appScreenshotSets", setId) },
        ),
        decodeScreenshot,
      ),
    async uploadChunk(
      operation: ASCUploadOperation,
      chunk: Uint8Array,
      signal?: AbortSignal,
    ): Promise<void> {
      const { method, url, offset, requestHeaders } = operation;
      // Comes before any other use of the address, as `new URL` further down would throw a plain
      // `TypeError` on a malformed one.
      if (!isWebAddress(url)) throw invalidUrl();
      // Header names are compared in lower case, so `Content-Length` and `content-length` are both
      // dropped. The remaining headers are sent as the operation gives them.
      const headers = requestHeaders.filter(
        ({ name }) => !RESTRICTED_HEADERS.has(name.toLowerCase()),
      );
      // The log target names the host, offset and length only; the path and query of the upload
      // address stay out of it.
      await http.transfer({
        method,
        url,
        headers: Object.fromEntries(headers.map(({ name, value }) => [name, value])),
        body: chunk,
        repeatable: true,
        signal,
        failureMessage: Wording.english(wording("Upload chunk failed")),
        logTarget: `chunk ${new URL(url).hostname} offset=${offset} length=${chunk.length}`,
      });
    },
    // To be called once all chunks are sent, since `uploaded: true` tells the store that the file
    // is complete. The answer is decoded, so a malformed one still fails, but the record isn't
    // returned.
    async commitScreenshot(id: string, md5Checksum: string): Promise<void> {
      await api.patch(
        screenshotPath(id),
        updateBody("appScreenshots", id, { uploaded: true, sourceFileChecksum: md5Checksum }),
        decodeScreenshot,
      );
    },
    /** The picture as the store shows it. */
    async downloadScreenshotData(
      given: ASCAppScreenshot,
      maxDimension?: number,
    ): Promise<Uint8Array> {
      // A record that came without its image asset is fetched once more. If the asset is still
      // missing, no address can be made and the call fails as an invalid one.
      const { attributes } = given.attributes.imageAsset ? given : await screenshot(given.id);
      const { imageAsset, fileName } = attributes;
      const url = imageAsset && ASCImageAsset.resolvedUrl(imageAsset, fileName, maxDimension);
      if (url === undefined) throw invalidUrl();
      return await http.transfer({
        method: "GET",
        url,
        retryPolicy: StoreRetryPolicy.SINGLE_ATTEMPT,
        failureMessage: Wording.english(wording("Screenshot download failed")),
      });
    },
  };
}

function isWebAddress(url: string): boolean {
  // `canParse` has to come first because `new URL` throws on text that isn't an address. A
  // protocol includes its colon, so `ftp:` is turned down here and `https:` passes.
  return URL.canParse(url) && ["http:", "https:"].includes(new URL(url).protocol);
}

/**
 * Returns the error rather than throwing it, so the `throw` stands at the call and TypeScript
 * narrows the address after it.
 */
function invalidUrl(): StoreCallError {
  return new StoreCallError(
    {
      kind: "transport",
      transport: "other",
      message: Wording.english(wording("Invalid request URL.")),
    },
    APP_STORE_CONNECT,
  );
}
