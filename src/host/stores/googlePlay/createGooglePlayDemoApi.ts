/*
 * Answers the calls of the live store from memory, after a short pause. Uploads and deletions
 * write to one map of counts by language and image type, and the two counting methods read it. An
 * edit is only a label here: a change counts at once, whether its edit is then committed or
 * deleted, and for whichever package it was opened.
 */
import { setTimeout as sleep } from "node:timers/promises";
import { Wording, wording } from "#domain/core/Wording.ts";
import type { GPImageSet } from "#domain/googlePlay/GPEdit.ts";
import type { GPImageType } from "#domain/googlePlay/GPImageType.ts";
import type { GPScreenshotCounts } from "#domain/googlePlay/GPScreenshotCounts.ts";
import type { GooglePlayApi } from "./createGooglePlayApi.ts";

const DEMO_DELAY_MS = 80;

type Counts = Partial<Record<GPImageType, number>>;

/** What the languages of a listing have, in turn. */
const SAMPLE_COUNTS: readonly Counts[] = [
  { phoneScreenshots: 5, tenInchScreenshots: 4 },
  {},
  { sevenInchScreenshots: 3 },
];

/** Plays Google Play without a word to Google, and remembers how many images it was given. */
export function createGooglePlayDemoApi(delayMs = DEMO_DELAY_MS): GooglePlayApi {
  const uploaded = new Map<string, Counts>();
  let editCount = 0;

  const pause = async (): Promise<void> => {
    await sleep(delayMs);
  };
  const countOf = ({ language, imageType }: GPImageSet): number =>
    uploaded.get(language)?.[imageType] ?? 0;
  // Copies the language's other counts, so that setting one image type leaves the rest as they
  // were.
  const setCount = ({ language, imageType }: GPImageSet, count: number): void => {
    uploaded.set(language, { ...uploaded.get(language), [imageType]: count });
  };

  return {
    async testConnection() {
      await pause();
      return Wording.english(wording("Connected (Demo Mode). No traffic is sent to Google."));
    },
    async insertEdit(packageName) {
      await pause();
      editCount += 1;
      return { packageName, id: `demo-edit-${editCount}`, demo: true };
    },
    async commitEdit(_edit, sendForReview) {
      await pause();
      return sendForReview;
    },
    deleteEdit: pause,
    async unlistedLanguages() {
      await pause();
      return [];
    },
    async countImages(_edit, images) {
      await pause();
      return countOf(images);
    },
    verifyPackage: pause,
    // The samples repeat by position: the fourth language has index 3, and 3 % 3 = 0 gives it the
    // first sample again. Uploaded counts replace sample ones and aren't added: one phone
    // screenshot uploaded there shows 1, not 6.
    async screenshotCounts(_packageName, languages): Promise<GPScreenshotCounts> {
      await pause();
      return Object.fromEntries(
        languages.map((language, index) => [
          language,
          { ...SAMPLE_COUNTS[index % SAMPLE_COUNTS.length], ...uploaded.get(language) },
        ]),
      );
    },
    async deleteAllImages(_edit, images) {
      await pause();
      // The zero is stored, not left out, because it has to cover the sample's number in
      // screenshotCounts.
      setCount(images, 0);
    },
    async uploadImage(_edit, images) {
      await pause();
      setCount(images, countOf(images) + 1);
    },
  };
}
