/*
 * Writes the language state of a project as JSON text. The overrides of each language become a
 * text of their own through `languageJson`, and these texts are put together under the key "o".
 * The active language and the list of languages go through a `JsonWriter` and are joined to that
 * in the last step.
 */
import type { JsonRecord } from "../core/json.ts";
import { jsonText, objectText, textOnce } from "../core/jsonText.ts";
import { JsonWriter, mapRecord } from "../core/JsonWriter.ts";
import { StringMap } from "../core/StringMap.ts";
import { encodeCrop } from "./fills/encodeFills.ts";
import type {
  LocaleDefinition,
  LocaleOverrides,
  LocaleState,
  ShapeLocaleOverride,
  TextAutoFitContribution,
} from "./LocaleState.ts";

export function localeStateJson(state: LocaleState): string {
  // The values are finished JSON texts by now, so they go to `objectText`; encoding them again
  // would turn them into quoted strings.
  const languages = Object.entries(state.overrides).map(
    ([code, overrides]) => [code, languageJson(overrides)] as const,
  );
  const others = new JsonWriter()
    .set("alc", state.activeLocaleCode)
    .set("l", state.locales.map(encodeDefinition))
    .finish(state);
  return objectText({ o: objectText(StringMap.from(languages)) }, others);
}

/**
 * Wrapped once for the whole module, so that each call of `localeStateJson` goes through the same
 * `textOnce` function.
 */
const languageJson = textOnce((overrides: LocaleOverrides) =>
  jsonText(mapRecord(overrides, encodeOverride)),
);

function encodeDefinition(locale: LocaleDefinition): JsonRecord {
  return new JsonWriter().set("c", locale.code).set("l", locale.label).finish(locale);
}

/** The identity crop is written too: it shows the picture uncropped in this language. */
function encodeOverride(override: ShapeLocaleOverride): JsonRecord {
  // No value is compared with a default here: an absent field leaves the base in force, so leaving
  // out a value that looks like a default could change what the language shows.
  return new JsonWriter()
    .opt("af", override.autoFit && encodeAutoFit(override.autoFit))
    .opt("crt", override.clearsRichText)
    .opt("fn", override.fontName)
    .opt("fs", override.fontSize)
    .opt("fw", override.fontWeight)
    .opt("icr", override.imageCrop && encodeCrop(override.imageCrop))
    .opt("it", override.italic)
    .opt("lhm", override.lineHeightMultiple)
    .opt("lns", override.lineSpacing)
    .opt("ls", override.letterSpacing)
    .opt("oh", override.offsetHeight)
    .opt("oifn", override.overrideImageFileName)
    .opt("ow", override.offsetWidth)
    .opt("ox", override.offsetX)
    .opt("oy", override.offsetY)
    .opt("rt", override.richText)
    .opt("ta", override.textAlign)
    .opt("txt", override.text)
    .opt("uc", override.uppercase)
    .finish(override);
}

/**
 * The added height and the offset are required parts of the record, so they are set even when they
 * are 0; only the font size may be absent.
 */
function encodeAutoFit(autoFit: TextAutoFitContribution): JsonRecord {
  return new JsonWriter()
    .set("dh", autoFit.addedHeight)
    .set("dy", autoFit.offsetY)
    .opt("fs", autoFit.fontSize)
    .finish(autoFit);
}
