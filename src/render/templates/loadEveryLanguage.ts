import { ProjectData } from "#domain/document/ProjectData.ts";
import { LocaleService } from "#domain/localization/LocaleService.ts";
import type { RenderResources } from "../RenderResources.ts";
import { emptyRequests, type ResourceRequests } from "../resources/ResourceRequests.ts";
import { addTextFonts } from "./collectTemplateResources.ts";

/**
 * Loads the fonts that the texts need in every language. The canvas loads those of the shown one
 * only, and a text in a font that isn't loaded measures as its stand-in. Gives what it loaded.
 */
export async function loadEveryLanguage(
  data: ProjectData,
  resources: Pick<RenderResources, "load">,
): Promise<ResourceRequests> {
  const state = ProjectData.resolvedLocaleState(data);
  const requests = emptyRequests();
  for (const shape of data.rows.flatMap((row) => row.shapes)) {
    if (shape.type !== "text") continue;
    for (const { code } of state.locales) {
      addTextFonts(requests, LocaleService.drawnShape(shape, code, state));
    }
  }
  await resources.load(requests);
  return requests;
}
