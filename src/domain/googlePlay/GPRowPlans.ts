import type { Size } from "../core/geometry.ts";
import type { LocaleState } from "../document/LocaleState.ts";
import type { ScreenshotRow } from "../document/rows/ScreenshotRow.ts";
import { GooglePlayLanguageMatcher } from "../localization/codes/GooglePlayLanguageMatcher.ts";
import { StorePlatform } from "../store/StorePlatform.ts";
import { StoreRowPlan } from "../store/StoreRowPlan.ts";
import type { StoreLocaleTarget } from "../store/StoreRowPlan.ts";
import { GPImageType } from "./GPImageType.ts";

/** What an upload to Google Play does with one row of the project. */
export interface GPRowPlan extends StoreRowPlan<GPImageType, GPLocaleTarget> {
  readonly detectedAssetType: GPImageType;
  readonly selectedAssetType: GPImageType;
}

export interface GPLocaleTarget extends StoreLocaleTarget {
  /** The listing's language; none where Google Play has no such listings. */
  readonly playLanguageCode?: string;
}

/** What one row uploads. */
export interface GPUploadTarget {
  readonly rowId: string;
  readonly rowLabel: string;
  readonly rowSize: Size;
  readonly imageType: GPImageType;
  /** Each listing once, and at least one. */
  readonly languages: readonly GPUploadLanguage[];
  readonly templateCount: number;
}

export interface GPUploadLanguage {
  readonly projectCode: string;
  readonly playCode: string;
  readonly label: string;
}

export const GPRowPlans = { make, uploadTargets };

/** The plans of all rows. What the user chose in earlier ones carries over. */
function make(
  rows: readonly ScreenshotRow[],
  { locales }: LocaleState,
  preserving: readonly GPRowPlan[] = [],
): GPRowPlan[] {
  const defaultCodes = GooglePlayLanguageMatcher.defaultUploadCodes(
    locales.map(({ code }) => code),
  );
  return rows.map((row) => {
    const known = preserving.find(({ id }) => id === row.id);
    const detectedAssetType = GPImageType.detect(row.templateWidth, row.templateHeight);
    const inferredStorePlatform = StorePlatform.inferred(row);
    return {
      id: row.id,
      rowLabel: row.label,
      rowSize: { width: row.templateWidth, height: row.templateHeight },
      templateCount: row.templates.length,
      isEnabled: known?.isEnabled ?? inferredStorePlatform !== "apple",
      detectedAssetType,
      selectedAssetType: (known && StoreRowPlan.selectionOverride(known)) ?? detectedAssetType,
      inferredStorePlatform,
      localeTargets: locales.map(({ code, label }) => {
        const playLanguageCode = GooglePlayLanguageMatcher.playLanguageCode(code);
        const before = known?.localeTargets.find(({ appLocaleCode }) => appLocaleCode === code);
        return {
          appLocaleCode: code,
          appLocaleLabel: label,
          playLanguageCode,
          isEnabled: before?.isEnabled ?? defaultCodes.has(code),
          isToggleable: playLanguageCode !== undefined,
        };
      }),
    };
  });
}

function uploadTargets(plans: readonly GPRowPlan[]): GPUploadTarget[] {
  return plans
    .map((plan) => ({
      rowId: plan.id,
      rowLabel: StoreRowPlan.displayLabel(plan),
      rowSize: plan.rowSize,
      imageType: plan.selectedAssetType,
      languages: uploadLanguages(plan),
      templateCount: plan.templateCount,
    }))
    .filter(({ languages }) => languages.length > 0);
}

/** Of several languages for one listing, the first goes up. */
function uploadLanguages({ isEnabled, localeTargets }: GPRowPlan): GPUploadLanguage[] {
  if (!isEnabled) return [];
  const languages = new Map<string, GPUploadLanguage>();
  for (const target of localeTargets) {
    const playCode = target.playLanguageCode;
    if (!target.isEnabled || playCode === undefined || languages.has(playCode)) continue;
    languages.set(playCode, {
      projectCode: target.appLocaleCode,
      playCode,
      label: target.appLocaleLabel,
    });
  }
  return [...languages.values()];
}
