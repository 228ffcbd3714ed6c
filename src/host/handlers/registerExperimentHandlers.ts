/*
 * Serves the experiment, treatment and creative asset calls of App Store Connect. Each handler
 * hands its demo flag and a function to one local helper, which checks the flag, gets the API for
 * that mode and then runs the function. Arguments are checked inside that function, so a mismatch
 * of modes shows before a bad argument does.
 */
import { StoreResult } from "#domain/store/StoreResult.ts";
import { handleServices } from "../handleServices.ts";
import type { DesktopShell } from "../shell/DesktopShell.ts";
import type { AppStoreConnectApi } from "../stores/appStoreConnect/createAppStoreConnectApi.ts";
import type { AppStoreConnectService } from "../stores/appStoreConnect/createAppStoreConnectService.ts";
import { callCreativeAsset } from "./callCreativeAsset.ts";
import { platformOf, textOf } from "./storeArguments.ts";

/** The services of `host.appStoreConnect` whose callers must always name the mode they planned in. */
export function registerExperimentHandlers(
  shell: DesktopShell,
  service: AppStoreConnectService,
): void {
  async function call<T>(
    demo: unknown,
    run: (api: AppStoreConnectApi) => Promise<T>,
  ): Promise<StoreResult<T>> {
    // Thrown outside StoreResult.of, so a missing flag rejects the request instead of coming back
    // as data. A value that the page leaves out arrives as undefined and is refused here, reads
    // included.
    if (typeof demo !== "boolean") throw new Error("Missing experiment demo mode");
    return await StoreResult.of(async () => await run(await service.api(demo)));
  }

  handleServices(shell, {
    appStoreConnect: {
      listExperiments: (appId, demo) =>
        call(demo, (api) => api.listExperiments(textOf(appId, "app id"))),
      experiment: (id, demo) => call(demo, (api) => api.experiment(textOf(id, "experiment id"))),
      createExperiment: (appId, platform, name, trafficProportion, demo) =>
        call(demo, (api) => {
          // Checked before the call is put together, so a bad proportion is reported ahead of a
          // bad app id or name.
          const traffic = trafficOf(trafficProportion);
          return api.createExperiment(
            textOf(appId, "app id"),
            platformOf(platform),
            textOf(name, "experiment name"),
            traffic,
          );
        }),
      startExperiment: (id, demo) =>
        call(demo, (api) => api.startExperiment(textOf(id, "experiment id"))),
      listTreatments: (experimentId, demo) =>
        call(demo, (api) => api.listTreatments(textOf(experimentId, "experiment id"))),
      createTreatment: (experimentId, name, demo) =>
        call(demo, (api) =>
          api.createTreatment(
            textOf(experimentId, "experiment id"),
            textOf(name, "treatment name"),
          ),
        ),
      listTreatmentLocalizations: (treatmentId, demo) =>
        call(demo, (api) => api.listTreatmentLocalizations(textOf(treatmentId, "treatment id"))),
      createTreatmentLocalization: (treatmentId, locale, demo) =>
        call(demo, (api) =>
          api.createTreatmentLocalization(
            textOf(treatmentId, "treatment id"),
            textOf(locale, "locale"),
          ),
        ),
      submitExperimentForReview: (appId, platform, experimentId, demo) =>
        call(demo, (api) =>
          api.submitExperimentForReview(
            textOf(appId, "app id"),
            platformOf(platform),
            textOf(experimentId, "experiment id"),
          ),
        ),
      // One service carries a whole family of operations; the request itself names the one to run.
      creativeAsset: (request, demo) => call(demo, (api) => callCreativeAsset(api, request)),
    },
  });
}

/**
 * Whatever isn't an integer becomes 0 and so falls out of the range: "50" and 12.5 are refused
 * like 0 and 101, while 1 and 100 pass.
 */
function trafficOf(value: unknown): number {
  const percent = Number.isInteger(value) ? Number(value) : 0;
  if (percent < 1 || percent > 100) {
    throw new Error("Traffic proportion must be between 1 and 100.");
  }
  return percent;
}
