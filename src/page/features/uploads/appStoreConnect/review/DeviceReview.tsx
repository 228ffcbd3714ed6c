import { memo, type ReactElement, useRef, useState } from "react";
import type { ASCScreenshotReviewDeviceGroup } from "#domain/appStoreConnect/screenshotSync/ASCScreenshotReviewDeviceGroup.ts";
import { ASCScreenshotSetDiff } from "#domain/appStoreConnect/screenshotSync/ASCScreenshotSetDiff.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { useWasNear } from "#page/features/uploads/useWasNear.ts";
import { Icon } from "#page/ui/Icon.tsx";
import { SetReview } from "./SetReview.tsx";
import styles from "./DeviceReview.module.css";

interface DeviceReviewProps {
  readonly group: ASCScreenshotReviewDeviceGroup;
  readonly showsUnchanged: boolean;
  readonly selectedSets: ReadonlySet<string>;
  /** Of the last apply, by set. */
  readonly errors: ReadonlyMap<string, string | undefined>;
  readonly onSelect: (setId: string, selected: boolean) => void;
}

/** In pixels, as `SetReview` shows it while it is closed. */
const SET_HEIGHT = 31;

/** The sets of one row, a set for each language. */
export const DeviceReview = memo(function DeviceReview(props: DeviceReviewProps): ReactElement {
  const { group, showsUnchanged, selectedSets, errors, onSelect } = props;
  const [isOpen, setIsOpen] = useState(group.changedCount > 0);
  const element = useRef<HTMLDivElement>(null);
  const wasNear = useWasNear(element);
  const shown = showsUnchanged ? group.sets : group.sets.filter(ASCScreenshotSetDiff.isChanged);
  return (
    <div ref={element} className={styles.group}>
      <button
        type="button"
        aria-expanded={isOpen}
        className={styles.toggle}
        onClick={() => setIsOpen(!isOpen)}
      >
        <Icon name={isOpen ? "chevronDown" : "chevronRight"} size={12} />
        <span className={styles.title}>
          {group.rowLabel} → {t(group.displayTypeLabel)}
        </span>
      </button>
      {isOpen && !wasNear && <div style={{ height: shown.length * SET_HEIGHT }} />}
      {isOpen && wasNear && (
        <div className={styles.sets}>
          {shown.map((set) => (
            <SetReview
              key={set.id}
              set={set}
              isIncluded={selectedSets.has(set.id)}
              error={errors.get(set.id)}
              onInclude={onSelect}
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
