import type { RenderResources } from "#render/RenderResources.ts";
import type { ResourceLoader } from "#render/resources/ResourceLoader.ts";

/** A screenshot drawn with more lines shows its pictures in their full size. */
const MOST_SCREEN_LINES = 1200;

/** What a screenshot is drawn from that has so many lines on the screen. */
export function resourcesFor(loader: ResourceLoader, lines: number): RenderResources {
  return lines > MOST_SCREEN_LINES ? loader : loader.onScreen;
}
