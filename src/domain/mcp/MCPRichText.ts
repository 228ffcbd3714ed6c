import { deepEqual } from "../core/deepEqual.ts";
import { CodableColor } from "../document/fills/CodableColor.ts";
import { CanvasShapeModel } from "../document/shapes/CanvasShapeModel.ts";
import { postScriptFamily } from "../fonts/postScriptFamily.ts";
import { RichText } from "../text/RichText.ts";
import type { RichTextRun } from "../text/RichTextRun.ts";
import { BOLD_WEIGHT } from "../text/runStyles.ts";
import type { MCPArguments } from "./MCPArguments.ts";
import { MCPToolError } from "./MCPToolError.ts";

/**
 * Formatted texts as agents read and send them: styled spans, joined in order. A span that an agent
 * sends takes what it leaves out from its shape, and keeps of a weight only whether it is bold.
 */
export const MCPRichText = { runs, validate, encode };

/** How agents name the system's own font. */
const SYSTEM_FONT = "system";

export interface MCPTextRun {
  readonly text: string;
  /** "#RRGGBB", or "#RRGGBBAA" for one that lets something through. */
  readonly color: string;
  readonly font_name: string;
  readonly font_size: number;
  readonly font_weight: number;
  readonly italic: boolean;
  readonly underline?: true | undefined;
  readonly strikethrough?: true | undefined;
}

/** None when every character draws in the shape's own style. */
function runs(shape: CanvasShapeModel): readonly MCPTextRun[] | undefined {
  const spans: MCPTextRun[] = [];
  for (const run of RichText.displayRuns({ ...shape, uppercase: false }) ?? []) {
    const span = mcpRun(run, shape);
    const last = spans.at(-1);
    if (last && isSameStyle(last, span)) {
      spans[spans.length - 1] = { ...last, text: last.text + span.text };
    } else {
      spans.push(span);
    }
  }
  const [first, second] = spans;
  if (!first) return undefined;
  const plain = mcpRun({ ...RichText.baseStyle(shape), text: "" }, shape);
  return !second && isSameStyle(first, plain) ? undefined : spans;
}

/** Families and faces that documents name in full stay as they are: a PostScript name has no blanks. */
function agentFontName(fontName: string | undefined): string {
  if (!fontName || fontName.startsWith(".")) return SYSTEM_FONT;
  return fontName.includes(" ") ? fontName : postScriptFamily(fontName);
}

function mcpRun(run: RichTextRun, shape: CanvasShapeModel): MCPTextRun {
  return {
    text: run.text,
    color: CodableColor.hexKey(run.color ?? shape.colorData),
    font_name: agentFontName(run.fontName),
    font_size: run.fontSize ?? CanvasShapeModel.resolvedFontSize(shape),
    font_weight: RichText.weight(run),
    italic: RichText.isItalic(run),
    underline: run.underline || undefined,
    strikethrough: run.strikethrough || undefined,
  };
}

function isSameStyle(a: MCPTextRun, b: MCPTextRun): boolean {
  return deepEqual({ ...a, text: "" }, { ...b, text: "" });
}

/** Refuses spans that can't be shown. `fonts` has the families that may be named. */
function validate(spans: readonly MCPArguments[], fonts: ReadonlySet<string>): void {
  if (spans.length === 0) {
    throw MCPToolError.invalidArgument("text_runs", "expected at least one run");
  }
  for (const span of spans) {
    if (span.string("text") === undefined) throw MCPToolError.missingArgument("text_runs[].text");
    span.color("color");
    const font = span.string("font_name");
    if (font !== undefined && font !== SYSTEM_FONT && !fonts.has(font)) {
      const why = `font ${font} is not available`;
      throw MCPToolError.invalidArgument("text_runs[].font_name", why);
    }
  }
  if (!spans.some((span) => span.string("text"))) {
    throw MCPToolError.invalidArgument("text_runs", "the runs contain no text");
  }
}

/** The text and the rich text of the shape that these spans, which passed `validate`, belong to. */
function encode(
  spans: readonly MCPArguments[],
  shape: CanvasShapeModel,
): { readonly text: string; readonly richText: string } {
  const textRuns = spans.map((span) => documentRun(span, shape));
  return { text: RichText.text(textRuns), richText: RichText.encode(textRuns) };
}

function documentRun(span: MCPArguments, shape: CanvasShapeModel): RichTextRun {
  const base = RichText.baseStyle(shape);
  const font = span.string("font_name");
  const weight = span.int("font_weight");
  return {
    text: span.string("text") ?? "",
    fontName: font === SYSTEM_FONT ? undefined : (font ?? base.fontName),
    fontSize: span.number("font_size") ?? base.fontSize,
    bold: weight === undefined ? base.bold : weight >= BOLD_WEIGHT,
    italic: span.bool("italic") ?? base.italic,
    color: span.color("color") ?? base.color,
    underline: span.bool("underline") || undefined,
    strikethrough: span.bool("strikethrough") || undefined,
  };
}
