import { unlessAborted } from "#domain/core/unlessAborted.ts";
import { Wording, wording } from "#domain/core/Wording.ts";
import type { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import { GooglePlayUploadError } from "#domain/googlePlay/GooglePlayUploadError.ts";
import type { GPEdit, GPImageSet } from "#domain/googlePlay/GPEdit.ts";
import { GPImageType } from "#domain/googlePlay/GPImageType.ts";
import type { GPUploadLanguage, GPUploadTarget } from "#domain/googlePlay/GPRowPlans.ts";
import {
  GPUploadFailureContext,
  type GPUploadOperation,
} from "#domain/googlePlay/GPUploadFailureContext.ts";
import { Retryable, StoreRetryPolicy } from "#domain/store/StoreRetryPolicy.ts";
import { fromGooglePlay } from "./fromGooglePlay.ts";
import type { GPRenderedScreenshot } from "./googlePlayRenderer.ts";

/** One row in one language: what is cleared, sent and, where the connection fails, sent again. */
export interface GPListing {
  readonly target: GPUploadTarget;
  readonly row: ScreenshotRow;
  readonly language: GPUploadLanguage;
  /** What they replace. */
  readonly images: GPImageSet;
  /** How many there are. */
  readonly count: number;
}

/** An upload that has its edit. */
export interface GPUpload {
  readonly edit: GPEdit;
  readonly sendForReview: boolean;
  readonly signal?: AbortSignal | undefined;
  /** Tells how many screenshots are in the store, and what happens now. */
  readonly report: (done: number, label: Wording) => void;
}

/** It waits out a connection that dropped, so it waits longer than for a single request. */
export const LANGUAGE_RETRY_POLICY: StoreRetryPolicy = {
  ...StoreRetryPolicy.DEFAULT,
  baseDelayMs: 2000,
  maxDelayMs: 20_000,
};

/**
 * Replaces the language's screenshots, and begins again where the connection fails. The number of
 * steps that are done then.
 */
export async function replaceScreenshots(
  listing: GPListing,
  screenshots: readonly GPRenderedScreenshot[],
  done: number,
  upload: GPUpload,
): Promise<number> {
  const { edit, signal, report } = upload;
  const { target, images } = listing;
  const { imageType } = target;
  const name = listingName(listing);

  async function replaceAll(): Promise<void> {
    report(done, wording("Clearing existing screenshots · %@", name));
    await attempt({ kind: "clearScreenshots", imageType }, listing, () =>
      unlessAborted(fromGooglePlay(host.googlePlay.deleteAllImages(edit, images)), signal),
    );
    for (const [position, { templateIndex, fileName, image }] of screenshots.entries()) {
      signal?.throwIfAborted();
      const label = numberLabel(listing, templateIndex);
      report(done + position, wording("Uploading %@", label));
      await attempt({ kind: "uploadScreenshot", number: templateIndex + 1 }, listing, () =>
        unlessAborted(
          fromGooglePlay(host.googlePlay.uploadImage(edit, images, fileName, image)),
          signal,
        ),
      );
      report(done + position + 1, Wording.name(label));
    }
  }

  const retry = async () => {
    try {
      await replaceAll().catch(async (error: unknown) => {
        if (isWorthRetrying(error) || !(await isCrowded(error, listing, upload))) throw error;
        await replaceAll();
      });
    } catch (error) {
      if (!isWorthRetrying(error)) throw error;
      report(done, wording("Connection problem — retrying %@", name));
      throw new Retryable(error);
    }
  };
  await StoreRetryPolicy.attempting(LANGUAGE_RETRY_POLICY, retry, signal && { signal });
  return done + screenshots.length;
}

/** A call to the store; its failure tells the step that it ended. */
export async function attempt<T>(
  operation: GPUploadOperation,
  listing: GPListing,
  call: () => Promise<T>,
): Promise<T> {
  try {
    return await call();
  } catch (error) {
    throw stepFailure(operation, listing, error);
  }
}

export function stepFailure(
  operation: GPUploadOperation,
  { target, language }: GPListing,
  error: unknown,
  isOutcomeUnknown = false,
): GooglePlayUploadError {
  return GooglePlayUploadError.requestFailed({
    operation,
    rowLabel: target.rowLabel,
    imageTypeLabel: GPImageType.label(target.imageType),
    languageLabel: language.label,
    languageCode: language.playCode,
    error,
    isOutcomeUnknown,
  });
}

function isWorthRetrying(error: unknown): boolean {
  return (
    error instanceof GooglePlayUploadError &&
    error.context !== undefined &&
    GPUploadFailureContext.isWorthRetrying(error.context)
  );
}

/**
 * Whether a screenshot was refused with more in the store than were sent before it: one whose upload
 * broke may arrive late, and take the place of the last.
 */
async function isCrowded(
  error: unknown,
  { images }: GPListing,
  { edit, signal }: GPUpload,
): Promise<boolean> {
  const operation = error instanceof GooglePlayUploadError ? error.context?.operation : undefined;
  if (operation?.kind !== "uploadScreenshot") return false;
  const counting = fromGooglePlay(host.googlePlay.countImages(edit, images));
  // The first failure is the one to tell.
  const count = await unlessAborted(counting, signal).catch(() => 0);
  return count >= operation.number;
}

/** "Hero · German · Phone" */
export function listingName({ target, language }: GPListing): Wording {
  const type = Wording.of(GPImageType.label(target.imageType));
  return Wording.path(target.rowLabel, language.label, type);
}

/** "Hero · German · 2/5" */
export function numberLabel({ target, language }: GPListing, index: number): string {
  return `${target.rowLabel} · ${language.label} · ${index + 1}/${target.templateCount}`;
}
