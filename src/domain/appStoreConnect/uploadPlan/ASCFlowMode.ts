/*
 * Tells which versions an upload can go to: changing screenshots and changing metadata each have
 * their own test of the version's state, so a version can be open to one and closed to the other.
 */
import { ASCAppStoreVersion } from "../records/ASCAppStoreVersion.ts";
import type { ASCAppWithVersions } from "../records/ASCAppWithVersions.ts";

/** What an upload changes in App Store Connect. */
export type ASCFlowMode = "screenshots" | "metadata";

export const ASCFlowMode = { isSelectable, hasSelectableVersion };

function isSelectable(version: ASCAppStoreVersion, mode: ASCFlowMode): boolean {
  return mode === "screenshots"
    ? ASCAppStoreVersion.isScreenshotUploadable(version)
    : ASCAppStoreVersion.isEditable(version);
}

function hasSelectableVersion({ versions }: ASCAppWithVersions, mode: ASCFlowMode): boolean {
  return versions.some((version) => isSelectable(version, mode));
}
