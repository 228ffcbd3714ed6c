/** The project's languages, and what each of them changes of a shape. */
import { DocumentEditing } from "#domain/canvas/DocumentEditing.ts";
import { LocaleState } from "#domain/document/LocaleState.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import { LocaleCodeMatcher } from "#domain/localization/codes/LocaleCodeMatcher.ts";
import { LOCALE_PRESETS } from "#domain/localization/codes/localePresets.ts";
import { LocaleEditing } from "#domain/localization/LocaleEditing.ts";
import type { LocaleOverrideField } from "#domain/localization/overrides/LocaleOverrideField.ts";
import { LocaleService } from "#domain/localization/LocaleService.ts";
import { MCPRichText } from "../MCPRichText.ts";
import { MCPToolError } from "../MCPToolError.ts";
import { requireFont, requireLocale, requireShape } from "./editTargets.ts";
import type { EditHandlers, MCPEdit } from "./MCPEdit.ts";
import { shapeEdit } from "./shapeEdits.ts";
import { withLayout } from "./shapeStyle.ts";
import { validateTextFormatting } from "./shapeText.ts";

/**
 * What `reset` clears for a language. The text isn't listed, so a translation outlives the reset
 * of its layout.
 */
const LAYOUT_FIELDS: readonly LocaleOverrideField[] = [
  "positionX",
  "positionY",
  "width",
  "height",
  "font",
  "fontSize",
  "fontWeight",
  "textAlign",
];

const localesEdit = (data: ProjectData): MCPEdit => ({ data, result: { kind: "locales" } });

/**
 * The project's own code for the language. Beside "de-DE", a "de-de" would take the same place in the
 * stores, and on most disks its exported files would replace the other's.
 */
function sameLocale(data: ProjectData, code: string): string | undefined {
  const { normalized } = LocaleCodeMatcher;
  const { locales } = ProjectData.resolvedLocaleState(data);
  return locales.find((locale) => normalized(locale.code) === normalized(code))?.code;
}

export const languageEdits = {
  add_locale: (args, data) => {
    const code = args.requiredString("code");
    const same = sameLocale(data, code);
    if (same) throw MCPToolError.expected(`Locale ${same} already exists`);
    // Matched exactly, unlike in `sameLocale`, so a code spelled in another case than its preset
    // is labeled with the code itself.
    const preset = LOCALE_PRESETS.find((locale) => locale.code === code);
    // `||` makes an empty label count as none; `??` would have kept it.
    const label = args.string("label") || (preset?.label ?? code);
    const edited = LocaleEditing.add(data, { code, label }, { activate: false });
    // `add` refuses a code by handing back the very same document, so identity is the test, and a
    // copy on refusal would pass for success.
    if (edited === data) {
      const why = `expected a locale code such as "de-DE", got ${code}`;
      throw MCPToolError.invalidArgument("code", why);
    }
    return localesEdit(edited);
  },

  remove_locale: (args, data) => {
    const code = requireLocale(args, data, "code");
    // `requireLocale` is called without a tool for the base here, so it lets the base language
    // through and this check must stop it.
    if (LocaleState.isBaseLocale(ProjectData.resolvedLocaleState(data), code)) {
      throw MCPToolError.expected("Cannot remove the base locale");
    }
    return localesEdit(LocaleEditing.remove(data, code));
  },

  set_base_locale: (args, data) =>
    localesEdit(LocaleEditing.setBase(data, requireLocale(args, data, "code"))),

  set_translation: (args, data, { fonts, measureText }) => {
    const { shape } = requireShape(args, data);
    const runs = args.objectArray("text_runs");
    // Runs win over a plain text, which is then not required. The empty string is not used in that
    // case, since `encode` supplies the text.
    const plain = runs ? "" : args.requiredString("text");
    const code = requireLocale(args, data, "locale_code", "update_shape's text field");
    validateTextFormatting(args, shape, fonts);
    const state = ProjectData.resolvedLocaleState(data);
    // Runs are encoded against the shape as this language shows it: with a German size of 30 over
    // a base of 50, a span without a size takes 30.
    const { text, richText } = runs
      ? MCPRichText.encode(runs, LocaleService.resolveShape(shape, code, state))
      : { text: plain, richText: undefined };
    const written = LocaleEditing.setTranslation(data, shape.id, code, text, richText);
    // Fitting works on `written`, as it has to measure the new text. Only an explicit false skips
    // it; a missing `auto_fit` fits.
    const fitted =
      args.bool("auto_fit") === false
        ? { data: written, results: new Map() }
        : LocaleEditing.fitTranslation(written, shape.id, code, measureText);
    return {
      data: fitted.data,
      result: { kind: "translation", shapeId: shape.id, locale: code, fits: fitted.results },
    };
  },

  set_locale_layout: (args, data, { fonts }) => {
    const { shape, row } = requireShape(args, data);
    const code = requireLocale(args, data, "locale_code", "update_shape");
    requireFont(args, fonts);
    const cleared = args.bool("reset") ? LAYOUT_FIELDS : [];
    // Each field is cleared in the document left by the one before. Without `reset` the list is
    // empty and `data` passes through unchanged.
    const reset = cleared.reduce(
      (edited, field) =>
        DocumentEditing.clearLocaleOverrideField(edited, row.id, shape.id, field, code),
      data,
    );
    // Must follow the clearing: a reset sent with y 7 ends at y 7 and the base's x. The other way
    // round, the new y would be cleared as well.
    const edited = DocumentEditing.updateShape(
      reset,
      row.id,
      shape.id,
      (shown, owner) => withLayout(shown, owner, args),
      code,
    );
    return shapeEdit(edited, shape.id);
  },
} satisfies EditHandlers;
