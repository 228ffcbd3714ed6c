/** The stored form of the small records that shapes, rows, screenshots and languages share. */
import type { JsonRecord } from "#domain/core/json.ts";
import { JsonWriter, mapRecord } from "#domain/core/JsonWriter.ts";
import type { ImageCrop } from "../shapes/ImageCrop.ts";
import type { BackgroundImageConfig, BackgroundImageSource } from "./BackgroundImageConfig.ts";
import { CodableColor } from "./CodableColor.ts";
import type { GradientColorStop, GradientConfig } from "./GradientConfig.ts";

/**
 * Leaves out the centre and the type when they equal their defaults. The values given to `unless`
 * must match the defaults in `GRADIENT`, or a gradient stored without the key would be read back
 * differently. The angle and the stops are required there and so are set in every case.
 */
export function encodeGradient(gradient: GradientConfig): JsonRecord {
  const { angle, gradientType, centerX, centerY } = gradient;
  return new JsonWriter()
    .set("a", angle)
    .opt("cx", unless(0.5, centerX))
    .opt("cy", unless(0.5, centerY))
    .opt("gt", unless("linear", gradientType))
    .set("s", gradient.stops.map(encodeStop))
    .finish(gradient);
}

/**
 * All three keys are required when a stop is read, so none is left out.
 */
function encodeStop(stop: GradientColorStop): JsonRecord {
  return new JsonWriter()
    .set("c", CodableColor.hexKey(stop.colorData))
    .set("id", stop.id)
    .set("l", stop.location)
    .finish(stop);
}

/**
 * A plain picture fill stays short: settings at their defaults and an empty map of language
 * pictures are not written.
 */
export function encodeImageConfig(config: BackgroundImageConfig): JsonRecord {
  const { localeImages } = config;
  return new JsonWriter()
    .opt("a", unless(1, config.opacity))
    .opt("f", config.fileName)
    .opt("fm", unless("fill", config.fillMode))
    .when(Object.keys(localeImages).length > 0, "li", () => mapRecord(localeImages, encodeSource))
    .opt("sc", config.svgContent)
    .opt("tox", unless(0, config.tileOffsetX))
    .opt("toy", unless(0, config.tileOffsetY))
    .opt("tscx", unless(1, config.tileScaleX))
    .opt("tscy", unless(1, config.tileScaleY))
    .opt("tsx", unless(0, config.tileSpacingX))
    .opt("tsy", unless(0, config.tileSpacingY))
    .finish(config);
}

function encodeSource(source: BackgroundImageSource): JsonRecord {
  return new JsonWriter().opt("f", source.fileName).opt("sc", source.svgContent).finish(source);
}

/**
 * Writes even the identity crop; leaving a crop out is up to the caller.
 */
export function encodeCrop(crop: ImageCrop): JsonRecord {
  return new JsonWriter()
    .set("s", crop.scale)
    .set("x", crop.offsetX)
    .set("y", crop.offsetY)
    .finish(crop);
}

/** The value, or nothing when it is the default that a reader supplies. */
export function unless<T>(defaultValue: T, value: T | undefined): T | undefined {
  // Only an exact match is dropped, so an opacity of 0 is kept against a default of 1. An
  // undefined value stays undefined.
  return value === defaultValue ? undefined : value;
}
