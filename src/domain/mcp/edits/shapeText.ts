/** The text that an agent gives a shape, plain or as styled spans. */
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import type { MCPArguments } from "../MCPArguments.ts";
import { MCPRichText } from "../MCPRichText.ts";
import { MCPToolError } from "../MCPToolError.ts";

/**
 * A text alone leaves the old spans stored; they no longer match, and their first one styles the whole
 * text.
 */
export function texted(
  shape: CanvasShapeModel,
  args: MCPArguments,
  fonts: ReadonlySet<string>,
): CanvasShapeModel {
  const runs = args.objectArray("text_runs");
  const clears = clearsFormatting(args);
  if (runs || clears) validateTextFormatting(args, shape, fonts);
  const edited: CanvasShapeModel = {
    ...shape,
    text: args.string("text") ?? shape.text,
    ...(clears && { richText: undefined }),
    ...(runs && MCPRichText.encode(runs, shape)),
  };
  return edited.text ? edited : { ...edited, richText: undefined };
}

export function clearsFormatting(args: MCPArguments): boolean {
  return args.bool("clear_text_formatting") === true;
}

export function validateTextFormatting(
  args: MCPArguments,
  shape: CanvasShapeModel,
  fonts: ReadonlySet<string>,
): void {
  if (shape.type !== "text") throw MCPToolError.invalidArgument("shape_id", "not a text shape");
  const runs = args.objectArray("text_runs");
  if (!runs) return;
  if (args.has("text")) {
    throw MCPToolError.invalidArgument("text_runs", "pass either text or text_runs, not both");
  }
  MCPRichText.validate(runs, fonts);
}
