/**
 * Shapes on the clipboard. They carry what every language changed of them at that moment: by the time
 * they are pasted, the originals may be gone and another project may be open.
 */
import { deepEqual } from "../core/deepEqual.ts";
import { newId } from "../core/newId.ts";
import { StringMap } from "../core/StringMap.ts";
import { LocaleState } from "../document/LocaleState.ts";
import { ProjectData } from "../document/ProjectData.ts";
import type { CanvasShapeModel } from "../document/shapes/CanvasShapeModel.ts";
import { LocaleService } from "../localization/LocaleService.ts";
import { rebasedLanguages } from "../localization/setBase.ts";

export interface CopiedShapes {
  readonly shapes: readonly CanvasShapeModel[];
  readonly localeState: LocaleState;
}

export const CopiedShapes = { make, adopted };

const keyOf = LocaleService.textTranslationKey;

function make(data: ProjectData, shapes: readonly CanvasShapeModel[]): CopiedShapes {
  const keys = new Set(shapes.flatMap((shape) => [shape.id, keyOf(shape)]));
  const state = ProjectData.resolvedLocaleState(data);
  return { shapes, localeState: LocaleService.keepingOverrideKeys(state, (key) => keys.has(key)) };
}

/** The shapes as the document takes them in: in its own languages, and in strings of its own. */
function adopted(copied: CopiedShapes, data: ProjectData): CopiedShapes {
  return withoutForeignStrings(inLanguagesOf(data, copied), data);
}

function inLanguagesOf(data: ProjectData, { shapes, localeState }: CopiedShapes): CopiedShapes {
  const target = ProjectData.resolvedLocaleState(data);
  const code = LocaleState.baseLocaleCode(target);
  const label = LocaleState.languageLabel(target, code);
  const before = LocaleService.addLocale(localeState, { code, label });
  const { overrides } = rebasedLanguages(shapes, before, code);
  const known = new Set(target.locales.map((locale) => locale.code));
  return {
    shapes: shapes.map((shape) => LocaleService.resolveShape(shape, code, before)),
    localeState: {
      ...target,
      overrides: StringMap.from(Object.entries(overrides).filter(([own]) => known.has(own))),
    },
  };
}

/**
 * Copies join the texts that show the same string. Where that string says something else by now, they
 * get one of their own, so that neither side loses its words.
 */
function withoutForeignStrings(copied: CopiedShapes, data: ProjectData): CopiedShapes {
  const keys = new Set(copied.shapes.flatMap(({ translationKey }) => translationKey ?? []));
  const current = { shapes: textShapes(data), localeState: ProjectData.resolvedLocaleState(data) };
  return [...keys].reduce((adopted, key) => {
    const isUsed = current.shapes.some((shape) => keyOf(shape) === key);
    const isSame = deepEqual(stringOf(adopted, key), stringOf(current, key));
    return isUsed && !isSame ? withKey(adopted, key, newId()) : adopted;
  }, copied);
}

function textShapes({ rows }: ProjectData): readonly CanvasShapeModel[] {
  return rows.flatMap((row) => row.shapes).filter(({ type }) => type === "text");
}

/** What the string says in each language. */
function stringOf({ shapes, localeState }: CopiedShapes, key: string) {
  const member = shapes.find((shape) => keyOf(shape) === key);
  const translations = localeState.locales.map(({ code }) => {
    const { text, richText } = LocaleState.override(localeState, code, key) ?? {};
    return [text, richText];
  });
  return [member?.text, ...translations];
}

function withKey({ shapes, localeState }: CopiedShapes, key: string, free: string): CopiedShapes {
  return {
    shapes: shapes.map((shape) =>
      shape.translationKey === key ? { ...shape, translationKey: free } : shape,
    ),
    localeState: LocaleService.copyTextOverrides(localeState, key, free),
  };
}
