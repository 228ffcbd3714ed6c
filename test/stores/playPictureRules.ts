/*
 * Judges an upload request as Google Play would, from the outside in: the address, the type, the
 * header, the size and then the PNG's own header. The first fault found is the answer.
 */
import type { StoreRequest } from "./StandInServer.ts";

const SCREENSHOTS = [
  "phoneScreenshots",
  "sevenInchScreenshots",
  "tenInchScreenshots",
  "tvScreenshots",
  "wearScreenshots",
];
const MOST_BYTES = 15 * 1024 * 1024;
const [SHORTEST_EDGE, LONGEST_EDGE] = [320, 3840];
const RGB = 2;

/** Why Google Play refuses an uploaded screenshot. */
export function pictureProblem(
  { url, headers, body }: StoreRequest,
  type: string,
): string | undefined {
  if (url.searchParams.get("uploadType") !== "media") return "Unknown upload type.";
  if (!SCREENSHOTS.includes(type)) return `Invalid image type: ${type}`;
  if (headers["content-type"] !== "image/png") return "Media type is not supported.";
  if (body.length > MOST_BYTES) return "The image is too large.";
  if (body.toString("latin1", 1, 4) !== "PNG") return "The image can't be read.";
  const [width, height, colourType] = [body.readUInt32BE(16), body.readUInt32BE(20), body[25]];
  const [short, long] = [Math.min(width, height), Math.max(width, height)];
  // The long edge may be at most twice the short one: 1080x1920 passes, while 1290x2796 fails,
  // because 2796 is more than 2580.
  if (short < SHORTEST_EDGE || long > LONGEST_EDGE || long > 2 * short) {
    return `Invalid image dimensions: ${width}x${height}.`;
  }
  return colourType === RGB ? undefined : "The image has an alpha channel.";
}
