/**
 * Derives the platform type from one list, so that a platform added there without a display name
 * fails to compile.
 */
export const ASC_PLATFORMS = ["IOS", "MAC_OS", "TV_OS", "VISION_OS"] as const;
export type ASCPlatform = (typeof ASC_PLATFORMS)[number];

const DISPLAY_NAMES: Readonly<Record<ASCPlatform, string>> = {
  IOS: "iOS",
  MAC_OS: "macOS",
  TV_OS: "tvOS",
  VISION_OS: "visionOS",
};

export const ASCPlatform = {
  displayName: (platform: ASCPlatform): string => DISPLAY_NAMES[platform],
};
