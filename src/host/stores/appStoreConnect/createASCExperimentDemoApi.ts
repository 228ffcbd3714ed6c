/*
 * Plays the experiment API with three maps: experiments by id, treatments by experiment, and
 * localizations by treatment. An experiment is created in preparation, goes straight to accepted
 * when it is submitted, and can then be started. The rules of `ASCExperiment` decide which step is
 * allowed, and a refused step throws before anything is changed.
 */
import { ASCExperiment } from "#domain/appStoreConnect/experiments/ASCExperiment.ts";
import type {
  ASCExperimentTreatment,
  ASCTreatmentLocalization,
} from "#domain/appStoreConnect/experiments/ASCExperimentTreatment.ts";
import { WordedError } from "#domain/core/WordedError.ts";
import { wording } from "#domain/core/Wording.ts";
import type { createASCExperimentApi } from "./createASCExperimentApi.ts";

/** Experiments in memory, whose review is passed at once. */
export function createASCExperimentDemoApi(): ReturnType<typeof createASCExperimentApi> {
  const experiments = new Map<string, { experiment: ASCExperiment; readonly appId: string }>();
  const treatments = new Map<string, ASCExperimentTreatment[]>();
  const localizations = new Map<string, ASCTreatmentLocalization[]>();
  // One counter serves all kinds, so ids are unique across the maps: "demo-experiment-1" may be
  // followed by "demo-treatment-2".
  let lastId = 0;

  const newId = (kind: string): string => `demo-${kind}-${++lastId}`;
  function found(id: string): ASCExperiment {
    const entry = experiments.get(id);
    if (!entry) throw new Error("Experiment not found");
    return entry.experiment;
  }
  // Expects an id that exists, so callers go through `found` first, which throws for an unknown
  // one. The given attributes replace the old ones of the same name, and the rest are kept in a
  // new object.
  function change(id: string, attributes: Partial<ASCExperiment["attributes"]>): ASCExperiment {
    const { experiment, appId } = experiments.get(id)!;
    const changed = { id, attributes: { ...experiment.attributes, ...attributes } };
    experiments.set(id, { experiment: changed, appId });
    return changed;
  }

  return {
    listExperiments: async (appId) =>
      [...experiments.values()]
        .filter((entry) => entry.appId === appId)
        .map(({ experiment }) => experiment),
    experiment: async (id) => found(id),
    createExperiment: async (appId, platform, name, trafficProportion) => {
      const state = "PREPARE_FOR_SUBMISSION";
      const attributes = { platform, name, trafficProportion, state };
      const experiment = { id: newId("experiment"), attributes };
      experiments.set(experiment.id, { experiment, appId });
      return experiment;
    },
    startExperiment: async (id) => {
      if (!ASCExperiment.canStart(found(id))) {
        throw new WordedError(wording("The experiment must be approved before it starts."));
      }
      // The start date is what this step adds to an accepted experiment, along with the new state.
      return change(id, { state: "APPROVED", startDate: new Date().toISOString() });
    },

    // An unknown experiment has an empty list here, while `createTreatment` throws for it.
    listTreatments: async (experimentId) => treatments.get(experimentId) ?? [],
    createTreatment: async (experimentId, name) => {
      const siblings = treatments.get(experimentId) ?? [];
      const isOpen = ASCExperiment.isEditable(found(experimentId));
      // The count is taken before adding, so the last treatment that fits is accepted and the one
      // after it is refused.
      if (!isOpen || siblings.length >= ASCExperiment.maxTreatments) {
        throw new WordedError(wording("This experiment cannot take another treatment."));
      }
      const treatment = { id: newId("treatment"), attributes: { name } };
      // A new list is stored instead of adding to the old one, because `listTreatments` hands out
      // the stored list itself.
      treatments.set(experimentId, [...siblings, treatment]);
      return treatment;
    },
    listTreatmentLocalizations: async (treatmentId) => localizations.get(treatmentId) ?? [],
    createTreatmentLocalization: async (treatmentId, locale) => {
      const localization = { id: newId("tloc"), attributes: { locale } };
      // The treatment's id is not looked up, and a locale given twice makes two entries.
      localizations.set(treatmentId, [...(localizations.get(treatmentId) ?? []), localization]);
      return localization;
    },

    // There are no submissions in memory, so the app and platform are not used, and only the state
    // of the experiment changes.
    submitExperimentForReview: async (_appId, _platform, experimentId) => {
      if (!ASCExperiment.isEditable(found(experimentId))) {
        throw new WordedError(wording("This experiment cannot be submitted in its current state."));
      }
      change(experimentId, { state: "ACCEPTED" });
    },
  };
}
