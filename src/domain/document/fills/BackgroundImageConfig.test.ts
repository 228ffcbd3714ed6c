/*
 * Checks which picture each language draws and what setting, removing, rebasing and editing do to
 * the others. The tests share two configs, which works because the functions return new configs
 * and leave their arguments alone.
 */
import { expect, test } from "vitest";
import { BackgroundImageConfig } from "./BackgroundImageConfig.ts";

const { make, withSource } = BackgroundImageConfig;
const base = withSource(make(), { fileName: "A" });
/**
 * The base already has picture A, so this only adds an entry for "de" and the base stays A.
 */
const german = withSource(base, { fileName: "B" }, "de");

test("a language's picture becomes the base one too while there is none", () => {
  const config = withSource(make(), { svgContent: "<svg/>" }, "de");
  expect(config.svgContent).toBe("<svg/>");
  expect(BackgroundImageConfig.hasLocaleImage(config, "de")).toBe(true);
  // The entry names the same picture as the base, so it exists without counting as a different
  // one.
  expect(BackgroundImageConfig.drawsOwnImage(config, "de")).toBe(false);
  // The first removal takes only the entry, and the base picture shows through; the second finds
  // no entry and clears the base.
  const cleared = BackgroundImageConfig.withoutImage(config, "de");
  expect(cleared).toEqual({ ...config, localeImages: {} });
  expect(BackgroundImageConfig.withoutImage(cleared, "de").svgContent).toBeUndefined();
});

test("each language draws its own picture, else the base one", () => {
  expect(BackgroundImageConfig.source(german, "de").fileName).toBe("B");
  // "constructor" is a property that ordinary objects inherit, so a careless lookup would find a
  // function instead of falling back to A.
  expect(BackgroundImageConfig.source(german, "constructor").fileName).toBe("A");
  expect(BackgroundImageConfig.source(german).fileName).toBe("A");
  expect(BackgroundImageConfig.withoutLocaleImage(german, "fr")).toBe(german);
});

test("every language keeps its picture when another one becomes the base", () => {
  // English as the old base and French by fallback both showed A. The new base is B, so each needs
  // an entry to go on showing A.
  const rebased = BackgroundImageConfig.rebasedLocaleImages(german, "de", ["en", "de", "fr"]);
  expect(rebased.fileName).toBe("B");
  expect(rebased.localeImages).toEqual({ en: { fileName: "A" }, fr: { fileName: "A" } });
  // French shows the base's picture too, and must not write over it.
  const french = BackgroundImageConfig.rebasedLocaleImages(german, "fr", ["en", "de", "fr"]);
  // The picture stays A, yet English gets an entry, because the old base keeps its picture as its
  // own.
  expect(french.localeImages).toEqual({ en: { fileName: "A" }, de: { fileName: "B" } });
  expect(BackgroundImageConfig.rebasedLocaleImages(make(), "de", ["en", "de"])).toEqual(make());
  const germanOnly = BackgroundImageConfig.withoutImage(german);
  // English showed nothing, so it gets an empty entry; without one it would fall back to B.
  expect(BackgroundImageConfig.rebasedLocaleImages(germanOnly, "de", ["en", "de"])).toEqual({
    ...german,
    fileName: "B",
    localeImages: { en: {} },
  });
});

test("edited settings keep the pictures", () => {
  const edited = { ...make(), fillMode: "tile" as const, tileScaleX: 2 };
  const config = BackgroundImageConfig.withSettings(german, edited);
  expect(config).toEqual({ ...german, fillMode: "tile", tileScaleX: 2 });
});
