import { expect, test } from "vitest";
import { Wording } from "../core/Wording.ts";
import { GOOGLE_PLAY, StoreCallError } from "../store/StoreCallError.ts";
import type { StoreTransport } from "../store/StoreCallError.ts";
import { GooglePlayUploadError } from "./GooglePlayUploadError.ts";
import { GPUploadFailureContext } from "./GPUploadFailureContext.ts";
import type { GPUploadOperation } from "./GPUploadFailureContext.ts";

const COMMIT: GPUploadOperation = { kind: "commitEdit", sendForReview: false };
const UPLOAD: GPUploadOperation = { kind: "uploadScreenshot", number: 3 };

function context(
  error: unknown,
  operation = UPLOAD,
  isOutcomeUnknown = false,
): GPUploadFailureContext {
  return {
    operation,
    rowLabel: "Hero",
    imageTypeLabel: "Phone",
    languageLabel: "German",
    languageCode: "de-DE",
    error,
    isOutcomeUnknown,
  };
}

const http = (status: number, message = "No.") =>
  new StoreCallError({ kind: "http", status, message }, GOOGLE_PLAY);
const lost = (transport: StoreTransport) =>
  new StoreCallError({ kind: "transport", transport, message: "socket hang up" }, GOOGLE_PLAY);

test("a refused screenshot is explained, with the store's own words", () => {
  const error = GooglePlayUploadError.requestFailed(context(http(403, "Forbidden")));
  expect(Wording.english(error.summary)).toBe(
    "Google Play returned 403 while trying to upload screenshot 3.",
  );
  expect(error.message.split("\n\n")).toEqual([
    "Could not upload screenshot 3 for Hero (Phone) in German.",
    expect.stringContaining("invite the service account under Users and permissions"),
    "Original response: Google Play returned 403: Forbidden",
  ]);
  expect(error.technical.split("\n")).toEqual([
    "Operation: upload screenshot 3",
    "Row: Hero",
    "Image type: Phone",
    "Language: German (de-DE)",
    "HTTP status: 403",
    "API message: Forbidden",
    "Original response: Google Play returned 403: Forbidden",
  ]);
});

test("an app that can't keep drafts is told how to upload all the same", () => {
  const refusal = http(400, "Please set changesNotSentForReview to false.");
  const { summary, message } = GooglePlayUploadError.requestFailed(context(refusal, COMMIT));
  expect(Wording.english(summary)).toBe(
    "This app can't save an un-reviewed draft via the API — nothing was uploaded.",
  );
  expect(message.split("\n\n")).toHaveLength(4);
  expect(message).toContain('then enable "Send changes to review" here');
});

test.each([
  [
    new StoreCallError({ kind: "auth", transport: "offline", message: "" }, GOOGLE_PLAY),
    { kind: "openEdit" },
    "No internet connection while trying to",
    "Your PC lost its internet connection",
  ],
  [lost("offline"), COMMIT, "No internet connection while trying to", "Nothing was published"],
  [lost("undelivered"), COMMIT, "The connection failed while trying to", "Nothing was published"],
  [lost("ambiguous"), UPLOAD, "The connection failed while trying to", "Nothing was published"],
  [lost("ambiguous"), COMMIT, "The connection failed while trying to", "Nothing was published"],
  [http(503), UPLOAD, "Google Play returned 503", "can't take the upload just now"],
  [http(429), UPLOAD, "Google Play returned 429", "can't take the upload just now"],
  [
    http(400, "This Edit has been deleted."),
    UPLOAD,
    "Google Play returned 400",
    "nothing else changes this app with the same service account",
  ],
  [
    http(409, "A change was made to the application outside of this Edit."),
    COMMIT,
    "Google Play returned 409",
    "Google Play ended the edit early",
  ],
  [
    http(403, "Google Play Android Developer API has not been used in project 5 before."),
    { kind: "openEdit" },
    "Google Play returned 403",
    "The Google Play Android Developer API is switched off",
  ],
  [
    http(403, "This app has no title set for de-DE."),
    COMMIT,
    "Google Play returned 403",
    "has no title. Add it in the Play Console",
  ],
  [http(403, "Too many images."), UPLOAD, "Google Play returned 403", "Check the package name"],
  [http(404), UPLOAD, "Google Play returned 404", "that de-DE is an active store-listing language"],
  [
    new StoreCallError({ kind: "auth", message: "Import the key." }, GOOGLE_PLAY),
    { kind: "openEdit" },
    "Import the key.",
    "Nothing was published",
  ],
  [new Error("odd"), UPLOAD, "Upload failed while trying to", "Nothing was published"],
] satisfies [Error, GPUploadOperation, string, string][])(
  "%s during %o",
  (error, operation, summary, advice) => {
    const failed = context(error, operation);
    expect(Wording.english(GPUploadFailureContext.summary(failed))).toContain(summary);
    expect(GooglePlayUploadError.requestFailed(failed).message).toContain(advice);
  },
);

test.each([
  [lost("ambiguous"), "The connection broke while the edit was being committed"],
  [http(503), "Google Play had a problem while the edit was being committed"],
])("%s after which nobody knows of the commit", (error, advice) => {
  const { message } = GooglePlayUploadError.requestFailed(context(error, COMMIT, true));
  expect(message).toContain(`${advice}, so it is unknown whether`);
});

test.each([
  [http(429), true],
  [http(503), true],
  [http(400), false],
  [lost("ambiguous"), true],
  [lost("other"), false],
  [new StoreCallError({ kind: "auth", message: "" }, GOOGLE_PLAY), false],
])("%s is worth another try: %s", (error, isWorthIt) => {
  expect(GPUploadFailureContext.isWorthRetrying(context(error))).toBe(isWorthIt);
});

test("missing pictures are counted and named", () => {
  const missing = (...names: string[]) =>
    GooglePlayUploadError.unreadableImages("Hero", "German", names);
  expect(missing("a.png").message).toBe(
    "Could not read 1 image used by Hero in German. Re-import the missing screenshot before uploading, or the upload would publish it as a blank area.",
  );
  expect(missing("a.png", "b.png")).toMatchObject({
    message:
      "Could not read 2 images used by Hero in German. Re-import the missing screenshots before uploading, or the upload would publish them as blank areas.",
    technical: "Failure: unreadable images\nRow: Hero\nLanguage: German\nFiles: a.png, b.png",
  });
});
