/*
 * Reduces the sync result of a screenshot set to one of four outcomes and draws an outcome as a
 * coloured mark with icon and word. `outcomeOf` does the first and `SetOutcomeMark` the second, so
 * a mark can also stand for several sets, with their number or names in brackets.
 */
import type { ReactElement } from "react";
import type { ASCScreenshotSetSyncResult } from "#domain/appStoreConnect/screenshotSync/ASCScreenshotSetSyncResult.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { Icon, type IconName } from "#page/ui/Icon.tsx";
import styles from "./SetOutcome.module.css";

/** What became of a set in the last upload. */
export type SetOutcome = "failed" | "stopped" | "done" | "notTried";

export const SET_OUTCOMES: readonly SetOutcome[] = ["failed", "stopped", "done", "notTried"];

const ICONS: Readonly<Record<SetOutcome, IconName>> = {
  failed: "warning",
  stopped: "warning",
  done: "check",
  notTried: "minus",
};

/**
 * A cancelled upload arrives as a failure of kind "cancelled" and is told apart only here: it
 * gives "stopped", while a failure of another kind, or with none given, gives "failed". Every
 * state besides "failed" and "not_attempted" counts as done.
 */
export function outcomeOf({ state, failure }: ASCScreenshotSetSyncResult): SetOutcome {
  if (state === "not_attempted") return "notTried";
  if (state !== "failed") return "done";
  return failure?.kind === "cancelled" ? "stopped" : "failed";
}

interface SetOutcomeMarkProps {
  readonly outcome: SetOutcome;
  /** The sets that it stands for. */
  readonly sets?: string | number;
}

export function SetOutcomeMark({ outcome, sets }: SetOutcomeMarkProps): ReactElement {
  // Built on each render, so that `t` answers in the language of that moment and not in that of
  // the module's loading.
  const labels: Readonly<Record<SetOutcome, string>> = {
    failed: t("Failed"),
    stopped: t("Stopped"),
    done: t("Done"),
    notTried: t("Not tried"),
  };
  return (
    <span className={styles[outcome]}>
      <Icon name={ICONS[outcome]} size={12} />
      {labels[outcome]}
      {sets !== undefined && <bdi>({sets})</bdi>}
    </span>
  );
}
