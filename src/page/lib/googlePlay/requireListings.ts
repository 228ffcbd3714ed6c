/** Google Play takes pictures for a language without a store listing, and keeps none of them. */
import { unlessAborted } from "#domain/core/unlessAborted.ts";
import { GooglePlayUploadError } from "#domain/googlePlay/GooglePlayUploadError.ts";
import { storeMap } from "#domain/store/storeMap.ts";
import { attempt, type GPEdit, type GPListing } from "./replaceScreenshots.ts";

type Listings = readonly [GPListing, ...GPListing[]];

/** Before anything is drawn: each language has a store listing. */
export async function requireListings(listings: Listings, edit: GPEdit): Promise<void> {
  const { packageName, editId, publisher, signal } = edit;
  const languages = [...new Set(listings.map(({ language }) => language.playCode))];
  const unlisted = await attempt({ kind: "openEdit" }, listings[0], () =>
    unlessAborted(publisher.unlistedLanguages(packageName, editId, languages), signal),
  );
  refuse(listings.filter(({ language }) => unlisted.includes(language.playCode)));
}

/** Before the commit: the store has kept what it was sent. */
export async function requireScreenshots(listings: Listings, edit: GPEdit): Promise<void> {
  const { packageName, editId, publisher, sendForReview, signal } = edit;
  const counts = await attempt({ kind: "commitEdit", sendForReview }, listings[0], () =>
    storeMap(listings, ({ target, language }) =>
      unlessAborted(
        publisher.countImages(packageName, editId, language.playCode, target.imageType),
        signal,
      ),
    ),
  );
  refuse(listings.filter((_, index) => counts[index] === 0));
}

function refuse(lacking: readonly GPListing[]): void {
  const languages = new Map(lacking.map(({ language }) => [language.playCode, language]));
  if (languages.size > 0) throw GooglePlayUploadError.unlistedLanguages([...languages.values()]);
}
