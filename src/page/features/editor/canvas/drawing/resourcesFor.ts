import type { Size } from "#domain/core/geometry.ts";
import { Fill } from "#domain/document/fills/Fill.ts";
import { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import { ImageCrop } from "#domain/document/shapes/ImageCrop.ts";
import type { RenderResources } from "#render/RenderResources.ts";
import { type ResourceLoader, SCREEN_ROOM } from "#render/resources/ResourceLoader.ts";
import type { TemplateRenderInput } from "#render/templates/TemplateRenderInput.ts";

/** A screenshot drawn with more lines shows its pictures in their full size. */
const MOST_SCREEN_LINES = 1200;

/** So many times as large as it is kept for the canvas, a picture looks soft. */
const SOFT_FROM = 1.5;

/** A picture and the frame that it covers. */
interface ShownPicture {
  readonly fileName: string | undefined;
  readonly frame: Size;
  readonly crop?: ImageCrop | undefined;
}

/**
 * What a screenshot is drawn from, with `scale` pixels to a model unit. Whether it shows a picture
 * much enlarged, as the detail of a capture, is known only once that was loaded.
 */
export function resourcesFor(
  loader: ResourceLoader,
  input: TemplateRenderInput,
  scale: number,
): RenderResources {
  const lines = Math.round(input.row.templateHeight * scale);
  const isSoft = ({ fileName, frame, crop = ImageCrop.identity }: ShownPicture): boolean => {
    const size = fileName === undefined ? undefined : loader.imageSize(fileName);
    if (!size) return false;
    const kept = Math.min(1, SCREEN_ROOM.width / size.width, SCREEN_ROOM.height / size.height);
    const drawn = (ImageCrop.pictureRect(crop, size, frame).height * scale) / size.height;
    return kept < 1 && drawn >= SOFT_FROM * kept;
  };
  return lines > MOST_SCREEN_LINES || shownPictures(input).some(isSoft) ? loader : loader.onScreen;
}

function shownPictures({ row, index, localeCode }: TemplateRenderInput): ShownPicture[] {
  const { fill, width } = ScreenshotRow.backgroundFill(row, index);
  // In the other modes it is drawn no larger than it is, or as high as the screenshot.
  const isEnlarged = fill.backgroundImageConfig.fillMode === "fill";
  const { fileName } = isEnlarged ? Fill.picture(Fill.ofBackground(fill), localeCode) : {};
  return [
    { fileName, frame: { width, height: row.templateHeight } },
    ...ScreenshotRow.visibleShapes(row, index).map((shape) => ({
      fileName: shape.type === "device" ? shape.screenshotFileName : shape.imageFileName,
      frame: shape,
      crop: shape.imageCrop,
    })),
  ];
}
