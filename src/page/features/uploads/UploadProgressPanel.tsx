import { type ReactElement, useState } from "react";
import type { UploadProgress } from "#domain/store/UploadProgress.ts";
import { message, t } from "#page/lib/interfaceLanguage.ts";
import styles from "./UploadProgressPanel.module.css";

interface UploadProgressPanelProps {
  /** None before the first report. */
  readonly progress: UploadProgress | undefined;
}

export function UploadProgressPanel({ progress }: UploadProgressPanelProps): ReactElement {
  const [reached, setReached] = useState(0);
  const { currentLabel: label, context, completedSteps = 0, totalSteps = 0 } = progress ?? {};
  // What can't be counted goes on from there.
  const percent = totalSteps > 0 ? Math.round((completedSteps / totalSteps) * 100) : reached;
  if (percent !== reached) setReached(percent);
  return (
    <div className={styles.panel}>
      <div
        role="progressbar"
        aria-label={t("Upload progress")}
        aria-valuenow={percent}
        aria-valuemin={0}
        aria-valuemax={100}
        className={styles.track}
      >
        <div className={styles.bar} style={{ width: `${percent}%` }} />
      </div>
      {context && (
        <p className={styles.place}>
          <bdi>{context.rowLabel}</bdi> · <bdi>{context.localeLabel}</bdi>
        </p>
      )}
      <p className={styles.label}>{label ? message(label) : t("Preparing…")}</p>
      {/* The label changes too often to be read out; every tenth is told instead. */}
      <p role="status" className={styles.spoken}>{`${Math.floor(percent / 10) * 10}%`}</p>
    </div>
  );
}
