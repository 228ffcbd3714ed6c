import type { JsonValue, Stored } from "../core/json.ts";
import { JsonObject } from "../core/JsonObject.ts";
import { StringMap } from "../core/StringMap.ts";
import { ImageCrop } from "./shapes/ImageCrop.ts";
import type { TextAlign } from "./shapes/textAligns.ts";
import { TEXT_ALIGNS } from "./shapes/textAligns.ts";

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

/** In force while a document has no language state; one shared value. */
export const DEFAULT_LOCALE_STATE: LocaleState = {
  locales: [{ code: "en", label: "English" }],
  activeLocaleCode: "en",
  overrides: StringMap.empty(),
};

/** Where a language code is absent, the active language is meant. */
export const LocaleState = {
  decode,
  baseLocaleCode,
  isBaseLocale,
  languageLabel,
  override,
};

function decode(value: JsonValue): LocaleState {
  const object = new JsonObject(value, "LocaleState");
  return object.withUnknownKeys({
    locales: object.array("l", decodeDefinition),
    activeLocaleCode: object.string("alc"),
    overrides: object.optRecord("o", decodeOverrides) ?? StringMap.empty(),
  });
}

function decodeDefinition(value: JsonValue): LocaleDefinition {
  const object = new JsonObject(value, "LocaleDefinition");
  return object.withUnknownKeys({ code: object.string("c"), label: object.string("l") });
}

function decodeOverrides(value: JsonValue): LocaleOverrides {
  return new JsonObject(value, "overrides").toRecord(decodeOverride);
}

function decodeOverride(value: JsonValue): ShapeLocaleOverride {
  const object = new JsonObject(value, "ShapeLocaleOverride");
  return object.withUnknownKeys({
    offsetX: object.optNumber("ox"),
    offsetY: object.optNumber("oy"),
    offsetWidth: object.optNumber("ow"),
    offsetHeight: object.optNumber("oh"),
    text: object.optString("txt"),
    richText: object.optString("rt"),
    clearsRichText: object.optBool("crt"),
    fontName: object.optString("fn"),
    fontSize: object.optNumber("fs"),
    fontWeight: object.optNumber("fw"),
    textAlign: object.optEnum("ta", TEXT_ALIGNS),
    italic: object.optBool("it"),
    uppercase: object.optBool("uc"),
    letterSpacing: object.optNumber("ls"),
    lineSpacing: object.optNumber("lns"),
    lineHeightMultiple: object.optNumber("lhm"),
    overrideImageFileName: object.optString("oifn"),
    imageCrop: object.optObject("icr", ImageCrop.decode),
    autoFit: object.optObject("af", decodeAutoFit),
  });
}

function decodeAutoFit(value: JsonValue): TextAutoFitContribution {
  const object = new JsonObject(value, "TextAutoFitContribution");
  return object.withUnknownKeys({
    offsetY: object.optNumber("dy") ?? 0,
    addedHeight: object.optNumber("dh") ?? 0,
    fontSize: object.optNumber("fs"),
  });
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
