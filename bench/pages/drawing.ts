/** What drawing costs the page. */
import { CodableColor } from "#domain/document/fills/CodableColor.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { ShadowConfig } from "#domain/document/shapes/ShadowConfig.ts";
import type { ShapeType } from "#domain/document/shapes/shapeTypes.ts";
import type { DrawingContext } from "#render/DrawingContext.ts";
import { drawingSurface } from "#render/drawingSurface.ts";
import { drawPlacedShape } from "#render/shapes/drawShape.ts";
import { drawTemplate } from "#render/templates/drawTemplate.ts";
import { shrinkToFitScale } from "#render/text/fitText.ts";
import { setText } from "#render/text/setText.ts";
import { makeRow, makeShape } from "#test/documents.ts";
import { loaded } from "#test/drawing/resources.ts";
import { type Compared, compared } from "../support/compared.ts";

export interface DrawingTimes {
  /** A plain screenshot, beside the same drawn with bare calls of the browser. */
  readonly plainScreenshot: Compared;
  /** Shrinking a text to fit, beside measuring its words once for each size that is tried. */
  readonly shrinkToFit: Compared;
  /** The shadow of one shape on a full screenshot, beside the browser's own on a surface of its size. */
  readonly shadow: Compared;
  /** A long text set into lines, beside a quarter of it. */
  readonly pastedKey: Compared;
  readonly chineseText: Compared;
}

const SCREENSHOT = { width: 1290, height: 2796 };
const NOTHING = loaded();

export async function measure(): Promise<DrawingTimes> {
  return {
    plainScreenshot: await plainScreenshot(),
    shrinkToFit: await shrinkToFit(),
    shadow: await shadow(),
    pastedKey: await longText("a", 26),
    chineseText: await longText("\u4E00", 5000),
  };
}

/** Ten shapes on a gradient, 500 points high on a screen of two pixels to a point. */
function plainScreenshot(): Promise<Compared> {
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
  const bare = surface(SCREENSHOT.width * scale, SCREENSHOT.height * scale);
  return compared(
    5,
    () => {
      drawTemplate(context, { row, index: 0, localeCode: "en" }, NOTHING, scale);
      finish(context);
    },
    () => {
      bare.setTransform(scale, 0, 0, scale, 0, 0);
      const sky = bare.createLinearGradient(0, 0, 0, SCREENSHOT.height);
      sky.addColorStop(0, "#36c");
      sky.addColorStop(1, "#93c");
      bare.fillStyle = sky;
      bare.fillRect(0, 0, SCREENSHOT.width, SCREENSHOT.height);
      for (const shape of shapes) drawBare(bare, shape);
      finish(bare);
    },
  );
}

function drawBare(context: DrawingContext, shape: CanvasShapeModel): void {
  const { x, y, width, height, rotation, colorData, type, text = "" } = shape;
  context.save();
  context.translate(x + width / 2, y + height / 2);
  context.rotate((rotation * Math.PI) / 180);
  context.fillStyle = CodableColor.css(colorData);
  context.beginPath();
  if (type === "text") {
    context.font = "700 72px sans-serif";
    for (const [line, part] of [text.slice(0, 15), text.slice(15)].entries()) {
      context.fillText(part, -width / 2, 80 * line);
    }
  } else if (type === "circle") {
    context.ellipse(0, 0, width / 2, height / 2, 0, 0, 2 * Math.PI);
  } else {
    context.roundRect(-width / 2, -height / 2, width, height, 40);
  }
  context.fill();
  context.restore();
}

/** A new text of 1,000 characters each time, since the page remembers the words it has measured. */
function shrinkToFit(): Promise<Compared> {
  const context = surface(1, 1);
  let texts = 0;
  const newWords = () => {
    texts++;
    const all = Array.from({ length: 222 }, (_, i) => (1e9 + i * 7919 + texts).toString(36));
    return all.map((word, i) => word.slice(-2 - (i % 4)));
  };
  /** The full size, the smallest, and the halvings between them. */
  const sizes = 10;
  return compared(
    1,
    () => {
      const shape = makeShape({
        type: "text",
        width: 1000,
        height: 1100,
        fontSize: 60,
        shrinkToFit: true,
        text: newWords().join(" "),
      });
      const scale = shrinkToFitScale(context, shape, shape);
      if (scale === 1 || scale === 0.5) throw new Error("No size was searched for");
    },
    () => {
      const words = newWords();
      for (let size = 0; size < sizes; size++) {
        context.font = `700 ${60 - 3 * size}px sans-serif`;
        for (const word of words) context.measureText(word);
      }
    },
  );
}

function shadow(): Promise<Compared> {
  const context = surface(SCREENSHOT.width, SCREENSHOT.height);
  const bare = surface(600, 600);
  const shape = makeShape({ x: 200, y: 200, width: 200, height: 200, shadow: { enabled: true } });
  const environment = {
    res: NOTHING,
    localeCode: "en",
    defaultDeviceBodyColor: CodableColor.black,
    view: { scale: 1, isExport: false },
  };
  return compared(
    20,
    () => {
      drawPlacedShape(context, shape, environment);
      finish(context);
    },
    () => {
      bare.shadowColor = "#0004";
      bare.shadowBlur = 2 * ShadowConfig.resolvedRadius(shape.shadow!);
      bare.fillStyle = "#fff";
      bare.fillRect(200, 200, 200, 200);
      finish(bare);
    },
  );
}

/** Texts of so many letters, other ones each time. */
function longText(firstLetter: string, letters: number): Promise<Compared> {
  const context = surface(1, 1);
  const shape = makeShape({ type: "text", width: 1000, height: 1000, fontSize: 60 });
  const first = firstLetter.charCodeAt(0);
  let seed = 1;
  const set = (length: number) => {
    const codes = Array.from({ length }, () => {
      seed = (seed * 48_271) % 2_147_483_647;
      return first + (seed % letters);
    });
    setText(context, { ...shape, text: String.fromCharCode(...codes) }, shape);
  };
  return compared(
    1,
    () => set(16_000),
    () => set(4000),
  );
}

function surface(width: number, height: number): DrawingContext {
  return drawingSurface(Math.round(width), Math.round(height));
}

/** Drawing is only noted down until someone looks: this looks. */
function finish(context: DrawingContext): void {
  context.getImageData(0, 0, 1, 1);
}
