/*
 * Draws one row of a screenshot set, either as the store has it or as the project would leave it.
 * Both rows take the same kind of diff item, and `isCurrent` decides which side of it is read:
 * `shownFile` picks the picture and `place` the number under it. An empty list becomes a sentence
 * in place of a list that could take the focus.
 */
import type { ReactElement } from "react";
import type { ASCScreenshotDiffItem } from "#domain/appStoreConnect/screenshotSync/ASCScreenshotSetDiff.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { ScreenshotPreview } from "./ScreenshotPreview.tsx";
import styles from "./ScreenshotStrip.module.css";

/**
 * English keys, which go through `t` only when a caption is drawn. A status added to the diff item
 * fails to compile here until it has a word.
 */
const STATUS_WORDS: Readonly<Record<ASCScreenshotDiffItem["status"], string>> = {
  new: "New",
  removed: "Removed",
  moved: "Moved",
  unchanged: "Unchanged",
};

interface ScreenshotStripProps {
  readonly title: string;
  /**
   * Drawn in the order given, with nothing sorted here. Each id has to be unique within the list,
   * as it is the React key.
   */
  readonly items: readonly ASCScreenshotDiffItem[];
  /** Shows what the store has, not what the project proposes. */
  readonly isCurrent?: boolean;
}

export function ScreenshotStrip({ title, items, isCurrent }: ScreenshotStripProps): ReactElement {
  return (
    <div className={styles.strip}>
      <h4 className={styles.title}>{title}</h4>
      {items.length === 0 && <p className={styles.title}>{t("No screenshots")}</p>}
      {items.length > 0 && (
        // The arrow keys scroll it.
        <ul tabIndex={0} aria-label={title} className={styles.tiles}>
          {items.map((item) => (
            <li key={item.id} data-status={item.status} className={styles.tile}>
              <ScreenshotPreview file={shownFile(item, isCurrent)} />
              <p className={styles.caption}>
                {place(item, isCurrent) + 1} · {t(STATUS_WORDS[item.status])}
              </p>
            </li>
          ))}
        </ul>
      )}
    </div>
  );
}

/**
 * The item's picture on the side asked for, or undefined when it has none there: a new one has no
 * remote asset and a removed one no local file. The check of the status also narrows the type, so
 * it has to come before the asset is read.
 */
function shownFile(item: ASCScreenshotDiffItem, isCurrent = false) {
  if (isCurrent) return item.status === "new" ? undefined : item.remoteAsset.previewFile;
  return item.status === "removed" ? undefined : item.localAsset.file;
}

/**
 * Counts from zero, and the caption adds one. A moved item with original index 4 and proposed
 * index 1 reads 5 in the current strip and 2 in the proposed one. New and removed items have one
 * index only, whichever strip asks.
 */
function place(item: ASCScreenshotDiffItem, isCurrent = false): number {
  if (item.status === "new") return item.proposedIndex;
  if (item.status === "removed") return item.originalIndex;
  return isCurrent ? item.originalIndex : item.proposedIndex;
}
