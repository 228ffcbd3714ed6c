import { expect, test } from "vitest";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import type { ResourceLoader } from "#render/resources/ResourceLoader.ts";
import { makeRow, makeShape } from "#test/documents.ts";
import { resourcesFor } from "./resourcesFor.ts";

const loader = {
  onScreen: {},
  imageSize: (fileName) =>
    fileName === "capture.png" ? { width: 1290, height: 2796 } : { width: 300, height: 300 },
} as ResourceLoader;

const image: Partial<CanvasShapeModel> = {
  type: "image",
  width: 1000,
  height: 1000,
  imageFileName: "capture.png",
};
const crop = (scale: number) => ({ scale, offsetX: 0, offsetY: 0 });

test.each<[string, Partial<CanvasShapeModel>, number, "full" | "small"]>([
  ["a whole capture", image, 1000, "small"],
  ["a large screenshot", image, 1300, "full"],
  ["a detail", { ...image, imageCrop: crop(2.5) }, 1000, "full"],
  ["a detail with few lines", { ...image, imageCrop: crop(2.5) }, 500, "small"],
  ["a small picture", { ...image, imageFileName: "icon.png", imageCrop: crop(5) }, 1000, "small"],
  [
    "a phone larger than the screenshot",
    { type: "device", width: 3000, height: 6500, screenshotFileName: "capture.png" },
    1000,
    "full",
  ],
])("%s is drawn from pictures in the right size", (_, shape, lines, size) => {
  const row = makeRow({ templateWidth: 1290, templateHeight: 2796, shapes: [makeShape(shape)] });
  const input = { row, index: 0, localeCode: "en" };
  const resources = resourcesFor(loader, input, lines / 2796);
  expect(resources === loader ? "full" : "small").toBe(size);
});
