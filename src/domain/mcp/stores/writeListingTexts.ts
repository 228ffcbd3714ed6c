import type { ASCAppStoreVersion } from "#domain/appStoreConnect/records/ASCAppStoreVersion.ts";
import type { ASCVersionApi } from "#domain/appStoreConnect/ASCVersionApi.ts";
import { AppStoreConnectVersionMetadata } from "#domain/appStoreConnect/metadata/AppStoreConnectVersionMetadata.ts";
import type {
  ASCChanges,
  ASCMetadataApi,
} from "#domain/appStoreConnect/metadata/ASCMetadataApi.ts";
import { failureText } from "#domain/core/failureText.ts";
import { storeMap } from "#domain/store/storeMap.ts";

/** What became of the texts for one version, or for the app. */
export interface ListingWrites {
  /** The languages that were written. */
  readonly updated: readonly string[];
  readonly skipped: readonly { readonly locale: string; readonly reason: string }[];
}

/** Changed texts by the store's language codes. */
export type ChangesByLocale = ReadonlyMap<string, ASCChanges>;

interface Localization {
  readonly id: string;
  readonly attributes: { readonly locale: string };
}

/** Writes a localization; it may tell why part of the changes was left out. */
type Write = (
  localizationId: string,
  changes: ASCChanges,
) => Promise<{ readonly saved: ASCChanges; readonly refusal?: Error }>;

/** Writes each language that the store has; no failure of one keeps the others back. */
export async function applyChanges(
  changes: ChangesByLocale,
  localizations: readonly Localization[],
  reasonIfMissing: string,
  write: Write,
): Promise<ListingWrites> {
  const updated: string[] = [];
  const skipped: { locale: string; reason: string }[] = [];
  const skip = (locale: string, reason: string) => void skipped.push({ locale, reason });
  const sorted = [...changes].sort(([a], [b]) => a.localeCompare(b));
  await storeMap(sorted, async ([locale, texts]) => {
    const localization = localizations.find(({ attributes }) => attributes.locale === locale);
    if (!localization) return skip(locale, reasonIfMissing);
    try {
      const { saved, refusal } = await write(localization.id, texts);
      if (Object.keys(saved).length > 0) updated.push(locale);
      if (refusal) skip(locale, failureText(refusal));
    } catch (error) {
      skip(locale, failureText(error));
    }
  });
  return {
    updated: updated.sort(),
    skipped: skipped.sort((a, b) => a.locale.localeCompare(b.locale)),
  };
}

/** Writes the same texts for each of the versions. */
export async function writeVersions(
  api: ASCVersionApi & Pick<ASCMetadataApi, "updateVersionLocalization">,
  versions: readonly ASCAppStoreVersion[],
  changes: ChangesByLocale,
) {
  const results = [];
  for (const { id, attributes } of versions) {
    const writes = await applyChanges(
      changes,
      await api.listLocalizations(id),
      "no localization for this locale on the version",
      (localizationId, texts) =>
        AppStoreConnectVersionMetadata.patchLocalization(api, localizationId, texts),
    );
    results.push({ version_id: id, platform: attributes.platform, ...writes });
  }
  return results;
}
