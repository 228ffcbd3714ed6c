import type { ReactElement } from "react";
import styles from "./ProgressBar.module.css";
import { Told } from "./Told.tsx";

interface ProgressBarProps {
  readonly label: string;
  /** A whole number. */
  readonly percent: number;
}

/** How far long work has come. Every tenth is read out. */
export function ProgressBar({ label, percent }: ProgressBarProps): ReactElement {
  return (
    <>
      <div
        role="progressbar"
        aria-label={label}
        aria-valuenow={percent}
        aria-valuemin={0}
        aria-valuemax={100}
        className={styles.track}
      >
        <div className={styles.bar} style={{ width: `${percent}%` }} />
      </div>
      <Told unseen>{`${Math.floor(percent / 10) * 10}%`}</Told>
    </>
  );
}
