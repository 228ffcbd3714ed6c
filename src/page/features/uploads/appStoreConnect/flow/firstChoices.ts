/** What the wizard proposes of an account. */
import { AppStoreConnectAppMatcher } from "#domain/appStoreConnect/AppStoreConnectAppMatcher.ts";
import {
  type ASCAppStoreVersion,
  ASCAppStoreVersionAttributes,
} from "#domain/appStoreConnect/records/ASCAppStoreVersion.ts";
import type { ASCAppWithVersions } from "#domain/appStoreConnect/records/ASCAppWithVersions.ts";
import { ASCDisplayType } from "#domain/appStoreConnect/ASCDisplayType.ts";
import { ASCFlowMode } from "#domain/appStoreConnect/uploadPlan/ASCFlowMode.ts";
import type { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";

/** The app that the project went to before, or the one that is named like it; else empty. */
export function proposedAppId(
  apps: readonly ASCAppWithVersions[],
  savedAppId: string | undefined,
  projectName: string,
  mode: ASCFlowMode,
): string {
  if (apps.some(({ app }) => app.id === savedAppId)) return savedAppId!;
  const open = apps.filter((app) => ASCFlowMode.hasSelectableVersion(app, mode));
  const candidates = (open.length > 0 ? open : apps).map(({ app }) => app);
  return AppStoreConnectAppMatcher.closestApp(projectName, candidates)?.id ?? "";
}

/** The versions that can be changed first, then by platform, the newest first. */
export function orderedVersions(
  versions: readonly ASCAppStoreVersion[],
  mode: ASCFlowMode,
): readonly ASCAppStoreVersion[] {
  const rank = (version: ASCAppStoreVersion) => (ASCFlowMode.isSelectable(version, mode) ? 0 : 1);
  const platform = ({ attributes }: ASCAppStoreVersion) => attributes.platform ?? "";
  return versions.toSorted(
    (a, b) =>
      rank(a) - rank(b) ||
      platform(a).localeCompare(platform(b), "en") ||
      b.attributes.versionString.localeCompare(a.attributes.versionString, "en", { numeric: true }),
  );
}

/**
 * Those whose texts can be changed, or that take some of the rows; at least one if there is any.
 */
export function proposedVersions(
  versions: readonly ASCAppStoreVersion[],
  rows: readonly ScreenshotRow[],
  mode: ASCFlowMode,
): ReadonlySet<string> {
  const selectable = versions.filter((version) => ASCFlowMode.isSelectable(version, mode));
  const fitting = selectable.filter(({ attributes }) => {
    const platform = ASCAppStoreVersionAttributes.ascPlatform(attributes);
    return rows.some((row) => {
      const type = ASCDisplayType.detect(row.templateWidth, row.templateHeight);
      const isOffered = type !== undefined && !row.excludeFromAppStoreConnect;
      return isOffered && ASCDisplayType.acceptsPlatform(type, platform);
    });
  });
  const proposed = mode === "metadata" ? selectable : fitting;
  return new Set((proposed.length > 0 ? proposed : selectable.slice(0, 1)).map(({ id }) => id));
}
