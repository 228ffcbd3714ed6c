import { ASCDisplayType } from "../ASCDisplayType.ts";
import { ASCScreenshotSelectionTotals } from "./ASCScreenshotSelectionTotals.ts";
import { ASCScreenshotSetDiff } from "./ASCScreenshotSetDiff.ts";

/** The sets that one row makes for one version, one for each language. */
export interface ASCScreenshotReviewDeviceGroup {
  readonly id: string;
  readonly sets: readonly ASCScreenshotSetDiff[];
  readonly changedCount: number;
  readonly blockedCount: number;
  readonly uploadCount: number;
  readonly removalCount: number;
  readonly moveCount: number;
  readonly rowLabel: string;
  readonly displayTypeLabel: string;
  /** App Store Connect's own name for the display type. */
  readonly displayTypeRawValue: string;
}

export const ASCScreenshotReviewDeviceGroup = { make };

/** Without sets every text is empty. */
function make(id: string, sets: readonly ASCScreenshotSetDiff[]): ASCScreenshotReviewDeviceGroup {
  const { uploads, removals, moves } = ASCScreenshotSelectionTotals.make(sets);
  const [first] = sets;
  return {
    id,
    sets,
    changedCount: sets.filter(ASCScreenshotSetDiff.isChanged).length,
    blockedCount: sets.filter((set) => !set.canApply).length,
    uploadCount: uploads,
    removalCount: removals,
    moveCount: moves,
    rowLabel: first?.rowLabel ?? "",
    displayTypeLabel: first ? ASCDisplayType.label(first.displayType) : "",
    displayTypeRawValue: first ? ASCDisplayType.appStoreConnectValue(first.displayType) : "",
  };
}
