import { type Wording, wording } from "#domain/core/Wording.ts";
import type { Size } from "../core/geometry.ts";
import type { ASCPlacementType } from "./records/ASCLibraryPlacement.ts";
import type { ASCPlatform } from "./ASCPlatform.ts";
import {
  DISPLAY_TYPE_SPECS,
  type DisplayFamily,
  type DisplayTypeSpec,
} from "./displayTypeSpecs.ts";

/** A device and size for which App Store Connect keeps a set of screenshots, or a creative asset. */
export type ASCDisplayType = keyof typeof DISPLAY_TYPE_SPECS;

export const ASC_DISPLAY_TYPES = Object.keys(DISPLAY_TYPE_SPECS) as readonly ASCDisplayType[];

/** The picker has this order. */
const USER_SELECTABLE: readonly ASCDisplayType[] = [
  "APP_IPHONE_69",
  "APP_IPHONE_DUO",
  "APP_IPHONE_67",
  "APP_IPHONE_65",
  "APP_IPHONE_63",
  "APP_IPHONE_61",
  "APP_IPHONE_58",
  "APP_IPHONE_55",
  "APP_IPHONE_47",
  "APP_IPAD_PRO_129_M4",
  "APP_IPAD_PRO_3GEN_129",
  "APP_IPAD_PRO_11_M4",
  "APP_IPAD_PRO_3GEN_11",
  "APP_IPAD_105",
  "APP_IPAD_97",
  "APP_WATCH_ULTRA",
  "APP_WATCH_SERIES_10",
  "APP_WATCH_SERIES_7",
  "APP_WATCH_SERIES_4",
  "APP_WATCH_SERIES_3",
  "APP_DESKTOP",
  "CREATIVE_HEADER_AND_SEARCH",
  "CREATIVE_PRODUCT_PAGE_HEADER",
  "CREATIVE_SEARCH_RESULTS",
];

/** The menus have this order. */
const creativeCases = USER_SELECTABLE.filter(isCreativeAsset);

/** The places of the asset library that a creative asset fills. */
const PLACEMENT_TYPES: Readonly<Partial<Record<ASCDisplayType, readonly ASCPlacementType[]>>> = {
  CREATIVE_PRODUCT_PAGE_HEADER: ["PRODUCT_PAGE_HEADER_ASSET"],
  CREATIVE_SEARCH_RESULTS: ["APP_STORE_SEARCH_RESULTS_ASSET"],
  CREATIVE_HEADER_AND_SEARCH: ["PRODUCT_PAGE_HEADER_ASSET", "APP_STORE_SEARCH_RESULTS_ASSET"],
};

const UPLOAD_CAVEATS: Readonly<Partial<Record<DisplayFamily, Wording>>> = {
  ipad: wording("App Store Connect rejects this if the selected app version is iPhone-only."),
  watch: wording(
    "App Store Connect rejects this unless the selected app version includes an Apple Watch app.",
  ),
  creative: wording("Shown on the App Store on iOS 27 and iPadOS 27 and later."),
};

export const ASCDisplayType = {
  USER_SELECTABLE,
  creativeCases,
  appStoreConnectValue,
  family: (type: ASCDisplayType): DisplayFamily => DISPLAY_TYPE_SPECS[type].family,
  label: (type: ASCDisplayType): string => DISPLAY_TYPE_SPECS[type].label,
  shortLabel: (type: ASCDisplayType): string => DISPLAY_TYPE_SPECS[type].shortLabel,
  acceptedPortraitSizes: (type: ASCDisplayType): DisplayTypeSpec["sizes"] =>
    DISPLAY_TYPE_SPECS[type].sizes,
  allowedPlatforms,
  acceptsPlatform,
  userSelectableCases,
  acceptedSizeDescription,
  hasFixedOrientation,
  uploadCaveat: (type: ASCDisplayType): Wording | undefined =>
    UPLOAD_CAVEATS[DISPLAY_TYPE_SPECS[type].family],
  accepts,
  detect,
  isCreativeAsset,
  creativeCanvasSize,
  creativePlacementTypes: (type: ASCDisplayType): readonly ASCPlacementType[] =>
    PLACEMENT_TYPES[type] ?? [],
  uploadSlotKeys,
  apiValueLabel: (type: ASCDisplayType): string => uploadSlotKeys(type).join(", "),
};

/** Remote sets are matched through this value, so newer and older types can share one. */
function appStoreConnectValue(type: ASCDisplayType): string {
  const spec: DisplayTypeSpec = DISPLAY_TYPE_SPECS[type];
  return spec.apiValue ?? type;
}

function allowedPlatforms(type: ASCDisplayType): readonly ASCPlatform[] {
  if (type === "APP_APPLE_TV") return ["TV_OS"];
  if (type === "APP_APPLE_VISION_PRO") return ["VISION_OS"];
  return DISPLAY_TYPE_SPECS[type].family === "mac" ? ["MAC_OS"] : ["IOS"];
}

/** An unknown platform accepts every type. */
function acceptsPlatform(type: ASCDisplayType, platform: ASCPlatform | undefined): boolean {
  return platform === undefined || allowedPlatforms(type).includes(platform);
}

/** What the picker offers; everything for a platform that has no type of its own. */
function userSelectableCases(platform: ASCPlatform | undefined): readonly ASCDisplayType[] {
  const allowed = USER_SELECTABLE.filter((type) => acceptsPlatform(type, platform));
  return allowed.length > 0 ? allowed : USER_SELECTABLE;
}

function acceptedSizeDescription(type: ASCDisplayType): Wording {
  const { family, sizes }: DisplayTypeSpec = DISPLAY_TYPE_SPECS[type];
  if (type === "CREATIVE_SEARCH_RESULTS") {
    return wording("3:2 from 1920×1280 to 3840×2560, or 5244×2950 · landscape only");
  }
  if (sizes.length === 0) return wording("No upload sizes listed for this display type.");
  const list = sizes.map(([width, height]) => `${width}×${height}`).join(", ");
  if (!hasFixedOrientation(type)) return wording("%@ portrait or landscape", list);
  return wording(family === "watch" ? "%@ portrait only" : "%@ landscape only", list);
}

/** Phones and tablets also take each size turned. */
function hasFixedOrientation(type: ASCDisplayType): boolean {
  return ["mac", "watch", "creative"].includes(DISPLAY_TYPE_SPECS[type].family);
}

function accepts(type: ASCDisplayType, exactWidth: number, exactHeight: number): boolean {
  const width = Math.round(exactWidth);
  const height = Math.round(exactHeight);
  if (type === "CREATIVE_SEARCH_RESULTS") {
    if (width * 2 === height * 3 && width >= 1920 && width <= 3840) return true;
  }
  const { sizes }: DisplayTypeSpec = DISPLAY_TYPE_SPECS[type];
  return sizes.some(
    ([w, h]) =>
      (w === width && h === height) || (!hasFixedOrientation(type) && w === height && h === width),
  );
}

/** The first type of the picker that takes a picture of this size. */
function detect(width: number, height: number): ASCDisplayType | undefined {
  return USER_SELECTABLE.find((type) => accepts(type, width, height));
}

function isCreativeAsset(type: ASCDisplayType): boolean {
  return DISPLAY_TYPE_SPECS[type].family === "creative";
}

/** The canvas of a new row for a creative asset. */
function creativeCanvasSize(type: ASCDisplayType): Size | undefined {
  const [first] = DISPLAY_TYPE_SPECS[type].sizes;
  return isCreativeAsset(type) && first ? { width: first[0], height: first[1] } : undefined;
}

/** Two types that share a slot can't both be uploaded for one language. */
function uploadSlotKeys(type: ASCDisplayType): readonly string[] {
  return PLACEMENT_TYPES[type] ?? [appStoreConnectValue(type)];
}
