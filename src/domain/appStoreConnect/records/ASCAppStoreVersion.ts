/*
 * Turns the store's JSON for an app version into a typed record, and answers what may be changed
 * on it and how it is worded for display. Decoding reads the id and passes the nested attributes
 * to their own decoder, which can also be used alone. State and platform stay plain strings, so a
 * value that is unknown here still decodes; the checks and display functions interpret it only
 * when asked.
 */
import { Wording, wording } from "#domain/core/Wording.ts";
import type { JsonValue } from "#domain/core/json.ts";
import { JsonObject } from "#domain/core/JsonObject.ts";
import { ASC_PLATFORMS, ASCPlatform } from "../ASCPlatform.ts";

export interface ASCAppStoreVersion {
  readonly id: string;
  readonly attributes: ASCAppStoreVersionAttributes;
}

export interface ASCAppStoreVersionAttributes {
  readonly versionString: string;
  readonly appStoreState?: string;
  readonly platform?: string;
  readonly copyright?: string;
}

export const ASCAppStoreVersion = { decode, isEditable, isScreenshotUploadable, platforms };

export const ASCAppStoreVersionAttributes = {
  decode: decodeAttributes,
  ascPlatform,
  displayPlatform,
  displayState,
};

/**
 * Compared exactly, including case. A state that isn't listed counts as closed to screenshots.
 */
const SCREENSHOT_UPLOADABLE = new Set([
  "PREPARE_FOR_SUBMISSION",
  "DEVELOPER_REJECTED",
  "REJECTED",
  "METADATA_REJECTED",
  "INVALID_BINARY",
]);
/**
 * Built from the set above, so a state that takes screenshots also lets the texts be changed. The
 * two review states open the texts alone.
 */
const EDITABLE = new Set([...SCREENSHOT_UPLOADABLE, "WAITING_FOR_REVIEW", "IN_REVIEW"]);

function decode(value: JsonValue): ASCAppStoreVersion {
  const object = new JsonObject(value, "ASCAppStoreVersion");
  return { id: object.string("id"), attributes: decodeAttributes(object.get("attributes")) };
}

function decodeAttributes(value: JsonValue | undefined): ASCAppStoreVersionAttributes {
  const object = new JsonObject(value, "ASCAppStoreVersion.Attributes");
  return {
    versionString: object.string("versionString"),
    appStoreState: object.optString("appStoreState"),
    platform: object.optString("platform"),
    copyright: object.optString("copyright"),
  };
}

/** Whether the version's texts can be changed. */
function isEditable({ attributes }: ASCAppStoreVersion): boolean {
  return EDITABLE.has(attributes.appStoreState ?? "");
}

function isScreenshotUploadable({ attributes }: ASCAppStoreVersion): boolean {
  return SCREENSHOT_UPLOADABLE.has(attributes.appStoreState ?? "");
}

/** Each known platform once, in the order of its first version. */
function platforms(versions: readonly ASCAppStoreVersion[]): readonly ASCPlatform[] {
  const known = versions.map(({ attributes }) => ascPlatform(attributes));
  // A Set keeps first insertions in order: IOS, an unknown value, MAC_OS, IOS gives IOS, MAC_OS.
  return [...new Set(known.filter((platform) => platform !== undefined))];
}

function ascPlatform({ platform }: ASCAppStoreVersionAttributes): ASCPlatform | undefined {
  // Returning the list's own entry narrows the plain string to ASCPlatform without a cast.
  return ASC_PLATFORMS.find((known) => known === platform);
}

/** A platform of a newer store is named by its value: "Watch Os". */
function displayPlatform(attributes: ASCAppStoreVersionAttributes): string | undefined {
  const known = ascPlatform(attributes);
  if (known) return ASCPlatform.displayName(known);
  if (!attributes.platform) return undefined;
  return spoken(attributes.platform).replaceAll(/\S+/g, (word) => {
    // Destructuring takes a whole code point, which may be two UTF-16 units, hence the slice by
    // its length below.
    const [first = ""] = word;
    return first.toUpperCase() + word.slice(first.length);
  });
}

/** "ready for sale" */
function displayState({ appStoreState }: ASCAppStoreVersionAttributes): Wording {
  return appStoreState ? Wording.of(spoken(appStoreState)) : wording("not editable");
}

function spoken(value: string): string {
  return value.replaceAll("_", " ").toLowerCase();
}
