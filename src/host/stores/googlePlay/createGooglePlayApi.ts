import { isJsonRecord, type JsonValue } from "#domain/core/json.ts";
import { Wording, wording } from "#domain/core/Wording.ts";
import type { GPEdit, GPImageSet } from "#domain/googlePlay/GPEdit.ts";
import { GP_IMAGE_TYPES } from "#domain/googlePlay/GPImageType.ts";
import type { GPScreenshotCounts } from "#domain/googlePlay/GPScreenshotCounts.ts";
import { GOOGLE_PLAY, StoreCallError } from "#domain/store/StoreCallError.ts";
import { storeMap } from "#domain/store/storeMap.ts";
import { storePathSegment } from "#domain/store/storePathSegment.ts";
import { createStoreHttp, type StoreHttpOptions } from "../storeHttp.ts";
import { attachmentHeader } from "./attachmentHeader.ts";
import { createPlayEdits, editPath } from "./createPlayEdits.ts";
import type { GooglePlayAuth } from "./googlePlayAuth.ts";

const BASE_URL = "https://androidpublisher.googleapis.com";
/** The limit for a look at the listing, over a line that may have gone silent. */
const LOOK_LIMIT_MS = 30_000;

interface ApiOptions extends Pick<StoreHttpOptions, "fetch" | "sleep"> {
  readonly auth: GooglePlayAuth;
  readonly clientEmail: () => Promise<string | undefined>;
}

/** Every operation of Google Play, as the live store and the demo both have it. */
export type GooglePlayApi = ReturnType<typeof createGooglePlayApi>;

/** The screenshots of store listings. All changes are made in an edit, which is committed whole. */
export function createGooglePlayApi({ auth, clientEmail, ...options }: ApiOptions) {
  const http = createStoreHttp({
    ...options,
    bearerToken: auth.token,
    tokenRefused: auth.tokenRefused,
    store: GOOGLE_PLAY,
    baseUrl: BASE_URL,
    errorMessage: extractErrorMessage,
  });

  const edits = createPlayEdits(http);

  /** Works in an edit that is thrown away, whatever comes of the work, and soon: others may wait for it. */
  async function withEdit<T>(packageName: string, work: (edit: GPEdit) => Promise<T>): Promise<T> {
    const edit = await edits.insert(packageName);
    const discard = (): Promise<void> => edits.remove(edit).catch(() => undefined);
    const limit = setTimeout(() => void discard(), LOOK_LIMIT_MS);
    try {
      return await work(edit);
    } finally {
      clearTimeout(limit);
      await discard();
    }
  }

  /** The languages in which the app has no store listing, and so nothing that keeps pictures. */
  async function unlistedLanguages(
    edit: GPEdit,
    languages: readonly string[],
  ): Promise<readonly string[]> {
    const path = `${editPath(edit)}/listings`;
    const signal = edits.signalOf(edit);
    const listed = http.decoded(await http.data({ method: "GET", path, signal }), languagesOf);
    return languages.filter((language) => !listed.has(language));
  }

  async function countImages(edit: GPEdit, images: GPImageSet): Promise<number> {
    const path = imagesPath(edit, images);
    const signal = edits.signalOf(edit);
    try {
      const answer = http.decoded(await http.data({ method: "GET", path, signal }));
      const listed = isJsonRecord(answer) ? answer["images"] : undefined;
      return Array.isArray(listed) ? listed.length : 0;
    } catch (error) {
      // A language without a listing has no screenshots.
      if (error instanceof StoreCallError && error.httpStatus === 404) return 0;
      throw error;
    }
  }

  return {
    async testConnection(): Promise<string> {
      await auth.signIn();
      const email = await clientEmail();
      return Wording.english(
        email === undefined
          ? wording("Connected. Authorized as service account.")
          : wording("Connected. Authorized as %@.", email),
      );
    },
    insertEdit: edits.insert,
    /**
     * Whether the changes go to review. Some apps can't hold them back: that refusal is told, never
     * taken for a wish to send them.
     */
    async commitEdit(edit: GPEdit, sendForReview: boolean): Promise<boolean> {
      const query = sendForReview ? "" : "?changesNotSentForReview=true";
      await edits.commit(edit, query);
      return sendForReview;
    },
    deleteEdit: edits.remove,
    unlistedLanguages,
    countImages,
    /** The store tells whether the account may publish an app only when an edit is opened. */
    verifyPackage: (packageName: string): Promise<void> => withEdit(packageName, async () => {}),

    async screenshotCounts(
      packageName: string,
      languages: readonly string[],
    ): Promise<GPScreenshotCounts> {
      return await withEdit(packageName, async (edit) => {
        const unlisted = await unlistedLanguages(edit, languages);
        const sets = languages
          .filter((language) => !unlisted.includes(language))
          .flatMap((language) => GP_IMAGE_TYPES.map((imageType) => ({ language, imageType })));
        const signal = edits.signalOf(edit);
        const counted = await storeMap(sets, async (images) => {
          signal?.throwIfAborted();
          return { ...images, count: await countImages(edit, images).catch(() => undefined) };
        });
        const unknown = counted.filter(({ count }) => count === undefined);
        const known = languages.filter(
          (name) => !unknown.some(({ language }) => language === name),
        );
        const countsOf = (name: string): GPScreenshotCounts[string] =>
          Object.fromEntries(
            counted
              .filter(({ language }) => language === name)
              .map(({ imageType, count }) => [imageType, count]),
          );
        return Object.fromEntries(
          known.map((name) => [name, unlisted.includes(name) ? null : countsOf(name)]),
        );
      });
    },
    async deleteAllImages(edit: GPEdit, images: GPImageSet): Promise<void> {
      const path = imagesPath(edit, images);
      await http.data({ method: "DELETE", path, signal: edits.signalOf(edit) });
    },
    async uploadImage(
      edit: GPEdit,
      images: GPImageSet,
      fileName: string,
      png: Uint8Array,
    ): Promise<void> {
      await http.data({
        method: "POST",
        path: `/upload${imagesPath(edit, images)}?uploadType=media`,
        body: png,
        contentType: "image/png",
        headers: { "Content-Disposition": attachmentHeader(fileName) },
        signal: edits.signalOf(edit),
      });
    },
  };
}

function imagesPath(edit: GPEdit, { language, imageType }: GPImageSet): string {
  const listing = `${editPath(edit)}/listings/${storePathSegment(language)}`;
  return `${listing}/${storePathSegment(imageType)}`;
}

function languagesOf(answer: JsonValue): ReadonlySet<JsonValue | undefined> {
  const listings = isJsonRecord(answer) ? answer["listings"] : undefined;
  const records = Array.isArray(listings) ? listings.filter(isJsonRecord) : [];
  return new Set(records.map(({ language }) => language));
}

function extractErrorMessage(body: string): string | undefined {
  let answer: JsonValue;
  try {
    answer = JSON.parse(body) as JsonValue;
  } catch {
    return undefined;
  }
  const error = isJsonRecord(answer) ? answer["error"] : undefined;
  const texts = isJsonRecord(error) ? [error["message"], error["status"]] : [];
  return texts.filter((text) => typeof text === "string").find((text) => text !== "");
}
