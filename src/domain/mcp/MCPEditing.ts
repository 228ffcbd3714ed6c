import type { ProjectData } from "../document/ProjectData.ts";
import { arrangeEdits } from "./edits/arrangeEdits.ts";
import { languageEdits } from "./edits/languageEdits.ts";
import type { EditHandler, MCPEdit, MCPEditContext, MCPEditResult } from "./edits/MCPEdit.ts";
import { pictureEdits } from "./edits/pictureEdits.ts";
import { rowEdits } from "./edits/rowEdits.ts";
import { shapeEdits } from "./edits/shapeEdits.ts";
import { requireStorableNumbers } from "./edits/storableNumbers.ts";
import { templateEdits } from "./edits/templateEdits.ts";
import type { MCPArguments } from "./MCPArguments.ts";
import { isEditingTool } from "./MCPToolCatalog.ts";
import { MCPToolError } from "./MCPToolError.ts";
import type { MCPEditingToolName } from "./tools/toolTable.ts";

type RawArguments = MCPArguments["raw"];

/** The editing tools' work on a document. What a refused edit had planned is dropped by its caller. */
export const MCPEditing = { apply, resolvingReferences, producedId, imagePaths };

const HANDLERS: Readonly<Record<MCPEditingToolName, EditHandler>> = {
  ...rowEdits,
  ...templateEdits,
  ...shapeEdits,
  ...pictureEdits,
  ...arrangeEdits,
  ...languageEdits,
};

function apply(
  tool: string,
  args: MCPArguments,
  data: ProjectData,
  context: MCPEditContext,
): MCPEdit {
  if (!isEditingTool(tool)) throw MCPToolError.unknownTool(tool);
  const edit = HANDLERS[tool](args, data, context);
  requireStorableNumbers(data, edit.data);
  return edit;
}

/**
 * The arguments with each "$N" among their ids replaced by what operation N of the same run produced.
 * Only arguments named as ids count: a text of "$5" is a price.
 */
function resolvingReferences(
  args: RawArguments,
  produced: readonly (string | undefined)[],
): RawArguments {
  const resolve = (key: string, value: unknown): unknown => {
    if (Array.isArray(value)) return value.map((element) => resolve(key, element));
    const reference = typeof value === "string" ? /^\$([0-9]+)$/.exec(value) : null;
    if (!reference) return value;
    const index = Number(reference[1]);
    if (index >= produced.length) {
      const why = `${reference[0]} refers to an operation that has not run yet`;
      throw MCPToolError.invalidArgument(key, why);
    }
    const id = produced[index];
    if (id === undefined) {
      throw MCPToolError.invalidArgument(key, `operation ${index} produced no id to refer to`);
    }
    return id;
  };
  return Object.fromEntries(
    Object.entries(args).map(([key, value]) => [
      key,
      /_ids?$/.test(key) ? resolve(key, value) : value,
    ]),
  );
}

/** What later operations of the run can refer to. */
function producedId(result: MCPEditResult): string | undefined {
  switch (result.kind) {
    case "row":
    case "shape":
    case "replacedImage":
      return result.id;
    case "translation":
      return result.shapeId;
    case "imported":
      return result.rowId;
    default:
      return undefined;
  }
}

/** The pictures that a call names, which must be read before it is applied. */
function imagePaths({ raw }: MCPArguments): string[] {
  const paths = Array.isArray(raw["paths"]) ? raw["paths"] : [];
  return [raw["image_path"], raw["background_image_path"], ...paths].filter(
    (path) => typeof path === "string",
  );
}
