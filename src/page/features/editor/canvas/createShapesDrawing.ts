import type { CanvasShapeModel } from "#domain/document/records.ts";
import type { DrawingContext } from "#render/DrawingContext.ts";
import { scratchSurface } from "#render/drawingSurface.ts";
import type { RenderResources } from "#render/RenderResources.ts";
import { drawTemplateShapes } from "#render/templates/drawTemplate.ts";
import type { TemplateRenderInput } from "#render/templates/TemplateRenderInput.ts";
import { drawsShapesAlike, isSameList, shownShapes } from "./drawsTheSame.ts";

/** How long the pictures are kept after the last change. */
const KEPT_MS = 2000;

/** Each is as large as the screenshot: more would cost more than they spare. */
const MOST_PICTURES = 3;

/** Shapes that are drawn one after the other. */
type Run = readonly CanvasShapeModel[];

interface RunPicture {
  readonly run: Run;
  readonly picture: OffscreenCanvas;
}

/**
 * Draws the shapes of one screenshot. While some of them change, or only the background behind them,
 * as with each move of a drag, the others come from pictures: that lets a whole row keep up with the
 * pointer.
 */
export function createShapesDrawing() {
  let last: TemplateRenderInput | undefined;
  let pictures: readonly RunPicture[] = [];
  let timer: ReturnType<typeof setTimeout> | undefined;

  /** Needed when the same shapes are to look otherwise, at another size for one. */
  function forget(): void {
    clearTimeout(timer);
    last = undefined;
    pictures = [];
  }

  function draw(
    context: CanvasRenderingContext2D,
    input: TemplateRenderInput,
    resources: RenderResources,
    scale: number,
  ): void {
    const { templateWidth, templateHeight } = input.row;
    const drawRun = (target: DrawingContext, shapes: Run): void =>
      drawTemplateShapes(target, { ...input, row: { ...input.row, shapes } }, resources, scale);
    const pictureOf = (run: Run): RunPicture => {
      const known = pictures.find((entry) => isSameList(entry.run, run));
      if (known) return { ...known, run };
      // The canvas may have room for more than it shows.
      const apart = scratchSurface(templateWidth * scale, templateHeight * scale);
      drawRun(apart, run);
      return { run, picture: apart.canvas };
    };

    const unchanged = unchangedSince(last, input);
    const runs = cut(shownShapes(input.row, input.index), unchanged);
    pictures = runs
      .filter(([first]) => unchanged.has(first!))
      .toSorted((a, b) => b.length - a.length)
      .slice(0, MOST_PICTURES)
      .map(pictureOf);
    for (const run of runs) {
      const known = pictures.find((entry) => entry.run === run);
      if (known) context.drawImage(known.picture, 0, 0);
      else drawRun(context, run);
    }
    last = input;
    clearTimeout(timer);
    timer = setTimeout(forget, KEPT_MS);
  }

  return { draw, forget };
}

/** The shapes that look as they did in the last drawing. */
function unchangedSince(
  last: TemplateRenderInput | undefined,
  input: TemplateRenderInput,
): ReadonlySet<CanvasShapeModel> {
  const isComparable = last && drawsShapesAlike(last, input);
  return new Set(isComparable ? shownShapes(last.row, last.index) : []);
}

/** Cuts the list wherever a shape that is in the set meets one that isn't. */
function cut(shapes: Run, set: ReadonlySet<CanvasShapeModel>): readonly Run[] {
  const runs: CanvasShapeModel[][] = [];
  for (const [index, shape] of shapes.entries()) {
    const isLike = index > 0 && set.has(shapes[index - 1]!) === set.has(shape);
    if (isLike) runs.at(-1)!.push(shape);
    else runs.push([shape]);
  }
  return runs;
}
