/** A document on its way through ten languages, none of which may change its look. */
import { expect, it } from "vitest";
import { makeDocument, makeLocaleState, makeRow, makeShape } from "#test/documents.ts";
import { looks } from "#test/looks.ts";
import { BackgroundImageConfig } from "../document/fills/BackgroundImageConfig.ts";
import type { ShapeLocaleOverride } from "../document/LocaleState.ts";
import type { ProjectData } from "../document/ProjectData.ts";
import { ImageCrop } from "../document/shapes/ImageCrop.ts";
import { RichText } from "../text/RichText.ts";
import { LocaleEditing } from "./LocaleEditing.ts";
import { CatalogMemory } from "./translations/CatalogMemory.ts";
import { mergeCatalog } from "./translations/mergeCatalog.ts";
import { TranslationBatch } from "./translations/TranslationBatch.ts";
import { TranslationCatalog } from "./translations/TranslationCatalog.ts";

const CODES = ["en", "de", "fr", "es", "it", "ja", "ko", "ar", "pt-BR", "zh-Hans"];

/**
 * A headline, two copies of one string, a picture and a device. All values come from short lists, so
 * that languages often agree with each other and with what an unset field draws.
 */
function makeTenLanguages(seed: number): ProjectData {
  let state = seed * 7919 + 1;
  const pick = <T>(...values: readonly T[]): T => {
    state = (state * 48271) % 2147483647;
    return values[state % values.length]!;
  };

  const spacing = pick("lineSpacing" as const, "lineHeightMultiple" as const);
  const style = () => ({
    fontName: pick(undefined, "Inter"),
    fontSize: pick(undefined, 40, 72),
    fontWeight: pick(undefined, 400, 700),
    textAlign: pick(undefined, "left" as const),
    italic: pick(undefined, true, false),
    uppercase: pick(undefined, true),
    letterSpacing: pick(undefined, 3),
    [spacing]: pick(undefined, 1, 2),
  });
  const words = () => {
    const text = pick("One", "Two", undefined);
    // Runs of other words than the text are stale, and only lend it their style.
    const runs = [{ text: pick(text ?? "One", "Two"), fontName: "Inter-Bold", fontSize: 40 }];
    return { text, richText: pick(undefined, RichText.encode(runs)) };
  };
  const frame = () => ({ offsetX: pick(undefined, 10), offsetHeight: pick(undefined, -20, 30) });
  const crop = () => pick(undefined, ImageCrop.identity, { scale: 2, offsetX: 0.1, offsetY: 0 });

  const shared = { type: "text", translationKey: "shared", ...words() } as const;
  const shapes = [
    makeShape({ id: "headline", type: "text", ...words(), ...style() }),
    makeShape({ id: "first", ...shared, ...style() }),
    makeShape({ id: "second", ...shared, ...style() }),
    makeShape({ id: "photo", type: "image", imageFileName: "a.png", imageCrop: crop() }),
    makeShape({ id: "phone", type: "device", screenshotFileName: "a.png" }),
  ];
  const overrides = (): Record<string, ShapeLocaleOverride> => ({
    headline: { ...words(), clearsRichText: pick(undefined, true), ...style(), ...frame() },
    shared: words(),
    first: { ...style(), ...frame() },
    photo: { ...frame(), overrideImageFileName: pick(undefined, "b.png"), imageCrop: crop() },
    phone: { overrideImageFileName: pick(undefined, "a.png", "b.png") },
  });
  const localeState = makeLocaleState(
    CODES,
    Object.fromEntries(CODES.slice(1).map((code) => [code, overrides()])),
  );

  let backgroundImageConfig = BackgroundImageConfig.withSource(BackgroundImageConfig.make(), {
    fileName: "a.png",
  });
  for (const code of CODES.slice(1)) {
    const source = { fileName: pick("a.png", "b.png") };
    if (pick(true, false)) {
      backgroundImageConfig = BackgroundImageConfig.withSource(backgroundImageConfig, source, code);
    }
  }
  return makeDocument([makeRow({ shapes, backgroundImageConfig })], localeState);
}

it("keeps every look when any language becomes the base", () => {
  for (let seed = 0; seed < 100; seed++) {
    const before = makeTenLanguages(seed);
    const promoted = LocaleEditing.setBase(before, CODES[1 + (seed % 9)]!);
    expect(looks(promoted), `seed ${seed}`).toEqual(looks(before));
    const back = LocaleEditing.setBase(promoted, "en");
    expect(looks(back), `seed ${seed}, and back`).toEqual(looks(before));
  }
});

it("is translated, written to its String Catalog and merged back", async () => {
  let data = LocaleEditing.setBase(makeTenLanguages(3), "ja");
  const translate = async (text: string) => `${text} traduit`;
  const write = (shapeId: string, text: string) => {
    data = LocaleEditing.setTranslation(data, shapeId, "fr", text);
  };
  const options = { onlyUntranslated: false };
  expect(await TranslationBatch.translateShapes(data, "fr", translate, write, options)).toBe(true);
  expect(LocaleEditing.progress(data, "fr")).toEqual({ translated: 3, total: 3 });

  const { rows, localeState } = data;
  const catalog = TranslationCatalog.json(TranslationCatalog.build(rows, localeState!));
  expect(catalog).toContain("One traduit");
  const merge = (document: ProjectData): ProjectData => {
    const file = { text: catalog, version: "1" };
    return mergeCatalog(document, file, CatalogMemory.NONE).edit(document);
  };
  expect(merge(data)).toBe(data);

  const untranslated = LocaleEditing.resetTranslation(data, "headline", "fr");
  expect(looks(untranslated)).not.toEqual(looks(data));
  expect(looks(merge(untranslated))).toEqual(looks(data));
});
