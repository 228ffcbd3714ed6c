import type { Size } from "#domain/core/geometry.ts";
import type { JsonValue } from "#domain/core/json.ts";
import { JsonObject } from "#domain/core/JsonObject.ts";

/** A picture that the store serves in any size and format. */
export interface ASCImageAsset extends Size {
  /** An address with "{w}", "{h}" and "{f}" in place of width, height and format. */
  readonly templateUrl: string;
}

export const ASCImageAsset = { decode, resolvedUrl };

function decode(value: JsonValue): ASCImageAsset {
  const object = new JsonObject(value, "ASCImageAsset");
  return {
    templateUrl: object.string("templateUrl"),
    width: object.number("width"),
    height: object.number("height"),
  };
}

/** Where the picture is found, no edge longer than `maxDimension`; none for an unusable template. */
function resolvedUrl(
  asset: ASCImageAsset,
  fileName?: string,
  maxDimension?: number,
): string | undefined {
  if (asset.width <= 0 || asset.height <= 0) return undefined;
  const { width, height } = fitting(asset, maxDimension);
  const format = fileExtension(fileName?.trim() ?? "") || "png";
  const url = asset.templateUrl
    .trim()
    .replaceAll("{w}", String(width))
    .replaceAll("{h}", String(height))
    .replaceAll("{f}", () => format);
  if (/[{}]/.test(url) || !URL.canParse(url)) return undefined;
  return ["http:", "https:"].includes(new URL(url).protocol) ? url : undefined;
}

function fitting({ width, height }: Size, maxDimension = 0): Size {
  const scale = maxDimension / Math.max(width, height);
  if (scale <= 0 || scale >= 1) return { width, height };
  const scaled = (edge: number) => Math.max(1, Math.round(edge * scale));
  return { width: scaled(width), height: scaled(height) };
}

/** The part behind the last dot; empty where there is none, or where it begins the name. */
export function fileExtension(fileName: string): string {
  const name = fileName.slice(fileName.lastIndexOf("/") + 1);
  const dot = name.lastIndexOf(".");
  return dot > 0 ? name.slice(dot + 1).trim() : "";
}
