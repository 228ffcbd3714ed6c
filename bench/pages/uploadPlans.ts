/** The plan of an App Store upload, which the wizard makes anew while one types. */
import { AppStoreConnectUploadValidator } from "#domain/appStoreConnect/uploadPlan/AppStoreConnectUploadValidator.ts";
import { ASCRowPlans } from "#domain/appStoreConnect/uploadPlan/ASCRowPlans.ts";
import { ASCLanguageMatcher } from "#domain/localization/codes/ASCLanguageMatcher.ts";
import { LOCALE_PRESETS } from "#domain/localization/codes/localePresets.ts";
import { makeLocalizations, makeSizedRow, makeVersion } from "#test/appStoreConnect.ts";
import { makeLocaleState } from "#test/documents.ts";
import { type Compared, compared } from "../support/compared.ts";

export interface UploadPlanTimes {
  /** Making the plan, beside a copy of all that it holds. */
  readonly planned: Compared;
  /** Checking it, beside a bare table of who goes to each place. */
  readonly checked: Compared;
}

/**
 * 20 rows in 40 languages make 800 places for screenshots to go, the number that the plan is
 * checked against before anything is timed.
 */
const ROWS = 20;
const LANGUAGES = 40;
const ROUNDS = 20;

export async function measure(): Promise<UploadPlanTimes> {
  // Codes without an App Store counterpart are dropped here, so the non-null assertion below
  // holds. Slicing gives at most 40 codes; should the presets yield fewer, the count of places
  // fails further down.
  const codes = LOCALE_PRESETS.map(({ code }) => code)
    .filter((code) => ASCLanguageMatcher.appStoreLanguageCode(code))
    .slice(0, LANGUAGES);
  const localeState = makeLocaleState(codes);
  const localizations = makeLocalizations(
    codes.map((code) => ASCLanguageMatcher.appStoreLanguageCode(code)!),
  );
  const rows = Array.from({ length: ROWS }, (_, index) =>
    makeSizedRow(`Row ${index}`, 1320, 2868, { templateCount: 10 }),
  );
  const version = makeVersion();

  const first = ASCRowPlans.build(rows, localeState, version, localizations);
  // Enables every row and serves as the previous plan, so that each timed build also has an
  // earlier plan to take into account, as when one types.
  const previous = first.map((plan) => ({ ...plan, isEnabled: true }));
  const build = () => ASCRowPlans.build(rows, localeState, version, localizations, { previous });
  const plans = build();
  const places = plans.flatMap(({ localeTargets }) => localeTargets).length;
  if (places !== ROWS * LANGUAGES) throw new Error(`The plan has ${places} places to go`);
  // Renews the plans, their targets and the lists and sets inside these. The candidates themselves
  // stay shared.
  const copy = () =>
    plans.map((plan) => ({
      ...plan,
      localeTargets: plan.localeTargets.map((target) => ({
        ...target,
        candidates: [...target.candidates],
        selectedASCLocalizationIds: new Set(target.selectedASCLocalizationIds),
      })),
    }));
  return {
    planned: await compared(ROUNDS, build, copy),
    checked: await compared(
      ROUNDS,
      () => AppStoreConnectUploadValidator.validateVersion(version, plans, version.id),
      () => {
        // The key joins candidate and row. An id that comes twice in the same row leaves two
        // entries under one key, which is how a clash would show.
        const rowsByPlace = new Map<string, string[]>();
        for (const { id: row, localeTargets } of plans) {
          for (const { id } of localeTargets.flatMap(({ candidates }) => candidates)) {
            const place = `${id}|${row}`;
            rowsByPlace.set(place, [...(rowsByPlace.get(place) ?? []), row]);
          }
        }
        return rowsByPlace;
      },
    ),
  };
}
