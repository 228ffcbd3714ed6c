import type { Size } from "#domain/core/geometry.ts";
import type { DeviceModelSpec } from "#domain/deviceFrames/records.ts";
import type { CodableColor, DeviceBodyMaterial, DeviceLighting } from "#domain/document/records.ts";
import type { LoadedImage } from "../resources/LoadedImage.ts";

/** One picture of a 3D device, as a drawing asks for it. */
export interface DeviceModelRequest {
  readonly frameId: string;
  readonly modelSpec: DeviceModelSpec;
  readonly isLandscape: boolean;
  readonly isExport: boolean;
  /** Takes a coarse picture where the wanted one would have to be rendered first. */
  readonly isHurried?: boolean;
  /** Whole pixels. */
  readonly pixelSize: Size;
  readonly screenshot?: LoadedImage;
  /** Degrees. */
  readonly pitch: number;
  readonly yaw: number;
  readonly material: DeviceBodyMaterial;
  readonly lighting: DeviceLighting;
  readonly bodyColor: CodableColor;
}
