import { STORE_CONCURRENCY } from "#domain/store/storeMap.ts";
import { StoreCallError } from "#domain/store/StoreCallError.ts";
import { ASCAppInfo } from "../records/ASCAppInfo.ts";
import type { ASCAppInfoLocalization } from "../records/ASCAppInfoLocalization.ts";
import type { ASCAppStoreVersionLocalization } from "../records/ASCAppStoreVersionLocalization.ts";
import type { ASCChanges, ASCMetadataApi } from "./ASCMetadataApi.ts";

/** How listing texts are read and written past what the store is known to refuse. */
export const AppStoreConnectVersionMetadata = {
  /** Each localization is a request of its own, and the store counts them by the hour. */
  WRITE_CONCURRENCY: STORE_CONCURRENCY,
  editableAppInfoLocalizations,
  patchLocalization,
  createLocalization,
};

/** The store keeps one app info for the app as it is sold, and one for the next version. */
async function editableAppInfoLocalizations(
  api: Pick<ASCMetadataApi, "listAppInfos" | "listAppInfoLocalizations">,
  appId: string,
): Promise<readonly ASCAppInfoLocalization[]> {
  const infos = await api.listAppInfos(appId);
  const info = infos.find(ASCAppInfo.isEditable) ?? infos[0];
  return info ? api.listAppInfoLocalizations(info.id) : [];
}

interface Patched {
  /** The changes that the store took. */
  readonly saved: ASCChanges;
  /** Why it didn't take the release notes. */
  readonly refusal?: StoreCallError;
}

/** The first version of an app can't have release notes. The other changes are saved without them. */
async function patchLocalization(
  api: Pick<ASCMetadataApi, "updateVersionLocalization">,
  localizationId: string,
  changes: ASCChanges,
): Promise<Patched> {
  try {
    await api.updateVersionLocalization(localizationId, changes);
    return { saved: changes };
  } catch (error) {
    const { whatsNew, ...others } = changes;
    if (whatsNew === undefined || !refuses(error, [409], "whatsNew")) throw error;
    if (Object.keys(others).length > 0) {
      await api.updateVersionLocalization(localizationId, others);
    }
    return { saved: others, refusal: error };
  }
}

/** Some versions take a new language only with its texts: those that the store asks for are sent. */
async function createLocalization(
  api: Pick<ASCMetadataApi, "createVersionLocalization">,
  versionId: string,
  locale: string,
  fallbackAttributes: ASCChanges,
): Promise<ASCAppStoreVersionLocalization> {
  try {
    return await api.createVersionLocalization(versionId, locale);
  } catch (error) {
    const demanded = Object.entries(fallbackAttributes).filter(([key]) =>
      refuses(error, [400, 409], key),
    );
    if (demanded.length === 0) throw error;
    return api.createVersionLocalization(versionId, locale, Object.fromEntries(demanded));
  }
}

function refuses(
  error: unknown,
  statuses: readonly number[],
  attribute: string,
): error is StoreCallError {
  return (
    error instanceof StoreCallError &&
    error.failure.kind === "http" &&
    statuses.includes(error.failure.status) &&
    error.failure.message.includes(attribute)
  );
}
