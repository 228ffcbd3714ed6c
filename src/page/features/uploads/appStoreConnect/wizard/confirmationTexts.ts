/** What the user is told before anything is written, as paragraphs. */
import type { ASCScreenshotSelectionTotals } from "#domain/appStoreConnect/screenshotSync/ASCScreenshotSelectionTotals.ts";
import type { ASCPlannedUpload } from "#domain/appStoreConnect/uploadPlan/ASCPlannedUpload.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { experimentNote } from "../pickers/experimentForm.ts";
import { changeSentence, removedFirst } from "../review/reviewTexts.ts";

/**
 * Builds the text for changes that have been compared with the store: the set count, the changes,
 * then the unchanged screenshots, where zero takes the plural form. The last two parts are spread
 * from arrays that may be empty, so with no capacity-first deletions and no creative placements
 * exactly three paragraphs remain.
 */
export function reviewedParagraphs(
  totals: ASCScreenshotSelectionTotals,
  planned: ASCPlannedUpload,
): readonly string[] {
  const { setCount, preserved, capacityFirstDeletions } = totals;
  return [
    setCount === 1
      ? t("1 screenshot set included.")
      : t("%lld screenshot sets included.", setCount),
    changeSentence(totals),
    preserved === 1
      ? t("1 unchanged screenshot will keep its App Store asset ID.")
      : t("%lld unchanged screenshots will keep their App Store asset IDs.", preserved),
    ...(capacityFirstDeletions > 0 ? [removedFirst(capacityFirstDeletions)] : []),
    ...creativeParagraphs(planned),
  ];
}

interface UploadOptions {
  readonly replacesAll: boolean;
  /** Present in an upload to an experiment. */
  readonly experimentTitle: string | undefined;
}

/**
 * Works from the planned amounts alone. With zero screenshots both the amounts and the closing
 * paragraph on replacing or comparing drop out, so an upload of creative assets outside an
 * experiment yields a single paragraph.
 */
export function uploadParagraphs(
  planned: ASCPlannedUpload,
  { replacesAll, experimentTitle }: UploadOptions,
): readonly string[] {
  const { screenshots } = planned;
  return [
    ...(screenshots > 0 ? [amounts(planned)] : []),
    ...creativeParagraphs(planned),
    ...(experimentTitle === undefined ? [] : [`${experimentTitle}\n${experimentNote()}`]),
    ...(screenshots > 0 ? [replacesAll ? replacement(screenshots) : comparison()] : []),
  ];
}

/**
 * Each noun is made singular or plural on its own before it enters the sentence: 6, 2, 1 and 1
 * give "6 screenshots across 2 sets, 1 locale, and 1 version."
 */
function amounts({ screenshots, sets, locales, versions }: ASCPlannedUpload): string {
  return t(
    "%@ across %@, %@, and %@.",
    screenshots === 1 ? t("1 screenshot") : t("%lld screenshots", screenshots),
    sets === 1 ? t("1 set") : t("%lld sets", sets),
    locales === 1 ? t("1 locale") : t("%lld locales", locales),
    versions === 1 ? t("1 version") : t("%lld versions", versions),
  );
}

function creativeParagraphs({ creativePlacements }: ASCPlannedUpload): readonly string[] {
  // An empty array, not an empty string, so that spreading it adds no blank paragraph.
  if (creativePlacements === 0) return [];
  return [t("Header and search results assets upload too, replacing what each locale shows now.")];
}

function comparison(): string {
  return t(
    "Upload compares each screenshot with the store and changes only what differs, keeping the App Store asset IDs of exact matches.",
  );
}

function replacement(screenshots: number): string {
  // The singular needs a whole sentence of its own, as more than the number differs. Zero doesn't
  // get here: uploadParagraphs asks only when there are screenshots.
  return screenshots === 1
    ? t(
        "Replace All Screenshots skips the comparison: everything currently in these sets is deleted and 1 screenshot is uploaded again with a new asset ID. Quicker to prepare, slower to upload.",
      )
    : t(
        "Replace All Screenshots skips the comparison: everything currently in these sets is deleted and all %lld screenshots are uploaded again with new asset IDs. Quicker to prepare, slower to upload.",
        screenshots,
      );
}
