/** Puts one sheet together for `drawSheet`, away from the page's thread. */
import { failureText } from "#domain/core/failureText.ts";
import { takeOut } from "#domain/core/takeOut.ts";
import { resizeSurface } from "../drawingSurface.ts";
import { renderContext } from "../templates/renderTemplate.ts";
import { encodeSurface } from "./encodeSurface.ts";
import { paintShowcaseBackground, paintShowcaseTile } from "./paintShowcase.ts";
import type { Sheet, SheetMessage } from "./Sheet.ts";

const surface = renderContext("file");
let sheet: Sheet;
/** The tiles that wait for those before them: their shadows overlap. */
const waiting = new Map<number, ImageBitmap>();
/**
 * The place of the next tile to paint. The tiles before it are already painted and closed.
 */
let placed = 0;

addEventListener("message", ({ data }: MessageEvent<SheetMessage>) => {
  // A failure goes back as a message too, with its text where the bytes would have been.
  take(data).catch((error: unknown) => postMessage([undefined, failureText(error)]));
});

async function take(message: SheetMessage): Promise<void> {
  if (message === "encode") {
    const bytes = await encodeSurface(surface, sheet.format);
    // The buffer is moved to the page rather than copied, so it can't be read here afterwards.
    postMessage([bytes], { transfer: [bytes.buffer] });
  } else if ("size" in message) {
    sheet = message;
    begin(sheet);
  } else if ("top" in message) {
    // A showcase leaves its scale on the surface, but this picture is placed in pixels, so the
    // scale is set aside while it is drawn.
    surface.save();
    surface.resetTransform();
    surface.drawImage(message.picture, 0, message.top);
    surface.restore();
    message.picture.close();
  } else {
    waiting.set(message.place, message.picture);
    paintTiles(sheet);
  }
}

function begin({ size, showcase }: Sheet): void {
  resizeSurface(surface, size.width, size.height);
  if (!showcase) return;
  const { config, layout } = showcase;
  // Each side by itself: they are rounded, and the background must cover the last pixels.
  surface.scale(size.width / layout.totalWidth, size.height / layout.totalHeight);
  paintShowcaseBackground(surface, config, layout, {
    image: () => undefined,
    svg: () => undefined,
  });
}

function paintTiles({ showcase }: Sheet): void {
  // Paints as many tiles as now follow without a gap. If the tile for place 1 comes first, it
  // stays in the map; when the one for 0 arrives, this call paints both and `placed` becomes 2.
  for (let tile = takeOut(waiting, placed); tile; tile = takeOut(waiting, placed)) {
    if (showcase) paintShowcaseTile(surface, tile, placed, showcase.tileSize, showcase.layout);
    else surface.drawImage(tile, placed * tile.width, 0);
    tile.close();
    placed += 1;
  }
}
