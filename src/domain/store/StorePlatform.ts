import type { DeviceCategory } from "../deviceFrames/DeviceCategory.ts";
import type { ScreenshotRow } from "../document/rows/ScreenshotRow.ts";

export type StorePlatform = "apple" | "android";

export const StorePlatform = { inferred };

const PLATFORM_OF_DEVICE: Readonly<Partial<Record<DeviceCategory, StorePlatform>>> = {
  iphone: "apple",
  ipadPro11: "apple",
  ipadPro13: "apple",
  macbook: "apple",
  android: "android",
  pixel9: "android",
  androidTablet: "android",
};

/** What a lower-case label may contain. A part of a word counts: "scenarios" names Apple. */
const WORDS: Readonly<Record<StorePlatform, readonly string[]>> = {
  android: ["android", "pixel", "google play", "play store", "playstore"],
  apple: ["ios", "iphone", "ipad", "apple", "macos", "macbook", "app store", "appstore"],
};

/** The store that a row is meant for: its devices tell, else its label; none where both are named. */
function inferred({ shapes, label }: ScreenshotRow): StorePlatform | undefined {
  const devices = shapes.filter(({ type }) => type === "device");
  const shown = devices.map(
    ({ deviceCategory }) => deviceCategory && PLATFORM_OF_DEVICE[deviceCategory],
  );
  return onlyOne(shown) ?? onlyOne(namedPlatforms(label.toLowerCase()));
}

function onlyOne(platforms: readonly (StorePlatform | undefined)[]): StorePlatform | undefined {
  const named = new Set(platforms.filter((platform) => platform !== undefined));
  const [first] = named;
  return named.size === 1 ? first : undefined;
}

function namedPlatforms(label: string): readonly StorePlatform[] {
  const platforms = Object.keys(WORDS) as StorePlatform[];
  return platforms.filter((platform) => WORDS[platform].some((word) => label.includes(word)));
}
