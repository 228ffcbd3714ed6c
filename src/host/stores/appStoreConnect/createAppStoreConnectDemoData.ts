/*
 * Builds an in-memory account whose answers are computed on demand from a few closure variables.
 * `updateContext` sets the languages, platforms and display types, and the readers derive
 * versions, localizations and counts from them. Ids carry the data: a localization's id holds its
 * version's id, which holds the platform, so a language can be read back from the id alone. Sets
 * created later are stored by parent, and of reserved screenshots just a number per set is kept. A
 * new context drops both, so set ids from before it no longer match anything.
 */
import type { ASCApp } from "#domain/appStoreConnect/records/ASCApp.ts";
import type { ASCAppInfo } from "#domain/appStoreConnect/records/ASCAppInfo.ts";
import type { ASCAppInfoLocalization } from "#domain/appStoreConnect/records/ASCAppInfoLocalization.ts";
import type { ASCAppScreenshot } from "#domain/appStoreConnect/records/ASCAppScreenshot.ts";
import type { ASCAppScreenshotSet } from "#domain/appStoreConnect/records/ASCAppScreenshotSet.ts";
import type { ASCAppStoreVersion } from "#domain/appStoreConnect/records/ASCAppStoreVersion.ts";
import type { ASCAppStoreVersionLocalization } from "#domain/appStoreConnect/records/ASCAppStoreVersionLocalization.ts";
import type { ASCAppWithVersions } from "#domain/appStoreConnect/records/ASCAppWithVersions.ts";
import { ASC_DISPLAY_TYPES, ASCDisplayType } from "#domain/appStoreConnect/ASCDisplayType.ts";
import type { ASCPlatform } from "#domain/appStoreConnect/ASCPlatform.ts";
import type { Size } from "#domain/core/geometry.ts";

const APP_ID = "demo-app-1";
const APP_INFO_ID = "demo-appinfo-1";
const BASE_LOCALE = "en-US";
const COPYRIGHT = "© 2026 Demo Inc.";
const EDITABLE = "PREPARE_FOR_SUBMISSION";
/**
 * Must stay the start of the ids that `versionLocalization` builds from `version`'s ids:
 * `demo-vloc-` followed by `demo-version-`. If either pattern changes alone, `localeOf` finds no
 * language and the sample counts turn empty.
 */
const LOCALIZATION_PREFIX = "demo-vloc-demo-version-";

const APP: ASCApp = {
  id: APP_ID,
  attributes: {
    name: "Zentarro Demo",
    bundleId: "app.zentarro",
    sku: "DEMO-SKU-1",
    primaryLocale: BASE_LOCALE,
  },
};

export type AppStoreConnectDemoData = ReturnType<typeof createAppStoreConnectDemoData>;

/**
 * A small account that follows the open project: its languages, and the platforms of its rows.
 * English comes first. The screenshot counts show each state that a language can be in.
 */
export function createAppStoreConnectDemoData() {
  // Shared by all versions and by the app info, so a language added to one version appears in each
  // of them. The order matters too, because `sampleCounts` picks a state by position.
  let locales: readonly string[] = [BASE_LOCALE];
  let platforms: readonly ASCPlatform[] = ["IOS"];
  let displayTypes: readonly ASCDisplayType[] = [];
  /** The sets by the id of what they belong to. */
  let sets = new Map<string, readonly ASCAppScreenshotSet[]>();
  /** Reserved screenshots, by set. */
  let reserved = new Map<string, number>();
  // One counter serves sets and screenshots: after `demo-set-1`, the first screenshot reserved is
  // `demo-shot-2`.
  let lastId = 0;

  // The id depends on the platform alone, so two versions for the same platform share an id
  // whatever their version strings are.
  const version = (platform: ASCPlatform, versionString: string): ASCAppStoreVersion => ({
    id: `demo-version-${platform}`,
    attributes: { versionString, appStoreState: EDITABLE, platform, copyright: COPYRIGHT },
  });
  const versions = (appId: string): ASCAppStoreVersion[] =>
    appId === APP_ID ? platforms.map((platform) => version(platform, "1.0.0")) : [];

  /** What a language has before the demo uploads anything. */
  function sampleCounts(parentId: string): Map<string, number> {
    // A language that isn't in the list gives -1, and -1 % 3 is -1 in JavaScript, so it meets
    // neither condition below and gets no counts.
    const place = locales.indexOf(localeOf(parentId) ?? "");
    // The states repeat in threes: places 0, 3 and 6 are filled with 5 screenshots for each type,
    // places 1, 4 and 7 are empty, and places 2, 5 and 8 hold 3 screenshots of a type outside the
    // project. The base language is at place 0 and so is filled.
    if (place % 3 === 0) {
      const filled =
        displayTypes.length > 0
          ? displayTypes
          : platforms.flatMap((platform) => ASCDisplayType.userSelectableCases(platform));
      return new Map(filled.map((type) => [ASCDisplayType.appStoreConnectValue(type), 5]));
    }
    if (place % 3 === 2) return new Map([[ASCDisplayType.appStoreConnectValue(OTHER_TYPE), 3]]);
    return new Map();
  }

  return {
    updateContext(codes: readonly string[], rowSizes: readonly Size[]): void {
      // A size that matches no display type yields an empty list, which `flatMap` drops, so
      // unknown sizes leave no gap in the result.
      const detected = rowSizes.flatMap(
        ({ width, height }) => ASCDisplayType.detect(width, height) ?? [],
      );
      displayTypes = [...new Set(detected)];
      // Platforms follow from the display types just set, so this has to come after them. With no
      // recognised row the account falls back to iOS, which keeps at least one version in the
      // list.
      const shown = new Set(displayTypes.flatMap((type) => ASCDisplayType.allowedPlatforms(type)));
      platforms = shown.size > 0 ? [...shown] : ["IOS"];
      // Putting the base language in front of the set fixes its place: `["de-DE", "en-US"]`
      // becomes `["en-US", "de-DE"]`, without a duplicate.
      locales = [...new Set([BASE_LOCALE, ...codes])];
      // Sets, reserved counts and the counter are cleared together, since ids start at 1 again and
      // an old count would otherwise be taken for that of a new set.
      sets = new Map();
      reserved = new Map();
      lastId = 0;
    },

    apps: (): ASCAppWithVersions[] => [{ app: APP, versions: versions(APP_ID) }],
    versions,
    /** The version is made as asked for, and not remembered. */
    createVersion: (_appId: string, platform: ASCPlatform, versionString: string) =>
      version(platform, versionString),
    versionLocalizations: (versionId: string): ASCAppStoreVersionLocalization[] =>
      versionId.startsWith("demo-version-")
        ? locales.map((locale) => versionLocalization(versionId, locale))
        : [],
    createVersionLocalization(versionId: string, locale: string): ASCAppStoreVersionLocalization {
      // The language is appended, so the places of the others, and with them their sample counts,
      // don't move. One that is already there changes nothing.
      locales = [...new Set([...locales, locale])];
      return versionLocalization(versionId, locale);
    },
    appInfos: (appId: string): ASCAppInfo[] =>
      appId === APP_ID
        ? [{ id: APP_INFO_ID, attributes: { state: EDITABLE, appStoreState: EDITABLE } }]
        : [],
    appInfoLocalizations: (appInfoId: string): ASCAppInfoLocalization[] =>
      appInfoId === APP_INFO_ID ? locales.map(appInfoLocalization) : [],

    // Returns a copy of the list, so a caller can't add to the stored one. Sample counts have no
    // sets behind them; just created sets are listed.
    screenshotSets: (parentId: string): ASCAppScreenshotSet[] => [...(sets.get(parentId) ?? [])],
    screenshotCounts(parentId: string): Record<string, number> {
      const counts = sampleCounts(parentId);
      for (const { id, attributes } of sets.get(parentId) ?? []) {
        const type = attributes.screenshotDisplayType;
        // A created set replaces the sample number for its type: a sample of 5 becomes 0 when the
        // set is made and 1 after the first reservation.
        if (type !== undefined) counts.set(type, reserved.get(id) ?? 0);
      }
      return Object.fromEntries(counts);
    },
    createScreenshotSet(parentId: string, displayType: string): ASCAppScreenshotSet {
      const set = {
        id: `demo-set-${++lastId}`,
        attributes: { screenshotDisplayType: displayType },
      };
      sets.set(parentId, [...(sets.get(parentId) ?? []), set]);
      return set;
    },
    deleteScreenshotSet(setId: string): void {
      reserved.delete(setId);
      // Only the set's id is given, not its parent, so every list is searched. Writing to a key
      // that exists adds no entry to the map, so the loop still ends.
      for (const [parentId, list] of sets) {
        sets.set(
          parentId,
          list.filter(({ id }) => id !== setId),
        );
      }
    },
    reserveScreenshot(setId: string, fileName: string, fileSize: number): ASCAppScreenshot {
      // The name and size go back to the caller and aren't stored. With no upload operations in
      // the answer, there are no chunks to send.
      reserved.set(setId, (reserved.get(setId) ?? 0) + 1);
      return {
        id: `demo-shot-${++lastId}`,
        attributes: { fileName, fileSize, uploaded: false, uploadOperations: [] },
      };
    },
  };
}

/** A type that no row of a project is uploaded as. */
const OTHER_TYPE =
  ASC_DISPLAY_TYPES.find((type) => !ASCDisplayType.userSelectableCases(undefined).includes(type)) ??
  "APP_APPLE_VISION_PRO";

/** The language of a version's localization: the platform stands before it. */
function localeOf(parentId: string): string | undefined {
  // Other parents, such as app info localizations, have no language here and so no sample counts.
  if (!parentId.startsWith(LOCALIZATION_PREFIX)) return undefined;
  const rest = parentId.slice(LOCALIZATION_PREFIX.length);
  // Cuts at the first hyphen only, because the language may contain one: `IOS-en-US` gives
  // `en-US`. This relies on platform names having no hyphen.
  return rest.slice(rest.indexOf("-") + 1);
}

function versionLocalization(versionId: string, locale: string): ASCAppStoreVersionLocalization {
  return {
    id: `demo-vloc-${versionId}-${locale}`,
    attributes: {
      locale,
      description: `Demo description for ${locale}.`,
      keywords: "demo, screenshots, app store",
      promotionalText: "Demo promo text.",
      whatsNew: "Demo release notes.",
      marketingUrl: "https://example.com/marketing",
      supportUrl: "https://example.com/support",
    },
  };
}

function appInfoLocalization(locale: string): ASCAppInfoLocalization {
  return {
    id: `demo-ailoc-${locale}`,
    attributes: {
      locale,
      name: APP.attributes.name,
      subtitle: "App Review demo build",
      privacyPolicyUrl: "https://example.com/privacy",
    },
  };
}
