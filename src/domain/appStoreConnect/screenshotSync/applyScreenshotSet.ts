/*
 * Brings one screenshot set in App Store Connect to what its diff asks for. The steps build on
 * each other: the set is taken or created, exchangeScreenshots gives the screenshots it is to
 * hold, their order is written, and the same list serves to verify it. What is returned keeps the
 * changes counted so far and a `look`, with which the caller can ask again about screenshots the
 * store hasn't decided on.
 */
import { Wording, wording } from "#domain/core/Wording.ts";
import { StoreCallError } from "#domain/store/StoreCallError.ts";
import { ASCDisplayType } from "../ASCDisplayType.ts";
import type { ASCScreenshotDeliveryOutcome } from "../ASCScreenshotDeliveryOutcome.ts";
import { ASCScreenshotSetDiff } from "./ASCScreenshotSetDiff.ts";
import { ASCScreenshotSetSyncResult } from "./ASCScreenshotSetSyncResult.ts";
import { ASCScreenshotSyncError } from "./ASCScreenshotSyncError.ts";
import type { ApplyRun } from "./createApplyRun.ts";
import type { Deliveries, WrittenSet } from "./createDeliveries.ts";
import type { Patience } from "./createPatience.ts";
import { exchangeScreenshots, orStale } from "./exchangeScreenshots.ts";
import type { SyncContext } from "./SyncContext.ts";

/** Makes the store's set what the project's is, and looks whether it is so. The look can be repeated. */
export async function applyScreenshotSet(
  context: SyncContext,
  run: ApplyRun,
  set: ASCScreenshotSetDiff,
  newPatience: () => Patience,
  earlier: Deliveries,
): Promise<WrittenSet> {
  const { api, writer } = context;
  const setId = set.remoteSetId ?? (await createSet(writer, run, set));
  const expected = await exchangeScreenshots(context, run, set, setId, newPatience, earlier);

  run.check();
  run.report(wording("Setting screenshot order in App Store Connect…"));
  run.willWrite();
  const order = expected.map(({ id }) => id);
  await api.setScreenshotOrder(setId, order);
  run.finishStep();

  run.check();
  run.report(wording("Verifying screenshots in App Store Connect…"));
  // The counts come from the diff, so a repeated look changes only the deliveries. A moved
  // screenshot is also a preserved one: with 3 unchanged and 2 moved, `preserved` is 5.
  const resultOf = (deliveries: readonly ASCScreenshotDeliveryOutcome[]) => {
    const moved = ASCScreenshotSetDiff.moveCount(set);
    return ASCScreenshotSetSyncResult.make({
      id: set.id,
      uploaded: ASCScreenshotSetDiff.uploadCount(set),
      removed: ASCScreenshotSetDiff.removalCount(set),
      moved,
      preserved: ASCScreenshotSetDiff.unchangedCount(set) + moved,
      verified: true,
      deliveries,
      warnings: set.warnings,
    });
  };
  // One patience serves verify() and the later looks, so those go on with what is left of it and
  // don't start anew.
  const patience = newPatience();
  const deliveries = await writer.verify(setId, expected, patience, run.signal);
  // An empty list is truthy and passes, as for a set that is to hold nothing; only a missing list
  // means that the order wasn't confirmed.
  if (!deliveries) {
    throw ASCScreenshotSyncError.invalidPlan(
      wording(
        "App Store Connect did not confirm the final screenshot order for %@.",
        ASCScreenshotSetDiff.label(set),
      ),
    );
  }
  run.finishStep();
  return {
    result: resultOf(deliveries),
    changes: run.changes(),
    look: async () => {
      const looking = writer.lookAtDeliveries(setId, expected, patience, run.signal);
      return resultOf(await orStale(set, looking));
    },
  };
}

async function createSet(
  writer: SyncContext["writer"],
  run: ApplyRun,
  set: ASCScreenshotSetDiff,
): Promise<string> {
  run.report(wording("Preparing screenshot sync…"));
  run.willWrite();
  const parent = ASCScreenshotSetDiff.parent(set);
  try {
    return await writer.createOrAdoptScreenshotSet(parent, set.displayType, run.signal);
  } catch (error) {
    // Other errors go on unchanged, so that their kind and status, such as 429, can still be told
    // apart when the result is worded.
    throw isDisplayTypeRefusal(error)
      ? ASCScreenshotSyncError.invalidPlan(
          wording(
            "App Store Connect does not allow %@ for %@. Exclude this row or choose a display type the app accepts.",
            Wording.of(ASCDisplayType.label(set.displayType)),
            ASCScreenshotSetDiff.label(set),
          ),
        )
      : error;
  }
}

/** The app has no use for the type, or the store doesn't know it: not yet, or no longer. */
function isDisplayTypeRefusal(error: unknown): boolean {
  if (!(error instanceof StoreCallError) || error.httpStatus !== 409) return false;
  // A 409 can stand for other conflicts too, so the text has to name both the display type and the
  // refusal.
  return /display ?type/i.test(error.message) && /not allowed|not a valid/i.test(error.message);
}
