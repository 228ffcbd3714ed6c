import type { PictureFile } from "#shared/EncodedImage.ts";
import type { DrawingSurface } from "../drawingSurface.ts";
import { encodeRender } from "./encodeRender.ts";
import { pngFile } from "./png/pngFile.ts";

/**
 * Takes what is drawn, to be made a file of. Once this has answered, the surface may be drawn on
 * again; the file is made when it is asked for.
 */
export async function takeFile(
  surface: DrawingSurface,
  format: PictureFile["format"],
): Promise<() => Promise<PictureFile>> {
  if (format === "jpeg") {
    const file = (await encodeRender(surface, format)) as PictureFile;
    return async () => file;
  }
  const picture = await createImageBitmap(surface.canvas);
  return () => pngFile(picture);
}
