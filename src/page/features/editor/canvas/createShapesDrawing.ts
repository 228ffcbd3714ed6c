import type { DrawingContext } from "#render/DrawingContext.ts";
import { scratchSurface } from "#render/drawingSurface.ts";
import type { RenderResources } from "#render/RenderResources.ts";
import { drawTemplateShapes } from "#render/templates/drawTemplate.ts";
import type { TemplateRenderInput } from "#render/templates/TemplateRenderInput.ts";
import { drawsTheSameShapes } from "./drawsTheSame.ts";

/** How long the picture of the shapes is kept after the last change behind them. */
const KEPT_MS = 2000;

/**
 * Draws the shapes of one screenshot. While only the background behind them changes, as with each
 * move of a dragged colour, they come from a picture: that lets a whole row keep up with the pointer.
 */
export function createShapesDrawing() {
  let last: TemplateRenderInput | undefined;
  let picture: OffscreenCanvas | undefined;
  let timer: ReturnType<typeof setTimeout> | undefined;

  /** Needed when the same shapes are to look otherwise, at another size for one. */
  function forget(): void {
    clearTimeout(timer);
    last = undefined;
    picture = undefined;
  }

  function draw(
    context: CanvasRenderingContext2D,
    input: TemplateRenderInput,
    resources: RenderResources,
    scale: number,
  ): void {
    if (last && drawsTheSameShapes(last, input)) {
      picture ??= drawnApart(context.canvas, input, resources, scale);
      context.drawImage(picture, 0, 0);
    } else {
      picture = undefined;
      drawTemplateShapes(context, input, resources, scale);
    }
    last = input;
    clearTimeout(timer);
    timer = setTimeout(forget, KEPT_MS);
  }

  return { draw, forget };
}

function drawnApart(
  { width, height }: DrawingContext["canvas"],
  input: TemplateRenderInput,
  resources: RenderResources,
  scale: number,
): OffscreenCanvas {
  const context = scratchSurface(width, height);
  drawTemplateShapes(context, input, resources, scale);
  return context.canvas;
}
