/*
 * Draws a small badge with a tooltip from a remote screenshot status. The status kind picks the
 * tooltip directly and the badge text through labelOf, so both follow the same value. An unknown
 * status draws nothing.
 */
import type { ReactElement } from "react";
import { type Wording, wording } from "#domain/core/Wording.ts";
import type { StoreRemoteScreenshotStatus } from "#domain/store/StoreRemoteScreenshotStatus.ts";
import { message } from "#page/lib/interfaceLanguage.ts";
import { classes } from "#page/ui/classes.ts";
import { Tip } from "#page/ui/Tip.tsx";
import styles from "./RemoteScreenshotBadge.module.css";

/**
 * Three of the fields are looked up by status.kind, so their names must stay equal to the kinds.
 * The badge text for a present status comes from presentLabel instead.
 */
export interface RemoteScreenshotTooltips {
  readonly present: Wording;
  readonly presentLabel: (count: number) => Wording;
  readonly missingForThisType: Wording;
  readonly empty: Wording;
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
  return (
    <Tip label={message(tooltips[status.kind])}>
      <span className={classes(styles.badge, status.kind === "present" && styles.present)}>
        {message(labelOf(status, tooltips))}
      </span>
    </Tip>
  );
}

function labelOf(
  status: StoreRemoteScreenshotStatus,
  { presentLabel }: RemoteScreenshotTooltips,
): Wording {
  // A count of 3 gives presentLabel(3); the other kinds have fixed texts.
  if (status.kind === "present") return presentLabel(status.count);
  return status.kind === "empty" ? wording("No screenshots") : wording("None in this size");
}
