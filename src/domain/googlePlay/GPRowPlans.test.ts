import { expect, test } from "vitest";
import { makeLocaleState, makeRow, makeShape } from "#test/documents.ts";
import { inEnglish } from "#test/inEnglish.ts";
import { UploadIssue } from "../store/UploadIssue.ts";
import { GooglePlayUploadValidator } from "./GooglePlayUploadValidator.ts";
import { GPRowPlans } from "./GPRowPlans.ts";
import type { GPRowPlan } from "./GPRowPlans.ts";
import { GPUploadCounts } from "./GPUploadCounts.ts";

const PHONE = { id: "phone", label: "Hero", templateWidth: 1080, templateHeight: 1920 };
const phone = makeRow(PHONE);
const state = makeLocaleState(["en", "en-US", "de", "uz"]);

/** Turns on every language that can be. */
const allOn = (plan: GPRowPlan): GPRowPlan => ({
  ...plan,
  localeTargets: plan.localeTargets.map((target) => ({
    ...target,
    isEnabled: target.isToggleable,
  })),
});

function problemsOf(plans: readonly GPRowPlan[], isDemoMode = false, packageName = "a.b") {
  return GooglePlayUploadValidator.validate(packageName, plans, isDemoMode)
    .map(UploadIssue.inEnglish)
    .map(({ severity, scope, message }) => [severity, scope, message]);
}

test("one language of each listing goes up, and Apple's rows stay behind", () => {
  const device = makeShape({ type: "device", deviceCategory: "iphone" });
  const rows = [phone, makeRow({ id: "iphone", shapes: [device] })];
  const plans = GPRowPlans.make(rows, state);
  const targets = GPRowPlans.uploadTargets(plans);
  expect(targets).toMatchObject([
    {
      rowId: "phone",
      imageType: "phoneScreenshots",
      languages: [
        { projectCode: "en-US", playCode: "en-US" },
        { projectCode: "de", playCode: "de-DE" },
      ],
    },
  ]);
  expect(inEnglish(GPUploadCounts.text(GPUploadCounts.of(targets)))).toBe(
    "6 screenshots across 2 languages",
  );
  const [first] = GPRowPlans.uploadTargets(plans.map(allOn));
  expect(first?.languages.map(({ projectCode }) => projectCode)).toEqual(["en", "de"]);
});

test("plans made anew keep the user's type and languages, and follow a new size otherwise", () => {
  const [plan] = GPRowPlans.make([phone], state);
  const tablet = { ...phone, templateWidth: 1536, templateHeight: 2048 };
  const typeAfter = (chosen: Partial<GPRowPlan>) =>
    GPRowPlans.make([tablet], state, [{ ...plan!, ...chosen }])[0]?.selectedAssetType;
  expect(typeAfter({})).toBe("tenInchScreenshots");
  expect(typeAfter({ selectedAssetType: "sevenInchScreenshots" })).toBe("sevenInchScreenshots");
  const [again] = GPRowPlans.make([phone], state, [allOn({ ...plan!, isEnabled: false })]);
  expect(again?.isEnabled).toBe(false);
  expect(again?.localeTargets.map(({ isEnabled }) => isEnabled)).toEqual([true, true, true, false]);
});

test("what shares a listing is told once for the languages and once for each pair of rows", () => {
  const [plan] = GPRowPlans.make([phone], state).map(allOn);
  const second = { ...plan!, id: "second", rowLabel: "" };
  const listing = "en and en-US both upload to Play's en-US listing.";
  expect(problemsOf([plan!, second])).toEqual([
    ["warning", undefined, "Google Play has no listing language for uz, so it will be skipped."],
    ["error", "Hero", listing],
    ["error", "Row", listing],
    ["error", "Row", "This row uploads to the same Play listing slot as Hero."],
  ]);
});

test("sizes and counts outside the store's limits block the upload, not the demo", () => {
  const german = makeLocaleState(["de"]);
  const rows = [
    { ...phone, templateWidth: 3000, templateHeight: 1000 },
    makeRow({ ...PHONE, templateCount: 1 }),
    makeRow({ ...PHONE, templateCount: 9 }),
  ];
  const plans = rows.map((row) => GPRowPlans.make([row], german)[0]!);
  const messages = [
    "Row size 3000×1000 is outside Google Play's limits.",
    "Google Play requires at least 2 screenshots per type; this row has 1.",
    "Google Play allows at most 8 screenshots per type; this row has 9.",
  ];
  expect(plans.flatMap((plan) => problemsOf([plan]))).toEqual(
    messages.map((message) => ["error", "Hero", message]),
  );
  expect(problemsOf(plans.slice(0, 1), true, "")).toEqual([["warning", "Hero", messages[0]]]);
  expect(problemsOf([], true)).toEqual([
    ["error", undefined, "This project has no rows to upload."],
  ]);
});

test.each([
  [" com.example.my_app2 ", undefined],
  ["", "Enter the app's package name (application ID)."],
  ["app", '"app" doesn\'t look like a valid package name.'],
  ["com.2app", '"com.2app" doesn\'t look like a valid package name.'],
  ["com..app", '"com..app" doesn\'t look like a valid package name.'],
])("the package name %j", (packageName, message) => {
  const plans = GPRowPlans.make([phone], makeLocaleState(["de"]));
  expect(problemsOf(plans, false, packageName)[0]?.[2]).toBe(message);
});
