import type { JsonRecord, JsonValue } from "../core/json.ts";
import {
  boolean,
  listOf,
  mapOf,
  nested,
  number,
  optional,
  pick,
  required,
  string,
  withFallback,
} from "../core/JsonFields.ts";
import type { JsonCodec, RecordOf } from "../core/JsonFields.ts";
import { storedRecord } from "../core/storedRecord.ts";
import { JsonObject } from "../core/JsonObject.ts";
import { mapRecord } from "../core/JsonWriter.ts";
import { StringMap } from "../core/StringMap.ts";
import { SHAPE } from "./shapes/shapeFields.ts";
import { ImageCrop } from "./shapes/ImageCrop.ts";

const DEFINITION = storedRecord("LocaleDefinition", {
  code: required("c", string),
  label: required("l", string),
});

export interface LocaleDefinition extends RecordOf<typeof DEFINITION.fields> {}

const AUTO_FIT = storedRecord("TextAutoFitContribution", {
  offsetY: withFallback("dy", number, 0),
  addedHeight: withFallback("dh", number, 0),
  fontSize: optional("fs", number),
});

/** What automatic fitting added to a translated text, so that it can be taken back. */
export interface TextAutoFitContribution extends RecordOf<typeof AUTO_FIT.fields> {}

const OVERRIDE = storedRecord("ShapeLocaleOverride", {
  offsetX: optional("ox", number),
  offsetY: optional("oy", number),
  offsetWidth: optional("ow", number),
  offsetHeight: optional("oh", number),
  /** Runs without a text are a format that the language gives the base's words. */
  ...pick(SHAPE.fields, ["text", "richText"]),
  clearsRichText: optional("crt", boolean),
  ...pick(SHAPE.fields, [
    "fontName",
    "fontSize",
    "fontWeight",
    "textAlign",
    "italic",
    "uppercase",
    "letterSpacing",
    "lineSpacing",
    "lineHeightMultiple",
  ]),
  /** Empty where the language shows no picture, whatever the base has. */
  overrideImageFileName: optional("oifn", string),
  /** The identity is kept too: it shows the picture uncropped in this language. */
  imageCrop: optional("icr", nested(ImageCrop)),
  autoFit: optional("af", nested<TextAutoFitContribution>(AUTO_FIT)),
});

/** What one language changes of a shape or a text; an absent field leaves the base in force. */
export interface ShapeLocaleOverride extends RecordOf<typeof OVERRIDE.fields> {}

/** What a language changes, by shape id (looks) or text key (texts). */
export type LocaleOverrides = StringMap<ShapeLocaleOverride>;

export const LocaleOverrides = { decode: decodeOverrides, encode: encodeOverrides };

export const STATE = storedRecord("LocaleState", {
  /** The first is the base language; the others store only what differs. */
  locales: required("l", listOf<LocaleDefinition>(DEFINITION)),
  activeLocaleCode: required("alc", string),
  /** What each language changes, by its code. */
  overrides: withFallback("o", mapOf(LocaleOverrides), StringMap.empty()),
});

export interface LocaleState extends RecordOf<typeof STATE.fields> {}

const { decode, encode }: JsonCodec<LocaleState> = STATE;

/** What holds while a document has no language state; one shared value. */
export const DEFAULT_LOCALE_STATE: LocaleState = {
  locales: [{ code: "en", label: "English" }],
  activeLocaleCode: "en",
  overrides: StringMap.empty(),
};

/** Where a language code is absent, the active language is meant. */
export const LocaleState = {
  decode,
  encode,
  baseLocaleCode,
  isBaseLocale,
  languageLabel,
  override,
};

function decodeOverrides(value: JsonValue | undefined): LocaleOverrides {
  return new JsonObject(value, "overrides").toRecord(OVERRIDE.decode);
}

function encodeOverrides(overrides: LocaleOverrides): JsonRecord {
  return mapRecord(overrides, OVERRIDE.encode);
}

function baseLocaleCode(state: LocaleState): string {
  return state.locales[0]?.code ?? "en";
}

function isBaseLocale(state: LocaleState, code = state.activeLocaleCode): boolean {
  return code === baseLocaleCode(state);
}

function languageLabel(state: LocaleState, code = state.activeLocaleCode): string {
  return state.locales.find((locale) => locale.code === code)?.label ?? code;
}

function override(state: LocaleState, code: string, key: string): ShapeLocaleOverride | undefined {
  return state.overrides[code]?.[key];
}
