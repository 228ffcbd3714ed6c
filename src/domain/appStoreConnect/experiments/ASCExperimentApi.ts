/*
 * Declares the calls that read, create, start and submit experiments. Ids lead from one level to
 * the next: an app's id gives its experiments, an experiment's id its treatments, and a
 * treatment's id its localizations, so a new test is built from the top down.
 */
import type { ASCExperiment } from "./ASCExperiment.ts";
import type { ASCExperimentTreatment, ASCTreatmentLocalization } from "./ASCExperimentTreatment.ts";
import type { ASCPlatform } from "../ASCPlatform.ts";

/** Experiments and their treatments; each call fails with a `StoreCallError`. */
export interface ASCExperimentApi {
  /** The oldest first. */
  listExperiments(appId: string): Promise<readonly ASCExperiment[]>;
  experiment(id: string): Promise<ASCExperiment>;
  createExperiment(
    appId: string,
    platform: ASCPlatform,
    name: string,
    trafficProportion: number,
  ): Promise<ASCExperiment>;
  startExperiment(id: string): Promise<ASCExperiment>;
  listTreatments(experimentId: string): Promise<readonly ASCExperimentTreatment[]>;
  createTreatment(experimentId: string, name: string): Promise<ASCExperimentTreatment>;
  listTreatmentLocalizations(treatmentId: string): Promise<readonly ASCTreatmentLocalization[]>;
  createTreatmentLocalization(
    treatmentId: string,
    locale: string,
  ): Promise<ASCTreatmentLocalization>;
  /**
   * Resolves to nothing; `ASCExperiment.submitted` gives the state that a caller can show until
   * the store reports it.
   */
  submitExperimentForReview(
    appId: string,
    platform: ASCPlatform,
    experimentId: string,
  ): Promise<void>;
}
