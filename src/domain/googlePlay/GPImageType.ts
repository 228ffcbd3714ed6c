import { wording } from "../core/Wording.ts";

export const GP_IMAGE_TYPES = [
  "phoneScreenshots",
  "sevenInchScreenshots",
  "tenInchScreenshots",
] as const;

/** The kinds of screenshots of a store listing, named as Google Play's API names them. */
export type GPImageType = (typeof GP_IMAGE_TYPES)[number];

/** Screenshots of one type in one language. */
export const GPUploadLimits = { MIN_SCREENSHOTS_PER_TYPE: 2, MAX_SCREENSHOTS_PER_TYPE: 8 };

const LABELS: Readonly<Record<GPImageType, string>> = {
  phoneScreenshots: "Phone",
  sevenInchScreenshots: "7-inch tablet",
  tenInchScreenshots: "10-inch tablet",
};

/** The shortest and the longest edge of a screenshot, in pixels. */
const MIN_EDGE = 320;
const MAX_EDGE = 3840;

export const GPImageType = {
  MIN_EDGE,
  MAX_EDGE,
  REQUIREMENTS: wording("PNG or JPEG, 320–3840 px per edge, aspect ratio up to 2:1, 2–8 images."),
  label: (type: GPImageType): string => LABELS[type],
  accepts,
  detect,
};

/** All types take the same sizes. */
function accepts(width: number, height: number): boolean {
  const shorter = Math.round(Math.min(width, height));
  const longer = Math.round(Math.max(width, height));
  return shorter >= MIN_EDGE && longer <= MAX_EDGE && longer <= 2 * shorter;
}

/** 16:10 is the form of tablets; other tall and wide pictures are phones. Large tablets are 10-inch ones. */
function detect(width: number, height: number): GPImageType {
  const shorter = Math.min(width, height);
  const longer = Math.max(width, height);
  const isTablet = longer < 1.5 * shorter || longer * 10 === shorter * 16;
  if (shorter <= 0 || !isTablet) return "phoneScreenshots";
  return longer >= 2000 ? "tenInchScreenshots" : "sevenInchScreenshots";
}
