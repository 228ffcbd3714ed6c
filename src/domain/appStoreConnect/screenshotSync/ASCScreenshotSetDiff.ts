import { Wording, wording } from "#domain/core/Wording.ts";
import type { ASCScreenshotSetParent } from "../ASCScreenshotSetParent.ts";
import { MAX_SET_SIZE } from "../records/ASCAppScreenshotSet.ts";
import { ASCDisplayType } from "../ASCDisplayType.ts";
import type { ASCTargetLocalization, ASCUploadTarget } from "../ASCUploadTarget.ts";
import type { ASCLocalScreenshot } from "./ASCLocalScreenshot.ts";
import type { ASCRemoteScreenshot } from "./ASCRemoteScreenshot.ts";

interface Local {
  /** The place after the sync. */
  readonly proposedIndex: number;
  readonly localAsset: ASCLocalScreenshot;
}

interface Remote {
  readonly remoteId: string;
  /** The place before the sync. */
  readonly originalIndex: number;
  readonly remoteAsset: ASCRemoteScreenshot;
}

export type ASCScreenshotDiffItem = { readonly id: string; readonly checksum: string } & (
  | ({ readonly status: "new" } & Local)
  | ({ readonly status: "unchanged" | "moved" } & Local & Remote)
  | ({ readonly status: "removed" } & Remote)
);

/**
 * One screenshot set of App Store Connect, as it is and as the project would make it. A set is one
 * display type of one localization.
 */
export interface ASCScreenshotSetDiff {
  readonly id: string;
  readonly versionId: string;
  readonly versionLabel: Wording;
  readonly rowId: string;
  readonly rowLabel: string;
  readonly localizationId: string;
  readonly parentKind: ASCScreenshotSetParent["kind"];
  /** The project's language. */
  readonly localeCode: string;
  /** The store's name for it. */
  readonly localeLabel: string;
  readonly displayType: ASCDisplayType;
  /** Absent while the store has no such set. */
  readonly remoteSetId?: string;
  /** The project's screenshots in their order, then what is removed in the store's order. */
  readonly items: readonly ASCScreenshotDiffItem[];
  readonly remoteFingerprint: string;
  /** What keeps the set from being applied. */
  readonly issues: readonly Wording[];
  readonly warnings: readonly Wording[];
  readonly canApply: boolean;
}

/** "replaceAll" uploads every screenshot anew, identical ones too. */
export type ASCSyncStrategy = "reconcile" | "replaceAll";

interface Comparison {
  readonly target: ASCUploadTarget;
  readonly localization: ASCTargetLocalization;
  readonly local: readonly ASCLocalScreenshot[];
  readonly remoteSetId?: string;
  readonly remote: readonly ASCRemoteScreenshot[];
  readonly strategy?: ASCSyncStrategy;
  readonly issues?: readonly Wording[];
  readonly warnings?: readonly Wording[];
}

export const ASCScreenshotSetDiff = {
  make,
  remoteFingerprint,
  setId,
  label,
  parent,
  changedCount,
  isChanged: (diff: ASCScreenshotSetDiff): boolean => changedCount(diff) > 0,
  uploadCount: (diff: ASCScreenshotSetDiff): number => count(diff, "new"),
  removalCount: (diff: ASCScreenshotSetDiff): number => count(diff, "removed"),
  moveCount: (diff: ASCScreenshotSetDiff): number => count(diff, "moved"),
  unchangedCount: (diff: ASCScreenshotSetDiff): number => count(diff, "unchanged"),
  capacityFirstDeletionCount,
  currentAssets,
  proposedAssets,
  applyStepCount,
};

function make(comparison: Comparison): ASCScreenshotSetDiff {
  const { target, localization, local, remote, strategy = "reconcile" } = comparison;
  const issues = [...(comparison.issues ?? [])];
  if (local.length > MAX_SET_SIZE) {
    issues.push(
      wording(
        "Apple allows at most %lld screenshots in a display-type set; this proposal has %lld.",
        MAX_SET_SIZE,
        local.length,
      ),
    );
  }
  return {
    id: setId(target, localization),
    versionId: target.versionId,
    versionLabel: target.versionLabel,
    rowId: target.rowId,
    rowLabel: target.rowLabel,
    localizationId: localization.id,
    parentKind: target.parentKind,
    localeCode: localization.localeCode,
    localeLabel: localization.label,
    displayType: target.displayType,
    remoteSetId: comparison.remoteSetId,
    items: strategy === "replaceAll" ? replaced(local, remote) : matched(local, remote),
    remoteFingerprint: remoteFingerprint(remote),
    issues,
    warnings: comparison.warnings ?? [],
    canApply: issues.length === 0,
  };
}

/** Each screenshot is matched with the first of the store's that has its bytes and is still free. */
function matched(
  local: readonly ASCLocalScreenshot[],
  remote: readonly ASCRemoteScreenshot[],
): ASCScreenshotDiffItem[] {
  const free = new Set(remote);
  const items = local.map((screenshot) => {
    const match = remote.find(
      (candidate) => candidate.checksum === screenshot.checksum && free.has(candidate),
    );
    if (!match) return added(screenshot);
    free.delete(match);
    return kept(screenshot, match);
  });
  return [...items, ...[...free].map(removed)];
}

function replaced(
  local: readonly ASCLocalScreenshot[],
  remote: readonly ASCRemoteScreenshot[],
): ASCScreenshotDiffItem[] {
  return [...local.map(added), ...remote.map(removed)];
}

function added(local: ASCLocalScreenshot): ASCScreenshotDiffItem {
  return { ...localPart(local), status: "new" };
}

function kept(local: ASCLocalScreenshot, remote: ASCRemoteScreenshot): ASCScreenshotDiffItem {
  const status = remote.index === local.index ? "unchanged" : "moved";
  return { ...remotePart(remote), ...localPart(local), status };
}

function removed(remote: ASCRemoteScreenshot): ASCScreenshotDiffItem {
  return {
    id: `remote-${remote.id}`,
    checksum: remote.checksum,
    ...remotePart(remote),
    status: "removed",
  };
}

function localPart(local: ASCLocalScreenshot) {
  return {
    id: `local-${local.id}`,
    checksum: local.checksum,
    proposedIndex: local.index,
    localAsset: local,
  };
}

function remotePart(remote: ASCRemoteScreenshot): Remote {
  return { remoteId: remote.id, originalIndex: remote.index, remoteAsset: remote };
}

/** Differs as soon as a screenshot of the set comes, goes, moves or gets other bytes. */
function remoteFingerprint(remote: readonly ASCRemoteScreenshot[]): string {
  return remote.map(({ id, checksum, index }) => `${id}:${checksum}:${index}`).join("|");
}

/** Display types that the store keeps in one set share an id. */
function setId(target: ASCUploadTarget, localization: ASCTargetLocalization): string {
  const value = ASCDisplayType.appStoreConnectValue(target.displayType);
  return `${target.versionId}|${localization.id}|${value}`;
}

function label({ versionLabel, localeLabel, displayType }: ASCScreenshotSetDiff): Wording {
  return Wording.path(versionLabel, localeLabel, Wording.of(ASCDisplayType.label(displayType)));
}

function parent(diff: ASCScreenshotSetDiff): ASCScreenshotSetParent {
  return { kind: diff.parentKind, id: diff.localizationId };
}

function count(diff: ASCScreenshotSetDiff, status: ASCScreenshotDiffItem["status"]): number {
  return diff.items.filter((item) => item.status === status).length;
}

function changedCount(diff: ASCScreenshotSetDiff): number {
  return diff.items.length - count(diff, "unchanged");
}

/** The removals that can't wait for the last upload: the set never overflows. */
function capacityFirstDeletionCount(diff: ASCScreenshotSetDiff): number {
  return Math.max(0, diff.items.length - MAX_SET_SIZE);
}

/** The set as the store has it. */
function currentAssets(
  diff: ASCScreenshotSetDiff,
): Exclude<ASCScreenshotDiffItem, { status: "new" }>[] {
  return diff.items
    .filter((item) => item.status !== "new")
    .sort((a, b) => a.originalIndex - b.originalIndex);
}

/** The set as the project would make it. */
function proposedAssets(
  diff: ASCScreenshotSetDiff,
): Exclude<ASCScreenshotDiffItem, { status: "removed" }>[] {
  return diff.items
    .filter((item) => item.status !== "removed")
    .sort((a, b) => a.proposedIndex - b.proposedIndex);
}

/** One step for each upload and removal, for a new order, and for the final check of the set. */
function applyStepCount(diffs: readonly ASCScreenshotSetDiff[]): number {
  const steps = diffs.map(
    (diff) => count(diff, "new") + count(diff, "removed") + (changedCount(diff) > 0 ? 1 : 0) + 1,
  );
  return steps.reduce((sum, each) => sum + each, 0);
}
