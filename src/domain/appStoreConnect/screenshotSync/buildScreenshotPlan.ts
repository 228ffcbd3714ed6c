/*
 * Turns the chosen rows into a plan that can be reviewed and later applied. One session holds the
 * files of the whole build; rows and their languages are handled one after the other, each drawn
 * first, then compared with the store's set or a demo one. The finished plan goes into the plan
 * store together with the project's stamp and the demo mode it was built in. Whatever fails or is
 * cancelled on the way discards the session, so that a plan exists with all its sets or not at
 * all.
 */
import { newId } from "#domain/core/newId.ts";
import { unlessAborted } from "#domain/core/unlessAborted.ts";
import { Wording, wording } from "#domain/core/Wording.ts";
import { ASCDisplayType } from "../ASCDisplayType.ts";
import type { ASCTargetLocalization, ASCUploadTarget } from "../ASCUploadTarget.ts";
import type { ASCLocalScreenshot } from "./ASCLocalScreenshot.ts";
import { ASCScreenshotSetDiff } from "./ASCScreenshotSetDiff.ts";
import type { ASCSyncStrategy } from "./ASCScreenshotSetDiff.ts";
import { ASCScreenshotSyncError } from "./ASCScreenshotSyncError.ts";
import { PLAN_LIFETIME_MS } from "./ASCScreenshotSyncPlan.ts";
import type { ASCDocumentStamp, ASCScreenshotSyncPlan } from "./ASCScreenshotSyncPlan.ts";
import type { ASCSyncBuildProgress } from "./ASCSyncBuildProgress.ts";
import type { PlanStore } from "./createPlanStore.ts";
import { createRemoteSetReader } from "./createRemoteSetReader.ts";
import type { RemoteSet } from "./createRemoteSetReader.ts";
import { demoRemoteSet } from "./demoRemoteSet.ts";
import { setDetails } from "./setDetails.ts";
import type { SyncContext } from "./SyncContext.ts";

export interface BuildRequest {
  readonly appId: string;
  /**
   * Must not be empty, and no two rows may lead to the same set.
   */
  readonly targets: readonly ASCUploadTarget[];
  /** The project as it is drawn. */
  readonly document: ASCDocumentStamp;
  readonly render: RenderTarget;
  readonly strategy?: ASCSyncStrategy;
  /** Whether the store's screenshots will be shown. */
  readonly needsPreviews?: boolean;
  readonly signal?: AbortSignal;
  readonly progress?: (progress: ASCSyncBuildProgress) => void;
  /**
   * Passed on to the plan as they are; they don't influence the build.
   */
  readonly issues?: readonly Wording[];
}

/** Draws the row's screenshots for one language into the session, and tells of each. */
export type RenderTarget = (
  target: ASCUploadTarget,
  localization: ASCTargetLocalization,
  sessionId: string,
  rendered: () => void,
  signal?: AbortSignal,
) => Promise<readonly ASCLocalScreenshot[]>;

/** Draws every set, compares it with the store's and keeps the result for the review. */
export async function buildScreenshotPlan(
  context: SyncContext,
  plans: PlanStore,
  request: BuildRequest,
): Promise<ASCScreenshotSyncPlan> {
  const { appId, targets, document, strategy = "reconcile", issues = [] } = request;
  // Refused before a session is opened, so there is nothing to clean up.
  if (targets.length === 0) throw ASCScreenshotSyncError.noSetsSelected();
  await plans.purge();
  const { clock, log } = context;
  // Noted once, so that all sets are compared in the same mode even if it is switched meanwhile;
  // the check after the comparison then refuses the plan.
  const isDemoMode = context.isDemoMode();
  const id = newId();
  const sessionId = await context.files.beginSession();
  // Two templates in three languages make 6. This is what the progress counts towards, not a limit
  // on what the renderer returns.
  const totalRenders = targets.reduce(
    (sum, { templateCount, localizations }) => sum + templateCount * localizations.length,
    0,
  );
  log("Plan build started", {
    app: appId,
    targets: targets.length,
    screenshots: totalRenders,
    strategy,
    demo: isDemoMode,
  });
  try {
    const sets = await compareSets(context, request, { sessionId, isDemoMode, totalRenders });
    // Catches a cancellation that came after the last set was read; without it a plan would be
    // kept that nobody waits for.
    request.signal?.throwIfAborted();
    if (context.isDemoMode() !== isDemoMode) {
      throw ASCScreenshotSyncError.invalidPlan(
        wording("Demo mode changed during review. Refresh before syncing."),
      );
    }
    // Read after the drawing, so a slow build doesn't use up the time for the review.
    const createdAt = clock();
    const plan: ASCScreenshotSyncPlan = {
      id,
      createdAt,
      expiresAt: createdAt + PLAN_LIFETIME_MS,
      projectId: document.projectId,
      projectModifiedAt: document.modifiedAt,
      appId,
      sets,
      issues,
      sessionId,
    };
    // The whole stamp is kept beside the plan because the plan itself carries no revision, which
    // the check before applying compares.
    plans.add({ plan, document, isDemoMode });
    log("Plan built", {
      plan: id,
      sets: sets.length,
      changed: sets.filter(ASCScreenshotSetDiff.isChanged).length,
      blocked: sets.filter((set) => !set.canApply).length,
    });
    return plan;
  } catch (error) {
    // Cancellations end up here too. The session is discarded before the error goes on, so the
    // caller finds no files left when it arrives.
    log("Plan build failed", {}, error);
    await plans.discardSession(sessionId);
    throw error;
  }
}

interface Build {
  readonly sessionId: string;
  readonly isDemoMode: boolean;
  readonly totalRenders: number;
}

/**
 * Gives the sets in the order of the rows and, within a row, of its languages. The first failure
 * ends the whole comparison.
 */
async function compareSets(
  context: SyncContext,
  { targets, render, strategy, needsPreviews = false, signal, progress = () => {} }: BuildRequest,
  { sessionId, isDemoMode, totalRenders }: Build,
): Promise<readonly ASCScreenshotSetDiff[]> {
  const readRemoteSet = createRemoteSetReader(context);
  const sets: ASCScreenshotSetDiff[] = [];
  let completedRenders = 0;
  // Reads the count at the time of the call, so every report carries the current one.
  const report = (stage: ASCSyncBuildProgress["stage"], label: string) =>
    progress({ stage, completedRenders, totalRenders, label });

  // The demo's set is derived from the drawn screenshots, which is why drawing has to come first.
  // For the real store, the session is handed over only when previews are wanted, as the place for
  // their files.
  const remoteSet = (
    setId: string,
    { parentKind, displayType }: ASCUploadTarget,
    localization: ASCTargetLocalization,
    local: readonly ASCLocalScreenshot[],
  ): Promise<RemoteSet> =>
    isDemoMode
      ? demoRemoteSet(context.files, sessionId, setId, local)
      : readRemoteSet(
          { kind: parentKind, id: localization.id },
          displayType,
          needsPreviews ? sessionId : undefined,
        );

  report("comparing", "");
  // Two rows for one set would each plan changes to it without knowing of the other's, so this
  // comes before the costly drawing.
  requireOwnSets(targets);
  for (const target of targets) {
    for (const localization of target.localizations) {
      signal?.throwIfAborted();
      const setId = ASCScreenshotSetDiff.setId(target, localization);
      const label = `${target.rowLabel} · ${localization.label}`;
      report("rendering", label);
      // The renderer calls this once for each finished screenshot. The count runs on over all sets
      // and is not reset for the next language.
      const rendered = () => {
        completedRenders += 1;
        report("rendering", label);
      };
      const local = await render(target, localization, sessionId, rendered, signal);

      // The renderer gets the signal but may finish without heeding it; this keeps the store from
      // being asked after a cancellation.
      signal?.throwIfAborted();
      report("comparing", label);
      // The reader isn't given the signal, so the wait is ended here instead; otherwise a store
      // that never answers would hold up the cancellation.
      const remote = await unlessAborted(remoteSet(setId, target, localization, local), signal);
      const set = ASCScreenshotSetDiff.make({
        target,
        localization,
        local,
        remoteSetId: remote.id,
        remote: remote.screenshots,
        strategy,
        warnings: remote.warnings,
      });
      sets.push(set);
      context.log("Plan set", setDetails(set));
    }
  }
  return sets;
}

/** Refuses rows that would fill the same set, before any is drawn. */
function requireOwnSets(targets: readonly ASCUploadTarget[]): void {
  // Shared by all rows, so it also finds a language that is listed twice in a single row.
  const setIds = new Set<string>();
  for (const target of targets) {
    for (const localization of target.localizations) {
      const setId = ASCScreenshotSetDiff.setId(target, localization);
      if (setIds.has(setId)) {
        throw ASCScreenshotSyncError.invalidPlan(
          wording(
            "More than one row targets %@ · %@ · %@. Choose one row for this set.",
            target.versionLabel,
            localization.label,
            Wording.of(ASCDisplayType.label(target.displayType)),
          ),
        );
      }
      setIds.add(setId);
    }
  }
}
