import { LocaleCodeMatcher } from "./LocaleCodeMatcher.ts";

export const ASCLocaleMatcher = { assign };

/**
 * The App Store localizations that each project language owns, every one assigned once; those that
 * belong to no project language are left out.
 */
function assign<L extends { readonly attributes: { readonly locale: string } }>(
  projectCodes: readonly string[],
  localizations: readonly L[],
): ReadonlyMap<string, readonly L[]> {
  const owned = new Map<string, L[]>();
  for (const localization of localizations) {
    const code = LocaleCodeMatcher.match(localization.attributes.locale, projectCodes);
    if (code === undefined) continue;
    owned.set(code, [...(owned.get(code) ?? []), localization]);
  }
  return owned;
}
