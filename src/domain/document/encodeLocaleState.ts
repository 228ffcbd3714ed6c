/*
 * Turns a document's languages and their overrides into nested JSON records under short keys. The
 * languages become an array, which keeps their order, while the overrides stay a map of maps whose
 * innermost values go through `encodeOverride`. Each nested object gets a writer of its own, so a
 * key such as "l" or "fs" can mean different things at different levels.
 */
import type { JsonRecord } from "../core/json.ts";
import { JsonWriter, mapRecord } from "../core/JsonWriter.ts";
import { encodeCrop } from "./encodeFills.ts";
import type {
  LocaleDefinition,
  LocaleState,
  ShapeLocaleOverride,
  TextAutoFitContribution,
} from "./records.ts";

export function encodeLocaleState(state: LocaleState): JsonRecord {
  return new JsonWriter()
    .set("alc", state.activeLocaleCode)
    .set("l", state.locales.map(encodeDefinition))
    .set(
      "o",
      mapRecord(state.overrides, (entries) => mapRecord(entries, encodeOverride)),
    )
    .finish(state);
}

function encodeDefinition(locale: LocaleDefinition): JsonRecord {
  return new JsonWriter().set("c", locale.code).set("l", locale.label).finish(locale);
}

/** The identity crop is written too: it shows the picture uncropped in this language. */
function encodeOverride(override: ShapeLocaleOverride): JsonRecord {
  // Values go to `opt` as they are, without filtering defaults: an override of false or 0 says
  // something else than no override, which leaves the shape's own value showing. The `&&` passes
  // an absent fit or crop on as undefined instead of encoding it.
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

function encodeAutoFit(autoFit: TextAutoFitContribution): JsonRecord {
  // The added height and the offset belong to every contribution, while the font size may be
  // absent.
  return new JsonWriter()
    .set("dh", autoFit.addedHeight)
    .set("dy", autoFit.offsetY)
    .opt("fs", autoFit.fontSize)
    .finish(autoFit);
}
