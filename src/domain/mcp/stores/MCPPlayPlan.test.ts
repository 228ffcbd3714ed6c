/*
 * Checks planning and its snapshot together, reading only the payload that agents get. All cases
 * share one document of two rows and three languages, and vary the arguments, the account and the
 * saved package name. They cover the suggestions without choices, the effect of choices, the
 * package name with its issues, and the refusals.
 */
import { expect, test } from "vitest";
import { makeDocument, makeLocaleState, makeRow } from "#test/documents.ts";
import { MCPArguments } from "../MCPArguments.ts";
import { MCPPlayPlan } from "./MCPPlayPlan.ts";

const [phones, apple] = [
  "0B9E7A54-1B2C-4D3E-8F90-A1B2C3D4E5F6",
  "1B9E7A54-1B2C-4D3E-8F90-A1B2C3D4E5F6",
];
/**
 * Both rows have the same size, so the label "iPhone" is what sets the second apart. The languages
 * en and en-US are both there because they compete for Play's en-US.
 */
const data = makeDocument(
  [
    makeRow({ id: phones, label: "Phones", templateWidth: 1080, templateHeight: 1920 }),
    makeRow({ id: apple, label: "iPhone", templateWidth: 1080, templateHeight: 1920 }),
  ],
  makeLocaleState(["en", "en-US", "de"]),
);
const account = { hasServiceAccount: true, isDemoMode: false };
const demo = { hasServiceAccount: false, isDemoMode: true };

const plan = (args: object, status = account, saved?: string) =>
  MCPPlayPlan.snapshot(
    MCPPlayPlan.make(new MCPArguments(args as Record<string, unknown>), data, saved, status),
  );

test("without choices an upload is what the wizard would suggest", () => {
  // The included row has 3 screenshots in 2 languages, which makes the total 6. The row left out
  // still appears, but adds nothing.
  expect(plan({}, account, "com.example.trips")).toEqual({
    package_name: "com.example.trips",
    rows: [
      {
        row_id: phones,
        label: "Phones",
        size: "1080×1920",
        image_type: "phoneScreenshots",
        screenshots: 3,
        languages: ["en-US", "de-DE"],
        included: true,
      },
      expect.objectContaining({ row_id: apple, included: false, languages: [] }),
    ],
    issues: [],
    screenshots: 6,
  });
});

// The first case moves the upload to the row that was off by default and gives it the chosen type.
// The second names both rows without a type, so each keeps the suggested one.
test.each([
  [{ row_ids: [apple], image_type: "tenInchScreenshots" }, [undefined, "tenInchScreenshots"]],
  [{ row_ids: [phones, apple], locale_codes: ["de"] }, ["phoneScreenshots", "phoneScreenshots"]],
])("an agent chooses %o", (args, types) => {
  const { rows } = plan(args) as { rows: { image_type: string; included: boolean }[] };
  expect(rows.map((row) => (row.included ? row.image_type : undefined))).toEqual(types);
});

test.each([
  [{ package_name: "" }, account, "com.example.trips", undefined, "Enter the app's package name"],
  [{ package_name: " " }, demo, undefined, "com.example.demo", undefined],
  [{ locale_codes: ["en", "en-US"] }, account, "com.a.b", "com.a.b", "upload to Play's en-US"],
])("%o names the package and its issues", (args, status, saved, packageName, issue) => {
  const { package_name: named, issues } = plan(args, status, saved);
  expect(named).toBe(packageName);
  const messages = (issues as { message: string }[]).map(({ message }) => message).join(" ");
  expect(messages).toContain(issue ?? "");
  // Works in both directions: a case without an expected issue must yield no messages at all, and
  // a case with one must yield some.
  expect(messages === "").toBe(issue === undefined);
});

// Replacing the first "0" with "2" makes an id that is well formed but belongs to no row, so it is
// the lookup that refuses it.
test.each([
  [{ locale_codes: ["fr"] }, account, "Locale fr not found"],
  [{ row_ids: [phones.replace("0", "2")] }, account, "not found"],
  [{}, { ...account, hasServiceAccount: false }, "Google Play is not configured"],
])("%o with %o is refused", (args, status, message) => {
  expect(() => plan(args, status)).toThrow(message);
});
