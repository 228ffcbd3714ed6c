import type { ASCExperimentApi } from "#domain/appStoreConnect/experiments/ASCExperimentApi.ts";
import { ASCExperimentDestination } from "#domain/appStoreConnect/experiments/ASCExperimentDestination.ts";
import type { ASCExperimentTreatment } from "#domain/appStoreConnect/experiments/ASCExperimentTreatment.ts";
import type { ASCUploadTarget } from "#domain/appStoreConnect/ASCUploadTarget.ts";
import { WordedError } from "#domain/core/WordedError.ts";
import { Wording, wording } from "#domain/core/Wording.ts";
import { storeMap } from "#domain/store/storeMap.ts";

/** Where the choices of an experiment and a treatment are kept, and the store that they are of. */
export interface ExperimentPorts {
  readonly read: () => ASCExperimentDestination;
  readonly write: (patch: Partial<ASCExperimentDestination>) => void;
  readonly api: ASCExperimentApi;
  /** Fails when the host's demo mode is no longer that of the upload. */
  readonly ensureMode: () => Promise<void>;
}

/**
 * Points the targets at the chosen treatment. What is chosen as new is created, and is the choice
 * from then on: another try after a failure goes on with it.
 */
export async function resolveTreatment(
  ports: ExperimentPorts,
  targets: readonly ASCUploadTarget[],
  appId: string,
  signal: AbortSignal,
): Promise<readonly ASCUploadTarget[]> {
  const { read, api, ensureMode } = ports;
  const experimentId =
    read().selectedExperimentId ?? (await createExperiment(ports, appId, signal));
  signal.throwIfAborted();
  const treatment = await currentTreatment(ports, experimentId, signal);
  signal.throwIfAborted();

  const localizations = await api.listTreatmentLocalizations(treatment.id);
  signal.throwIfAborted();
  const ids = new Map(localizations.map(({ id, attributes }) => [attributes.locale, id]));
  const locales = targets.flatMap((target) => target.localizations.map(({ label }) => label));
  const missing = [...new Set(locales)].filter((locale) => !ids.has(locale));
  await storeMap(missing, async (locale) => {
    signal.throwIfAborted();
    await ensureMode();
    signal.throwIfAborted();
    ids.set(locale, (await api.createTreatmentLocalization(treatment.id, locale)).id);
  });
  signal.throwIfAborted();

  return targets.map((target) => ({
    ...target,
    versionId: treatment.id,
    versionLabel: Wording.name(ASCExperimentDestination.title(read())),
    parentKind: "treatmentLocalization",
    localizations: target.localizations.map((localization) => ({
      ...localization,
      id: ids.get(localization.label)!,
    })),
  }));
}

/**
 * A new experiment; its id. One that came since the choices were read and has its name is taken for
 * it: an earlier try made it, and its answer got lost.
 */
async function createExperiment(
  { read, write, api }: ExperimentPorts,
  appId: string,
  signal: AbortSignal,
): Promise<string> {
  const { platform, newExperimentName, trafficProportion, allExperiments } = read();
  const name = newExperimentName.trim();
  const known = new Set(allExperiments.map(({ id }) => id));
  const made = (await api.listExperiments(appId)).find(
    ({ id, attributes }) =>
      !known.has(id) && attributes.name === name && attributes.platform === platform,
  );
  signal.throwIfAborted();
  const experiment = made ?? (await api.createExperiment(appId, platform, name, trafficProportion));
  write({
    allExperiments: [experiment, ...allExperiments],
    selectedExperimentId: experiment.id,
  });
  return experiment.id;
}

/** The chosen treatment, or a new one, which an earlier try may have made as with experiments. */
async function currentTreatment(
  { read, write, api, ensureMode }: ExperimentPorts,
  experimentId: string,
  signal: AbortSignal,
): Promise<ASCExperimentTreatment> {
  const known = new Set(read().treatments.map(({ id }) => id));
  const treatments = await api.listTreatments(experimentId);
  signal.throwIfAborted();
  write({ treatments });
  const { selectedTreatmentId, newTreatmentName } = read();
  if (selectedTreatmentId !== undefined) {
    const treatment = treatments.find(({ id }) => id === selectedTreatmentId);
    if (treatment) return treatment;
    throw new WordedError(
      wording("The selected treatment no longer exists. Go back and refresh the experiment."),
    );
  }
  const name = newTreatmentName.trim();
  const made = treatments.find(({ id, attributes }) => !known.has(id) && attributes.name === name);
  if (made) {
    write({ selectedTreatmentId: made.id, newTreatmentName: "" });
    return made;
  }
  // The experiment may have filled up, or have a treatment of that name by now.
  const reason = ASCExperimentDestination.blockingReason(read());
  if (reason) throw new WordedError(reason);
  await ensureMode();
  signal.throwIfAborted();
  const created = await api.createTreatment(experimentId, name);
  write({
    treatments: [...treatments, created],
    selectedTreatmentId: created.id,
    newTreatmentName: "",
  });
  return created;
}
