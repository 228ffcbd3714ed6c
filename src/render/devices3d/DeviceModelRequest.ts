import type { Size } from "#domain/core/geometry.ts";
import type { DeviceModelSpec } from "#domain/deviceFrames/DeviceFrame.ts";
import type { CodableColor } from "#domain/document/fills/CodableColor.ts";
import type { DeviceBodyMaterial } from "#domain/document/shapes/DeviceBodyMaterial.ts";
import type { DeviceLighting } from "#domain/document/shapes/DeviceLighting.ts";

/** One picture of a 3D device, as a drawing asks for it. Plain data: workers take it as it is. */
export interface DeviceModelRequest {
  readonly shapeId: string;
  readonly frameId: string;
  readonly modelSpec: DeviceModelSpec;
  readonly isLandscape: boolean;
  readonly isExport: boolean;
  /** Whole pixels. */
  readonly pixelSize: Size;
  /** A picture among the project's resources. */
  readonly screenshotFileName?: string | undefined;
  /** Degrees. */
  readonly pitch: number;
  readonly yaw: number;
  readonly material: DeviceBodyMaterial;
  readonly lighting: DeviceLighting;
  readonly bodyColor: CodableColor;
}
