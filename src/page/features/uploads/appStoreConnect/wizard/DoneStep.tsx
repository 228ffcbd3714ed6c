/*
 * Draws the wizard's last step, which says what was written and where to go on from there. The
 * mode picks the body: saved listing texts or synced screenshots. Both read what the flow left in
 * its store, and the domain's summaries turn the numbers into words. For screenshots, the totals
 * are worked out here by matching the sets of the result with those of the plan.
 */
import type { ReactElement } from "react";
import { useStore } from "zustand";
import {
  ASCMetadataSaveSummary,
  ASCUploadSummary,
} from "#domain/appStoreConnect/ASCUploadSummary.ts";
import { ASCScreenshotSetDiff } from "#domain/appStoreConnect/screenshotSync/ASCScreenshotSetDiff.ts";
import { ASCScreenshotSyncResult } from "#domain/appStoreConnect/screenshotSync/ASCScreenshotSyncResult.ts";
import type { ASCFlowMode } from "#domain/appStoreConnect/uploadPlan/ASCFlowMode.ts";
import { ExternalLink } from "#page/ui/ExternalLink.tsx";
import { message, t } from "#page/lib/interfaceLanguage.ts";
import { Icon } from "#page/ui/Icon.tsx";
import { APPS_URL } from "../appStoreConnectLinks.ts";
import type { AppStoreUploadFlow } from "../flow/AppStoreUploadFlow.ts";
import type { AppStoreUploadFlowState } from "../flow/AppStoreUploadFlowState.ts";
import { ASCExperimentActions } from "../pickers/ASCExperimentActions.tsx";
import styles from "./wizard.module.css";

interface DoneStepProps {
  readonly flow: AppStoreUploadFlow;
  readonly mode: ASCFlowMode;
}

/**
 * The body is a component of its own in each case, so each subscribes only to the part of the
 * store that it needs.
 */
export function DoneStep({ flow, mode }: DoneStepProps): ReactElement {
  return (
    <div className={styles.notice}>
      <span className={styles.success}>
        <Icon name="check" size={32} />
      </span>
      {mode === "metadata" ? <SavedTexts flow={flow} /> : <SyncedScreenshots flow={flow} />}
    </div>
  );
}

interface FlowProps {
  readonly flow: AppStoreUploadFlow;
}

function SavedTexts({ flow }: FlowProps): ReactElement {
  const summary = useStore(flow.store, (state) => state.metadataSummary);
  // Without a summary this stays undefined and the paragraph is left out, while the heading and
  // the advice remain.
  const text =
    summary &&
    ASCMetadataSaveSummary.message({
      fieldCount: summary.fields,
      localeCount: summary.locales,
      versionCount: summary.versions,
    });
  return (
    <>
      <h3 className={styles.heading}>{t("Metadata updated")}</h3>
      {text !== undefined && <p>{message(text)}</p>}
      <p className={styles.muted}>{t("Review and publish your changes in App Store Connect.")}</p>
    </>
  );
}

function SyncedScreenshots({ flow }: FlowProps): ReactElement {
  const state = useStore(flow.store);
  const { result, creativeAssetCount, surface } = state;
  // Uploaded screenshots that the store hasn't finished with. The number decides the title and
  // whether the note about processing shows.
  const processing = result ? ASCScreenshotSyncResult.processingScreenshotCount(result) : 0;
  // Worked out in any case, but shown only when the result has sets. With none, its totals are all
  // zero.
  const text = ASCUploadSummary.message(summaryOf(state));
  // False both without a result and with one that lists no sets, as when only header and search
  // assets were sent.
  const hasSets = result !== undefined && result.sets.length > 0;
  // The heading speaks of header and search assets only when they are all there is; with sets as
  // well, it speaks of the screenshots and the assets get a line below. An experiment ends with
  // actions of its own in place of the link to App Store Connect.
  return (
    <>
      <h3 className={styles.heading}>
        {!hasSets && creativeAssetCount > 0
          ? t("Header and search assets uploaded")
          : message(ASCScreenshotSyncResult.completionTitle(processing))}
      </h3>
      {hasSets && <p>{message(text)}</p>}
      {creativeAssetCount > 0 && (
        <p>
          {creativeAssetCount === 1
            ? t("1 header or search results asset is in place.")
            : t("%lld header and search results assets are in place.", creativeAssetCount)}
        </p>
      )}
      {processing > 0 && (
        <p className={styles.warning}>
          {t(
            "Your screenshots are uploaded. App Store Connect is still processing them. You can close this window.",
          )}
        </p>
      )}
      {surface === "experiment" ? (
        <ASCExperimentActions flow={flow} />
      ) : (
        <>
          <p className={styles.muted}>
            {t("Review and publish your changes in App Store Connect.")}
          </p>
          <ExternalLink href={APPS_URL}>{t("Open in App Store Connect")}</ExternalLink>
        </>
      )}
    </>
  );
}

/**
 * Totals over the planned sets that the result lists. Two sets for the same locale in two
 * versions, with 3 and 4 proposed screenshots, give 7 screenshots, 1 localization and 2 versions.
 */
function summaryOf({ plan, result }: AppStoreUploadFlowState): ASCUploadSummary {
  // `new Set(undefined)` is empty, so without a result nothing matches and every total is 0.
  const applied = new Set(result?.sets.map(({ id }) => id));
  const sets = plan?.sets.filter(({ id }) => applied.has(id)) ?? [];
  // Screenshots are added up from what the plan proposes for each set, not from the number of
  // uploads. Locales and versions go through a `Set`, as several sets can share them.
  return {
    totalScreenshots: sets.flatMap(ASCScreenshotSetDiff.proposedAssets).length,
    localizationCount: new Set(sets.map(({ localeLabel }) => localeLabel)).size,
    versionCount: new Set(sets.map(({ versionId }) => versionId)).size,
  };
}
