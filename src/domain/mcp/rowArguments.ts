/** Arguments of rows that more than one tool takes, checked as far as their form goes. */
import type { Size } from "../core/geometry.ts";
import { DEVICE_CATEGORIES, type DeviceCategory } from "../deviceFrames/DeviceCategory.ts";
import type { DeviceFrame } from "../deviceFrames/DeviceFrame.ts";
import { DeviceFrameCatalog } from "../deviceFrames/DeviceFrameCatalog.ts";
import { BlankProjectRowDraft } from "../project/BlankProjectRowDraft.ts";
import type { MCPArguments } from "./MCPArguments.ts";
import { MCPToolError } from "./MCPToolError.ts";

/** A larger screenshot can't be drawn everywhere, and no store takes it. */
const MAX_SIDE = 8192;
const MIN_SIDE = 100;

export function rowSize(args: MCPArguments): Size | undefined {
  const size = args.screenshotSize("size");
  if (size && Math.max(size.width, size.height) > MAX_SIDE) {
    const why = `sides can be at most ${MAX_SIDE} pixels, got ${args.string("size")}`;
    throw MCPToolError.invalidArgument("size", why);
  }
  return size;
}

/** One side of a row that gets another size. */
export function checkedSide(side: number): number {
  const key = "width/height";
  if (side < MIN_SIDE) {
    throw MCPToolError.invalidArgument(key, `must be at least ${MIN_SIDE} pixels`);
  }
  if (side > MAX_SIDE) {
    throw MCPToolError.invalidArgument(key, `must be at most ${MAX_SIDE} pixels`);
  }
  return side;
}

export function templateCount(args: MCPArguments): number | undefined {
  const count = args.int("template_count");
  const counts = BlankProjectRowDraft.TEMPLATE_COUNTS;
  if (count !== undefined && !counts.some((allowed) => allowed === count)) {
    const why = `expected ${counts[0]} to ${counts.at(-1)}, got ${count}`;
    throw MCPToolError.invalidArgument("template_count", why);
  }
  return count;
}

export function deviceFrame(args: MCPArguments): DeviceFrame | undefined {
  const id = args.string("device_frame_id");
  if (id === undefined) return undefined;
  const frame = DeviceFrameCatalog.frame(id);
  if (!frame) throw MCPToolError.invalidArgument("device_frame_id", `unknown device frame ${id}`);
  return frame;
}

/** A row's default device. The frame decides its category, so that the two never disagree. */
export function rowDevice(
  args: MCPArguments,
): { readonly category: DeviceCategory; readonly frameId?: string } | undefined {
  const frame = deviceFrame(args);
  if (frame) return { category: frame.fallbackCategory, frameId: frame.id };
  const category = args.oneOf("device_category", DEVICE_CATEGORIES);
  return category && { category };
}
