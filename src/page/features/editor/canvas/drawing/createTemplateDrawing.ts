import { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import type { DrawingContext } from "#render/DrawingContext.ts";
import { type DrawingSurface, scratchSurface } from "#render/drawingSurface.ts";
import type { RenderResources } from "#render/RenderResources.ts";
import { drawTemplateBackground, drawTemplateShapes } from "#render/templates/drawTemplate.ts";
import type { TemplateRenderInput } from "#render/templates/TemplateRenderInput.ts";
import {
  drawsBackgroundsAlike,
  drawsShapesAlike,
  isSameList,
  shownShapes,
} from "./drawsTheSame.ts";
import { joinedArtwork } from "./joinedArtwork.ts";

/** How long the pictures are kept after the last change. */
const KEPT_MS = 2000;

/** Each picture is as large as the screenshot: more of them would cost more than they spare. */
const MOST_PICTURES = 3;

/** Shapes that are drawn one after the other. */
type Run = readonly CanvasShapeModel[];

interface RunPicture {
  readonly run: Run;
  readonly picture: OffscreenCanvas;
}

/**
 * Draws one screenshot. While some of its shapes change, or only the background behind them, as with
 * each move of a drag, the rest comes from pictures: that lets a whole row keep up with the pointer.
 */
export function createTemplateDrawing() {
  let last: TemplateRenderInput | undefined;
  let background: OffscreenCanvas | undefined;
  let pictures: readonly RunPicture[] = [];
  let timer: ReturnType<typeof setTimeout> | undefined;

  /** Needed when the same records are to look otherwise, at another size for one. */
  function forget(): void {
    clearTimeout(timer);
    last = undefined;
    background = undefined;
    pictures = [];
  }

  function draw(
    context: CanvasRenderingContext2D,
    input: TemplateRenderInput,
    resources: RenderResources,
    scale: number,
  ): void {
    drawBackground(context, input, resources, scale);
    drawShapes(context, input, resources, scale);
    last = input;
    clearTimeout(timer);
    timer = setTimeout(forget, KEPT_MS);
  }

  function drawBackground(
    context: CanvasRenderingContext2D,
    input: TemplateRenderInput,
    resources: RenderResources,
    scale: number,
  ): void {
    const artwork = joinedArtwork(resources, input, scale);
    if (!last || !drawsBackgroundsAlike(last, input) || !showsPicture(input)) {
      background = undefined;
      drawTemplateBackground(context, input, artwork, scale);
      return;
    }
    if (!background) {
      const apart = emptyPicture(input, scale);
      drawTemplateBackground(apart, input, artwork, scale);
      background = apart.canvas;
    }
    context.drawImage(background, 0, 0);
  }

  function drawShapes(
    context: CanvasRenderingContext2D,
    input: TemplateRenderInput,
    resources: RenderResources,
    scale: number,
  ): void {
    const drawRun = (target: DrawingContext, shapes: Run): void =>
      drawTemplateShapes(target, { ...input, row: { ...input.row, shapes } }, resources, scale);
    const pictureOf = (run: Run): RunPicture => {
      const known = pictures.find((entry) => isSameList(entry.run, run));
      if (known) return { ...known, run };
      const apart = emptyPicture(input, scale);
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
  }

  return { draw, forget };
}

/** The picture is as large as the screenshot: its canvas may have room for more. */
function emptyPicture({ row }: TemplateRenderInput, scale: number): DrawingSurface {
  return scratchSurface(row.templateWidth * scale, row.templateHeight * scale);
}

/** Any other background is drawn as fast as a copy of it. */
function showsPicture({ row, index }: TemplateRenderInput): boolean {
  const { fill, blur } = ScreenshotRow.backgroundFill(row, index);
  return fill.backgroundStyle === "image" || blur > 0;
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
