import { describe, expect, it } from "vitest";
import { makeDocument, makeLocaleState, makeRow, makeShape } from "#test/documents.ts";
import { CanvasShapeModelDevice } from "../deviceFrames/CanvasShapeModelDevice.ts";
import { CodableColor } from "../document/fills/CodableColor.ts";
import type { LocaleOverrides, ShapeLocaleOverride } from "../document/LocaleState.ts";
import type { CanvasShapeModel } from "../document/shapes/CanvasShapeModel.ts";
import { RichText } from "../text/RichText.ts";
import type { RichTextStyle } from "../text/RichTextRun.ts";
import { editShapes } from "./editShapes.ts";
import { LocaleEditing } from "./LocaleEditing.ts";
import { LocaleService } from "./LocaleService.ts";

type Edit = Partial<CanvasShapeModel>;

/** What an edit in one language leaves in the base and in the other languages' entries. */
function edited(
  shape: CanvasShapeModel,
  entries: Readonly<Record<string, LocaleOverrides>>,
  localeCode: string,
  edit: Edit,
) {
  const state = makeLocaleState(["en", "de", "fr"], entries);
  const change = (shown: CanvasShapeModel) => ({ ...shown, ...edit });
  const { shapes, state: written } = editShapes([shape], change, state, localeCode);
  return { shape: shapes[0]!, state: written, overrides: written.overrides };
}

describe("what German has of its own, alike in English", () => {
  const title = makeShape({ id: "a", type: "text", text: "OK", fontSize: 40, x: 100 });
  const member = { ...title, translationKey: "shared" };
  const photo = makeShape({ id: "a", type: "image", imageFileName: "a.png" });
  const crop = { scale: 2, offsetX: 0, offsetY: 0 };

  it.each<[string, CanvasShapeModel, LocaleOverrides, Edit, LocaleOverrides]>([
    ["a text", title, { a: { text: "OK" } }, { x: 110 }, { a: { text: "OK", offsetX: 10 } }],
    [
      "a shared text",
      member,
      { shared: { text: "OK" } },
      { rotation: 5 },
      { shared: { text: "OK" } },
    ],
    [
      "a size",
      title,
      { a: { fontSize: 40 } },
      { italic: true },
      { a: { fontSize: 40, italic: true } },
    ],
    [
      "a picture and its crop",
      { ...photo, imageCrop: crop },
      { a: { overrideImageFileName: "a.png", imageCrop: crop } },
      { y: 1 },
      { a: { overrideImageFileName: "a.png", imageCrop: crop, offsetY: 1 } },
    ],
    ["a text made alike", title, { a: { text: "Gut" } }, { text: "OK" }, { a: { text: "OK" } }],
    [
      "a format made alike",
      { ...title, richText: "runs" },
      { a: { text: "OK" } },
      { richText: "runs" },
      { a: { text: "OK", richText: "runs" } },
    ],
    [
      "a fit of its text",
      title,
      { a: { text: "OK", offsetY: -4, autoFit: { offsetY: -4, addedHeight: 0 } } },
      { opacity: 0.5 },
      { a: { text: "OK", offsetY: -4, autoFit: { offsetY: -4, addedHeight: 0 } } },
    ],
  ])("%s stays its own", (_what, shape, german, edit, expected) => {
    expect(edited(shape, { de: german }, "de", edit).overrides).toEqual({ de: expected });
  });

  it("follows English again once it is back in its place", () => {
    const shape = { ...title, x: 0.3, width: 100.1 };
    const german = { a: { offsetX: 33.3 - 0.3, offsetWidth: 5.7e-14 } };
    const back = edited(shape, { de: german }, "de", { x: 0.1 + 0.2, width: 100.1 });
    expect(back.overrides).toEqual({});
  });
});

it.each<Edit>([{ y: 50 }, { height: 150 }, { fontSize: 50 }])(
  "a fitted text that the user gives %o keeps its frame with its next words",
  (edit) => {
    const title = makeShape({ id: "a", type: "text", text: "OK", fontSize: 40 });
    const autoFit = { offsetY: -4, addedHeight: 8, fontSize: 32 };
    const german = { a: { text: "Gut", offsetY: -4, offsetHeight: 8, fontSize: 32, autoFit } };
    const { state } = edited(title, { de: german }, "de", edit);
    const data = makeDocument([makeRow({ shapes: [title] })], state);
    const { localeState } = LocaleEditing.setTranslation(data, "a", "de", "In Ordnung");
    const shown = { y: -4, height: 108, fontSize: 32, ...edit, text: "In Ordnung" };
    expect(LocaleService.resolveShape(title, "de", localeState!)).toMatchObject(shown);
  },
);

describe("the style of a formatted text", () => {
  const red = CodableColor.make(1, 0, 0);
  const runsOf = (text: string, fontName = "Inter") =>
    RichText.encode([{ text, fontName, fontSize: 40, color: CodableColor.black }]);
  const title = makeShape({
    id: "a",
    type: "text",
    text: "Hello",
    fontName: "Inter",
    colorData: CodableColor.black,
    richText: runsOf("Hello"),
  });
  const french: ShapeLocaleOverride = { text: "Salut", richText: runsOf("Salut") };
  const runs = ({ richText }: { readonly richText?: string } = {}) => RichText.decode(richText!);

  it("changes in every language that shows the change", () => {
    const own = { fontName: "Lora", text: "Hallo", richText: runsOf("Hallo", "Lora") };
    const edit = { colorData: red, fontName: "Georgia" };
    const inEnglish = edited(title, { de: { a: own }, fr: { a: french } }, "en", edit);
    expect(runs(inEnglish.shape)).toMatchObject([{ fontName: "Georgia", color: red }]);
    expect(runs(inEnglish.overrides["fr"]?.["a"])).toMatchObject([
      { text: "Salut", fontName: "Georgia", color: red },
    ]);
    expect(runs(inEnglish.overrides["de"]?.["a"])).toMatchObject([
      { text: "Hallo", fontName: "Lora", color: red },
    ]);

    const inGerman = edited(title, { de: { a: own }, fr: { a: french } }, "de", edit);
    expect(runs(inGerman.shape)).toMatchObject([{ fontName: "Inter", color: red }]);
    expect(runs(inGerman.overrides["fr"]?.["a"])).toMatchObject([
      { fontName: "Inter", color: red },
    ]);
    expect(runs(inGerman.overrides["de"]?.["a"])).toMatchObject([
      { text: "Hallo", fontName: "Georgia", color: red },
    ]);
  });

  it.each<[string, Edit, ShapeLocaleOverride | undefined, RichTextStyle, RichTextStyle]>([
    ["a colour", { colorData: red }, undefined, { color: red }, { color: red }],
    [
      "a font",
      { fontName: "Georgia" },
      { fontName: "Georgia" },
      { fontName: "Inter" },
      { fontName: "Georgia" },
    ],
    [
      "one word's format",
      { richText: runsOf("Hello", "Georgia") },
      { richText: runsOf("Hello", "Georgia") },
      { fontName: "Inter" },
      { fontName: "Georgia" },
    ],
  ])("in untranslated German: %s", (_what, edit, entry, english, german) => {
    const { shape, state } = edited(title, {}, "de", edit);
    expect(state.overrides["de"]?.["a"]).toEqual(entry);
    expect(runs(shape)).toMatchObject([{ text: "Hello", ...english }]);
    const shown = LocaleService.resolveShape(shape, "de", state);
    expect(runs(shown)).toMatchObject([{ text: "Hello", ...german }]);
  });

  it("is German's own where English words stand out from their text", () => {
    const emphasized = { ...title, fontName: "Lora" };
    const { shape, state } = edited(emphasized, {}, "de", { fontName: "Georgia" });
    expect(runs(shape)).toMatchObject([{ fontName: "Inter" }]);
    const shown = LocaleService.resolveShape(shape, "de", state);
    expect(runs(shown)).toMatchObject([{ text: "Hello", fontName: "Georgia" }]);
  });
});

it.each([
  {
    device: "a tablet",
    change: (shown: CanvasShapeModel) =>
      CanvasShapeModelDevice.selectingAbstractDevice(shown, "ipadPro13"),
    boxes: [
      [-106, 0, 612, 800],
      [784, -40, 673, 880],
      [-106, 0, 612, 800],
    ],
  },
  {
    device: "a generic Android one, which lies with its screenshot",
    change: (shown: CanvasShapeModel) =>
      CanvasShapeModelDevice.selectingAbstractDevice(shown, "android"),
    boxes: [
      [8, 0, 385, 800],
      [908, -40, 423, 880],
      [8, 0, 800, 385],
    ],
  },
  {
    device: "a frameless one around its screenshot",
    change: (shown: CanvasShapeModel) =>
      CanvasShapeModelDevice.selectingAbstractDevice(shown, "invisible", { width: 3, height: 4 }),
    boxes: [
      [-100, 0, 600, 800],
      [790, -40, 660, 880],
      [-100, 0, 800, 600],
    ],
  },
])("a phone becomes $device in all languages, each in its own place and size", (row) => {
  const phone = makeShape({ type: "device", id: "a", width: 400, height: 800 });
  const entries = {
    de: { a: { offsetX: 900, offsetY: -40, offsetWidth: 40, offsetHeight: 80 } },
    // Its own screenshot lies, and so did the frameless device around it.
    fr: { a: { overrideImageFileName: "fr.png", offsetWidth: 400, offsetHeight: -400 } },
  };
  const state = makeLocaleState(["en", "de", "fr"], entries);
  const { shapes, state: written } = editShapes([phone], row.change, state, "de");
  const boxes = ["en", "de", "fr"].map((code) => {
    const { x, y, width, height } = LocaleService.resolveShape(shapes[0]!, code, written);
    return [x, y, width, height].map(Math.round);
  });
  expect(boxes).toEqual(row.boxes);
});
