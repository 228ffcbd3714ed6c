import { unlessAborted } from "#domain/core/unlessAborted.ts";
import { type Wording, wording } from "#domain/core/Wording.ts";
import type { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import { GooglePlayUploadError } from "#domain/googlePlay/GooglePlayUploadError.ts";
import type { GPUploadTarget } from "#domain/googlePlay/GPRowPlans.ts";
import { StoreCallError } from "#domain/store/StoreCallError.ts";
import type { StoreRetryPolicy } from "#domain/store/StoreRetryPolicy.ts";
import type { UploadProgress } from "#domain/store/UploadProgress.ts";
import { FILES_AT_ONCE } from "#render/screenshotFiles/fileWorkers.ts";
import type { GooglePlayPublisher } from "./googlePlayPublisher.ts";
import type { GPRender, GPRenderedScreenshot } from "./googlePlayRenderer.ts";
import {
  attempt,
  numberLabel,
  replaceScreenshots,
  type GPEdit,
  type GPListing,
} from "./replaceScreenshots.ts";

export interface GPUploadRequest {
  readonly packageName: string;
  readonly targets: readonly GPUploadTarget[];
  /** Otherwise the changes wait in the store as a draft. */
  readonly sendForReview: boolean;
  /** The document's rows, not resolved for a language. */
  readonly rows: readonly ScreenshotRow[];
  readonly publisher: GooglePlayPublisher;
  readonly render: GPRender;
  readonly onProgress: (progress: UploadProgress) => void;
  readonly signal?: AbortSignal | undefined;
  readonly retryPolicy?: StoreRetryPolicy;
}

/** Enough to make up for a language that takes long to draw. */
const LISTINGS_AHEAD = 3;

/**
 * Replaces the screenshots of an app's store listing in one edit: the listing changes as a whole, or
 * stays as it is. While a language is being sent, the next ones are drawn. True when the changes went
 * to review.
 */
export async function uploadToGooglePlay(request: GPUploadRequest): Promise<boolean> {
  const { packageName, targets, sendForReview, publisher, signal } = request;
  const listings = listingsOf(request);
  const [first] = listings;
  if (targets.length === 0) throw GooglePlayUploadError.noRowsSelected();
  if (!first) throw GooglePlayUploadError.rowsRemoved();

  const totalSteps = listings.reduce((sum, { target }) => sum + target.templateCount, 0);
  const report = (completedSteps: number, currentLabel: Wording) =>
    request.onProgress({ totalSteps, completedSteps, currentLabel });
  signal?.throwIfAborted();
  report(0, wording("Starting…"));
  const editId = await attempt({ kind: "openEdit" }, first, () =>
    publisher.insertEdit(packageName),
  );

  /** Ends the drawing ahead together with the upload. */
  const ended = new AbortController();
  const stop = signal ? AbortSignal.any([signal, ended.signal]) : ended.signal;
  const edit: GPEdit = { ...request, editId, report };
  try {
    let done = 0;
    const drawings: Promise<GPRenderedScreenshot>[][] = [];
    for (const [index, listing] of listings.entries()) {
      for (const next of listings.slice(drawings.length, index + 1 + LISTINGS_AHEAD)) {
        drawings.push(draw(next, request.render, stop, drawings.flat()));
      }
      const screenshots = await whenDrawn(drawings[index]!, listing, done, edit);
      // Without a cache they are whole pictures.
      drawings[index] = [];
      done = await replaceScreenshots(listing, screenshots, done, edit);
    }
    signal?.throwIfAborted();
    report(done, wording(sendForReview ? "Submitting for review…" : "Saving draft…"));
    const isInReview = await attempt({ kind: "commitEdit" }, first, () =>
      publisher.commitEdit(packageName, editId, sendForReview),
    );
    report(done, wording("Done"));
    return isInReview;
  } catch (error) {
    ended.abort();
    await discard(edit);
    throw error;
  }
}

/** A row that has left the document leaves the upload. */
function listingsOf({ targets, rows }: GPUploadRequest): GPListing[] {
  return targets.flatMap((target) => {
    const row = rows.find(({ id }) => id === target.rowId);
    return row ? target.languages.map((language) => ({ target, row, language })) : [];
  });
}

/**
 * Draws the screenshots of a language, each behind a promise of its own: a few at a time, together
 * with those of the languages before it. Once one fails, soon no more are tried.
 */
function draw(
  { target, row, language }: GPListing,
  render: GPRender,
  stop: AbortSignal,
  before: readonly Promise<unknown>[],
): Promise<GPRenderedScreenshot>[] {
  const queue = [...before];
  const count = Math.min(target.templateCount, row.templates.length);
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
  { signal, report }: GPEdit,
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

/** A failed deletion only leaves an edit that expires; the failure before it is the one to tell. */
async function discard({ publisher, packageName, editId }: GPEdit): Promise<void> {
  try {
    await publisher.deleteEdit(packageName, editId);
  } catch (error) {
    if (isEditAlreadyDiscarded(error)) return;
    console.error("The Play edit could not be discarded", error);
  }
}

/** The store answers 400 for an edit that another one has overtaken, and 404 for one that expired. */
function isEditAlreadyDiscarded(error: unknown): boolean {
  return error instanceof StoreCallError && (error.httpStatus === 400 || error.httpStatus === 404);
}
