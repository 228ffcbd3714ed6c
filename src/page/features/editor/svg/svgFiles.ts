/** SVG files that the user picks or drops. */
import { SvgContent, type SvgProblem } from "#domain/document/shapes/SvgContent.ts";
import { type RenderableSvg, renderableSvg } from "#render/resources/loadSvg.ts";
import { repeatsTooMuch } from "#render/resources/repeatsTooMuch.ts";

/** The type filter of file pickers. */
export const SVG_FILE_TYPES = ".svg,image/svg+xml";

/** Why markup is refused, in English in every interface language. */
export const SVG_PROBLEMS: Readonly<Record<SvgProblem, string>> = {
  tooLarge: `SVG content is too large (max ${SvgContent.MAX_BYTES / 1024} KB)`,
  notSvg: "Not a valid SVG \u2014 must contain an <svg> element",
};

/** The same for markup that doesn't draw, where the reason is known. */
export function drawingProblem(markup: string): string | undefined {
  return repeatsTooMuch(markup) ? "SVG repeats its parts too often to be drawn" : undefined;
}

export function isSvgFile(file: File): boolean {
  return file.type === "image/svg+xml" || file.name.toLowerCase().endsWith(".svg");
}

/** The artwork of a file, cleaned; fails with the reason when the file is refused. */
export async function svgFromFile(file: Blob): Promise<RenderableSvg> {
  const text = (await file.text()).trim();
  const problem = SvgContent.problem(text);
  if (problem) throw new Error(SVG_PROBLEMS[problem]);
  const artwork = await renderableSvg(text);
  if (!artwork) throw new Error(drawingProblem(text) ?? "it couldn't be rendered.");
  return artwork;
}
