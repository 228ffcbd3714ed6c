import type { EncodedImage } from "#shared/EncodedImage.ts";
import type { DrawingSurface } from "../drawingSurface.ts";
import { makeFile } from "../screenshotFiles/fileWorkers.ts";
import { encodeSurface } from "./encodeSurface.ts";

/** All that is drawn on an opaque surface as a file. The surface is empty afterwards. */
export async function encodeRender(
  context: DrawingSurface,
  format: EncodedImage["format"],
): Promise<EncodedImage> {
  if (format === "jpeg") return { format, bytes: await encodeSurface(context, format) };
  const picture = context.canvas.transferToImageBitmap();
  return { format, bytes: await makeFile({ picture }, [picture]) };
}
