/*
 * Shows an upload's progress as a bar, the place it is working on and a label. Until a first
 * report arrives, the bar is at 0 and the label says "Preparing…".
 */
import { type ReactElement, useState } from "react";
import type { UploadProgress } from "#domain/store/UploadProgress.ts";
import { message, t } from "#page/lib/interfaceLanguage.ts";
import { ProgressBar } from "#page/ui/ProgressBar.tsx";
import styles from "./UploadProgressPanel.module.css";

interface UploadProgressPanelProps {
  /** None before the first report. */
  readonly progress: UploadProgress | undefined;
}

export function UploadProgressPanel({ progress }: UploadProgressPanelProps): ReactElement {
  // Holds the last percentage, for reports that come without a total.
  const [reached, setReached] = useState(0);
  // The zero defaults also keep the division below from running without a total.
  const { currentLabel: label, context, completedSteps = 0, totalSteps = 0 } = progress ?? {};
  // What can't be counted goes on from there.
  const percent = totalSteps > 0 ? Math.round((completedSteps / totalSteps) * 100) : reached;
  // Setting state while rendering makes React render again at once; the values are then equal, so
  // it stops. After 3 of 8 steps reached is 38, and a report without a total stays at 38.
  if (percent !== reached) setReached(percent);
  return (
    <div className={styles.panel}>
      <ProgressBar label={t("Upload progress")} percent={percent} />
      {context && (
        <p className={styles.place}>
          <bdi>{context.rowLabel}</bdi> · <bdi>{context.localeLabel}</bdi>
        </p>
      )}
      <p className={styles.label}>{label ? message(label) : t("Preparing…")}</p>
    </div>
  );
}
