import { ASCLanguageMatcher } from "#domain/localization/codes/ASCLanguageMatcher.ts";
import { ASCAppStoreVersion } from "../records/ASCAppStoreVersion.ts";
import type { ASCPlatform } from "../ASCPlatform.ts";
import { ASCScreenshotSetParentKind } from "../ASCScreenshotSetParent.ts";
import { findBaseLocale } from "../findBaseLocale.ts";
import type { ASCDestinationPlan } from "./ASCDestinationPlan.ts";
import { ASCFlowMode } from "./ASCFlowMode.ts";
import { ASCVersionNumber } from "./ASCVersionNumber.ts";

/** What can be created in App Store Connect for an upload to go to. */
export const ASCDestinationChoices = {
  platformsAwaitingVersion,
  suggestedVersion,
  missingLocales,
  fallbackCopy,
};

/** A language that the store could have, and has not. */
export interface ASCMissingLocale {
  readonly projectCode: string;
  readonly storeCode: string;
}

/** The app's platforms without a version that the mode could change. */
function platformsAwaitingVersion(
  versions: readonly ASCAppStoreVersion[],
  mode: ASCFlowMode,
): readonly ASCPlatform[] {
  const selectable = versions.filter((version) => ASCFlowMode.isSelectable(version, mode));
  const served = ASCAppStoreVersion.platforms(selectable);
  return ASCAppStoreVersion.platforms(versions).filter((platform) => !served.includes(platform));
}

function suggestedVersion(
  versions: readonly ASCAppStoreVersion[],
  platform: ASCPlatform,
): string | undefined {
  const highest = ASCVersionNumber.highest(
    versions
      .filter(({ attributes }) => attributes.platform === platform)
      .map(({ attributes }) => attributes.versionString),
  );
  return highest === undefined ? undefined : ASCVersionNumber.next(highest);
}

/** Each App Store language once, for the first language of the project that stands for it. */
function missingLocales({
  version,
  parentKind,
  localizations,
  rowPlans,
}: ASCDestinationPlan): readonly ASCMissingLocale[] {
  if (
    !ASCAppStoreVersion.isScreenshotUploadable(version) ||
    !ASCScreenshotSetParentKind.acceptsNewLocalizations(parentKind)
  ) {
    return [];
  }
  const claimed = new Set(localizations.map(({ attributes }) => attributes.locale.toLowerCase()));
  const missing: ASCMissingLocale[] = [];
  for (const { appLocaleCode, candidates } of rowPlans.flatMap((plan) => plan.localeTargets)) {
    if (candidates.length > 0) continue;
    const storeCode = ASCLanguageMatcher.appStoreLanguageCode(appLocaleCode);
    if (!storeCode || claimed.has(storeCode.toLowerCase())) continue;
    claimed.add(storeCode.toLowerCase());
    missing.push({ projectCode: appLocaleCode, storeCode });
  }
  return missing;
}

/** What a new localization borrows from the base language where the store insists on texts. */
function fallbackCopy(
  { localizations }: ASCDestinationPlan,
  baseLocale: string,
): { readonly description?: string; readonly keywords?: string } {
  const locales = localizations
    .map(({ attributes }) => attributes.locale)
    .toSorted((a, b) => a.localeCompare(b));
  const source = findBaseLocale(locales, baseLocale);
  const texts = localizations.find(({ attributes }) => attributes.locale === source)?.attributes;
  return {
    ...(texts?.description && { description: texts.description }),
    ...(texts?.keywords && { keywords: texts.keywords }),
  };
}
