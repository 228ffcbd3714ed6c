/*
 * Builds the real sync service and set writer around a store in memory and hands a test the knobs
 * and records to go with them. The callbacks read `fixture` at the time of each call, so a test
 * steers a run by changing its fields. `plan` and `apply` fill in a usual request, and whatever
 * the test passes replaces those parts.
 */
import { createASCScreenshotSetWriter } from "#domain/appStoreConnect/screenshotSync/createASCScreenshotSetWriter.ts";
import { createASCScreenshotSyncService } from "#domain/appStoreConnect/screenshotSync/createASCScreenshotSyncService.ts";
import type { StagedScreenshotFile } from "#domain/store/StagedScreenshotFile.ts";
import { FakeScreenshotSets } from "./FakeScreenshotSets.ts";
import { localScreenshots, uploadTarget } from "./screenshotSets.ts";

/** A sync service before a store in memory. Time stands still, and no wait takes any. */
export function createScreenshotSyncFixture() {
  const store = new FakeScreenshotSets();
  const sessions = new Set<string>();
  const waits: number[] = [];
  const log: string[] = [];
  const fixture = {
    store,
    sessions,
    /** The waits in milliseconds, as they were asked for. */
    waits,
    /** The messages alone. */
    log,
    now: 0,
    isDemoMode: false,
    /** What the project's row shows for each language, a letter for each screenshot. */
    drawn: { en: "AB", de: "AB" } as Record<string, string>,
    revision: "1",
    missingFiles: new Set<string>(),
    plan,
    apply,
  };
  const isDemoMode = () => fixture.isDemoMode;
  const writer = createASCScreenshotSetWriter({
    api: store.api,
    isDemoMode,
    // Returns at once and only notes the time; `void` drops the new length that `push` returns.
    sleep: async (ms) => void waits.push(ms),
    log: (message) => log.push(message),
  });
  const service = createASCScreenshotSyncService({
    api: store.api,
    files: {
      beginSession: async () => {
        const id = `session-${sessions.size}`;
        sessions.add(id);
        return id;
      },
      discardSession: async (id) => void sessions.delete(id),
      verify: async ({ id }) => !fixture.missingFiles.has(id),
      download: async (_, { id }): Promise<StagedScreenshotFile> => ({
        id: `preview-${id}`,
        fileSize: 1,
        md5: "",
      }),
      // Changes the checksum, so the copy no longer equals the file it was made from.
      demoRemovedCopy: async (_, file) => ({ ...file, md5: `${file.md5}0` }),
    },
    isDemoMode,
    clock: () => fixture.now,
    sleep: async (ms) => void waits.push(ms),
    log: (message) => log.push(message),
    writer,
  });

  type BuildRequest = Parameters<typeof service.buildPlan>[0];
  type ApplyRequest = Parameters<typeof service.apply>[0];
  // Made anew on each call: a test that changes `revision` between `plan` and `apply` lets the
  // service see an edited document.
  const stamp = () => ({ projectId: "project", modifiedAt: 0, revision: fixture.revision });

  function plan(request: Partial<BuildRequest> = {}) {
    return service.buildPlan({
      appId: "app",
      targets: [uploadTarget()],
      document: stamp(),
      render: async (_target, { localeCode }) => localScreenshots(fixture.drawn[localeCode]!),
      ...request,
    });
  }

  /** All changed sets of the plan, unless the request names some. */
  function apply(
    { id, sets }: Awaited<ReturnType<typeof plan>>,
    request: Partial<ApplyRequest> = {},
  ) {
    return service.apply({
      planId: id,
      setIds: new Set(sets.map((set) => set.id)),
      currentDocument: async () => stamp(),
      ...request,
    });
  }

  // Extends the same object. A spread copy would cut the link, and changes to `now` or `drawn`
  // would no longer reach the callbacks.
  return Object.assign(fixture, { service, writer });
}
