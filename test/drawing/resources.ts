/*
 * Turns plain records of pictures into the lookups that a renderer asks, so a test lists what its
 * drawing needs and a name left out gives undefined.
 */
import type { RenderResources } from "#render/RenderResources.ts";
import type { LoadedImage } from "#render/resources/LoadedImage.ts";

type Pictures = Readonly<Record<string, LoadedImage>>;

/** What a drawing finds loaded; everything else is missing. */
export function loaded({
  images = {},
  svgs = {},
  deviceFrames = {},
  deviceModel = () => undefined,
}: {
  readonly images?: Pictures;
  readonly svgs?: Pictures;
  readonly deviceFrames?: Pictures;
  readonly deviceModel?: RenderResources["deviceModel"];
} = {}): RenderResources {
  return {
    image: (fileName) => images[fileName],
    // The whole markup is the key, not a file name.
    svg: (content) => svgs[content],
    deviceFrame: (imageName) => deviceFrames[imageName],
    deviceModel,
    load: () => Promise.resolve(),
  };
}
