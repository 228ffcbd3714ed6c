/*
 * Plans an upload to Google Play from a project and an agent's arguments. The account is checked
 * first, then the arguments are laid over the suggested row plans, and from these same plans come
 * the targets, the issues and the screenshot count. Wrong arguments throw, while problems of the
 * upload itself are collected as issues. The snapshot joins plans and targets again by row id, so
 * that agents also see the rows left out.
 */
import { ProjectData } from "#domain/document/ProjectData.ts";
import type { GooglePlayAccountStatus } from "#domain/googlePlay/GooglePlayAccountStatus.ts";
import {
  DEMO_PACKAGE_NAME,
  GooglePlayUploadValidator,
} from "#domain/googlePlay/GooglePlayUploadValidator.ts";
import { GP_IMAGE_TYPES } from "#domain/googlePlay/GPImageType.ts";
import { type GPRowPlan, GPRowPlans, type GPUploadTarget } from "#domain/googlePlay/GPRowPlans.ts";
import { GPUploadCounts } from "#domain/googlePlay/GPUploadCounts.ts";
import { StoreRowPlan } from "#domain/store/StoreRowPlan.ts";
import { UploadIssue } from "#domain/store/UploadIssue.ts";
import type { MCPArguments } from "../MCPArguments.ts";
import type { MCPPayload } from "../MCPResultEncoding.ts";
import { MCPToolError } from "../MCPToolError.ts";
import { requireRowIds } from "../requireRowIds.ts";

/** An upload to Google Play as the wizard would plan it, with an agent's choices for the user's. */
export interface MCPPlayPlan {
  /** May be empty, which is one of the issues. */
  readonly packageName: string;
  /** One for each row of the project. */
  readonly plans: readonly GPRowPlan[];
  /**
   * Derived from the plans. A row without a target here is reported as not included and without
   * languages.
   */
  readonly targets: readonly GPUploadTarget[];
  readonly isDemoMode: boolean;
  readonly issues: readonly UploadIssue[];
  readonly screenshotCount: number;
}

export const MCPPlayPlan = { make, snapshot };

function make(
  args: MCPArguments,
  data: ProjectData,
  savedPackageName: string | undefined,
  { hasServiceAccount, isDemoMode }: GooglePlayAccountStatus,
): MCPPlayPlan {
  // Demo mode needs no service account. Any other upload is refused here, before a single argument
  // is read.
  if (!isDemoMode && !hasServiceAccount) {
    throw MCPToolError.expected(
      "Google Play is not configured — add a service account in Settings ▸ Google Play, or enable demo mode.",
    );
  }
  const plans = chosenPlans(args, data);
  // A name given by the agent wins over the saved one even if it is blank. For " " with "com.a.b"
  // saved, trimming leaves nothing: demo mode then takes its own package name, and otherwise the
  // name stays empty for the validator to report.
  const named = (args.string("package_name") ?? savedPackageName ?? "").trim();
  const packageName = named || (isDemoMode ? DEMO_PACKAGE_NAME : "");
  const targets = GPRowPlans.uploadTargets(plans);
  return {
    packageName,
    plans,
    targets,
    isDemoMode,
    issues: GooglePlayUploadValidator.validate(packageName, plans, isDemoMode),
    screenshotCount: GPUploadCounts.of(targets).screenshots,
  };
}

function chosenPlans(args: MCPArguments, data: ProjectData): GPRowPlan[] {
  const rowIds = requireRowIds(args, data);
  const localeState = ProjectData.resolvedLocaleState(data);
  const codes = args.stringArray("locale_codes");
  // Compared with the project's own codes, such as "de", not with Play's, such as "de-DE".
  const unknown = codes?.find(
    (code) => !localeState.locales.some((locale) => locale.code === code),
  );
  if (unknown !== undefined) throw MCPToolError.notFound(`Locale ${unknown}`);
  const imageType = args.oneOf("image_type", GP_IMAGE_TYPES);

  return GPRowPlans.make(data.rows, localeState).map((plan) => {
    // Given row ids decide alone: a named row is on even if it was suggested off, and the others
    // are off, because "??" keeps the false that has() returns. Without ids the suggestion stands.
    const isEnabled = rowIds?.has(plan.id) ?? plan.isEnabled;
    // The image type goes only to rows that are on; the others keep their suggested one. Languages
    // follow the same rule as rows: with ["de"] given, a suggested en-US is switched off. Each
    // plan is copied, not changed in place.
    return {
      ...plan,
      isEnabled,
      selectedAssetType: (isEnabled && imageType) || plan.selectedAssetType,
      localeTargets: plan.localeTargets.map((target) => ({
        ...target,
        isEnabled: codes?.includes(target.appLocaleCode) ?? target.isEnabled,
      })),
    };
  });
}

/** What agents read of the plan. */
function snapshot({
  packageName,
  plans,
  targets,
  issues,
  screenshotCount,
}: MCPPlayPlan): MCPPayload {
  return {
    package_name: packageName || undefined,
    rows: plans.map((plan) => {
      // Read from the targets and not from the plan's isEnabled, so that "included" and the
      // languages tell what is really going to be uploaded.
      const target = targets.find(({ rowId }) => rowId === plan.id);
      return {
        row_id: plan.id,
        label: StoreRowPlan.displayLabel(plan),
        size: StoreRowPlan.sizeLabel(plan.rowSize),
        image_type: plan.selectedAssetType,
        screenshots: plan.templateCount,
        languages: target?.languages.map(({ playCode }) => playCode) ?? [],
        included: target !== undefined,
      };
    }),
    issues: issues
      .map(UploadIssue.inEnglish)
      .map(({ severity, message, hint }) => ({ severity, message, hint })),
    screenshots: screenshotCount,
  };
}
