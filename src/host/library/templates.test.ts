/*
 * Builds template folders on disk, lists them or makes projects from them, and looks at the files
 * that result. Every test gets a fresh temporary folder with the templates in one subfolder and
 * the path of the data in another. Only the templates exist at the start, so the data folder's own
 * presence tells whether a creation has written anything. Between them, the tests settle which
 * folders count as templates, which files, fonts and name a project gets, and which ids and
 * documents are refused.
 */
import { mkdir, readdir, readFile, writeFile } from "node:fs/promises";
import path from "node:path";
import { beforeEach, describe, expect, onTestFinished, test } from "vitest";
import { makeDocument, makeRow, makeShape } from "#test/documents.ts";
import { buildFont } from "#test/fonts/buildFont.ts";
import { listAsOneDrive } from "#test/listAsOneDrive.ts";
import { temporaryFolder } from "#test/temporaryFolder.ts";
import { DocumentEncoder } from "#domain/document/DocumentEncoder.ts";
import { RichText } from "#domain/text/RichText.ts";
import { projectDataPath, projectDirectory } from "./dataFolder.ts";
import { readDocument } from "./documentFile.ts";
import { createProjectFromTemplate, listTemplates } from "./templates.ts";

let root: string;
let templates: string;
beforeEach(async () => {
  const folder = await temporaryFolder();
  root = path.join(folder, "data");
  templates = path.join(folder, "templates");
  // The reserved folder is there in every test but has no fonts at first, so creation also has to
  // cope without any.
  await addTemplate("shared", {});
});

/** Files by their paths inside the template's folder. */
async function addTemplate(
  id: string,
  files: Readonly<Record<string, string | Uint8Array>>,
): Promise<void> {
  await mkdir(path.join(templates, id), { recursive: true });
  for (const [name, content] of Object.entries(files)) {
    const file = path.join(templates, id, name);
    await mkdir(path.dirname(file), { recursive: true });
    await writeFile(file, content);
  }
}

const released = '{"includeInReleaseBuild":true,"category":"dark"}';

test("folders without a readable document are no templates", async () => {
  await addTemplate("night-sky", { "project.json": "{}", "template.json": released });
  await addTemplate("draft", { "project.json": "{}", "template.json": "{" });
  await addTemplate("broken", { "project.json": "{", "template.json": released });
  await addTemplate("empty", {});
  const ids = async (releaseOnly: boolean): Promise<string[]> =>
    (await listTemplates(templates, releaseOnly)).map((template) => template.id);
  onTestFinished(listAsOneDrive());
  // Metadata that is cut short counts as none: "draft" drops out of the release list but stays in
  // the full one. "broken" and "empty" have no document that can be parsed and are in neither.
  expect(await ids(true)).toEqual(["night-sky"]);
  expect(await ids(false)).toEqual(["night-sky", "draft"]);
});

describe("a project from a template", () => {
  const create = (id: unknown, name = "") => createProjectFromTemplate(root, templates, id, name);

  test("takes the template's files and the shared fonts that its texts name", async () => {
    // Lobster is named only inside the encoded rich text and Roboto nowhere, so the copied fonts
    // show that formatted texts are searched and unused fonts stay out.
    const rich = RichText.encode([{ text: "Hi", fontName: "Lobster-Regular" }]);
    const shapes = [
      makeShape({ type: "text", text: "A", fontName: "Inter" }),
      makeShape({ type: "text", text: "Hi", richText: rich }),
    ];
    const document = makeDocument([makeRow({ shapes })]);
    const font = (family: string) =>
      buildFont({ family, styleName: "Regular", postScriptName: `${family}-Regular` });
    await addTemplate("aqua-motion", {
      "project.json": DocumentEncoder.projectJson(document),
      "template.json": released,
      "preview.png": "picture",
      "resources/preview.png": "shown",
      "resources/Inter.ttf": "the template's own",
    });
    await addTemplate("shared", {
      "fonts/Inter.ttf": font("Inter"),
      "fonts/Lobster.ttf": font("Lobster"),
      "fonts/Roboto.ttf": font("Roboto"),
      "fonts/LICENSE": "free",
    });
    // Takes the name "Aqua Motion", so that the next project, whose blank name counts as none,
    // must get a number.
    await create("aqua-motion");
    const { id, name } = await create("aqua-motion", " ");
    expect(name).toBe("Aqua Motion 2");
    const folder = projectDirectory(root, id);
    expect(await readdir(folder)).toEqual(["project.json", "resources"]);
    expect(await readdir(path.join(folder, "resources"))).toEqual([
      "Inter.ttf",
      "Lobster.ttf",
      "preview.png",
    ]);
    // Both folders have an Inter.ttf. The template's is plain text, so the content tells which one
    // was kept.
    const inter = await readFile(path.join(folder, "resources/Inter.ttf"), "utf8");
    expect(inter).toBe("the template's own");
    expect((await readDocument(projectDataPath(root, id))).name).toBe("Aqua Motion 2");
  });

  test.each([["shared"], ["../x"], ["a/b"], [""], [5]])("%j is refused", async (id) => {
    await expect(create(id)).rejects.toThrow("Invalid template");
  });

  test("whose document is refused leaves nothing behind", async () => {
    await addTemplate("bad", { "project.json": '{"r":[{}]}' });
    await expect(create("bad")).rejects.toThrow("ScreenshotRow");
    // The document is read before anything is written, so not even the data folder exists.
    await expect(readdir(root)).rejects.toThrow("ENOENT");
  });
});
