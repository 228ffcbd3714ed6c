import { releaseSurface, resizeSurface } from "../drawingSurface.ts";
import { nextTurn } from "../nextTurn.ts";
import type { RenderResources } from "../RenderResources.ts";
import { collectTemplateResources } from "../templates/collectTemplateResources.ts";
import { drawTemplate } from "../templates/drawTemplate.ts";
import { renderContext } from "../templates/renderTemplate.ts";
import type { TemplateRenderInput } from "../templates/TemplateRenderInput.ts";

/** Nobody waits longer for a page that stands still. */
const MOST_MS = 2000;
const FIRST_PART = 1 / 16;

/**
 * Whether a loaded screenshot is drawn in seconds. Artwork with hundreds of filters takes minutes, and
 * nothing ends a drawing that has begun, so it is tried in small first: twice the size takes about four
 * times as long.
 */
export async function isDrawnSoon(
  input: TemplateRenderInput,
  resources: RenderResources,
  scale: number,
): Promise<boolean> {
  // All but artwork is drawn soon: a trial would only measure how busy the machine is.
  if (collectTemplateResources(input, scale, true).svgs.size === 0) return true;
  const { templateWidth, templateHeight } = input.row;
  const trial = renderContext("file");
  const timeOf = (part: number): number => {
    const sides = [templateWidth, templateHeight].map((side) => Math.ceil(side * scale * part));
    resizeSurface(trial, ...(sides as [number, number]));
    const start = performance.now();
    drawTemplate(trial, input, resources, scale * part, true);
    // Only who reads the pixels waits for them.
    trial.getImageData(0, 0, 1, 1);
    return performance.now() - start;
  };
  try {
    for (let part = FIRST_PART; part < 1; part *= 2) {
      let time = timeOf(part);
      // The system may have looked for a font, which it does once.
      if (time > MOST_MS / 4) time = timeOf(part);
      if (time > MOST_MS / 4) return false;
      if (time < MOST_MS * part ** 2) return true;
      await nextTurn();
    }
    return true;
  } finally {
    releaseSurface(trial);
  }
}
