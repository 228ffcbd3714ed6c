/**
 * The store's language that stands for the project's base: "de" itself, else "de-DE", else the first
 * that begins with "de-".
 */
export function findBaseLocale(locales: readonly string[], baseLocale: string): string | undefined {
  const base = baseLocale.toLowerCase();
  const find = (matches: (locale: string) => boolean) =>
    locales.find((locale) => matches(locale.toLowerCase()));
  return (
    find((locale) => locale === base) ??
    find((locale) => locale === `${base}-${base}`) ??
    find((locale) => locale.startsWith(`${base}-`))
  );
}
