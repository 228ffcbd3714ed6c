import { deepEqual } from "#domain/core/deepEqual.ts";
import type { JsonRecord, JsonValue } from "#domain/core/json.ts";
import { mapOf, number, oneOf, optional, string, withDefault } from "#domain/core/JsonFields.ts";
import type { RecordOf } from "#domain/core/JsonFields.ts";
import { storedRecord } from "#domain/core/storedRecord.ts";
import { JsonObject } from "#domain/core/JsonObject.ts";
import { StringMap } from "#domain/core/StringMap.ts";

export const IMAGE_FILL_MODES = ["fill", "fit", "stretch", "tile"] as const;
export type ImageFillMode = (typeof IMAGE_FILL_MODES)[number];

const SOURCE = storedRecord("BackgroundImageSource", {
  fileName: optional("f", string),
  svgContent: optional("sc", string),
});

export interface BackgroundImageSource extends RecordOf<typeof SOURCE.fields> {}

const CONFIG = storedRecord("BackgroundImageConfig", {
  ...SOURCE.fields,
  /** The pictures that languages show in place of the base one, by code. */
  localeImages: withDefault(
    "li",
    mapOf<BackgroundImageSource>(SOURCE),
    StringMap.empty(),
    (images) => Object.keys(images).length === 0,
  ),
  fillMode: withDefault("fm", oneOf(IMAGE_FILL_MODES), "fill"),
  opacity: withDefault("a", number, 1),
  tileSpacingX: withDefault("tsx", number, 0),
  tileSpacingY: withDefault("tsy", number, 0),
  tileOffsetX: withDefault("tox", number, 0),
  tileOffsetY: withDefault("toy", number, 0),
  tileScaleX: withDefault("tscx", number, 1),
  tileScaleY: withDefault("tscy", number, 1),
});

/** A picture fill. Where both a file and markup are set, the file wins. */
export interface BackgroundImageConfig extends RecordOf<typeof CONFIG.fields> {}

/** Where a language code is absent, the base language is meant. */
export const BackgroundImageConfig = {
  make,
  decode,
  encode,
  isDefault,
  hasImage,
  source,
  drawsOwnImage,
  hasLocaleImage,
  withSource,
  withoutLocaleImage,
  withoutImage,
  rebasedLocaleImages,
  withSettings,
};

const DEFAULT_IMAGE_CONFIG = make();

function make(): BackgroundImageConfig {
  return CONFIG.make({});
}

function decode(value: JsonValue | undefined): BackgroundImageConfig {
  const object = new JsonObject(value, "BackgroundImageConfig");
  // Older files hold one value for both axes.
  const spacing = object.optNumber("ts") ?? 0;
  const offset = object.optNumber("to") ?? 0;
  const scale = object.optNumber("tsc") ?? 1;
  return CONFIG.read(object, {
    tileSpacingX: spacing,
    tileSpacingY: spacing,
    tileOffsetX: offset,
    tileOffsetY: offset,
    tileScaleX: scale,
    tileScaleY: scale,
  });
}

function encode(config: BackgroundImageConfig): JsonRecord {
  return CONFIG.encode(config);
}

function isDefault(config: BackgroundImageConfig): boolean {
  return deepEqual(config, DEFAULT_IMAGE_CONFIG);
}

function hasImage(source: BackgroundImageSource): boolean {
  return source.fileName !== undefined || source.svgContent !== undefined;
}

/** The picture drawn in a language. */
function source(config: BackgroundImageConfig, localeCode?: string): BackgroundImageSource {
  return ownSource(config, localeCode) ?? baseSource(config);
}

function ownSource(
  config: BackgroundImageConfig,
  localeCode: string | undefined,
): BackgroundImageSource | undefined {
  return localeCode === undefined ? undefined : config.localeImages[localeCode];
}

function baseSource({ fileName, svgContent }: BackgroundImageSource): BackgroundImageSource {
  return { fileName, svgContent };
}

function isSamePicture(a: BackgroundImageSource, b: BackgroundImageSource): boolean {
  return a.fileName === b.fileName && a.svgContent === b.svgContent;
}

/** Whether the language shows another picture than the base language. */
function drawsOwnImage(config: BackgroundImageConfig, localeCode?: string): boolean {
  const own = ownSource(config, localeCode);
  return own !== undefined && !isSamePicture(own, config);
}

/** Whether the language has an entry, even one that names the base picture. */
function hasLocaleImage(config: BackgroundImageConfig, localeCode?: string): boolean {
  return ownSource(config, localeCode) !== undefined;
}

/** A language's picture becomes the base one too while there is none. */
function withSource(
  config: BackgroundImageConfig,
  source: BackgroundImageSource,
  localeCode?: string,
): BackgroundImageConfig {
  const localeImages =
    localeCode === undefined
      ? config.localeImages
      : StringMap.with(config.localeImages, localeCode, source);
  const base = localeCode === undefined || !hasImage(config) ? source : config;
  return { ...config, fileName: base.fileName, svgContent: base.svgContent, localeImages };
}

function withoutLocaleImage(
  config: BackgroundImageConfig,
  localeCode: string,
): BackgroundImageConfig {
  const localeImages = StringMap.without(config.localeImages, localeCode);
  return localeImages === config.localeImages ? config : { ...config, localeImages };
}

/** Removes the picture that the language shows: its own, else the base one. */
function withoutImage(config: BackgroundImageConfig, localeCode?: string): BackgroundImageConfig {
  return localeCode !== undefined && hasLocaleImage(config, localeCode)
    ? withoutLocaleImage(config, localeCode)
    : { ...config, fileName: undefined, svgContent: undefined };
}

/**
 * Makes another language the base one: its picture becomes the base picture. The old base and every
 * language with a picture of its own keep theirs as their own; the others keep what they showed, be it
 * none.
 * `codes` are the languages that the project has, the old base first.
 */
function rebasedLocaleImages(
  config: BackgroundImageConfig,
  newBase: string,
  codes: readonly string[],
): BackgroundImageConfig {
  const base = source(config, newBase);
  const isOwn = (code: string) => code === codes[0] || hasLocaleImage(config, code);
  const kept = codes
    .filter((code) => code !== newBase)
    .map((code) => [code, source(config, code)] as const)
    .filter(([code, drawn]) => !isSamePicture(drawn, base) || (hasImage(drawn) && isOwn(code)));
  const rebased = { ...config, ...baseSource(base), localeImages: StringMap.from(kept) };
  return deepEqual(rebased, config) ? config : rebased;
}

/** The settings of an edited config around the pictures of this one. */
function withSettings(
  config: BackgroundImageConfig,
  edited: BackgroundImageConfig,
): BackgroundImageConfig {
  return { ...edited, ...baseSource(config), localeImages: config.localeImages };
}
