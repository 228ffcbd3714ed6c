/*
 * Words the counts of a review, as a bare list, as a full sentence, or as the note on screenshots
 * that have to go first. Both forms of the list share `countsOf`, so they can't differ in numbers
 * or plurals.
 */
import type { ASCScreenshotSelectionTotals } from "#domain/appStoreConnect/screenshotSync/ASCScreenshotSelectionTotals.ts";
import { t } from "#page/lib/interfaceLanguage.ts";

type Changes = Pick<ASCScreenshotSelectionTotals, "uploads" | "removals" | "moves">;

export function changeCounts(changes: Changes): string {
  return t("%@, %@, %@", ...countsOf(changes));
}

/**
 * One upload, no removals and three moves give "1 upload, 0 removals, and 3 moves." in English.
 */
export function changeSentence(changes: Changes): string {
  return t("%@, %@, and %@.", ...countsOf(changes));
}

/**
 * The order has to match the three placeholders of both callers. Only exactly 1 takes the
 * singular, so 0 reads as a plural.
 */
function countsOf({ uploads, removals, moves }: Changes): readonly string[] {
  return [
    uploads === 1 ? t("1 upload") : t("%lld uploads", uploads),
    removals === 1 ? t("1 removal") : t("%lld removals", removals),
    moves === 1 ? t("1 move") : t("%lld moves", moves),
  ];
}

/** What is said of sets that are full. */
export function removedFirst(count: number): string {
  return count === 1
    ? t("1 screenshot must be removed first to stay within Apple's 10-screenshot limit.")
    : t(
        "%lld screenshots must be removed first to stay within Apple's 10-screenshot limit.",
        count,
      );
}
