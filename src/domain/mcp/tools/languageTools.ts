import { TEXT_ALIGNS } from "#domain/document/shapes/textAligns.ts";
import { Schema } from "../Schema.ts";
import { projectIdSchema, translationProperties } from "./sharedProperties.ts";

/** Edits of languages and translations. */
export const languageTools = {
  add_locale: {
    description: 'Add a locale to a project (e.g. "de-DE", "fr-FR", "ja").',
    inputSchema: Schema.object(
      {
        project_id: projectIdSchema,
        code: Schema.string("Locale code"),
        label: Schema.string("Display label; defaults to the preset label for known codes"),
      },
      ["code"],
    ),
  },

  remove_locale: {
    description: "Remove a locale and all its translations from a project.",
    inputSchema: Schema.object(
      { project_id: projectIdSchema, code: Schema.string("Locale code") },
      ["code"],
    ),
  },

  set_base_locale: {
    description:
      "Make another locale the base: its translations become every " +
      "shape's base text, and the old base becomes a translation.",
    inputSchema: Schema.object(
      { project_id: projectIdSchema, code: Schema.string("Locale code already in the project") },
      ["code"],
    ),
  },

  set_locale_layout: {
    description:
      "Give a shape its own position, size or font in one locale (e.g. a " +
      "wider headline box for German), leaving the base layout alone. reset " +
      "drops that locale's layout and font overrides; its text stays.",
    inputSchema: Schema.object(
      {
        project_id: projectIdSchema,
        shape_id: Schema.string("Shape UUID"),
        locale_code: Schema.string("A non-base locale"),
        x: Schema.number("Left edge in this locale"),
        y: Schema.number("Top edge in this locale"),
        width: Schema.number("Width in this locale"),
        height: Schema.number("Height in this locale"),
        font_size: Schema.number("Font size in this locale"),
        font_name: Schema.string("Font family in this locale"),
        font_weight: Schema.integer("Font weight in this locale"),
        text_align: Schema.string("Text alignment in this locale", TEXT_ALIGNS),
        reset: Schema.boolean("Drop this locale's position, size and font overrides first"),
      },
      ["shape_id", "locale_code"],
    ),
  },

  set_translation: {
    description:
      "Set a text shape's translated text for a locale. Plain `text` renders in " +
      "the shape's own style; pass `text_runs` instead to keep per-range " +
      "formatting (get_project reports existing ones as translation_text_runs). " +
      "A translation that overflows its box is fitted automatically, in this " +
      "locale only: first a mild font shrink (≥80%), then a taller box into free " +
      "space, and only then a deeper shrink; a later, shorter translation gives " +
      "the space back. The result's `auto_fit` says what was done (`also_fitted` " +
      "lists other boxes sharing the translation); when `still_overflows` is " +
      "true, or `font_scale` is well below 1, shorten the translation. With " +
      "`missing_letters` no installed font has some of its letters: boxes are " +
      "drawn in their places, in exports too.",
    inputSchema: Schema.object({ ...translationProperties, project_id: projectIdSchema }, [
      "shape_id",
      "locale_code",
    ]),
  },

  set_translations: {
    description:
      "Set many translations in one call — one undo step, " +
      "all-or-nothing. Each entry behaves like set_translation " +
      "(including auto-fit) and the results come back in order.",
    inputSchema: Schema.object(
      {
        project_id: projectIdSchema,
        entries: Schema.array(
          Schema.object(translationProperties, ["shape_id", "locale_code"]),
          "Translations to set",
        ),
      },
      ["entries"],
    ),
  },
};
