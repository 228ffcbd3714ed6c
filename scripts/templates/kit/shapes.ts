/** Shapes as a designer writes them down: in pixels of the screenshot, colours as hex texts. */
import { DeviceCategory } from "#domain/deviceFrames/DeviceCategory.ts";
import { DeviceFrame } from "#domain/deviceFrames/DeviceFrame.ts";
import { DeviceFrameCatalog } from "#domain/deviceFrames/DeviceFrameCatalog.ts";
import { CodableColor } from "#domain/document/fills/CodableColor.ts";
import type { GradientConfig } from "#domain/document/fills/GradientConfig.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import type { DeviceLighting } from "#domain/document/shapes/DeviceLighting.ts";
import type { ShadowConfig } from "#domain/document/shapes/ShadowConfig.ts";
import type { ShapeType } from "#domain/document/shapes/shapeTypes.ts";
import type { TextAlign, TextVerticalAlign } from "#domain/document/shapes/textAligns.ts";
import { RichText } from "#domain/text/RichText.ts";
import { color, drawing, paintFields, type Hex, type Paint } from "./fills.ts";
import { fontSelection } from "./fonts.ts";

/** A shape without its id, which follows from its place in the document. */
export interface ShapeDesign {
  readonly model: Omit<CanvasShapeModel, "id">;
  /** The picture of a device or image, by its name among the template's pictures. */
  readonly picture?: string;
}

interface Place {
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly height: number;
  readonly rotation?: number;
  readonly opacity?: number;
  readonly shadow?: ShadowConfig;
}

interface Outline {
  readonly outline?: readonly [Hex, width: number];
}

interface FilledPlace extends Place, Outline {
  readonly fill: Paint;
  readonly radius?: number;
}

const CLEAR = CodableColor.make(0, 0, 0, 0);

/** Light from above: the blur, how far down it falls, how dark and in which colour. */
export function shadow(radius: number, offsetY: number, opacity: number, hex?: Hex): ShadowConfig {
  return {
    enabled: true,
    colorData: hex ? color(hex) : CodableColor.black,
    radius,
    offsetX: 0,
    offsetY,
    opacity,
  };
}

function place(type: ShapeType, at: Place): Omit<CanvasShapeModel, "id"> {
  return {
    type,
    x: at.x,
    y: at.y,
    width: at.width,
    height: at.height,
    rotation: ((at.rotation ?? 0) + 360) % 360,
    borderRadius: 0,
    colorData: CLEAR,
    opacity: at.opacity ?? 1,
    ...(at.shadow && { shadow: at.shadow }),
  };
}

function outlineFields({ outline }: Outline): Partial<CanvasShapeModel> {
  return outline ? { outlineColorData: color(outline[0]), outlineWidth: outline[1] } : {};
}

function filled(type: ShapeType, at: FilledPlace): ShapeDesign {
  const fill = paintFields(at.fill);
  return {
    model: {
      ...place(type, at),
      borderRadius: at.radius ?? 0,
      colorData: fill.color,
      ...(fill.style !== "color" && { fillStyle: fill.style }),
      ...(fill.gradient && { fillGradientConfig: fill.gradient }),
      ...(fill.picture && { fillImageConfig: fill.picture }),
      ...outlineFields(at),
    },
  };
}

export function rect(at: FilledPlace): ShapeDesign {
  return filled("rectangle", at);
}

/** A band across the first screenshots, in a piece for each that goes where its screenshot goes. */
export function band(
  count: number,
  width: number,
  at: Pick<FilledPlace, "y" | "height" | "fill">,
): ShapeDesign[] {
  return Array.from({ length: count }, (_, index) => rect({ ...at, x: index * width, width }));
}

export function ellipse(at: FilledPlace): ShapeDesign {
  return filled("circle", at);
}

export function circle(
  centerX: number,
  centerY: number,
  radius: number,
  fill: Paint,
  more: Partial<FilledPlace> = {},
): ShapeDesign {
  const side = 2 * radius;
  const at = { x: centerX - radius, y: centerY - radius, width: side, height: side };
  return filled("circle", { ...at, fill, ...more });
}

export function star(at: FilledPlace & { readonly points: number }): ShapeDesign {
  const { model } = filled("star", at);
  return { model: { ...model, starPointCount: at.points } };
}

/** Artwork as it is, or as a silhouette in a colour. */
export function artwork(markup: string, at: Place & { readonly tint?: Hex }): ShapeDesign {
  return {
    model: {
      ...place("svg", at),
      colorData: at.tint ? color(at.tint) : CodableColor.white,
      svgContent: markup,
      svgUseColor: at.tint !== undefined,
    },
  };
}

/** What a thing leaves on the ground below it, darkest in the middle. */
export function groundShadow(at: Place & { readonly fill: Hex }): ShapeDesign {
  const stop = (offset: number, opacity: number) =>
    `<stop offset="${offset}" stop-color="${at.fill}" stop-opacity="${opacity}"/>`;
  const markup = drawing(
    200,
    40,
    `<radialGradient id="s">${stop(0, 0.5)}${stop(0.5, 0.22)}${stop(1, 0)}</radialGradient><ellipse cx="100" cy="20" rx="100" ry="20" fill="url(#s)"/>`,
  );
  return artwork(markup, at);
}

export function image(
  picture: string,
  at: Place & Outline & { readonly radius?: number },
): ShapeDesign {
  return {
    model: { ...place("image", at), borderRadius: at.radius ?? 0, ...outlineFields(at) },
    picture,
  };
}

interface DevicePlace extends Omit<Place, "height">, Outline {
  /** Only an invisible device needs one: it has the proportions of its picture. */
  readonly height?: number;
  /** A frame of the catalog, or a generic device. */
  readonly frame?: string;
  readonly category?: DeviceCategory;
  readonly body?: Hex;
  /** How a 3D device is turned, in degrees. */
  readonly pitch?: number;
  readonly yaw?: number;
  readonly matte?: boolean;
  readonly lighting?: DeviceLighting;
  readonly radius?: number;
}

/** A device is as tall as its proportions ask, unless a height is given. */
export function device(picture: string, at: DevicePlace): ShapeDesign {
  const frame = at.frame === undefined ? undefined : DeviceFrameCatalog.frame(at.frame);
  if (at.frame && !frame) throw new Error(`No device frame ${at.frame}`);
  const category = frame?.fallbackCategory ?? at.category ?? "iphone";
  const base = frame ? DeviceFrame.baseDimensions(frame) : DeviceCategory.baseDimensions(category);
  const height = at.height ?? (at.width * base.height) / base.width;
  return {
    model: {
      ...place("device", { ...at, height }),
      borderRadius: at.radius ?? 0,
      deviceCategory: category,
      ...(frame && { deviceFrameId: frame.id }),
      ...(at.body && { deviceBodyColorData: color(at.body) }),
      ...(at.pitch !== undefined && { devicePitch: at.pitch }),
      ...(at.yaw !== undefined && { deviceYaw: at.yaw }),
      ...(at.matte && { deviceBodyMaterial: { finish: "matte" } }),
      ...(at.lighting && { deviceLighting: at.lighting }),
      ...outlineFields(at),
    },
    picture,
  };
}

interface TextPlace extends Place, Outline {
  /** The name that the font control shows. */
  readonly font: string;
  readonly size: number;
  readonly fill: Hex | GradientConfig;
  readonly align?: TextAlign;
  readonly vertical?: TextVerticalAlign;
  /** The height of a line as a multiple of the font's own. */
  readonly leading?: number;
  readonly tracking?: number;
  readonly uppercase?: boolean;
  /** How words between asterisks look. */
  readonly accent?: { readonly font?: string; readonly fill?: Hex };
  readonly plate?: TextPlate;
}

interface TextPlate {
  readonly fill: Hex;
  readonly padding: number;
  readonly radius: number;
  readonly outline?: readonly [Hex, width: number];
}

export function text(words: string, at: TextPlace): ShapeDesign {
  const fill = paintFields(at.fill);
  const model: Omit<CanvasShapeModel, "id"> = {
    ...place("text", at),
    colorData: fill.color,
    ...(fill.gradient && { fillStyle: fill.style, fillGradientConfig: fill.gradient }),
    ...fontSelection(at.font),
    fontSize: at.size,
    // The user's own words may be longer.
    shrinkToFit: true,
    textAlign: at.align ?? "left",
    textVerticalAlign: at.vertical ?? "top",
    ...(at.leading !== undefined && { lineHeightMultiple: at.leading }),
    ...(at.tracking !== undefined && { letterSpacing: at.tracking }),
    ...(at.uppercase && { uppercase: true }),
    ...outlineFields(at),
    ...(at.plate && plateFields(at.plate)),
  };
  return { model: { ...model, ...textFields(words, model, at.accent) } };
}

function plateFields(plate: TextPlate): Partial<CanvasShapeModel> {
  return {
    textBackgroundColorData: color(plate.fill),
    textBackgroundPadding: plate.padding,
    textBackgroundCornerRadius: plate.radius,
    ...(plate.outline && {
      textBackgroundOutlineColorData: color(plate.outline[0]),
      textBackgroundOutlineWidth: plate.outline[1],
    }),
  };
}

/** The characters, and their runs where asterisks set some of them apart. */
function textFields(
  words: string,
  shape: Omit<CanvasShapeModel, "id">,
  accent: TextPlace["accent"],
): { text: string; richText?: string } {
  const parts = words.split("*");
  if (parts.length === 1 || !accent) return { text: words };
  const base = RichText.baseStyle({ ...shape, id: "" });
  const font = accent.font === undefined ? undefined : fontSelection(accent.font);
  const marked = {
    ...base,
    ...(font && { fontName: font.fontName, bold: font.fontWeight === 700, italic: font.italic }),
    ...(accent.fill && { color: color(accent.fill) }),
  };
  const runs = parts
    .map((part, index) => ({ ...(index % 2 === 1 ? marked : base), text: part }))
    .filter((run) => run.text !== "");
  return { text: parts.join(""), richText: RichText.encode(runs) };
}
