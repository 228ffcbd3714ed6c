/*
 * Leads the user from the platform to an experiment, or a new one, and on to the treatment to
 * fill. Each choice goes to the flow and is read back from the `experiment` part of its store, so
 * these components hold no state of their own. An existing experiment shows its actions, a new one
 * the fields that describe it. When the flow has no page to test against, a sentence takes the
 * place of the form.
 */
import type { ReactElement } from "react";
import { useStore } from "zustand";
import { ASCExperiment } from "#domain/appStoreConnect/experiments/ASCExperiment.ts";
import { ASCExperimentDestination } from "#domain/appStoreConnect/experiments/ASCExperimentDestination.ts";
import { ASCPlatform } from "#domain/appStoreConnect/ASCPlatform.ts";
import { message, t } from "#page/lib/interfaceLanguage.ts";
import { Row } from "#page/ui/controls/layout.tsx";
import { Segmented } from "#page/ui/controls/Segmented.tsx";
import { Select } from "#page/ui/controls/Select.tsx";
import { TextField } from "#page/ui/controls/TextField.tsx";
import type { AppStoreUploadFlow } from "../flow/AppStoreUploadFlow.ts";
import { ASCExperimentActions } from "./ASCExperimentActions.tsx";
import { LABEL_WIDTH, NEW } from "./experimentForm.ts";
import { TreatmentChoice } from "./TreatmentChoice.tsx";
import styles from "./pickers.module.css";

interface FlowProps {
  readonly flow: AppStoreUploadFlow;
}

/** Which treatment of which experiment gets the screenshots. */
export function ASCExperimentSelection({ flow }: FlowProps): ReactElement {
  const experiment = useStore(flow.store, (state) => state.experiment);
  // Undefined means that a new experiment is being described, which decides the entry shown in the
  // list and the form below it.
  const selected = ASCExperimentDestination.selectedExperiment(experiment);
  // A plain call, like `experimentPage()` below, not a subscription: both are read again when this
  // component renders, as it does when the `experiment` part of the store changes.
  const platforms = flow.platforms();
  const platformName = ASCPlatform.displayName(experiment.platform);
  // The platform switch appears only when there is a choice to make. The experiment list can't
  // hold undefined, so `NEW` stands for it in both directions. The treatment choice is left out
  // for an existing experiment that is no longer editable, since its treatments can't be filled.
  return (
    <div className={styles.panel}>
      {platforms.length > 1 && (
        <Row label={t("Platform")} labelWidth={LABEL_WIDTH}>
          <Segmented
            label={t("Platform")}
            value={experiment.platform}
            options={platforms.map((platform) => ({
              value: platform,
              label: ASCPlatform.displayName(platform),
            }))}
            onChange={(platform) => void flow.selectExperimentPlatform(platform)}
          />
        </Row>
      )}
      {flow.experimentPage() ? (
        <>
          <Row label={t("Experiment")} labelWidth={LABEL_WIDTH}>
            <Select
              label={t("Experiment")}
              value={selected?.id ?? NEW}
              options={experimentSections(experiment)}
              onChange={(id) => void flow.selectExperiment(id === NEW ? undefined : id)}
            />
          </Row>
          {selected ? <ASCExperimentActions flow={flow} /> : <NewExperiment flow={flow} />}
          {(!selected || ASCExperiment.isEditable(selected)) && <TreatmentChoice flow={flow} />}
        </>
      ) : (
        <p>
          {t(
            "This app has no %@ version on the App Store to run an experiment against.",
            platformName,
          )}
        </p>
      )}
    </div>
  );
}

/**
 * Groups the list into sections. The first one is there even without experiments, because it holds
 * the entry for a new one; the finished section is dropped when empty. With two open experiments
 * and none finished, the result is one section of three options.
 */
function experimentSections(destination: ASCExperimentDestination) {
  const option = (experiment: ASCExperiment) => ({
    value: experiment.id,
    label: `${experiment.attributes.name ?? ""} — ${message(ASCExperiment.statusText(experiment))}`,
  });
  const open = ASCExperimentDestination.openExperiments(destination).map(option);
  const finished = ASCExperimentDestination.finishedExperiments(destination).map(option);
  return [
    { title: t("Experiment"), options: [{ value: NEW, label: t("New Experiment") }, ...open] },
    ...(finished.length > 0 ? [{ title: t("Finished Experiments"), options: finished }] : []),
  ];
}

/**
 * Edits a draft that lives in the store, where `TreatmentChoice` passes it on to `blockingReason`.
 * Each change hands the flow only the key that changed, and nothing is created from here.
 */
function NewExperiment({ flow }: FlowProps): ReactElement {
  const { newExperimentName, trafficProportion } = useStore(
    flow.store,
    (state) => state.experiment,
  );
  // The share covers the whole test, control included. As the note below puts it, a share of 30%
  // with two treatments would give 10% of visitors to each treatment and 10% to the control, while
  // the other 70% see the product page as well.
  return (
    <>
      <Row label={t("Name")} labelWidth={LABEL_WIDTH}>
        <TextField
          label={t("Experiment name")}
          value={newExperimentName}
          onChange={(text) => flow.editExperiment({ newExperimentName: text })}
        />
      </Row>
      <Row label={t("Visitors in the test")} labelWidth={LABEL_WIDTH}>
        <Select
          label={t("Visitors in the test")}
          value={trafficProportion}
          options={ASCExperimentDestination.trafficOptions.map((share) => ({
            value: share,
            label: `${share}%`,
          }))}
          onChange={(share) => flow.editExperiment({ trafficProportion: share })}
        />
      </Row>
      <p className={styles.muted}>
        {t(
          "Your current product page is the control. Visitors in the test are split evenly between it and each treatment; the rest always see the product page.",
        )}
      </p>
    </>
  );
}
