/*
 * Shows the status and guidance of the experiment chosen in the flow's store, with buttons to
 * submit or start it. Neither button acts at once: it records which step awaits confirmation, and
 * the matching dialog then calls the flow. Nothing is rendered while no experiment is chosen.
 */
import { type ReactElement, useState } from "react";
import { useStore } from "zustand";
import { ASCExperiment } from "#domain/appStoreConnect/experiments/ASCExperiment.ts";
import { ASCExperimentDestination } from "#domain/appStoreConnect/experiments/ASCExperimentDestination.ts";
import { ExternalLink } from "#page/ui/ExternalLink.tsx";
import { message, t } from "#page/lib/interfaceLanguage.ts";
import { Button } from "#page/ui/Button.tsx";
import { ConfirmDialog } from "#page/ui/ConfirmDialog.tsx";
import { Line } from "#page/ui/controls/layout.tsx";
import { distributionUrl } from "../appStoreConnectLinks.ts";
import type { AppStoreUploadFlow } from "../flow/AppStoreUploadFlow.ts";
import styles from "./pickers.module.css";

/** Where the chosen experiment stands, and what leads it on. */
export function ASCExperimentActions({
  flow,
}: {
  readonly flow: AppStoreUploadFlow;
}): ReactElement | null {
  // The store's `experiment` is the whole set of choices, including the treatments, hence the
  // other name here; the chosen record is looked up from it below.
  const { experiment: choices, appId, busy } = useStore(flow.store);
  // One value serves both dialogs, so at most one is open; undefined means neither.
  const [confirming, setConfirming] = useState<"submit" | "start">();
  const experiment = ASCExperimentDestination.selectedExperiment(choices);
  // Has to stay below the hooks, since React needs the same hooks to run on each render.
  if (!experiment) return null;
  // With no treatments there is nothing to submit, so an editable experiment with an empty list
  // shows its guidance but no submit button.
  const maySubmit = ASCExperiment.isEditable(experiment) && choices.treatments.length > 0;
  // While the flow is busy the buttons stay in place but are disabled, so no further step can be
  // opened from them.
  return (
    <div className={styles.group}>
      <p className={styles.subheading}>
        {t("Status:")} {message(ASCExperiment.statusText(experiment))}
      </p>
      <p>{message(ASCExperiment.guidance(experiment))}</p>
      <Line>
        {maySubmit && (
          <Button disabled={busy} onClick={() => setConfirming("submit")}>
            {t("Submit for Review…")}
          </Button>
        )}
        {ASCExperiment.canStart(experiment) && (
          <Button disabled={busy} onClick={() => setConfirming("start")}>
            {t("Start Experiment…")}
          </Button>
        )}
        <ExternalLink href={distributionUrl(appId)}>{t("Open in App Store Connect")}</ExternalLink>
      </Line>
      {confirming === "submit" && (
        <ConfirmDialog
          title={t("Submit experiment for review?")}
          message={t(
            "This submits every treatment's screenshots as they are in App Store Connect now. They can't change while the experiment is in review.",
          )}
          confirmLabel={t("Submit for Review")}
          onConfirm={() => void flow.submitExperiment()}
          onClose={() => setConfirming(undefined)}
        />
      )}
      {confirming === "start" && (
        <ConfirmDialog
          title={t("Start the experiment?")}
          message={t(
            "App Store visitors in the test start seeing the treatments now. A running experiment can only be stopped in App Store Connect.",
          )}
          confirmLabel={t("Start Experiment")}
          onConfirm={() => void flow.startExperiment()}
          onClose={() => setConfirming(undefined)}
        />
      )}
    </div>
  );
}
