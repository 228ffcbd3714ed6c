import { LocaleState } from "#domain/document/LocaleState.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import { protectLineBreaks, restoringLineBreaks } from "./lineBreaks.ts";
import { LocaleService } from "../LocaleService.ts";

/** Runs a translation engine, given as a function into one language, over a project's strings. */
export const TranslationBatch = {
  isUntranslated,
  translatePreservingLineBreaks,
  translateShapes,
};

export type Translate = (text: string) => Promise<string>;

/** Stores a translation for the shape, and so for all that share its string. */
export type WriteTranslation = (shapeId: string, text: string) => void | Promise<void>;

export interface TranslateShapesOptions {
  readonly onlyUntranslated?: boolean;
  readonly filter?: (shapeId: string) => boolean;
}

function isUntranslated(text: string | undefined): boolean {
  return !text?.trim();
}

/** One request for the whole text, so that its lines keep their context. */
async function translatePreservingLineBreaks(text: string, translate: Translate): Promise<string> {
  const guarded = protectLineBreaks(text);
  return guarded
    ? restoringLineBreaks(await translate(guarded.text), guarded.originals)
    : translate(text);
}

/** Sends each distinct text once. False when it stopped at a failure; what was written stays. */
async function translateShapes(
  data: ProjectData,
  localeCode: string,
  translate: Translate,
  write: WriteTranslation,
  options: TranslateShapesOptions = {},
): Promise<boolean> {
  try {
    for (const { shapeId, text } of textsToTranslate(data, localeCode, options)) {
      await write(shapeId, await translatePreservingLineBreaks(text, translate));
    }
    return true;
  } catch (error) {
    console.error("Translation stopped", error);
    return false;
  }
}

function textsToTranslate(
  data: ProjectData,
  localeCode: string,
  { onlyUntranslated = true, filter = () => true }: TranslateShapesOptions,
): readonly { readonly shapeId: string; readonly text: string }[] {
  const state = ProjectData.resolvedLocaleState(data);
  const texts = new Map<string, { readonly shapeId: string; readonly text: string }>();
  for (const shape of data.rows.flatMap((row) => row.shapes)) {
    if (shape.type !== "text" || !shape.text || !filter(shape.id)) continue;
    const key = LocaleService.textTranslationKey(shape);
    const override = LocaleState.override(state, localeCode, key);
    if (texts.has(key) || (onlyUntranslated && LocaleService.hasTextContent(override))) continue;
    texts.set(key, { shapeId: shape.id, text: shape.text });
  }
  return [...texts.values()];
}
