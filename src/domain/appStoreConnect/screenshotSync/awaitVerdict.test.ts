/** The store takes every screenshot, and refuses some once it has worked on them. */
import { expect, test } from "vitest";
import { Wording } from "#domain/core/Wording.ts";
import { createRandom } from "#test/createRandom.ts";
import { inEnglish } from "#test/inEnglish.ts";
import { createScreenshotSyncFixture } from "#test/stores/createScreenshotSyncFixture.ts";
import { lineDropped, offline, refused } from "#test/stores/FakeScreenshotSets.ts";
import { uploadTarget } from "#test/stores/screenshotSets.ts";

const MINUTE = 60_000;

/** A set whose store works on new screenshots for a while, and then refuses those of some letters. */
function prepared(held: string, drawn: string, refusedLetters: string, workMs = 3000) {
  const fixture = createScreenshotSyncFixture();
  const { store, waits } = fixture;
  const setId = store.add(held);
  fixture.drawn["en"] = drawn;
  // The clock of these tests is the sum of all waits so far. Nothing really sleeps, and a test
  // lets time pass by pushing milliseconds to `waits`.
  const time = () => waits.reduce((sum, ms) => sum + ms, 0);
  store.committed = (attributes) => {
    const end = time() + workMs;
    const isRefused = refusedLetters.includes(attributes.sourceFileChecksum!.toUpperCase());
    const verdict = isRefused ? "FAILED" : "COMPLETE";
    return {
      ...attributes,
      // A getter, so that the state is worked out at each read: the same record says
      // UPLOAD_COMPLETE until its work time is over and the verdict from then on. A plain value
      // would stay as it was at the commit.
      get assetDeliveryState() {
        return { state: time() < end ? "UPLOAD_COMPLETE" : verdict };
      },
    };
  };
  return Object.assign(fixture, { time, letters: () => store.letters(setId) });
}

// The columns are the letters held, those drawn, those refused and those left. A set has room for
// ten: STUVWXYZ takes A and B without loss, then S and T go for C and D. With D refused and
// deleted, UVWXYZABC is left, which is 3 uploaded and 2 removed.
test.each([
  ["XYZ", "AB", "AB", "XYZ"],
  ["XYZ", "AB", "A", "XYZB"],
  ["XYZ", "YAB", "AB", "XYZ"],
  // In full sets, what made room is gone.
  ["QRSTUVWXYZ", "ABC", "ABC", "RSTUVWXYZ"],
  ["QRSTUVWXYZ", "ABCDEFGHIJ", "ABCDEFGHIJ", "RSTUVWXYZ"],
  ["QRSTUVWXYZ", "ABCDEFGHIJ", "BCDEFGHIJ", "STUVWXYZA"],
  ["QRSTUVWXYZ", "ABCDEFGHIJ", "CDEFGHIJ", "VWXYZAB"],
  ["QRSTUVWXYZ", "ABCDEFGHIJ", "J", "ABCDEFGHI"],
  ["STUVWXYZ", "ABCD", "ABCD", "STUVWXYZ"],
  ["STUVWXYZ", "ABCD", "D", "UVWXYZABC"],
])("%s to become %s holds, with %s refused, %s", async (held, drawn, refusedLetters, left) => {
  const { plan, apply, letters } = prepared(held, drawn, refusedLetters);
  const { sets, didMutate } = await apply(await plan());
  expect(letters()).toBe(left);
  // Uploads that were refused and deleted again count as no change: XYZ that ends as XYZ gives
  // false, although the store was written to in between.
  expect(didMutate).toBe(left !== held);
  const uploaded = [...left].filter((letter) => !held.includes(letter)).length;
  const removed = [...held].filter((letter) => !left.includes(letter)).length;
  expect(sets).toMatchObject([{ state: "failed", uploaded, removed }]);
  expect(inEnglish(sets[0]!.error)).toMatch(/^App Store Connect rejected the screenshot/);
});

test("a full set changes no further once a refusal is there, however long the store took", async () => {
  const { plan, apply, letters, store, waits } = prepared("QRSTUVWXYZ", "ABCDEFGHIJ", "AB", 36_000);
  const reviewed = await plan();
  // The hook runs at store calls and is used here as a clock: each chunk takes two seconds.
  // Returning undefined means that the call itself succeeds.
  store.faultFor = (call) => {
    if (call.startsWith("uploadChunk")) waits.push(2000);
    return undefined;
  };
  const { sets } = await apply(reviewed);
  // The verdict on the first one is awaited for 30 s, and comes with the second.
  expect(letters()).toBe("STUVWXYZB");
  // A is refused and deleted, so it no longer counts. B stays and is the one upload, as its own 36
  // s of work outlast the wait for it; Q and R had made room.
  expect(sets).toMatchObject([{ state: "failed", uploaded: 1, removed: 2 }]);
});

// Work of 50 s outlasts the 30 s given to a set, so the first one is finished before its refusal
// is known. Without a pause the second has begun by then: XY already has A and B beside it, and
// the full set has lost Q and R to them. After a minute's pause the refusal is there before the
// second set is touched.
test.each([
  ["XY", 0, "AB", "A", ["B", "XYAB", "XY"]],
  ["QRSTUVWXYZ", 0, "ABCDEFGHIJ", "J", ["ABCDEFGHI", "STUVWXYZAB", "QRSTUVWXYZ"]],
  ["QRSTUVWXYZ", MINUTE, "ABCDEFGHIJ", "J", ["ABCDEFGHI", "QRSTUVWXYZ", "QRSTUVWXYZ"]],
])(
  "when the store refuses what was written to a set of %s before, the next ones, %s ms later, keep theirs",
  async (held, pause, drawn, refusedLetters, left) => {
    const { plan, apply, letters, store, waits } = prepared(held, drawn, refusedLetters, 50_000);
    const others = ["german", "italian"].map((id) => store.add(held, id));
    const localizations = ["english", "german", "italian"].map((id) => ({
      id,
      label: id,
      localeCode: "en",
    }));
    const { sets } = await apply(await plan({ targets: [uploadTarget({ localizations })] }), {
      setEvents: ({ kind }) => {
        if (kind === "finished") waits.push(pause);
      },
    });
    expect([letters(), ...others.map((id) => store.letters(id))]).toEqual(left);
    // The second set counts as failed even where nothing in it changed, because it was the active
    // one when the refusal of the first came up. The third was never entered.
    expect(sets.map(({ state }) => state)).toEqual(["failed", "failed", "not_attempted"]);
  },
);

test("a set that is refused at the very end isn't taken for done by the next apply", async () => {
  const { plan, apply } = prepared("", "AB", "A");
  const reviewed = await plan();
  const { sets } = await apply(reviewed);
  expect(sets).toMatchObject([{ state: "failed", uploaded: 1 }]);
  // The result recorded for the set has to be taken back. Otherwise the second apply would find it
  // and return it as done, without getting as far as asking for the plan.
  await expect(apply(reviewed)).rejects.toThrow("no longer available");
});

test("a set that is refused after others leaves those as they are", async () => {
  const { plan, apply, letters, store, drawn } = prepared("XY", "AB", "CD");
  const german = store.add("Z", "german");
  drawn["de"] = "CD";
  const localizations = [
    { id: "english", label: "en-US", localeCode: "en" },
    { id: "german", label: "de-DE", localeCode: "de" },
  ];
  const { sets } = await apply(await plan({ targets: [uploadTarget({ localizations })] }));
  expect(sets.map(({ state }) => state)).toEqual(["succeeded", "failed"]);
  expect([letters(), store.letters(german)]).toEqual(["AB", "Z"]);
});

test("a verdict that takes long is left to the store, after half a minute or five for all sets", async () => {
  // With endless work no screenshot is ever decided, so each wait ends by running out of patience.
  const fixture = prepared("XY", "AB", "", Infinity);
  const { plan, apply, letters, store, time } = fixture;
  const localizations = Array.from({ length: 12 }, (_, index) => {
    if (index > 0) store.add("X", `locale-${index}`);
    return { id: index ? `locale-${index}` : "english", label: `${index}`, localeCode: "en" };
  });
  const reviewed = await plan({ targets: [uploadTarget({ localizations })] });
  const ends: number[] = [];
  const { sets } = await apply(reviewed, {
    setEvents: ({ kind }) => {
      if (kind === "finished") ends.push(time());
    },
  });
  expect(letters()).toBe("AB");
  expect(sets.every(({ nonCompleteAssets }) => nonCompleteAssets.length === 2)).toBe(true);
  expect(ends[0]).toBe(MINUTE / 2);
  // Twelve sets at 30 s each would take six minutes, so it is the limit shared by all sets that
  // ends the waiting at five.
  expect(ends.at(-1)).toBe(5 * MINUTE);
});

test.each([
  [78, "ABCDE"],
  [60, "ABCDEFGHIJ"],
])(
  "%s full sets become %s with fewer requests than the store allows in an hour",
  async (count, drawn) => {
    const { plan, apply, letters, store, waits } = prepared("QRSTUVWXYZ", drawn, "", 20_000);
    const localizations = Array.from({ length: count }, (_, index) => {
      if (index > 0) store.add("QRSTUVWXYZ", `locale-${index}`);
      return { id: index ? `locale-${index}` : "english", label: `${index}`, localeCode: "en" };
    });
    // Each call takes 200 ms. `void` matters, as push() returns the new length, which would
    // otherwise be handed back as a fault.
    store.faultFor = () => void waits.push(200);
    const { sets } = await apply(await plan({ targets: [uploadTarget({ localizations })] }));
    expect(sets.every(({ state }) => state === "succeeded")).toBe(true);
    expect(letters()).toBe(drawn);
    // The pictures themselves go to another address.
    const requests = store.calls.filter((call) => !call.startsWith("uploadChunk"));
    // This leaves fewer than 45 requests for each of 78 sets on average, and fewer than 59 for
    // each of 60, looks included. Looking more often for a verdict uses up this margin.
    expect(requests.length).toBeLessThan(3500);
  },
);

test.each([
  ["comes", 0],
  ["has come", 5000],
])(
  "after a cancel the old ones stay, also when the verdict %s with the next sync",
  async (_, pause) => {
    const { plan, apply, letters, store, time, waits } = prepared("QRSTUVWX", "AB", "AB");
    const stop = new AbortController();
    store.faultFor = () => {
      // One second is within the three that the store works on a screenshot, so the cancel comes
      // before any verdict. Undecided uploads then stay beside the old ones, ten in all.
      if (time() > 1000) stop.abort();
      return undefined;
    };
    const { sets } = await apply(await plan(), { signal: stop.signal });
    expect(sets[0]!.failure).toEqual({ kind: "cancelled" });
    expect(letters()).toBe("QRSTUVWXAB");

    store.faultFor = () => undefined;
    // 5000 ms is more than the three seconds of work, so the verdict is there before the next plan
    // is made; with 0 it may still be open. Either way A and B have to go and the eight old ones
    // stay.
    waits.push(pause);
    expect((await apply(await plan())).sets[0]!.state).toBe("failed");
    expect(letters()).toBe("QRSTUVWX");
  },
);

test("a line that is gone for a minute, and soon for another one, ends no upload", async () => {
  const { plan, apply, letters, store, time } = prepared("XY", "AB", "", 70_000);
  const reviewed = await plan();
  // The pauses for an outage add up to 60 s, which just outlasts each gap. Each look starts its
  // own series of them, so the second gap, soon after the first, gets a full minute again. One
  // series for both would run out.
  const isGone = (ms: number) => (ms > 0 && ms < MINUTE) || (ms > 65_000 && ms < 125_000);
  store.faultFor = () => (isGone(time()) ? offline : undefined);
  expect((await apply(reviewed)).sets[0]!.state).toBe("succeeded");
  expect(letters()).toBe("AB");
});

// The times tell the kinds of failure apart. A lost line and a 503 use the outage pauses, 60 s in
// all; a 404 may only be late and uses the patience of the set, 30 s; a 401 can't get better by
// waiting and ends at once.
test.each([
  ["nothing", offline, MINUTE],
  ["503", refused(503), MINUTE],
  ["404", refused(404), MINUTE / 2],
  ["401", refused(401), 0],
])(
  "where each look is answered by %s, the upload ends in time, and no old one goes",
  async (_, fault, ms) => {
    const { plan, apply, letters, store, time } = prepared("XY", "AB", "");
    const reviewed = await plan();
    const isUploaded = () => letters() === "XYAB";
    // Faults begin only when both uploads are in the set, so what fails is the looking and not the
    // upload.
    store.faultFor = () => (isUploaded() ? fault : undefined);
    expect((await apply(reviewed)).sets[0]!.state).toBe("failed");
    expect(letters()).toBe("XYAB");
    expect(time()).toBe(ms);
  },
);

test.each([
  ["XYZ", "AB", "AB", "XYZ"],
  ["XYZ", "AB", "B", "XYZA"],
  ["XYZ", "XY", "XY", "Z"],
])("%s to become %s keeps, when somebody else deletes %s, %s", async (held, drawn, gone, left) => {
  const { plan, apply, letters, store } = prepared(held, drawn, "");
  const reviewed = await plan();
  const [set] = await store.api.listScreenshotSets({ kind: "versionLocalization", id: "english" });
  const { sets } = await apply(reviewed, {
    progress: ({ currentLabel }) => {
      // The deletion happens inside the progress callback, so it is done before the look that
      // follows. Old screenshots go only after what the set is to keep has been seen, which is why
      // Z is left in the last row, where nothing is uploaded.
      if (Wording.english(currentLabel).startsWith("Verifying")) store.remove(set!.id, gone);
    },
  });
  expect(letters()).toBe(left);
  expect(inEnglish(sets[0]!.error)).toMatch(/changed after review. Refresh before syncing./);
});

test("in a full set, what never arrived makes room before what is shown", async () => {
  const { plan, apply, letters, store } = prepared("QRSTUVWXY", "AB", "AB");
  const [set] = await store.api.listScreenshotSets({ kind: "versionLocalization", id: "english" });
  // Reserved but never uploaded, it shows as "?" and takes the tenth place. Room for A has to come
  // from it and not from Q, so all nine others are left once A is refused.
  await store.api.reserveScreenshot(set!.id, "Left.png", 1);
  expect(letters()).toBe("QRSTUVWXY?");
  await apply(await plan());
  expect(letters()).toBe("QRSTUVWXY");
});

test("whatever fails, no more goes without a successor than made room for one, and for refused ones", async () => {
  const faults = [refused(500), refused(409), offline, lineDropped];
  const ended = { succeeded: 0, failed: 0 };
  for (let seed = 1; seed <= 300; seed += 1) {
    // Seeded, so that a failing run can be repeated from its seed alone.
    const random = createRandom(seed);
    const some = (letters: string) => letters.slice(0, 1 + Math.floor(random() * letters.length));
    const [held, added] = [some("QRSTUVWXYZ"), some("ABCDEFGHIJ")];
    const kept = random() < 0.5 ? some(held) : "";
    // What is kept comes first, and the whole is cut to the ten that a set can hold.
    const drawn = (kept + added).slice(0, 10);
    const refusedLetters = [...added].filter(() => random() < 0.1).join("");
    const { plan, apply, letters, store } = prepared(held, drawn, refusedLetters, 1000);
    const reviewed = await plan();
    store.faultFor = () =>
      random() < 0.03 ? faults[Math.floor(random() * faults.length)] : undefined;
    // An apply that throws before its first write counts as failed too, and its set is held to the
    // same limit below.
    const result = await apply(reviewed).catch(() => undefined);
    const state = result?.sets[0]!.state === "succeeded" ? "succeeded" : "failed";
    ended[state] += 1;
    const shown = [...letters()].filter((letter) => !`?${refusedLetters}`.includes(letter));
    const isReplaced = [...drawn].every((letter) => shown.includes(letter));
    if (state === "succeeded") expect(letters()).toBe(drawn);
    else if (!isReplaced) {
      // At most one old screenshot may be missing for the one on its way, and one more for each
      // refused letter: of ten held with one refused, at least eight must still be shown. New ones
      // that arrived count as successors.
      const least = held.length - 1 - refusedLetters.length;
      expect(shown.length).toBeGreaterThanOrEqual(least);
    }
  }
  // Both ends must come up more than 50 times in the 300 runs, or one of the two branches above
  // would hardly be tested.
  expect(Math.min(...Object.values(ended))).toBeGreaterThan(50);
});
