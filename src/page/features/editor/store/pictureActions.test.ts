import { setTimeout } from "node:timers/promises";
import { expect, test, vi } from "vitest";
import { ROW, undoSteps } from "#test/editor/openStore.ts";
import { inTurn, openRows, SVG, testActions } from "#test/editor/testActions.ts";

/** The beginning of a PNG file, which tells its size: 256 by 512. */
const picture = new Blob([
  new Uint8Array([0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a, 0, 0, 0, 13, 73, 72, 68, 82]),
  new Uint8Array([0, 0, 1, 0, 0, 0, 2, 0]),
]);
const size = { width: 256, height: 512 };
const damaged = new Blob(["no picture"]);

/** Stands in for the browser's decoder. */
const decode = vi.fn(async (file: Blob) => {
  if (file === damaged) throw new Error("The source image could not be decoded.");
  return { ...size, close: () => undefined };
});
vi.stubGlobal("createImageBitmap", decode);

testActions([
  [
    "Add Image",
    "a",
    (s) => s.addImageShape(ROW, { x: 500, y: 900 }, picture),
    {
      order: ["a", "b", "title", "phone", "new"],
      selected: ["new"],
      shapes: { new: { type: "image", imageFileName: expect.stringMatching(/\.png$/) } },
    },
  ],
  // The whole picture, as large as new artwork.
  [
    "Add Image",
    "phone",
    (s) => s.insertImage(picture),
    {
      order: ["a", "b", "title", "phone", "new"],
      selected: ["new"],
      shapes: { new: { type: "image", x: 400, y: 800, width: 200, height: 400 } },
    },
  ],
  [
    "Assign Screenshot",
    "a",
    (s) => s.setShapeImage(ROW, "phone", picture),
    { shapes: { phone: { screenshotFileName: expect.stringMatching(/^phone-.+\.png$/) } } },
  ],
  [
    "Set Fill Image, Remove Fill Image",
    "a",
    inTurn(
      (s) => s.setShapeFillImage(ROW, "a", picture),
      (s) => s.removeShapeFillImage(ROW, "a"),
    ),
    {},
  ],
  [
    "Set Background SVG, Set Background Image",
    "a",
    inTurn(
      (s) => s.setBackgroundSvg(ROW, undefined, SVG),
      (s) => s.setActiveLocale("de"),
      (s) => s.setBackgroundImage(ROW, undefined, picture),
    ),
    {
      language: "de",
      row: {
        backgroundImageConfig: {
          svgContent: SVG,
          localeImages: { de: { fileName: expect.stringMatching(/\.png$/) } },
        },
      },
    },
  ],
  [
    "Set Background SVG, Remove Background Image",
    "a",
    inTurn(
      (s) => s.setBackgroundSvg(ROW, undefined, SVG),
      (s) => s.removeBackgroundImage(ROW),
    ),
    { row: { backgroundImageConfig: { svgContent: undefined } } },
  ],
  // A language's own picture also fills an empty base, which stays.
  [
    "Set Background SVG, Use Base Background Image",
    "a",
    inTurn(
      (s) => s.setActiveLocale("de"),
      (s) => s.setBackgroundSvg(ROW, "2", SVG),
      (s) => s.removeBackgroundImage(ROW, "2"),
    ),
    {
      language: "de",
      row: {
        templates: [{}, { backgroundImageConfig: { svgContent: SVG, localeImages: {} } }, {}],
      },
    },
  ],
  [
    "Import Screenshots",
    "a",
    (s) => s.importScreenshots(ROW, [picture, picture]),
    {
      screenshots: ["1", "2", "3", "new"],
      order: ["a", "b", "title", "phone", "new"],
      selected: [],
    },
  ],
  [
    "Delete Shapes",
    "phone",
    inTurn(
      (s) => s.deleteSelection(),
      (s) => s.importScreenshots(ROW, [picture, picture], "phone"),
    ),
    { order: ["a", "b", "title"], selected: [] },
  ],
  [
    "Import Localized Screenshots",
    "a",
    (s) =>
      s.importLocalizedScreenshots(
        ROW,
        [{ localeCode: "it", pictures: [{ file: picture, size }] }],
        [{ code: "it", label: "Italian" }],
      ),
    { languages: ["en", "de", "fr", "it"], selected: [] },
  ],
]);

test("a picture that can't be read changes nothing, and the reason is told", async () => {
  const { store } = openRows();
  const { document, setShapeImage } = store.getState();
  await setShapeImage(ROW, "phone", damaged);
  expect(store.getState().document).toBe(document);
  expect(store.getState().editError).toBe(
    "Couldn't use the image: the file isn't a picture that can be read",
  );
  await setShapeImage(ROW, "phone", picture);
  expect(store.getState().editError).toBeUndefined();
});

test("more pixels than can be packed are refused, but for those of a PNG", async () => {
  const { store } = openRows();
  const { document, setShapeImage } = store.getState();
  const huge = { width: 20_000, height: 14_000, close: () => undefined };
  decode.mockResolvedValueOnce(huge).mockResolvedValueOnce(huge);
  await setShapeImage(ROW, "phone", new Blob(["a JPEG"]));
  expect(store.getState().document).toBe(document);
  expect(store.getState().editError).toContain("make it smaller, or save it as a PNG");
  await setShapeImage(ROW, "phone", picture);
  expect(store.getState().document).not.toBe(document);
});

test("of several pictures, those that can't be read are left out", async () => {
  const { store, host } = openRows();
  host.writeResource = vi.fn(async () => {});
  await store.getState().importScreenshots(ROW, [picture, damaged, picture]);
  await store.getState().settled();
  expect(host.writeResource).toHaveBeenCalledTimes(2);
  expect(store.getState().editError).toBe("1 of 3 pictures couldn't be read and were left out.");
});

test("of a language's pictures, one that can't be read holds back all: the others would move up", async () => {
  const { store } = openRows();
  const { document, importLocalizedScreenshots } = store.getState();
  const pictures = [
    { file: damaged, path: "de-DE/1.png", size },
    { file: picture, path: "de-DE/2.png", size },
  ];
  await importLocalizedScreenshots(ROW, [{ localeCode: "de", pictures }], []);
  expect(store.getState().document).toBe(document);
  expect(store.getState().editError).toBe(
    "Couldn't use the image: de-DE/1.png: the file isn't a picture that can be read",
  );
});

test("closing the project waits for a picture that is still being measured, also for one dropped only then", async () => {
  const { store, host, saves } = openRows();
  const { setShapeImage, flush } = store.getState();
  const measured = await decode(picture);
  decode.mockImplementation(() => setTimeout(10, measured));
  void setShapeImage(ROW, "phone", picture);
  host.saveProject = async (text) => {
    if (saves.push(text) === 1) void setShapeImage(ROW, "phone", picture);
  };
  expect(await flush()).toBe(true);
  expect(undoSteps(store)).toEqual(["Assign Screenshot", "Assign Screenshot"]);
  const { screenshotFileName } = store.getState().document.rows[1]!.shapes[3]!;
  expect(saves.at(-1)).toContain(screenshotFileName);
});
