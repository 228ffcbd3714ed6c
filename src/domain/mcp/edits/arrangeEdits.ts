/** Edits of many shapes at once. Locked ones are left alone. */
import { RowEditing } from "#domain/canvas/RowEditing.ts";
import { CanvasShapeModelDevice } from "#domain/deviceFrames/CanvasShapeModelDevice.ts";
import { DEVICE_CATEGORIES } from "#domain/deviceFrames/DeviceCategory.ts";
import type { ProjectData } from "#domain/document/ProjectData.ts";
import { type ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { ARRANGE_ACTIONS, ARRANGEMENTS } from "../arrangements.ts";
import type { MCPArguments } from "../MCPArguments.ts";
import { MCPToolError } from "../MCPToolError.ts";
import { deviceFrame } from "../rowArguments.ts";
import { baseLocale, requireRow } from "./editTargets.ts";
import type { EditHandlers } from "./MCPEdit.ts";
import { rowEdit } from "./rowEdits.ts";

/**
 * Both handlers finish their checks before they edit, so a refused call throws without building a
 * changed document.
 */
export const arrangeEdits = {
  arrange_shapes: (args, data) => {
    const { row, ids } = requireShapesOfOneRow(args, data);
    args.requiredString("action");
    const action = args.oneOf("action", ARRANGE_ACTIONS)!;
    const { least, place } = ARRANGEMENTS[action];
    // Filtering the row's shapes counts a repeated id once. Three ids with two locked leave 1, too
    // few for an action whose `least` is 2.
    const unlocked = row.shapes.filter(({ id, isLocked }) => ids.has(id) && !isLocked);
    if (unlocked.length < least) {
      const why = `${action} needs at least ${least} unlocked shapes`;
      throw MCPToolError.invalidArgument("shape_ids", why);
    }
    // `place` gets the full set of ids, locked shapes included; `unlocked` serves just for the
    // count above.
    return rowEdit(place(data, row.id, ids, baseLocale(data)), row.id);
  },

  set_all_devices: (args, data) => {
    const change = deviceChange(args);
    // A `row_id` that names no row throws here, and doesn't widen the edit to the whole project.
    const only = args.has("row_id") ? requireRow(args, data) : undefined;
    const rows = only ? [only] : data.rows;
    // One movable device in one row is enough to go on. `every` is true of an empty list, so a
    // project without rows is refused too.
    if (rows.every((row) => RowEditing.movableDevices(row).length === 0)) {
      throw MCPToolError.expected("No unlocked device frames to change");
    }
    // Each step edits the document that the step before returned; starting from `data` each time
    // would keep just the last row's change.
    const edited = rows.reduce(
      (changed, row) => RowEditing.changeAllDevices(changed, row.id, change),
      data,
    );
    return only ? rowEdit(edited, only.id) : { data: edited, result: { kind: "project" } };
  },
} satisfies EditHandlers;

function requireShapesOfOneRow(args: MCPArguments, data: ProjectData) {
  const ids = new Set(args.uuidArray("shape_ids"));
  // An empty list leaves `first` undefined, which ends in the same error as a first id that no row
  // holds.
  const [first] = ids;
  const has = (row: ScreenshotRow, id: string) => row.shapes.some((shape) => shape.id === id);
  const row = first === undefined ? undefined : data.rows.find((other) => has(other, first));
  if (!row) throw MCPToolError.missingArgument("shape_ids");
  // The first id has chosen the row, so a shape of another row fails here just like an unknown
  // one.
  if ([...ids].some((id) => !has(row, id))) {
    const why = "every shape must exist and be in the same row";
    throw MCPToolError.invalidArgument("shape_ids", why);
  }
  return { row, ids };
}

/**
 * Returns a function, so the arguments are read once and the same change serves each device. A
 * real frame wins over a category when both are given.
 */
function deviceChange(args: MCPArguments): (device: CanvasShapeModel) => CanvasShapeModel {
  const frame = deviceFrame(args);
  if (frame) return (device) => CanvasShapeModelDevice.selectingRealFrame(device, frame);
  const category = args.oneOf("device_category", DEVICE_CATEGORIES);
  if (!category) throw MCPToolError.missingArgument("device_frame_id or device_category");
  return (device) => CanvasShapeModelDevice.selectingAbstractDevice(device, category);
}
