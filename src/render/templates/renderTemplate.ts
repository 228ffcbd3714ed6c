/** Screenshots at full size on opaque surfaces, for everything that leaves the editor. */
import { renderCanvas } from "../fonts/renderCanvas.ts";
import type { RenderResources } from "../RenderResources.ts";
import { collectTemplateResources } from "./collectTemplateResources.ts";
import { drawTemplate } from "./drawTemplate.ts";
import type { TemplateRenderInput } from "./TemplateRenderInput.ts";

/** A surface without an alpha channel: stores refuse screenshots that have one. */
export function renderContext(format: "png" | "jpeg"): CanvasRenderingContext2D {
  const context = renderCanvas().getContext("2d", {
    alpha: false,
    // The pixels of a PNG are read back; a JPEG is encoded where it was drawn.
    willReadFrequently: format === "png",
  });
  if (!context) throw new Error("2D canvas unavailable");
  return context;
}

/** Loads and draws a screenshot; the result names the pictures that failed to load. */
export async function renderTemplate(
  context: CanvasRenderingContext2D,
  input: TemplateRenderInput,
  resources: RenderResources,
): Promise<string[]> {
  const missing = await loadTemplate(input, resources);
  drawFullSize(context, input, resources);
  return missing;
}

/** Loads all that a screenshot shows; the result names the pictures that failed to load. */
export async function loadTemplate(
  input: TemplateRenderInput,
  resources: RenderResources,
): Promise<string[]> {
  const requests = collectTemplateResources(input);
  await resources.load(requests);
  return [...requests.images].filter((fileName) => !resources.image(fileName));
}

/** Draws a loaded screenshot over white, one pixel to a model unit. */
export function drawFullSize(
  context: CanvasRenderingContext2D,
  input: TemplateRenderInput,
  resources: RenderResources,
): void {
  const { canvas } = context;
  canvas.width = Math.round(input.row.templateWidth);
  canvas.height = Math.round(input.row.templateHeight);
  context.fillStyle = "#fff";
  context.fillRect(0, 0, canvas.width, canvas.height);
  drawTemplate(context, input, resources, 1, true);
}
