/*
 * Reads a parent's screenshot set for one display type and turns the store's records into values
 * that can be compared with local screenshots. The set is looked up in the parent's listing, its
 * screenshots are put in order, incomplete records are read once more, and previews are downloaded
 * if a session is given for them. A failed second read or preview spoils only that screenshot's
 * details, whereas a failed listing fails the whole read. Reads through the same reader share
 * nothing but the listings.
 */
import { failureText } from "#domain/core/failureText.ts";
import { type Wording, wording } from "#domain/core/Wording.ts";
import type { StagedScreenshotFile } from "#domain/store/StagedScreenshotFile.ts";
import { storeMap } from "#domain/store/storeMap.ts";
import type { ASCAppScreenshot } from "../records/ASCAppScreenshot.ts";
import type { ASCAppScreenshotSet } from "../records/ASCAppScreenshotSet.ts";
import { ASCAssetDeliveryState } from "../records/ASCAssetDeliveryState.ts";
import { ASCDisplayType } from "../ASCDisplayType.ts";
import type { ASCScreenshotSetParent } from "../ASCScreenshotSetParent.ts";
import type { ASCRemoteScreenshot } from "./ASCRemoteScreenshot.ts";
import type { SyncContext } from "./SyncContext.ts";

/** A screenshot set as the store has it now. */
export interface RemoteSet {
  /** Absent while there is no such set. */
  readonly id?: string;
  readonly screenshots: readonly ASCRemoteScreenshot[];
  readonly warnings: readonly Wording[];
}

type ReadRemoteSet = (
  parent: ASCScreenshotSetParent,
  displayType: ASCDisplayType,
  /** Where to keep small pictures of the screenshots, when they are wanted. */
  previewSessionId?: string,
) => Promise<RemoteSet>;

/** One reader lists the sets of each parent once, and so serves one look at the store. */
export function createRemoteSetReader({ api, files }: SyncContext): ReadRemoteSet {
  const listings = new Map<string, Promise<readonly ASCAppScreenshotSet[]>>();

  function setsOf(parent: ASCScreenshotSetParent): Promise<readonly ASCAppScreenshotSet[]> {
    const key = `${parent.kind}:${parent.id}`;
    // The promise is kept, not its result, so reads that overlap share one request. A rejected
    // listing is kept as well: trying again takes a new reader.
    const listing = listings.get(key) ?? api.listScreenshotSets(parent);
    listings.set(key, listing);
    return listing;
  }

  /** The listed screenshots in the set's order, then those that the order doesn't name. */
  async function screenshotsOf(setId: string): Promise<readonly ASCAppScreenshot[]> {
    const [listed, order] = await Promise.all([
      api.listScreenshots(setId),
      api.listScreenshotOrder(setId),
    ]);
    // Ids in the order that the listing lacks drop out. With a, b, c listed and the order c, x, a,
    // the result is c, a, b.
    const ordered = order.flatMap((id) => listed.find((screenshot) => screenshot.id === id) ?? []);
    return [...ordered, ...listed.filter(({ id }) => !order.includes(id))];
  }

  /** A listing may leave out what the store made of a screenshot meanwhile. */
  async function inFull(listed: ASCAppScreenshot): Promise<[ASCAppScreenshot, error?: string]> {
    const { imageAsset, sourceFileChecksum } = listed.attributes;
    if (imageAsset && sourceFileChecksum) return [listed];
    try {
      return [await api.screenshot(listed.id)];
    } catch (error) {
      // The listed record still serves, so one failed read doesn't cost the whole set. If it has
      // no checksum, it counts as missing below.
      return [listed, failureText(error)];
    }
  }

  async function preview(
    sessionId: string,
    screenshot: ASCAppScreenshot,
  ): Promise<[StagedScreenshotFile?, error?: string]> {
    try {
      return [await files.download(sessionId, screenshot)];
    } catch (error) {
      return [undefined, failureText(error)];
    }
  }

  return async (parent, displayType, previewSessionId) => {
    const value = ASCDisplayType.appStoreConnectValue(displayType);
    const set = (await setsOf(parent)).find(
      ({ attributes }) => attributes.screenshotDisplayType === value,
    );
    if (!set) return { screenshots: [], warnings: [] };

    let missing = 0;
    // Each index is fixed before the mapping starts, so it is the place in the set's order,
    // whichever screenshot is read first.
    const listed = [...(await screenshotsOf(set.id)).entries()];
    const screenshots = await storeMap(listed, async ([index, each]) => {
      const [screenshot, readError] = await inFull(each);
      const [previewFile, previewError] = previewSessionId
        ? await preview(previewSessionId, screenshot)
        : [undefined, readError];
      // Counted after the second read, so only checksums that are still absent lead to the
      // warning.
      if (!screenshot.attributes.sourceFileChecksum) missing += 1;
      return { ...remoteScreenshot(screenshot, index), previewFile, previewError };
    });
    return { id: set.id, screenshots, warnings: missing > 0 ? [missingChecksums(missing)] : [] };
  };
}

function remoteScreenshot(
  { id, attributes }: ASCAppScreenshot,
  index: number,
): ASCRemoteScreenshot {
  const { fileName, imageAsset, assetDeliveryState = {} } = attributes;
  // A failed delivery gives up its checksum, so it can't pass for a picture that is already there.
  // The substitute contains the id and thus differs for each screenshot: id 7 gives
  // "unavailable:7". Lower case keeps the comparison independent of how the store writes the
  // digits.
  const checksum = ASCAssetDeliveryState.isFailed(assetDeliveryState)
    ? undefined
    : attributes.sourceFileChecksum?.toLowerCase();
  return {
    id,
    index,
    fileName: fileName ?? `Screenshot ${index + 1}`,
    checksum: checksum || `unavailable:${id}`,
    width: imageAsset?.width,
    height: imageAsset?.height,
    deliveryState: assetDeliveryState.state,
  };
}

function missingChecksums(count: number): Wording {
  return count === 1
    ? wording(
        "1 current screenshot has no App Store checksum, so it will be replaced instead of preserved.",
      )
    : wording(
        "%lld current screenshots have no App Store checksum, so they will be replaced instead of preserved.",
        count,
      );
}
