import { LocaleState } from "#domain/document/LocaleState.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { LocaleOverrideField } from "#domain/localization/overrides/LocaleOverrideField.ts";
import { LocaleService } from "#domain/localization/LocaleService.ts";

/** What the viewed language changes of a shape. */
export interface ShapeOverrides {
  readonly fields: ReadonlySet<LocaleOverrideField>;
  /** The language's name. */
  readonly language: string;
  /** What the tooltips of these fields' controls say. */
  readonly marks: ReadonlyMap<string, string>;
}

export const NO_OVERRIDES: ShapeOverrides = { fields: new Set(), language: "", marks: new Map() };

/** @param base the shape as stored */
export function shapeOverrides(base: CanvasShapeModel, state: LocaleState): ShapeOverrides {
  const fields = LocaleService.overriddenFields(base, state.activeLocaleCode, state);
  const language = LocaleState.languageLabel(state);
  const help = (field: LocaleOverrideField) =>
    LocaleOverrideField.overriddenHelp(new Set([field]), language);
  return { fields, language, marks: new Map([...fields].map((field) => [field, help(field)])) };
}
