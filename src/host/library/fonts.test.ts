/*
 * Runs the font functions on real files in a fresh temporary root and checks the names they return
 * against what the folders hold afterwards. `fill` writes generated fonts either to `fonts`, where
 * a user would pick them, or straight into `resources`, as if another program had put them there;
 * deletion treats the two differently. The tests of order read the ranking back through
 * `listProjectResources`. Where pruning is expected to judge by use alone, `inAnHour` runs between
 * writing and pruning, so that no file is spared for being new.
 */
import { mkdir, readdir, readFile, writeFile } from "node:fs/promises";
import path from "node:path";
import { beforeEach, describe, expect, test } from "vitest";
import { buildCollection, buildFont } from "#test/fonts/buildFont.ts";
import { inAnHour } from "#test/inAnHour.ts";
import { temporaryFolder } from "#test/temporaryFolder.ts";
import { copyFolder } from "../files/copyFolder.ts";
import { projectDataPath, projectDirectory, projectResourcesDirectory } from "./dataFolder.ts";
import {
  copyProjectFonts,
  discardProjectFonts,
  importFontFiles,
  pruneProjectFonts,
} from "./fonts.ts";
import { listProjectResources } from "./resources.ts";

const ID = "0F4D4C4E-0000-4000-8000-00000000000A";

let root: string;
let fonts: string;
let resources: string;
let templates: string;
// Making `resources` recursively also makes the project's own folder, where `writeFontOrder` puts
// "fonts.json".
beforeEach(async () => {
  root = await temporaryFolder();
  fonts = path.join(root, "fonts");
  templates = path.join(root, "templates");
  resources = projectResourcesDirectory(root, ID);
  for (const folder of [fonts, resources, path.join(templates, "shared/fonts")]) {
    await mkdir(folder, { recursive: true });
  }
});

/**
 * Equal arguments have to give equal bytes: `copyFont` compares contents, and tests build the same
 * font again to match a file written earlier.
 */
const font = (family: string, styleName = "Regular"): Uint8Array =>
  buildFont({ family, styleName });

async function fill(folder: string, files: Readonly<Record<string, Uint8Array>>): Promise<void> {
  const written = Object.entries(files).map(([name, bytes]) =>
    writeFile(path.join(folder, name), bytes),
  );
  await Promise.all(written);
}

describe("importing", () => {
  const importFonts = (...names: readonly string[]): Promise<string[]> =>
    importFontFiles(
      root,
      ID,
      names.map((name) => path.join(fonts, name)),
    );

  test("one weight brings the other files of its family", async () => {
    // One matching face is enough, so "Both.ttc" comes along for its second one. "Roboto.ttf" is
    // of another family, "Inter.txt" has the wrong extension, and ".Inter.ttf" is hidden, which
    // `isPlainFileName` refuses.
    await fill(fonts, {
      "Inter-Regular.ttf": font("Inter"),
      "Inter-Bold.OTF": font("Inter", "Bold"),
      "Both.ttc": buildCollection({ family: "Other" }, { family: "Inter", styleName: "Black" }),
      "Roboto.ttf": font("Roboto"),
      "Inter.txt": font("Inter"),
      ".Inter.ttf": font("Inter"),
    });
    // Only the picked name is returned. The picked file is also found among its own siblings and
    // copied with them first; the second copy meets equal bytes and returns the same name instead
    // of making "Inter-Regular 2.ttf".
    expect(await importFonts("Inter-Regular.ttf")).toEqual(["Inter-Regular.ttf"]);
    expect(await readdir(resources)).toEqual(["Both.ttc", "Inter-Bold.OTF", "Inter-Regular.ttf"]);
  });

  test("what is no font isn't taken", async () => {
    // Each of the three fails in its own way: "bad.ttf" has no faces, "notes.txt" is a font by
    // content but not by name, and "gone.ttf" can't be read. All end up without a family and are
    // skipped, so one bad pick doesn't reject the rest.
    await fill(fonts, { "A.ttf": font("A"), "notes.txt": font("A"), "bad.ttf": Buffer.from("x") });
    expect(await importFonts("bad.ttf", "A.ttf", "notes.txt", "gone.ttf")).toEqual(["A.ttf"]);
    expect(await readdir(resources)).toEqual(["A.ttf"]);
  });

  test("files of one name with different fonts stay apart, and each comes in once", async () => {
    await fill(resources, { "Regular.ttf": font("Inter") });
    await fill(fonts, { "Regular.ttf": font("Lora") });
    // "Regular.ttf" is taken by other bytes, so the count goes to 2. The second import passes the
    // same name, then finds its own bytes at "Regular 2.ttf" and stops there.
    expect(await importFonts("Regular.ttf")).toEqual(["Regular 2.ttf"]);
    expect(await importFonts("Regular.ttf")).toEqual(["Regular 2.ttf"]);
    await fill(fonts, { "Regular.ttf": font("Inter") });
    expect(await importFonts("Regular.ttf")).toEqual(["Regular.ttf"]);
    expect(await readdir(resources)).toEqual(["Regular 2.ttf", "Regular.ttf"]);
    expect(await readFile(path.join(resources, "Regular.ttf"))).toEqual(Buffer.from(font("Inter")));
  });

  test("of files with the same face the one picked last counts, and none that came along", async () => {
    await fill(resources, { "Inter-Bold.ttf": font("Inter", "Bold") });
    await fill(fonts, { "Inter.ttf": font("Inter") });
    await importFonts("Inter.ttf");
    // The family and style names stay the same while `bold` changes the bytes, so these files
    // compete for the same faces but need names of their own.
    const newer = (style: string) => buildFont({ family: "Inter", styleName: style, bold: true });
    await fill(fonts, { "Inter.ttf": newer("Regular"), "Inter-Bold.ttf": newer("Bold") });
    const inOrder = () => listProjectResources(root, ID);

    await importFonts("Inter.ttf");
    const cameAlong = "Inter-Bold 2.ttf";
    // Traced: the first import leaves Inter-Bold, Inter. Now both newer files come in unasked and
    // go to the front; then the picked "Inter 2.ttf" moves to the end, where it wins. The newer
    // bold one stays first and so loses to the bold one already there.
    expect(await inOrder()).toEqual([cameAlong, "Inter-Bold.ttf", "Inter.ttf", "Inter 2.ttf"]);
    await fill(fonts, { "Inter.ttf": font("Inter") });
    await importFonts("Inter.ttf");
    // Both files are already present, so nothing is copied. Picking still moves "Inter.ttf" to the
    // end: the choice counts, not the time of the copy.
    expect(await inOrder()).toEqual([cameAlong, "Inter-Bold.ttf", "Inter 2.ttf", "Inter.ttf"]);

    const source = "0F4D4C4E-0000-4000-8000-00000000000B";
    const pasted = projectResourcesDirectory(root, source);
    await mkdir(pasted, { recursive: true });
    await fill(pasted, { "Pasted.ttf": font("Inter", "Black") });
    // Fonts that come with pasted texts are unasked too, so they rank below all that the project
    // had.
    await copyProjectFonts(root, ID, source, ["Inter"]);
    expect((await inOrder())[0]).toBe("Pasted.ttf");

    // The order lies in the project's folder and not in "resources", so a plain copy of the folder
    // must carry it along.
    await copyFolder(projectDirectory(root, ID), projectDirectory(root, source));
    expect(await listProjectResources(root, source)).toEqual(await inOrder());
  });

  test("of useless fonts only the copies made here go, and none that comes back", async () => {
    await fill(fonts, { "Useless.ttf": font("Useless") });
    // Written directly, so `noteOwnFile` never ran for "Synced.ttf": being new and not made here,
    // it stays. "photo.png" is dropped earlier, by `isFontFile`.
    await fill(resources, { "Synced.ttf": font("Synced"), "photo.png": Buffer.from("x") });
    await importFonts("Useless.ttf");
    await discardProjectFonts(root, ID, ["Useless.ttf", "Synced.ttf", "photo.png"]);
    expect((await readdir(resources)).toSorted()).toEqual(["Synced.ttf", "photo.png"]);
    // The same path as the copy just deleted, but written by another hand: having once been made
    // here must not count for the new file.
    await fill(resources, { "Useless.ttf": font("Useless") });
    await discardProjectFonts(root, ID, ["Useless.ttf"]);
    expect(await readdir(resources)).toContain("Useless.ttf");
  });
});

test("texts bring their fonts into another project", async () => {
  await fill(resources, { "Inter.ttf": font("Inter"), "Roboto.ttf": font("Roboto") });
  const other = "0F4D4C4E-0000-4000-8000-00000000000B";
  // The other project has no "resources" yet; `copyFonts` has to make it.
  await mkdir(projectDirectory(root, other));
  // A face's name stands for its whole family, and "Lora", which no file has, is passed over
  // without an error.
  expect(await copyProjectFonts(root, other, ID, ["Inter-Regular", "Lora"])).toEqual(["Inter.ttf"]);
  expect(await readdir(projectResourcesDirectory(root, other))).toEqual(["Inter.ttf"]);
});

describe("pruning", () => {
  // Each file has one reason to stay or go: named by the document, retained, unused, equal to a
  // template's font, unused but never a candidate, or without readable faces.
  beforeEach(async () => {
    await fill(resources, {
      "Named.ttf": font("Inter"),
      "Retained.ttf": font("Space Mono"),
      "Unused.ttf": font("Lato"),
      "Shared.ttf": font("Poppins"),
      "Imported.ttf": font("Fresh"),
      "Broken.ttf": Buffer.from("x"),
    });
    await fill(path.join(templates, "shared/fonts"), { "Shared.ttf": font("Poppins") });
    // The document names the bold face while the file holds the regular one: use is decided by
    // family.
    await writeFile(projectDataPath(root, ID), '{"r":[{"s":[{"fn":"Inter-Bold"}]}]}');
    // To have a rank is not to be used.
    await writeFile(path.join(projectDirectory(root, ID), "fonts.json"), '["Lato-Regular.ttf"]');
  });
  // The retained name is in lower case although the font says "Space Mono", so the comparison must
  // ignore case.
  const prune = (candidates: unknown, reclaimShared: boolean): Promise<string[]> =>
    pruneProjectFonts(root, templates, ID, candidates, ["space mono"], reclaimShared);

  test("removes candidates of families that nothing names", async () => {
    // "Broken.ttf" stays although it is a candidate: without a family nothing can tell that it is
    // unused. "gone.ttf" isn't in the folder and so isn't reported as deleted.
    const candidates = ["Named.ttf", "Retained.ttf", "Unused.ttf", "Broken.ttf", "gone.ttf"];
    inAnHour();
    expect(await prune(candidates, false)).toEqual(["Unused.ttf"]);
    expect(await prune([], true)).toEqual(["Shared.ttf"]);
    expect(await readdir(resources)).toEqual([
      "Broken.ttf",
      "Imported.ttf",
      "Named.ttf",
      "Retained.ttf",
    ]);
  });

  test("keeps a font that only has the name of one from the templates", async () => {
    // Same file name and family as the template's, but other bytes, so `copiesAmong` doesn't make
    // it eligible.
    await fill(resources, { "Shared.ttf": font("Poppins", "Black") });
    inAnHour();
    expect(await prune([], true)).toEqual([]);
  });

  test("keeps the fonts of a version that was kept for the user", async () => {
    const other = path.join(projectDirectory(root, ID), "project.other version 2026.json");
    // "project.json" doesn't name Lato; only this second version does, and that has to be enough.
    await writeFile(other, '{"r":[{"s":[{"fn":"Lato"}]}]}');
    inAnHour();
    expect(await prune(["Unused.ttf"], false)).toEqual([]);
  });

  // The outer brackets are the argument list of each case. The check comes before any work in
  // `serially`, so a refused list deletes nothing.
  test.each([[["a/b.ttf"]], [["x".repeat(4097)]], [null]])("refuses %j", async (candidates) => {
    await expect(prune(candidates, false)).rejects.toThrow("Invalid font resource names");
  });
});
