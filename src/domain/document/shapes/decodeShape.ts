import type { JsonValue } from "#domain/core/json.ts";
import { JsonObject } from "#domain/core/JsonObject.ts";
import { clamp } from "#domain/core/numbers.ts";
import { DEVICE_CATEGORIES } from "#domain/deviceFrames/DeviceCategory.ts";
import { BACKGROUND_STYLES } from "../fills/BackgroundFields.ts";
import { BackgroundImageConfig } from "../fills/BackgroundImageConfig.ts";
import { CodableColor } from "../fills/CodableColor.ts";
import { GradientConfig } from "../fills/GradientConfig.ts";
import type { CanvasShapeModel } from "./CanvasShapeModel.ts";
import { DeviceBodyMaterial } from "./DeviceBodyMaterial.ts";
import { DeviceLighting } from "./DeviceLighting.ts";
import { ImageCrop } from "./ImageCrop.ts";
import { ShadowConfig } from "./ShadowConfig.ts";
import { normalizedRotation } from "./ShapeRotation.ts";
import { SHAPE_TYPES } from "./shapeTypes.ts";
import { TEXT_ALIGNS, TEXT_VERTICAL_ALIGNS } from "./textAligns.ts";

/** Reads a stored shape; `encodeShape` writes it. The keys are read in the order of the record. */
export function decodeShape(value: JsonValue): CanvasShapeModel {
  const object = new JsonObject(value, "CanvasShapeModel");
  const type = object.optEnum("t", SHAPE_TYPES);
  if (type === undefined) throw object.missing("t", "shape type");
  return object.withUnknownKeys({
    id: object.string("id"),
    type,
    x: object.number("x"),
    y: object.number("y"),
    width: object.number("w"),
    height: object.number("h"),
    rotation: normalizedRotation(object.optNumber("rot") ?? 0),
    borderRadius: object.optNumber("br") ?? 0,
    colorData: CodableColor.decode(object.get("c")),
    opacity: clamp(object.optNumber("o") ?? 1, 0, 1),
    text: object.optString("txt"),
    richText: object.optString("rt"),
    fontName: object.optString("fn"),
    fontSize: object.optNumber("fs"),
    fontWeight: object.optNumber("fw"),
    textAlign: object.optEnum("ta", TEXT_ALIGNS),
    textVerticalAlign: object.optEnum("tva", TEXT_VERTICAL_ALIGNS),
    italic: object.optBool("it"),
    uppercase: object.optBool("uc"),
    letterSpacing: object.optNumber("ls"),
    lineSpacing: object.optNumber("lns"),
    lineHeightMultiple: object.optNumber("lhm"),
    translationKey: object.optString("tk"),
    shrinkToFit: object.optBool("stf"),
    imageFileName: object.optString("ifn"),
    imageCrop: object.optObject("icr", ImageCrop.decode),
    deviceCategory: object.optEnum("dc", DEVICE_CATEGORIES),
    deviceBodyColorData: object.optObject("dbc", CodableColor.decode),
    deviceFrameId: object.optString("dfi"),
    screenshotFileName: object.optString("sfn"),
    devicePitch: object.optNumber("dpt"),
    deviceYaw: object.optNumber("dyw"),
    deviceBodyMaterial: object.optObject("dbm", DeviceBodyMaterial.decode),
    deviceLighting: object.optObject("dlt", DeviceLighting.decode),
    hideCameraCutout: object.optBool("hcc"),
    shadow: object.optObject("shd", ShadowConfig.decode),
    svgContent: object.optString("svg"),
    svgUseColor: object.optBool("suc"),
    outlineColorData: object.optObject("olc", CodableColor.decode),
    outlineWidth: object.optNumber("olw"),
    textBackgroundColorData: object.optObject("tbc", CodableColor.decode),
    textBackgroundCornerRadius: object.optNumber("tbr"),
    textBackgroundPadding: object.optNumber("tbp"),
    textBackgroundOutlineColorData: object.optObject("tboc", CodableColor.decode),
    textBackgroundOutlineWidth: object.optNumber("tbow"),
    textBackgroundOpacity: object.optNumber("tba"),
    starPointCount: object.optNumber("spc"),
    fillStyle: object.optEnum("fst", BACKGROUND_STYLES),
    fillGradientConfig: object.optObject("fgc", GradientConfig.decode),
    fillImageConfig: object.optObject("fic", BackgroundImageConfig.decode),
    clipToTemplate: object.optBool("ct"),
    isLocked: object.optBool("lk"),
  });
}
