import type { StringMap } from "#domain/core/StringMap.ts";
import { ASCAppInfoLocaleDraft } from "./ASCAppInfoLocaleDraft.ts";
import { ASCVersionLocaleDraft } from "./ASCVersionLocaleDraft.ts";

/** The listing texts of some versions while the user edits them. */
export interface ASCMetadataEdits {
  readonly versions: readonly ASCVersionLocaleDraft[];
  /** Of the app as a whole. */
  readonly appInfos: readonly ASCAppInfoLocaleDraft[];
  /** By version. */
  readonly copyrights: StringMap<string>;
  readonly originalCopyrights: StringMap<string>;
}

export const ASCMetadataEdits = { changed, hasChanges, withinLimits };

interface Changed {
  readonly versions: readonly ASCVersionLocaleDraft[];
  readonly appInfos: readonly ASCAppInfoLocaleDraft[];
  readonly copyrights: readonly (readonly [versionId: string, text: string])[];
}

/** What the store doesn't have yet. */
function changed(edits: ASCMetadataEdits): Changed {
  return {
    versions: edits.versions.filter(ASCVersionLocaleDraft.isChanged),
    appInfos: edits.appInfos.filter(ASCAppInfoLocaleDraft.isChanged),
    copyrights: Object.entries(edits.copyrights).filter(
      ([versionId, text]) => text !== (edits.originalCopyrights[versionId] ?? ""),
    ),
  };
}

function hasChanges(edits: ASCMetadataEdits): boolean {
  return Object.values(changed(edits)).some((changes) => changes.length > 0);
}

/** A text that the store already has too long doesn't count until it is edited. */
function withinLimits(edits: ASCMetadataEdits): boolean {
  const { versions, appInfos } = changed(edits);
  return !(
    versions.some(ASCVersionLocaleDraft.exceedsLimits) ||
    appInfos.some(ASCAppInfoLocaleDraft.exceedsLimits)
  );
}
