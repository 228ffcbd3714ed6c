import { isUnset } from "#domain/core/deepEqual.ts";
import type { JsonValue } from "#domain/core/json.ts";
import {
  boolean,
  equals,
  nested,
  number,
  oneOf,
  optional,
  required,
  string,
  tidied,
  withDefault,
} from "#domain/core/JsonFields.ts";
import type { RecordOf } from "#domain/core/JsonFields.ts";
import { storedRecord } from "#domain/core/storedRecord.ts";
import { JsonObject } from "#domain/core/JsonObject.ts";
import { clamp } from "#domain/core/numbers.ts";
import { DEVICE_CATEGORIES } from "#domain/deviceFrames/DeviceCategory.ts";
import { BACKGROUND_STYLES } from "../fills/BackgroundFields.ts";
import { BackgroundImageConfig } from "../fills/BackgroundImageConfig.ts";
import { CodableColor } from "../fills/CodableColor.ts";
import { GradientConfig } from "../fills/GradientConfig.ts";
import { DeviceBodyMaterial } from "./DeviceBodyMaterial.ts";
import { DeviceLighting } from "./DeviceLighting.ts";
import { ImageCrop } from "./ImageCrop.ts";
import { ShadowConfig } from "./ShadowConfig.ts";
import { normalizedRotation } from "./ShapeRotation.ts";
import { SHAPE_TYPES } from "./shapeTypes.ts";
import type { ShapeType } from "./shapeTypes.ts";
import { TEXT_ALIGNS, TEXT_VERTICAL_ALIGNS } from "./textAligns.ts";

/** How a text is set: a copied style takes all of it along, and a text looks so while it is typed. */
const TYPESETTING = {
  fontName: optional("fn", string),
  fontSize: optional("fs", number),
  fontWeight: optional("fw", number),
  textAlign: optional("ta", oneOf(TEXT_ALIGNS)),
  textVerticalAlign: optional("tva", oneOf(TEXT_VERTICAL_ALIGNS)),
  italic: optional("it", boolean),
  uppercase: optional("uc", boolean),
  letterSpacing: optional("ls", number),
  /** Used only while `lineHeightMultiple` is unset. */
  lineSpacing: optional("lns", number),
  lineHeightMultiple: optional("lhm", number),
};

export type TypesettingField = keyof typeof TYPESETTING;
export const TYPESETTING_FIELDS = Object.keys(TYPESETTING) as readonly TypesettingField[];

/** The fields are read in this order: the first bad one is the one told. */
export const SHAPE = storedRecord("CanvasShapeModel", {
  id: required("id", string),
  type: required("t", { ...oneOf(SHAPE_TYPES), required: readType }),
  x: required("x", number),
  y: required("y", number),
  width: required("w", number),
  height: required("h", number),
  /** Degrees clockwise about the centre of the frame, from 0 to 360. */
  rotation: withDefault("rot", tidied(number, normalizedRotation), 0),
  borderRadius: withDefault("br", number, 0),
  /** The fill, the text colour or the tint of artwork. */
  colorData: required("c", nested(CodableColor)),
  /** 0 to 1. */
  opacity: withDefault(
    "o",
    tidied(number, (opacity) => clamp(opacity, 0, 1)),
    1,
  ),

  text: optional("txt", string),
  /** Base64 of an RTF text with the same characters in styled runs. */
  richText: optional("rt", string),
  ...TYPESETTING,
  /** The key that this text shares with others; the shape's id when absent. */
  translationKey: optional("tk", string),
  shrinkToFit: optional("stf", boolean, equals(false)),

  imageFileName: optional("ifn", string),
  imageCrop: optional("icr", nested(ImageCrop), ImageCrop.isIdentity),

  deviceCategory: optional("dc", oneOf(DEVICE_CATEGORIES)),
  deviceBodyColorData: optional("dbc", nested(CodableColor)),
  deviceFrameId: optional("dfi", string),
  screenshotFileName: optional("sfn", string),
  /** Degrees; only 3D frames turn. */
  devicePitch: optional("dpt", number),
  deviceYaw: optional("dyw", number),
  deviceBodyMaterial: optional("dbm", nested(DeviceBodyMaterial), isUnset),
  deviceLighting: optional("dlt", nested(DeviceLighting), isUnset),
  hideCameraCutout: optional("hcc", boolean),

  shadow: optional("shd", nested(ShadowConfig), isUnset),

  svgContent: optional("svg", string),
  /** Paint the artwork in `colorData`, keeping only its coverage. */
  svgUseColor: optional("suc", boolean),

  outlineColorData: optional("olc", nested(CodableColor)),
  outlineWidth: optional("olw", number),

  textBackgroundColorData: optional("tbc", nested(CodableColor)),
  textBackgroundCornerRadius: optional("tbr", number, equals(0)),
  textBackgroundPadding: optional("tbp", number, equals(0)),
  textBackgroundOutlineColorData: optional("tboc", nested(CodableColor)),
  textBackgroundOutlineWidth: optional("tbow", number),
  textBackgroundOpacity: optional("tba", number, equals(1)),

  starPointCount: optional("spc", number),
  fillStyle: optional("fst", oneOf(BACKGROUND_STYLES)),
  fillGradientConfig: optional("fgc", nested(GradientConfig)),
  fillImageConfig: optional("fic", nested(BackgroundImageConfig)),
  /** Whether the screenshot that owns the shape clips it. */
  clipToTemplate: optional("ct", boolean),
  isLocked: optional("lk", boolean),
});

/**
 * One shape of any kind: its type decides which fields mean anything. An absent optional field means
 * its default.
 *
 * The frame is the unrotated one in row units: x from the left edge of the row's first screenshot
 * across all of them, y downward, one unit a pixel of the exported screenshot.
 */
export interface ShapeFields extends RecordOf<typeof SHAPE.fields> {}

export function decodeShape(value: JsonValue | undefined): ShapeFields {
  const object = new JsonObject(value, "CanvasShapeModel");
  // A type that this build doesn't know is told before anything else that is wrong.
  readType(object);
  return SHAPE.read(object);
}

function readType(object: JsonObject): ShapeType {
  const type = object.optEnum("t", SHAPE_TYPES);
  if (type === undefined) throw object.missing("t", "shape type");
  return type;
}
