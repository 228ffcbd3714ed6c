import { ASCExperiment } from "#domain/appStoreConnect/experiments/ASCExperiment.ts";
import { ASCExperimentDestination } from "#domain/appStoreConnect/experiments/ASCExperimentDestination.ts";
import type { ASCPlatform } from "#domain/appStoreConnect/ASCPlatform.ts";
import type { ASCUploadTarget } from "#domain/appStoreConnect/ASCUploadTarget.ts";
import { failureWording, WordedError } from "#domain/core/WordedError.ts";
import { wording } from "#domain/core/Wording.ts";
import { type ExperimentPorts, resolveTreatment } from "./resolveTreatment.ts";

export type ExperimentChoices = ReturnType<typeof createExperimentChoices>;

/** Keeps the choices in step with App Store Connect. */
export function createExperimentChoices(ports: ExperimentPorts) {
  const { read, write, api, ensureMode } = ports;
  /** Counts the reads of treatments: those for an earlier choice of the experiment are dropped. */
  let generation = 0;

  function replace(experiment: ASCExperiment): void {
    write({
      allExperiments: read().allExperiments.map((known) =>
        known.id === experiment.id ? experiment : known,
      ),
    });
  }

  async function choose(id: string | undefined, signal: AbortSignal): Promise<void> {
    generation += 1;
    const started = generation;
    const isCurrent = () => started === generation;
    write({
      selectedExperimentId: id,
      treatments: [],
      selectedTreatmentId: undefined,
      treatmentsError: undefined,
      loadingTreatmentsFor: id,
    });
    if (id === undefined) return;
    try {
      const treatments = await api.listTreatments(id);
      if (!isCurrent() || signal.aborted) return;
      const current = { ...read(), treatments };
      const match = ASCExperimentDestination.treatmentNamed(current, current.newTreatmentName);
      write({ treatments, selectedTreatmentId: match?.id });
    } catch (error) {
      if (isCurrent() && !signal.aborted) {
        write({ treatmentsError: failureWording(error) });
      }
    } finally {
      if (isCurrent()) write({ loadingTreatmentsFor: undefined });
    }
  }

  async function selectPlatform(platform: ASCPlatform, signal: AbortSignal): Promise<void> {
    write({ platform });
    await choose(ASCExperimentDestination.defaultExperimentId(read()), signal);
  }

  /** The chosen experiment as the store has it now. */
  async function refresh(signal: AbortSignal): Promise<ASCExperiment | undefined> {
    const id = read().selectedExperimentId;
    if (id === undefined) return undefined;
    const experiment = await api.experiment(id);
    signal.throwIfAborted();
    if (read().selectedExperimentId === id) replace(experiment);
    return experiment;
  }

  return {
    choose,
    selectPlatform,
    refresh,

    async load(appId: string, platform: ASCPlatform, signal: AbortSignal): Promise<void> {
      const experiments = await api.listExperiments(appId);
      signal.throwIfAborted();
      // The store lists the oldest first.
      write({ allExperiments: experiments.toReversed() });
      await selectPlatform(platform, signal);
    },

    /** Points the targets at the chosen treatment, which it creates where it is new. */
    async resolve(
      targets: readonly ASCUploadTarget[],
      appId: string,
      signal: AbortSignal,
    ): Promise<readonly ASCUploadTarget[]> {
      await ensureMode();
      signal.throwIfAborted();
      await refresh(signal);
      const reason = ASCExperimentDestination.blockingReason(read());
      if (reason) throw new WordedError(reason);
      return resolveTreatment(ports, targets, appId, signal);
    },

    async submit(appId: string, signal: AbortSignal): Promise<void> {
      await ensureMode();
      const experiment = await refresh(signal);
      if (!experiment || !ASCExperiment.isEditable(experiment)) {
        throw new WordedError(
          wording("This experiment can no longer be submitted in its current state."),
        );
      }
      await api.submitExperimentForReview(appId, read().platform, experiment.id);
      const submitted = ASCExperiment.submitted(experiment);
      replace(submitted);
      signal.throwIfAborted();
      // The submission stands, whatever the store says of it now. It may need a while to show it.
      const fresh = await refresh(signal).catch(() => undefined);
      signal.throwIfAborted();
      if (fresh && ASCExperiment.isEditable(fresh)) replace(submitted);
    },

    async start(signal: AbortSignal): Promise<void> {
      await ensureMode();
      const experiment = await refresh(signal);
      if (!experiment || !ASCExperiment.canStart(experiment)) {
        throw new WordedError(wording("The experiment must be approved and not yet started."));
      }
      const started = await api.startExperiment(experiment.id);
      signal.throwIfAborted();
      replace(started);
    },

    /** Drops the treatments that are on their way. */
    cancelReads(): void {
      generation += 1;
      write({ loadingTreatmentsFor: undefined });
    },
  };
}
