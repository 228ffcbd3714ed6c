/*
 * Runs the planner against a stubbed App Store Connect interface and compares short text forms of
 * its results. A helper builds a document from rows and locale codes, calls the planner and
 * flattens each target into one line of destination, row and locales. The first table holds calls
 * that yield targets, with the messages about what was skipped; the second holds arguments that
 * make the call throw. The stub answers the same whatever id it is asked for, so the cases differ
 * only by their rows, codes, kind and arguments.
 */
import { expect, test } from "vitest";
import type { ASCExperimentApi } from "#domain/appStoreConnect/experiments/ASCExperimentApi.ts";
import type { ASCVersionApi } from "#domain/appStoreConnect/ASCVersionApi.ts";
import { Wording } from "#domain/core/Wording.ts";
import { makeLocalizations, makeSizedRow, makeVersion } from "#test/appStoreConnect.ts";
import { makeDocument, makeLocaleState } from "#test/documents.ts";
import { MCPArguments } from "../MCPArguments.ts";
import type { MCPAssetsKind } from "./MCPScreenshotTargetPlanner.ts";
import { planAppStoreTargets } from "./planAppStoreTargets.ts";

/**
 * Only the last digit differs between rows. The helper below relies on this when it cuts the
 * common part out of messages, so ids made in another way would show up in full.
 */
const uuid = (last: number) => `0B9E7A54-1B2C-4D3E-8F90-A1B2C3D4E5F${last}`;
/**
 * Two columns are the default; the cases about headers give the count themselves, because a header
 * row is accepted with one column and skipped with two.
 */
const sized = (
  last: number,
  label: string,
  [width, height]: readonly [number, number],
  templateCount = 2,
) => makeSizedRow(uuid(last), width, height, { label, templateCount });
/**
 * Width comes first, in pixels. The const assertion keeps each entry a pair, as sized expects,
 * where plain arrays would widen to number[].
 */
const [PHONE, WATCH, OTHER_WATCH, HEADER, MAC] = [
  [1290, 2796],
  [416, 496],
  [396, 484],
  [3840, 1646],
  [1280, 800],
] as const;

const experiment = {
  id: "test",
  attributes: { name: "Colours", platform: "IOS", state: "PREPARE_FOR_SUBMISSION" },
};
/** An iOS version that has English, German and Austrian, and an experiment in English. */
const api = {
  // The cases see the first as an editable iOS version 2.1 with the id "version". The second is on
  // sale and takes no screenshots, so no target for it appears in the expected lists, and choosing
  // it alone is refused.
  listAppStoreVersions: async () => [
    makeVersion(),
    makeVersion({ appStoreState: "READY_FOR_SALE" }, "sold"),
  ],
  // German comes twice so that one project language can own two of the store's: with only de in
  // the project, both de-DE and de-AT go to it.
  listLocalizations: async () => makeLocalizations(["en-US", "de-DE", "de-AT"]),
  listExperiments: async () => [experiment],
  listTreatments: async () =>
    ["Dark", "Light"].map((name) => ({ id: name.toLowerCase(), attributes: { name } })),
  // Holds less than the product page, which is what brings out the message that treatment Dark has
  // no de-DE localization yet.
  listTreatmentLocalizations: async () => makeLocalizations(["en-US"]),
} satisfies Partial<ASCVersionApi & ASCExperimentApi> as unknown as ASCVersionApi &
  ASCExperimentApi;

async function plan(
  rows: readonly ReturnType<typeof sized>[],
  args: Readonly<Record<string, unknown>> = {},
  {
    codes = ["en", "de"],
    kind = "screenshots",
  }: { readonly codes?: readonly string[]; readonly kind?: MCPAssetsKind } = {},
) {
  // The codes default to en and de, so French is in the project only where a case asks for it.
  const data = makeDocument(rows, makeLocaleState(codes));
  const found = await planAppStoreTargets(api, "app", new MCPArguments(args), data, kind);
  // A target reads like "iOS · Version 2.1 | Phones | en-US | de-DE", so a wrong row, destination
  // or language order shows up as a plain text difference.
  const targets = found.targets.map(({ versionLabel, rowLabel, localizations }) =>
    [Wording.english(versionLabel), rowLabel, ...localizations.map(({ label }) => label)].join(
      " | ",
    ),
  );
  // Dropping the last digit of uuid(1) leaves the part that all row ids share. Replacing it with #
  // makes the row whose id ends in 2 read as "#2".
  return {
    targets,
    issues: found.issues.map((issue) => issue.replaceAll(uuid(1).slice(0, -1), "#")),
  };
}

// Each case lists its name, the arguments for the helper, the expected targets and the expected
// issues. Both lists are compared by position, so a change in the order of messages fails a case
// as well.
test.each<readonly [string, Parameters<typeof plan>, readonly string[], readonly string[]]>([
  [
    "each language of the store goes to the project's language that owns it",
    [[sized(1, "Phones", PHONE)], {}, { codes: ["en", "de", "fr"] }],
    ["iOS · Version 2.1 | Phones | en-US | de-DE | de-AT"],
    ["Skipped version · fr: no unambiguous App Store localization mapping."],
  ],
  [
    "a language that isn't chosen keeps its pictures",
    [[sized(1, "Phones", PHONE)], { locale_codes: ["de"] }, { codes: ["en", "de", "de-AT"] }],
    ["iOS · Version 2.1 | Phones | de-DE"],
    [],
  ],
  [
    "the first row of a size goes up, the next is told of",
    [[sized(1, "A", PHONE), sized(2, "B", PHONE)], { locale_codes: ["en"], version_ids: [] }],
    ["iOS · Version 2.1 | A | en-US"],
    ["Skipped row #2 · en-US: another row already targets this display-type set."],
  ],
  [
    "rows that don't fit are told of",
    [
      [
        sized(1, "Watch", WATCH),
        sized(2, "Old watch", OTHER_WATCH),
        sized(3, "Header", HEADER, 1),
        sized(4, "Mac", MAC),
        { ...sized(5, "Draft", PHONE), excludeFromAppStoreConnect: true },
        sized(6, "Odd", [100, 100]),
        sized(7, "Empty", PHONE, 0),
      ],
      { locale_codes: ["en"] },
    ],
    ["iOS · Version 2.1 | Watch | en-US"],
    [
      "Skipped row #2: App Store Connect allows one Apple Watch size per version, and 416×496 is already planned.",
      "Skipped row #3: Product Page Header assets upload with upload_app_store_creative_assets, not screenshot sync.",
      "Skipped row #4 for version version: Mac Desktop is incompatible with iOS.",
      "Skipped row #5: excluded from App Store Connect.",
      "Skipped row #6: its 100×100 display type is ambiguous or unsupported.",
      "Skipped row #7: it has no screenshots.",
    ],
  ],
  [
    "header pictures go up one by one, screenshots are passed over",
    [
      [sized(1, "Phones", PHONE), sized(2, "Two", HEADER, 2), sized(3, "Header", HEADER, 1)],
      { locale_codes: ["en"] },
      { kind: "creative" },
    ],
    ["iOS · Version 2.1 | Header | en-US"],
    [
      "Skipped row #2: App Store Connect takes one Product Page Header image per locale, and this row has 2 columns.",
    ],
  ],
  [
    "a treatment receives the row that is named for it, in the languages that it has",
    [
      [sized(1, "Light phones", PHONE), sized(2, "Phones", PHONE), sized(3, "Dark phones", PHONE)],
      { experiment_treatment_id: "dark" },
      { codes: ["en", "de", "fr"] },
    ],
    ["Colours · Dark | Dark phones | en-US"],
    [
      "Skipped de: treatment Dark has no de-DE localization yet — prepare_app_store_experiment_treatment adds one for every product page locale.",
      "Skipped fr: the product page has no matching localization, and a treatment can only use the product page's languages.",
      "Skipped row #1 · en-US: another row already targets this display-type set.",
      "Skipped row #2 · en-US: another row already targets this display-type set.",
    ],
  ],
])("%s", async (_name, call, targets, issues) => {
  expect(await plan(...call)).toEqual({ targets, issues });
});

// An empty version_ids still clashes with a treatment id here, while on its own, as in a case
// above, it leaves the choice of versions open. The unknown ids b and a come back sorted, and
// "version" is left out because it exists.
test.each([
  [{ version_ids: ["b", "version", "a"] }, "App Store versions: a, b not found"],
  [{ row_ids: [uuid(9)] }, `Rows: ${uuid(9)} not found`],
  [{ locale_codes: ["fr"] }, "not in project: fr"],
  [{ version_ids: [], experiment_treatment_id: "dark" }, "not with experiment_treatment_id"],
  [{ experiment_treatment_id: "none" }, "Experiment treatment none not found in app app"],
  [{ version_ids: ["sold"] }, "No compatible editable version × row × locale screenshot sets"],
])("%o is refused", async (args, message) => {
  // The row would fit the editable version, so the refusal is due to the arguments. A string given
  // to toThrow has to be only a part of the message.
  await expect(plan([sized(1, "Phones", PHONE)], args)).rejects.toThrow(message);
});
