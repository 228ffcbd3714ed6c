/*
 * Checks that what the stores' validators and errors say can be translated as a whole. A made-up
 * language turns the letters of every catalog text into one Cyrillic letter. The tests then
 * provoke many issues and failures, put their wordings through the translator and look for Latin
 * letters that remain. Two or more in a row, outside the names that stay the same everywhere,
 * count as English. The translator is shared by all tests and has to be given its language before
 * the first of them.
 */
import { beforeAll, expect, test } from "vitest";
import { ASCDisplayType } from "#domain/appStoreConnect/ASCDisplayType.ts";
import { ASCScreenshotSetDiff } from "#domain/appStoreConnect/screenshotSync/ASCScreenshotSetDiff.ts";
import { ASCScreenshotSyncError } from "#domain/appStoreConnect/screenshotSync/ASCScreenshotSyncError.ts";
import { AppStoreConnectUploadValidator } from "#domain/appStoreConnect/uploadPlan/AppStoreConnectUploadValidator.ts";
import { ASCDestinationPlan } from "#domain/appStoreConnect/uploadPlan/ASCDestinationPlan.ts";
import { ASCListingConsistency } from "#domain/appStoreConnect/uploadPlan/ASCListingConsistency.ts";
import type { ASCRemoteCounts } from "#domain/appStoreConnect/uploadPlan/ASCRemoteCounts.ts";
import type { ASCRowPlan } from "#domain/appStoreConnect/uploadPlan/ASCRowPlan.ts";
import type { Wording } from "#domain/core/Wording.ts";
import { GooglePlayUploadError } from "#domain/googlePlay/GooglePlayUploadError.ts";
import { GooglePlayUploadValidator } from "#domain/googlePlay/GooglePlayUploadValidator.ts";
import type { GPUploadOperation } from "#domain/googlePlay/GPUploadFailureContext.ts";
import { GPRowPlans } from "#domain/googlePlay/GPRowPlans.ts";
import { GOOGLE_PLAY, StoreCallError } from "#domain/store/StoreCallError.ts";
import type { UploadIssue } from "#domain/store/UploadIssue.ts";
import { createTranslator } from "#shared/createTranslator.ts";
import { makeDestination, makeSizedRow, makeVersion } from "#test/appStoreConnect.ts";
import { makeLocaleState, makeRow } from "#test/documents.ts";
import { uploadTarget } from "#test/stores/screenshotSets.ts";
import { interfaceTexts } from "./interfaceTexts.ts";

/** A language that has every text of the catalogs, in letters that English lacks. */
const translator = createTranslator();
// Placeholders are matched before single letters and kept, or the letters of `%lld` would be
// replaced too and values would have no place to go. "Row %@ has %lld" becomes "жжж %@ жжж %lld".
beforeAll(() => {
  const strings = Object.fromEntries(
    [...interfaceTexts()].map((text) => [
      text,
      text.replaceAll(/%(?:lld|@)|\p{L}/gu, (part) => (part.startsWith("%") ? part : "ж")),
    ]),
  );
  translator.speak({ locale: "ru", strings });
});

/** What is the same in every language. */
const NAMES =
  /\b(?:[a-z]{2}-[A-Z]{2}|en|de|fr|ja|ko|uz|iOS|macOS|iPhone|iPad|Pro|App Store Connect|Google Play|com\.example\.app)\b/g;

/** The English words that a reader of the language would meet. */
const englishIn = (said: Wording): readonly string[] =>
  translator
    .message(said)
    .replaceAll(NAMES, "")
    .match(/\p{Script=Latin}{2,}.*/gu) ?? [];

/**
 * An issue can say something in three places; those it leaves undefined are dropped.
 */
const wordingsOf = (issues: readonly UploadIssue[]): readonly Wording[] =>
  issues.flatMap((issue) =>
    [issue.scope, issue.message, issue.hint].filter((said) => said !== undefined),
  );

const PHONE: readonly [number, number] = [1320, 2868];

/** The issues of a version whose rows are on, with the fields given. */
function versionIssues(
  rows: Parameters<typeof makeDestination>[0],
  fields: Partial<ASCRowPlan> = {},
  version = makeVersion(),
): readonly Wording[] {
  const destination = makeDestination(rows, { version, codes: ["en", "de", "fr", "ja"] });
  // Rows and their languages are all switched on, so that the validator has something to check.
  // `fields` is spread last and wins over what is set here.
  const rowPlans = destination.rowPlans.map((plan) => ({
    ...plan,
    localeTargets: plan.localeTargets.map((target) => ({ ...target, isEnabled: true })),
    isEnabled: true,
    ...fields,
  }));
  return wordingsOf(AppStoreConnectUploadValidator.validate([{ ...destination, rowPlans }], false));
}

function listingIssues(remoteCounts: ASCRemoteCounts, primaryLocale?: string): readonly Wording[] {
  // The languages of the remote counts join the version's own. Counts for de-DE and fr-FR give the
  // locales en-US, de-DE and fr-FR, while the project itself has only `en`.
  const destination = makeDestination([makeSizedRow("1", ...PHONE)], {
    codes: ["en"],
    locales: ["en-US", ...Object.keys(remoteCounts)],
  });
  const [row] = destination.rowPlans;
  return wordingsOf(ASCListingConsistency.issues(row!, destination, remoteCounts, primaryLocale));
}

test("the checks of the App Store leave no word in English", () => {
  const phones = (count: number) => ({ APP_IPHONE_67: count });
  // Each entry aims at other messages: two rows in a version that waits for review, a size of 100
  // by 100, that size with each selectable type in turn, and listings whose languages differ in
  // their number of screenshots. An empty record is a language without any count.
  const said = [
    versionIssues(
      [makeSizedRow("", ...PHONE), makeSizedRow("2", ...PHONE)],
      {},
      makeVersion({ appStoreState: "WAITING_FOR_REVIEW" }),
    ),
    versionIssues([makeSizedRow("1", 100, 100)]),
    ...ASCDisplayType.USER_SELECTABLE.map((selectedAssetType) =>
      versionIssues(
        [makeSizedRow("1", 100, 100, { templateCount: 2 })],
        { selectedAssetType },
        makeVersion({ platform: "MAC_OS" }),
      ),
    ),
    listingIssues({ "de-DE": phones(3), "fr-FR": phones(1) }),
    listingIssues({ "de-DE": phones(3), "fr-FR": phones(1), ja: phones(2) }),
    listingIssues({ "de-DE": phones(3), "fr-FR": {}, ko: {} }, "en-US"),
    listingIssues({ "de-DE": phones(3), "fr-FR": {} }),
  ].flat();
  // Nothing said would also mean nothing in English. The lower bound makes the test fail if the
  // inputs above stop causing issues.
  expect(said.length).toBeGreaterThan(100);
  // A failure shows each leftover word with the rest of its line, which helps to find the text.
  expect(said.flatMap(englishIn)).toEqual([]);
});

test("the checks of Google Play leave no word in English", () => {
  // The labels are empty and the counts differ, so that the rows take different paths through the
  // checks without adding words of their own.
  const rows = [1, 2, 9].map((templateCount) => makeRow({ label: "", templateCount }));
  const plans = GPRowPlans.make(rows, makeLocaleState(["en", "en-US", "uz", "de"])).map((plan) => ({
    ...plan,
    isEnabled: true,
    localeTargets: plan.localeTargets.map((target) => ({ ...target, isEnabled: true })),
  }));
  const said = wordingsOf(GooglePlayUploadValidator.validate("", plans, false));
  // As above, too few wordings would make the next check worthless.
  expect(said.length).toBeGreaterThan(10);
  expect(said.flatMap(englishIn)).toEqual([]);
});

// `commitEdit` comes twice, as its flag may change what is said. With the four failures below, the
// five operations make twenty errors.
test.each<GPUploadOperation>([
  { kind: "openEdit" },
  { kind: "commitEdit", sendForReview: false },
  { kind: "commitEdit", sendForReview: true },
  { kind: "clearScreenshots", imageType: "phoneScreenshots" },
  { kind: "uploadScreenshot", number: 3 },
])("a failure of %o leaves no word in English", (operation) => {
  // `as const` keeps each `kind` a literal type, by which the failures are told apart. Their
  // messages are in English on purpose: one that reached the user untranslated would be found.
  const failures = [
    { kind: "http", status: 503, message: "The request failed" },
    { kind: "transport", transport: "offline", message: "The request failed" },
    { kind: "transport", transport: "ambiguous", message: "The request failed" },
    { kind: "file", message: "The rendered screenshot is no longer available." },
  ] as const;
  const said = failures.flatMap((failure) => {
    // The labels passed here are part of the input. Those for the row and the language contain no
    // letters, so they can't be mistaken for English.
    const { summary, explanation } = GooglePlayUploadError.requestFailed({
      operation,
      rowLabel: "1",
      imageTypeLabel: "Phone",
      languageLabel: "—",
      languageCode: "",
      error: new StoreCallError(failure, GOOGLE_PLAY),
    });
    return [summary, ...explanation];
  });
  expect(said.flatMap(englishIn)).toEqual([]);
});

test("a set that changed is named in the interface's language", () => {
  // The version's title goes into the set, the set's label into the error. The wording at the end
  // is thus made of nested parts, and each of them has to be translated, not just the outer
  // sentence.
  const versionLabel = ASCDestinationPlan.title(makeDestination([]));
  const set = ASCScreenshotSetDiff.make({
    target: uploadTarget({ versionLabel }),
    localization: { id: "", label: "de-DE", localeCode: "de" },
    local: [],
    remote: [],
  });
  const { wording } = ASCScreenshotSyncError.staleRemote(ASCScreenshotSetDiff.label(set));
  expect(englishIn(wording)).toEqual([]);
});
