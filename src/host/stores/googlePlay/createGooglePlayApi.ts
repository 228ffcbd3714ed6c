import { isJsonRecord, type JsonValue } from "#domain/core/json.ts";
import { GP_IMAGE_TYPES, type GPImageType } from "#domain/googlePlay/GPImageType.ts";
import type { GPScreenshotCounts } from "#domain/googlePlay/GPScreenshotCounts.ts";
import { GOOGLE_PLAY, StoreCallError } from "#domain/store/StoreCallError.ts";
import { storeMap } from "#domain/store/storeMap.ts";
import { storePathSegment } from "#domain/store/storePathSegment.ts";
import { createStoreHttp, type StoreHttpOptions } from "../storeHttp.ts";
import { attachmentHeader } from "./attachmentHeader.ts";

const BASE_URL = "https://androidpublisher.googleapis.com";

interface ApiOptions extends Pick<StoreHttpOptions, "fetch" | "bearerToken" | "sleep"> {
  readonly clientEmail: () => Promise<string | undefined>;
}

/** Every operation of Google Play, as the live store and the demo both have it. */
export type GooglePlayApi = ReturnType<typeof createGooglePlayApi>;

/** The screenshots of store listings. All changes are made in an edit, which is committed whole. */
export function createGooglePlayApi({ clientEmail, ...options }: ApiOptions) {
  const http = createStoreHttp({
    ...options,
    store: GOOGLE_PLAY,
    baseUrl: BASE_URL,
    errorMessage: extractErrorMessage,
  });

  async function insertEdit(packageName: string): Promise<string> {
    const answer = await http.data({ method: "POST", path: editsPath(packageName) });
    return http.decoded(answer, (json) => {
      const id = isJsonRecord(json) ? json["id"] : undefined;
      // The next call that needs the edit refuses an empty id.
      return typeof id === "string" ? id : "";
    });
  }
  async function deleteEdit(packageName: string, editId: string): Promise<void> {
    await http.data({ method: "DELETE", path: editPath(packageName, editId) });
  }

  /** Works in an edit that is thrown away, whatever comes of the work. */
  async function withEdit<T>(
    packageName: string,
    work: (editId: string) => Promise<T>,
  ): Promise<T> {
    const editId = await insertEdit(packageName);
    try {
      return await work(editId);
    } finally {
      await deleteEdit(packageName, editId).catch(() => undefined);
    }
  }

  async function countImages(path: string): Promise<number> {
    try {
      const answer = http.decoded(await http.data({ method: "GET", path }));
      const images = isJsonRecord(answer) ? answer["images"] : undefined;
      return Array.isArray(images) ? images.length : 0;
    } catch (error) {
      // A language without a listing has no screenshots.
      if (error instanceof StoreCallError && error.httpStatus === 404) return 0;
      throw error;
    }
  }

  return {
    async testConnection(): Promise<string> {
      await options.bearerToken();
      const email = await clientEmail();
      return email === undefined
        ? "Connected. Authorized as service account."
        : `Connected. Authorized as ${email}.`;
    },
    insertEdit,
    /**
     * Whether the changes go to review. Some apps can't hold them back: that refusal is told, never
     * taken for a wish to send them.
     */
    async commitEdit(
      packageName: string,
      editId: string,
      sendForReview: boolean,
    ): Promise<boolean> {
      const query = sendForReview ? "" : "?changesNotSentForReview=true";
      const path = `${editPath(packageName, editId)}:commit${query}`;
      await http.data({ method: "POST", path });
      return sendForReview;
    },
    deleteEdit,
    /** The store tells whether the account may publish an app only when an edit is opened. */
    verifyPackage: (packageName: string): Promise<void> => withEdit(packageName, async () => {}),

    async screenshotCounts(
      packageName: string,
      languages: readonly string[],
    ): Promise<GPScreenshotCounts> {
      const reads = languages.flatMap((language) =>
        GP_IMAGE_TYPES.map((type) => ({ language, type })),
      );
      const counted = await withEdit(packageName, (editId) =>
        storeMap(reads, async ({ language, type }) => {
          const path = imagesPath(packageName, editId, language, type);
          return { language, type, count: await countImages(path).catch(() => undefined) };
        }),
      );
      const unknown = new Set(
        counted.filter(({ count }) => count === undefined).map(({ language }) => language),
      );
      const known = languages.filter((language) => !unknown.has(language));
      return Object.fromEntries(
        known.map((language) => [
          language,
          Object.fromEntries(
            counted
              .filter((read) => read.language === language)
              .map(({ type, count }) => [type, count]),
          ),
        ]),
      );
    },
    async deleteAllImages(
      packageName: string,
      editId: string,
      language: string,
      type: GPImageType,
    ): Promise<void> {
      const path = imagesPath(packageName, editId, language, type);
      await http.data({ method: "DELETE", path });
    },
    async uploadImage(
      packageName: string,
      editId: string,
      language: string,
      type: GPImageType,
      fileName: string,
      png: Uint8Array,
    ): Promise<void> {
      await http.data({
        method: "POST",
        path: `/upload${imagesPath(packageName, editId, language, type)}?uploadType=media`,
        body: png,
        contentType: "image/png",
        headers: { "Content-Disposition": attachmentHeader(fileName) },
      });
    },
  };
}

function editsPath(packageName: string): string {
  return `/androidpublisher/v3/applications/${storePathSegment(packageName)}/edits`;
}

function editPath(packageName: string, editId: string): string {
  return `${editsPath(packageName)}/${storePathSegment(editId)}`;
}

function imagesPath(
  packageName: string,
  editId: string,
  language: string,
  type: GPImageType,
): string {
  const listing = `${editPath(packageName, editId)}/listings/${storePathSegment(language)}`;
  return `${listing}/${storePathSegment(type)}`;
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
