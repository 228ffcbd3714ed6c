import type { ReactElement } from "react";
import type { StoreRemoteScreenshotStatus } from "#domain/store/StoreRemoteScreenshotStatus.ts";
import { message } from "#page/lib/interfaceLanguage.ts";
import { classes } from "#page/ui/classes.ts";
import { Tip } from "#page/ui/Tip.tsx";
import styles from "./RemoteScreenshotBadge.module.css";

/** English texts. */
export interface RemoteScreenshotTooltips {
  readonly present: string;
  readonly presentLabel: (count: number) => string;
  readonly missingForThisType: string;
  readonly empty: string;
}

interface RemoteScreenshotBadgeProps {
  /** None while it isn't known. */
  readonly status: StoreRemoteScreenshotStatus | undefined;
  readonly tooltips: RemoteScreenshotTooltips;
}

/** What the store already holds where a row will go. */
export function RemoteScreenshotBadge({
  status,
  tooltips,
}: RemoteScreenshotBadgeProps): ReactElement | null {
  if (!status) return null;
  const label = {
    present: () => tooltips.presentLabel(status.kind === "present" ? status.count : 0),
    missingForThisType: () => "None in this size",
    empty: () => "No screenshots",
  }[status.kind]();
  return (
    <Tip label={message(tooltips[status.kind])}>
      <span className={classes(styles.badge, status.kind === "present" && styles.present)}>
        {message(label)}
      </span>
    </Tip>
  );
}
