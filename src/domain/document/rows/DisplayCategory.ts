import type { DeviceCategory } from "#domain/deviceFrames/DeviceCategory.ts";
import { parseSizeString, portraitSizeKey, ScreenshotSize } from "./ScreenshotSize.ts";

/** The screenshot sizes that a store asks for one kind of display. */
export interface DisplayCategory {
  /** An English text. */
  readonly name: string;
  readonly deviceCategory?: DeviceCategory;
  /** Otherwise every portrait size is followed by its landscape twin. */
  readonly hasFixedOrientation: boolean;
  readonly sizes: readonly ScreenshotSize[];
}

export const DisplayCategory = { canonicalSizes };

type SizeRow = readonly [width: number, height: number, subtitle: string];

/** Every lookup goes by this order. */
export const DISPLAY_CATEGORIES: readonly DisplayCategory[] = [
  rotatable("iPhone Duo Inner Display", "iphone", [2007, 2853, "iPhone Duo (open)"]),
  rotatable("iPhone Duo Outer Display", "iphone", [1398, 2034, "iPhone Duo (closed)"]),
  rotatable(
    'iPhone 6.9" Display',
    "iphone",
    [1320, 2868, "iPhone 16 Pro Max / 17 Pro Max"],
    [1290, 2796, "iPhone 16 Plus / 15 Pro Max / 15 Plus"],
    [1260, 2736, "iPhone Air / 14 Pro Max"],
  ),
  rotatable(
    'iPhone 6.5" Display',
    "iphone",
    [1284, 2778, "iPhone 14 Plus / 13 Pro Max / 12 Pro Max"],
    [1242, 2688, "iPhone 11 Pro Max / XS Max / XR"],
  ),
  rotatable(
    'iPhone 6.3" Display',
    "iphone",
    [1206, 2622, "iPhone 17 / 16 Pro"],
    [1179, 2556, "iPhone 16 / 15 Pro / 15 / 14 Pro"],
  ),
  rotatable(
    'iPhone 6.1" Display',
    "iphone",
    [1170, 2532, "iPhone 14 / 13 / 12"],
    [1125, 2436, "iPhone 11 Pro / XS / X"],
    [1080, 2340, "iPhone 17e / 16e"],
  ),
  rotatable('iPhone 5.5" Display', "iphone", [1242, 2208, "iPhone 8 Plus / 7 Plus / 6S Plus"]),
  rotatable(
    'iPad 13" Display',
    "ipadPro13",
    [2064, 2752, 'iPad Pro 13" (M4+) / iPad Air'],
    [2048, 2732, 'iPad Pro 12.9" (3rd–6th gen)'],
  ),
  rotatable(
    'iPad 11" Display',
    "ipadPro11",
    [1488, 2266, 'iPad Pro 11" (M4+) / iPad Air / iPad mini'],
    [1668, 2420, 'iPad Pro 11" (M4)'],
    [1668, 2388, 'iPad Pro 11" (3rd/4th gen)'],
    [1640, 2360, "iPad (10th gen) / iPad mini (6th gen)"],
  ),
  fixed(
    "Mac Desktop",
    "macbook",
    [2880, 1800, "Retina 16:10"],
    [2560, 1600, "Retina 16:10"],
    [1440, 900, "Standard 16:10"],
    [1280, 800, "Standard 16:10"],
  ),
  fixed(
    "Apple Watch",
    undefined,
    [422, 514, "Ultra 3"],
    [410, 502, "Ultra 2 / Ultra"],
    [416, 496, "Series 11 / 10"],
    [396, 484, "Series 9 / 8 / 7"],
    [368, 448, "Series 6 / 5 / 4 / SE"],
    [312, 390, "Series 3"],
  ),
  fixed(
    "App Store Header & Search",
    undefined,
    [3840, 1646, "Product page header 21:9"],
    [3840, 2560, "Search results 3:2"],
    [5244, 2950, "Header & search results 16:9"],
  ),
  rotatable(
    "Android Phone",
    "android",
    [1080, 1920, "Standard 16:9"],
    [1080, 2160, "Modern 18:9"],
    [1440, 2560, "High-res 16:9"],
  ),
  rotatable('Android 7" Tablet', "androidTablet", [1200, 1920, "Standard 16:10"]),
  rotatable(
    'Android 10" Tablet',
    "androidTablet",
    [1600, 2560, "High-res 16:10"],
    [1920, 2560, "Standard 4:3"],
  ),
];

function rotatable(
  name: string,
  deviceCategory: DeviceCategory,
  ...rows: readonly SizeRow[]
): DisplayCategory {
  const sizes = rows.flatMap(([width, height, subtitle]) => [
    { width, height, subtitle },
    { width: height, height: width, subtitle },
  ]);
  return { name, deviceCategory, hasFixedOrientation: false, sizes };
}

function fixed(
  name: string,
  deviceCategory: DeviceCategory | undefined,
  ...rows: readonly SizeRow[]
): DisplayCategory {
  const sizes = rows.map(([width, height, subtitle]) => ({ width, height, subtitle }));
  return { name, deviceCategory, hasFixedOrientation: true, sizes };
}

/** Each size of the category once, upright where it can be turned. */
function canonicalSizes(category: DisplayCategory): readonly ScreenshotSize[] {
  return category.hasFixedOrientation
    ? category.sizes
    : category.sizes.filter((size) => !ScreenshotSize.isLandscape(size));
}

function findPreset(
  width: number,
  height: number,
): { category: DisplayCategory; size: ScreenshotSize } | undefined {
  for (const category of DISPLAY_CATEGORIES) {
    const size = category.sizes.find((entry) => entry.width === width && entry.height === height);
    if (size) return { category, size };
  }
  return undefined;
}

export function isPresetSize(width: number, height: number): boolean {
  return findPreset(width, height) !== undefined;
}

/** The automatic name of a row; it is stored, and so stays English. */
export function presetLabel(width: number, height: number): string {
  const preset = findPreset(width, height);
  if (!preset) return ScreenshotSize.label({ width, height });
  const orientation = ScreenshotSize.isLandscape(preset.size) ? "Landscape" : "Portrait";
  return `${preset.category.name} ${orientation}`;
}

/** The kind of device to put into screenshots of a size such as "1242x2688", either way up. */
export function suggestedDeviceCategory(sizeText: string): DeviceCategory | undefined {
  const wanted = parseSizeString(sizeText);
  if (!wanted) return undefined;
  const key = portraitSizeKey(wanted.width, wanted.height);
  return DISPLAY_CATEGORIES.findLast(
    (category) =>
      category.deviceCategory !== undefined &&
      category.sizes.some(({ width, height }) => portraitSizeKey(width, height) === key),
  )?.deviceCategory;
}
