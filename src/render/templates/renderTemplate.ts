/** Screenshots at full size on opaque surfaces, for everything that leaves the editor. */
import type { DrawingContext } from "../DrawingContext.ts";
import { type DrawingSurface, drawingSurface, resizeSurface } from "../drawingSurface.ts";
import type { RenderResources } from "../RenderResources.ts";
import { collectTemplateResources } from "./collectTemplateResources.ts";
import { drawTemplate } from "./drawTemplate.ts";
import type { TemplateRenderInput } from "./TemplateRenderInput.ts";

/** A surface without an alpha channel: stores refuse screenshots that have one. */
export function renderContext(purpose: "file" | "preview"): DrawingSurface {
  // In memory a drawing has the same pixels each time; on the graphics card it is faster.
  return drawingSurface(1, 1, { alpha: false, willReadFrequently: purpose === "file" });
}

/** Loads and draws a screenshot; the result names the pictures that failed to load. */
export async function renderTemplate(
  context: DrawingContext,
  input: TemplateRenderInput,
  resources: RenderResources,
): Promise<string[]> {
  const missing = await loadTemplate(input, resources);
  drawFullSize(context, input, resources);
  return missing;
}

/**
 * Loads all that a screenshot shows when it is drawn so; the result names the pictures that failed to
 * load.
 */
export async function loadTemplate(
  input: TemplateRenderInput,
  resources: RenderResources,
  scale = 1,
  isExport = true,
): Promise<string[]> {
  const requests = collectTemplateResources(input, scale, isExport);
  await resources.load(requests);
  return [...requests.images].filter((fileName) => !resources.image(fileName));
}

/** Draws a loaded screenshot over white, one pixel to a model unit. */
export function drawFullSize(
  context: DrawingContext,
  input: TemplateRenderInput,
  resources: RenderResources,
): void {
  const { canvas } = context;
  resizeSurface(context, Math.round(input.row.templateWidth), Math.round(input.row.templateHeight));
  context.fillStyle = "#fff";
  context.fillRect(0, 0, canvas.width, canvas.height);
  drawTemplate(context, input, resources, 1, true);
}
