/*
 * Runs the validator on made-up destinations and compares its issues, turned into English text,
 * with the expected ones. The tests cover collisions, locked versions, the demo's softer
 * severities, screenshot counts, display types and languages. The expected lists also fix the
 * number and order of the issues, since toMatchObject ignores extra fields of an object but not
 * extra elements of an array.
 */
import { expect, test } from "vitest";
import { UploadIssue } from "#domain/store/UploadIssue.ts";
import { makeDestination, makeSizedRow, makeVersion } from "#test/appStoreConnect.ts";
import { inEnglish } from "#test/inEnglish.ts";
import { AppStoreConnectUploadValidator } from "./AppStoreConnectUploadValidator.ts";
import type { ASCDestinationPlan } from "./ASCDestinationPlan.ts";
import type { ASCRowPlan } from "./ASCRowPlan.ts";

/**
 * Typed as a pair, so that it can be spread into the width and height arguments of makeSizedRow.
 */
const PHONE: readonly [number, number] = [1320, 2868];

/** Turns on every row, and gives it these fields. */
function enabling(
  destination: ASCDestinationPlan,
  fields: Partial<ASCRowPlan> = {},
): ASCDestinationPlan {
  // The given fields are spread last and win, even over isEnabled: one test passes false to turn
  // all rows off. The same fields go to each row, so a localeTargets override suits destinations
  // with one row.
  const rowPlans = destination.rowPlans.map((plan) => ({ ...plan, isEnabled: true, ...fields }));
  return { ...destination, rowPlans };
}

function validated(destination: ASCDestinationPlan, isDemoMode = false) {
  return AppStoreConnectUploadValidator.validate([destination], isDemoMode).map(
    UploadIssue.inEnglish,
  );
}

// The sizes differ, but both rows claim the same slot of the same localization. The scope shows
// the order of its parts: the destination's title is put before the row's label.
test("two rows for one screenshot set give one error, on the later row", () => {
  const rows = [makeSizedRow("Big", ...PHONE), makeSizedRow("Small", 1290, 2796)];
  expect(validated(enabling(makeDestination(rows)))).toEqual([
    {
      severity: "error",
      scope: "iOS · Version 2.1 · Small",
      message: "This row uploads to the same App Store screenshot set as Big.",
      hint: "Disable one of these rows or choose a different display type before uploading.",
      demoDowngradable: true,
    },
  ]);
});

test("several languages of a row can't share a localization", () => {
  const destination = makeDestination([makeSizedRow("Phone", ...PHONE)]);
  const [plan] = destination.rowPlans;
  const [english, german] = plan!.localeTargets;
  // German keeps its own code and label but takes over English's candidates and picks. Both fields
  // move together, because the validator reads the picks through the target's selected candidates.
  const localeTargets = [english!, { ...german!, ...pickOf(english!) }];
  expect(validated(enabling(destination, { localeTargets }))).toMatchObject([
    { message: "en and de both upload to the en-US App Store localization." },
  ]);
});

/**
 * Stands below the test that uses it, which works because vitest runs the test bodies after the
 * module has been evaluated.
 */
const pickOf = ({
  candidates,
  selectedASCLocalizationIds,
}: ASCRowPlan["localeTargets"][number]) => ({
  candidates,
  selectedASCLocalizationIds,
});

test("a version in review is told beside what its rows lack", () => {
  const version = makeVersion({ appStoreState: "WAITING_FOR_REVIEW" });
  const messages = (rows: readonly ReturnType<typeof makeSizedRow>[], isEnabled: boolean) =>
    validated(enabling(makeDestination(rows, { version }), { isEnabled })).map(
      ({ message }) => message,
    );
  // Comes first in all three cases: what the rows lack is added to it and doesn't replace it.
  const locked =
    "Version 2.1 is waiting for review. Screenshots can only be changed when the version is editable.";
  expect(messages([], true)).toEqual([locked, "This project has no rows to upload."]);
  // With the row off, its odd size isn't mentioned, since the row checks are skipped when no row
  // is on.
  expect(messages([makeSizedRow("Odd", 100, 100)], false)).toEqual([
    locked,
    "Enable at least one row to upload.",
  ]);
  // No display type fits 100×100, so turning the row on brings up the request to pick one.
  expect(messages([makeSizedRow("Odd", 100, 100)], true)).toEqual([
    locked,
    "Pick a display type for this row (100×100).",
  ]);
});

test("the demo warns of the store's rules, and insists on a destination", () => {
  // The 12 screenshots are above the limit of 10, which is a rule that the demo may downgrade.
  const crowded = makeDestination([makeSizedRow("Phone", ...PHONE, { templateCount: 12 })]);
  expect(validated(crowded)).toMatchObject([{ severity: "error" }]);
  expect(validated(crowded, true)).toMatchObject([{ severity: "warning" }]);
  // Calls the validator directly, because the helper above wraps exactly one destination. The
  // issue stays an error although the demo flag is set.
  expect(inEnglish(AppStoreConnectUploadValidator.validate([], true))).toEqual([
    { severity: "error", message: "Select at least one editable version." },
  ]);
});

// The counts sit on both sides of each bound: nothing at 0, advice below 3, silence from 3 to 10,
// and an error from 11.
test.each([
  [0, "This row has no screenshots to upload."],
  [
    1,
    "This row uploads 1 screenshot. App Store Connect accepts 1–10, but most apps show at least 3.",
  ],
  [
    2,
    "This row uploads 2 screenshots. App Store Connect accepts 1–10, but most apps show at least 3.",
  ],
  [3, undefined],
  [10, undefined],
  [11, "App Store Connect allows at most 10 screenshots per display type; this row has 11."],
])("a row of %d screenshots", (templateCount, message) => {
  // Collecting the others shows that a count brings at most one issue, so 0 doesn't also bring the
  // advice to show at least 3.
  const [issue, ...others] = validated(
    makeDestination([makeSizedRow("Phone", ...PHONE, { templateCount })]),
  );
  expect(issue?.message).toBe(message);
  expect(others).toEqual([]);
});

// The row has a phone's size but is forced to an iPad type. An iOS version takes the type that the
// size suggests, so a fix is offered; a macOS version doesn't, so there is no fix and a second
// issue about the platform.
test("a wrong type is put right where the platform takes what the size suggests", () => {
  const issuesFor = (platform: string) => {
    const version = makeVersion({ platform });
    const destination = makeDestination([makeSizedRow("Phone", 1290, 2796)], { version });
    return validated(enabling(destination, { selectedAssetType: "APP_IPAD_97" }));
  };
  // The ids come from the test helpers: the row's id is its label.
  const fix = { action: "useDetectedAssetType", destinationId: "version", rowId: "Phone" };
  const size = {
    message: "Row size 1290×2796 isn't accepted by App Store Connect for iPad 9.7\" (1536×2048).",
    hint: "Resize the row to one of: 1536×2048, or pick a matching display type.",
  };
  expect(issuesFor("IOS")).toMatchObject([{ ...size, fix }]);
  expect(issuesFor("MAC_OS")).toMatchObject([
    { ...size, fix: undefined },
    {
      message: "iPad 9.7\" (1536×2048) can't be uploaded to a macOS version.",
      fix: undefined,
    },
  ]);
});

test("a picture for header and search stands alone", () => {
  // Two images are well below the general limit of 10, so the error can come only from the
  // stricter rule for this type.
  const rows = [makeSizedRow("Header", 5244, 2950, { templateCount: 2 })];
  expect(validated(makeDestination(rows))).toMatchObject([
    {
      message:
        "App Store Connect takes one Header & Search Results image per locale; this row has 2.",
    },
  ]);
});

test("languages without a place in the store are named, with what can be picked for them", () => {
  const destination = makeDestination([makeSizedRow("Phone", ...PHONE)], {
    codes: ["en", "de", "fr"],
  });
  // Turns on all three languages with nothing picked, even French, which has no candidates on this
  // version.
  const localeTargets = destination.rowPlans[0]!.localeTargets.map((target) => ({
    ...target,
    isEnabled: true,
    selectedASCLocalizationIds: new Set<string>(),
  }));
  const select = (appLocaleCodes: readonly string[]) => ({
    action: "selectMatchingStoreLocales",
    destinationId: "version",
    rowId: "Phone",
    appLocaleCodes,
  });
  // The first issue is about the row as a whole, the others about its languages. The fix names en
  // and de but not fr, as there is nothing to select for French.
  expect(validated(enabling(destination, { localeTargets }))).toMatchObject([
    { message: "Pick at least one App Store locale to upload to.", fix: select(["en", "de"]) },
    { message: "Choose App Store locales for en and de.", fix: select(["en", "de"]) },
    { message: "No App Store locale matches fr on this version.", fix: undefined },
  ]);
});
