/** Texts of a project that lose lines in some language, measured in their own fonts. */
import { ProjectData } from "#domain/document/ProjectData.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import type { CustomFontRegistry } from "#domain/fonts/CustomFontRegistry.ts";
import { LocaleService } from "#domain/localization/LocaleService.ts";
import { TextOverflowCheck } from "#domain/store/TextOverflowCheck.ts";
import type { UploadIssue } from "#domain/store/UploadIssue.ts";
import type { ProjectFonts } from "../fonts/ProjectFonts.ts";
import { nextTurn } from "../nextTurn.ts";
import type { RenderResources } from "../RenderResources.ts";
import { emptyRequests } from "../resources/ResourceRequests.ts";
import { partsWords } from "../text/brokenWords.ts";
import { textOverflows } from "../text/measureText.ts";
import { addTextFonts } from "./collectTemplateResources.ts";

type Loader = Pick<RenderResources, "load"> & Pick<ProjectFonts, "fontRegistry">;

/** How a text stands in its box: in whole, with a word parted in the middle, or with lines lost. */
type TextFit = "whole" | "parted" | "overflowing";

/** What is known of texts, by the fonts of their project and then by the shape of a language. */
const measured = new WeakMap<CustomFontRegistry, WeakMap<CanvasShapeModel, TextFit>>();

/** Texts that are measured at once. */
const STEP = 200;

/**
 * As cells of the translation table, those with a parted word among them. It measures while the page
 * has nothing else to do.
 */
export async function overflowingTranslations(
  data: ProjectData,
  loader: Loader,
  signal?: AbortSignal,
): Promise<ReadonlySet<string>> {
  await idle(signal);
  const state = ProjectData.resolvedLocaleState(data);
  const fitOf = await measureTexts(data, loader, () => idle(signal));
  const isUnfit = (shape: CanvasShapeModel) => fitOf(shape) !== "whole";
  return TextOverflowCheck.overflowingTranslations(data.rows, state, isUnfit);
}

async function idle(signal: AbortSignal | undefined): Promise<void> {
  await new Promise((resolve) => requestIdleCallback(resolve, { timeout: 500 }));
  signal?.throwIfAborted();
}

/** As warnings before an upload. */
export async function overflowUploadIssues(
  data: ProjectData,
  loader: Loader,
): Promise<readonly UploadIssue[]> {
  const state = ProjectData.resolvedLocaleState(data);
  const overflows = await measureOverflows(data, loader, nextTurn);
  return TextOverflowCheck.uploadIssues(data.rows, state, overflows);
}

export async function measureOverflows(
  data: ProjectData,
  loader: Loader,
  pause: () => Promise<void>,
): Promise<(shape: CanvasShapeModel) => boolean> {
  const fitOf = await measureTexts(data, loader, pause);
  return (shape) => fitOf(shape) === "overflowing";
}

/**
 * Measures what isn't known yet. A large project has thousands of texts: with pauses between them the
 * page can still answer.
 */
async function measureTexts(
  data: ProjectData,
  loader: Loader,
  pause: () => Promise<void>,
): Promise<(shape: CanvasShapeModel) => TextFit> {
  const fonts = loader.fontRegistry();
  const known = measured.get(fonts) ?? new WeakMap<CanvasShapeModel, TextFit>();
  measured.set(fonts, known);
  const state = ProjectData.resolvedLocaleState(data);
  const unknown = data.rows
    .flatMap(({ shapes }) => shapes)
    .filter(({ type }) => type === "text")
    .flatMap((shape) =>
      state.locales.map(({ code }) => LocaleService.resolveShape(shape, code, state)),
    )
    .filter((shape) => !known.has(shape));
  for (let start = 0; start < unknown.length; start += STEP) {
    await pause();
    const shapes = unknown.slice(start, start + STEP);
    const requests = emptyRequests();
    for (const shape of shapes) addTextFonts(requests, shape);
    await loader.load(requests);
    for (const shape of shapes) known.set(shape, textFit(shape));
  }
  return (shape) => known.get(shape) ?? textFit(shape);
}

function textFit(shape: CanvasShapeModel): TextFit {
  if (textOverflows(shape)) return "overflowing";
  return partsWords(shape) ? "parted" : "whole";
}
