/** The device models that ship with the application, in the order of every list made from them. */
import type { DeviceCategory } from "./DeviceCategory.ts";
import type { DeviceModelSpec } from "./DeviceFrame.ts";
import type { DeviceFrameFamily } from "./DeviceFrameFamily.ts";
import { DeviceFrameImageSpec } from "./DeviceFrameImageSpec.ts";
import { RectangleCornerRadii } from "./RectangleCornerRadii.ts";

/**
 * One row of the catalog, which makeGroup expands into a group with frames for each colour.
 */
export interface DeviceFrameCatalogEntry {
  /** Part of the frame ids, which documents and settings store. */
  readonly groupId: string;
  readonly modelName: string;
  readonly family: DeviceFrameFamily;
  /**
   * An imported screenshot gets a dedicated, used or default frame only if this equals the
   * screenshot's category.
   */
  readonly fallbackCategory: DeviceCategory;
  /**
   * Each name becomes a colour group, in this order. Lower-cased and without spaces it is also
   * part of the frame ids, so renaming a colour changes ids, and two names that differ only in
   * case or spaces would collide. Watch names must start with the finish and then the band, as
   * WatchVariant splits them in that order.
   */
  readonly colors: readonly string[];
  /** The geometry of the upright picture, or of the one picture of a landscape-only model. */
  readonly baseSpec: DeviceFrameImageSpec;
  /**
   * When set, each colour gets a landscape frame only, and baseSpec is used as it stands, without
   * a turn.
   */
  readonly landscapeOnly?: boolean;
  /** The clockwise turn that makes the landscape frame out of the upright picture. */
  readonly landscapeRotationDegrees?: number;
  /**
   * Width by height as text. Models may share one: "1206x2622" stands on three iPhones, so it
   * doesn't identify a model by itself.
   */
  readonly suggestedSizePreset?: string;
  readonly isCategoryDefault?: boolean;
  /** The model is the one frame for screenshots of its suggested size, either way up. */
  readonly claimsSuggestedSize?: boolean;
  /**
   * Copied to both orientations of every colour of the model.
   */
  readonly iconOverride?: string;
  /**
   * Its presence leaves the frames without an image name, as they are drawn from the 3D model
   * instead.
   */
  readonly modelSpec?: DeviceModelSpec;
}

/**
 * The arguments are frame width and height, then the left, top, right and bottom margins, then the
 * corner radius. Margins are distances from the frame's own edges, not coordinates, so right and
 * bottom are not the screen's far corner.
 */
const { make: spec } = DeviceFrameImageSpec;
/**
 * The order is top left, bottom left, bottom right, top right: the left corners are nearly square
 * and the right ones strongly rounded.
 */
const iphoneDuoCoverScreenCorners = RectangleCornerRadii.make(14, 14, 150, 150);

/**
 * The margins leave 1350 - 2 * 72 = 1206 by 2760 - 2 * 69 = 2622, which is the suggested size of
 * the models that use it. Changing a margin alone would break that match.
 */
const iphone17Spec = spec(1350, 2760, 72, 69, 72, 69, 165);
const iphone17ProMaxSpec = spec(1470, 3000, 75, 66, 75, 66, 170);
const iphoneAirSpec = spec(1380, 2880, 60, 72, 60, 72, 165);
/**
 * Leaves 2247 - 240 = 2007 by 3093 - 240 = 2853, the size that this model claims for its
 * screenshots.
 */
const iphoneDuoInnerSpec = spec(2247, 3093, 120, 120, 120, 120, 145);
const iphoneDuoOuterSpec = spec(1574, 2194, 88, 80, 88, 80, iphoneDuoCoverScreenCorners);
/**
 * The same 1398 by 2034 screen as in the closed picture, moved right by a left margin of 1570. The
 * frame is landscape while its screen stays upright.
 */
const iphoneDuoOuterOpenSpec = spec(3056, 2194, 1570, 80, 88, 80, iphoneDuoCoverScreenCorners);
/**
 * Only the top corners are rounded; the bottom ones are 0 and therefore stay square when the clip
 * radii are scaled.
 */
const macbookAir13Spec = spec(3220, 2100, 330, 218, 330, 218, RectangleCornerRadii.top(34));
const macbookPro14Spec = spec(3944, 2564, 460, 300, 460, 300, RectangleCornerRadii.top(40));
const macbookPro16Spec = spec(4340, 2860, 442, 313, 442, 313, RectangleCornerRadii.top(38));
/**
 * The bottom margin of 1360 is far larger than the top one of 160, so the screen sits high in the
 * picture: 4480 by 2520 within 4760 by 4040.
 */
const imac24Spec = spec(4760, 4040, 140, 160, 140, 1360, 0);
const ipadPro11Spec = spec(1880, 2640, 106, 110, 106, 110, 55);
const ipadPro13Spec = spec(2300, 3000, 118, 124, 118, 124, 54);
const appleWatchUltra3Spec = spec(1800, 2880, 213, 612, 213, 612, 480);
/**
 * These measures needn't be whole pixels. Margins and radii are divided by the frame's own size
 * before use, so only their proportions count: 7.6025 / 148.05 puts the left edge at about 5
 * percent of the width.
 */
const iphone16ModelSpec = spec(148.05, 300, 7.6025, 6.653, 7.6025, 6.653, 18);

/**
 * Spread into the modelSpec of both 3D entries, so a change here moves both. A field written after
 * the spread overrides the shared value.
 */
const MODEL_POSE = {
  targetBodyHeight: 2.05,
  cameraDistance: 5.4,
  baseYawDegrees: 0,
  defaultPitch: -22,
  defaultYaw: -14,
};

const IPHONE_18_COLORS = ["Black", "Burgundy", "Glacier", "Silver"];
/**
 * Shared by all three Duo entries, so their colour ids end alike. The import test relies on this:
 * a closed frame in Star White leads to the inner frame in Star White.
 */
const IPHONE_DUO_COLORS = ["Night Sky", "Star White"];
const IPHONE_17_PRO_COLORS = ["Cosmic Orange", "Deep Blue", "Silver"];
const IPAD_COLORS = ["Silver", "Space Gray"];

/**
 * Each groupId must be unique, since all ids of the model start with it. An upright model with
 * pictures states the turn for its landscape frame, 90 or 270 degrees. The 3D entries state none,
 * so their geometry is turned by the default 270 and their frames carry no rotation.
 */
export const CATALOG_ENTRIES: readonly DeviceFrameCatalogEntry[] = [
  {
    groupId: "iphone18pro",
    modelName: "iPhone 18 Pro",
    family: "iPhone",
    fallbackCategory: "iphone",
    colors: IPHONE_18_COLORS,
    baseSpec: iphone17Spec,
    landscapeRotationDegrees: 270,
    suggestedSizePreset: "1206x2622",
  },
  {
    groupId: "iphone18promax",
    modelName: "iPhone 18 Pro Max",
    family: "iPhone",
    fallbackCategory: "iphone",
    colors: IPHONE_18_COLORS,
    baseSpec: iphone17ProMaxSpec,
    landscapeRotationDegrees: 270,
    suggestedSizePreset: "1320x2868",
  },
  {
    groupId: "iphoneduo",
    modelName: "iPhone Duo",
    family: "iPhone",
    fallbackCategory: "iphone",
    colors: IPHONE_DUO_COLORS,
    baseSpec: iphoneDuoInnerSpec,
    landscapeRotationDegrees: 90,
    suggestedSizePreset: "2007x2853",
    claimsSuggestedSize: true,
  },
  {
    groupId: "iphoneduoclosed",
    modelName: "iPhone Duo (Closed)",
    family: "iPhone",
    fallbackCategory: "iphone",
    colors: IPHONE_DUO_COLORS,
    baseSpec: iphoneDuoOuterSpec,
    landscapeRotationDegrees: 270,
    suggestedSizePreset: "1398x2034",
    claimsSuggestedSize: true,
  },
  {
    groupId: "iphoneduoopen",
    modelName: "iPhone Duo (Open, Back)",
    family: "iPhone",
    fallbackCategory: "iphone",
    colors: IPHONE_DUO_COLORS,
    baseSpec: iphoneDuoOuterOpenSpec,
    landscapeOnly: true,
  },
  {
    groupId: "iphone17",
    modelName: "iPhone 17",
    family: "iPhone",
    fallbackCategory: "iphone",
    colors: ["Black", "Lavender", "Mist Blue", "Sage", "White"],
    baseSpec: iphone17Spec,
    landscapeRotationDegrees: 270,
    suggestedSizePreset: "1206x2622",
    isCategoryDefault: true,
  },
  {
    groupId: "iphone17pro",
    modelName: "iPhone 17 Pro",
    family: "iPhone",
    fallbackCategory: "iphone",
    colors: IPHONE_17_PRO_COLORS,
    baseSpec: iphone17Spec,
    landscapeRotationDegrees: 270,
    suggestedSizePreset: "1206x2622",
  },
  {
    groupId: "iphone17promax",
    modelName: "iPhone 17 Pro Max",
    family: "iPhone",
    fallbackCategory: "iphone",
    colors: IPHONE_17_PRO_COLORS,
    baseSpec: iphone17ProMaxSpec,
    landscapeRotationDegrees: 270,
    suggestedSizePreset: "1320x2868",
  },
  {
    groupId: "iphoneair",
    modelName: "iPhone Air",
    family: "iPhone",
    fallbackCategory: "iphone",
    colors: ["Cloud White", "Light Gold", "Sky Blue", "Space Black"],
    baseSpec: iphoneAirSpec,
    landscapeRotationDegrees: 270,
    suggestedSizePreset: "1260x2736",
  },
  {
    groupId: "iphone16model",
    modelName: "iPhone 17 (3D)",
    family: "iPhone",
    fallbackCategory: "iphone",
    colors: ["Default"],
    baseSpec: iphone16ModelSpec,
    modelSpec: {
      ...MODEL_POSE,
      resourceName: "Iphone_17_pro",
      screenMaterialName: "Screen_BG",
      screenRenderingMode: "replaceMaterial",
      screenUVPadding: 0.03,
      screenUVOffsetY: -0.02,
    },
  },
  {
    groupId: "iphone17promaxmodel",
    modelName: "iPhone 17 Pro Max (3D)",
    family: "iPhone",
    fallbackCategory: "iphone",
    colors: ["Default"],
    baseSpec: iphone17ProMaxSpec,
    suggestedSizePreset: "1320x2868",
    modelSpec: {
      ...MODEL_POSE,
      resourceName: "iphone_17_pro_max",
      screenMaterialName: "Display",
      screenRenderingMode: "overlayPlane",
      screenUVPadding: 0,
      screenUVOffsetY: 0,
    },
  },
  {
    groupId: "ipadpro11",
    modelName: 'iPad Pro 11"',
    family: "iPad",
    fallbackCategory: "ipadPro11",
    colors: IPAD_COLORS,
    baseSpec: ipadPro11Spec,
    landscapeRotationDegrees: 270,
    suggestedSizePreset: "1668x2420",
  },
  {
    groupId: "ipadpro13",
    modelName: 'iPad Pro 13"',
    family: "iPad",
    fallbackCategory: "ipadPro13",
    colors: IPAD_COLORS,
    baseSpec: ipadPro13Spec,
    landscapeRotationDegrees: 270,
    suggestedSizePreset: "2064x2752",
  },
  {
    groupId: "macbookair13",
    modelName: 'MacBook Air 13"',
    family: "Mac",
    fallbackCategory: "macbook",
    colors: ["Midnight"],
    baseSpec: macbookAir13Spec,
    landscapeOnly: true,
    suggestedSizePreset: "2560x1600",
  },
  {
    groupId: "macbookpro14",
    modelName: 'MacBook Pro 14"',
    family: "Mac",
    fallbackCategory: "macbook",
    colors: ["Silver"],
    baseSpec: macbookPro14Spec,
    landscapeOnly: true,
    suggestedSizePreset: "2880x1800",
  },
  {
    groupId: "macbookpro16",
    modelName: 'MacBook Pro 16"',
    family: "Mac",
    fallbackCategory: "macbook",
    colors: ["Silver"],
    baseSpec: macbookPro16Spec,
    landscapeOnly: true,
    suggestedSizePreset: "2880x1800",
  },
  {
    groupId: "applewatchultra3",
    modelName: "Apple Watch Ultra 3",
    family: "Watch",
    fallbackCategory: "invisible",
    colors: [
      "Black Alpine Loop Black",
      "Black Alpine Loop Light Blue",
      "Natural Alpine Loop Light Blue",
      "Natural Alpine Loop Terra Cotta",
      "Black Milanese Loop",
      "Natural Milanese Loop",
      "Black Ocean Band Anchor Blue",
      "Black Ocean Band Black",
      "Natural Ocean Band Anchor Blue",
      "Natural Ocean Band Neon Green",
      "Black Trail Loop Black Charcoal",
      "Natural Trail Loop Blue Bright Blue",
      "Natural Trail Loop Green Neon",
    ],
    baseSpec: appleWatchUltra3Spec,
    landscapeRotationDegrees: 90,
    suggestedSizePreset: "422x514",
    iconOverride: "applewatch",
  },
  {
    groupId: "imac24",
    modelName: 'iMac 24"',
    family: "Mac",
    fallbackCategory: "macbook",
    colors: ["Silver"],
    baseSpec: imac24Spec,
    landscapeOnly: true,
    suggestedSizePreset: "2880x1800",
  },
];
