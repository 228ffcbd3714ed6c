import { afterEach, beforeAll, expect, test, vi } from "vitest";
import { BackgroundImageConfig } from "#domain/document/fills/BackgroundImageConfig.ts";
import { CodableColor } from "#domain/document/fills/CodableColor.ts";
import type { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import deviceUrl from "#resources/device-models/Iphone_17_pro.glb?url";
import { deviceModelUrl, projectResourceUrl } from "#shared/resourceUrls.ts";
import { makeRow, makeShape } from "#test/documents.ts";
import { decoded } from "#test/drawing/pixels.ts";
import { buildFont } from "#test/fonts/buildFont.ts";
import type { RenderResources } from "../RenderResources.ts";
import { createResourceLoader } from "../resources/ResourceLoader.ts";
import { renderContext, renderTemplate } from "../templates/renderTemplate.ts";
import type { TemplateRenderInput } from "../templates/TemplateRenderInput.ts";
import { screenshotFile } from "./screenshotFile.ts";

const addresses = new Map<string, string>();
vi.mock(import("#shared/resourceUrls.ts"), { spy: true });
vi.mocked(projectResourceUrl).mockImplementation(
  (_, fileName) => addresses.get(fileName) ?? "/missing",
);
vi.mocked(deviceModelUrl).mockReturnValue(deviceUrl);

const WIDTH = 300;
const HEIGHT = 500;
const RED = CodableColor.make(1, 0, 0);
const shadow = { enabled: true, radius: 9, offsetX: 4, offsetY: 12, opacity: 0.7 };
const text = (fields: Partial<CanvasShapeModel>) =>
  makeShape({ type: "text", width: 280, height: 200, fontSize: 40, colorData: RED, ...fields });
const svgContent = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 40 40" width="40" height="40">
  <path d="M2 38 20 3l17 31z" fill="#27c" stroke="#e40" stroke-width="3"/></svg>`;
const artwork = makeShape({ type: "svg", svgContent, x: 40.3, y: 60.8, width: 170, height: 130 });
const picture = { ...BackgroundImageConfig.make(), fileName: "photo.png" };

beforeAll(async () => {
  const put = (fileName: string, bytes: BlobPart) =>
    addresses.set(fileName, URL.createObjectURL(new Blob([bytes])));
  put("brand.ttf", buildFont({ family: "Brand", letterWidth: 310 }));
  const flex = { styleName: "Black", postScriptName: "Flex-Black", weight: 850 };
  put(
    "flex.ttf",
    buildFont({ family: "Flex", weights: { min: 100, max: 900 }, instances: [flex] }),
  );
  const photo = new OffscreenCanvas(700, 900);
  const context = photo.getContext("2d")!;
  const colours = context.createConicGradient(0, 350, 450);
  for (const stop of [0, 0.2, 0.4, 0.6, 0.8, 1]) {
    colours.addColorStop(stop, `hsl(${stop * 360} 80% 50%)`);
  }
  context.fillStyle = colours;
  context.fillRect(0, 0, 700, 900);
  put("photo.png", await photo.convertToBlob());
});

afterEach(() => {
  vi.restoreAllMocks();
});

const loader = createResourceLoader("P", async () => [...addresses.keys()]);
const forPage: RenderResources = { ...loader, files: undefined };
/** Fails where the page would draw. */
const forWorker: RenderResources = {
  ...loader,
  image: () => {
    throw new Error("Drawn by the page");
  },
};

/** The second screenshot of a row, with shapes given by their place in it. */
function inputOf({ shapes = [], ...fields }: Partial<ScreenshotRow>) {
  const row = makeRow({
    templateWidth: WIDTH,
    templateHeight: HEIGHT,
    ...fields,
    shapes: shapes.map((shape) => ({ ...shape, x: shape.x + WIDTH })),
  });
  return { row, index: 1, localeCode: "en" };
}

async function drawnAtOnce(input: TemplateRenderInput) {
  const surface = renderContext("file");
  await renderTemplate(surface, input, forPage);
  return surface.getImageData(0, 0, WIDTH, HEIGHT).data;
}

function largestDifference(a: Uint8ClampedArray, b: Uint8ClampedArray): number {
  expect(a.length).toBe(b.length);
  return a.reduce((most, value, index) => Math.max(most, Math.abs(value - b[index]!)), 0);
}

test.each<[string, Partial<ScreenshotRow>]>([
  ["text in a font of the project", { shapes: [text({ text: "Brand", fontName: "Brand" })] }],
  ["a named instance", { shapes: [text({ text: "Flex", fontName: "Flex-Black" })] }],
  [
    "look-alikes, spaced and shrunk",
    {
      shapes: [
        text({ text: "Two words that hardly fit", fontName: "Futura", letterSpacing: 7 }),
        text({
          text: "Шрифт ".repeat(9),
          y: 200,
          shrinkToFit: true,
          italic: true,
          fontName: "SF Pro",
        }),
      ],
    },
  ],
  [
    "text of the system, from right to left",
    { shapes: [text({ text: "שלום (1984) hello عالم", fontName: "Arial" })] },
  ],
  [
    "a turned device with a shadow over a blurred picture",
    {
      backgroundStyle: "image",
      backgroundImageConfig: picture,
      backgroundBlur: 10,
      shapes: [
        makeShape({
          type: "device",
          deviceFrameId: "iphone17-black-portrait",
          screenshotFileName: "photo.png",
          x: 50,
          y: 60,
          width: 180,
          height: 370,
          rotation: 12,
          opacity: 0.9,
          shadow,
        }),
      ],
    },
  ],
  [
    "a picture as a tile, and cut to a star",
    {
      backgroundStyle: "image",
      backgroundImageConfig: { ...picture, fillMode: "tile", tileScaleX: 0.1, tileScaleY: 0.1 },
      shapes: [
        makeShape({
          type: "star",
          width: 250,
          height: 250,
          fillStyle: "image",
          fillImageConfig: picture,
        }),
      ],
    },
  ],
  [
    "artwork, turned, with a shadow",
    { shapes: [{ ...artwork, rotation: 33, opacity: 0.8, shadow }] },
  ],
  [
    "tinted artwork between others",
    {
      hiddenShapeTypes: ["image"],
      shapes: [
        makeShape({ colorData: RED, width: 200, height: 120 }),
        { ...artwork, svgUseColor: true, colorData: CodableColor.make(0, 0.5, 0, 0.5) },
        makeShape({ type: "circle", x: 100, y: 100, colorData: RED }),
      ],
    },
  ],
  [
    "artwork as tiles of a blurred background, and in a star",
    {
      spanBackgroundAcrossRow: true,
      backgroundStyle: "image",
      backgroundColor: CodableColor.make(0.9, 0.9, 0.2, 0.5),
      backgroundImageConfig: { ...BackgroundImageConfig.make(), svgContent, fillMode: "tile" },
      backgroundBlur: 3,
      shapes: [
        makeShape({
          type: "star",
          width: 250,
          height: 250,
          fillStyle: "image",
          fillImageConfig: { ...BackgroundImageConfig.make(), svgContent },
        }),
      ],
    },
  ],
])("page and worker make the same file: %s", async (_, fields) => {
  const input = inputOf(fields);
  const byWorker = await screenshotFile(input, forWorker, "png");
  const byPage = await screenshotFile(input, forPage, "png");
  expect(byPage).toEqual(byWorker);

  const whole = await drawnAtOnce(input);
  expect(new Set(whole).size).toBeGreaterThan(1);
  const { data } = await decoded(byWorker.image);
  // Artwork is drawn apart, and its soft edges are rounded once more.
  const hasArtwork = JSON.stringify(fields).includes("<svg");
  expect(largestDifference(data, whole)).toBeLessThanOrEqual(hasArtwork ? 2 : 0);
});

test("a text that stays the same is drawn in the font that has taken the place of another", async () => {
  const input = inputOf({ shapes: [text({ text: "Text", fontName: "Changing" })] });
  const versions = [310, 620, 310].map((letterWidth, index) => {
    const bytes = buildFont({ family: "Changing", letterWidth });
    addresses.set(`${index}.ttf`, URL.createObjectURL(new Blob([bytes])));
    return `${index}.ttf`;
  });
  for (const version of versions) {
    const project = createResourceLoader("P", async () => [version]);
    const byWorker = await screenshotFile(input, { ...project, image: forWorker.image }, "png");
    const byPage = await screenshotFile(input, { ...project, files: undefined }, "png");
    expect(byWorker).toEqual(byPage);
    project.deactivate();
  }
});

test("a text is drawn alike whatever was drawn in its font before", async () => {
  const inputs = ["Plain", "Привет", "Καλημέρα", "\u{F1234}"].map((words) =>
    inputOf({ shapes: [text({ text: words, fontName: "Helvetica Neue" })] }),
  );
  for (const input of inputs) {
    const byWorker = await screenshotFile(input, forWorker, "png");
    expect(byWorker).toEqual(await screenshotFile(input, forPage, "png"));
  }
});

test("a 3D device is rendered once for all the screenshots and languages that show it", async () => {
  const device = makeShape({
    type: "device",
    deviceFrameId: "iphone16model-default-portrait",
    screenshotFileName: "photo.png",
    x: -130,
    y: 60,
    width: 260,
    height: 520,
    shadow,
  });
  const { row } = inputOf({ shapes: [device] });
  const messages = vi.spyOn(Worker.prototype, "postMessage");
  const draw = (localeCode: string) =>
    Promise.all([0, 1].map((index) => screenshotFile({ row, index, localeCode }, loader, "png")));
  const halves = await draw("en");
  expect(await draw("de")).toEqual(halves);
  const byPage = await screenshotFile({ row, index: 1, localeCode: "en" }, forPage, "png");
  expect(byPage).toEqual(halves[1]);
  const renderings = messages.mock.calls.filter(([message]) => "modelAddress" in message);
  expect(renderings).toHaveLength(1);
});

test.each([
  ["a worker", loader],
  ["the page", forPage],
])("%s tells that the capture of a 3D device is missing", async (_, resources) => {
  const device = makeShape({
    type: "device",
    deviceFrameId: "iphone16model-default-portrait",
    screenshotFileName: "capture.png",
    width: 130,
    height: 260,
  });
  const { missing } = await screenshotFile(inputOf({ shapes: [device] }), resources, "png");
  expect(missing).toEqual(["capture.png"]);
});

test("a cancelled screenshot ends at once, and isn't drawn by the page instead", async () => {
  const cancelling = new AbortController();
  const { signal } = cancelling;
  const files = [1, 2].map(() => screenshotFile(inputOf({}), forWorker, "png", signal));
  cancelling.abort(new Error("Cancelled"));
  files.push(screenshotFile(inputOf({}), forWorker, "png", signal));
  for (const file of files) await expect(file).rejects.toThrow("Cancelled");
});
