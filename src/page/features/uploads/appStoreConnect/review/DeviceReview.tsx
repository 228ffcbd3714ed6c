/*
 * Draws the sets of one device group below a heading that opens and closes them. The heading is
 * always drawn, the sets only while the group is open and `useAwayHeight` gives no height. A
 * height that it does give holds the place of the sets left out, so the page doesn't jump. What is
 * open is kept here and not in the sets, and so outlasts their being taken off the page.
 */
import { memo, type ReactElement, useCallback, useRef, useState } from "react";
import type { ASCScreenshotReviewDeviceGroup } from "#domain/appStoreConnect/screenshotSync/ASCScreenshotReviewDeviceGroup.ts";
import { ASCScreenshotSetDiff } from "#domain/appStoreConnect/screenshotSync/ASCScreenshotSetDiff.ts";
import type { ASCScreenshotSetSyncResult } from "#domain/appStoreConnect/screenshotSync/ASCScreenshotSetSyncResult.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { classes } from "#page/ui/classes.ts";
import { Icon } from "#page/ui/Icon.tsx";
import { SetReview } from "./SetReview.tsx";
import { useAwayHeight } from "./useAwayHeight.ts";
import styles from "./DeviceReview.module.css";

interface DeviceReviewProps {
  readonly group: ASCScreenshotReviewDeviceGroup;
  readonly showsUnchanged: boolean;
  readonly selectedSets: ReadonlySet<string>;
  /** What became of each set in the last upload. */
  readonly results: ReadonlyMap<string, ASCScreenshotSetSyncResult>;
  readonly onSelect: (setId: string, selected: boolean) => void;
}

/** The heights in pixels of the group's own line and of a set that is closed. */
const HEAD_HEIGHT = 46;
const SET_HEIGHT = 31;

/** The sets of one row, a set for each language. A project may have hundreds: only those near are drawn. */
export const DeviceReview = memo(function DeviceReview(props: DeviceReviewProps): ReactElement {
  const { group, showsUnchanged, selectedSets, results, onSelect } = props;
  // Read on the first render only: a group with changes starts open, and later the user alone
  // decides.
  const [isOpen, setIsOpen] = useState(group.changedCount > 0);
  const [openSets, setOpenSets] = useState<ReadonlySet<string>>(new Set());
  // One function for all sets, which call it with their id. It works on the ids at the time of the
  // update, so it needs no dependencies and stays the same.
  const toggleSet = useCallback((id: string) => {
    setOpenSets((ids) => {
      const next = new Set(ids);
      // `delete` tells whether the id was there. If so the set is now closed, if not it is added
      // and opens.
      if (!next.delete(id)) next.add(id);
      return next;
    });
  }, []);
  const element = useRef<HTMLDivElement>(null);
  // The height passed in takes the changed sets as closed: three of them make 46 + 3 * 31 = 139
  // pixels. When the result is `undefined`, the style sets no height and the content decides.
  const height = useAwayHeight(element, HEAD_HEIGHT + group.changedCount * SET_HEIGHT);
  // Blocked sets that differ stay in the list, as the filter asks only for a change. If nothing is
  // left, the group says that all its locales match.
  const shown = showsUnchanged ? group.sets : group.sets.filter(ASCScreenshotSetDiff.isChanged);
  return (
    <div ref={element} className={styles.group} style={{ height }}>
      <button
        type="button"
        aria-expanded={isOpen}
        className={styles.toggle}
        onClick={() => setIsOpen(!isOpen)}
      >
        <Icon name={isOpen ? "chevronDown" : "chevronRight"} size={12} />
        <span className={styles.title}>
          <bdi>{group.rowLabel}</bdi>{" "}
          <span className={classes(styles.arrow, "logical-back")}>→</span>{" "}
          <bdi>{t(group.displayTypeLabel)}</bdi>
        </span>
      </button>
      {isOpen && height === undefined && (
        <div className={styles.sets}>
          {shown.map((set) => (
            <SetReview
              key={set.id}
              set={set}
              isIncluded={selectedSets.has(set.id)}
              onInclude={onSelect}
              isOpen={openSets.has(set.id)}
              onToggle={toggleSet}
              result={results.get(set.id)}
            />
          ))}
          {shown.length === 0 && (
            <p className={styles.matches}>
              {t("All %lld locales already match the App Store.", group.sets.length)}
            </p>
          )}
        </div>
      )}
    </div>
  );
});
