import { ASCAppStoreVersion } from "#domain/appStoreConnect/records/ASCAppStoreVersion.ts";
import { ASCCustomProductPageVersion } from "#domain/appStoreConnect/records/ASCCustomProductPage.ts";
import { ASCExperimentDestination } from "#domain/appStoreConnect/experiments/ASCExperimentDestination.ts";
import type { ASCPlatform } from "#domain/appStoreConnect/ASCPlatform.ts";
import { ASCDestinationChoices } from "#domain/appStoreConnect/uploadPlan/ASCDestinationChoices.ts";
import { ASCFlowMode } from "#domain/appStoreConnect/uploadPlan/ASCFlowMode.ts";
import { storeMap } from "#domain/store/storeMap.ts";
import { shapeDemo } from "#page/lib/appStoreConnect/shapeDemo.ts";
import { unwrapped } from "#page/lib/appStoreConnect/unwrapped.ts";
import type { FlowChoices } from "./AppStoreUploadFlow.ts";
import type { ExperimentChoices } from "./createExperimentChoices.ts";
import type { FlowContext } from "./createFlowContext.ts";
import { orderedVersions, proposedAppId, proposedVersions } from "./firstChoices.ts";

/** The app, and what of it receives the upload. */
export function createAppChoices(
  context: FlowContext,
  experimentChoices: ExperimentChoices,
): FlowChoices {
  const { get, set, run, data, api, mode, isDemoMode, project } = context;
  const store = host.appStoreConnect;

  async function load(signal: AbortSignal): Promise<void> {
    if (isDemoMode) await shapeDemo(data());
    const apps = await api.listAppsWithVersions();
    signal.throwIfAborted();
    set({ apps, appId: proposedAppId(apps, context.savedAppId, project.name, mode) });
  }

  async function toVersions(signal: AbortSignal): Promise<void> {
    const { appId, surface } = get();
    if (appId === "") return;
    const versions = orderedVersions(await api.listAppStoreVersions(appId), mode);
    signal.throwIfAborted();
    if (!isDemoMode) await host.setProjectAscAppId(project.id, appId);
    signal.throwIfAborted();
    set({
      versions,
      selectedVersions: proposedVersions(versions, data().rows, mode),
      destinations: [],
      metadata: undefined,
      pages: [],
      pageDestinations: [],
      selectedPageId: undefined,
    });
    if (surface === "experiment") await loadExperiments(appId, signal);
    if (surface === "customPage") await loadPages(signal);
    signal.throwIfAborted();
    set({ step: "pickingVersion" });
  }

  async function loadExperiments(appId: string, signal: AbortSignal): Promise<void> {
    const { rows } = data();
    const { preferredPlatform, suggestedTreatmentName, make } = ASCExperimentDestination;
    const platform = preferredPlatform(ASCAppStoreVersion.platforms(get().versions), rows) ?? "IOS";
    set({ experiment: make(project.name) });
    // Only their names matter here: a treatment isn't named like a page.
    const pages = await unwrapped(store.listCustomProductPages(appId)).catch(() => []);
    signal.throwIfAborted();
    const names = pages.map(({ attributes }) => attributes.name);
    const newTreatmentName = suggestedTreatmentName(rows, platform, names) ?? project.name;
    set({ pages, experiment: { ...get().experiment, newTreatmentName } });
    await experimentChoices.load(appId, platform, signal);
  }

  async function loadPages(signal: AbortSignal): Promise<void> {
    const pages = await unwrapped(store.listCustomProductPages(get().appId));
    const versions = await storeMap(pages, (page) => {
      signal.throwIfAborted();
      return unwrapped(store.listCustomProductPageVersions(page.id));
    });
    signal.throwIfAborted();
    const pageDestinations = pages.flatMap((page, index) =>
      versions[index]!.map((version) => ({ page, version })),
    );
    const open = pageDestinations.filter(({ version }) =>
      ASCCustomProductPageVersion.isEditable(version),
    );
    const { selectedPageId } = get();
    const chosen = open.find(({ version }) => version.id === selectedPageId) ?? open[0];
    set({ pages, pageDestinations, selectedPageId: chosen?.version.id });
  }

  /** One whose answer got lost is there all the same: it has come since the versions were read. */
  async function createVersion(appId: string, platform: ASCPlatform, name: string) {
    const known = new Set(get().versions.map(({ id }) => id));
    try {
      return await unwrapped(store.createAppStoreVersion(appId, platform, name, isDemoMode));
    } catch (error) {
      const versions = await api.listAppStoreVersions(appId).catch(() => []);
      const made = versions.find(
        ({ id, attributes }) =>
          !known.has(id) && attributes.platform === platform && attributes.versionString === name,
      );
      if (made) return made;
      throw error;
    }
  }

  const experimentPage = () =>
    ASCExperimentDestination.productPage(get().experiment.platform, get().versions);

  function canAdvance(): boolean {
    const { surface, experiment, pageDestinations, selectedPageId, selectedVersions } = get();
    switch (surface) {
      case "version":
        return selectedVersions.size > 0;
      case "customPage":
        return pageDestinations.some(
          ({ version }) =>
            version.id === selectedPageId && ASCCustomProductPageVersion.isEditable(version),
        );
      case "experiment":
        return Boolean(experimentPage()) && ASCExperimentDestination.canContinue(experiment);
    }
  }

  return {
    load: () => run(load),
    selectApp: (appId) => set({ appId }),
    versions: () => run(toVersions),
    selectVersion(id, selected) {
      const others = [...get().selectedVersions].filter((other) => other !== id);
      set({ selectedVersions: new Set(selected ? [...others, id] : others) });
    },
    createVersion: (platform, versionString) =>
      run(async (signal) => {
        const name = versionString.trim();
        const awaited = ASCDestinationChoices.platformsAwaitingVersion(get().versions, mode);
        if (name === "" || !awaited.includes(platform)) return;
        const version = await createVersion(get().appId, platform, name);
        signal.throwIfAborted();
        const { versions, selectedVersions } = get();
        set({
          versions: [version, ...versions.filter(({ id }) => id !== version.id)],
          ...(ASCFlowMode.isSelectable(version, mode) && {
            selectedVersions: new Set([...selectedVersions, version.id]),
          }),
        });
      }),
    loadPages: () => run(loadPages),
    selectPage: (selectedPageId) => set({ selectedPageId, destinations: [] }),
    canAdvance,

    experimentPage,
    platforms: () => ASCAppStoreVersion.platforms(get().versions),
    editExperiment(patch) {
      if (!get().busy) set({ experiment: { ...get().experiment, ...patch } });
    },
    selectExperiment: (id) => run((signal) => experimentChoices.choose(id, signal)),
    selectExperimentPlatform: (platform) =>
      run((signal) => experimentChoices.selectPlatform(platform, signal)),
    submitExperiment: () => run((signal) => experimentChoices.submit(get().appId, signal)),
    startExperiment: () => run(experimentChoices.start),
  };
}
