/** The store takes every screenshot, and refuses some once it has worked on them. */
import { expect, test } from "vitest";
import { inEnglish } from "#test/inEnglish.ts";
import { createScreenshotSyncFixture } from "#test/stores/createScreenshotSyncFixture.ts";
import { offline } from "#test/stores/FakeScreenshotSets.ts";
import { uploadTarget } from "#test/stores/screenshotSets.ts";

const MINUTE = 60_000;

/** A set whose store works on new screenshots for a while, and then refuses those of some letters. */
function prepared(held: string, drawn: string, refusedLetters: string, workMs = 3000) {
  const fixture = createScreenshotSyncFixture();
  const { store, waits } = fixture;
  const setId = store.add(held);
  fixture.drawn["en"] = drawn;
  const time = () => waits.reduce((sum, ms) => sum + ms, 0);
  store.committed = (attributes) => {
    const end = time() + workMs;
    const isRefused = refusedLetters.includes(attributes.sourceFileChecksum!.toUpperCase());
    const verdict = isRefused ? "FAILED" : "COMPLETE";
    return {
      ...attributes,
      get assetDeliveryState() {
        return { state: time() < end ? "UPLOAD_COMPLETE" : verdict };
      },
    };
  };
  return Object.assign(fixture, { time, letters: () => store.letters(setId) });
}

test.each([
  ["XYZ", "AB", "AB", "XYZ"],
  ["XYZ", "AB", "A", "XYZB"],
  ["XYZ", "YAB", "AB", "XYZ"],
  // In full sets, what made room is gone.
  ["QRSTUVWXYZ", "ABC", "ABC", "RSTUVWXYZ"],
  ["QRSTUVWXYZ", "ABCDEFGHIJ", "ABCDEFGHIJ", "RSTUVWXYZ"],
  ["STUVWXYZ", "ABCD", "ABCD", "STUVWXYZ"],
  ["STUVWXYZ", "ABCD", "D", "UVWXYZABC"],
])("%s to become %s holds, with %s refused, %s", async (held, drawn, refused, left) => {
  const { plan, apply, letters } = prepared(held, drawn, refused);
  const { sets } = await apply(await plan());
  expect(letters()).toBe(left);
  const uploaded = [...left].filter((letter) => !held.includes(letter)).length;
  const removed = [...held].filter((letter) => !left.includes(letter)).length;
  expect(sets).toMatchObject([{ state: "failed", uploaded, removed }]);
  expect(inEnglish(sets[0]!.error)).toMatch(/^App Store Connect rejected the screenshot/);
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
  expect(ends.at(-1)).toBe(5 * MINUTE);
});

test("a cancel meanwhile keeps the old ones, and the next sync awaits the verdict on what was sent", async () => {
  const { plan, apply, letters, store, time } = prepared("XY", "AB", "AB");
  const stop = new AbortController();
  store.faultFor = () => {
    if (time() > 1000) stop.abort();
    return undefined;
  };
  const { sets } = await apply(await plan(), { signal: stop.signal });
  expect(sets[0]!.failure).toEqual({ kind: "cancelled" });
  expect(letters()).toBe("XYAB");

  store.faultFor = () => undefined;
  expect((await apply(await plan())).sets[0]!.state).toBe("failed");
  expect(letters()).toBe("XY");
});

test.each([
  [2000, "succeeded", "AB"],
  [Infinity, "failed", "XYAB"],
])("after a line that is lost for %s ms meanwhile it has %s with %s", async (ms, state, left) => {
  const { plan, apply, letters, store, time } = prepared("XY", "AB", "");
  const reviewed = await plan();
  const isLost = () => time() > 0 && time() < ms;
  store.faultFor = (call) =>
    call.startsWith("listScreenshots ") && isLost() ? offline : undefined;
  expect((await apply(reviewed)).sets[0]!.state).toBe(state);
  expect(letters()).toBe(left);
});
