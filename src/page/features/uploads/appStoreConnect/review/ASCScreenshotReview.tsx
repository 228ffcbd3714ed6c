/*
 * Shows the plan of an upload for review: totals and selection buttons first, then warnings and
 * problems, then the sets by version and device group. The selection, the last result and the busy
 * flag live in the flow's store, and the flow's actions are handed straight to the controls, so
 * they must work without `this`. Whether unchanged sets show is local state. The totals are
 * counted anew on each render, while the grouping is rebuilt only for a new plan.
 */
import { type ReactElement, useMemo, useState } from "react";
import { useStore } from "zustand";
import { ASCScreenshotReviewOutline } from "#domain/appStoreConnect/screenshotSync/ASCScreenshotReviewOutline.ts";
import { ASCScreenshotSelectionTotals } from "#domain/appStoreConnect/screenshotSync/ASCScreenshotSelectionTotals.ts";
import { ASCScreenshotSetDiff } from "#domain/appStoreConnect/screenshotSync/ASCScreenshotSetDiff.ts";
import type { ASCScreenshotSyncPlan } from "#domain/appStoreConnect/screenshotSync/ASCScreenshotSyncPlan.ts";
import type { ASCScreenshotSyncResult } from "#domain/appStoreConnect/screenshotSync/ASCScreenshotSyncResult.ts";
import { Wording } from "#domain/core/Wording.ts";
import { message, t } from "#page/lib/interfaceLanguage.ts";
import { Button } from "#page/ui/Button.tsx";
import { Switch } from "#page/ui/controls/Switch.tsx";
import type { AppStoreUploadFlow } from "../flow/AppStoreUploadFlow.ts";
import { DeviceReview } from "./DeviceReview.tsx";
import { changeCounts, removedFirst } from "./reviewTexts.ts";
import { outcomeOf, SET_OUTCOMES, SetOutcomeMark } from "./SetOutcome.tsx";
import styles from "./ASCScreenshotReview.module.css";

/** What an upload would change in the store, set by set, for the user to choose from. */
export function ASCScreenshotReview({
  flow,
}: {
  readonly flow: AppStoreUploadFlow;
}): ReactElement | null {
  const plan = useStore(flow.store, (state) => state.plan);
  // The key binds local state to the plan: one with another id starts over, with unchanged sets
  // hidden and the groups open or closed by their own changes.
  return plan ? <Review key={plan.id} flow={flow} plan={plan} /> : null;
}

interface ReviewProps {
  readonly flow: AppStoreUploadFlow;
  readonly plan: ASCScreenshotSyncPlan;
}

function Review({ flow, plan }: ReviewProps): ReactElement {
  // Without a selector this renders on each change of the store. The memoized groups are spared as
  // long as their props keep their identity, which is why the map of results below is memoized
  // too.
  const { selectedSets, result, busy } = useStore(flow.store);
  const [showsUnchanged, setShowsUnchanged] = useState(false);
  const outline = useMemo(() => ASCScreenshotReviewOutline.make(plan.sets), [plan]);
  // With no result yet this is `new Map(undefined)`, an empty map, and each lookup gives
  // `undefined`.
  const results = useMemo(() => new Map(result?.sets.map((set) => [set.id, set])), [result]);
  // Made from the selected sets only, so the status line and the warning about early removals
  // follow each tick.
  const totals = ASCScreenshotSelectionTotals.make(
    plan.sets.filter(({ id }) => selectedSets.has(id)),
  );
  // Smaller than `changedCount` when a changed set is blocked. With two changed sets, one of them
  // blocked, this is 1, and Select All Changed is disabled once that one is included. Measured
  // against `changedCount`, the button would stay enabled with nothing left to add.
  const includable = plan.sets.filter(
    (set) => set.canApply && ASCScreenshotSetDiff.isChanged(set),
  ).length;
  // These cover the whole plan, whatever is selected.
  const { changedCount, unchangedCount, blockedCount } = outline;

  return (
    <div className={styles.review}>
      <header className={styles.header}>
        <p className={styles.muted}>
          {t("Only included, changed sets will be synced. Exact checksum matches are preserved.")}
        </p>
        <p role="status" className={styles.totals}>
          {[
            t("%lld of %lld changed sets included", totals.setCount, changedCount),
            changeCounts(totals),
            ...(blockedCount > 0 ? [t("%lld blocked", blockedCount)] : []),
          ].join(" · ")}
        </p>
        {result && <Outcomes plan={plan} result={result} />}
        <div className={styles.line}>
          <Button disabled={busy || totals.setCount === includable} onClick={flow.selectAllChanged}>
            {t("Select All Changed")}
          </Button>
          <Button disabled={busy || totals.setCount === 0} onClick={flow.deselectAll}>
            {t("Deselect All")}
          </Button>
          {unchangedCount > 0 && (
            <Switch
              label={t("Show unchanged (%lld)", unchangedCount)}
              checked={showsUnchanged}
              disabled={busy}
              onChange={setShowsUnchanged}
            />
          )}
        </div>
      </header>
      {totals.capacityFirstDeletions > 0 && (
        <p className={styles.warning}>{removedFirst(totals.capacityFirstDeletions)}</p>
      )}
      {result?.didMutate && (
        <p className={styles.warning}>
          {t("Some changes reached App Store Connect. Refresh to compare the remaining changes.")}
        </p>
      )}
      {plan.issues.map((text) => (
        <p key={Wording.english(text)} className={styles.problem}>
          {message(text)}
        </p>
      ))}
      {changedCount === 0 && (
        <p className={styles.matches}>
          {t("App Store Connect already matches the proposed screenshots.")}
        </p>
      )}
      {outline.versions.map((version) => (
        <section
          key={version.id}
          aria-label={message(version.versionLabel)}
          className={styles.version}
        >
          <h3 className={styles.heading}>{message(version.versionLabel)}</h3>
          {version.devices.map((group) => (
            <DeviceReview
              key={group.id}
              group={group}
              showsUnchanged={showsUnchanged}
              selectedSets={selectedSets}
              results={results}
              onSelect={flow.selectSet}
            />
          ))}
        </section>
      ))}
    </div>
  );
}

interface OutcomesProps {
  readonly plan: ASCScreenshotSyncPlan;
  readonly result: ASCScreenshotSyncResult;
}

/** Which set ended the upload, and how many are done and weren't tried. */
function Outcomes({ plan, result }: OutcomesProps): ReactElement {
  // The marks come in the order of `SET_OUTCOMES`, not in that of the sets.
  return (
    <p className={styles.line}>
      {SET_OUTCOMES.map((outcome) => {
        const ids = result.sets.filter((set) => outcomeOf(set) === outcome).map(({ id }) => id);
        // Finds a set only when it is alone with its outcome. One failed set is told as "Phones ·
        // de-DE", two untried ones as 2. If the plan has no set with that id, `only` is undefined
        // and the number 1 is shown.
        const [only] = plan.sets.filter(({ id }) => ids.length === 1 && id === ids[0]);
        const sets = only ? `${only.rowLabel} · ${only.localeLabel}` : ids.length;
        // An outcome that no set had gives `false`, which React draws as nothing.
        return ids.length > 0 && <SetOutcomeMark key={outcome} outcome={outcome} sets={sets} />;
      })}
    </p>
  );
}
