import { ASCMetadataEditing } from "#domain/appStoreConnect/metadata/ASCMetadataEditing.ts";
import { WordedError } from "#domain/core/WordedError.ts";
import { Wording, wording } from "#domain/core/Wording.ts";
import type { FlowMetadata } from "./AppStoreUploadFlow.ts";
import type { AppStoreUploadFlowState } from "./AppStoreUploadFlowState.ts";
import type { FlowContext } from "./createFlowContext.ts";
import { readTexts } from "./readTexts.ts";

/** The listing texts of the chosen versions. `toPlan` goes on to the screenshots. */
export function createMetadataSteps(
  context: FlowContext,
  toPlan: (signal: AbortSignal) => Promise<void>,
): FlowMetadata {
  const { get, set, run, api, mode, ensureMode } = context;
  const editMetadata: FlowMetadata["editMetadata"] = (edit) => {
    const { metadata } = get();
    if (metadata) set({ metadata: edit(metadata) });
  };

  return {
    metadata: () =>
      run(async (signal) => {
        set({ metadata: await readTexts(context, signal), step: "editingMetadata" });
      }),
    editMetadata,
    saveMetadata: () =>
      run(async (signal) => {
        const { metadata } = get();
        if (!metadata) return;
        await ensureMode(wording("Demo mode changed. Close and reopen this wizard before saving."));
        const metadataSummary = await ASCMetadataEditing.save(metadata, api, editMetadata, signal);
        set({ metadataSummary, versions: withSavedCopyrights(get()) });
        const { errors, fields, notice } = metadataSummary;
        if (errors.length > 0) throw new WordedError(Wording.lines(errors));
        if (mode !== "metadata") return await toPlan(signal);
        if (fields === 0 && notice) throw new WordedError(notice);
        set({ step: "done" });
      }),
  };
}

/** The versions as a way back and forth finds them: their copyrights are read with them, not with the texts. */
function withSavedCopyrights({ versions, metadata }: AppStoreUploadFlowState) {
  return versions.map((version) => {
    const copyright = metadata?.originalCopyrights[version.id] ?? version.attributes.copyright;
    return { ...version, attributes: { ...version.attributes, copyright } };
  });
}
