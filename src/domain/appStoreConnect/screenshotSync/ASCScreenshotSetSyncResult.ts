/*
 * Turns the raw outcome of writing one screenshot set into the record that is reported for it. The
 * caller hands in counts, the check's outcome and any error; the state is derived from the last
 * two unless the caller names one, and the deliveries are boiled down to a tally and a list of the
 * unfinished. A finished record can later be restated as applied before.
 */
import { StringMap } from "#domain/core/StringMap.ts";
import type { Wording } from "#domain/core/Wording.ts";
import type { StoreUploadFailure } from "#domain/store/StoreUploadFailure.ts";
import { ASCScreenshotDeliveryOutcome } from "../ASCScreenshotDeliveryOutcome.ts";

interface Counts {
  readonly uploaded: number;
  readonly removed: number;
  readonly moved: number;
  /** Screenshots that stayed, moved ones included. */
  readonly preserved: number;
}

/** What became of one screenshot set in one apply. */
export interface ASCScreenshotSetSyncResult extends Counts {
  /** The set's id in the plan. */
  readonly id: string;
  /** Whether the store was seen to hold the set as planned. */
  readonly verified: boolean;
  /** Why the set failed, or wasn't attempted. */
  readonly error?: Wording;
  readonly failure?: StoreUploadFailure;
  readonly state: "succeeded" | "failed" | "already_applied" | "not_attempted";
  readonly assetDeliveryStates: StringMap<number>;
  readonly nonCompleteAssets: readonly ASCScreenshotDeliveryOutcome[];
  readonly warnings: readonly Wording[];
}

interface Fields extends Counts {
  readonly id: string;
  readonly verified: boolean;
  readonly error?: Wording;
  readonly failure?: StoreUploadFailure;
  readonly state?: ASCScreenshotSetSyncResult["state"];
  readonly deliveries?: readonly ASCScreenshotDeliveryOutcome[];
  readonly warnings?: readonly Wording[];
}

export const ASCScreenshotSetSyncResult = { make, alreadyApplied };

function make(fields: Fields): ASCScreenshotSetSyncResult {
  const { deliveries = [], warnings = [], ...given } = fields;
  // A set without an error still fails when the store wasn't seen to hold it as planned.
  const succeeded = fields.error === undefined && fields.verified;
  return {
    ...given,
    state: fields.state ?? (succeeded ? "succeeded" : "failed"),
    assetDeliveryStates: countStates(deliveries),
    nonCompleteAssets: deliveries.filter(
      (delivery) => !ASCScreenshotDeliveryOutcome.isComplete(delivery),
    ),
    warnings,
  };
}

function countStates(deliveries: readonly ASCScreenshotDeliveryOutcome[]): StringMap<number> {
  const counts = StringMap.empty<number>();
  // States are tallied as spelled: "COMPLETE", "complete" and "PROCESSING" give three entries of
  // 1, though the first two both count as complete.
  for (const { state } of deliveries) counts[state] = (counts[state] ?? 0) + 1;
  return counts;
}

/**
 * Only the state changes in the copy. The counts stay those of the first apply, and error and
 * verified stay too, so a success goes on counting as one.
 */
function alreadyApplied(result: ASCScreenshotSetSyncResult): ASCScreenshotSetSyncResult {
  return { ...result, state: "already_applied" };
}
