/** What is said of languages in which an app has no store listing. */
import { Wording, wording } from "../core/Wording.ts";

export function unlistedLanguagesMessage(labels: readonly string[]): Wording {
  return wording("This app has no store listing on Google Play in %@.", Wording.list(labels));
}

export const UNLISTED_LANGUAGES_ADVICE = wording(
  "Google Play drops the screenshots of a language without a store listing. Add the language to the listing in the Play Console, or leave it out of the upload.",
);
