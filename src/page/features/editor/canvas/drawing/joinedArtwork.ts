import { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import { scratchSurface } from "#render/drawingSurface.ts";
import { drawPicture } from "#render/paint/drawPicture.ts";
import type { PictureResources } from "#render/RenderResources.ts";
import type { LoadedImage } from "#render/resources/LoadedImage.ts";
import type { TemplateRenderInput } from "#render/templates/TemplateRenderInput.ts";

/** The shares of its size in which artwork is kept: what lies on its grid then lies on whole pixels. */
const SHARES = [0.25, 0.5];

/** One has 5 MB at usual zooms, 30 MB at the largest ones. */
const MOST_KEPT = 4;
const MOST_PIXELS = 2 ** 23;

interface KeptArtwork {
  readonly artwork: LoadedImage;
  readonly share: number;
  readonly picture: OffscreenCanvas;
}

let kept: readonly KeptArtwork[] = [];

/**
 * What a background is drawn from on the canvas. Where areas of artwork meet between two pixels, what
 * lies below them shines through as a hairline; so artwork comes from a picture in which they meet at
 * whole ones.
 */
export function joinedArtwork<Resources extends PictureResources>(
  resources: Resources,
  { row, index }: TemplateRenderInput,
  scale: number,
): Resources {
  const { fill, width } = ScreenshotRow.backgroundFill(row, index);
  const share = SHARES.find((known) => known >= scale);
  if (share === undefined || fill.backgroundImageConfig.fillMode === "tile") return resources;
  return {
    ...resources,
    svg(content: string) {
      const artwork = resources.svg(content);
      // Smaller artwork is enlarged, which would blur a picture of it.
      if (!artwork || artwork.width < width || artwork.height < row.templateHeight) return artwork;
      if (artwork.width * artwork.height * share ** 2 > MOST_PIXELS) return artwork;
      return { ...artwork, source: pictureOf(artwork, share) };
    },
  };
}

function pictureOf(artwork: LoadedImage, share: number): OffscreenCanvas {
  const known = kept.find((entry) => entry.artwork === artwork && entry.share === share);
  const { picture } = known ?? { picture: drawn(artwork, share) };
  const others = kept.filter((entry) => entry.artwork !== artwork);
  kept = [{ artwork, share, picture }, ...others].slice(0, MOST_KEPT);
  return picture;
}

function drawn({ source, width, height }: LoadedImage, share: number): OffscreenCanvas {
  const surface = scratchSurface(width * share, height * share);
  drawPicture(surface, source, { x: 0, y: 0, width: width * share, height: height * share });
  return surface.canvas;
}
