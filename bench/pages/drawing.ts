/** What drawing costs on the page, in milliseconds. */
import { CodableColor } from "#domain/document/CodableColor.ts";
import type { CanvasShapeModel, ShapeType } from "#domain/document/records.ts";
import type { DrawingContext } from "#render/DrawingContext.ts";
import { drawingSurface } from "#render/drawingSurface.ts";
import { drawPlacedShape } from "#render/shapes/drawShape.ts";
import { drawTemplate } from "#render/templates/drawTemplate.ts";
import { shrinkToFitScale } from "#render/text/fitText.ts";
import { makeRow, makeShape } from "#test/documents.ts";
import { loaded } from "#test/drawing/resources.ts";
import { median } from "../support/times.ts";

export interface DrawingTimes {
  readonly plainScreenshot: number;
  readonly shrinkToFit: number;
  readonly shadowOnSmallSurface: number;
  readonly shadowOnLargeSurface: number;
}

const SCREENSHOT = { width: 1290, height: 2796 };
const ROUNDS = 15;

const NOTHING = loaded();

export function measure(): DrawingTimes {
  return {
    plainScreenshot: plainScreenshot(),
    shrinkToFit: shrinkToFit(),
    shadowOnSmallSurface: shadowedShape({ width: 600, height: 600 }),
    shadowOnLargeSurface: shadowedShape(SCREENSHOT),
  };
}

/** Ten shapes on a gradient, 500 points high on a screen of two pixels to a point. */
function plainScreenshot(): number {
  const types: readonly ShapeType[] = ["rectangle", "circle", "star", "text", "rectangle"];
  const shapes = Array.from({ length: 10 }, (_, i) =>
    makeShape({
      type: types[i % types.length]!,
      x: 90 + (i % 2) * 560,
      y: 150 + Math.floor(i / 2) * 520,
      width: 540,
      height: 460,
      rotation: i * 7,
      borderRadius: 40,
      colorData: CodableColor.make(i / 10, 0.5, 1 - i / 10),
      text: "Plan every trip in one place",
    }),
  );
  const row = makeRow({
    templateCount: 1,
    templateWidth: SCREENSHOT.width,
    templateHeight: SCREENSHOT.height,
    backgroundStyle: "gradient",
    shapes,
  });
  const scale = (2 * 500) / SCREENSHOT.height;
  const context = surface(SCREENSHOT.width * scale, SCREENSHOT.height * scale);
  return medianTime(() => {
    drawTemplate(context, { row, index: 0, localeCode: "en" }, NOTHING, scale);
    finish(context);
  });
}

/** A new text of 1,000 characters each time, since the page remembers the words it has measured. */
function shrinkToFit(): number {
  const context = surface(1, 1);
  return medianTime((round) => {
    const words = Array.from({ length: 200 }, (_, i) => (1e9 + i * 7919 + round).toString(36));
    const text = words.map((word, i) => word.slice(-2 - (i % 6))).join(" ");
    const shape = makeShape({
      type: "text",
      width: 1000,
      height: 700,
      fontSize: 60,
      shrinkToFit: true,
      text: text.repeat(2).slice(0, 1000),
    });
    shrinkToFitScale(context, shape, shape);
  });
}

function shadowedShape(size: { readonly width: number; readonly height: number }): number {
  const context = surface(size.width, size.height);
  const shape: CanvasShapeModel = makeShape({
    x: 200,
    y: 200,
    width: 200,
    height: 200,
    shadow: { enabled: true },
  });
  const environment = {
    res: NOTHING,
    defaultDeviceBodyColor: CodableColor.black,
    view: { scale: 1, isExport: false },
  };
  const draws = 20;
  const total = medianTime(() => {
    for (let i = 0; i < draws; i++) drawPlacedShape(context, shape, environment);
    finish(context);
  });
  return total / draws;
}

function surface(width: number, height: number): DrawingContext {
  return drawingSurface(Math.round(width), Math.round(height));
}

/** Drawing is only noted down until someone looks: this looks. */
function finish(context: DrawingContext): void {
  context.getImageData(0, 0, 1, 1);
}

function medianTime(work: (round: number) => void): number {
  return median(
    Array.from({ length: ROUNDS }, (_, round) => {
      const start = performance.now();
      work(round);
      return performance.now() - start;
    }),
  );
}
