import type { ASCScreenshotSelectionTotals } from "#domain/appStoreConnect/screenshotSync/ASCScreenshotSelectionTotals.ts";
import { t } from "#page/lib/interfaceLanguage.ts";

export function changeCounts({
  uploads,
  removals,
  moves,
}: Pick<ASCScreenshotSelectionTotals, "uploads" | "removals" | "moves">): string {
  return t("%lld uploads, %lld removals, %lld moves", uploads, removals, moves);
}

/** For sets that are full. */
export function removedFirst(count: number): string {
  return count === 1
    ? t("1 screenshot must be removed first to stay within Apple's 10-screenshot limit.")
    : t(
        "%lld screenshots must be removed first to stay within Apple's 10-screenshot limit.",
        count,
      );
}
