/*
 * Turns the expected state of a listing into messages about how its languages will differ in
 * screenshots of one type, each paired with the localizations it concerns. `listingDifferences`
 * splits the localizations without a set into those that will show the primary language's
 * screenshots and those that won't, then asks four builders for at most one message each. A
 * builder returns undefined when it has nothing to report, and those gaps are dropped, so an empty
 * result means that no difference was found. The order of the builders is the order of the
 * messages.
 */
import { Wording, type WordingValue, wording } from "#domain/core/Wording.ts";
import { LocaleDisplayName } from "#domain/localization/codes/LocaleDisplayName.ts";
import type { ASCAppStoreVersionLocalization } from "../records/ASCAppStoreVersionLocalization.ts";
import type { ExpectedListing } from "./expectedListing.ts";

/** One way in which the languages of a listing will differ, and the localizations that do. */
interface ListingDifference {
  readonly message: Wording;
  readonly flagged: readonly Located[];
}

interface Located {
  readonly localization: ASCAppStoreVersionLocalization;
}

export function listingDifferences(
  listing: ExpectedListing,
  typeLabel: string,
  /** How many screenshots the row in question has. */
  screenshotCount: number,
  primaryLocale: string | undefined,
): readonly ListingDifference[] {
  // A language that has another size of the device shows that one, not the primary language's.
  const fallingBack = listing.primary
    ? []
    : listing.missing.filter(({ hasOtherSize }) => !hasOtherSize);
  // When the primary language itself lacks a set, `fallingBack` is empty and every missing entry
  // lands here. The comparison is by object identity, which works because `fallingBack` was
  // filtered from this same array.
  const missingSizes = listing.missing.filter((entry) => !fallingBack.includes(entry));
  return [
    otherCounts(listing, typeLabel, screenshotCount),
    missingPrimary(listing, typeLabel),
    fallbacks(fallingBack, typeLabel, primaryLocale),
    missing(missingSizes, typeLabel),
  ].filter((difference) => difference !== undefined);
}

function otherCounts(
  { known, counted }: ExpectedListing,
  typeLabel: string,
  preferred: number,
): ListingDifference | undefined {
  const counts = counted.map(({ count }) => count);
  // Counts of 5, 5 and 3 give a reference of 5 whatever `preferred` is, so only the entry with 3
  // becomes an outlier.
  const reference = referenceCount(counts, preferred);
  const outliers = counted.filter(({ count }) => count !== reference);
  const [outlier] = outliers;
  // Equal counts leave a reference but no outlier; an empty `counted` leaves neither.
  if (!outlier || reference === undefined) return undefined;
  const screenshots = (count: number): Wording =>
    count === 1
      ? wording("1 %@ screenshot", typeLabel)
      : wording("%lld %@ screenshots", count, typeLabel);
  // "Every other locale" is only true if each known localization was counted. With one uncounted,
  // even a single outlier gets the looser wording below.
  if (outliers.length === 1 && counted.length === known.length) {
    const message = wording(
      "%@ has %@ where every other locale has %@.",
      localeOf(outlier),
      screenshots(outlier.count),
      reference,
    );
    return { message, flagged: outliers };
  }
  const stated = outliers.map((entry) => wording("%@ has %lld", localeOf(entry), entry.count));
  const message = wording(
    "Most locales have %@, but %@.",
    screenshots(reference),
    Wording.list(stated),
  );
  return { message, flagged: outliers };
}

function missingPrimary(
  { primary }: ExpectedListing,
  typeLabel: string,
): ListingDifference | undefined {
  if (!primary) return undefined;
  const message = wording(
    "%@, the primary language, has no %@ set, so locales without one have nothing to fall back to.",
    localeOf(primary),
    typeLabel,
  );
  return { message, flagged: [primary] };
}

function fallbacks(
  flagged: readonly Located[],
  typeLabel: string,
  primaryLocale: string | undefined,
): ListingDifference | undefined {
  if (flagged.length === 0) return undefined;
  const isOne = flagged.length === 1;
  const locales = localesOf(flagged);
  // Without a primary locale to name, the sentence speaks of the primary language in general.
  const message = primaryLocale
    ? wording(
        isOne
          ? "%@ has no %@ set, so it falls back to %@."
          : "%@ have no %@ set, so they fall back to %@.",
        locales,
        typeLabel,
        Wording.language(primaryLocale, LocaleDisplayName.of(primaryLocale)),
      )
    : wording(
        isOne
          ? "%@ has no %@ set, so it falls back to the primary language."
          : "%@ have no %@ set, so they fall back to the primary language.",
        locales,
        typeLabel,
      );
  return { message, flagged };
}

function missing(flagged: readonly Located[], typeLabel: string): ListingDifference | undefined {
  if (flagged.length === 0) return undefined;
  const message = wording(
    flagged.length === 1 ? "%@ has no %@ set." : "%@ have no %@ set.",
    localesOf(flagged),
    typeLabel,
  );
  return { message, flagged };
}

function localesOf(entries: readonly Located[]): WordingValue {
  return Wording.list(entries.map(localeOf));
}

function localeOf({ localization }: Located): string {
  return localization.attributes.locale;
}

/** The count that most localizations have; of equally common ones the preferred, else the largest. */
export function referenceCount(counts: readonly number[], preferred: number): number | undefined {
  const frequencies = new Map<number, number>();
  for (const count of counts) frequencies.set(count, (frequencies.get(count) ?? 0) + 1);
  // With no counts this is -Infinity, but `tied` is then empty too and the result is undefined.
  const highest = Math.max(...frequencies.values());
  const tied = [...frequencies.keys()].filter((count) => frequencies.get(count) === highest);
  if (tied.length === 0) return undefined;
  // For 3, 3, 5, 5, 4 the tie is between 3 and 5: a preferred 3 wins, while a preferred 4 isn't in
  // the tie, so 5 is returned.
  return tied.includes(preferred) ? preferred : Math.max(...tied);
}
