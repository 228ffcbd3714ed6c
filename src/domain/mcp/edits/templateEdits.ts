/** The tools for a row's screenshots, which agents call templates or columns. */
import { DocumentEditing } from "#domain/canvas/DocumentEditing.ts";
import type { ProjectData } from "#domain/document/ProjectData.ts";
import type { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import type { MCPArguments } from "../MCPArguments.ts";
import { MCPToolError } from "../MCPToolError.ts";
import { planCopies } from "./editFiles.ts";
import { requireRow, templateIndex } from "./editTargets.ts";
import { given } from "./given.ts";
import type { EditHandlers } from "./MCPEdit.ts";
import { rowEdit } from "./rowEdits.ts";
import { hasBackgroundArguments, withBackground } from "./withBackground.ts";

export const templateEdits = {
  add_template: (args, data) => {
    const row = requireRow(args, data);
    return rowEdit(DocumentEditing.insertTemplate(data, row.id, newIndex(args, row)), row.id);
  },

  remove_template: (args, data) => {
    const { row, index } = requireTemplate(args, data);
    if (row.templates.length < 2) {
      throw MCPToolError.expected("Cannot remove the last template column of a row");
    }
    return rowEdit(DocumentEditing.removeTemplate(data, row.id, index), row.id);
  },

  update_template: (args, data, context) => {
    const { row, id } = requireTemplate(args, data);
    const overrideBackground =
      args.bool("override_background") ?? (hasBackgroundArguments(args) || undefined);
    const edited = DocumentEditing.updateTemplate(data, row.id, id, (template) => ({
      ...withBackground(args, template, data, context),
      ...given({ overrideBackground }),
    }));
    return rowEdit(edited, row.id);
  },

  duplicate_template: (args, data, context) => {
    const { row, index } = requireTemplate(args, data);
    const plan = DocumentEditing.planTemplateDuplicate(data, row.id, index)!;
    const background = plan.background ? [plan.background] : [];
    planCopies(context, [...background, ...plan.shapes.copies]);
    return rowEdit(DocumentEditing.duplicateTemplate(data, row.id, plan), row.id);
  },

  move_template: (args, data) => {
    const { row, index } = requireTemplate(args, data);
    const to = args.int("to_index");
    if (to === undefined || !row.templates[to]) {
      throw MCPToolError.invalidArgument("to_index", `row has ${row.templates.length} columns`);
    }
    return rowEdit(DocumentEditing.moveTemplate(data, row.id, index, to), row.id);
  },
} satisfies EditHandlers;

function requireTemplate(args: MCPArguments, data: ProjectData) {
  const row = requireRow(args, data);
  const id = args.uuid("template_id");
  return { row, id, index: templateIndex(row, id) };
}

function newIndex(args: MCPArguments, row: ScreenshotRow): number {
  const before = args.optionalUUID("before_template_id");
  if (before !== undefined) return templateIndex(row, before);
  const after = args.optionalUUID("after_template_id");
  return after === undefined ? row.templates.length : templateIndex(row, after) + 1;
}
