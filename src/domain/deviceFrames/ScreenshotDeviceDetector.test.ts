/*
 * Checks the two steps of placing a screenshot: telling the device from the picture's size, then
 * choosing a frame for it in a row. The second step is tested through its order of preference,
 * from a frame made for the size down to no frame at all. The count of a row's frames, on which
 * that choice relies, has a test of its own.
 */
import { expect, test } from "vitest";
import { makeRow, makeShape } from "#test/documents.ts";
import type { ScreenshotRow } from "../document/rows/ScreenshotRow.ts";
import type { DeviceCategory } from "./DeviceCategory.ts";
import { mostCommonFrame, ScreenshotDeviceDetector } from "./ScreenshotDeviceDetector.ts";

// Sizes that aren't listed fall back to shape. A short side of 1600 fits both the phone and the
// tablet range, so the ratio decides: 2800 / 1600 = 1.75 is a phone, 2200 / 1600 = 1.375 a tablet.
test.each([
  [1179, 2556, "iphone"],
  [2556, 1179, "iphone"],
  [2064, 2752, "ipadPro13"],
  [1668, 2388, "ipadPro11"],
  [1488, 2266, "ipadPro11"],
  [2007, 2853, "iphone"],
  [1080, 1920, "iphone"],
  [1200, 2600, "iphone"],
  [1600, 2200, "ipadPro11"],
  [2000, 2600, "ipadPro13"],
  [1600, 2800, "iphone"],
  [600, 1300, undefined],
  [1000, 1000, undefined],
  [0, 2556, undefined],
])("a picture of %d by %d is a screenshot of %s", (width, height, category) => {
  expect(ScreenshotDeviceDetector.detect({ width, height })).toBe(category);
});

/**
 * An upright frame, so the case with a landscape picture shows that the model and colour stay
 * while the orientation changes.
 */
const used = makeShape({ type: "device", deviceFrameId: "iphone17-sage-portrait" });

// Each case gives a title, the picture's size, its category, the row's overrides and the expected
// frame id. With no frame in the row, a landscape picture still gets a frame, whereas an upright
// one gets undefined.
test.each<[string, [number, number], DeviceCategory, Partial<ScreenshotRow>, string | undefined]>([
  ["the size's own frame", [2853, 2007], "iphone", {}, "iphoneduo-nightsky-landscape"],
  [
    "the size's own frame in the colour of the row's frames",
    [2853, 2007],
    "iphone",
    {
      shapes: [makeShape({ type: "device", deviceFrameId: "iphoneduoclosed-starwhite-portrait" })],
      defaultDeviceFrameId: "iphoneduoclosed-nightsky-portrait",
    },
    "iphoneduo-starwhite-landscape",
  ],
  ["none of another kind", [2007, 2853], "android", {}, undefined],
  [
    "the row's frame, turned",
    [2556, 1179],
    "iphone",
    { shapes: [used] },
    "iphone17-sage-landscape",
  ],
  [
    "the row's default",
    [1179, 2556],
    "iphone",
    { defaultDeviceFrameId: "iphoneair-skyblue-landscape" },
    "iphoneair-skyblue-portrait",
  ],
  ["the first landscape frame", [2556, 1179], "iphone", {}, "iphone17-black-landscape"],
  ["the generic device", [1179, 2556], "iphone", {}, undefined],
])("a screenshot goes into %s", (_, [width, height], category, row, id) => {
  const { preferredImportFrame } = ScreenshotDeviceDetector;
  expect(preferredImportFrame({ width, height }, makeRow(row), category)?.id).toBe(id);
});

test("the frame that a row uses most is the first of equals", () => {
  // Both frames occur twice, and the first one met in the shapes wins. The iMac occurs three times
  // but belongs to another category, so it isn't counted.
  const ids = ["iphone17-sage-portrait", "iphone17-white-portrait"];
  const used = [
    ids[0],
    ids[1],
    ids[1],
    ids[0],
    "nokia",
    ...Array(3).fill("imac24-silver-landscape"),
  ];
  const shapes = used.map((deviceFrameId) => makeShape({ type: "device", deviceFrameId }));
  expect(mostCommonFrame(makeRow({ shapes }), "iphone")!.id).toBe(ids[0]);
  expect(mostCommonFrame(makeRow({ shapes }), "ipadPro11")).toBeUndefined();
});
