/**
 * How long the plan of an App Store upload takes for 20 rows in 40 languages, with its checks, since
 * the wizard makes it anew while one types; beside a plain copy of as many records as the plan has.
 */
import { AppStoreConnectUploadValidator } from "#domain/appStoreConnect/uploadPlan/AppStoreConnectUploadValidator.ts";
import { ASCRowPlans } from "#domain/appStoreConnect/uploadPlan/ASCRowPlans.ts";
import { ASCLanguageMatcher } from "#domain/localization/ASCLanguageMatcher.ts";
import { LOCALE_PRESETS } from "#domain/localization/localePresets.ts";
import { makeLocalizations, makeSizedRow, makeVersion } from "#test/appStoreConnect.ts";
import { makeLocaleState } from "#test/documents.ts";
import { meanTime } from "./support/times.ts";

const LIMIT_MS = 10;
const ROWS = 20;
const LANGUAGES = 40;
const ROUNDS = 200;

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
const previous = first.map((plan) => ({ ...plan, isEnabled: true }));
const build = () => ASCRowPlans.build(rows, localeState, version, localizations, { previous });
const plans = build();
const cells = plans.flatMap(({ localeTargets }) => localeTargets).length;

const planning = meanTime(ROUNDS, build);
const checking = meanTime(ROUNDS, () =>
  AppStoreConnectUploadValidator.validateVersion(version, plans, version.id),
);
const copying = meanTime(ROUNDS, () =>
  plans.map((plan) => ({
    ...plan,
    localeTargets: plan.localeTargets.map((target) => ({ ...target })),
  })),
);

console.log(`${ROWS} rows in ${codes.length} languages, ${cells} places to go`);
console.log(`plan made anew: ${planning.toFixed(3)} ms (limit ${LIMIT_MS} ms)`);
console.log(`its checks: ${checking.toFixed(3)} ms`);
console.log(`yardstick, the plan's records copied: ${copying.toFixed(3)} ms`);
if (cells !== ROWS * LANGUAGES || planning >= LIMIT_MS) process.exitCode = 1;
