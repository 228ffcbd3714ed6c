/*
 * Decodes a screenshot record, with the state of its file, from the store's JSON. Simple values
 * are read in place, while upload operations, image and delivery state go to the decoders of their
 * own records.
 */
import type { JsonValue } from "#domain/core/json.ts";
import { JsonObject } from "#domain/core/JsonObject.ts";
import { ASCAssetDeliveryState } from "./ASCAssetDeliveryState.ts";
import { ASCImageAsset } from "./ASCImageAsset.ts";
import { ASCUploadOperation } from "./ASCUploadOperation.ts";

export interface ASCAppScreenshot {
  readonly id: string;
  /**
   * The object itself is required but its fields are not, so a reader must handle each one being
   * undefined.
   */
  readonly attributes: {
    readonly fileName?: string;
    /** The size in bytes. */
    readonly fileSize?: number;
    readonly uploaded?: boolean;
    /** The MD5 of the uploaded file, in hexadecimal digits. */
    readonly sourceFileChecksum?: string;
    /**
     * The requests by which the file's bytes are sent to the store.
     */
    readonly uploadOperations?: readonly ASCUploadOperation[];
    readonly imageAsset?: ASCImageAsset;
    readonly assetToken?: string;
    readonly assetType?: string;
    readonly assetDeliveryState?: ASCAssetDeliveryState;
  };
}

export const ASCAppScreenshot = { decode };

/**
 * Absent fields still become keys with the value undefined, so test the value and not whether the
 * key exists.
 */
function decode(value: JsonValue): ASCAppScreenshot {
  const object = new JsonObject(value, "ASCAppScreenshot");
  const id = object.string("id");
  const attributes = new JsonObject(object.get("attributes"), "ASCAppScreenshot.Attributes");
  return {
    id,
    attributes: {
      fileName: attributes.optString("fileName"),
      fileSize: attributes.optNumber("fileSize"),
      uploaded: attributes.optBool("uploaded"),
      sourceFileChecksum: attributes.optString("sourceFileChecksum"),
      uploadOperations: attributes.optArray("uploadOperations", ASCUploadOperation.decode),
      imageAsset: attributes.optObject("imageAsset", ASCImageAsset.decode),
      assetToken: attributes.optString("assetToken"),
      assetType: attributes.optString("assetType"),
      assetDeliveryState: attributes.optObject("assetDeliveryState", ASCAssetDeliveryState.decode),
    },
  };
}
