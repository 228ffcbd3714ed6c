/*
 * Works out which rows go to which destinations and languages before anything is uploaded; the
 * code only reads from the store. The arguments are first narrowed to rows and language codes of
 * the document, then the destinations are fetched: either one treatment or the app's versions that
 * take screenshots. A treatment is given the shape of a version, so a single planner handles both.
 * Its targets and the reasons for skipped items are gathered over all destinations, and a plan
 * without a target ends as an error that carries those reasons.
 */
import { ASCAppStoreVersion } from "#domain/appStoreConnect/records/ASCAppStoreVersion.ts";
import { ASCDisplayType } from "#domain/appStoreConnect/ASCDisplayType.ts";
import type { ASCExperimentApi } from "#domain/appStoreConnect/experiments/ASCExperimentApi.ts";
import type { ASCVersionApi } from "#domain/appStoreConnect/ASCVersionApi.ts";
import { ASCRowPlans } from "#domain/appStoreConnect/uploadPlan/ASCRowPlans.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import type { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import { ASCLocaleMatcher } from "#domain/localization/codes/ASCLocaleMatcher.ts";
import { storeMap } from "#domain/store/storeMap.ts";
import type { MCPArguments } from "../MCPArguments.ts";
import { MCPToolError } from "../MCPToolError.ts";
import { experimentName, treatmentName } from "./experimentSummary.ts";
import { MCPExperiments, type MCPTreatmentDestination } from "./MCPExperiments.ts";
import {
  type MCPAssetsKind,
  type MCPPlannedTargets,
  type MCPPlannedVersion,
  type PlannedLanguages,
  MCPScreenshotTargetPlanner,
} from "./MCPScreenshotTargetPlanner.ts";

type Api = ASCExperimentApi & ASCVersionApi;

const NOTHING_FOUND: Readonly<Record<MCPAssetsKind, string>> = {
  screenshots: "No compatible editable version × row × locale screenshot sets were found.",
  creative: "No header or search row could be placed on an editable iOS destination.",
};

/** What a call uploads where: to a treatment, or to all versions that take screenshots and fit. */
export async function planAppStoreTargets(
  api: Api,
  appId: string,
  args: MCPArguments,
  data: ProjectData,
  kind: MCPAssetsKind,
): Promise<MCPPlannedTargets> {
  // Presence is what counts, not content: even an empty version_ids is refused beside a treatment
  // id.
  if (args.has("experiment_treatment_id") && args.has("version_ids")) {
    throw MCPToolError.invalidArgument("version_ids", "not with experiment_treatment_id");
  }
  // Rows and languages are checked against the document alone, so an unknown one is refused before
  // the first request to the store.
  const rows = chosenRows(args, data);
  const projectCodes = ProjectData.resolvedLocaleState(data).locales.map(({ code }) => code);
  const codes = chosenCodes(args, projectCodes);
  const treatmentId = args.string("experiment_treatment_id");
  // Both branches give the same shape, so the steps below needn't know which kind of destination
  // they plan for. Only a treatment can bring issues of its own at this stage.
  const plan = treatmentId
    ? forTreatment(await MCPExperiments.destination(api, appId, treatmentId), rows, {
        projectCodes,
        chosenCodes: codes,
        keepOrder: args.has("row_ids"),
      })
    : {
        versions: await uploadableVersions(api, appId, args),
        rows,
        languages: { projectCodes, chosenCodes: codes },
        issues: [],
      };
  // Every destination is planned with the full set of rows and languages, so the same row may go
  // up to several versions.
  const found = plan.versions.map((version) =>
    MCPScreenshotTargetPlanner.targets(version, plan.rows, plan.languages, kind),
  );
  // Messages about languages that a treatment lacks come first, then the planner's, in the order
  // of the versions.
  const issues = [...plan.issues, ...found.flatMap((each) => each.issues)];
  const targets = found.flatMap((each) => each.targets);
  // One target is enough for success, and whatever was skipped is told of beside it. With none,
  // there is no result to carry the reasons, so they are joined into the error.
  if (targets.length > 0) return { targets, issues };
  throw MCPToolError.expected(`${NOTHING_FOUND[kind]} ${issues.join(" ")}`);
}

/** A treatment takes the place of the versions. Languages that it doesn't have are left out. */
function forTreatment(
  destination: MCPTreatmentDestination,
  rows: readonly ScreenshotRow[],
  { keepOrder, ...languages }: PlannedLanguages & { readonly keepOrder: boolean },
) {
  const { projectCodes, chosenCodes: codes } = languages;
  const missing = missingLanguages(destination, projectCodes, codes);
  // Only the chosen codes shrink. The project's codes stay complete because they decide who owns a
  // store language: with en, de and de-AT in the project and de chosen, the store's de-AT still
  // belongs to de-AT and isn't handed to de.
  return {
    versions: [asVersion(destination)],
    rows: keepOrder ? rows : ownRowsFirst(rows, destination),
    languages: { projectCodes, chosenCodes: codes.filter((code) => !missing.has(code)) },
    issues: [...missing.values()],
  };
}

/**
 * The platform comes from the experiment, while the state is set here and not read from the store.
 * The parentKind marks the localizations as a treatment's, and the name, such as "Colours · Dark",
 * stands in the label where a version would show its number.
 */
function asVersion(destination: MCPTreatmentDestination): MCPPlannedVersion {
  const { experiment, treatment, localizations } = destination;
  return {
    version: {
      id: treatment.id,
      attributes: {
        versionString: "",
        platform: experiment.attributes.platform,
        appStoreState: "PREPARE_FOR_SUBMISSION",
      },
    },
    parentKind: "treatmentLocalization",
    name: `${experimentName(experiment)} · ${treatmentName(treatment)}`,
    localizations,
  };
}

/** The versions that take screenshots, each with its languages. */
async function uploadableVersions(
  api: ASCVersionApi,
  appId: string,
  args: MCPArguments,
): Promise<readonly MCPPlannedVersion[]> {
  const versions = await api.listAppStoreVersions(appId);
  // An absent list and an empty one both mean that the agent made no choice.
  const wanted = args.stringArray("version_ids") ?? [];
  const unknown = unknownOf(
    wanted,
    versions.map(({ id }) => id),
  );
  if (unknown) throw MCPToolError.notFound(`App Store versions: ${unknown}`);
  // A known version that takes no screenshots is dropped here, not refused. If it was the only one
  // wanted, the plan has no targets and ends with the error for nothing found.
  const chosen = versions.filter(
    (version) =>
      (wanted.length === 0 || wanted.includes(version.id)) &&
      ASCAppStoreVersion.isScreenshotUploadable(version),
  );
  return storeMap(chosen, async (version) => ({
    version,
    parentKind: "versionLocalization",
    localizations: await api.listLocalizations(version.id),
  }));
}

function chosenRows(args: MCPArguments, { rows }: ProjectData): readonly ScreenshotRow[] {
  const wanted = args.uuidArray("row_ids");
  const unknown = unknownOf(
    wanted,
    rows.map(({ id }) => id),
  );
  if (unknown) throw MCPToolError.notFound(`Rows: ${unknown}`);
  // Filtering the document's rows, and not walking the wanted ids, keeps the document's order and
  // yields a row once even if its id was given twice.
  return wanted ? rows.filter(({ id }) => wanted.includes(id)) : rows;
}

function chosenCodes(args: MCPArguments, projectCodes: readonly string[]): readonly string[] {
  const wanted = args.stringArray("locale_codes");
  const unknown = unknownOf(wanted, projectCodes);
  if (unknown) {
    throw MCPToolError.invalidArgument("locale_codes", `not in project: ${unknown}`);
  }
  // As with rows, the order is the project's and not the one in which the agent listed the codes.
  return wanted ? projectCodes.filter((code) => wanted.includes(code)) : projectCodes;
}

/** The wanted ones that aren't known, as a list; undefined where all are. */
function unknownOf(wanted: readonly string[] = [], known: readonly string[]): string | undefined {
  // If b, version and a are wanted and only version is known, this gives "a, b". With nothing
  // unknown the joined text is empty, and || turns it into undefined, so callers can test the
  // result directly.
  return (
    wanted
      .filter((item) => !known.includes(item))
      .sort()
      .join(", ") || undefined
  );
}

/** The languages that the treatment doesn't have, each with what there is to do about it. */
function missingLanguages(
  { treatment, localizations, pageLocalizations }: MCPTreatmentDestination,
  projectCodes: readonly string[],
  codes: readonly string[],
): ReadonlyMap<string, string> {
  // Both maps go from a project code to the store localizations it owns. With en, de and fr in the
  // project, a page in en-US, de-DE and de-AT and a treatment in en-US, held has only en while
  // ofPage has en and de. So de can be added to the treatment, and fr can't.
  const held = ASCLocaleMatcher.assign(projectCodes, localizations);
  const ofPage = ASCLocaleMatcher.assign(projectCodes, pageLocalizations);
  const missing = codes.filter((code) => !held.has(code));
  return new Map(
    missing.map((code) => {
      // One code may own several page languages, as de does with de-DE and de-AT; the message
      // names the first.
      const [page] = ofPage.get(code) ?? [];
      const why = page
        ? `treatment ${treatmentName(treatment)} has no ${page.attributes.locale} localization yet — prepare_app_store_experiment_treatment adds one for every product page locale.`
        : "the product page has no matching localization, and a treatment can only use the product page's languages.";
      return [code, `Skipped ${code}: ${why}`];
    }),
  );
}

/** Of rows for the same place the first goes up: that is the one that the wizard would choose. */
function ownRowsFirst(
  rows: readonly ScreenshotRow[],
  { treatment, siblings }: MCPTreatmentDestination,
): readonly ScreenshotRow[] {
  // Rows excluded from upload take no part in this choice, so they can't be preferred, but they
  // stay in the returned list for the planner to report. The names of the sibling treatments are
  // passed along with the treatment's own, and nameless siblings are left out.
  const preferred = ASCRowPlans.defaultEnabledRowIds(
    rows
      .filter((row) => !row.excludeFromAppStoreConnect)
      .map(({ id, label, templateWidth, templateHeight }) => ({
        id,
        label,
        displayType: ASCDisplayType.detect(templateWidth, templateHeight),
      })),
    treatment.attributes.name,
    siblings.flatMap(({ attributes }) => attributes.name ?? []),
  );
  // Each half keeps its former order. For the treatment Dark, the rows Light phones, Phones, Dark
  // phones become Dark phones, Light phones, Phones; the first takes the place, and the other two
  // are reported as skipped.
  return [
    ...rows.filter(({ id }) => preferred.has(id)),
    ...rows.filter(({ id }) => !preferred.has(id)),
  ];
}
