/*
 * Checks the warnings shown before an upload: languages that end up with unequal screenshots,
 * Apple Watch sizes that clash, and missing iPhone Duo screenshots. Most listing tests go through
 * `issuesOf`, which builds a destination from the store's counts and uploads one row to the first
 * language alone. Messages are compared in English, so the tests fix the wording as well as the
 * choice of languages.
 */
import { expect, test } from "vitest";
import { Wording } from "#domain/core/Wording.ts";
import { UploadIssue } from "#domain/store/UploadIssue.ts";
import { makeDestination, makeSizedRow, makeVersion } from "#test/appStoreConnect.ts";
import type { ASCDestinationPlan } from "./ASCDestinationPlan.ts";
import { ASCDuoReadiness } from "./ASCDuoReadiness.ts";
import { ASCListingConsistency } from "./ASCListingConsistency.ts";
import type { ASCRemoteCounts } from "./ASCRemoteCounts.ts";
import { ASCWatchSizeConsistency } from "./ASCWatchSizeConsistency.ts";

const phones = (count: number) => ({ APP_IPHONE_67: count });
/**
 * Its five templates are the count that each language it goes to will have after the upload.
 */
const PHONE = makeSizedRow("Phone", 1320, 2868, { templateCount: 5 });

/** English goes up, the other languages of the store are as the counts say. */
function issuesOf(remoteCounts: ASCRemoteCounts, codes = ["en"], primaryLocale?: string) {
  // The store's languages are en-US and every key of the counts, so a language is added to a case
  // by giving it counts.
  const destination = makeDestination([PHONE], {
    codes,
    locales: ["en-US", ...Object.keys(remoteCounts)],
  });
  const [row] = destination.rowPlans;
  // The other languages of the project stay off, which leaves them free to be offered by a fix.
  const localeTargets = row!.localeTargets.map((target, index) =>
    index === 0 ? target : { ...target, isEnabled: false },
  );
  return ASCListingConsistency.issues(
    { ...row!, localeTargets },
    destination,
    remoteCounts,
    primaryLocale,
  ).map(UploadIssue.inEnglish);
}

test("a language that will differ from all others is named", () => {
  // After the upload en-US and de-DE have 5 and fr-FR has 3, so 5 is the reference. As fr is in
  // the project but off, the fix can name it.
  const [issue, ...others] = issuesOf({ "de-DE": phones(5), "fr-FR": phones(3) }, ["en", "fr"]);
  expect(issue).toEqual({
    severity: "warning",
    message: 'fr-FR has 3 iPhone 6.9" screenshots where every other locale has 5.',
    hint: "Fix uploads this row to fr too.",
    fix: {
      action: "selectMatchingStoreLocales",
      destinationId: "version",
      rowId: "Phone",
      appLocaleCodes: ["fr"],
    },
  });
  expect(others).toEqual([]);
});

test("several that differ are counted, and languages the project lacks named", () => {
  // Neither language has the 6.9" set, but th has another iPhone set and ko has only an iPad one.
  // So only ko is said to fall back to the primary language.
  const others = { ko: { APP_IPAD_97: 4 }, th: { APP_IPHONE_65: 4 } };
  const counts = { "de-DE": phones(5), "fr-FR": phones(1), ja: phones(3), ...others };
  expect(issuesOf(counts, ["en", "fr"], "en-US")).toMatchObject([
    {
      message: 'Most locales have 5 iPhone 6.9" screenshots, but fr-FR has 1 and ja has 3.',
      hint: "Fix uploads this row to fr too. Not in this project: ja. Add those languages to upload this row to them.",
    },
    { message: 'ko has no iPhone 6.9" set, so it falls back to English (United States).' },
    { message: 'th has no iPhone 6.9" set.' },
  ]);
});

test("the row's own languages need no second upload of it", () => {
  // The counts become 5, 3 and 3, so the uploaded en-US is the odd one out. This row already goes
  // there, and a fix would change nothing.
  const [issue] = issuesOf({ "de-DE": phones(3), "fr-FR": phones(3) }, ["en", "de"]);
  expect(issue).toMatchObject({
    message: 'en-US has 5 iPhone 6.9" screenshots where every other locale has 3.',
    hint: undefined,
  });
  expect(issue?.fix).toBeUndefined();
});

test("without the primary language's set nothing can fall back to it", () => {
  const counts = { "de-DE": {}, ja: { APP_IPHONE_65: 2 }, "fr-FR": { APP_IPAD_97: 2 } };
  // The primary language is matched without regard to case. As it lacks the set itself, fr-FR
  // isn't said to fall back to it and shares a message with ja.
  expect(issuesOf(counts, ["en"], "DE-de").map(({ message }) => message)).toEqual([
    'de-DE, the primary language, has no iPhone 6.9" set, so locales without one have nothing to fall back to.',
    'fr-FR and ja have no iPhone 6.9" set.',
  ]);
});

test("what another row brings counts, and isn't offered again", () => {
  const rows = [PHONE, makeSizedRow("German", 1290, 2796)];
  const destination = makeDestination(rows);
  // Both rows are turned on, the first for the first language only and the second for the second.
  // Otherwise one row could supply both languages and there would be no difference to find.
  const [row, other] = destination.rowPlans.map((plan, index) => ({
    ...plan,
    isEnabled: true,
    localeTargets: plan.localeTargets.map((target, place) => ({
      ...target,
      isEnabled: place === index,
    })),
  }));
  const plans: ASCDestinationPlan = { ...destination, rowPlans: [row!, other!] };
  // The store's counts are empty, so 5 and 3 both come from the plans. German is served by the
  // other row, hence neither hint nor fix.
  const [issue] = ASCListingConsistency.issues(row!, plans, {}).map(UploadIssue.inEnglish);
  expect(issue).toEqual({
    severity: "warning",
    message: 'de-DE has 3 iPhone 6.9" screenshots where every other locale has 5.',
  });
});

test("a language whose screenshots aren't known says nothing", () => {
  expect(
    ASCListingConsistency.issues(
      makeDestination([PHONE]).rowPlans[0]!,
      makeDestination([PHONE]),
      {},
    ),
  ).toEqual([]);
});

// The commonest count wins, as 3 does among 5, 3 and 3. A tie goes to the preferred count if it is
// one of them; with 4 and 3 and a preferred 5 the answer is 4.
test.each([
  [[5, 3, 3], 5, 3],
  [[5, 3], 5, 5],
  [[4, 3], 5, 4],
  [[], 5, undefined],
])("of %j with %d preferred, %s is the count to compare with", (counts, preferred, reference) => {
  expect(ASCListingConsistency.referenceCount(counts, preferred)).toBe(reference);
});

test("Apple Watch rows agree on one size in pixels, and on one watch with the store", () => {
  const ultras = [makeSizedRow("A", 422, 514), makeSizedRow("B", 410, 502)];
  const plans = makeDestination(ultras).rowPlans.map((plan) => ({ ...plan, isEnabled: true }));
  const mixed = ASCWatchSizeConsistency.mixedPlanIssue(plans)!;
  // The sizes are named smallest first, although the rows come in the opposite order.
  expect(Wording.english(mixed.message)).toContain("(410×502 and 422×514)");
  expect(ASCWatchSizeConsistency.mixedPlanIssue(plans.slice(1))).toBeUndefined();

  const destination = makeDestination([makeSizedRow("Watch", 396, 484)]);
  const conflict = (counts: ASCRemoteCounts) => {
    const issue = ASCWatchSizeConsistency.remoteConflictIssue(destination, counts);
    return issue && Wording.english(issue.message);
  };
  // Only watch sets are compared, so the iPhone count plays no part. In the next case the Ultra
  // set is ignored because its count is zero.
  expect(conflict({ "de-DE": { APP_WATCH_ULTRA: 3, APP_IPHONE_67: 2 } })).toContain(
    "(Apple Watch Ultra and Apple Watch Series 7–9)",
  );
  expect(conflict({ "de-DE": { APP_WATCH_SERIES_7: 3, APP_WATCH_ULTRA: 0 } })).toBeUndefined();
  expect(conflict({})).toBeUndefined();
});

test("an iOS version is told of missing iPhone Duo screenshots once the store's are known", () => {
  const warns = (counts: ASCRemoteCounts, rows = [PHONE], platform = "IOS") =>
    ASCDuoReadiness.issue(makeDestination(rows, { version: makeVersion({ platform }) }), counts) !==
    undefined;
  // No entry means that the store's screenshots aren't known yet, whereas an empty entry for en-US
  // further down means known to have none.
  expect(warns({})).toBe(false);
  expect(warns({ "en-US": phones(3) })).toBe(true);
  expect(warns({ "en-US": {}, "de-DE": { APP_IPHONE_DUO: 1 } })).toBe(false);
  expect(warns({ "en-US": {} }, [PHONE, makeSizedRow("Duo", 1398, 2034)])).toBe(false);
  expect(warns({ "en-US": {} }, [makeSizedRow("iPad", 2064, 2752)])).toBe(false);
  expect(warns({ "en-US": {} }, [PHONE], "MAC_OS")).toBe(false);
});
