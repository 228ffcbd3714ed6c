import { type Wording, wording } from "#domain/core/Wording.ts";
import type { Size } from "../core/geometry.ts";
import type { ASCPlacementType } from "./ASCLibraryPlacement.ts";
import type { ASCPlatform } from "./ASCPlatform.ts";

type Family = "iphone" | "ipad" | "mac" | "watch" | "creative" | "other";

interface DisplayTypeSpec {
  readonly family: Family;
  readonly label: string;
  readonly shortLabel: string;
  /** Upright for phones, tablets and watches, wide for the others. */
  readonly sizes: readonly (readonly [width: number, height: number])[];
  /** The older type under whose name this one is uploaded. */
  readonly apiValue?: string;
}

const SPECS = {
  APP_IPHONE_DUO: {
    family: "iphone",
    label: "iPhone Duo (1398×2034 / 2007×2853)",
    shortLabel: "iPhone Duo",
    sizes: [
      [1398, 2034],
      [2007, 2853],
    ],
  },
  APP_IPHONE_69: {
    family: "iphone",
    label: 'iPhone 6.9" Display (1320×2868 / 1260×2736)',
    shortLabel: 'iPhone 6.9"',
    sizes: [
      [1320, 2868],
      [1260, 2736],
    ],
    apiValue: "APP_IPHONE_67",
  },
  APP_IPHONE_67: {
    family: "iphone",
    label: 'iPhone 6.7" Display (1290×2796)',
    shortLabel: 'iPhone 6.7"',
    sizes: [[1290, 2796]],
  },
  APP_IPHONE_65: {
    family: "iphone",
    label: 'iPhone 6.5" Display (1242×2688 / 1284×2778)',
    shortLabel: 'iPhone 6.5"',
    sizes: [
      [1242, 2688],
      [1284, 2778],
    ],
  },
  APP_IPHONE_63: {
    family: "iphone",
    label: 'iPhone 6.3" Display (1206×2622)',
    shortLabel: 'iPhone 6.3"',
    sizes: [[1206, 2622]],
    apiValue: "APP_IPHONE_61",
  },
  APP_IPHONE_61: {
    family: "iphone",
    label: 'iPhone 6.1" Display (1170×2532 / 1179×2556)',
    shortLabel: 'iPhone 6.1"',
    sizes: [
      [1170, 2532],
      [1179, 2556],
      [1080, 2340],
    ],
  },
  APP_IPHONE_58: {
    family: "iphone",
    label: 'iPhone 5.8" Display (1125×2436)',
    shortLabel: 'iPhone 5.8"',
    sizes: [[1125, 2436]],
  },
  APP_IPHONE_55: {
    family: "iphone",
    label: 'iPhone 5.5" Display (1242×2208)',
    shortLabel: 'iPhone 5.5"',
    sizes: [[1242, 2208]],
  },
  APP_IPHONE_47: {
    family: "iphone",
    label: 'iPhone 4.7" Display (750×1334)',
    shortLabel: 'iPhone 4.7"',
    sizes: [[750, 1334]],
  },
  APP_IPHONE_40: {
    family: "iphone",
    label: 'iPhone 4.0" Display',
    shortLabel: 'iPhone 4.0"',
    sizes: [
      [640, 1096],
      [640, 960],
    ],
  },
  APP_IPHONE_35: {
    family: "iphone",
    label: 'iPhone 3.5" Display',
    shortLabel: 'iPhone 3.5"',
    sizes: [
      [640, 920],
      [640, 960],
    ],
  },
  APP_IPAD_PRO_129_M4: {
    family: "ipad",
    label: 'iPad Pro 13" M4 (2064×2752)',
    shortLabel: 'iPad Pro 13" M4',
    sizes: [[2064, 2752]],
    apiValue: "APP_IPAD_PRO_3GEN_129",
  },
  APP_IPAD_PRO_3GEN_129: {
    family: "ipad",
    label: 'iPad Pro 12.9" (2048×2732)',
    shortLabel: 'iPad Pro 12.9"',
    sizes: [[2048, 2732]],
  },
  APP_IPAD_PRO_11_M4: {
    family: "ipad",
    label: 'iPad Pro 11" M4 (1488×2266)',
    shortLabel: 'iPad Pro 11" M4',
    sizes: [[1488, 2266]],
    apiValue: "APP_IPAD_PRO_3GEN_11",
  },
  APP_IPAD_PRO_3GEN_11: {
    family: "ipad",
    label: 'iPad Pro 11" (1668×2388)',
    shortLabel: 'iPad Pro 11"',
    sizes: [
      [1668, 2388],
      [1668, 2420],
      [1640, 2360],
    ],
  },
  APP_IPAD_105: {
    family: "ipad",
    label: 'iPad 10.5" (1668×2224)',
    shortLabel: 'iPad 10.5"',
    sizes: [[1668, 2224]],
  },
  APP_IPAD_97: {
    family: "ipad",
    label: 'iPad 9.7" (1536×2048)',
    shortLabel: 'iPad 9.7"',
    sizes: [[1536, 2048]],
  },
  APP_DESKTOP: {
    family: "mac",
    label: "Mac Desktop",
    shortLabel: "Mac",
    sizes: [
      [2880, 1800],
      [2560, 1600],
      [1440, 900],
      [1280, 800],
    ],
  },
  APP_WATCH_ULTRA: {
    family: "watch",
    label: "Apple Watch Ultra (422×514 / 410×502)",
    shortLabel: "Apple Watch Ultra",
    sizes: [
      [422, 514],
      [410, 502],
    ],
  },
  APP_WATCH_SERIES_10: {
    family: "watch",
    label: "Apple Watch Series 10+ (416×496)",
    shortLabel: "Apple Watch Series 10+",
    sizes: [[416, 496]],
  },
  APP_WATCH_SERIES_7: {
    family: "watch",
    label: "Apple Watch Series 7–9 (396×484)",
    shortLabel: "Apple Watch Series 7–9",
    sizes: [[396, 484]],
  },
  APP_WATCH_SERIES_4: {
    family: "watch",
    label: "Apple Watch Series 4–6 / SE (368×448)",
    shortLabel: "Apple Watch Series 4–6 / SE",
    sizes: [[368, 448]],
  },
  APP_WATCH_SERIES_3: {
    family: "watch",
    label: "Apple Watch Series 3 (312×390)",
    shortLabel: "Apple Watch Series 3",
    sizes: [[312, 390]],
  },
  CREATIVE_PRODUCT_PAGE_HEADER: {
    family: "creative",
    label: "Product Page Header (3840×1646)",
    shortLabel: "Product Page Header",
    sizes: [
      [3840, 1646],
      [5244, 2950],
    ],
  },
  CREATIVE_SEARCH_RESULTS: {
    family: "creative",
    label: "Search Results (3:2, 1920×1280–3840×2560)",
    shortLabel: "Search Results",
    sizes: [
      [3840, 2560],
      [1920, 1280],
      [5244, 2950],
    ],
  },
  CREATIVE_HEADER_AND_SEARCH: {
    family: "creative",
    label: "Header & Search Results (5244×2950)",
    shortLabel: "Header & Search Results",
    sizes: [[5244, 2950]],
  },
  APP_APPLE_TV: { family: "other", label: "Apple TV", shortLabel: "Apple TV", sizes: [] },
  APP_APPLE_VISION_PRO: {
    family: "other",
    label: "Apple Vision Pro",
    shortLabel: "Apple Vision Pro",
    sizes: [],
  },
} as const satisfies Record<string, DisplayTypeSpec>;

/** A device and size for which App Store Connect keeps a set of screenshots, or a creative asset. */
export type ASCDisplayType = keyof typeof SPECS;

export const ASC_DISPLAY_TYPES = Object.keys(SPECS) as readonly ASCDisplayType[];

/** In the order of the picker. */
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

/** In the order of the menus. */
const creativeCases = USER_SELECTABLE.filter(isCreativeAsset);

/** The places of the asset library that a creative asset fills. */
const PLACEMENT_TYPES: Readonly<Partial<Record<ASCDisplayType, readonly ASCPlacementType[]>>> = {
  CREATIVE_PRODUCT_PAGE_HEADER: ["PRODUCT_PAGE_HEADER_ASSET"],
  CREATIVE_SEARCH_RESULTS: ["APP_STORE_SEARCH_RESULTS_ASSET"],
  CREATIVE_HEADER_AND_SEARCH: ["PRODUCT_PAGE_HEADER_ASSET", "APP_STORE_SEARCH_RESULTS_ASSET"],
};

const UPLOAD_CAVEATS: Readonly<Partial<Record<Family, Wording>>> = {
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
  family: (type: ASCDisplayType): Family => SPECS[type].family,
  label: (type: ASCDisplayType): string => SPECS[type].label,
  shortLabel: (type: ASCDisplayType): string => SPECS[type].shortLabel,
  acceptedPortraitSizes: (type: ASCDisplayType): DisplayTypeSpec["sizes"] => SPECS[type].sizes,
  allowedPlatforms,
  acceptsPlatform,
  userSelectableCases,
  acceptedSizeDescription,
  hasFixedOrientation,
  uploadCaveat: (type: ASCDisplayType): Wording | undefined => UPLOAD_CAVEATS[SPECS[type].family],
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
  const spec: DisplayTypeSpec = SPECS[type];
  return spec.apiValue ?? type;
}

function allowedPlatforms(type: ASCDisplayType): readonly ASCPlatform[] {
  if (type === "APP_APPLE_TV") return ["TV_OS"];
  if (type === "APP_APPLE_VISION_PRO") return ["VISION_OS"];
  return SPECS[type].family === "mac" ? ["MAC_OS"] : ["IOS"];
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
  const { family, sizes }: DisplayTypeSpec = SPECS[type];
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
  return ["mac", "watch", "creative"].includes(SPECS[type].family);
}

function accepts(type: ASCDisplayType, exactWidth: number, exactHeight: number): boolean {
  const width = Math.round(exactWidth);
  const height = Math.round(exactHeight);
  if (type === "CREATIVE_SEARCH_RESULTS") {
    if (width * 2 === height * 3 && width >= 1920 && width <= 3840) return true;
  }
  const { sizes }: DisplayTypeSpec = SPECS[type];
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
  return SPECS[type].family === "creative";
}

/** The canvas of a new row for a creative asset. */
function creativeCanvasSize(type: ASCDisplayType): Size | undefined {
  const [first] = SPECS[type].sizes;
  return isCreativeAsset(type) && first ? { width: first[0], height: first[1] } : undefined;
}

/** Two types that share a slot can't both be uploaded for one language. */
function uploadSlotKeys(type: ASCDisplayType): readonly string[] {
  return PLACEMENT_TYPES[type] ?? [appStoreConnectValue(type)];
}
