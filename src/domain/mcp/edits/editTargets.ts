/** What the arguments of an edit name in its document. */
import { LocaleState } from "#domain/document/LocaleState.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import type { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import type { MCPArguments } from "../MCPArguments.ts";
import { MCPToolError } from "../MCPToolError.ts";

export function requireRow(args: MCPArguments, data: ProjectData, key = "row_id"): ScreenshotRow {
  const id = args.uuid(key);
  const row = ProjectData.row(data, id);
  if (!row) throw MCPToolError.notFound(`Row ${id}`);
  return row;
}

export function requireShape(
  args: MCPArguments,
  data: ProjectData,
): { readonly shape: CanvasShapeModel; readonly row: ScreenshotRow } {
  const id = args.uuid("shape_id");
  for (const row of data.rows) {
    const shape = row.shapes.find((candidate) => candidate.id === id);
    if (shape) return { shape, row };
  }
  throw MCPToolError.notFound(`Shape ${id}`);
}

/** The place of one of the row's screenshots, which agents call templates. */
export function templateIndex(row: ScreenshotRow, id: string): number {
  const index = row.templates.findIndex((template) => template.id === id);
  if (index < 0) throw MCPToolError.notFound(`Template ${id}`);
  return index;
}

/** A language of the project; `toolForBase` is what the agent should use for the base language. */
export function requireLocale(
  args: MCPArguments,
  data: ProjectData,
  key: string,
  toolForBase?: string,
): string {
  const code = args.requiredString(key);
  const state = knownLocale(data, code);
  if (toolForBase !== undefined && LocaleState.isBaseLocale(state, code)) {
    throw MCPToolError.expected(`${code} is the base locale — use ${toolForBase} instead`);
  }
  return code;
}

/** The language that a picture is for; undefined for the picture that all languages fall back to. */
export function imageLocale(
  args: MCPArguments,
  data: ProjectData,
  key: string,
): string | undefined {
  const code = args.string(key);
  if (code === undefined) return undefined;
  return LocaleState.isBaseLocale(knownLocale(data, code), code) ? undefined : code;
}

function knownLocale(data: ProjectData, code: string): LocaleState {
  const state = ProjectData.resolvedLocaleState(data);
  if (!state.locales.some((locale) => locale.code === code)) {
    throw MCPToolError.notFound(`Locale ${code}`);
  }
  return state;
}

export function baseLocale(data: ProjectData): string {
  return LocaleState.baseLocaleCode(ProjectData.resolvedLocaleState(data));
}

/** Texts in a font that isn't there would be set in another one, and nobody told. */
export function requireFont(args: MCPArguments, fonts: ReadonlySet<string>): void {
  const name = args.string("font_name");
  if (name === undefined || fonts.has(name)) return;
  const why =
    `font ${name} is not available — it would silently render as the system font. Use a system ` +
    "font family or one imported into this project (list_catalog kind fonts lists them)";
  throw MCPToolError.invalidArgument("font_name", why);
}
