/*
 * Checks how picture sizes, display types and upload slots of the store fit together. Sizes are
 * compared in both directions with the app's own menu, so a change to either list shows up here.
 */
import { expect, test } from "vitest";
import { DeviceFrameCatalog } from "../deviceFrames/DeviceFrameCatalog.ts";
import {
  DISPLAY_CATEGORIES,
  DisplayCategory,
  isPresetSize,
} from "../document/rows/DisplayCategory.ts";
import { parseSizeString } from "../document/rows/ScreenshotSize.ts";
import { ASC_DISPLAY_TYPES, ASCDisplayType } from "./ASCDisplayType.ts";

const { accepts, detect } = ASCDisplayType;

// The picker's first match wins, and a phone's size may be turned.
test.each([
  [1320, 2868, "APP_IPHONE_69"],
  [2868, 1320, "APP_IPHONE_69"],
  [1290, 2796, "APP_IPHONE_67"],
  [5244, 2950, "CREATIVE_HEADER_AND_SEARCH"],
  [640, 960, undefined],
])("a picture of %d x %d is offered as %s", (width, height, type) => {
  expect(detect(width, height)).toBe(type);
});

test("the store takes each size of the menu but Android's", () => {
  // A category without a device stays in the list.
  const sizes = DISPLAY_CATEGORIES.filter(
    ({ deviceCategory }) => !deviceCategory?.startsWith("android"),
  ).flatMap(DisplayCategory.canonicalSizes);
  expect(sizes.filter(({ width, height }) => !detect(width, height))).toEqual([]);
});

test("the menu has each size that the store takes and a device frame suggests, but old ones", () => {
  const ofStore = ASC_DISPLAY_TYPES.flatMap(ASCDisplayType.acceptedPortraitSizes).map(
    ([width, height]) => `${width}x${height}`,
  );
  const ofFrames = DeviceFrameCatalog.groups.flatMap((group) => group.suggestedSizePreset ?? []);
  const missing = [...ofStore, ...ofFrames].filter((text) => {
    const { width, height } = parseSizeString(text)!;
    return !isPresetSize(width, height);
  });
  // The sets must be equal, so this list fails both when another size goes missing and when one of
  // these enters the menu. Duplicates among types and frames don't count.
  const old = ["640x920", "640x960", "640x1096", "750x1334", "1536x2048", "1668x2224", "1920x1280"];
  expect(new Set(missing)).toEqual(new Set(old));
});

// Sizes are rounded first: 2400 x 1600 is 3:2 and within 1920 to 3840, while 1800 x 1200 has the
// ratio but is too narrow. Of the turned sizes, only the tablet's is taken.
test.each([
  ["CREATIVE_SEARCH_RESULTS", 2400.4, 1600.2, true],
  ["CREATIVE_SEARCH_RESULTS", 1800, 1200, false],
  ["CREATIVE_SEARCH_RESULTS", 1600, 2400, false],
  ["APP_WATCH_ULTRA", 514, 422, false],
  ["APP_DESKTOP", 1800, 2880, false],
  ["APP_IPAD_97", 2048, 1536, true],
  ["APP_APPLE_TV", 1920, 1080, false],
] as const)("%s and %d x %d: %s", (type, width, height, accepted) => {
  expect(accepts(type, width, height)).toBe(accepted);
});

test("phones of 6.9 and 6.7 inches share a slot, and one creative asset fills two", () => {
  expect(ASCDisplayType.uploadSlotKeys("APP_IPHONE_69")).toEqual(
    ASCDisplayType.uploadSlotKeys("APP_IPHONE_67"),
  );
  expect(ASCDisplayType.apiValueLabel("CREATIVE_HEADER_AND_SEARCH")).toBe(
    "PRODUCT_PAGE_HEADER_ASSET, APP_STORE_SEARCH_RESULTS_ASSET",
  );
});

test("the picker offers a platform its own types, and one without any all", () => {
  expect(ASCDisplayType.userSelectableCases("MAC_OS")).toEqual(["APP_DESKTOP"]);
  // The only type for this platform, APP_APPLE_TV, isn't in the picker, so the filter finds
  // nothing and the whole list comes back.
  expect(ASCDisplayType.userSelectableCases("TV_OS")).toEqual(ASCDisplayType.USER_SELECTABLE);
});
