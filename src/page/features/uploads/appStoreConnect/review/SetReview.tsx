/*
 * Shows one screenshot set as a line with a checkbox, its change counts and its last outcome, and
 * below it, once opened, the problems and the two strips to compare. It holds no state: whether it
 * is included or open comes from the parent, and each click goes back there with the set's id. The
 * set itself is read through the functions of `ASCScreenshotSetDiff`, so the counts and the strips
 * come from the same diff.
 */
import { memo, type ReactElement } from "react";
import { ASCScreenshotSetDiff } from "#domain/appStoreConnect/screenshotSync/ASCScreenshotSetDiff.ts";
import type { ASCScreenshotSetSyncResult } from "#domain/appStoreConnect/screenshotSync/ASCScreenshotSetSyncResult.ts";
import { Wording } from "#domain/core/Wording.ts";
import { message, t } from "#page/lib/interfaceLanguage.ts";
import { Checkbox } from "#page/ui/controls/Checkbox.tsx";
import { Icon } from "#page/ui/Icon.tsx";
import { changeCounts } from "./reviewTexts.ts";
import { ScreenshotStrip } from "./ScreenshotStrip.tsx";
import { outcomeOf, SetOutcomeMark } from "./SetOutcome.tsx";
import styles from "./SetReview.module.css";

interface SetReviewProps {
  /**
   * Compared by identity, as the component is memoized: a changed set has to arrive as a new
   * object, or the old one stays on screen.
   */
  readonly set: ASCScreenshotSetDiff;
  readonly isIncluded: boolean;
  /**
   * Takes the id, so one function can serve every row. It should keep its identity between
   * renders, as a new one makes the memoized row draw again.
   */
  readonly onInclude: (setId: string, isIncluded: boolean) => void;
  readonly isOpen: boolean;
  readonly onToggle: (setId: string) => void;
  /** What became of the set in the last upload, unless that went well as a whole. */
  readonly result: ASCScreenshotSetSyncResult | undefined;
}

/** One screenshot set of the store, as it is and as it would be. */
export const SetReview = memo(function SetReview(props: SetReviewProps): ReactElement {
  const { set, isIncluded, onInclude, isOpen, onToggle, result } = props;
  // Without a result the empty object leaves `error` undefined, so no problem is drawn.
  const { error } = result ?? {};
  // Counted even while the set is closed, because the summary line shows them.
  const counts = changeCounts({
    uploads: ASCScreenshotSetDiff.uploadCount(set),
    removals: ASCScreenshotSetDiff.removalCount(set),
    moves: ASCScreenshotSetDiff.moveCount(set),
  });
  // A set that can't be applied or has no changes keeps its line and can still be opened, but its
  // checkbox is disabled. The strips are built only while the set is open, so a closed one draws
  // no previews.
  return (
    <div className={styles.set}>
      <div className={styles.summary}>
        <Checkbox
          bare
          label={t("Include %@", `${set.localeLabel} · ${set.rowLabel}`)}
          checked={isIncluded}
          disabled={!set.canApply || !ASCScreenshotSetDiff.isChanged(set)}
          onChange={(checked) => onInclude(set.id, checked)}
        />
        <button
          type="button"
          aria-expanded={isOpen}
          className={styles.toggle}
          onClick={() => onToggle(set.id)}
        >
          <Icon name={isOpen ? "chevronDown" : "chevronRight"} size={12} />
          <span>
            {set.localeLabel} · {counts}
            {!set.canApply && <span className={styles.blocked}> · {t("Blocked")}</span>}
          </span>
        </button>
        {result && <SetOutcomeMark outcome={outcomeOf(result)} />}
      </div>
      {isOpen && (
        <div className={styles.details}>
          {[...set.issues, ...set.warnings].map((text) => (
            <p key={Wording.english(text)} className={styles.warning}>
              {message(text)}
            </p>
          ))}
          {error !== undefined && <p className={styles.problem}>{message(error)}</p>}
          <ScreenshotStrip
            title={t("Current App Store")}
            items={ASCScreenshotSetDiff.currentAssets(set)}
            isCurrent
          />
          <ScreenshotStrip
            title={t("Proposed Zentarro")}
            items={ASCScreenshotSetDiff.proposedAssets(set)}
          />
        </div>
      )}
    </div>
  );
});
