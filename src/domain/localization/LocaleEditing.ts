import { StringMap } from "../core/StringMap.ts";
import { BackgroundImageConfig } from "../document/fills/BackgroundImageConfig.ts";
import { LocaleState } from "../document/LocaleState.ts";
import type { LocaleDefinition } from "../document/LocaleState.ts";
import { ProjectData } from "../document/ProjectData.ts";
import { LocaleService } from "./LocaleService.ts";
import { backgroundConfigs, mapBackgroundConfigs } from "./mapRows.ts";
import { setBase } from "./setBase.ts";
import {
  clearTranslationFormatting,
  fitTranslation,
  refitTranslations,
  resetTranslation,
  setTranslation,
} from "./translations/translationEdits.ts";
import { progress, translationMatrix } from "./translations/translationProgress.ts";

/**
 * Edits of a document's languages and translations. An edit that doesn't apply gives back the very
 * same document; one that applies may give an equal one. Pictures that lose their last use stay on
 * disk, for undo.
 */
export const LocaleEditing = {
  setActive,
  cycled,
  add,
  hasLocale,
  remove,
  reset,
  move,
  setBase,
  activeHasOverrides,
  progress,
  translationMatrix,
  setTranslation,
  fitTranslation,
  refitTranslations,
  resetTranslation,
  clearTranslationFormatting,
};

function setActive(data: ProjectData, code: string): ProjectData {
  const state = ProjectData.resolvedLocaleState(data);
  if (state.activeLocaleCode === code || !hasLocale(data, code)) return data;
  return { ...data, localeState: { ...state, activeLocaleCode: code } };
}

/** The language after or before the active one, from the end on to the start again. */
function cycled(state: LocaleState, forward: boolean): string | undefined {
  const { locales, activeLocaleCode } = state;
  const index = locales.findIndex(({ code }) => code === activeLocaleCode);
  if (locales.length < 2 || index < 0) return undefined;
  return locales.at((index + (forward ? 1 : -1)) % locales.length)?.code;
}

function add(
  data: ProjectData,
  locale: LocaleDefinition,
  { activate = true }: { readonly activate?: boolean } = {},
): ProjectData {
  const before = ProjectData.resolvedLocaleState(data);
  const added = LocaleService.addLocale(before, locale);
  if (added === before) return data;
  const activeLocaleCode = activate ? locale.code : added.activeLocaleCode;
  return { ...data, localeState: { ...added, activeLocaleCode } };
}

function hasLocale(data: ProjectData, code: string): boolean {
  return ProjectData.resolvedLocaleState(data).locales.some((locale) => locale.code === code);
}

/** The base language stays. */
function remove(data: ProjectData, code: string): ProjectData {
  const state = ProjectData.resolvedLocaleState(data);
  if (LocaleState.isBaseLocale(state, code) || !hasLocale(data, code)) return data;
  return withoutLocale(
    data,
    {
      ...state,
      locales: state.locales.filter((locale) => locale.code !== code),
      activeLocaleCode:
        state.activeLocaleCode === code
          ? LocaleState.baseLocaleCode(state)
          : state.activeLocaleCode,
    },
    code,
  );
}

/** Shows everything as in the base language again. */
function reset(data: ProjectData, code: string): ProjectData {
  const state = ProjectData.resolvedLocaleState(data);
  const applies = !LocaleState.isBaseLocale(state, code) && hasOverrides(data, state, code);
  return applies ? withoutLocale(data, state, code) : data;
}

/** Puts a language before the one that now stands at `to`; the base language stays first. */
function move(data: ProjectData, from: number, to: number): ProjectData {
  const state = ProjectData.resolvedLocaleState(data);
  const locale = state.locales[from];
  const end = Math.min(to, state.locales.length);
  const landing = end > from ? end - 1 : end;
  if (from <= 0 || to <= 0 || !locale || landing === from) return data;
  const locales = state.locales.toSpliced(from, 1).toSpliced(landing, 0, locale);
  return { ...data, localeState: { ...state, locales } };
}

function activeHasOverrides(data: ProjectData): boolean {
  const state = ProjectData.resolvedLocaleState(data);
  return !LocaleState.isBaseLocale(state) && hasOverrides(data, state, state.activeLocaleCode);
}

/** Whether the language changes any shape, text or background picture. */
function hasOverrides({ rows }: ProjectData, state: LocaleState, code: string): boolean {
  return (
    Object.keys(state.overrides[code] ?? {}).length > 0 ||
    rows
      .flatMap(backgroundConfigs)
      .some((config) => BackgroundImageConfig.hasLocaleImage(config, code))
  );
}

function withoutLocale(data: ProjectData, state: LocaleState, code: string): ProjectData {
  return {
    ...data,
    rows: mapBackgroundConfigs(data.rows, (config) =>
      BackgroundImageConfig.withoutLocaleImage(config, code),
    ),
    localeState: { ...state, overrides: StringMap.without(state.overrides, code) },
  };
}
