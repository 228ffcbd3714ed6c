import { unlessAborted } from "#domain/core/unlessAborted.ts";
import { type Wording, wording } from "#domain/core/Wording.ts";
import type { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import type { GPEdit } from "#domain/googlePlay/GPEdit.ts";
import { GooglePlayUploadError } from "#domain/googlePlay/GooglePlayUploadError.ts";
import type { GPUploadTarget } from "#domain/googlePlay/GPRowPlans.ts";
import { StoreCallError } from "#domain/store/StoreCallError.ts";
import { Retryable, StoreRetryPolicy } from "#domain/store/StoreRetryPolicy.ts";
import type { UploadProgress } from "#domain/store/UploadProgress.ts";
import { FILES_AT_ONCE } from "#render/screenshotFiles/fileWorkers.ts";
import { miscounted, requireListings, requireScreenshots } from "./checkListings.ts";
import { fromGooglePlay } from "./fromGooglePlay.ts";
import type { GPRender, GPRenderedScreenshot } from "./googlePlayRenderer.ts";
import {
  attempt,
  LANGUAGE_RETRY_POLICY,
  numberLabel,
  replaceScreenshots,
  stepFailure,
  type GPListing,
  type GPUpload,
} from "./replaceScreenshots.ts";

export interface GPUploadRequest {
  readonly packageName: string;
  readonly targets: readonly GPUploadTarget[];
  /** Otherwise the changes wait in the store as a draft. */
  readonly sendForReview: boolean;
  /** The document's rows, not resolved for a language. */
  readonly rows: readonly ScreenshotRow[];
  /** The mode in which it was planned. */
  readonly demo: boolean;
  readonly render: GPRender;
  readonly onProgress: (progress: UploadProgress) => void;
  readonly signal?: AbortSignal | undefined;
}

/** A silent store isn't waited for. */
const DISCARD_PATIENCE_MS = 3000;
/** Enough to make up for a language that takes long to draw. */
const LISTINGS_AHEAD = 3;

/**
 * Replaces the screenshots of an app's store listing in one edit: the listing changes as a whole, or
 * stays as it is. While a language is being sent, the next ones are drawn. True when the changes went
 * to review.
 */
export async function uploadToGooglePlay(request: GPUploadRequest): Promise<boolean> {
  const { targets, sendForReview, signal } = request;
  const [first, ...others] = listingsOf(request);
  if (targets.length === 0) throw GooglePlayUploadError.noRowsSelected();
  if (!first) throw GooglePlayUploadError.rowsRemoved();
  const listings = [first, ...others] as const;

  const totalSteps = stepCount(listings);
  const report = (completedSteps: number, currentLabel: Wording) =>
    request.onProgress({ totalSteps, completedSteps, currentLabel });
  if (signal?.aborted) throw GooglePlayUploadError.cancelled(false);
  report(0, wording("Starting…"));
  const upload: GPUpload = { ...request, edit: await openEdit(first, request), report };
  let unsent: readonly GPListing[] = listings;
  const send = async () => {
    await sendAll(unsent, totalSteps - stepCount(unsent), request.render, upload);
    report(totalSteps, wording(sendForReview ? "Submitting for review…" : "Saving draft…"));
    const crowded = await requireScreenshots(listings, upload);
    unsent = crowded.map(({ listing }) => listing);
    if (crowded[0]) throw new Retryable(miscounted(crowded[0]));
  };
  try {
    await requireListings(listings, upload);
    await StoreRetryPolicy.attempting(LANGUAGE_RETRY_POLICY, send, signal && { signal });
    signal?.throwIfAborted();
  } catch (error) {
    // Nothing was published, whatever becomes of the edit.
    const end = await discard(upload.edit, AbortSignal.timeout(DISCARD_PATIENCE_MS));
    if (signal?.aborted) throw GooglePlayUploadError.cancelled(end !== "unknown");
    throw error;
  }
  const isInReview = await commit(first, upload);
  report(totalSteps, wording("Done"));
  return isInReview;
}

/** Waits for its turn where another edit of the app is open. */
async function openEdit(
  first: GPListing,
  { packageName, demo, signal }: GPUploadRequest,
): Promise<GPEdit> {
  const opening = fromGooglePlay(host.googlePlay.insertEdit(packageName, demo));
  try {
    return await attempt({ kind: "openEdit" }, first, () => unlessAborted(opening, signal));
  } catch (error) {
    if (!signal?.aborted) throw error;
    // It may still open, and would keep others waiting.
    opening.then((edit) => host.googlePlay.deleteEdit(edit)).catch(() => {});
    throw GooglePlayUploadError.cancelled(false);
  }
}

/** Draws and sends one language after another. */
async function sendAll(
  listings: readonly GPListing[],
  doneBefore: number,
  render: GPRender,
  upload: GPUpload,
): Promise<void> {
  /** Ends the drawing ahead together with the upload. */
  const ended = new AbortController();
  const stop = upload.signal ? AbortSignal.any([upload.signal, ended.signal]) : ended.signal;
  try {
    let done = doneBefore;
    const drawings: Promise<GPRenderedScreenshot>[][] = [];
    for (const [index, listing] of listings.entries()) {
      for (const next of listings.slice(drawings.length, index + 1 + LISTINGS_AHEAD)) {
        drawings.push(draw(next, render, stop, drawings.flat()));
      }
      const screenshots = await whenDrawn(drawings[index]!, listing, done, upload);
      // Without a cache they are whole pictures.
      drawings[index] = [];
      done = await replaceScreenshots(listing, screenshots, done, upload);
    }
  } finally {
    ended.abort();
  }
}

/**
 * The listing changes now, or stays as it is. Where the answer got lost, only an edit that could still
 * be deleted tells which of the two: one that is gone was committed, or another program's ended it.
 */
async function commit(first: GPListing, { edit, sendForReview }: GPUpload): Promise<boolean> {
  try {
    return await fromGooglePlay(host.googlePlay.commitEdit(edit, sendForReview));
  } catch (error) {
    const end = await discard(edit);
    const isOutcomeUnknown = StoreRetryPolicy.mayHaveActed(error) && end !== "discarded";
    throw stepFailure({ kind: "commitEdit", sendForReview }, first, error, isOutcomeUnknown);
  }
}

/** A row that has left the document leaves the upload. */
function listingsOf({ targets, rows }: GPUploadRequest): GPListing[] {
  return targets.flatMap((target) => {
    const row = rows.find(({ id }) => id === target.rowId);
    if (!row) return [];
    const count = Math.min(target.templateCount, row.templates.length);
    return target.languages.map((language) => {
      const images = { language: language.playCode, imageType: target.imageType };
      return { target, row, language, images, count };
    });
  });
}

function stepCount(listings: readonly GPListing[]): number {
  return listings.reduce((sum, { target }) => sum + target.templateCount, 0);
}

/**
 * Draws the screenshots of a language, each behind a promise of its own: a few at a time, together
 * with those of the languages before it. Once one fails, soon no more are tried.
 */
function draw(
  { target, row, language, count }: GPListing,
  render: GPRender,
  stop: AbortSignal,
  before: readonly Promise<unknown>[],
): Promise<GPRenderedScreenshot>[] {
  const queue = [...before];
  return Array.from({ length: count }, (_, index) => {
    const isFree = queue.at(-FILES_AT_ONCE) ?? Promise.resolve();
    const drawing = isFree.then(async () => {
      stop.throwIfAborted();
      const { screenshot, missing } = await render(row, language, index);
      if (missing.length === 0) return screenshot;
      throw GooglePlayUploadError.unreadableImages(target.rowLabel, language.label, missing);
    });
    // A failure counts where the drawing is awaited, not as one that nobody handles.
    drawing.catch(() => {});
    queue.push(drawing);
    return drawing;
  });
}

async function whenDrawn(
  drawings: readonly Promise<GPRenderedScreenshot>[],
  listing: GPListing,
  done: number,
  { signal, report }: GPUpload,
): Promise<readonly GPRenderedScreenshot[]> {
  signal?.throwIfAborted();
  const screenshots: GPRenderedScreenshot[] = [];
  for (const [index, drawing] of drawings.entries()) {
    signal?.throwIfAborted();
    report(done, wording("Rendering %@", numberLabel(listing, index)));
    screenshots.push(await unlessAborted(drawing, signal));
  }
  return screenshots;
}

/** How the edit ended: "gone" is one that had ended before. */
async function discard(
  edit: GPEdit,
  patience?: AbortSignal,
): Promise<"discarded" | "gone" | "unknown"> {
  try {
    await unlessAborted(fromGooglePlay(host.googlePlay.deleteEdit(edit)), patience);
    return "discarded";
  } catch (error) {
    if (isGone(error)) return "gone";
    // It expires by itself; the failure before is the one to tell.
    console.error("The Play edit could not be discarded", error);
    return "unknown";
  }
}

/** The store answers 400 for an edit that was committed or overtaken, and 404 for one that expired. */
function isGone(error: unknown): boolean {
  return error instanceof StoreCallError && (error.httpStatus === 400 || error.httpStatus === 404);
}
