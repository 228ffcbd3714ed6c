import type { LoadedImage } from "#render/resources/LoadedImage.ts";
import { loadSvg } from "#render/resources/loadSvg.ts";
import type { SvgPreset } from "./svgPresets.ts";

const images = new Map<string, Promise<LoadedImage | undefined>>();

/** The preset's picture, decoded once for the whole run; nothing when it can't be. */
export function presetImage({ id, content }: SvgPreset): Promise<LoadedImage | undefined> {
  const known = images.get(id) ?? loadSvg(content);
  images.set(id, known);
  return known;
}
