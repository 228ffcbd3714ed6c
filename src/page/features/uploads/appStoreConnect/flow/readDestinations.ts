/*
 * Reads afresh from the store what the rows can be uploaded to, with a reader of its own for each
 * surface: chosen versions, a custom product page version or an experiment's treatment. A reader
 * takes the choices from the flow state, fetches the localizations and returns destinations of one
 * common shape, along with page names for the planning. When the custom page version or the
 * experiment turns out to be unusable, its reader empties the destinations in the state and throws
 * a worded error.
 */
import { ASCCustomProductPageVersion } from "#domain/appStoreConnect/records/ASCCustomProductPage.ts";
import { ASCExperimentDestination } from "#domain/appStoreConnect/experiments/ASCExperimentDestination.ts";
import { ASCCustomProductPageDestination } from "#domain/appStoreConnect/uploadPlan/ASCCustomProductPageDestination.ts";
import type { ASCDestinationPlan } from "#domain/appStoreConnect/uploadPlan/ASCDestinationPlan.ts";
import type { PageNames } from "#domain/appStoreConnect/uploadPlan/defaultEnabledRowIds.ts";
import { WordedError } from "#domain/core/WordedError.ts";
import { wording } from "#domain/core/Wording.ts";
import { unwrapped } from "#page/lib/appStoreConnect/unwrapped.ts";
import type { AppStoreSurface } from "./AppStoreUploadFlowState.ts";
import type { ExperimentChoices } from "./createExperimentChoices.ts";
import type { FlowContext } from "./createFlowContext.ts";

interface Reading extends FlowContext {
  readonly experimentChoices: ExperimentChoices;
  readonly signal: AbortSignal;
}

type Destination = Omit<ASCDestinationPlan, "rowPlans">;

/** What receives the upload, as the store has it. */
export interface Destinations {
  readonly destinations: readonly Destination[];
  readonly page: PageNames;
}

export async function readDestinations(reading: Reading): Promise<Destinations> {
  // The surface is looked up once, so a change of surface during the read does not switch readers.
  // The check below then stops an aborted read from handing on its result.
  const found = await READERS[reading.get().surface](reading);
  reading.signal.throwIfAborted();
  return found;
}

/**
 * The Record type requires a reader for each surface, so a new member of AppStoreSurface fails to
 * compile until it is added here.
 */
const READERS: Readonly<Record<AppStoreSurface, (reading: Reading) => Promise<Destinations>>> = {
  version: ofVersions,
  customPage: ofCustomPage,
  experiment: ofExperiment,
};

async function ofVersions({ get, api }: Reading) {
  const { versions, selectedVersions, pages } = get();
  // The result follows the order of the versions, not that of the selection. An empty selection
  // gives no destinations rather than an error.
  const chosen = versions.filter(({ id }) => selectedVersions.has(id));
  const destinations = await Promise.all(
    chosen.map(async (version): Promise<Destination> => {
      const localizations = await api.listLocalizations(version.id);
      return { id: version.id, version, localizations, parentKind: "versionLocalization" };
    }),
  );
  return { destinations, page: { allNames: pages.map(({ attributes }) => attributes.name) } };
}

async function ofCustomPage({ get, set, signal }: Reading) {
  const { pageDestinations, selectedPageId, pages } = get();
  const chosen = pageDestinations.find(({ version }) => version.id === selectedPageId);
  if (!chosen) throw new WordedError(wording("Choose an editable Custom Product Page version."));
  const store = host.appStoreConnect;
  // Asked for again, because the version in the state may have stopped being editable since it was
  // loaded.
  const versions = await unwrapped(store.listCustomProductPageVersions(chosen.page.id));
  signal.throwIfAborted();
  const version = versions.find(({ id }) => id === selectedPageId);
  if (!version || !ASCCustomProductPageVersion.isEditable(version)) {
    // Cleared before the throw, so that no earlier destinations stay in the state beside the
    // error.
    set({ destinations: [] });
    throw new WordedError(
      wording(
        "This Custom Product Page version is no longer editable. Go back and refresh App Store data.",
      ),
    );
  }
  const { name } = chosen.page.attributes;
  const destination: Destination = {
    id: version.id,
    version: ASCCustomProductPageDestination.planningVersion({ ...chosen, version }),
    localizations: await unwrapped(store.listCustomProductPageLocalizations(version.id)),
    parentKind: "customProductPageLocalization",
    customProductPageName: name,
  };
  return {
    destinations: [destination],
    page: { name, allNames: pages.map(({ attributes }) => attributes.name) },
  };
}

async function ofExperiment({ get, set, api, experimentChoices, signal }: Reading) {
  const { platform } = get().experiment;
  const productPage = ASCExperimentDestination.productPage(platform, get().versions);
  if (!productPage) {
    throw new WordedError(
      wording("This app has no version on the App Store for this experiment's platform."),
    );
  }
  // The refresh has to come before the next get(): an experiment taken from the state earlier
  // would still hold the old choices.
  await experimentChoices.refresh(signal);
  const { experiment, pages } = get();
  if (!ASCExperimentDestination.canContinue(experiment)) {
    set({ destinations: [] });
    const reason = ASCExperimentDestination.blockingReason(experiment);
    // There may be no blocking reason even though the experiment cannot continue; the message
    // about loading then stands in.
    throw new WordedError(reason ?? wording("Wait for the treatments to load."));
  }
  // An existing treatment's name goes before the typed one. With none selected, typing " Blue "
  // gives the name "Blue" and an id that ends in "|blue".
  const name =
    ASCExperimentDestination.selectedTreatment(experiment)?.attributes.name ??
    experiment.newTreatmentName.trim();
  const destination: Destination = {
    // Another treatment is another destination, with choices of its own.
    id: `experiment|${productPage.id}|${name.toLowerCase()}`,
    version: ASCExperimentDestination.planningVersion(experiment, productPage),
    localizations: await api.listLocalizations(productPage.id),
    parentKind: "treatmentLocalization",
    destinationName: ASCExperimentDestination.title(experiment),
  };
  // Treatments without a name are dropped here, as flatMap adds nothing for an empty array.
  const treatments = experiment.treatments.flatMap(({ attributes }) => attributes.name ?? []);
  const allNames = [...treatments, ...pages.map(({ attributes }) => attributes.name)];
  return { destinations: [destination], page: { name, allNames } };
}
