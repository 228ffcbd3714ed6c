import type { ASCPlatform } from "#domain/appStoreConnect/ASCPlatform.ts";
import { unwrapped } from "./unwrapped.ts";

export type ASCExperimentApi = ReturnType<typeof ascExperimentApi>;

/** Experiments and their treatments, in the mode for which the caller works. */
export function ascExperimentApi(demo: boolean) {
  const store = host.appStoreConnect;
  return {
    listExperiments: (appId: string) => unwrapped(store.listExperiments(appId, demo)),
    experiment: (id: string) => unwrapped(store.experiment(id, demo)),
    createExperiment: (appId: string, platform: ASCPlatform, name: string, traffic: number) =>
      unwrapped(store.createExperiment(appId, platform, name, traffic, demo)),
    startExperiment: (id: string) => unwrapped(store.startExperiment(id, demo)),
    listTreatments: (experimentId: string) => unwrapped(store.listTreatments(experimentId, demo)),
    createTreatment: (experimentId: string, name: string) =>
      unwrapped(store.createTreatment(experimentId, name, demo)),
    listTreatmentLocalizations: (treatmentId: string) =>
      unwrapped(store.listTreatmentLocalizations(treatmentId, demo)),
    createTreatmentLocalization: (treatmentId: string, locale: string) =>
      unwrapped(store.createTreatmentLocalization(treatmentId, locale, demo)),
    submitExperimentForReview: (appId: string, platform: ASCPlatform, experimentId: string) =>
      unwrapped(store.submitExperimentForReview(appId, platform, experimentId, demo)),
  };
}
