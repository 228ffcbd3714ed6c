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
    .set("l", state.locales.map(encodeDefinition))
    .set("alc", state.activeLocaleCode)
    .set(
      "o",
      mapRecord(state.overrides, (entries) => mapRecord(entries, encodeOverride)),
    )
    .finish(state);
}

function encodeDefinition(locale: LocaleDefinition): JsonRecord {
  return new JsonWriter().set("c", locale.code).set("l", locale.label).finish(locale);
}

function encodeOverride(override: ShapeLocaleOverride): JsonRecord {
  return (
    new JsonWriter()
      .opt("ox", override.offsetX)
      .opt("oy", override.offsetY)
      .opt("ow", override.offsetWidth)
      .opt("oh", override.offsetHeight)
      .opt("txt", override.text)
      .opt("rt", override.richText)
      .opt("crt", override.clearsRichText)
      .opt("fn", override.fontName)
      .opt("fs", override.fontSize)
      .opt("fw", override.fontWeight)
      .opt("ta", override.textAlign)
      .opt("it", override.italic)
      .opt("uc", override.uppercase)
      .opt("ls", override.letterSpacing)
      .opt("lns", override.lineSpacing)
      .opt("lhm", override.lineHeightMultiple)
      .opt("oifn", override.overrideImageFileName)
      // The identity too: it shows the picture uncropped in this language.
      .opt("icr", override.imageCrop && encodeCrop(override.imageCrop))
      .opt("af", override.autoFit && encodeAutoFit(override.autoFit))
      .finish(override)
  );
}

function encodeAutoFit(autoFit: TextAutoFitContribution): JsonRecord {
  return new JsonWriter()
    .set("dy", autoFit.offsetY)
    .set("dh", autoFit.addedHeight)
    .opt("fs", autoFit.fontSize)
    .finish(autoFit);
}
