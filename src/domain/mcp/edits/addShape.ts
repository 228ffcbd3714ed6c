/*
 * Builds a shape from an agent's arguments and puts it into a row of the document. The arguments
 * are checked first, then control splits: an image is added to the document with its size and
 * edited there afterwards, while other types come from a factory, are edited, and go in finished.
 * Both ways run the same `edit` step, so style, position and text are treated alike. The result is
 * new data; an image is also pushed onto the context's staged files.
 */
import { DocumentEditing } from "#domain/canvas/DocumentEditing.ts";
import { ShapeFactories } from "#domain/canvas/ShapeFactories.ts";
import type { Point } from "#domain/core/geometry.ts";
import { newId } from "#domain/core/newId.ts";
import { clamp } from "#domain/core/numbers.ts";
import { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { SHAPE_TYPES, type ShapeType } from "#domain/document/shapes/shapeTypes.ts";
import { SvgContent } from "#domain/document/shapes/SvgContent.ts";
import type { MCPArguments } from "../MCPArguments.ts";
import { MCPToolError } from "../MCPToolError.ts";
import { rowDevice } from "../rowArguments.ts";
import { requirePicture } from "./editFiles.ts";
import { baseLocale, requireRow } from "./editTargets.ts";
import type { EditHandler, MCPEditContext } from "./MCPEdit.ts";
import { styled, validateShapeArgs, withDevice } from "./shapeStyle.ts";
import { texted } from "./shapeText.ts";

const UNSIZED_SVG = { width: 400, height: 400 };

/** Puts the shape in the middle of one of the row's screenshots, unless the agent places it. */
export const addShape: EditHandler = (args, data, context) => {
  const row = requireRow(args, data);
  args.requiredString("type");
  // `oneOf` gives nothing for an absent argument, so the assertion holds only because
  // `requiredString` has thrown before it.
  const type = args.oneOf("type", SHAPE_TYPES)!;
  validateShapeArgs(args, context);
  // With 3 templates, 7 becomes 2 and -1 becomes 0; no index means the first.
  const index = clamp(args.int("template_index") ?? 0, 0, row.templates.length - 1);
  const center = ScreenshotRow.templateCenter(row, index);

  // A device has its kind from the start.
  const style = type === "device" ? args.without("device_category", "device_frame_id") : args;
  const edit = (shape: CanvasShapeModel): CanvasShapeModel => {
    // Styling comes before placing because the default position depends on the final width: a
    // center at 600 and a width of 200 give x 500.
    const sized = styled(withDevice(shape, style), row, style, context);
    // A size of its own leaves a new shape in the middle.
    const x = args.number("x") ?? center.x - sized.width / 2;
    const y = args.number("y") ?? center.y - sized.height / 2;
    return texted({ ...sized, x, y }, args, context.fonts);
  };

  // Made up front, since the image way needs it to find the shape again and the result reports it.
  const id = newId();
  const result = { kind: "shape", id } as const;
  if (type === "image") {
    const { path, size } = requirePicture(args, "image_path", context);
    const added = DocumentEditing.addImageShape(data, row.id, center, size, undefined, id);
    context.staged.push({ fileName: added.fileName, path });
    const base = baseLocale(data);
    // Works on `added.data`, which holds the new shape under this id; `data` doesn't have it yet.
    return { data: DocumentEditing.updateShape(added.data, row.id, id, edit, base), result };
  }
  // The id is spread last so that it replaces the one from the factory and matches `result`.
  const shape = edit({ ...newShape(type, args, row, center, context), id });
  return { data: DocumentEditing.addShape(data, row.id, shape), result };
};

function newShape(
  type: Exclude<ShapeType, "image">,
  args: MCPArguments,
  row: ScreenshotRow,
  center: Point,
  context: MCPEditContext,
): CanvasShapeModel {
  switch (type) {
    case "svg": {
      const { content } = requirePreset(args, context);
      const size = SvgContent.viewBoxSize(content) ?? UNSIZED_SVG;
      return ShapeFactories.svg(row, center, content, size);
    }
    case "device": {
      const device = rowDevice(args);
      const kind = device && {
        defaultDeviceCategory: device.category,
        defaultDeviceFrameId: device.frameId,
      };
      // Without a device in the arguments `kind` spreads nothing, and the row's own defaults stay.
      return ShapeFactories.defaultDevice({ ...row, ...kind }, center);
    }
    default: {
      const textHeight = (text: CanvasShapeModel) => context.measureText(text).height;
      return ShapeFactories.defaultShape(type, row, center, textHeight)!;
    }
  }
}

function requirePreset(args: MCPArguments, { svgPresets }: MCPEditContext) {
  const name = args.requiredString("svg_preset");
  // Case is ignored, but the preset's own spelling is what the error lists.
  const preset = svgPresets.find(({ id }) => id.toLowerCase() === name.toLowerCase());
  if (preset) return preset;
  const available = svgPresets.map(({ id }) => id).join(", ");
  throw MCPToolError.invalidArgument(
    "svg_preset",
    `unknown preset ${name}; available: ${available}`,
  );
}
