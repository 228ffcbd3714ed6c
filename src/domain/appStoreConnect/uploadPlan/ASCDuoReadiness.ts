/*
 * Decides whether to warn that an iOS upload leaves the version without iPhone Duo screenshots. It
 * weighs the types of the enabled rows against the counts known from the store, and stays silent
 * while no count is known.
 */
import { wording } from "#domain/core/Wording.ts";
import { ASCAppStoreVersionAttributes } from "../records/ASCAppStoreVersion.ts";
import type { ASCDestinationPlan } from "./ASCDestinationPlan.ts";
import { ASCDisplayType } from "../ASCDisplayType.ts";
import type { ASCRemoteCounts } from "./ASCRemoteCounts.ts";
import type { ASCUploadIssue } from "./ASCUploadIssue.ts";

const DUO = "APP_IPHONE_DUO" satisfies ASCDisplayType;

export const ASCDuoReadiness = { issue };

/** Warns where an iOS version with iPhone screenshots will have none of the iPhone Duo. */
function issue(
  { version, rowPlans, localizations }: ASCDestinationPlan,
  remoteCounts: ASCRemoteCounts,
): ASCUploadIssue | undefined {
  if (ASCAppStoreVersionAttributes.ascPlatform(version.attributes) !== "IOS") return undefined;
  // Rows that are off, or have no type, bring nothing and are left out.
  const planned = rowPlans
    .filter(({ isEnabled }) => isEnabled)
    .flatMap(({ selectedAssetType }) => selectedAssetType ?? []);
  // A localization without an entry is unknown and is dropped, while an empty entry stays and
  // counts as having no screenshots.
  const known = localizations
    .map(({ id }) => remoteCounts[id])
    .filter((counts) => counts !== undefined);
  // One Duo set in a single known language is enough, and an upload without iPhone rows is never
  // warned about.
  const isReady =
    planned.includes(DUO) ||
    !planned.some((type) => ASCDisplayType.family(type) === "iphone") ||
    known.some((counts) => (counts[DUO] ?? 0) > 0);
  if (isReady || known.length === 0) return undefined;
  return {
    severity: "warning",
    message: wording(
      "This version has no iPhone Duo screenshots. Starting April 2027, App Store submissions must include them.",
    ),
    hint: wording(
      "Add a row at an iPhone Duo size — 2007×2853 for the inner display or 1398×2034 for the outer display.",
    ),
  };
}
