/*
 * Runs whole applies against a fake store that names each screenshot by a letter, so a set's
 * content and order read as a word such as "AB". A test fills the store, makes a plan, disturbs
 * something if need be, applies the plan and compares the store's word with the project's. The
 * groups cover successful applies, refusals before the first write, and failures or cancelling
 * midway. The last test throws random faults at one set and checks that a fresh plan repairs
 * whatever is left.
 */
import { describe, expect, test } from "vitest";
import { createRandom } from "#test/createRandom.ts";
import { Wording } from "#domain/core/Wording.ts";
import { inEnglish } from "#test/inEnglish.ts";
import { createScreenshotSyncFixture } from "#test/stores/createScreenshotSyncFixture.ts";
import { lineDropped, refused } from "#test/stores/FakeScreenshotSets.ts";
import { uploadTarget } from "#test/stores/screenshotSets.ts";
import type { ASCSyncSetEvent } from "./applyScreenshotPlan.ts";
import { PLAN_LIFETIME_MS } from "./ASCScreenshotSyncPlan.ts";
import type { ASCScreenshotSyncResult } from "./ASCScreenshotSyncResult.ts";

/**
 * Ends the error of a set that failed or was cancelled after something had been written.
 */
const NOT_REVERTED = " Changes already made in App Store Connect were not reverted.";
const states = ({ sets }: ASCScreenshotSyncResult) => sets.map(({ state }) => state).join(" ");

/** Two languages whose sets hold other screenshots than the project's A and B. */
function twoSets(english = "X", german = "Y") {
  // With the defaults each set has two uploads and one removal ahead of it. The ids are the
  // store's set ids in plan order: English first, then German.
  const fixture = createScreenshotSyncFixture();
  const ids = [fixture.store.add(english), fixture.store.add(german, "german")] as const;
  const localizations = [
    { id: "english", label: "en-US", localeCode: "en" },
    { id: "german", label: "de-DE", localeCode: "de" },
  ];
  // Replaces the fixture's own plan, which wouldn't cover both languages. The other members still
  // belong to the same fixture.
  const plan = () => fixture.plan({ targets: [uploadTarget({ localizations })] });
  return { ...fixture, fixture, ids, plan };
}

describe("an apply", () => {
  test("makes the store's set what the project's is", async () => {
    const fixture = createScreenshotSyncFixture();
    const setId = fixture.store.add("XA");
    const result = await fixture.apply(await fixture.plan());
    expect(fixture.store.letters(setId)).toBe("AB");
    expect(result.didMutate).toBe(true);
    // From "XA" to "AB": B is uploaded, X is removed, and A goes from place 1 to 0. A counts both
    // as moved and as preserved.
    expect(result.sets).toMatchObject([
      { uploaded: 1, removed: 1, moved: 1, preserved: 1, verified: true, state: "succeeded" },
    ]);
    // A completed apply leaves no session of staged files behind.
    expect(fixture.sessions.size).toBe(0);
  });

  test("of what is done asks the store nothing, until it is forgotten", async () => {
    const fixture = createScreenshotSyncFixture();
    fixture.store.add("XA");
    const plan = await fixture.plan();
    await fixture.apply(plan);
    // Drops the calls of planning and of the first apply, so the list below shows the second apply
    // alone.
    fixture.store.calls.length = 0;
    const again = await fixture.apply(plan);
    expect(states(again)).toBe("already_applied");
    expect(again.didMutate).toBe(false);
    expect(fixture.store.calls).toEqual([]);
    // The finished plan is remembered for its lifetime only; after that the same plan is refused
    // instead of being answered from memory.
    fixture.now += PLAN_LIFETIME_MS;
    await expect(fixture.apply(plan)).rejects.toThrow("no longer available");
  });

  test("makes a missing set, and tells each step", async () => {
    const fixture = createScreenshotSyncFixture();
    const labels: string[] = [];
    const events: ASCSyncSetEvent["kind"][] = [];
    await fixture.apply(await fixture.plan(), {
      progress: ({ completedSteps, totalSteps, currentLabel }) =>
        labels.push(`${completedSteps}/${totalSteps} ${Wording.english(currentLabel)}`),
      setEvents: ({ kind }) => {
        // The event comes before the first write, so a listener knows of the change even if that
        // write then fails. The set doesn't exist yet at this point.
        if (kind === "didMutate") expect(fixture.store.setCount).toBe(0);
        events.push(kind);
      },
    });
    expect(events).toEqual(["started", "didMutate", "finished"]);
    // The four steps are two uploads, one ordering and one check. Most labels come twice, once as
    // a step begins and once as it is counted. The first line has no total, because reading the
    // store can't be counted.
    expect(labels).toEqual([
      "0/0 Checking existing screenshots in App Store Connect…",
      "0/4 Starting screenshot sync…",
      "0/4 Preparing screenshot sync…",
      "0/4 Uploading screenshots…",
      "1/4 Uploading screenshots…",
      "1/4 Uploading screenshots…",
      "2/4 Uploading screenshots…",
      "2/4 Setting screenshot order in App Store Connect…",
      "3/4 Setting screenshot order in App Store Connect…",
      "3/4 Verifying screenshots in App Store Connect…",
      "4/4 Verifying screenshots in App Store Connect…",
      "4/4 Done",
    ]);
  });

  test("makes room in a full set for one, and for the others once that is taken", async () => {
    const fixture = createScreenshotSyncFixture();
    const setId = fixture.store.add("ABCDEFGXYZ");
    fixture.drawn["en"] = "ABCDEFG12";
    await fixture.apply(await fixture.plan());
    expect(fixture.store.letters(setId)).toBe("ABCDEFG12");
    const writes = fixture.store.calls.filter((call) => /^(delete|reserve)/.test(call));
    // Seven stay, two are new and three go: twelve items, two more than the ten a set holds. So
    // two removals have to come early, each just before the upload that needs its place. The set
    // goes 10, 9, 10, 9, 10, and the third removal waits until both uploads are in.
    expect(writes.map((call) => call.split(" ")[0])).toEqual([
      "deleteScreenshot",
      "reserveScreenshot",
      "deleteScreenshot",
      "reserveScreenshot",
      "deleteScreenshot",
    ]);
  });

  // Neither set is full, yet old and new don't fit together. The first pair makes 16 items, so six
  // removals can't wait for the last upload; the second makes 11, so one can't.
  test.each([
    ["QRSTUVWX", "ABCDEFGH"],
    ["ABCDEX", "ABCDEFGHIJ"],
  ])("makes %s %s, with some room in the set", async (held, drawn) => {
    const fixture = createScreenshotSyncFixture();
    const setId = fixture.store.add(held);
    fixture.drawn["en"] = drawn;
    expect(states(await fixture.apply(await fixture.plan()))).toBe("succeeded");
    expect(fixture.store.letters(setId)).toBe(drawn);
  });

  test("takes a screenshot that is gone already for removed", async () => {
    const fixture = createScreenshotSyncFixture();
    const setId = fixture.store.add("XA");
    const plan = await fixture.plan();
    // The screenshot does disappear, but the answer is 404, as if someone else had deleted it
    // first. The aim of the removal is met, so the set must not fail.
    fixture.store.failNext("deleteScreenshot", { ...refused(404), takesEffect: true });
    expect(states(await fixture.apply(plan))).toBe("succeeded");
    expect(fixture.store.letters(setId)).toBe("AB");
  });

  test("in the demo neither reads the store nor counts as a change of it", async () => {
    const fixture = createScreenshotSyncFixture();
    fixture.isDemoMode = true;
    const { didMutate } = await fixture.apply(await fixture.plan());
    expect(didMutate).toBe(false);
    // Switched on before planning, so this covers the plan's reads as well as those of the apply.
    expect(fixture.store.calls.some((call) => call.startsWith("list"))).toBe(false);
  });
});

describe("nothing is written", () => {
  // Each row holds the words for the test's name, the change made between plan and apply, and the
  // start or a part of the expected message.
  const refusals: readonly [
    string,
    (fixture: ReturnType<typeof createScreenshotSyncFixture>) => unknown,
    string,
  ][] = [
    ["the project changed", (fixture) => (fixture.revision = "2"), "The project changed after"],
    ["the mode changed", (fixture) => (fixture.isDemoMode = true), "Demo mode changed after"],
    [
      "a drawn file is gone",
      ({ missingFiles }) => missingFiles.add("1-B"),
      "The cached reviewed bytes for 02_Phones_en.png changed",
    ],
    [
      "the store's set changed",
      async ({ store }) => {
        const [set] = await store.api.listScreenshotSets({
          kind: "versionLocalization",
          id: "english",
        });
        // Reverses the order and leaves the screenshots themselves alone: places belong to a set's
        // fingerprint, so that is enough to make the plan stale.
        const order = await store.api.listScreenshotOrder(set!.id);
        await store.api.setScreenshotOrder(set!.id, order.toReversed());
      },
      'The App Store screenshots for iOS · Version 2.0 · en-US · iPhone 6.9" Display (1320×2868 / 1260×2736) changed',
    ],
  ];
  test.each(refusals)("when %s after the review", async (_, change, message) => {
    const fixture = createScreenshotSyncFixture();
    const setId = fixture.store.add("XA");
    const plan = await fixture.plan();
    // Awaited because the last change writes to the store; the others are done at once.
    await change(fixture);
    await expect(fixture.apply(plan)).rejects.toThrow(message);
    // Only the length is compared, since the last row has itself turned the order round.
    expect(fixture.store.letters(setId)).toHaveLength(2);
    expect(fixture.log.at(-1)).toBe("Apply refused");
  });

  test("when the project changes while the store is read", async () => {
    const fixture = createScreenshotSyncFixture();
    const setId = fixture.store.add("XA");
    const plan = await fixture.plan();
    // Used as a hook, not as a fault: it changes the project during a read and returns undefined,
    // so the call goes through. It is set after planning, so only the apply's reads set it off.
    // The project therefore has to be compared again after the store was read, not just at the
    // start.
    fixture.store.faultFor = (call) => {
      if (call.startsWith("listScreenshotOrder")) fixture.revision = "2";
      return undefined;
    };
    await expect(fixture.apply(plan)).rejects.toThrow("The project changed after");
    expect(fixture.store.letters(setId)).toBe("XA");
  });

  test("for sets that are unchanged, blocked or not in the plan", async () => {
    const fixture = createScreenshotSyncFixture();
    // Equals what the project draws, so the plan's only set has nothing to apply.
    fixture.store.add("AB");
    const plan = await fixture.plan();
    const refusal = "One or more selected screenshot sets cannot be applied.";
    await expect(fixture.apply(plan)).rejects.toThrow(refusal);
    await expect(fixture.apply(plan, { setIds: new Set(["other"]) })).rejects.toThrow(refusal);
    // An empty choice is told apart from a wrong one and has its own message.
    await expect(fixture.apply(plan, { setIds: new Set() })).rejects.toThrow("Select at least one");
  });

  test("while another apply runs", async () => {
    const fixture = createScreenshotSyncFixture();
    fixture.store.add("XA");
    const plan = await fixture.plan();
    // Left running on purpose, so that the second call meets it. The refusal must not disturb it,
    // which the last line checks.
    const first = fixture.apply(plan);
    await expect(fixture.apply(plan)).rejects.toThrow("Another screenshot sync is already running");
    expect(states(await first)).toBe("succeeded");
  });
});

describe("a failure", () => {
  test("is reported, and what was done isn't done again", async () => {
    const { store, ids, plan, apply } = twoSets();
    const reviewed = await plan();
    // Both sets upload a file with this name. The fault waits until the English set reads "AB", so
    // it strikes the German one, whose first upload is already in. There is room enough for the
    // removal of Y to wait for the last upload, hence 1 uploaded and 0 removed.
    store.faultFor = (call) =>
      call === "uploadChunk 1-B" && store.letters(ids[0]) === "AB" ? refused(500) : undefined;
    const result = await apply(reviewed);
    expect(states(result)).toBe("succeeded failed");
    expect(inEnglish(result.sets[1])).toMatchObject({
      uploaded: 1,
      removed: 0,
      error: `App Store Connect returned 500: Refused.${NOT_REVERTED}`,
      failure: { kind: "http_error", errorCode: 500 },
    });
    store.faultFor = () => undefined;
    // The old plan no longer fits a half-written set, so it is refused even though the store works
    // again.
    await expect(apply(reviewed)).rejects.toThrow("was partially uploaded before");

    const refreshed = await plan();
    const [german] = refreshed.sets.slice(1);
    // Only the German set is chosen: the English one is unchanged in the new plan and would be
    // refused.
    await apply(refreshed, { setIds: new Set([german!.id]) });
    expect(ids.map((id) => store.letters(id))).toEqual(["AB", "AB"]);
  });

  test("of the first set leaves the others alone", async () => {
    const { store, ids, plan, apply } = twoSets();
    // The reservation is refused three times in a row before the set is given up. Nothing was
    // uploaded or removed by then, so both sets keep their old letters.
    store.failNext("reserveScreenshot", refused(429), refused(429), refused(429));
    const result = await apply(await plan());
    expect(states(result)).toBe("failed not_attempted");
    expect(inEnglish(result.sets[0]!.error)).toMatch(
      /^App Store Connect is rate limiting this account/,
    );
    expect(inEnglish(result.sets[1]!.error)).toBe(
      "Not attempted because an earlier screenshot set failed.",
    );
    expect(ids.map((id) => store.letters(id))).toEqual(["X", "Y"]);
  });

  test("of the check lets the plan be refreshed only", async () => {
    const { store, plan, apply, service } = twoSets();
    const reviewed = await plan();
    // The upload itself goes through, but the store reports other bytes than were sent.
    store.committed = (attributes) => ({ ...attributes, sourceFileChecksum: "wrong" });
    expect(inEnglish((await apply(reviewed)).sets[0]!.error)).toBe(
      "App Store Connect completed an upload with an unexpected checksum.",
    );
    // The plan is dropped here, unlike after cancelling, so it can't be tried again.
    expect(await service.plan(reviewed.id)).toBeUndefined();
  });

  test("that names the display type is explained", async () => {
    const fixture = createScreenshotSyncFixture();
    fixture.store.failNext(
      "createScreenshotSet",
      refused(409, "Display Type APP_IPHONE_67 is Not Allowed"),
    );
    // The store's own words are replaced by a sentence with the readable name of the display type.
    const { sets } = await fixture.apply(await fixture.plan());
    expect(inEnglish(sets[0]!.error)).toMatch(
      /^App Store Connect does not allow iPhone 6.9" Display/,
    );
  });

  test.each([
    ["in the middle of a set", "uploadChunk 0-A", "failed not_attempted"],
    ["with the last look at a set", "listScreenshotOrder", "succeeded not_attempted"],
  ])("by cancelling %s keeps the plan", async (_, call, expected) => {
    const { store, ids, plan, apply, service } = twoSets();
    const reviewed = await plan();
    const stop = new AbortController();
    // Serves to cancel at a chosen call and never makes that call fail. Order listings also happen
    // before anything is written, so that case waits until the first set reads "AB", when the
    // listing belongs to the final check. The upload case stops at the first matching chunk.
    store.faultFor = (each) => {
      const isVerifying = store.letters(ids[0]) === "AB";
      if (each.startsWith(call) && (call.startsWith("upload") || isVerifying)) stop.abort();
      return undefined;
    };
    const result = await apply(reviewed, { signal: stop.signal });
    // Cancelling during the final look comes too late to fail the first set; it only keeps the
    // second from starting.
    expect(states(result)).toBe(expected);
    // Only the upload case has a failed set; in the other there is no such message to compare.
    const failed = result.sets.find(({ state }) => state === "failed");
    if (failed)
      expect(inEnglish(failed.error)).toBe(`Screenshot sync was cancelled.${NOT_REVERTED}`);
    // The very same plan object is still held, so the user can resume without a new review.
    expect(await service.plan(reviewed.id)).toBe(reviewed);
  });
});

test("whatever fails, a set ends as planned or is reported, and a new review mends it", async () => {
  const faults = [refused(500), refused(429), refused(409), refused(403), lineDropped];
  const ended = { succeeded: 0, failed: 0 };
  for (let seed = 1; seed <= 200; seed += 1) {
    const fixture = createScreenshotSyncFixture();
    const { store } = fixture;
    const setId = store.add("XAYBZ");
    // From "XAYBZ" to "BCAD" every kind of write is needed: C and D are uploaded, X, Y and Z
    // removed, and both A and B change places.
    fixture.drawn["en"] = "BCAD";
    const plan = await fixture.plan();
    const random = createRandom(seed);
    // Set after planning, so faults strike the apply only. Each call fails with a chance of one in
    // ten, with one of the five faults.
    store.faultFor = () =>
      random() < 0.1 ? faults[Math.floor(random() * faults.length)] : undefined;
    // An apply refused before any set was tried rejects instead of returning a result. It becomes
    // undefined here and counts as failed.
    const result = await fixture.apply(plan).catch(() => undefined);
    store.faultFor = () => undefined;
    if (result && states(result) === "succeeded") {
      ended.succeeded += 1;
      expect(store.letters(setId)).toBe("BCAD");
      continue;
    }
    ended.failed += 1;
    // Without a result, or with one that claims no change, the store must be exactly as it was.
    if (!result?.didMutate) expect(store.letters(setId)).toBe("XAYBZ");
    const [mended] = (await fixture.plan()).sets;
    // A failed apply may still have left the set as planned, for example when only the last check
    // failed. Applying an unchanged set would be refused, so that is skipped.
    if (mended!.items.some(({ status }) => status !== "unchanged")) {
      expect(states(await fixture.apply(await fixture.plan()))).toBe("succeeded");
    }
    expect(store.letters(setId)).toBe("BCAD");
  }
  // Guards the test itself: if faults struck too seldom or too often, one of the two branches
  // would hardly be tried.
  expect(ended.succeeded).toBeGreaterThan(30);
  expect(ended.failed).toBeGreaterThan(30);
});
