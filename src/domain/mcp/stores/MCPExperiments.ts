/*
 * Lists, submits and starts experiments, and finds the treatment that pictures are meant for.
 * Submitting and starting keep one order: confirmation, loading, a check of the state, then the
 * call that changes the store, so that a refusal leaves the store as it was. Refusals over an
 * experiment's state are worded in one place. Listing and finding both go through the experiments
 * in the same reversed order.
 */
import type { ASCAppStoreVersionLocalization } from "#domain/appStoreConnect/records/ASCAppStoreVersionLocalization.ts";
import { ASCExperiment } from "#domain/appStoreConnect/experiments/ASCExperiment.ts";
import type { ASCExperimentApi } from "#domain/appStoreConnect/experiments/ASCExperimentApi.ts";
import { ASCExperimentDestination } from "#domain/appStoreConnect/experiments/ASCExperimentDestination.ts";
import type {
  ASCExperimentTreatment,
  ASCTreatmentLocalization,
} from "#domain/appStoreConnect/experiments/ASCExperimentTreatment.ts";
import type { ASCVersionApi } from "#domain/appStoreConnect/ASCVersionApi.ts";
import { Wording } from "#domain/core/Wording.ts";
import { storeMap } from "#domain/store/storeMap.ts";
import type { MCPArguments } from "../MCPArguments.ts";
import type { MCPPayload } from "../MCPResultEncoding.ts";
import { MCPToolError } from "../MCPToolError.ts";
import {
  experimentName,
  experimentPlatform,
  experimentSummary,
  requirePlatform,
  requireProductPage,
} from "./experimentSummary.ts";
import { prepareTreatment } from "./prepareTreatment.ts";
import { requireConfirmation } from "./requireConfirmation.ts";

type Api = ASCExperimentApi & ASCVersionApi;

/** A treatment that receives pictures. */
export interface MCPTreatmentDestination {
  readonly experiment: ASCExperiment;
  readonly treatment: ASCExperimentTreatment;
  /** All treatments of the experiment, this one among them. */
  readonly siblings: readonly ASCExperimentTreatment[];
  /** The product page's localizations: a treatment can have no other languages. */
  readonly pageLocalizations: readonly ASCAppStoreVersionLocalization[];
  readonly localizations: readonly ASCTreatmentLocalization[];
}

/** Product page experiments, as agents run them. */
export const MCPExperiments = { list, prepare: prepareTreatment, submit, start, destination };

async function list(api: Api, appId: string, args: MCPArguments): Promise<MCPPayload> {
  const platform = args.string("platform");
  // Without a platform all experiments stay. One that matches none gives an empty list, not an
  // error.
  const experiments = (await newestFirst(api, appId)).filter(
    ({ attributes }) => !platform || attributes.platform === platform,
  );
  // Loaded once and shared by all the summaries, instead of once per experiment.
  const versions = await api.listAppStoreVersions(appId);
  const summaries = await storeMap(experiments, async (experiment) => {
    // An experiment whose platform isn't known gets no product page, but is still listed with its
    // treatments.
    const known = experimentPlatform(experiment);
    return experimentSummary(experiment, {
      treatments: await api.listTreatments(experiment.id),
      productPage: known && ASCExperimentDestination.productPage(known, versions),
    });
  });
  return { app_id: appId, experiments: summaries };
}

async function submit(api: Api, appId: string, args: MCPArguments): Promise<MCPPayload> {
  // Comes before the first request, so an unconfirmed call never reaches the store.
  requireConfirmation(args, "this submits the experiment to App Review");
  const experiment = await api.experiment(args.requiredString("experiment_id"));
  if (!ASCExperiment.isEditable(experiment)) throw unavailable(experiment, "it can't be submitted");
  await api.submitExperimentForReview(appId, requirePlatform(experiment), experiment.id);
  // The submission stands, whatever the store says of it now. It may need a while to show it.
  const fresh = await api.experiment(experiment.id).catch(() => experiment);
  // The experiment was editable before the submission. If the fresh copy still is, either the
  // store lags behind or reading it failed and the old copy took its place. Both cases are told as
  // submitted; otherwise an agent might submit again.
  return experimentSummary(
    ASCExperiment.isEditable(fresh) ? ASCExperiment.submitted(experiment) : fresh,
  );
}

async function start(api: ASCExperimentApi, args: MCPArguments): Promise<MCPPayload> {
  requireConfirmation(args, "this shows the experiment's treatments to live App Store traffic");
  const experiment = await api.experiment(args.requiredString("experiment_id"));
  // Starting has a condition of its own: being editable, which submitting asks for, isn't what is
  // checked here.
  if (!ASCExperiment.canStart(experiment)) throw unavailable(experiment, "it can't start");
  return experimentSummary(await api.startExperiment(experiment.id));
}

/** The treatment with this id, in whichever experiment of the app it is. */
async function destination(
  api: Api,
  appId: string,
  treatmentId: string,
): Promise<MCPTreatmentDestination> {
  // Treatments are listed one experiment at a time and the search ends at the first match, so a
  // treatment of a recent experiment costs few requests.
  for (const experiment of await newestFirst(api, appId)) {
    const siblings = await api.listTreatments(experiment.id);
    const treatment = siblings.find(({ id }) => id === treatmentId);
    if (!treatment) continue;
    // Checked only once the treatment is found, so locked experiments that don't hold it are
    // passed over. A locked one that does ends the search with its reason, not with "not found".
    if (!ASCExperiment.isEditable(experiment)) {
      const name = `Experiment ${experimentName(experiment)}`;
      throw unavailable(experiment, "its screenshots can't change", name);
    }
    const platform = requirePlatform(experiment);
    // A missing product page is refused here, before any localizations are requested.
    const page = requireProductPage(appId, platform, await api.listAppStoreVersions(appId));
    return {
      experiment,
      treatment,
      siblings,
      pageLocalizations: await api.listLocalizations(page.id),
      localizations: await api.listTreatmentLocalizations(treatment.id),
    };
  }
  throw MCPToolError.expected(
    `Experiment treatment ${treatmentId} not found in app ${appId} — list_app_store_experiments lists them.`,
  );
}

async function newestFirst(api: Api, appId: string): Promise<readonly ASCExperiment[]> {
  // Puts the newest first only as long as the API lists the oldest first. The copy leaves the
  // API's own array untouched.
  return (await api.listExperiments(appId)).toReversed();
}

/**
 * Returns the error for the caller to throw. The name can be replaced because an agent that asked
 * for a treatment never named the experiment: there the message begins with "Experiment" and its
 * name. With a status text of "running", a start is refused as "… is running, so it can't start."
 * and the guidance follows.
 */
function unavailable(
  experiment: ASCExperiment,
  consequence: string,
  name = experimentName(experiment),
): MCPToolError {
  const status = Wording.english(ASCExperiment.statusText(experiment));
  const guidance = Wording.english(ASCExperiment.guidance(experiment));
  return MCPToolError.expected(`${name} is ${status}, so ${consequence}. ${guidance}`);
}
