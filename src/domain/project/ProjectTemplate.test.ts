/*
 * Checks how a template's folder name, metadata and stored document become what the picker shows:
 * a name, a category, a device note and titled sections. `ProjectTemplate.make` feeds the later
 * steps, and sections are built from a list that `sorted` has ordered first.
 */
import { expect, test } from "vitest";
import { ProjectTemplate } from "./ProjectTemplate.ts";

test.each([
  ["aqua-motion", "Aqua Motion"],
  ["dark_mode-2", "Dark Mode 2"],
  ["éCRAN-iOS", "Écran Ios"],
])("the folder %s is shown as %s", (folder, name) => {
  expect(ProjectTemplate.displayName(folder)).toBe(name);
});

// An unknown category is merely left out, while a value of the wrong type voids the other key too:
// category 3 also turns the release flag off.
test.each([
  [null, false, undefined],
  [{ includeInReleaseBuild: true, category: "dark" }, true, "dark"],
  [{ includeInReleaseBuild: true, category: "retro" }, true, undefined],
  [{ includeInReleaseBuild: "yes", category: "dark" }, false, undefined],
  [{ includeInReleaseBuild: true, category: 3 }, false, undefined],
])("metadata %j", (metadata, isIncluded, category) => {
  const template = ProjectTemplate.make("x", metadata, {});
  expect([template.isIncludedInReleaseBuild, template.category]).toEqual([isIncluded, category]);
});

// A note of undefined means that iPhone, iPad and Android are all served; an empty one means that
// no family was recognised. The `null` row entry is passed over.
test.each([
  [["iphone", "ipadPro11"], "iPhone · iPad"],
  [["pixel9", "iphone", "ipadPro13"], undefined],
  [["invisible"], ""],
  [["macbook", null], "Mac"],
])("rows that default to %j are noted as %j", (categories, note) => {
  const project = { r: categories.map((ddc) => ({ ddc })) };
  expect(ProjectTemplate.deviceNote(ProjectTemplate.make("x", null, project))).toBe(note);
});

test("templates are listed by release, category and name, in titled sections", () => {
  const make = (id: string, includeInReleaseBuild: boolean, category?: string) =>
    ProjectTemplate.make(id, { includeInReleaseBuild, category: category ?? null }, {});
  const sorted = ProjectTemplate.sorted([
    make("draft", false, "minimal"),
    make("plain", true),
    make("neon-10", true, "dark"),
    make("neon-2", true, "dark"),
    make("air", true, "minimal"),
  ]);
  // Only neighbours are grouped, so "Minimal" appears twice: "Draft" isn't released and sorts
  // after the released templates, even those without a category.
  const sections = ProjectTemplate.sections(sorted).map(({ title, templates }) => [
    title,
    ...templates.map((template) => template.name),
  ]);
  expect(sections).toEqual([
    ["Minimal", "Air"],
    ["Dark", "Neon 2", "Neon 10"],
    ["More", "Plain"],
    ["Minimal", "Draft"],
  ]);
});
