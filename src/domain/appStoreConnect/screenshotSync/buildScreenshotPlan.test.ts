/*
 * Builds plans through a fixture with a fake store, fake sessions and a clock the tests can move,
 * then checks each set's statuses in item order. Letters stand for screenshots, in the store's
 * sets as in the drawn ones. A plan that fails must leave no session behind, so several tests end
 * by counting the sessions that are still open. The later tests cover what the store's own
 * screenshots do to a plan, and the demo, which must not call the store.
 */
import { describe, expect, test, vi } from "vitest";
import { inEnglish } from "#test/inEnglish.ts";
import { createScreenshotSyncFixture } from "#test/stores/createScreenshotSyncFixture.ts";
import { refused } from "#test/stores/FakeScreenshotSets.ts";
import { uploadTarget } from "#test/stores/screenshotSets.ts";
import type { ASCScreenshotSetDiff } from "./ASCScreenshotSetDiff.ts";
import { PLAN_LIFETIME_MS } from "./ASCScreenshotSyncPlan.ts";
import type { ASCSyncBuildProgress } from "./ASCSyncBuildProgress.ts";

const localizations = [
  { id: "english", label: "en-US", localeCode: "en" },
  { id: "german", label: "de-DE", localeCode: "de" },
];
const statuses = ({ items }: ASCScreenshotSetDiff) => items.map(({ status }) => status).join(" ");

describe("a plan", () => {
  // Nothing is drawn here, so the two English screenshots both come out as removed and the German
  // set is empty. The seven reports are one at the start, then three for each language: before
  // drawing, after the drawn screenshot and before comparing. The total of 4 comes from two
  // templates times two languages, whatever the renderer really draws.
  test("has a set for each language, compared with the store's", async () => {
    const fixture = createScreenshotSyncFixture();
    fixture.store.add("XA");
    const reports: ASCSyncBuildProgress[] = [];
    const plan = await fixture.plan({
      targets: [uploadTarget({ localizations })],
      render: async (_target, _localization, _session, rendered) => {
        rendered();
        return [];
      },
      progress: (progress) => reports.push(progress),
    });
    expect(plan.sets.map(({ id }) => id)).toEqual([
      "version|english|APP_IPHONE_67",
      "version|german|APP_IPHONE_67",
    ]);
    expect(plan.sets.map(statuses)).toEqual(["removed removed", ""]);
    expect(reports.map(({ completedRenders }) => completedRenders)).toEqual([0, 0, 1, 1, 1, 2, 2]);
    expect(reports.at(-1)).toMatchObject({ totalRenders: 4, label: "Phones · de-DE" });
  });

  test("is refused when two rows make one set: nothing is drawn or left behind", async () => {
    const fixture = createScreenshotSyncFixture();
    // Both rows lead to the same set id, though only the second names its display type.
    const targets = [uploadTarget(), uploadTarget({ displayType: "APP_IPHONE_67" })];
    const render = vi.fn();
    await expect(fixture.plan({ targets, render })).rejects.toThrow(
      'More than one row targets iOS · Version 2.0 · en-US · iPhone 6.7" Display (1290×2796). Choose one row for this set.',
    );
    expect(render).not.toHaveBeenCalled();
    // The session is opened before the rows are compared, so this also shows that the refusal
    // discards it.
    expect(fixture.sessions.size).toBe(0);
  });

  test("fails when the demo is switched on meanwhile", async () => {
    const fixture = createScreenshotSyncFixture();
    const render = async () => {
      // The mode flips after the build has noted it, so the comparison still runs against the
      // store and the check at the end refuses the plan.
      fixture.isDemoMode = true;
      return [];
    };
    await expect(fixture.plan({ render })).rejects.toThrow("Demo mode changed during review.");
    expect(fixture.sessions.size).toBe(0);
  });

  test("can be cancelled while the store doesn't answer", async () => {
    const fixture = createScreenshotSyncFixture();
    const list = vi.spyOn(fixture.store.api, "listScreenshotSets");
    list.mockReturnValue(new Promise(() => {}));
    const controller = new AbortController();
    const building = fixture.plan({ signal: controller.signal });
    // Aborting before the listing is under way would be caught by an earlier check, and the wait
    // for a silent store would go untested.
    await expect.poll(() => list).toHaveBeenCalled();
    controller.abort();
    await expect(building).rejects.toThrow(expect.objectContaining({ name: "AbortError" }));
    expect(fixture.sessions.size).toBe(0);
  });

  // Retains are counted: two of them need two releases. A plan is still there one millisecond
  // before its lifetime ends and gone at the very end of it, unless it is retained.
  test("lives a quarter of an hour, longer while it is retained", async () => {
    const fixture = createScreenshotSyncFixture();
    const { service } = fixture;
    const [kept, dropped] = [await fixture.plan(), await fixture.plan()];
    service.retainPlan(kept.id);
    service.retainPlan(kept.id);
    fixture.now = PLAN_LIFETIME_MS - 1;
    expect(await service.plan(dropped.id)).toBe(dropped);
    fixture.now += 1;
    expect(await service.plan(dropped.id)).toBeUndefined();
    expect(await service.plan(kept.id)).toBe(kept);
    await service.discardPlan(kept.id);
    await service.releasePlan(kept.id);
    // The discard has been asked for, but one retain is left, so the files stay until the second
    // release. The other plan's session went when that plan expired.
    expect(fixture.sessions).toEqual(new Set([kept.sessionId]));
    await service.releasePlan(kept.id);
    expect(fixture.sessions.size).toBe(0);
  });
});

describe("the store's screenshots", () => {
  test("without a usable checksum are replaced, and told", async () => {
    const fixture = createScreenshotSyncFixture();
    const { store } = fixture;
    const setId = store.add("A");
    // The first upload loses its checksum and the second ends as failed. Both are replaced, but
    // the warning counts just the one without a checksum.
    store.committed = ({ sourceFileChecksum: _, ...attributes }) => attributes;
    await fixture.writer.upload({ id: "", fileSize: 1, md5: "b" }, "", setId, new Set());
    store.committed = (attributes) => ({ ...attributes, assetDeliveryState: { state: "FAILED" } });
    await fixture.writer.upload({ id: "", fileSize: 1, md5: "b" }, "C.png", setId, new Set());

    const [set] = (await fixture.plan()).sets;
    expect(statuses(set!)).toBe("unchanged new removed removed");
    expect(inEnglish(set!.warnings)).toEqual([
      "1 current screenshot has no App Store checksum, so it will be replaced instead of preserved.",
    ]);
  });

  test("are downloaded only for the eye, and may fail to be", async () => {
    const fixture = createScreenshotSyncFixture();
    const setId = fixture.store.add("AB");
    // Gives the store's side of each item, or false for an item that has none.
    const remotes = async (needsPreviews: boolean) => {
      const [set] = (await fixture.plan({ needsPreviews })).sets;
      return set!.items.map((item) => "remoteAsset" in item && item.remoteAsset);
    };
    expect(await remotes(false)).toMatchObject([{ previewFile: undefined }, {}]);
    const [first] = await fixture.store.api.listScreenshotOrder(setId);
    expect(await remotes(true)).toMatchObject([{ previewFile: { id: `preview-${first}` } }, {}]);
  });

  test("that can't be listed fail the plan", async () => {
    const fixture = createScreenshotSyncFixture();
    // A single refusal is enough to end the build, which logs its start and its failure but no
    // finished plan.
    fixture.store.failNext("listScreenshotSets", refused(500));
    await expect(fixture.plan()).rejects.toThrow("App Store Connect returned 500: Refused");
    expect(fixture.log).toEqual(["Plan build started", "Plan build failed"]);
  });
});

// The store's side is made up from what is drawn. With "ABCD" the four drawn ones are unchanged,
// new, moved and new, and the fifth item exists on the store's side alone, so it is removed.
test.each([
  ["", ""],
  ["A", "new removed"],
  ["AB", "new moved removed"],
  ["ABCD", "unchanged new moved new removed"],
])("the demo of %j shows %j", async (drawn, expected) => {
  const fixture = createScreenshotSyncFixture();
  fixture.isDemoMode = true;
  fixture.drawn["en"] = drawn;
  const [set] = (await fixture.plan()).sets;
  expect(statuses(set!)).toBe(expected);
  expect(fixture.store.calls).toEqual([]);
});
