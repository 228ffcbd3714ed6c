/*
 * Picks the drawing function for a device category from a table and hands it the context and
 * parameters unchanged.
 */
import type { DeviceCategory } from "#domain/deviceFrames/DeviceCategory.ts";
import type { DrawingContext } from "../DrawingContext.ts";
import type { ProgrammaticDeviceParams } from "./body.ts";
import { invisibleFrame } from "./invisibleFrame.ts";
import { macBookFrame } from "./macBookFrame.ts";
import { androidPhoneFrame, iPhoneFrame, pixel9Frame } from "./phones.ts";
import { androidTabletFrame, iPadFrame } from "./tablets.ts";

/**
 * The record type demands an entry for every category, so a new one fails to compile until it has
 * a frame. Both iPad sizes share a function, which can tell them apart by the category in the
 * parameters.
 */
const FRAMES: Readonly<
  Record<DeviceCategory, (context: DrawingContext, params: ProgrammaticDeviceParams) => void>
> = {
  iphone: iPhoneFrame,
  ipadPro11: iPadFrame,
  ipadPro13: iPadFrame,
  macbook: macBookFrame,
  android: androidPhoneFrame,
  pixel9: pixel9Frame,
  androidTablet: androidTabletFrame,
  invisible: invisibleFrame,
};

/** Draws a device frame in code, from the proportions of its kind. */
export function drawProgrammatic(context: DrawingContext, params: ProgrammaticDeviceParams): void {
  FRAMES[params.category](context, params);
}
