import type { ReactElement } from "react";
import type { UploadProgress } from "#domain/store/UploadProgress.ts";
import { message, t } from "#page/lib/interfaceLanguage.ts";
import styles from "./UploadProgressPanel.module.css";

interface UploadProgressPanelProps {
  /** None before the first report. */
  readonly progress: UploadProgress | undefined;
}

export function UploadProgressPanel({ progress }: UploadProgressPanelProps): ReactElement {
  const share = progress ? progress.completedSteps / Math.max(progress.totalSteps, 1) : 0;
  const percent = Math.round(share * 100);
  const { currentLabel: label, context } = progress ?? {};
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
