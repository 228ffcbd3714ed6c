import { failureWording } from "../core/WordedError.ts";
import { Wording, type WordingValue, wording } from "../core/Wording.ts";
import { StoreCallError } from "../store/StoreCallError.ts";
import type { StoreTransport } from "../store/StoreCallError.ts";
import { StoreRetryPolicy } from "../store/StoreRetryPolicy.ts";
import type { GPImageType } from "./GPImageType.ts";
import { type Refusal, refusalAdvice } from "./refusalAdvice.ts";

/** The step of an upload that failed, and why. */
export interface GPUploadFailureContext {
  readonly operation: GPUploadOperation;
  readonly rowLabel: string;
  readonly imageTypeLabel: string;
  /** "—" for a step of no language. */
  readonly languageLabel: string;
  /** The listing's language; empty for a step of no language. */
  readonly languageCode: string;
  readonly error: unknown;
  /** Whether the commit may have gone through. Otherwise nothing was published. */
  readonly isOutcomeUnknown?: boolean;
}

export type GPUploadOperation =
  | { readonly kind: "openEdit" }
  | { readonly kind: "commitEdit"; readonly sendForReview: boolean }
  | { readonly kind: "clearScreenshots"; readonly imageType: GPImageType }
  /** The first screenshot is 1. */
  | { readonly kind: "uploadScreenshot"; readonly number: number };

export const GPUploadFailureContext = {
  isConnectionFailure: ({ error }: GPUploadFailureContext): boolean =>
    transportOf(error) !== undefined,
  isWorthRetrying,
  summary,
  tellsOutcome,
  detailed,
  technical,
};

/** Every step may be run again. */
function isWorthRetrying({ error }: GPUploadFailureContext): boolean {
  const http = refusalOf(error);
  if (http) return StoreRetryPolicy.allowsRetryOfStatus(http.status, true);
  const transport = transportOf(error);
  return transport !== undefined && StoreRetryPolicy.allowsRetryOfTransport(transport, true);
}

/** One line for a banner. */
function summary(context: GPUploadFailureContext): Wording {
  const { error, operation } = context;
  const step = STEPS[operation.kind];
  const values = valuesOf(context);
  const http = refusalOf(error);
  const transport = transportOf(error);
  // Whoever uploads again without a look at the listing may do it in vain.
  if (context.isOutcomeUnknown) return adviceOn(context);
  const refusedReview = refusedReviewOf(context);
  if (refusedReview) return refusedReview.summary;
  if (http) return wording(step.refused, http.status, ...values);
  if (transport === "offline") return wording(step.offline, ...values);
  // What is wrong with the account says itself what to do, whatever the step.
  if (!transport && isAccountProblem(error)) return failureWording(error);
  return wording(transport ? step.broken : step.failed, ...values);
}

/** Whether the summary says what became of the listing. Otherwise that is untouched. */
function tellsOutcome(context: GPUploadFailureContext): boolean {
  return context.isOutcomeUnknown === true || refusedReviewOf(context) !== undefined;
}

/** What happened, and what to do about it, as paragraphs. */
function detailed(context: GPUploadFailureContext): readonly Wording[] {
  const { rowLabel, imageTypeLabel, languageLabel, error } = context;
  const refusedReview = refusedReviewOf(context);
  const paragraphs = refusedReview
    ? [NOTHING_UPLOADED, ...refusedReview.advice]
    : [
        wording(
          STEPS[context.operation.kind].details,
          ...valuesOf(context),
          rowLabel,
          Wording.of(imageTypeLabel),
          languageLabel,
        ),
        adviceOn(context),
      ];
  return [...paragraphs, wording("Original response: %@", originalResponse(error))];
}

/** The details for a report of the failure. */
function technical(context: GPUploadFailureContext): string {
  const http = refusalOf(context.error);
  return [
    `Operation: ${Wording.english({ text: STEPS[context.operation.kind].name, values: valuesOf(context) })}`,
    `Row: ${context.rowLabel}`,
    `Image type: ${context.imageTypeLabel}`,
    `Language: ${context.languageLabel} (${context.languageCode})`,
    `HTTP status: ${http?.status ?? "none"}`,
    `API message: ${http?.message ?? "none"}`,
    `Original response: ${Wording.english(originalResponse(context.error))}`,
  ].join("\n");
}

/** What is said of each step, with placeholders for its values. */
const STEPS = {
  openEdit: {
    name: "open a Play Console edit",
    refused: "Google Play returned %lld while trying to open a Play Console edit.",
    offline: "No internet connection while trying to open a Play Console edit.",
    broken: "The connection failed while trying to open a Play Console edit.",
    failed: "Upload failed while trying to open a Play Console edit.",
    details: "Could not open a Play Console edit for %@ (%@) in %@.",
  },
  commitEdit: {
    name: "commit the Play Console edit",
    refused: "Google Play returned %lld while trying to commit the Play Console edit.",
    offline: "No internet connection while trying to commit the Play Console edit.",
    broken: "The connection failed while trying to commit the Play Console edit.",
    failed: "Upload failed while trying to commit the Play Console edit.",
    details: "Could not commit the Play Console edit for %@ (%@) in %@.",
  },
  clearScreenshots: {
    name: "clear existing %@ screenshots",
    refused: "Google Play returned %lld while trying to clear existing %@ screenshots.",
    offline: "No internet connection while trying to clear existing %@ screenshots.",
    broken: "The connection failed while trying to clear existing %@ screenshots.",
    failed: "Upload failed while trying to clear existing %@ screenshots.",
    details: "Could not clear existing %@ screenshots for %@ (%@) in %@.",
  },
  uploadScreenshot: {
    name: "upload screenshot %lld",
    refused: "Google Play returned %lld while trying to upload screenshot %lld.",
    offline: "No internet connection while trying to upload screenshot %lld.",
    broken: "The connection failed while trying to upload screenshot %lld.",
    failed: "Upload failed while trying to upload screenshot %lld.",
    details: "Could not upload screenshot %lld for %@ (%@) in %@.",
  },
} satisfies Record<GPUploadOperation["kind"], object>;

function valuesOf({ operation, imageTypeLabel }: GPUploadFailureContext): readonly WordingValue[] {
  if (operation.kind === "clearScreenshots") return [Wording.of(imageTypeLabel)];
  return operation.kind === "uploadScreenshot" ? [operation.number] : [];
}

/** Some apps' changes can't wait for a later review, and others' go to none without their developer. */
const REFUSED_REVIEWS = {
  draft: {
    summary: wording(
      "This app can't save an un-reviewed draft via the API — nothing was uploaded.",
    ),
    advice: [
      wording(
        "Google Play won't hold this app's listing changes as an un-reviewed draft via the API (the Play Console's \"Save draft\" has no API equivalent for a published app). Committing would send the changes to review instead.",
      ),
      wording(
        'To upload: turn on Managed publishing in the Play Console (Publishing overview → Managed publishing) so reviewed changes are held until you publish, then enable "Send changes to review" here and upload again. Without Managed publishing, sending to review can make the changes go live after approval.',
      ),
    ],
  },
  review: {
    summary: wording(
      "Google Play can't send this app's changes to review by itself — nothing was uploaded.",
    ),
    advice: [
      wording(
        'To upload: turn off "Send changes to review" here and upload again. Then send the changes for review yourself from the Play Console.',
      ),
    ],
  },
};

export const NOTHING_UPLOADED = wording(
  "Nothing was uploaded — the edit was discarded, so your listing is untouched.",
);

function adviceOn({ languageCode, error, isOutcomeUnknown }: GPUploadFailureContext): Wording {
  const refusal = refusalOf(error);
  const transport = transportOf(error);
  if (isOutcomeUnknown) {
    return wording(
      refusal
        ? "Google Play had a problem while the edit was being committed, so it is unknown whether Google Play accepted it. Your listing may already have the new screenshots: look in the Play Console before you upload again."
        : "The connection broke while the edit was being committed, so it is unknown whether Google Play accepted it. Your listing may already have the new screenshots: look in the Play Console before you upload again.",
    );
  }
  if (transport === "offline") {
    return wording(
      "Your PC lost its internet connection, so the request never reached Google Play. Nothing was published — the edit was discarded and your listing is unchanged. Reconnect and upload again.",
    );
  }
  if (transport) {
    return wording(
      "The request never completed, so Google Play never saw it. This is a connection problem, not something wrong with the package name, image type or language. Nothing was published — the edit was discarded and your listing is unchanged. Upload again when the connection is steady.",
    );
  }
  return refusal
    ? refusalAdvice(refusal, languageCode)
    : wording("Nothing was published — the edit was discarded and your listing is unchanged.");
}

function originalResponse(error: unknown): Wording {
  if (!(error instanceof StoreCallError)) return failureWording(error);
  return error.transport === undefined
    ? failureWording(error)
    : wording("Network request failed: %@", Wording.of(error.failure.message));
}

/** What was asked for tells which way is closed: both refusals name the same parameter. */
function refusedReviewOf({ operation, error }: GPUploadFailureContext) {
  const refusal = refusalOf(error);
  const isRefused =
    refusal?.status === 400 &&
    /changesNotSentForReview|sent for review automatically/i.test(refusal.message);
  if (!isRefused) return undefined;
  const isReview = operation.kind === "commitEdit" && operation.sendForReview;
  return REFUSED_REVIEWS[isReview ? "review" : "draft"];
}

function refusalOf(error: unknown): Refusal | undefined {
  return error instanceof StoreCallError && error.failure.kind === "http"
    ? error.failure
    : undefined;
}

function isAccountProblem(error: unknown): boolean {
  return error instanceof StoreCallError && error.failure.kind === "auth";
}

function transportOf(error: unknown): StoreTransport | undefined {
  return error instanceof StoreCallError ? error.transport : undefined;
}
