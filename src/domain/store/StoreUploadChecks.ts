import { Wording, wording } from "../core/Wording.ts";
import type { UploadIssue } from "./UploadIssue.ts";

/** One row in one language, on its way to a place of the store that holds one set of pictures. */
export interface SlotClaim {
  readonly rowId: string;
  readonly row: Wording;
  /** The language's label. */
  readonly targetLabel: string;
  /** Names the place. */
  readonly key: string;
  /** What messages call the place. */
  readonly slotLabel: string;
}

/** What the checks of both stores share. */
export const StoreUploadChecks = {
  rowName: (label: string): string => label || "Row",
  /** The same, for texts that other languages have, too. */
  row: (label: string): Wording => (label ? Wording.name(label) : wording("Row")),
  emptyPlansIssue,
  collisionIssues,
};

function emptyPlansIssue(planCount: number, enabledCount: number): UploadIssue | undefined {
  if (planCount === 0) {
    return {
      severity: "error",
      message: wording("This project has no rows to upload."),
      hint: wording("Add a row in the editor before running the upload."),
    };
  }
  return enabledCount === 0
    ? { severity: "error", message: wording("Enable at least one row to upload.") }
    : undefined;
}

/**
 * The issues of claims that land in one place, which belongs to the row that claims it first:
 * `sameRow` for several languages of one row, `otherRow` once for each pair of rows.
 */
function collisionIssues<I extends UploadIssue>(
  claims: readonly SlotClaim[],
  sameRow: (row: Wording, targetLabels: readonly string[], slotLabel: string) => I,
  otherRow: (row: Wording, partnerRow: Wording) => I,
): I[] {
  const issues: I[] = [];
  const owners = new Map<string, SlotClaim>();
  const reportedPairs = new Set<string>();
  for (const [claim, ...others] of byRowAndPlace(claims)) {
    if (others.length > 0) {
      const labels = [claim, ...others].map(({ targetLabel }) => targetLabel);
      issues.push(sameRow(claim.row, labels, claim.slotLabel));
    }
    const owner = owners.get(claim.key);
    if (!owner) {
      owners.set(claim.key, claim);
      continue;
    }
    const pair = `${claim.rowId}\n${owner.rowId}`;
    if (reportedPairs.has(pair)) continue;
    reportedPairs.add(pair);
    issues.push(otherRow(claim.row, owner.row));
  }
  return issues;
}

/** Groups in the order of their first claims. */
function byRowAndPlace(
  claims: readonly SlotClaim[],
): Iterable<readonly [SlotClaim, ...SlotClaim[]]> {
  const groups = new Map<string, [SlotClaim, ...SlotClaim[]]>();
  for (const claim of claims) {
    const group = `${claim.rowId}\n${claim.key}`;
    const known = groups.get(group);
    if (known) known.push(claim);
    else groups.set(group, [claim]);
  }
  return groups.values();
}
