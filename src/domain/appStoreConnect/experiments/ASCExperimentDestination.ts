import { type Wording, wording } from "#domain/core/Wording.ts";
import { ASCAppStoreVersionAttributes } from "../records/ASCAppStoreVersion.ts";
import type { ASCAppStoreVersion } from "../records/ASCAppStoreVersion.ts";
import { ASCExperiment } from "./ASCExperiment.ts";
import type { ASCExperimentTreatment } from "./ASCExperimentTreatment.ts";
import type { ASCPlatform } from "../ASCPlatform.ts";
import { preferredPlatform, suggestedTreatmentName } from "./experimentSuggestions.ts";

/** Which treatment of which experiment an upload goes to, while the user chooses it. */
export interface ASCExperimentDestination {
  readonly platform: ASCPlatform;
  /** The experiments of every platform. */
  readonly allExperiments: readonly ASCExperiment[];
  /** Absent for a new experiment, which takes the name and the share of visitors below. */
  readonly selectedExperimentId?: string;
  readonly newExperimentName: string;
  /** The share of the visitors, in per cent. */
  readonly trafficProportion: number;
  /** The chosen experiment's treatments. */
  readonly treatments: readonly ASCExperimentTreatment[];
  /** Absent for a new treatment, which takes the name below. */
  readonly selectedTreatmentId?: string;
  readonly newTreatmentName: string;
  readonly treatmentsError?: Wording;
  /** The experiment whose treatments are on their way. */
  readonly loadingTreatmentsFor?: string;
}

export const ASCExperimentDestination = {
  trafficOptions: [25, 50, 75, 100] as readonly number[],
  make,
  experiments,
  selectedExperiment,
  selectedTreatment,
  defaultExperimentId,
  title,
  canAddTreatment,
  openExperiments: (destination: ASCExperimentDestination): readonly ASCExperiment[] =>
    experiments(destination).filter((experiment) => !ASCExperiment.isFinished(experiment)),
  finishedExperiments: (destination: ASCExperimentDestination): readonly ASCExperiment[] =>
    experiments(destination).filter(ASCExperiment.isFinished),
  treatmentNamed,
  blockingReason,
  canContinue,
  canReview,
  productPage,
  planningVersion,
  suggestedTreatmentName,
  preferredPlatform,
};

function make(projectName: string): ASCExperimentDestination {
  return {
    platform: "IOS",
    allExperiments: [],
    newExperimentName: `${projectName} screenshots`,
    trafficProportion: 50,
    treatments: [],
    newTreatmentName: projectName,
  };
}

/** The experiments of the chosen platform. */
function experiments(destination: ASCExperimentDestination): readonly ASCExperiment[] {
  return destination.allExperiments.filter(
    ({ attributes }) => attributes.platform === destination.platform,
  );
}

function selectedExperiment(destination: ASCExperimentDestination): ASCExperiment | undefined {
  return experiments(destination).find(({ id }) => id === destination.selectedExperimentId);
}

function selectedTreatment(
  destination: ASCExperimentDestination,
): ASCExperimentTreatment | undefined {
  return destination.treatments.find(({ id }) => id === destination.selectedTreatmentId);
}

function defaultExperimentId(destination: ASCExperimentDestination): string | undefined {
  const candidates = experiments(destination);
  return (candidates.find(ASCExperiment.isEditable) ?? candidates.find(ASCExperiment.canStart))?.id;
}

/** "Spring · Dark" */
function title(destination: ASCExperimentDestination): string {
  const experiment =
    selectedExperiment(destination)?.attributes.name ?? destination.newExperimentName.trim();
  const treatment =
    selectedTreatment(destination)?.attributes.name ?? destination.newTreatmentName.trim();
  return `${experiment} · ${treatment}`;
}

function canAddTreatment({ treatments }: ASCExperimentDestination): boolean {
  return treatments.length < ASCExperiment.maxTreatments;
}

function treatmentNamed(
  { treatments }: ASCExperimentDestination,
  name: string,
): ASCExperimentTreatment | undefined {
  const wanted = name.toLowerCase();
  return treatments.find(({ attributes }) => attributes.name?.toLowerCase() === wanted);
}

/** What the user must settle before the upload can go on. */
function blockingReason(destination: ASCExperimentDestination): Wording | undefined {
  const experiment = selectedExperiment(destination);
  if (experiment && !ASCExperiment.isEditable(experiment))
    return ASCExperiment.guidance(experiment);
  if (!experiment && destination.newExperimentName.trim() === "")
    return wording("Name the new experiment.");
  if (destination.treatmentsError !== undefined) return destination.treatmentsError;
  const isLoading = destination.loadingTreatmentsFor !== undefined;
  return selectedTreatment(destination) || isLoading ? undefined : newTreatmentProblem(destination);
}

function newTreatmentProblem(destination: ASCExperimentDestination): Wording | undefined {
  if (!canAddTreatment(destination)) {
    return wording(
      "This experiment already has 3 treatments, the most App Store Connect allows. Choose one to replace.",
    );
  }
  const name = destination.newTreatmentName.trim();
  if (name === "") return wording("Name the new treatment.");
  return treatmentNamed(destination, name)
    ? wording(
        "This experiment already has a treatment with that name. Choose it under Upload to, or pick another name.",
      )
    : undefined;
}

function canContinue(destination: ASCExperimentDestination): boolean {
  return (
    destination.loadingTreatmentsFor === undefined && blockingReason(destination) === undefined
  );
}

/** A review compares with the screenshots that the treatment has: a new one has none. */
function canReview(destination: ASCExperimentDestination): boolean {
  return Boolean(selectedExperiment(destination) && selectedTreatment(destination));
}

/** The version whose page an experiment is tested against: the one in the store, if any is. */
function productPage(
  platform: ASCPlatform,
  versions: readonly ASCAppStoreVersion[],
): ASCAppStoreVersion | undefined {
  const ofPlatform = versions.filter(
    ({ attributes }) => ASCAppStoreVersionAttributes.ascPlatform(attributes) === platform,
  );
  return (
    ofPlatform.find(({ attributes }) => attributes.appStoreState === "READY_FOR_SALE") ??
    ofPlatform[0]
  );
}

/** The product page as rows are planned against it: a treatment takes screenshots while it is open. */
function planningVersion(
  destination: ASCExperimentDestination,
  page: ASCAppStoreVersion,
): ASCAppStoreVersion {
  const experiment = selectedExperiment(destination);
  const locked = experiment && !ASCExperiment.isEditable(experiment);
  return {
    ...page,
    attributes: {
      ...page.attributes,
      platform: destination.platform,
      appStoreState: locked ? experiment.attributes.state : "PREPARE_FOR_SUBMISSION",
    },
  };
}
