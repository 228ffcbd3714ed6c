/*
 * Adds, changes, deletes and copies shapes, turning an agent's arguments into a new document and a
 * result that names what was edited. An update is a chain in which device, style, text,
 * translations and depth each build on the document of the step before. The row and shape found at
 * the start supply the ids throughout, while the values of the changed shape are read afresh from
 * the later document. Copies are planned first, so that their files and their shapes come from the
 * same plan.
 */
import { DocumentEditing } from "#domain/canvas/DocumentEditing.ts";
import { ShapeArrange } from "#domain/canvas/ShapeArrange.ts";
import type { ProjectData } from "#domain/document/ProjectData.ts";
import { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { LocaleEditing } from "#domain/localization/LocaleEditing.ts";
import { TEXT_STYLE_FIELDS } from "#domain/localization/overrides/LocaleOverrideField.ts";
import { MCPToolError } from "../MCPToolError.ts";
import { addShape } from "./addShape.ts";
import { planCopies } from "./editFiles.ts";
import { baseLocale, requireShape } from "./editTargets.ts";
import type { EditHandlers, MCPEdit } from "./MCPEdit.ts";
import { rowEdit } from "./rowEdits.ts";
import { styled, validateShapeArgs, withDevice } from "./shapeStyle.ts";
import { clearsFormatting, texted } from "./shapeText.ts";

/**
 * Stands in for each axis separately: offset_x -5 without offset_y moves the copy by -5 and 50.
 */
const COPY_OFFSET = 50;

/** What decides whether a text fits its box, beside its words. */
const DECIDE_FIT = ["width", "height", "shrinkToFit", ...TEXT_STYLE_FIELDS] as const;

export function shapeEdit(data: ProjectData, id: string): MCPEdit {
  return { data, result: { kind: "shape", id } };
}

export const shapeEdits = {
  add_shape: addShape,

  update_shape: (args, data, context) => {
    const { shape, row } = requireShape(args, data);
    // Runs before the first edit, so bad arguments are refused with nothing worked out yet.
    validateShapeArgs(args, context);
    // Ties every step to the same row, shape and base language, so that the steps differ just in
    // what they do to the shape.
    const update = (
      document: ProjectData,
      edit: Parameters<typeof DocumentEditing.updateShape>[3],
    ) => DocumentEditing.updateShape(document, row.id, shape.id, edit, baseLocale(data));

    // Another device changes in all languages, its new place and size in those without their own.
    const changed = update(data, (shown) => withDevice(shown, args));
    // The style first: it reaches the spans that are there, and spans that are given inherit it.
    const restyled = update(changed, (shown, owner) => styled(shown, owner, args, context));
    const written = update(restyled, (shown) => texted(shown, args, context.fonts));
    // Read again because shape still holds the values from before the edit; the comparison below
    // needs both.
    const current = requireShape(args, written).shape;
    // Translations keep spans of their own, which have to be cleared besides those of the base
    // text.
    const plain = clearsFormatting(args)
      ? LocaleEditing.clearTranslationFormatting(written, current)
      : written;
    // Fitting depends on these fields, so a mere move doesn't refit the translations, whereas a
    // new width or font size does.
    const edited = DECIDE_FIT.some((field) => current[field] !== shape[field])
      ? LocaleEditing.refitTranslations(plain, shape.id, context.measureText)
      : plain;
    // Reordering comes last and changes no fields of the shape; without the argument the order
    // stays.
    const order = args.oneOf("z_order", ["front", "back"]);
    const ids = new Set([shape.id]);
    return shapeEdit(
      order ? DocumentEditing.reorderShapes(edited, row.id, ids, order === "front") : edited,
      shape.id,
    );
  },

  delete_shape: (args, data) => {
    const { shape, row } = requireShape(args, data);
    // Refused before anything is removed. The lock has to be lifted by a separate update first.
    if (shape.isLocked) {
      throw MCPToolError.expected(
        "The shape is locked — unlock it with update_shape locked: false first",
      );
    }
    return {
      data: DocumentEditing.deleteShapes(data, row.id, new Set([shape.id])),
      result: { kind: "deletedShape", id: shape.id, rowId: row.id },
    };
  },

  duplicate_shape: (args, data, context) => {
    const { shape, row } = requireShape(args, data);
    const direction = args.oneOf("to_columns", ["all", "left", "right"]);
    const dx = args.number("offset_x") ?? COPY_OFFSET;
    const dy = args.number("offset_y") ?? COPY_OFFSET;
    // Copies to columns take their places from the row, and the offsets have no effect on them.
    // That list can be empty, as when copying to the left from the first column.
    const placed = direction
      ? ShapeArrange.templateCopies(row, new Set([shape.id]), direction)
      : [CanvasShapeModel.translated(shape, dx, dy)];
    const plan = DocumentEditing.planDuplicates(placed, data.localeState);
    planCopies(context, plan.copies);
    const depth = direction ? "spread" : "top";
    const edited = DocumentEditing.insertDuplicates(data, row.id, plan, (copy) => copy, depth);
    // Copying to columns can make no copy or several, so the result names the row. Otherwise there
    // is exactly one placed shape, and the first entry of the plan is its copy.
    return direction ? rowEdit(edited, row.id) : shapeEdit(edited, plan.entries[0]!.id);
  },
} satisfies EditHandlers;
