import type { Size } from "#domain/core/geometry.ts";
import type { DeviceModelRequest } from "./DeviceModelRequest.ts";

/** What the worker needs to render a picture of a 3D device. */
export interface ModelJob {
  readonly request: DeviceModelRequest;
  readonly modelAddress: string;
  /** Absent for a device with an empty screen. */
  readonly screen?: ScreenPicture | undefined;
}

export interface ScreenPicture {
  /** Tells one picture from every other, also from what its address served before. */
  readonly identity: string;
  readonly address: string;
  /** It is shown no larger than that, in pixels. */
  readonly room: Size;
}

/** What the worker sends: the answer to a job, or that the state of 3D drawing has changed. */
export interface ModelReply {
  readonly isAnswer: boolean;
  readonly picture?: ImageBitmap | undefined;
  /** Milliseconds that the rendering itself took. */
  readonly duration?: number | undefined;
  /** Whether only this one picture failed; else the next one of the model would fail, too. */
  readonly isAccident?: boolean;
  /** Whether the graphics driver has stopped, which takes 3D drawing with it until it is back. */
  readonly isLost: boolean;
}
