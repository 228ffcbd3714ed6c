/*
 * Checks which pictures an export draws and under which paths each one is written. The tests share
 * two rows and one German override, and a helper reduces each plan to pairs of drawn language and
 * paths. Between them they cover shared drawings, optional folders, colliding and overlong names,
 * the fastlane layout and the export of a single row.
 */
import { expect, test } from "vitest";
import { makeLocaleState, makeRow, makeShape } from "#test/documents.ts";
import { planExport, planRowExport } from "./ExportPlan.ts";
import type { ExportPlanOptions } from "./ExportPlan.ts";

const size = { templateWidth: 1242, templateHeight: 2688 };
const hero = makeRow({
  ...size,
  label: "Hero",
  templateCount: 2,
  shapes: [makeShape({ id: "S" })],
});
/**
 * Differs from the other label only in letter case, so both rows compete for one folder name.
 */
const end = makeRow({ ...size, label: "hero", templateCount: 1 });
/**
 * Overrides shape S in German, so the hero row needs a German drawing of its own while the other
 * row stays neutral.
 */
const german = { de: { S: { offsetX: 1 } } };

function paths(
  rows: readonly (typeof hero)[],
  codes: readonly string[],
  options: Partial<ExportPlanOptions> = {},
): (string | readonly string[])[][] {
  const state = makeLocaleState(codes, german);
  const all = { format: "png", namingScheme: "standard", ...options } as const;
  const plan = planExport(rows, "Demo", state, all);
  // A shared drawing counts once for each path it is written to, not once for each job.
  expect(plan.fileCount).toBe(plan.jobs.flatMap((job) => job.paths).length);
  return plan.jobs.map((job) => [job.localeCode, job.paths]);
}

test("one row in one language lies in the root", () => {
  expect(paths([hero], [])).toEqual([
    ["en", ["01_Hero_en.png"]],
    ["en", ["02_Hero_en.png"]],
  ]);
});

test("a row that a language leaves alone is drawn once for both", () => {
  // One template is left, so the hero row gives two jobs: "en" and "fr" share the first, "de"
  // follows alone.
  const rows = [{ ...hero, templates: hero.templates.slice(1) }, end];
  expect(paths(rows, ["en", "de", "fr"])).toEqual([
    ["en", ["en/Hero — 1242x2688/01_Hero_en.png", "fr/Hero — 1242x2688/01_Hero_fr.png"]],
    ["de", ["de/Hero — 1242x2688/01_Hero_de.png"]],
    ["en", ["en", "de", "fr"].map((code) => `${code}/hero — 1242x2688 (2)/01_hero_${code}.png`)],
  ]);
});

test("one chosen language keeps its folder; a foreign choice exports all", () => {
  // The language folder depends on how many languages the project has, not on how many are
  // exported.
  expect(paths([end], ["en", "de"], { localeFilter: "de" })).toEqual([
    ["de", ["de/01_hero_de.png"]],
  ]);
  expect(paths([end], ["en"], { localeFilter: "de" })).toEqual([["en", ["01_hero_en.png"]]]);
});

test("a language code never leads out of its folder", () => {
  expect(paths([end], ["de/AT", "en"])).toEqual([
    ["de/AT", ["de~2fAT/01_hero_de~2fAT.png", "en/01_hero_en.png"]],
  ]);
});

test("long names are cut between characters, and rows that come out alike stay apart", () => {
  // One pair of characters takes 3 + 25 = 28 bytes, so exactly five fit into the limit of 140. The
  // cut drops the final letters, which makes both folder names equal until " (2)" is added.
  const name = "旅👨‍👩‍👧‍👦".repeat(20);
  const rows = ["A", "B"].map((letter) => ({ ...end, label: name + letter }));
  const customSuffix = "x".repeat(64);
  const options = { format: "jpeg", namingScheme: "standard", customSuffix } as const;
  const plan = planExport(rows, name, makeLocaleState(["en", "zh-Hans-CN"]), options);
  const cut = "旅👨‍👩‍👧‍👦".repeat(5);
  expect(plan.rootFolderName).toBe(cut);
  const folders = [`${cut} — 1242x2688`, `${cut} — 1242x2688 (2)`];
  const paths = plan.jobs.flatMap((job) => job.paths);
  expect([...new Set(paths.map((path) => path.split("/")[1]))]).toEqual(folders);
  const lengths = paths.flatMap((path) => path.split("/")).map((part) => Buffer.byteLength(part));
  // The longest component is a file name of 3 + 140 + 11 + 65 + 5 = 224 bytes.
  expect(Math.max(...lengths)).toBeLessThan(256);
});

test("the fastlane layout counts through all rows and has one folder an App Store language", () => {
  const options = { namingScheme: "fastlane", customSuffix: "v 2", format: "jpeg" } as const;
  // "en" and "en-US" both map to the folder "en-US", so only the first is exported. The hero row
  // takes numbers 1 and 2, and the next row goes on at 3.
  expect(paths([hero, end], ["en", "en-US", "de"], options)).toEqual([
    ["en", ["en-US/01_Hero_v_2.jpeg"]],
    ["en", ["en-US/02_Hero_v_2.jpeg"]],
    ["de", ["de-DE/01_Hero_v_2.jpeg"]],
    ["de", ["de-DE/02_Hero_v_2.jpeg"]],
    ["en", ["en-US/03_hero_v_2.jpeg", "de-DE/03_hero_v_2.jpeg"]],
  ]);
});

test("one row exports side by side into a folder of its own", () => {
  // Jobs keep the row's index in the whole list, here 1, although no other row is planned.
  expect(planRowExport([end, hero], 1, "de")).toEqual({
    format: "png",
    rootFolderName: "Hero — 1242x2688",
    jobs: [0, 1].map((templateIndex) => ({
      rowIndex: 1,
      templateIndex,
      localeCode: "de",
      paths: [`0${templateIndex + 1}_screenshot.png`],
    })),
    fileCount: 2,
  });
});
