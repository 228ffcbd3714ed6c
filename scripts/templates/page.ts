/** The side of the script that runs in the browser: the application's own renderer. */
import { ProjectData } from "#domain/document/ProjectData.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { createResourceLoader } from "#render/resources/ResourceLoader.ts";
import { drawTemplate } from "#render/templates/drawTemplate.ts";
import { loadEveryLanguage } from "#render/templates/loadEveryLanguage.ts";
import { loadTemplate } from "#render/templates/renderTemplate.ts";
import { textContentHeight, textOverflows } from "#render/text/measureText.ts";
import { deflated } from "../pagePixels.ts";
import type { PreviewDesign } from "./TemplateDesign.ts";

interface OpenTemplate {
  /** Texts that don't fit their boxes or break where they shouldn't. */
  textProblems(): Promise<string[]>;
  /** One screenshot in the type of the file that is asked for. */
  screenshot(row: number, index: number, scale: number): Promise<Uint8Array>;
  /** The RGBA pixels of the preview, deflated. */
  preview(design: PreviewDesign, width: number, height: number): Promise<Uint8Array>;
}

declare global {
  var openTemplate: (
    id: string,
    documentText: string,
    resourceNames: readonly string[],
  ) => Promise<void>;
  var template: OpenTemplate;
}

const WIDE = 1e6;
/** The part of a box's width that its lines may take, so that they hold on every machine. */
const SAFE = 0.98;

let closeLast = () => {};

globalThis.openTemplate = async (id, documentText, resourceNames) => {
  closeLast();
  const data = ProjectData.decode(JSON.parse(documentText));
  const { activeLocaleCode } = ProjectData.resolvedLocaleState(data);
  const loader = createResourceLoader(id, () => Promise.resolve(resourceNames));
  closeLast = loader.deactivate;
  await loader.loadFonts();

  async function draw(rowIndex: number, index: number, scale: number): Promise<OffscreenCanvas> {
    const row = data.rows[rowIndex]!;
    const input = { row, index, localeCode: activeLocaleCode };
    const missing = await loadTemplate(input, loader, scale);
    if (missing.length > 0) throw new Error(`${id} lacks ${missing.join(", ")}`);
    const canvas = new OffscreenCanvas(
      Math.round(row.templateWidth * scale),
      Math.round(row.templateHeight * scale),
    );
    const context = canvas.getContext("2d") as unknown as CanvasRenderingContext2D;
    drawTemplate(context, input, loader, scale, true);
    return canvas;
  }

  globalThis.template = {
    async textProblems() {
      await loadEveryLanguage(data, loader);
      return data.rows
        .flatMap(({ shapes }) => shapes)
        .filter((shape) => shape.type === "text")
        .flatMap((shape) => problemOf(shape) ?? []);
    },

    async screenshot(row, index, scale) {
      const canvas = await draw(row, index, scale);
      const blob = await canvas.convertToBlob({ type: "image/jpeg", quality: 0.92 });
      return new Uint8Array(await blob.arrayBuffer());
    },

    async preview({ first = 0, count, ground, gap, align = 0 }, width, height) {
      const { templateWidth, templateHeight } = data.rows[0]!;
      const canvas = new OffscreenCanvas(width, height);
      const context = canvas.getContext("2d")!;
      context.fillStyle = ground;
      context.fillRect(0, 0, width, height);
      const tileWidth = (width - (count + 1) * gap) / count;
      const tileHeight = (tileWidth * templateHeight) / templateWidth;
      const top = gap + align * Math.min(0, height - 2 * gap - tileHeight);
      context.imageSmoothingQuality = "high";
      for (let index = 0; index < count; index++) {
        // Drawn twice as large: reduced, thin lines and small type come out even.
        const tile = await draw(0, first + index, (2 * tileWidth) / templateWidth);
        context.drawImage(tile, gap + index * (tileWidth + gap), top, tileWidth, tileHeight);
      }
      return deflated(context.getImageData(0, 0, width, height));
    },
  };
};

/** Texts with line breaks of their own must keep to them, and none may need to shrink. */
function problemOf(shape: CanvasShapeModel): string | undefined {
  const text = shape.text ?? "";
  const heightAt = (width: number) => Math.ceil(textContentHeight({ ...shape, width }));
  const unbroken = heightAt(WIDE);
  if (text.includes("\n") && heightAt(shape.width * SAFE) > unbroken) {
    let width = shape.width;
    while (heightAt(width * SAFE) > unbroken) width += 10;
    return `${JSON.stringify(text)} breaks: it is ${width} wide, not ${shape.width}`;
  }
  return textOverflows({ ...shape, shrinkToFit: false })
    ? `${JSON.stringify(text)} is ${heightAt(shape.width)} high, not ${shape.height}`
    : undefined;
}
