import { ASCMetadataEditing } from "#domain/appStoreConnect/metadata/ASCMetadataEditing.ts";
import { AppStoreConnectVersionMetadata } from "#domain/appStoreConnect/metadata/AppStoreConnectVersionMetadata.ts";
import { StringMap } from "#domain/core/StringMap.ts";
import { WordedError } from "#domain/core/WordedError.ts";
import { Wording, wording } from "#domain/core/Wording.ts";
import type { FlowMetadata } from "./AppStoreUploadFlow.ts";
import type { FlowContext } from "./createFlowContext.ts";

/** The listing texts of the chosen versions. `toPlan` goes on to the screenshots. */
export function createMetadataSteps(
  { get, set, run, api, mode, ensureMode }: FlowContext,
  toPlan: (signal: AbortSignal) => Promise<void>,
): FlowMetadata {
  const editMetadata: FlowMetadata["editMetadata"] = (edit) => {
    const { metadata } = get();
    if (metadata) set({ metadata: edit(metadata) });
  };

  return {
    metadata: () =>
      run(async (signal) => {
        const { appId, versions, selectedVersions } = get();
        const chosen = versions.filter(({ id }) => selectedVersions.has(id));
        const [localizations, appInfos] = await Promise.all([
          Promise.all(chosen.map(async ({ id }) => [id, await api.listLocalizations(id)] as const)),
          AppStoreConnectVersionMetadata.editableAppInfoLocalizations(api, appId),
        ]);
        signal.throwIfAborted();
        const metadata = ASCMetadataEditing.build(chosen, StringMap.from(localizations), appInfos);
        set({ metadata, step: "editingMetadata" });
      }),
    editMetadata,
    saveMetadata: () =>
      run(async (signal) => {
        const { metadata } = get();
        if (!metadata) return;
        await ensureMode(wording("Demo mode changed. Close and reopen this wizard before saving."));
        const metadataSummary = await ASCMetadataEditing.save(metadata, api, editMetadata, signal);
        set({ metadataSummary });
        const { errors, fields, notice } = metadataSummary;
        if (errors.length > 0) throw new WordedError(Wording.lines(errors));
        if (mode !== "metadata") return await toPlan(signal);
        if (fields === 0 && notice) throw new WordedError(notice);
        set({ step: "done" });
      }),
  };
}
