import type { StagedScreenshotFile } from "#domain/store/StagedScreenshotFile.ts";
import { storeDelay } from "#domain/store/storeDelay.ts";
import { StoreRetryPolicy } from "#domain/store/StoreRetryPolicy.ts";
import type { ASCScreenshotDeliveryOutcome } from "../ASCScreenshotDeliveryOutcome.ts";
import type { ASCDisplayType } from "../ASCDisplayType.ts";
import type { ASCScreenshotSetParent } from "../ASCScreenshotSetParent.ts";
import { awaitVerdict, type ExpectedScreenshot, lookAtDeliveries } from "./awaitVerdict.ts";
import { createOrAdoptScreenshotSet } from "./createOrAdoptScreenshotSet.ts";
import type { Patience } from "./createPatience.ts";
import { uploadScreenshot } from "./uploadScreenshot.ts";
import { verifyScreenshotSet } from "./verifyScreenshotSet.ts";
import type { WriterContext, WriterSettings } from "./WriterContext.ts";

/** What one screenshot set needs to be written with care. */
export interface ASCScreenshotSetWriter {
  /** Gives the new screenshot's id. No clean-up deletes the protected ones. */
  upload(
    file: StagedScreenshotFile,
    fileName: string,
    setId: string,
    protectedIds: ReadonlySet<string>,
    signal?: AbortSignal,
  ): Promise<string>;
  /** Gives the set's id, also when it was made by an attempt that seemed to fail. */
  createOrAdoptScreenshotSet(
    parent: ASCScreenshotSetParent,
    displayType: ASCDisplayType,
    signal?: AbortSignal,
  ): Promise<string>;
  /**
   * How far the store is with the screenshots, once it has decided on all or patience ends. Fails when it
   * refuses one, once those that it refuses are deleted.
   */
  awaitVerdict(...set: LookedAtSet): Promise<readonly ASCScreenshotDeliveryOutcome[]>;
  /** The same without a wait for what it hasn't refused. */
  lookAtDeliveries(...set: LookedAtSet): Promise<readonly ASCScreenshotDeliveryOutcome[]>;
  /** Waits until the store shows the set as expected, in this order; nothing when it never does. */
  verify(...set: LookedAtSet): Promise<readonly ASCScreenshotDeliveryOutcome[] | undefined>;
}

type LookedAtSet = [
  setId: string,
  expected: readonly ExpectedScreenshot[],
  patience: Patience,
  signal?: AbortSignal,
];

export function createASCScreenshotSetWriter(settings: WriterSettings): ASCScreenshotSetWriter {
  const context: WriterContext = {
    pollIntervalMs: 1000,
    retryPolicy: StoreRetryPolicy.DEFAULT,
    fullSetRetryPolicy: {
      ...StoreRetryPolicy.DEFAULT,
      maxAttempts: 6,
      baseDelayMs: 2000,
      maxDelayMs: 16_000,
    },
    sleep: storeDelay,
    cleanupFailed: () => {},
    log: () => {},
    ...settings,
  };
  return {
    upload: (file, fileName, setId, protectedIds, signal) =>
      uploadScreenshot(context, { file, fileName, setId, protectedIds }, signal),
    createOrAdoptScreenshotSet: (parent, displayType, signal) =>
      createOrAdoptScreenshotSet(context, parent, displayType, signal),
    awaitVerdict: (...set) => awaitVerdict(context, ...set),
    lookAtDeliveries: (...set) => lookAtDeliveries(context, ...set),
    verify: (...set) => verifyScreenshotSet(context, ...set),
  };
}
