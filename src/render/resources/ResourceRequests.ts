import type { DeviceModelRequest } from "../devices3d/DeviceModelRequest.ts";

/** What one drawing will look up, collected before it and loaded by the project's loader. */
export interface ResourceRequests {
  /** File names of pictures among the project's resources. */
  readonly images: Set<string>;
  /** SVG markup. */
  readonly svgs: Set<string>;
  /** Image names of device frames. */
  readonly deviceFrames: Set<string>;
  readonly deviceModels: Set<DeviceModelRequest>;
  /** All characters that will be set in a font, by its shorthand. */
  readonly fonts: Map<string, string>;
  /** The font names that shapes and rich-text runs ask for. */
  readonly fontNames: Set<string>;
}

export function emptyRequests(): ResourceRequests {
  return {
    images: new Set(),
    svgs: new Set(),
    deviceFrames: new Set(),
    deviceModels: new Set(),
    fonts: new Map(),
    fontNames: new Set(),
  };
}
