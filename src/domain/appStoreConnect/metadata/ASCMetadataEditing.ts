/*
 * Turns the store's records into one set of edits and derives further sets from it. The build
 * wraps each localization in a draft that keeps the stored texts beside the edited ones. Later
 * steps never change the set they are given: they return a new one, or the same object where there
 * is nothing to do, so a caller must keep the result. The checks and the save work on the same
 * structure.
 */
import { StringMap } from "#domain/core/StringMap.ts";
import type { ASCAppInfoLocalization } from "../records/ASCAppInfoLocalization.ts";
import type { ASCAppStoreVersion } from "../records/ASCAppStoreVersion.ts";
import type { ASCAppStoreVersionLocalization } from "../records/ASCAppStoreVersionLocalization.ts";
import { findBaseLocale } from "../findBaseLocale.ts";
import { ASCAppInfoLocaleDraft } from "./ASCAppInfoLocaleDraft.ts";
import { ASCMetadataEdits } from "./ASCMetadataEdits.ts";
import { ASCVersionLocaleDraft } from "./ASCVersionLocaleDraft.ts";
import { saveMetadata } from "./saveMetadata.ts";

/** All that an editor of listing texts does with them. */
export const ASCMetadataEditing = {
  build,
  hasChanges: ASCMetadataEdits.hasChanges,
  tooLong: ASCMetadataEdits.tooLong,
  locales,
  copyWhatsNew,
  lostToCopy,
  addingLocales,
  save: saveMetadata,
};

function build(
  versions: readonly ASCAppStoreVersion[],
  localizations: StringMap<readonly ASCAppStoreVersionLocalization[]>,
  appInfos: readonly ASCAppInfoLocalization[],
): ASCMetadataEdits {
  const copyrights = StringMap.from(
    versions.map(({ id, attributes }) => [id, attributes.copyright ?? ""]),
  );
  return {
    versions: versions.flatMap(({ id }) =>
      byLocale(localizations[id] ?? []).map((each) => ASCVersionLocaleDraft.make(id, each)),
    ),
    appInfos: byLocale(appInfos).map(ASCAppInfoLocaleDraft.make),
    copyrights,
    originalCopyrights: copyrights,
  };
}

function byLocale<L extends { readonly attributes: { readonly locale: string } }>(
  localizations: readonly L[],
): L[] {
  // `toSorted` returns a copy, which leaves the caller's readonly array in its order.
  return localizations.toSorted((a, b) => a.attributes.locale.localeCompare(b.attributes.locale));
}

/** The languages to edit for one version, the project's base first. */
function locales(
  { versions, appInfos }: ASCMetadataEdits,
  versionId: string,
  baseLocale: string,
): string[] {
  const ofVersion = versions.filter((draft) => draft.versionId === versionId);
  // A language that has both version texts and app texts is listed once, thanks to the set.
  const sorted = [...new Set([...ofVersion, ...appInfos].map(({ locale }) => locale))].sort();
  const base = findBaseLocale(sorted, baseLocale);
  // If the base found in de-DE, en-US, fr-FR is en-US, the result is en-US, de-DE, fr-FR. Without
  // a base the sorted order stands.
  return base === undefined ? sorted : [base, ...sorted.filter((locale) => locale !== base)];
}

/** Gives the English release notes of a version to all its languages. */
function copyWhatsNew(edits: ASCMetadataEdits, source: ASCVersionLocaleDraft): ASCMetadataEdits {
  const { whatsNew, versionId } = source;
  // Blank notes are refused as a source, so a copy can't wipe the notes of the other languages.
  if (!source.locale.toLowerCase().startsWith("en") || whatsNew.trim() === "") return edits;
  return {
    ...edits,
    versions: edits.versions.map((draft) =>
      draft.versionId === versionId ? { ...draft, whatsNew } : draft,
    ),
  };
}

/** The languages whose own release notes such a copy would replace. */
function lostToCopy(
  { versions }: ASCMetadataEdits,
  { versionId, whatsNew }: ASCVersionLocaleDraft,
): readonly string[] {
  // Blank notes and notes equal to the source's lose nothing, so the source draft itself isn't
  // listed either.
  return versions
    .filter((draft) => draft.versionId === versionId)
    .filter((draft) => draft.whatsNew.trim() !== "" && draft.whatsNew !== whatsNew)
    .map(({ locale }) => locale);
}

/** Adds the texts of languages that the store has got since the edits began. */
function addingLocales(edits: ASCMetadataEdits, stored: ASCMetadataEdits): ASCMetadataEdits {
  // Drafts are matched by id and the one being edited wins, so typed text survives. New ones go to
  // the end, unsorted.
  const added = <D extends { readonly id: string }>(drafts: readonly D[], others: readonly D[]) => [
    ...drafts,
    ...others.filter(({ id }) => !drafts.some((draft) => draft.id === id)),
  ];
  return {
    ...edits,
    versions: added(edits.versions, stored.versions),
    appInfos: added(edits.appInfos, stored.appInfos),
  };
}
