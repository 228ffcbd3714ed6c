/*
 * Checks the pure rules that decide which rows and languages a store upload contains, before
 * anything is sent. One shared plan runs through the first three tests, which stay independent
 * because the functions return copies instead of changing it. The later tests build their own
 * input for guessing a row's platform, finding rows that compete for one place, naming an issue's
 * scope and reading screenshot counts. Messages are compared in English, as plain strings.
 */
import { expect, test } from "vitest";
import { Wording, wording } from "#domain/core/Wording.ts";
import { makeRow, makeShape } from "#test/documents.ts";
import { inEnglish } from "#test/inEnglish.ts";
import { StorePlatform } from "./StorePlatform.ts";
import { StoreRemoteScreenshotStatus } from "./StoreRemoteScreenshotStatus.ts";
import { StoreRowPlan } from "./StoreRowPlan.ts";
import { StoreUploadChecks } from "./StoreUploadChecks.ts";
import type { SlotClaim } from "./StoreUploadChecks.ts";
import { UploadIssue } from "./UploadIssue.ts";

const target = (appLocaleCode: string, isEnabled = true, isToggleable = true) => ({
  appLocaleCode,
  appLocaleLabel: appLocaleCode,
  isEnabled,
  isToggleable,
});
/**
 * The three languages cover the cases that matter: one switched on, one off that can be switched,
 * and one that can't be.
 */
const plan: StoreRowPlan = {
  id: "a",
  rowLabel: "",
  rowSize: { width: 1290.7, height: 2796.2 },
  templateCount: 1,
  isEnabled: true,
  localeTargets: [target("en"), target("de", false), target("xx", false, false)],
};

// 1290.7 would round to 1291, so the expected 1290 proves that the fraction is cut.
test("a row's summary cuts fractions and counts in the singular", () => {
  expect(StoreRowPlan.displayLabel(plan)).toBe("Row");
  expect(inEnglish(StoreRowPlan.sizeAndCountSummary(plan))).toBe("1290×2796 · 1 screenshot");
});

test("the select-all box leaves alone what the store can't receive", () => {
  // "de" alone makes this false; "xx" is off too, but doesn't count because it can't be toggled.
  expect(StoreRowPlan.allToggleableLocalesEnabled(plan)).toBe(false);
  const all = StoreRowPlan.settingAllLocaleTargets(plan, true);
  expect(StoreRowPlan.allToggleableLocalesEnabled(all)).toBe(true);
  expect(all.localeTargets.map(({ isEnabled }) => isEnabled)).toEqual([true, true, false]);
});

test("rows and languages that came after the review aren't uploaded", () => {
  const rebuilt = [
    { ...plan, localeTargets: [target("en"), target("fr")] },
    { ...plan, id: "new" },
  ];
  const reconciled = StoreRowPlan.reconciling([plan], rebuilt);
  expect(reconciled).toEqual([{ ...plan, localeTargets: [target("en"), target("fr", false)] }]);
  // "en" is still on after reconciling, so work remains. Plans that were empty from the start
  // don't count as emptied either.
  expect(StoreRowPlan.reconcileEmptied([plan], reconciled)).toBe(false);
  expect(StoreRowPlan.reconcileEmptied([plan], [])).toBe(true);
  expect(StoreRowPlan.reconcileEmptied([], [])).toBe(false);
});

// "Scenarios" gives "apple" because its last three letters are "ios".
test.each([
  ["two stores' devices leave it to the label", ["iphone", "pixel9"], "Play Store", "android"],
  ["one store's devices outweigh the label", ["macbook", "invisible"], "Android", "apple"],
  ["a label that names both tells nothing", [], "iOS and Android", undefined],
  ["a part of a word counts", [], "Scenarios", "apple"],
] as const)("%s", (_, categories, label, platform) => {
  const shapes = categories.map((deviceCategory) => makeShape({ type: "device", deviceCategory }));
  expect(StorePlatform.inferred(makeRow({ label, shapes }))).toBe(platform);
});

test("a place of the store belongs to the row that claims it first", () => {
  const claim = (rowName: string, key: string, targetLabel = "en"): SlotClaim => ({
    rowId: rowName,
    row: Wording.name(rowName),
    key,
    targetLabel,
    slotLabel: key,
  });
  const issuesOf = (claims: readonly SlotClaim[]) =>
    StoreUploadChecks.collisionIssues(
      claims,
      (row, labels, slot) => warning("%@ uploads %@ to %@", row, labels.join(", "), slot),
      (row, partner) => warning("%@ meets %@", row, partner),
    ).map(({ message }) => Wording.english(message));
  // `issuesOf` mentions this constant before its declaration, which works because it is first
  // called further down.
  const warning = (...said: Parameters<typeof wording>): UploadIssue => ({
    severity: "warning",
    message: wording(...said),
  });

  expect(issuesOf([claim("A", "1", "en"), claim("A", "1", "fr")])).toEqual([
    "A uploads en, fr to 1",
  ]);
  // B meets A in three places, yet the pair is reported once.
  const both = (row: string) => ["1", "2", "3"].map((key) => claim(row, key));
  expect(issuesOf([...both("A"), ...both("B")])).toEqual(["B meets A"]);
  // A owns place 1 and B owns place 2, so each row comes second once. Pairs are kept in order, so
  // B with A and A with B are two issues.
  const crossed = [claim("A", "1"), claim("B", "2"), claim("B", "1"), claim("A", "2")];
  expect(issuesOf(crossed)).toEqual(["B meets A", "A meets B"]);
});

test("an issue tells its destination before its row", () => {
  const issue: UploadIssue = { severity: "error", message: Wording.of("") };
  const scopeOf = (row?: string) => {
    const scope = row === undefined ? undefined : Wording.name(row);
    return UploadIssue.inEnglish(UploadIssue.scoped({ ...issue, scope }, Wording.name("iOS")))
      .scope;
  };
  expect([scopeOf("Hero"), scopeOf()]).toEqual(["iOS · Hero", "iOS"]);
});

// A count of 0 reads differently when another type has screenshots: 0 beside 4 is
// "missingForThisType", 0 alone is "empty". Without counts there is no status at all.
test.each([
  [{ APP_IPHONE_65: 3 }, { kind: "present", count: 3 }],
  [{ APP_IPHONE_65: 0, APP_IPAD_97: 4 }, { kind: "missingForThisType" }],
  [{ APP_IPHONE_65: 0 }, { kind: "empty" }],
  [undefined, undefined],
])("of the screenshots in the store, %j, the row sees %j", (counts, status) => {
  expect(StoreRemoteScreenshotStatus.resolve(counts, "APP_IPHONE_65")).toEqual(status);
});
