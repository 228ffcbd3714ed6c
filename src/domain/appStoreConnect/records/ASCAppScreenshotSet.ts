/*
 * Decodes screenshot sets in two shapes: the set with its id, and a linkage that tells how many
 * screenshots it has. Both read the display type through the same helper, and the count comes from
 * the references in the record's relationships.
 */
import type { JsonValue } from "#domain/core/json.ts";
import { JsonObject } from "#domain/core/JsonObject.ts";
import { ASCResourceReference } from "./responses.ts";

/** App Store Connect holds no more screenshots in one set. */
export const MAX_SET_SIZE = 10;

/** The screenshots of one display type and one language. */
export interface ASCAppScreenshotSet {
  readonly id: string;
  readonly attributes: ASCAppScreenshotSetAttributes;
}

interface ASCAppScreenshotSetAttributes {
  readonly screenshotDisplayType?: string;
}

/** How many screenshots a set has; none where the answer doesn't say. */
export interface ASCAppScreenshotSetLinkage {
  readonly attributes: ASCAppScreenshotSetAttributes;
  /**
   * Undefined means unknown and must not be taken for zero, which stands for a set known to be
   * empty.
   */
  readonly screenshotCount?: number;
}

export const ASCAppScreenshotSet = { decode };
export const ASCAppScreenshotSetLinkage = { decode: decodeLinkage };

function decode(value: JsonValue): ASCAppScreenshotSet {
  const object = new JsonObject(value, "ASCAppScreenshotSet");
  return { id: object.string("id"), attributes: decodeAttributes(object) };
}

/**
 * Counts the references under relationships, appScreenshots, data: three entries give 3 and an
 * empty list gives 0. If a level is missing, the optional chain ends in undefined.
 */
function decodeLinkage(value: JsonValue): ASCAppScreenshotSetLinkage {
  const object = new JsonObject(value, "ASCAppScreenshotSetLinkage");
  return {
    attributes: decodeAttributes(object),
    screenshotCount: object
      .optObject("relationships", (json) => new JsonObject(json, "Relationships"))
      ?.optObject("appScreenshots", (json) => new JsonObject(json, "Linkage"))
      ?.optArray("data", ASCResourceReference.decode)?.length,
  };
}

/**
 * Takes the whole record, not its attributes, so that both decoders can pass the object they
 * already hold.
 */
function decodeAttributes(set: JsonObject): ASCAppScreenshotSetAttributes {
  const attributes = new JsonObject(set.get("attributes"), "ASCAppScreenshotSet.Attributes");
  return { screenshotDisplayType: attributes.optString("screenshotDisplayType") };
}
