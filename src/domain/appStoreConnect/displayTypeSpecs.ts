/**
 * Holds the table of display types, each with its family, its labels and the pixel sizes accepted
 * for it. The keys of the table are the names of the types, and an entry may point to an older
 * type whose name is used for the upload. Sizes don't identify a type: 640×960 stands under two
 * iPhone types, and 5244×2950 under all three creative ones. Code that goes from a size to a type
 * therefore has to choose among several, for instance by family.
 */
export type DisplayFamily = "iphone" | "ipad" | "mac" | "watch" | "creative" | "other";

/**
 * The shape that each entry is checked against. The table is declared with "as const satisfies",
 * so its entries keep their literal types, and one without apiValue has no such property at all;
 * code that reads apiValue from an arbitrary entry should view it as a DisplayTypeSpec first. The
 * compiler sees apiValue as plain text, so a new one has to be checked by hand against the keys.
 * Those in the table lead to an entry that has no apiValue itself, so one step is enough:
 * APP_IPHONE_69 goes to APP_IPHONE_67 and ends there.
 */
export interface DisplayTypeSpec {
  /**
   * The two types of family "other" have an empty list of sizes, so code that takes the first size
   * must be ready to find none.
   */
  readonly family: DisplayFamily;
  /**
   * Text for display, not a source of sizes: the label of APP_IPHONE_61 names two sizes while its
   * list has a third, 1080×2340. A change to a list of sizes may call for a change to the label
   * too, as nothing ties the two together.
   */
  readonly label: string;
  /**
   * The name without the sizes. It still has to tell similar types apart, which is why the M4
   * models keep their suffix: without it, both 11-inch iPad Pro types would read the same.
   */
  readonly shortLabel: string;
  /** Upright for phones, tablets and watches, wide for the others. */
  readonly sizes: readonly (readonly [width: number, height: number])[];
  /** The older type under whose name this one is uploaded. */
  readonly apiValue?: string;
}

/** What App Store Connect keeps sets for, each with the sizes of pictures that it takes. */
export const DISPLAY_TYPE_SPECS = {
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
