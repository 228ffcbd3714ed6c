/**
 * What only the page can draw of a screenshot, its SVG artwork: it becomes pictures, each in its place
 * among the shapes, and a worker draws the rest.
 */
import type { Rect, Size } from "#domain/core/geometry.ts";
import { clamp } from "#domain/core/numbers.ts";
import { CodableColor } from "#domain/document/fills/CodableColor.ts";
import { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { type DrawingSurface, drawingSurface, releaseSurface } from "../drawingSurface.ts";
import type { RenderResources } from "../RenderResources.ts";
import { collectTemplateResources } from "../templates/collectTemplateResources.ts";
import { drawTemplateBackground, drawTemplateShapes } from "../templates/drawTemplate.ts";
import type { TemplateRenderInput } from "../templates/TemplateRenderInput.ts";

export interface PageParts {
  /** The screenshot with its artwork as pictures of these names. */
  readonly input: TemplateRenderInput;
  readonly pictures: ReadonlyMap<string, ImageBitmap>;
  /** The pictures that failed to load for them. */
  readonly missing: readonly string[];
}

const NOTHING = CodableColor.make(0, 0, 0, 0);
/** The soft edges of shapes, in pixels. */
const EDGE = 1;

export async function drawPageParts(
  input: TemplateRenderInput,
  resources: RenderResources,
): Promise<PageParts> {
  const { row, index } = input;
  const shapes = ScreenshotRow.visibleShapes(row, index);
  const bare = withoutBackground(row);
  const needsPage = (part: ScreenshotRow): boolean =>
    collectTemplateResources({ ...input, row: part }, 1, true).svgs.size > 0;
  const hasBackground = needsPage({ ...row, shapes: [] });
  const drawn = new Set(shapes.filter((shape) => needsPage({ ...bare, shapes: [shape] })));
  if (!hasBackground && drawn.size === 0) return { input, pictures: new Map(), missing: [] };

  const parts = { ...(hasBackground ? row : bare), shapes: [...drawn] };
  const requests = collectTemplateResources({ ...input, row: parts }, 1, true);
  await resources.load(requests);

  const pictures = new Map<string, ImageBitmap>();
  const left = ScreenshotRow.templateOriginX(row, index);
  const width = Math.round(row.templateWidth);
  const height = Math.round(row.templateHeight);
  // Each is drawn in its place on the whole screenshot: soft edges and gradients are other ones
  // elsewhere.
  const easel = drawingSurface(width, height, { willReadFrequently: true });
  const takePicture = (area: Rect): CanvasShapeModel => {
    const name = `part:${pictures.size}`;
    pictures.set(name, cutOut(easel, area));
    return pictureShape(name, { ...area, x: left + area.x });
  };
  const background: CanvasShapeModel[] = [];
  if (hasBackground) {
    drawTemplateBackground(easel, input, resources, 1);
    background.push(takePicture({ x: 0, y: 0, width, height }));
  }
  const placed = shapes.flatMap((shape) => {
    if (!drawn.has(shape)) return shape;
    const area = touchedPixels(shape, left, { width, height });
    if (area.width <= 0 || area.height <= 0) return [];
    easel.clearRect(0, 0, width, height);
    drawTemplateShapes(easel, { ...input, row: { ...row, shapes: [shape] } }, resources, 1, true);
    return takePicture(area);
  });
  releaseSurface(easel);
  return {
    input: {
      ...input,
      row: {
        ...(hasBackground ? bare : row),
        hiddenShapeTypes: [],
        shapes: [...background, ...placed],
      },
    },
    pictures,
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

function pictureShape(imageFileName: string, place: Rect): CanvasShapeModel {
  return {
    id: imageFileName,
    type: "image",
    ...place,
    rotation: 0,
    borderRadius: 0,
    colorData: NOTHING,
    opacity: 1,
    imageFileName,
  };
}
