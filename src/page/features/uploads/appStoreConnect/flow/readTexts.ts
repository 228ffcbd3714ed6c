/*
 * Fetches the localizations of the selected versions and the app's editable info texts side by
 * side, then builds the edits from both.
 */
import type { ASCMetadataEdits } from "#domain/appStoreConnect/metadata/ASCMetadataEdits.ts";
import { ASCMetadataEditing } from "#domain/appStoreConnect/metadata/ASCMetadataEditing.ts";
import { AppStoreConnectVersionMetadata } from "#domain/appStoreConnect/metadata/AppStoreConnectVersionMetadata.ts";
import { StringMap } from "#domain/core/StringMap.ts";
import type { FlowContext } from "./createFlowContext.ts";

/** The listing texts of the chosen versions, as the store has them. */
export async function readTexts(
  { get, api }: FlowContext,
  signal: AbortSignal,
): Promise<ASCMetadataEdits> {
  const { appId, versions, selectedVersions } = get();
  const chosen = versions.filter(({ id }) => selectedVersions.has(id));
  // Each list is paired with its version's id, which becomes its key in the map below. One failed
  // request rejects the whole read.
  const [localizations, appInfos] = await Promise.all([
    Promise.all(chosen.map(async ({ id }) => [id, await api.listLocalizations(id)] as const)),
    AppStoreConnectVersionMetadata.editableAppInfoLocalizations(api, appId),
  ]);
  // No edits are built once the read has been aborted.
  signal.throwIfAborted();
  return ASCMetadataEditing.build(chosen, StringMap.from(localizations), appInfos);
}
