import type { Size } from "../core/geometry.ts";

export const DEVICE_CATEGORIES = [
  "iphone",
  "ipadPro11",
  "ipadPro13",
  "macbook",
  "android",
  "pixel9",
  "androidTablet",
  "invisible",
] as const;
export type DeviceCategory = (typeof DEVICE_CATEGORIES)[number];

/** A generic device in base units, some 3.077 to a millimetre of the real one. */
interface DeviceKind {
  /** An English text, translated for display. */
  readonly label: string;
  readonly icon: string;
  readonly suggestedSizePreset: string;
  /** The body's size without side buttons. */
  readonly bodyDimensions: Size;
  /** How far side buttons stand out of each long side. */
  readonly buttonDepth: number;
  /** The widths between the body's edge and the screen: left and right, top and bottom. */
  readonly bezels: { readonly lr: number; readonly tb: number };
  readonly bodyCornerRadius: number;
  readonly screenCornerRadius: number;
}

const KINDS: Readonly<Record<DeviceCategory, DeviceKind>> = {
  iphone: {
    label: "iPhone",
    icon: "iphone",
    suggestedSizePreset: "1206x2622",
    bodyDimensions: { width: 220, height: 468 },
    buttonDepth: 2.5,
    bezels: { lr: 4.34, tb: 4.43 },
    bodyCornerRadius: 34,
    screenCornerRadius: 33,
  },
  ipadPro11: {
    label: 'iPad Pro 11"',
    icon: "ipad",
    suggestedSizePreset: "1668x2420",
    bodyDimensions: { width: 546, height: 768 },
    buttonDepth: 0,
    bezels: { lr: 26.5, tb: 25.8 },
    bodyCornerRadius: 55,
    screenCornerRadius: 29,
  },
  ipadPro13: {
    label: 'iPad Pro 13"',
    icon: "ipad",
    suggestedSizePreset: "2064x2752",
    bodyDimensions: { width: 663, height: 867 },
    buttonDepth: 0,
    bezels: { lr: 27, tb: 26 },
    bodyCornerRadius: 55,
    screenCornerRadius: 29,
  },
  macbook: {
    label: "MacBook",
    icon: "laptopcomputer",
    suggestedSizePreset: "2880x1800",
    bodyDimensions: { width: 640, height: 420 },
    buttonDepth: 0,
    bezels: { lr: 40, tb: 40 },
    bodyCornerRadius: 20,
    screenCornerRadius: 10,
  },
  android: {
    label: "Android Phone",
    icon: "iphone.gen3",
    suggestedSizePreset: "1080x1920",
    bodyDimensions: { width: 221, height: 470 },
    buttonDepth: 2.5,
    bezels: { lr: 4, tb: 4 },
    bodyCornerRadius: 30,
    screenCornerRadius: 28,
  },
  pixel9: {
    label: "Abstract Pixel 9",
    icon: "iphone.gen3",
    suggestedSizePreset: "1280x2856",
    bodyDimensions: { width: 226, height: 482 },
    buttonDepth: 0,
    bezels: { lr: 10, tb: 10 },
    bodyCornerRadius: 38,
    screenCornerRadius: 28,
  },
  androidTablet: {
    label: "Android Tablet",
    icon: "ipad.gen2",
    suggestedSizePreset: "1200x1920",
    bodyDimensions: { width: 508, height: 782 },
    buttonDepth: 0,
    bezels: { lr: 18, tb: 18 },
    bodyCornerRadius: 40,
    screenCornerRadius: 20,
  },
  invisible: {
    label: "Invisible",
    icon: "rectangle.dashed",
    suggestedSizePreset: "1206x2622",
    bodyDimensions: { width: 220, height: 468 },
    buttonDepth: 0,
    bezels: { lr: 0, tb: 0 },
    bodyCornerRadius: 0,
    screenCornerRadius: 0,
  },
};

export const DeviceCategory = {
  allCases: DEVICE_CATEGORIES,
  label: (category: DeviceCategory) => KINDS[category].label,
  icon: (category: DeviceCategory) => KINDS[category].icon,
  suggestedSizePreset: (category: DeviceCategory) => KINDS[category].suggestedSizePreset,
  bodyDimensions: (category: DeviceCategory) => KINDS[category].bodyDimensions,
  buttonDepth: (category: DeviceCategory) => KINDS[category].buttonDepth,
  bezels: (category: DeviceCategory) => KINDS[category].bezels,
  bodyCornerRadius: (category: DeviceCategory) => KINDS[category].bodyCornerRadius,
  screenCornerRadius: (category: DeviceCategory) => KINDS[category].screenCornerRadius,
  baseDimensions,
};

/** The whole box, side buttons included. */
function baseDimensions(category: DeviceCategory): Size {
  const { bodyDimensions, buttonDepth } = KINDS[category];
  return { width: bodyDimensions.width + 2 * buttonDepth, height: bodyDimensions.height };
}
