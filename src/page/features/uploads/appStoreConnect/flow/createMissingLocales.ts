import { AppStoreConnectVersionMetadata } from "#domain/appStoreConnect/metadata/AppStoreConnectVersionMetadata.ts";
import { ASCDestinationChoices } from "#domain/appStoreConnect/uploadPlan/ASCDestinationChoices.ts";
import type { ASCDestinationPlan } from "#domain/appStoreConnect/uploadPlan/ASCDestinationPlan.ts";
import { failureWording } from "#domain/core/WordedError.ts";
import { StringMap } from "#domain/core/StringMap.ts";
import { storeMap } from "#domain/store/storeMap.ts";
import { unwrapped } from "#page/lib/appStoreConnect/unwrapped.ts";
import { AppStoreUploadFlowState } from "./AppStoreUploadFlowState.ts";
import type { FlowContext } from "./createFlowContext.ts";

/**
 * Gives the destination the project's languages that it lacks, or that one. A language that the store
 * refuses says so in the state; the others go on.
 */
export async function createMissingLocales(
  { get, set, api, data, isDemoMode }: FlowContext,
  destination: ASCDestinationPlan,
  projectCode: string | undefined,
  signal: AbortSignal,
): Promise<void> {
  const baseCode = data().localeState?.locales[0]?.code ?? "en";
  const copy = ASCDestinationChoices.fallbackCopy(destination, baseCode);
  const missing = ASCDestinationChoices.missingLocales(destination);
  const wanted = missing.filter(
    (locale) => projectCode === undefined || locale.projectCode === projectCode,
  );
  const create = (storeCode: string): Promise<unknown> =>
    destination.parentKind === "customProductPageLocalization"
      ? unwrapped(
          host.appStoreConnect.createCustomProductPageLocalization(
            destination.id,
            storeCode,
            isDemoMode,
          ),
        )
      : AppStoreConnectVersionMetadata.createLocalization(
          api,
          destination.version.id,
          storeCode,
          copy,
        );

  await storeMap(wanted, async (locale) => {
    if (signal.aborted) return;
    const key = AppStoreUploadFlowState.localeErrorKey(destination.id, locale.projectCode);
    set({ localeErrors: StringMap.without(get().localeErrors, key) });
    await create(locale.storeCode).catch((error: unknown) =>
      set({ localeErrors: StringMap.with(get().localeErrors, key, failureWording(error)) }),
    );
  });
}
