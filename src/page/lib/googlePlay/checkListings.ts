/** Google Play doesn't keep all that it takes, and may take something twice. */
import { unlessAborted } from "#domain/core/unlessAborted.ts";
import { GooglePlayUploadError } from "#domain/googlePlay/GooglePlayUploadError.ts";
import { storeMap } from "#domain/store/storeMap.ts";
import { fromGooglePlay } from "./fromGooglePlay.ts";
import { attempt, listingName, type GPListing, type GPUpload } from "./replaceScreenshots.ts";

type Listings = readonly [GPListing, ...GPListing[]];

/** Checks before anything is drawn that each language has a store listing. */
export async function requireListings(
  listings: Listings,
  { edit, signal }: GPUpload,
): Promise<void> {
  const languages = [...new Set(listings.map(({ images }) => images.language))];
  const unlisted = await attempt({ kind: "openEdit" }, listings[0], () =>
    unlessAborted(fromGooglePlay(host.googlePlay.unlistedLanguages(edit, languages)), signal),
  );
  refuse(listings.filter(({ images }) => unlisted.includes(images.language)));
}

interface HeldScreenshots {
  readonly listing: GPListing;
  readonly count: number;
}

/**
 * Checks before the commit that the store has kept what it was sent. Gives the listings that hold
 * more: a screenshot whose upload broke may arrive after it was sent again.
 */
export async function requireScreenshots(
  listings: Listings,
  { edit, sendForReview, signal }: GPUpload,
): Promise<readonly HeldScreenshots[]> {
  // In the demo, a row may replace what another one has sent.
  const last = new Map(listings.map((each) => [Object.values(each.images).join("|"), each]));
  const held = await attempt({ kind: "commitEdit", sendForReview }, listings[0], () =>
    storeMap([...last.values()], async (listing) => {
      const counting = fromGooglePlay(host.googlePlay.countImages(edit, listing.images));
      return { listing, count: await unlessAborted(counting, signal) };
    }),
  );
  refuse(held.flatMap(({ listing, count }) => (count === 0 ? listing : [])));
  const short = held.find(({ listing, count }) => count < listing.count);
  if (short) throw miscounted(short);
  return held.filter(({ listing, count }) => count > listing.count);
}

export function miscounted({ listing, count }: HeldScreenshots): GooglePlayUploadError {
  return GooglePlayUploadError.miscounted(listingName(listing), listing.count, count);
}

function refuse(lacking: readonly GPListing[]): void {
  const languages = new Map(lacking.map(({ language }) => [language.playCode, language]));
  if (languages.size > 0) throw GooglePlayUploadError.unlistedLanguages([...languages.values()]);
}
