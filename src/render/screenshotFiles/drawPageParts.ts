/**
 * What only the page can draw of a screenshot, its SVG artwork: it becomes pictures, each in its place
 * among the shapes, and a worker draws the rest.
 */
import { createSerialQueue } from "#domain/core/createSerialQueue.ts";
import type { Rect, Size } from "#domain/core/geometry.ts";
import { clamp } from "#domain/core/numbers.ts";
import { CodableColor } from "#domain/document/fills/CodableColor.ts";
import { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { type DrawingSurface, drawingSurface, releaseSurface } from "../drawingSurface.ts";
import { nextTurn } from "../nextTurn.ts";
import type { RenderResources } from "../RenderResources.ts";
import { collectTemplateResources } from "../templates/collectTemplateResources.ts";
import { drawTemplateBackground, drawTemplateShapes } from "../templates/drawTemplate.ts";
import type { TemplateRenderInput } from "../templates/TemplateRenderInput.ts";
import type { LentPicture } from "./createRowArtwork.ts";

export interface PageParts {
  /** The screenshot with its artwork as pictures of these names. */
  readonly input: TemplateRenderInput;
  readonly pictures: ReadonlyMap<string, ImageBitmap>;
  /** Gives the pictures back once they are drawn: another language may show the same. */
  readonly putBack: (pictures: ReadonlyMap<string, ImageBitmap>) => void;
  /** The pictures that failed to load for them. */
  readonly missing: readonly string[];
}

const NOTHING = CodableColor.make(0, 0, 0, 0);
/** The soft edges of shapes, in pixels. */
const EDGE = 1;

/** The page draws for one screenshot at a time, and answers its user in between. */
const inTurn = createSerialQueue();

export async function drawPageParts(
  input: TemplateRenderInput,
  resources: RenderResources,
): Promise<PageParts> {
  const { row, index } = input;
  const shapes = ScreenshotRow.visibleShapes(row, index);
  const bare = withoutBackground(row);
  const markupOf = (part: ScreenshotRow): ReadonlySet<string> =>
    collectTemplateResources({ ...input, row: part }, 1, true).svgs;
  const [background] = markupOf({ ...row, shapes: [] });
  const drawn = new Set(shapes.filter((shape) => markupOf({ ...bare, shapes: [shape] }).size > 0));
  if (!background && drawn.size === 0) {
    return { input, pictures: new Map(), putBack: () => {}, missing: [] };
  }

  const parts = { ...(background ? row : bare), shapes: [...drawn] };
  const requests = collectTemplateResources({ ...input, row: parts }, 1, true);
  await resources.load(requests);

  const lent = new Map<string, LentPicture>();
  const pictures = new Map<string, ImageBitmap>();
  const left = ScreenshotRow.templateOriginX(row, index);
  const width = Math.round(row.templateWidth);
  const height = Math.round(row.templateHeight);
  const placed: CanvasShapeModel[] = [];
  await inTurn(async () => {
    await nextTurn();
    // Each is drawn in its place on the whole screenshot: soft edges and gradients are other ones
    // elsewhere. One easel at a time takes over the memory of the last.
    const easel = drawingSurface(width, height, { willReadFrequently: true });
    const place = async (part: CanvasShapeModel | string, area: Rect, paint: () => void) => {
      const draw = async () => {
        await nextTurn();
        easel.clearRect(0, 0, width, height);
        paint();
        return cutOut(easel, area);
      };
      const shared = resources.artwork?.picture({ rowId: row.id, index }, part, area, draw);
      const picture = shared ?? { take: draw, putBack: (used) => used.close() };
      const name = `part:${lent.size}`;
      lent.set(name, picture);
      pictures.set(name, await picture.take());
      placed.push(pictureShape(name, { ...area, x: left + area.x }));
    };

    if (background) {
      await place(background, { x: 0, y: 0, width, height }, () =>
        drawTemplateBackground(easel, input, resources, 1),
      );
    }
    for (const shape of shapes) {
      const area = touchedPixels(shape, left, { width, height });
      if (!drawn.has(shape)) placed.push(shape);
      else if (area.width > 0 && area.height > 0) {
        const alone = { ...input, row: { ...row, shapes: [shape] } };
        await place(shape, area, () => drawTemplateShapes(easel, alone, resources, 1, true));
      }
    }
    releaseSurface(easel);
  });
  return {
    input: {
      ...input,
      row: { ...(background ? bare : row), hiddenShapeTypes: [], shapes: placed },
    },
    pictures,
    putBack: (used) => used.forEach((picture, name) => lent.get(name)?.putBack(picture)),
    missing: [...requests.images].filter((fileName) => !resources.image(fileName)),
  };
}

function withoutBackground(row: ScreenshotRow): ScreenshotRow {
  return {
    ...row,
    templates: row.templates.map((template) => ({ ...template, overrideBackground: false })),
    backgroundStyle: "color",
    backgroundColor: NOTHING,
    backgroundBlur: 0,
  };
}

function cutOut({ canvas }: DrawingSurface, { x, y, width, height }: Rect): ImageBitmap {
  if (width === canvas.width && height === canvas.height) return canvas.transferToImageBitmap();
  const part = drawingSurface(width, height, { willReadFrequently: true });
  part.drawImage(canvas, -x, -y);
  return part.canvas.transferToImageBitmap();
}

/** The whole pixels of the screenshot that a shape may touch, rather too many than too few. */
function touchedPixels(shape: CanvasShapeModel, left: number, { width, height }: Size): Rect {
  const { minX, minY, maxX, maxY } = CanvasShapeModel.visualAABB(shape);
  const across = touched(minX - left, maxX - left, width);
  const down = touched(minY, maxY, height);
  return { x: across.start, y: down.start, width: across.count, height: down.count };
}

function touched(from: number, to: number, length: number) {
  const start = clamp(Math.floor(from - EDGE), 0, length);
  return { start, count: clamp(Math.ceil(to + EDGE), 0, length) - start };
}

/** Artwork itself, which is drawn as it is: photos are cut to their frames. */
function pictureShape(name: string, place: Rect): CanvasShapeModel {
  return {
    id: name,
    type: "svg",
    ...place,
    rotation: 0,
    borderRadius: 0,
    colorData: NOTHING,
    opacity: 1,
    svgContent: name,
  };
}
