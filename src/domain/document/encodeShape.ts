/*
 * Flattens a shape into one JSON record under short keys, with crops, gradients, shadows and the
 * like as nested records. Identity, type, geometry and colour are written for every shape; the
 * rest is optional, and some values are left out when they equal a default. Such a default must
 * match what the reader assumes for an absent key, or a shape would change between saving and
 * opening. The keys are the stored format, so renaming one cuts off the data already saved under
 * it.
 */
import { isUnset } from "../core/deepEqual.ts";
import type { JsonRecord } from "../core/json.ts";
import { JsonWriter } from "../core/JsonWriter.ts";
import { CanvasShapeModelDevice } from "../deviceFrames/CanvasShapeModelDevice.ts";
import { CodableColor } from "./CodableColor.ts";
import { encodeCrop, encodeGradient, encodeImageConfig, unless } from "./encodeFills.ts";
import { ImageCrop } from "./ImageCrop.ts";
import type {
  CanvasShapeModel,
  DeviceBodyMaterial,
  DeviceLighting,
  ShadowConfig,
} from "./records.ts";

/** Writes a shape as `decodeShape` reads it. */
export function encodeShape(shape: CanvasShapeModel): JsonRecord {
  // Decided once for both angles, so that a shape gets the pitch and the yaw together or neither
  // of them.
  const isTurnable = CanvasShapeModelDevice.supportsDeviceModelRotation(shape);
  // The first argument of `unless` is the value that needs no key: 0 for rotation, radius and
  // padding, but 1 for the opacities. A shape at opacity 1 has no "o", one at 0.5 has it. Fields
  // without `unless`, such as the outline widths, are passed on even at 0, which keeps a set 0
  // apart from a value that was never set.
  return (
    new JsonWriter()
      .set("id", shape.id)
      .set("t", shape.type)
      .set("x", shape.x)
      .set("y", shape.y)
      .set("w", shape.width)
      .set("h", shape.height)
      .opt("rot", unless(0, shape.rotation))
      .opt("br", unless(0, shape.borderRadius))
      .set("c", CodableColor.hexKey(shape.colorData))
      .opt("o", unless(1, shape.opacity))
      .opt("txt", shape.text)
      .opt("rt", shape.richText)
      .opt("fn", shape.fontName)
      .opt("fs", shape.fontSize)
      .opt("fw", shape.fontWeight)
      .opt("ta", shape.textAlign)
      .opt("tva", shape.textVerticalAlign)
      .opt("it", shape.italic)
      .opt("uc", shape.uppercase)
      .opt("ls", shape.letterSpacing)
      .opt("lns", shape.lineSpacing)
      .opt("lhm", shape.lineHeightMultiple)
      .opt("tk", shape.translationKey)
      .opt("stf", unless(false, shape.shrinkToFit))
      .opt("ifn", shape.imageFileName)
      .unlessDefault("icr", shape.imageCrop, ImageCrop.isIdentity, encodeCrop)
      .opt("dc", shape.deviceCategory)
      .opt("dbc", hexKey(shape.deviceBodyColorData))
      .opt("dfi", shape.deviceFrameId)
      .opt("sfn", shape.screenshotFileName)
      // Written at 0 too: an absent angle reads as the one that the frame's model starts with.
      .when(isTurnable, "dpt", () => CanvasShapeModelDevice.resolvedDevicePitch(shape))
      .when(isTurnable, "dyw", () => CanvasShapeModelDevice.resolvedDeviceYaw(shape))
      .unlessDefault("dbm", shape.deviceBodyMaterial, isUnset, encodeMaterial)
      .unlessDefault("dlt", shape.deviceLighting, isUnset, encodeLighting)
      .opt("hcc", shape.hideCameraCutout)
      .unlessDefault("shd", shape.shadow, isUnset, encodeShadow)
      .opt("svg", shape.svgContent)
      .opt("suc", shape.svgUseColor)
      .opt("olc", hexKey(shape.outlineColorData))
      .opt("olw", shape.outlineWidth)
      .opt("tbc", hexKey(shape.textBackgroundColorData))
      .opt("tbr", unless(0, shape.textBackgroundCornerRadius))
      .opt("tbp", unless(0, shape.textBackgroundPadding))
      .opt("tboc", hexKey(shape.textBackgroundOutlineColorData))
      .opt("tbow", shape.textBackgroundOutlineWidth)
      .opt("tba", unless(1, shape.textBackgroundOpacity))
      .opt("spc", shape.starPointCount)
      .opt("fst", shape.fillStyle)
      .opt("fgc", shape.fillGradientConfig && encodeGradient(shape.fillGradientConfig))
      .opt("fic", shape.fillImageConfig && encodeImageConfig(shape.fillImageConfig))
      .opt("ct", shape.clipToTemplate)
      .opt("lk", shape.isLocked)
      .finish(shape)
  );
}

/**
 * Passes an absent colour on as undefined, which suits `opt`. A colour is an object and so truthy
 * even when it is black or fully transparent; only a missing one is skipped.
 */
function hexKey(color: CodableColor | undefined): string | undefined {
  return color && CodableColor.hexKey(color);
}

/**
 * Whether a material is written at all is decided by `isUnset` at the call, so there is no check
 * for an empty one here.
 */
function encodeMaterial(material: DeviceBodyMaterial): JsonRecord {
  return new JsonWriter().opt("fn", material.finish).finish(material);
}

/**
 * An intensity of 0 is handed on as 0 and not treated as a default, so a light turned down fully
 * stays distinct from one left unset.
 */
function encodeLighting(lighting: DeviceLighting): JsonRecord {
  return new JsonWriter()
    .opt("ai", lighting.ambientIntensity)
    .opt("ki", lighting.keyIntensity)
    .opt("ri", lighting.rimIntensity)
    .finish(lighting);
}

/**
 * `enabled` is passed on when false too, so a shadow that is switched off keeps its other
 * settings. The keys "c", "ox" and "oy" stand in the shadow's own record and don't clash with
 * those of the shape.
 */
function encodeShadow(shadow: ShadowConfig): JsonRecord {
  return new JsonWriter()
    .opt("en", shadow.enabled)
    .opt("c", hexKey(shadow.colorData))
    .opt("r", shadow.radius)
    .opt("ox", shadow.offsetX)
    .opt("oy", shadow.offsetY)
    .opt("op", shadow.opacity)
    .finish(shadow);
}
