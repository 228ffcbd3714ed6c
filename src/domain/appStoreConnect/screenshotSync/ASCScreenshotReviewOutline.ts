import type { Wording } from "#domain/core/Wording.ts";
import { ASCScreenshotReviewDeviceGroup } from "./ASCScreenshotReviewDeviceGroup.ts";
import { ASCScreenshotSetDiff } from "./ASCScreenshotSetDiff.ts";

/** The sets of a plan as the review lists them: by version, then by row, in the plan's order. */
export interface ASCScreenshotReviewOutline {
  readonly versions: readonly {
    readonly id: string;
    readonly versionLabel: Wording;
    readonly devices: readonly ASCScreenshotReviewDeviceGroup[];
  }[];
  readonly changedCount: number;
  readonly unchangedCount: number;
  readonly blockedCount: number;
}

export const ASCScreenshotReviewOutline = { make };

function make(sets: readonly ASCScreenshotSetDiff[]): ASCScreenshotReviewOutline {
  const changedCount = sets.filter(ASCScreenshotSetDiff.isChanged).length;
  return {
    versions: groupBy(sets, (set) => set.versionId).map(([id, ofVersion]) => ({
      id,
      versionLabel: ofVersion[0]!.versionLabel,
      devices: groupBy(ofVersion, (set) => `${id}|${set.rowId}`).map(([key, ofRow]) =>
        ASCScreenshotReviewDeviceGroup.make(key, ofRow),
      ),
    })),
    changedCount,
    unchangedCount: sets.length - changedCount,
    blockedCount: sets.filter((set) => !set.canApply).length,
  };
}

/** The groups are in the order in which the keys first occur, and none is empty. */
function groupBy<T>(items: readonly T[], key: (item: T) => string): [string, T[]][] {
  const groups = new Map<string, T[]>();
  for (const item of items) {
    const group = groups.get(key(item));
    if (group) group.push(item);
    else groups.set(key(item), [item]);
  }
  return [...groups];
}
