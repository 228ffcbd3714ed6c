/*
 * Carries out the row edits that agents ask for: each handler finds its row from the arguments,
 * lets RowEditing work out the new document, and returns that with a result naming the row.
 * Documents are handed from step to step, so each step must take the result of the one before or
 * that edit is lost. Bad arguments throw, in which case no document is returned at all.
 */
import { RowEditing } from "#domain/canvas/RowEditing.ts";
import type { ProjectData } from "#domain/document/ProjectData.ts";
import type { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import type { MCPArguments } from "../MCPArguments.ts";
import { MCPToolError } from "../MCPToolError.ts";
import { checkedSide, rowDevice, rowSize } from "../rowArguments.ts";
import { planCopies } from "./editFiles.ts";
import { requireRow } from "./editTargets.ts";
import { given } from "./given.ts";
import type { EditHandlers, MCPEdit } from "./MCPEdit.ts";
import { withBackground } from "./withBackground.ts";

export function rowEdit(data: ProjectData, id: string): MCPEdit {
  return { data, result: { kind: "row", id } };
}

export const rowEdits = {
  add_row: (args, data, { newRowDefaults }) => {
    const size = rowSize(args);
    // An id that is present but empty or unknown throws, instead of quietly placing the row at the
    // end.
    const before = args.has("before_row_id") && requireRow(args, data, "before_row_id");
    const after = args.has("after_row_id") && requireRow(args, data, "after_row_id");
    // When both ids are given, before_row_id wins; with neither, the row goes to the end.
    const neighbour = before || after;
    const added = RowEditing.insertRow(
      data,
      { ...newRowDefaults, ...given({ size }) },
      neighbour ? { rowId: neighbour.id, after: !before } : undefined,
    );
    if (!added) throw MCPToolError.failed("The row could not be added");
    // The label comes last because it needs the id that the inserted row was given.
    return rowEdit(withLabel(args, added.data, added.rowId), added.rowId);
  },

  update_row: (args, data, context) => {
    const row = requireRow(args, data);
    let edited = withLabel(args, resized(args, data, row), row.id);
    const showsDevices = args.bool("show_device");
    // The call below flips the setting, so it may run just when the wanted state differs from the
    // row's. Showing devices that are already shown would otherwise hide them.
    if (showsDevices !== undefined && showsDevices !== RowEditing.showsDevices(row)) {
      edited = RowEditing.toggleShowDevices(edited, row.id);
    }
    const device = rowDevice(args);
    if (device) {
      edited = RowEditing.setDefaultDevice(edited, row.id, device.category, device.frameId);
    }
    // The callback receives the row as the steps above left it. Arguments that weren't sent must
    // not reach the patch as undefined, or they would wipe the row's own values.
    const painted = RowEditing.updateRow(edited, row.id, (current) => ({
      ...withBackground(args, current, data, context),
      ...given({
        excludeFromAppStoreConnect: args.bool("exclude_from_upload"),
        spanBackgroundAcrossRow: args.bool("span_background"),
      }),
    }));
    return rowEdit(painted, row.id);
  },

  move_row: (args, data) => {
    const { id } = requireRow(args, data);
    const isUp = args.requiredString("direction") === "up";
    return rowEdit(RowEditing.moveRow(data, id, isUp), id);
  },

  delete_row: (args, data) => {
    const { id } = requireRow(args, data);
    // Checked after the lookup, so an unknown id is reported as such even in a project with one
    // row.
    if (data.rows.length === 1) {
      throw MCPToolError.expected("Cannot delete the last row of a project");
    }
    return { data: RowEditing.deleteRow(data, id), result: { kind: "deletedRow", id } };
  },

  duplicate_row: (args, data, context) => {
    const { id } = requireRow(args, data);
    // One plan serves both the files and the document, which keeps the names of the copied files
    // and the names in the new shapes the same.
    const plan = RowEditing.planRowDuplicate(data, id)!;
    planCopies(context, plan.shapes.copies);
    const duplicated = RowEditing.duplicateRow(data, plan);
    return rowEdit(withLabel(args, duplicated, plan.id), plan.id);
  },
} satisfies EditHandlers;

function withLabel(args: MCPArguments, data: ProjectData, rowId: string): ProjectData {
  // Compared with undefined rather than by truth, so that an empty label isn't taken for a missing
  // one.
  const label = args.string("label");
  return label === undefined ? data : RowEditing.setLabel(data, rowId, label);
}

function resized(args: MCPArguments, data: ProjectData, row: ScreenshotRow): ProjectData {
  const width = args.number("width");
  const height = args.number("height");
  // With no side given the document passes through as it is, and the stored size isn't checked
  // either.
  if (width === undefined && height === undefined) return data;
  // A side that wasn't sent is taken from the row: width 500 on a row 2000 high gives 500 by 2000.
  // Both sides are checked, and a width of 99 is refused.
  return RowEditing.resize(
    data,
    row.id,
    checkedSide(width ?? row.templateWidth),
    checkedSide(height ?? row.templateHeight),
  );
}
