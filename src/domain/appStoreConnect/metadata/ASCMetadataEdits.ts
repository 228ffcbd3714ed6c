import { Wording, wording } from "#domain/core/Wording.ts";
import type { StringMap } from "#domain/core/StringMap.ts";
import { ASCAppInfoLocaleDraft } from "./ASCAppInfoLocaleDraft.ts";
import { ASCVersionLocaleDraft } from "./ASCVersionLocaleDraft.ts";

/** The listing texts of some versions while the user edits them. */
export interface ASCMetadataEdits {
  readonly versions: readonly ASCVersionLocaleDraft[];
  /** The texts of the app as a whole. */
  readonly appInfos: readonly ASCAppInfoLocaleDraft[];
  /** The copyright texts by version. */
  readonly copyrights: StringMap<string>;
  readonly originalCopyrights: StringMap<string>;
}

export const ASCMetadataEdits = { changed, hasChanges, tooLong };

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

/**
 * What keeps the edits from being saved, with the languages that it is in. A text that the store already
 * has too long doesn't count until it is edited.
 */
function tooLong(edits: ASCMetadataEdits): Wording | undefined {
  const { versions, appInfos } = changed(edits);
  const drafts = [
    ...versions.filter(ASCVersionLocaleDraft.exceedsLimits),
    ...appInfos.filter(ASCAppInfoLocaleDraft.exceedsLimits),
  ];
  if (drafts.length === 0) return undefined;
  return wording(
    "Some metadata fields exceed App Store Connect's character limits: %@",
    Wording.list([...new Set(drafts.map(({ locale }) => locale))]),
  );
}
