import { StringMap } from "#domain/core/StringMap.ts";
import { failureWording, WordedError } from "#domain/core/WordedError.ts";
import { Wording, wording } from "#domain/core/Wording.ts";
import { storeMap } from "#domain/store/storeMap.ts";
import { ASCAppInfoLocaleDraft } from "./ASCAppInfoLocaleDraft.ts";
import type { ASCChanges, ASCMetadataApi } from "./ASCMetadataApi.ts";
import { ASCMetadataEdits } from "./ASCMetadataEdits.ts";
import { ASCVersionLocaleDraft } from "./ASCVersionLocaleDraft.ts";
import { AppStoreConnectVersionMetadata } from "./AppStoreConnectVersionMetadata.ts";

type Api = Pick<
  ASCMetadataApi,
  "updateVersionLocalization" | "updateAppInfoLocalization" | "updateAppStoreVersion"
>;

/**
 * A function rather than a finished value, so that it applies to the edits as they are when the
 * write lands, not to the snapshot.
 */
type Edit = (edits: ASCMetadataEdits) => ASCMetadataEdits;

/** What a save wrote. */
export interface ASCMetadataSaved {
  readonly fields: number;
  readonly locales: number;
  readonly versions: number;
  /** Why the rest wasn't written. Many languages may fail for one reason, which stands here once. */
  readonly errors: readonly Wording[];
  /** What was left out for good, without harm to the rest. */
  readonly notice?: Wording;
}

interface Write {
  readonly locale?: string;
  readonly versionId?: string;
  readonly changes: ASCChanges;
  /** The changes that the store took, and why it didn't take the release notes. */
  readonly run: () => Promise<{ readonly saved: ASCChanges; readonly refusal?: Error }>;
  /** These changes are no longer left to save. */
  readonly finish: (settled: ASCChanges) => Edit;
}

const NO_RELEASE_NOTES = wording(
  "App Store Connect takes no What's New text for the first version of an app, so it was left out.",
);

/**
 * Writes what changed. `update` hears of each write that landed, and changes the edits as they are
 * by then: what the user typed meanwhile stays unsaved.
 */
export async function saveMetadata(
  snapshot: ASCMetadataEdits,
  api: Api,
  update: (edit: Edit) => void,
  signal?: AbortSignal,
): Promise<ASCMetadataSaved> {
  const tooLong = ASCMetadataEdits.tooLong(snapshot);
  // One text that is too long stops the whole save before any request is sent.
  if (tooLong) throw new WordedError(tooLong);
  let fields = 0;
  const locales = new Set<string>();
  const versions = new Set<string>();
  let notice: Wording | undefined;
  const errors = new Map<string, Wording>();
  // Keyed by the English wording: if five languages fail for the same reason, the map still holds
  // one entry.
  const report = (reason: Wording) => errors.set(Wording.english(reason), reason);

  await storeMap(plannedWrites(snapshot, api), async (write) => {
    // Looked at once per write, before it starts. A write already under way runs to its end and is
    // still counted.
    if (signal?.aborted) return;
    const { locale, versionId, changes, run, finish } = write;
    try {
      const { saved, refusal } = await run();
      // Notes refused for their content can be corrected, so only what was saved is marked and the
      // notes stay among the changes.
      if (refusal && isAboutText(refusal)) {
        report(failureWording(refusal));
        update(finish(saved));
      } else {
        if (refusal) notice = NO_RELEASE_NOTES;
        // Marks the refused release notes as settled too. Otherwise they would count as a change
        // and be sent again with the next save.
        update(finish(changes));
      }
      const count = Object.keys(saved).length;
      // When release notes were the only change and were refused, `saved` is empty, and the
      // language and version must not count as written.
      if (count === 0) return;
      fields += count;
      if (locale !== undefined) locales.add(locale);
      if (versionId !== undefined) versions.add(versionId);
    } catch (error) {
      // Caught here so that one failure doesn't end the other writes. `finish` isn't applied, so
      // the texts stay unsaved.
      report(failureWording(error));
    }
  });

  if (signal?.aborted) {
    report(
      wording("Saving stopped. Completed changes were kept; remaining edits have not been saved."),
    );
  }
  return {
    fields,
    locales: locales.size,
    versions: versions.size,
    errors: [...errors.values()],
    notice,
  };
}

/** Whether the version takes release notes, only not these. */
function isAboutText({ message }: Error): boolean {
  // A message with "too long" passes, but one that also says "be edited" doesn't, since then no
  // other text would help.
  return /invalid|too long|characters/i.test(message) && !/be edited/i.test(message);
}

function plannedWrites(snapshot: ASCMetadataEdits, api: Api): Write[] {
  const { versions, appInfos, copyrights } = ASCMetadataEdits.changed(snapshot);
  return [
    ...versions.map((draft): Write => {
      // Taken once from the snapshot, so the texts sent and the texts later marked as saved are
      // the same.
      const changes = ASCVersionLocaleDraft.changedAttributes(draft);
      return {
        locale: draft.locale,
        versionId: draft.versionId,
        changes,
        run: () => AppStoreConnectVersionMetadata.patchLocalization(api, draft.id, changes),
        // Only `original` changes in the live draft. If "A" was sent and the user has typed "B"
        // since, the original becomes "A" and "B" still counts as a change.
        finish: (settled) => (edits) => ({
          ...edits,
          versions: edits.versions.map((live) =>
            live.id === draft.id ? ASCVersionLocaleDraft.markedSaved(live, settled) : live,
          ),
        }),
      };
    }),
    ...appInfos.map((draft): Write => {
      const changes = ASCAppInfoLocaleDraft.changedAttributes(draft);
      return {
        locale: draft.locale,
        changes,
        // There is no partial result here: the call takes every change or throws.
        run: async () => {
          await api.updateAppInfoLocalization(draft.id, changes);
          return { saved: changes };
        },
        finish: (settled) => (edits) => ({
          ...edits,
          appInfos: edits.appInfos.map((live) =>
            live.id === draft.id ? ASCAppInfoLocaleDraft.markedSaved(live, settled) : live,
          ),
        }),
      };
    }),
    ...copyrights.map(([versionId, copyright]): Write => ({
      versionId,
      changes: { copyright },
      run: async () => {
        await api.updateAppStoreVersion(versionId, { copyright });
        return { saved: { copyright } };
      },
      // The argument isn't needed, as the write has a single text. The original becomes the text
      // that was sent, not the one in the live edits.
      finish: () => (edits) => ({
        ...edits,
        originalCopyrights: StringMap.with(edits.originalCopyrights, versionId, copyright),
      }),
    })),
  ];
}
