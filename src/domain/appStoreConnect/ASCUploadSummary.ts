/*
 * Words the result of a screenshot sync or of a save of listing texts as one sentence. Each
 * combination of singular and plural has a whole sentence of its own instead of being joined from
 * parts, and the counts are passed in the order of their placeholders. The branches lean on how
 * the counts limit each other, as the interfaces describe.
 */
import { type Wording, wording } from "../core/Wording.ts";

/** What a screenshot sync did. Each language and version got a screenshot. */
export interface ASCUploadSummary {
  readonly totalScreenshots: number;
  readonly localizationCount: number;
  readonly versionCount: number;
}

/**
 * What a save of listing texts did. Each language and version got a field, and some fields belong to
 * only one of the two.
 */
export interface ASCMetadataSaveSummary {
  readonly fieldCount: number;
  readonly localeCount: number;
  readonly versionCount: number;
}

export const ASCUploadSummary = {
  message({
    totalScreenshots: screenshots,
    localizationCount: locales,
    versionCount: versions,
  }: ASCUploadSummary): Wording {
    // Only here can there be a single screenshot: a second locale or version would have needed
    // another one.
    if (locales === 1 && versions === 1) {
      return screenshots === 1
        ? wording("1 screenshot synced across 1 locale and 1 version.")
        : wording("%lld screenshots synced across 1 locale and 1 version.", screenshots);
    }
    if (locales === 1) {
      return wording(
        "%lld screenshots synced across 1 locale and %lld versions.",
        screenshots,
        versions,
      );
    }
    // With 12 screenshots, 3 locales and 1 version the first form is taken, and the 1 is part of
    // the text, not an argument.
    return versions === 1
      ? wording("%lld screenshots synced across %lld locales and 1 version.", screenshots, locales)
      : wording(
          "%lld screenshots synced across %lld locales and %lld versions.",
          screenshots,
          locales,
          versions,
        );
  },
};

export const ASCMetadataSaveSummary = {
  message({
    fieldCount: fields,
    localeCount: locales,
    versionCount: versions,
  }: ASCMetadataSaveSummary): Wording {
    // Comes first, so that the counts of locales and versions don't matter when nothing was saved.
    if (fields === 0) return wording("No changes to save.");
    if (fields === 1) {
      // One field reaches at most one version, so this means 0 versions; the field must then
      // belong to a locale, which is why "1 locale" is fixed in the text.
      if (versions !== 1) {
        return wording("1 field saved across 1 locale and %lld versions.", versions);
      }
      // The field belongs to the one version here, and locales may be 0: "1 field saved across 0
      // locales and 1 version."
      return locales === 1
        ? wording("1 field saved across 1 locale and 1 version.")
        : wording("1 field saved across %lld locales and 1 version.", locales);
    }
    if (locales === 1 && versions === 1) {
      return wording("%lld fields saved across 1 locale and 1 version.", fields);
    }
    if (locales === 1) {
      return wording("%lld fields saved across 1 locale and %lld versions.", fields, versions);
    }
    return versions === 1
      ? wording("%lld fields saved across %lld locales and 1 version.", fields, locales)
      : wording(
          "%lld fields saved across %lld locales and %lld versions.",
          fields,
          locales,
          versions,
        );
  },
};
