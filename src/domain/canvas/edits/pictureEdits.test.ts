import { describe, expect, it } from "vitest";
import { makeDocument, makeLocaleState, makeRow, makeShape } from "#test/documents.ts";
import { newId } from "#domain/core/newId.ts";
import { BackgroundImageConfig } from "#domain/document/fills/BackgroundImageConfig.ts";
import { GradientConfig } from "#domain/document/fills/GradientConfig.ts";
import { ImageResources } from "#domain/document/ImageResources.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { LocaleService } from "#domain/localization/LocaleService.ts";
import {
  clearShapeImage,
  keepNewerPictures,
  pointShape,
  screenshotImageFileName,
  setFillImage,
  setShapeImage,
} from "./pictureEdits.ts";

const state = makeLocaleState(["en", "de"]);
const picture = { width: 1080, height: 1920 };
const phone = makeShape({
  id: "a",
  type: "device",
  deviceCategory: "android",
  x: 100,
  width: 200,
  height: 400,
});

function documentOf(shape: CanvasShapeModel, localeState = state) {
  return makeDocument([makeRow({ shapes: [shape] })], localeState);
}

describe("a picture's file name", () => {
  it("is new each time, and one path component whatever the language's code", () => {
    expect(screenshotImageFileName("a")).toMatch(/^a-[0-9A-F-]{36}\.png$/);
    expect(screenshotImageFileName("a", "pt-BR")).toMatch(/^a-pt-BR-[0-9A-F-]{36}\.png$/);
    expect(screenshotImageFileName("a", "../de")).toMatch(/^a-[^/\\]*de-[0-9A-F-]{36}\.png$/);
    expect(screenshotImageFileName("a")).not.toBe(screenshotImageFileName("a"));
  });
});

it("keeps what has come since on a device with a frame, and leaves other places to the edit", () => {
  const framed = makeShape({ id: "b", type: "device", deviceFrameId: "iphone17-black-portrait" });
  const showing = (names: readonly string[]) => {
    const [first, second, fileName] = names;
    const shapes = [
      { ...phone, screenshotFileName: first },
      { ...framed, screenshotFileName: second },
    ];
    const background = BackgroundImageConfig.withSource(BackgroundImageConfig.make(), { fileName });
    return makeDocument([makeRow({ shapes, backgroundImageConfig: background })]);
  };
  const [before, now, edited] = [1, 2, 3].map(() =>
    ["a", "b", "bg"].map((place) => `${place}-${newId()}.png`),
  );
  const kept = keepNewerPictures(showing(edited!), edited!, showing(before!), showing(now!));
  const shown = new Set([edited![0], now![1], edited![2]]);
  expect(ImageResources.referenced(kept)).toEqual(shown);
});

describe("showing a picture", () => {
  it("gives a device without a frame the picture's proportions", () => {
    const edited = pointShape(documentOf(phone), "row", "a", "new.png", picture);
    expect(edited.rows[0]?.shapes[0]).toMatchObject({
      screenshotFileName: "new.png",
      x: 87.5,
      width: 225,
      height: 400,
    });
  });

  it("gives one language its own, at its own proportions", () => {
    const shape = { ...phone, screenshotFileName: "base.png" };
    const before = makeLocaleState(["en", "de"], { de: { a: { offsetY: 7, offsetX: 99 } } });
    const edited = pointShape(documentOf(shape, before), "row", "a", "de.png", picture, "de");
    expect(edited.rows[0]?.shapes[0]).toEqual(shape);
    expect(edited.localeState?.overrides["de"]).toEqual({
      a: { offsetY: 7, offsetX: -12.5, offsetWidth: 25, overrideImageFileName: "de.png" },
    });
  });

  it("leaves alone the frames that other languages have of their own", () => {
    const shape = { ...phone, screenshotFileName: "old.png" };
    const before = makeLocaleState(["en", "de", "fr", "es"], {
      de: { a: { overrideImageFileName: "de.png" } },
      fr: { a: { offsetX: 30, offsetWidth: 10 } },
    });
    const edited = pointShape(documentOf(shape, before), "row", "a", "new.png", picture);
    const frames = ["en", "de", "fr", "es"].map((code) => {
      const shown = LocaleService.resolveShape(
        edited.rows[0]!.shapes[0]!,
        code,
        edited.localeState!,
      );
      return [code, shown.x, shown.width];
    });
    expect(frames).toEqual([
      ["en", 87.5, 225],
      ["de", 100, 200],
      ["fr", 130, 210],
      ["es", 87.5, 225],
    ]);
  });

  it("leaves no other language with an empty frame", () => {
    const edited = pointShape(documentOf(phone), "row", "a", "de.png", picture, "de");
    expect(edited.rows[0]?.shapes[0]).toMatchObject({ screenshotFileName: "de.png", width: 225 });
    expect(edited.localeState?.overrides["de"]).toEqual({ a: { overrideImageFileName: "de.png" } });
  });

  it.each([
    ["a locked device", { ...phone, isLocked: true }],
    ["a rectangle", makeShape({ id: "a" })],
  ])("refuses a dropped picture on %s", (_, shape) => {
    const data = documentOf(shape);
    expect(setShapeImage(data, "row", "a", "new.png", picture)).toBe(data);
  });
});

describe("removing a picture", () => {
  const shape = { ...phone, screenshotFileName: "base.png" };
  const german = makeLocaleState(
    ["en", "de"],
    { de: { a: { overrideImageFileName: "de.png" } } },
    "de",
  );

  it("takes the language's own first, then the base picture", () => {
    const inherited = clearShapeImage(documentOf(shape, german), "row", "a");
    expect(inherited.rows[0]?.shapes[0]).toEqual(shape);
    expect(inherited.localeState?.overrides).toEqual({});

    const bare = clearShapeImage(inherited, "row", "a");
    expect(bare.rows[0]?.shapes[0]).toEqual(phone);
    expect(clearShapeImage(bare, "row", "a")).toBe(bare);
  });
});

describe("a fill picture", () => {
  it("switches the fill on, but keeps another style that was chosen", () => {
    const plain = setFillImage(documentOf(makeShape({ id: "a" })), "row", "a", "fill.png");
    expect(plain.rows[0]?.shapes[0]).toMatchObject({
      fillStyle: "image",
      fillImageConfig: { fileName: "fill.png", fillMode: "fill" },
    });

    const fillGradientConfig = GradientConfig.make();
    const gradient = makeShape({ id: "a", fillStyle: "gradient", fillGradientConfig });
    const kept = setFillImage(documentOf(gradient), "row", "a", "fill.png");
    expect(kept.rows[0]?.shapes[0]?.fillStyle).toBe("gradient");
  });

  it("goes and leaves its settings", () => {
    const data = documentOf(makeShape({ id: "a" }));
    expect(setFillImage(data, "row", "a")).toBe(data);
    const filled = setFillImage(data, "row", "a", "fill.png");
    const emptied = setFillImage(filled, "row", "a").rows[0]?.shapes[0];
    expect(emptied?.fillStyle).toBe("image");
    expect(emptied?.fillImageConfig).toMatchObject({ fileName: undefined, fillMode: "fill" });
  });
});
