import { isUnset } from "#domain/core/deepEqual.ts";
import type { JsonRecord } from "#domain/core/json.ts";
import { JsonWriter } from "#domain/core/JsonWriter.ts";
import { CanvasShapeModelDevice } from "#domain/deviceFrames/CanvasShapeModelDevice.ts";
import { CodableColor } from "../fills/CodableColor.ts";
import { encodeCrop, encodeGradient, encodeImageConfig, unless } from "../fills/encodeFills.ts";
import type { CanvasShapeModel } from "./CanvasShapeModel.ts";
import type { DeviceBodyMaterial } from "./DeviceBodyMaterial.ts";
import type { DeviceLighting } from "./DeviceLighting.ts";
import { ImageCrop } from "./ImageCrop.ts";
import type { ShadowConfig } from "./ShadowConfig.ts";

/** Writes a shape as `decodeShape` reads it. */
export function encodeShape(shape: CanvasShapeModel): JsonRecord {
  // A 3D device's angles are written at 0 too: absent ones read as those that its model starts with.
  const isTurnable = CanvasShapeModelDevice.supportsDeviceModelRotation(shape);
  return new JsonWriter()
    .opt("br", unless(0, shape.borderRadius))
    .set("c", CodableColor.hexKey(shape.colorData))
    .opt("ct", shape.clipToTemplate)
    .opt("dbc", hexKey(shape.deviceBodyColorData))
    .unlessDefault("dbm", shape.deviceBodyMaterial, isUnset, encodeMaterial)
    .opt("dc", shape.deviceCategory)
    .opt("dfi", shape.deviceFrameId)
    .unlessDefault("dlt", shape.deviceLighting, isUnset, encodeLighting)
    .opt("dpt", isTurnable ? CanvasShapeModelDevice.resolvedDevicePitch(shape) : undefined)
    .opt("dyw", isTurnable ? CanvasShapeModelDevice.resolvedDeviceYaw(shape) : undefined)
    .opt("fgc", shape.fillGradientConfig && encodeGradient(shape.fillGradientConfig))
    .opt("fic", shape.fillImageConfig && encodeImageConfig(shape.fillImageConfig))
    .opt("fn", shape.fontName)
    .opt("fs", shape.fontSize)
    .opt("fst", shape.fillStyle)
    .opt("fw", shape.fontWeight)
    .set("h", shape.height)
    .opt("hcc", shape.hideCameraCutout)
    .unlessDefault("icr", shape.imageCrop, ImageCrop.isIdentity, encodeCrop)
    .set("id", shape.id)
    .opt("ifn", shape.imageFileName)
    .opt("it", shape.italic)
    .opt("lhm", shape.lineHeightMultiple)
    .opt("lk", shape.isLocked)
    .opt("lns", shape.lineSpacing)
    .opt("ls", shape.letterSpacing)
    .opt("o", unless(1, shape.opacity))
    .opt("olc", hexKey(shape.outlineColorData))
    .opt("olw", shape.outlineWidth)
    .opt("rot", unless(0, shape.rotation))
    .opt("rt", shape.richText)
    .opt("sfn", shape.screenshotFileName)
    .unlessDefault("shd", shape.shadow, isUnset, encodeShadow)
    .opt("spc", shape.starPointCount)
    .opt("stf", unless(false, shape.shrinkToFit))
    .opt("suc", shape.svgUseColor)
    .opt("svg", shape.svgContent)
    .set("t", shape.type)
    .opt("ta", shape.textAlign)
    .opt("tba", unless(1, shape.textBackgroundOpacity))
    .opt("tbc", hexKey(shape.textBackgroundColorData))
    .opt("tboc", hexKey(shape.textBackgroundOutlineColorData))
    .opt("tbow", shape.textBackgroundOutlineWidth)
    .opt("tbp", unless(0, shape.textBackgroundPadding))
    .opt("tbr", unless(0, shape.textBackgroundCornerRadius))
    .opt("tk", shape.translationKey)
    .opt("tva", shape.textVerticalAlign)
    .opt("txt", shape.text)
    .opt("uc", shape.uppercase)
    .set("w", shape.width)
    .set("x", shape.x)
    .set("y", shape.y)
    .finish(shape);
}

function hexKey(color: CodableColor | undefined): string | undefined {
  return color && CodableColor.hexKey(color);
}

function encodeMaterial(material: DeviceBodyMaterial): JsonRecord {
  return new JsonWriter().opt("fn", material.finish).finish(material);
}

function encodeLighting(lighting: DeviceLighting): JsonRecord {
  return new JsonWriter()
    .opt("ai", lighting.ambientIntensity)
    .opt("ki", lighting.keyIntensity)
    .opt("ri", lighting.rimIntensity)
    .finish(lighting);
}

function encodeShadow(shadow: ShadowConfig): JsonRecord {
  return new JsonWriter()
    .opt("c", hexKey(shadow.colorData))
    .opt("en", shadow.enabled)
    .opt("op", shadow.opacity)
    .opt("ox", shadow.offsetX)
    .opt("oy", shadow.offsetY)
    .opt("r", shadow.radius)
    .finish(shadow);
}
