/**
 * The records of a project document. They are plain data; what each can do stands in the module of
 * its name beside this file (`ScreenshotRow.ts`, `CanvasShapeModel.ts`).
 *
 * Row units: a shape's frame is its unrotated frame, x from the left edge of the row's first
 * screenshot across all of them, y downward, one unit a pixel of the exported screenshot.
 * An absent optional field means its default.
 */
import type { Stored } from "../core/json.ts";
import type { StringMap } from "../core/StringMap.ts";

export const BACKGROUND_STYLES = ["color", "gradient", "image"] as const;
export type BackgroundStyle = (typeof BACKGROUND_STYLES)[number];

export const GRADIENT_TYPES = ["linear", "radial", "angular"] as const;
export type GradientType = (typeof GRADIENT_TYPES)[number];

export const IMAGE_FILL_MODES = ["fill", "fit", "stretch", "tile"] as const;
export type ImageFillMode = (typeof IMAGE_FILL_MODES)[number];

export const DEVICE_BODY_FINISHES = ["matte", "glossy"] as const;
export type DeviceBodyFinish = (typeof DEVICE_BODY_FINISHES)[number];

export const SHAPE_TYPES = [
  "rectangle",
  "circle",
  "star",
  "text",
  "image",
  "device",
  "svg",
] as const;
export type ShapeType = (typeof SHAPE_TYPES)[number];

export const TEXT_ALIGNS = ["left", "center", "right"] as const;
export type TextAlign = (typeof TEXT_ALIGNS)[number];

export const TEXT_VERTICAL_ALIGNS = ["top", "center", "bottom"] as const;
export type TextVerticalAlign = (typeof TEXT_VERTICAL_ALIGNS)[number];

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

/** sRGB components and opacity, each from 0 to 1. */
export interface CodableColor {
  readonly red: number;
  readonly green: number;
  readonly blue: number;
  readonly opacity: number;
}

export interface GradientColorStop extends Stored {
  readonly id: string;
  readonly colorData: CodableColor;
  /** 0 at the start of the gradient, 1 at its end. */
  readonly location: number;
}

export interface GradientConfig extends Stored {
  /** Ascending by location, except while a stop is dragged. */
  readonly stops: readonly GradientColorStop[];
  /** Degrees clockwise; 0 points up. */
  readonly angle: number;
  readonly gradientType: GradientType;
  /** The centre as fractions of the painted area. */
  readonly centerX: number;
  readonly centerY: number;
}

export interface BackgroundImageSource extends Stored {
  readonly fileName?: string;
  readonly svgContent?: string;
}

/** A picture fill. Where both a file and markup are set, the file wins. */
export interface BackgroundImageConfig extends Stored {
  readonly fileName?: string;
  readonly svgContent?: string;
  /** By language code: the picture drawn there in place of the base one. */
  readonly localeImages: StringMap<BackgroundImageSource>;
  readonly fillMode: ImageFillMode;
  readonly opacity: number;
  readonly tileSpacingX: number;
  readonly tileSpacingY: number;
  readonly tileOffsetX: number;
  readonly tileOffsetY: number;
  readonly tileScaleX: number;
  readonly tileScaleY: number;
}

/** What an area is painted with. A picture lies over a colour, which shows wherever it doesn't. */
export type Fill =
  | { readonly style: "color"; readonly color: CodableColor }
  | { readonly style: "gradient"; readonly gradient: GradientConfig }
  | {
      readonly style: "image";
      readonly image: BackgroundImageConfig;
      readonly color: CodableColor;
    };

/** How a picture is zoomed and moved inside its frame; absent for the identity. */
export interface ImageCrop extends Stored {
  /** Zoom over the size that just covers the frame. */
  readonly scale: number;
  /** The picture's centre from the frame's, as fractions of the frame along the shape's own axes. */
  readonly offsetX: number;
  readonly offsetY: number;
}

export interface ShadowConfig extends Stored {
  readonly enabled?: boolean;
  readonly colorData?: CodableColor;
  /** The standard deviation of the blur, in row units. */
  readonly radius?: number;
  readonly offsetX?: number;
  readonly offsetY?: number;
  readonly opacity?: number;
}

export interface DeviceBodyMaterial extends Stored {
  readonly finish?: DeviceBodyFinish;
}

export interface DeviceLighting extends Stored {
  readonly ambientIntensity?: number;
  readonly keyIntensity?: number;
  readonly rimIntensity?: number;
}

/** One shape of any kind: its type decides which fields mean anything. */
export interface CanvasShapeModel extends Stored {
  readonly id: string;
  readonly type: ShapeType;
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly height: number;
  /** Degrees clockwise about the centre of the frame, from 0 to 360. */
  readonly rotation: number;
  readonly borderRadius: number;
  /** The fill, the text colour or the tint of artwork. */
  readonly colorData: CodableColor;
  /** 0 to 1. */
  readonly opacity: number;

  readonly text?: string;
  /** Base64 of an RTF text with the same characters in styled runs. */
  readonly richText?: string;
  readonly fontName?: string;
  readonly fontSize?: number;
  readonly fontWeight?: number;
  readonly textAlign?: TextAlign;
  readonly textVerticalAlign?: TextVerticalAlign;
  readonly italic?: boolean;
  readonly uppercase?: boolean;
  readonly letterSpacing?: number;
  /** Used only while `lineHeightMultiple` is unset. */
  readonly lineSpacing?: number;
  readonly lineHeightMultiple?: number;
  /** The key that this text shares with others; the shape's id when absent. */
  readonly translationKey?: string;
  readonly shrinkToFit?: boolean;

  readonly imageFileName?: string;
  readonly imageCrop?: ImageCrop;

  readonly deviceCategory?: DeviceCategory;
  readonly deviceBodyColorData?: CodableColor;
  readonly deviceFrameId?: string;
  readonly screenshotFileName?: string;
  /** Degrees; only 3D frames turn. */
  readonly devicePitch?: number;
  readonly deviceYaw?: number;
  readonly deviceBodyMaterial?: DeviceBodyMaterial;
  readonly deviceLighting?: DeviceLighting;
  readonly hideCameraCutout?: boolean;

  readonly shadow?: ShadowConfig;

  readonly svgContent?: string;
  /** Paint the artwork in `colorData`, keeping only its coverage. */
  readonly svgUseColor?: boolean;

  readonly outlineColorData?: CodableColor;
  readonly outlineWidth?: number;

  readonly textBackgroundColorData?: CodableColor;
  readonly textBackgroundCornerRadius?: number;
  readonly textBackgroundPadding?: number;
  readonly textBackgroundOutlineColorData?: CodableColor;
  readonly textBackgroundOutlineWidth?: number;
  readonly textBackgroundOpacity?: number;

  readonly starPointCount?: number;
  readonly fillStyle?: BackgroundStyle;
  readonly fillGradientConfig?: GradientConfig;
  readonly fillImageConfig?: BackgroundImageConfig;
  /** Cut to the screenshot that owns the shape. */
  readonly clipToTemplate?: boolean;
  readonly isLocked?: boolean;
}

/** A background's fill as it is kept: the settings of every style, the one that shows named. */
export interface BackgroundPaint {
  readonly backgroundColor: CodableColor;
  readonly backgroundStyle: BackgroundStyle;
  readonly gradientConfig: GradientConfig;
  readonly backgroundImageConfig: BackgroundImageConfig;
}

/** What paints the background of a row or of one screenshot. */
export interface BackgroundFields extends BackgroundPaint {
  /** The standard deviation of a blur over the painted background, in row units. */
  readonly backgroundBlur: number;
}

export interface ScreenshotTemplate extends BackgroundFields, Stored {
  readonly id: string;
  /** While false the row's background shows and the fields here only keep their values. */
  readonly overrideBackground: boolean;
}

/** Equally sized screenshots side by side, with one list of shapes, the first at the back. */
export interface ScreenshotRow extends BackgroundFields, Stored {
  readonly id: string;
  readonly label: string;
  readonly templates: readonly ScreenshotTemplate[];
  readonly templateWidth: number;
  readonly templateHeight: number;
  readonly defaultDeviceBodyColorData: CodableColor;
  readonly defaultDeviceCategory?: DeviceCategory;
  /** Paint a gradient or picture once across all screenshots. */
  readonly spanBackgroundAcrossRow: boolean;
  readonly defaultDeviceFrameId?: string;
  readonly hiddenShapeTypes: readonly ShapeType[];
  readonly showBorders: boolean;
  readonly shapes: readonly CanvasShapeModel[];
  readonly isLabelManuallySet: boolean;
  readonly isCollapsed: boolean;
  readonly excludeFromAppStoreConnect: boolean;
}

export interface LocaleDefinition extends Stored {
  readonly code: string;
  readonly label: string;
}

/** What automatic fitting added to a translated text, so that it can be taken back. */
export interface TextAutoFitContribution extends Stored {
  readonly offsetY: number;
  readonly addedHeight: number;
  readonly fontSize?: number;
}

/** What one language changes of a shape or a text; an absent field leaves the base in force. */
export interface ShapeLocaleOverride extends Stored {
  readonly offsetX?: number;
  readonly offsetY?: number;
  readonly offsetWidth?: number;
  readonly offsetHeight?: number;
  readonly text?: string;
  readonly richText?: string;
  readonly clearsRichText?: boolean;
  readonly fontName?: string;
  readonly fontSize?: number;
  readonly fontWeight?: number;
  readonly textAlign?: TextAlign;
  readonly italic?: boolean;
  readonly uppercase?: boolean;
  readonly letterSpacing?: number;
  readonly lineSpacing?: number;
  readonly lineHeightMultiple?: number;
  readonly overrideImageFileName?: string;
  readonly imageCrop?: ImageCrop;
  readonly autoFit?: TextAutoFitContribution;
}

/** By shape id (looks) or text key (texts). */
export type LocaleOverrides = StringMap<ShapeLocaleOverride>;

export interface LocaleState extends Stored {
  /** The first is the base language; the others store only what differs. */
  readonly locales: readonly LocaleDefinition[];
  readonly activeLocaleCode: string;
  /** By language code. */
  readonly overrides: StringMap<LocaleOverrides>;
}

export interface ProjectData extends Stored {
  readonly rows: readonly ScreenshotRow[];
  /** Absent until an edit first changes languages or overrides. */
  readonly localeState?: LocaleState;
  /** Seconds since 2001-01-01 00:00 UTC. */
  readonly modifiedAt: number;
  readonly name?: string;
  readonly palette: readonly CodableColor[];
}
