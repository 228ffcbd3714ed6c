/*
 * Gives the experiments code its access to App Store Connect: each method passes its arguments to
 * the host and returns the plain value or throws, by way of `unwrapped`. The mode is fixed when
 * the object is made.
 */
import type { ASCExperimentApi } from "#domain/appStoreConnect/experiments/ASCExperimentApi.ts";
import { unwrapped } from "./unwrapped.ts";

/** Experiments and their treatments, in the mode for which the caller works. */
export function ascExperimentApi(demo: boolean): ASCExperimentApi {
  const store = host.appStoreConnect;
  return {
    // Reads name the mode just as writes do, so a new method has to pass `demo` last even if it
    // changes nothing.
    listExperiments: (appId) => unwrapped(store.listExperiments(appId, demo)),
    experiment: (id) => unwrapped(store.experiment(id, demo)),
    createExperiment: (appId, platform, name, traffic) =>
      unwrapped(store.createExperiment(appId, platform, name, traffic, demo)),
    startExperiment: (id) => unwrapped(store.startExperiment(id, demo)),
    listTreatments: (experimentId) => unwrapped(store.listTreatments(experimentId, demo)),
    createTreatment: (experimentId, name) =>
      unwrapped(store.createTreatment(experimentId, name, demo)),
    listTreatmentLocalizations: (treatmentId) =>
      unwrapped(store.listTreatmentLocalizations(treatmentId, demo)),
    createTreatmentLocalization: (treatmentId, locale) =>
      unwrapped(store.createTreatmentLocalization(treatmentId, locale, demo)),
    submitExperimentForReview: (appId, platform, experimentId) =>
      unwrapped(store.submitExperimentForReview(appId, platform, experimentId, demo)),
  };
}
