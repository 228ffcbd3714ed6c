/*
 * Chooses which treatment of the experiment is to be filled, or names a new one. The outer
 * component deals with loading, the reason that blocks the upload and the retry, while the inner
 * one holds the fields. Both read the same `experiment` part of the store and write to it through
 * the flow.
 */
import type { ReactElement } from "react";
import { useStore } from "zustand";
import { ASCExperimentDestination } from "#domain/appStoreConnect/experiments/ASCExperimentDestination.ts";
import { message, t } from "#page/lib/interfaceLanguage.ts";
import { Button } from "#page/ui/Button.tsx";
import { Row } from "#page/ui/controls/layout.tsx";
import { Select } from "#page/ui/controls/Select.tsx";
import { TextField } from "#page/ui/controls/TextField.tsx";
import type { AppStoreUploadFlow } from "../flow/AppStoreUploadFlow.ts";
import { experimentNote, LABEL_WIDTH, NEW } from "./experimentForm.ts";
import styles from "./pickers.module.css";

/** Which treatment of the experiment is filled: one that it has, or a new one. */
export function TreatmentChoice({ flow }: { readonly flow: AppStoreUploadFlow }): ReactElement {
  const experiment = useStore(flow.store, (state) => state.experiment);
  // Any value but undefined counts as loading. The fields are withheld meanwhile, so nothing can
  // be picked from a list that is still being fetched.
  const isLoading = experiment.loadingTreatmentsFor !== undefined;
  // Worked out on each render and shown apart from the fields, so it can appear below the loading
  // line too.
  const reason = ASCExperimentDestination.blockingReason(experiment);
  // The retry button selects the experiment that is already selected. It therefore relies on
  // `selectExperiment` loading the treatments even when the id is unchanged; skipping equal ids
  // there would make the button do nothing.
  return (
    <section aria-label={t("Treatment")} className={styles.panel}>
      <h3 className={styles.heading}>{t("Treatment")}</h3>
      {isLoading ? (
        <p role="status" className={styles.muted}>
          {t("Loading treatments…")}
        </p>
      ) : (
        <TreatmentFields flow={flow} />
      )}
      {reason !== undefined && (
        <p role="status" className={styles.notice}>
          {message(reason)}
        </p>
      )}
      {experiment.treatmentsError !== undefined && (
        <Button onClick={() => void flow.selectExperiment(experiment.selectedExperimentId)}>
          {t("Retry Loading Treatments")}
        </Button>
      )}
      <p className={styles.muted}>{experimentNote()}</p>
    </section>
  );
}

function TreatmentFields({ flow }: { readonly flow: AppStoreUploadFlow }): ReactElement {
  const experiment = useStore(flow.store, (state) => state.experiment);
  // Undefined while a new treatment is to be made; the list then shows `NEW` and the name field
  // appears.
  const selected = ASCExperimentDestination.selectedTreatment(experiment);
  // The entry for a new treatment is disabled, not removed, when no more can be added, so the list
  // can still show its value while no treatment is selected.
  return (
    <>
      <Row label={t("Upload to")} labelWidth={LABEL_WIDTH}>
        <Select
          label={t("Upload to")}
          value={selected?.id ?? NEW}
          options={[
            {
              value: NEW,
              label: t("New Treatment"),
              disabled: !ASCExperimentDestination.canAddTreatment(experiment),
            },
            ...experiment.treatments.map(({ id, attributes }) => ({
              value: id,
              label: t("Replace “%@”", attributes.name ?? ""),
            })),
          ]}
          onChange={(id) => flow.editExperiment({ selectedTreatmentId: id || undefined })}
        />
      </Row>
      {!selected && (
        <Row label={t("Name")} labelWidth={LABEL_WIDTH}>
          <TextField
            label={t("Treatment name")}
            value={experiment.newTreatmentName}
            onChange={(text) => flow.editExperiment({ newTreatmentName: text })}
          />
        </Row>
      )}
    </>
  );
}
