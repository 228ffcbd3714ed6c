/*
 * Brings an experiment and one of its treatments to the point where the treatment has a
 * localization for each language of the product page. The arguments name each of the two by id or
 * by name, and both are resolved together with the product page while the store is only being
 * read. Creation follows in the order of dependence: experiment, treatment, localizations. What
 * already exists is reused, so only the gaps are filled, and the answer tells which parts are new.
 */
import { ASCExperiment } from "#domain/appStoreConnect/experiments/ASCExperiment.ts";
import type { ASCExperimentApi } from "#domain/appStoreConnect/experiments/ASCExperimentApi.ts";
import { ASCExperimentDestination } from "#domain/appStoreConnect/experiments/ASCExperimentDestination.ts";
import type { ASCExperimentTreatment } from "#domain/appStoreConnect/experiments/ASCExperimentTreatment.ts";
import { ASC_PLATFORMS, ASCPlatform } from "#domain/appStoreConnect/ASCPlatform.ts";
import type { ASCVersionApi } from "#domain/appStoreConnect/ASCVersionApi.ts";
import { Wording } from "#domain/core/Wording.ts";
import { storeMap } from "#domain/store/storeMap.ts";
import type { MCPArguments } from "../MCPArguments.ts";
import type { MCPPayload } from "../MCPResultEncoding.ts";
import { MCPToolError } from "../MCPToolError.ts";
import {
  experimentSummary,
  requirePlatform,
  requireProductPage,
  treatmentName,
} from "./experimentSummary.ts";
import { requireConfirmation } from "./requireConfirmation.ts";

type Api = ASCExperimentApi & ASCVersionApi;

/** An experiment of the store, or what a new one is made of. */
interface ChosenExperiment {
  /**
   * Known before the experiment exists, so that the product page can be found and checked before
   * anything is created.
   */
  readonly platform: ASCPlatform;
  /**
   * Present only for an experiment found in the store. Its absence is what leads to creation and
   * to experiment_created being true.
   */
  readonly existing?: ASCExperiment;
  /**
   * A function and not a promise, because a promise would mean that the request had already been
   * sent while later checks could still refuse the call.
   */
  readonly create: () => Promise<ASCExperiment>;
}

/**
 * Makes a treatment ready for screenshots in every language of the product page. What is missing is
 * created, after all that could be refused was checked.
 */
export async function prepareTreatment(
  api: Api,
  appId: string,
  args: MCPArguments,
): Promise<MCPPayload> {
  requireConfirmation(
    args,
    "this creates experiments, treatments and localizations in App Store Connect",
  );
  const wantedExperiment = eitherOf(args, "experiment_id", "experiment_name");
  const wantedTreatment = eitherOf(args, "treatment_id", "treatment_name");
  const { platform, existing, create } =
    wantedExperiment.id === undefined
      ? newExperiment(api, appId, args, wantedExperiment.name)
      : await existingExperiment(api, appId, args, wantedExperiment.id);
  // An experiment that is yet to be made has no id to ask with and no treatments. A treatment_id
  // given along with experiment_name is therefore refused by chooseTreatment, while a
  // treatment_name leads to a new treatment.
  const treatments = existing ? await api.listTreatments(existing.id) : [];
  const known = chooseTreatment(treatments, wantedTreatment);
  const productPage = requireProductPage(appId, platform, await api.listAppStoreVersions(appId));
  const pageLocalizations = await api.listLocalizations(productPage.id);
  if (pageLocalizations.length === 0) {
    const page = `The ${ASCPlatform.displayName(platform)} product page`;
    throw MCPToolError.expected(`${page} has no localizations for a treatment to use.`);
  }

  // Writing starts here, so a new check that can refuse the call belongs above this line. Each
  // step needs the id from the one before it, and an error midway leaves in the store what was
  // already created.
  const experiment = existing ?? (await create());
  // The name is there whenever known is undefined, since chooseTreatment throws for an id that it
  // can't find. The fallback only satisfies the type.
  const treatment = known ?? (await api.createTreatment(experiment.id, wantedTreatment.name ?? ""));
  // Asked for a new treatment as well, so that a language it already holds isn't created again.
  const held = await api.listTreatmentLocalizations(treatment.id);
  // What remains are the page's languages that the treatment lacks, compared by exact locale. A
  // page in en-US, de-DE and de-AT and a treatment with en-US leave de-DE and de-AT to create; if
  // nothing remains, nothing is created.
  const locales = new Set(pageLocalizations.map(({ attributes }) => attributes.locale));
  for (const { attributes } of held) locales.delete(attributes.locale);
  const added = await storeMap([...locales], (locale) =>
    api.createTreatmentLocalization(treatment.id, locale),
  );
  // The list of treatments was read before the creation and isn't read again, so a new treatment
  // has to be appended by hand for the summary to count it.
  return {
    app_id: appId,
    experiment: experimentSummary(experiment, {
      treatments: known ? treatments : [...treatments, treatment],
      productPage,
    }),
    treatment_id: treatment.id,
    // The same, under the name that the upload tools take it by: without it they'd use the versions.
    experiment_treatment_id: treatment.id,
    treatment_name: treatmentName(treatment),
    experiment_created: !existing,
    treatment_created: !known,
    locales: [...held, ...added]
      .map(({ id, attributes }) => ({ locale: attributes.locale, localization_id: id }))
      .sort((a, b) => (a.locale < b.locale ? -1 : 1)),
  };
}

/**
 * The undefined counterparts let TypeScript conclude from id === undefined that the name is a
 * string, which the call of newExperiment relies on.
 */
type IdOrName =
  | { readonly id: string; readonly name?: undefined }
  | { readonly id?: undefined; readonly name: string };

function eitherOf(args: MCPArguments, idKey: string, nameKey: string): IdOrName {
  // After trimming, a text of blanks is empty and counts as not given, so a blank id beside a real
  // name is no conflict.
  const id = args.string(idKey)?.trim();
  const name = args.string(nameKey)?.trim();
  if (id && name) {
    const why = `pass either ${idKey} or ${nameKey}, not both`;
    throw MCPToolError.invalidArgument(nameKey, why);
  }
  if (id) return { id };
  if (name) return { name };
  throw MCPToolError.missingArgument(`${idKey} or ${nameKey}`);
}

async function existingExperiment(
  api: Api,
  appId: string,
  args: MCPArguments,
  id: string,
): Promise<ChosenExperiment> {
  // Both are settings for creation. If they were ignored, the agent could believe that the
  // existing experiment had been changed.
  const misplaced = ["platform", "traffic_proportion"].find((key) => args.has(key));
  if (misplaced !== undefined) {
    const why = "only applies to a new experiment (experiment_name)";
    throw MCPToolError.invalidArgument(misplaced, why);
  }
  // Searching the app's own list means that an experiment of another app is refused as not found.
  const existing = (await api.listExperiments(appId)).find((experiment) => experiment.id === id);
  if (!existing) {
    throw MCPToolError.expected(
      `Experiment ${id} not found in app ${appId} — list_app_store_experiments lists them.`,
    );
  }
  if (!ASCExperiment.isEditable(existing)) {
    throw MCPToolError.expected(Wording.english(ASCExperiment.guidance(existing)));
  }
  // With existing set, prepareTreatment never calls create; it is given to complete the interface.
  return { platform: requirePlatform(existing), existing, create: async () => existing };
}

/**
 * Checks the settings and sends nothing. The request waits in the returned create, which holds on
 * to the checked values.
 */
function newExperiment(
  api: Api,
  appId: string,
  args: MCPArguments,
  name: string,
): ChosenExperiment {
  const given = args.string("platform");
  if (!given) throw MCPToolError.missingArgument("platform (for the new experiment)");
  const platform = ASC_PLATFORMS.find((known) => known === given);
  if (!platform) throw MCPToolError.invalidArgument("platform", "unsupported platform");
  const traffic = args.int("traffic_proportion");
  // Compared with undefined so that 0 counts as given and is then judged by the allowed options,
  // not reported as missing.
  if (traffic === undefined) {
    throw MCPToolError.missingArgument("traffic_proportion (for the new experiment)");
  }
  if (!ASCExperimentDestination.trafficOptions.includes(traffic)) {
    throw MCPToolError.invalidArgument("traffic_proportion", "must be 25, 50, 75 or 100");
  }
  return { platform, create: () => api.createExperiment(appId, platform, name, traffic) };
}

/** None where a new one is to be made. */
function chooseTreatment(
  treatments: readonly ASCExperimentTreatment[],
  { id, name }: IdOrName,
): ASCExperimentTreatment | undefined {
  // Names match regardless of case, so "dark" finds the treatment "Dark" and no second one is
  // made. When the search goes by id, this is undefined and isn't used.
  const wanted = name?.toLowerCase();
  const treatment = treatments.find((known) =>
    id === undefined ? known.attributes.name?.toLowerCase() === wanted : known.id === id,
  );
  if (treatment) return treatment;
  if (id !== undefined) {
    throw MCPToolError.expected(
      `Treatment ${id} is not in this experiment — list_app_store_experiments lists its treatments.`,
    );
  }
  // Reached only when a new treatment is needed, so a full experiment still accepts a call for one
  // that it already has.
  if (treatments.length >= ASCExperiment.maxTreatments) {
    throw MCPToolError.expected(
      "This experiment already has 3 treatments, the most App Store Connect allows. Choose one to replace.",
    );
  }
  return undefined;
}
