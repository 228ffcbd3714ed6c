/** Texts of a project that don't fit or lack letters in some language, measured in their own fonts. */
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
import { lacksLetters } from "../text/lacksLetters.ts";
import { textOverflows } from "../text/measureText.ts";
import { addTextFonts } from "./collectTemplateResources.ts";

type Loader = Pick<RenderResources, "load"> & Pick<ProjectFonts, "fontRegistry">;

interface Measured {
  readonly overflows: boolean;
  /** Whether no font has some of its letters. */
  readonly lacksLetters: boolean;
}

/** What is known of texts, by the fonts of their project and then by the shape of a language. */
const measured = new WeakMap<CustomFontRegistry, WeakMap<CanvasShapeModel, Measured>>();

/** Texts that are measured at once. */
const STEP = 200;

/** The cells of the translation table. It measures while the page has nothing else to do. */
export async function overflowingTranslations(
  data: ProjectData,
  loader: Loader,
  signal?: AbortSignal,
): Promise<ReadonlySet<string>> {
  await idle(signal);
  const state = ProjectData.resolvedLocaleState(data);
  const { overflows } = await measureFaults(data, loader, () => idle(signal));
  return TextOverflowCheck.overflowingTranslations(data.rows, state, overflows);
}

async function idle(signal: AbortSignal | undefined): Promise<void> {
  await new Promise((resolve) => requestIdleCallback(resolve, { timeout: 500 }));
  signal?.throwIfAborted();
}

/** The warnings before an upload. */
export async function overflowUploadIssues(
  data: ProjectData,
  loader: Loader,
): Promise<readonly UploadIssue[]> {
  const state = ProjectData.resolvedLocaleState(data);
  const { overflows } = await measureFaults(data, loader, nextTurn);
  return TextOverflowCheck.uploadIssues(data.rows, state, overflows);
}

/** What texts are asked for, each already resolved for a language. */
export async function measureFaults(data: ProjectData, loader: Loader, pause: () => Promise<void>) {
  const measuredOf = await measureTexts(data, loader, pause);
  return {
    overflows: (shape: CanvasShapeModel) => measuredOf(shape).overflows,
    lacksLetters: (shape: CanvasShapeModel) => measuredOf(shape).lacksLetters,
  };
}

/**
 * Measures what isn't known yet. A large project has thousands of texts: with pauses between them the
 * page can still answer.
 */
async function measureTexts(
  data: ProjectData,
  loader: Loader,
  pause: () => Promise<void>,
): Promise<(shape: CanvasShapeModel) => Measured> {
  const fonts = loader.fontRegistry();
  const known = measured.get(fonts) ?? new WeakMap<CanvasShapeModel, Measured>();
  measured.set(fonts, known);
  const state = ProjectData.resolvedLocaleState(data);
  const unknown = data.rows
    .flatMap(({ shapes }) => shapes)
    .filter(({ type }) => type === "text")
    .flatMap((shape) =>
      state.locales.map(({ code }) => LocaleService.drawnShape(shape, code, state)),
    )
    .filter((shape) => !known.has(shape));
  for (let start = 0; start < unknown.length; start += STEP) {
    await pause();
    const shapes = unknown.slice(start, start + STEP);
    const requests = emptyRequests();
    for (const shape of shapes) addTextFonts(requests, shape);
    await loader.load(requests);
    for (const shape of shapes) known.set(shape, measure(shape));
  }
  return (shape) => known.get(shape) ?? measure(shape);
}

function measure(shape: CanvasShapeModel): Measured {
  return { overflows: textOverflows(shape), lacksLetters: lacksLetters(shape) };
}
