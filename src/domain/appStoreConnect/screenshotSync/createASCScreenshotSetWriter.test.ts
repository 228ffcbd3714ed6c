/*
 * Runs the set writer against a fake store whose next calls can be made to fail in chosen ways. An
 * offline call never reaches the store, a refused one is turned down with a status, and a dropped
 * line loses the answer to a call that may well have been carried out. That last case is the hard
 * one: the writer has to find out what was left behind, without deleting screenshots that belong
 * in the set. The letters of a set show the outcome, and the recorded waits show how patiently it
 * tried.
 */
import { describe, expect, test } from "vitest";
import { createScreenshotSyncFixture } from "#test/stores/createScreenshotSyncFixture.ts";
import { lineDropped, offline, refused } from "#test/stores/FakeScreenshotSets.ts";
import { ASCScreenshotSetParent } from "../ASCScreenshotSetParent.ts";

/**
 * The checksum is what shows up as the letter N in the set, whatever name the file is uploaded
 * under.
 */
const file = { id: "file", fileSize: 1, md5: "N" };
const none = new Set<string>();
/**
 * Grants no further waiting, so a screenshot the store hasn't decided on is handed back as it is.
 */
const impatient = async () => false;

describe("uploading a screenshot", () => {
  test("a reservation whose answer was lost goes before the next is made", async () => {
    const { store, writer } = createScreenshotSyncFixture();
    const setId = store.add("AB");
    // Two answers are lost, so two reservations are left over before the third attempt succeeds. A
    // single N at the end means that both were deleted.
    store.failNext("reserveScreenshot", lineDropped, lineDropped);
    await writer.upload(file, "New.png", setId, none);
    expect(store.letters(setId)).toBe("ABN");
  });

  test.each([
    ["AB", "listScreenshots"],
    ["AB", "deleteScreenshot"],
    // With what was left, the set is full.
    ["ABCDEFGHI", "listScreenshots"],
  ] as const)("in a set of %s it goes later when %s failed", async (letters, operation) => {
    const { store, writer } = createScreenshotSyncFixture();
    const setId = store.add(letters);
    store.failNext("reserveScreenshot", lineDropped);
    store.failNext(operation, refused(500));
    await writer.upload(file, "New.png", setId, none);
    expect(store.letters(setId)).toBe(`${letters}N`);
  });

  test("it goes even when the set was busy in between", async () => {
    const { store, writer } = createScreenshotSyncFixture();
    const setId = store.add("AB");
    // The second attempt is turned down as busy and leaves nothing itself, but the leftover of the
    // first must not be forgotten over it, nor over the two listings that fail.
    store.failNext("reserveScreenshot", lineDropped, refused(409));
    store.failNext("listScreenshots", refused(500), refused(500));
    await writer.upload(file, "New.png", setId, none);
    expect(store.letters(setId)).toBe("ABN");
  });

  test("protected, complete and other screenshots stay", async () => {
    const { store, writer } = createScreenshotSyncFixture();
    const setId = store.add("A");
    const reserve = async (name: string) => (await store.api.reserveScreenshot(setId, name, 1)).id;
    // Has the name and size of the coming upload, just as the leftover will, so its protected id
    // is what must save it.
    const guarded = await reserve("A.png");
    const other = await reserve("Other.png");
    store.failNext("reserveScreenshot", lineDropped);
    await writer.upload(file, "A.png", setId, new Set([guarded]));
    // One from the start, two reserved here, the leftover and the new one would make five; four
    // means that just the leftover went.
    expect(await store.api.listScreenshotOrder(setId)).toHaveLength(4);
    expect(await store.api.listScreenshotOrder(setId)).toEqual(
      expect.arrayContaining([guarded, other]),
    );
  });

  test("what never arrived needs no cleaning up", async () => {
    const { store, writer, waits } = createScreenshotSyncFixture();
    const setId = store.add("");
    store.failNext("reserveScreenshot", offline, offline, offline);
    await expect(writer.upload(file, "New.png", setId, none)).rejects.toThrow("Offline");
    // Three reservations and no other call: since none arrived, the set isn't even listed for
    // leftovers.
    expect(store.calls).toEqual(Array.from({ length: 3 }, () => "reserveScreenshot New.png"));
    expect(waits).toEqual([500, 1000]);
  });

  test("a full set is waited for", async () => {
    const { store, writer, waits } = createScreenshotSyncFixture();
    const setId = store.add("ABCDEFGHIJ");
    await expect(writer.upload(file, "New.png", setId, none)).rejects.toThrow("The set is full");
    // Six attempts have five waits between them. They double from two seconds, and the fifth would
    // be 32 seconds but is capped at 16.
    expect(waits).toEqual([2000, 4000, 8000, 16_000, 16_000]);
  });

  // Both steps come after the reservation, so the failed upload has to delete its own entry. One
  // failure is enough here; the upload isn't tried again.
  test.each([
    ["uploadChunk", lineDropped],
    ["commitScreenshot", refused(500)],
  ] as const)("nothing is left of it when %s fails", async (operation, fault) => {
    const { store, writer } = createScreenshotSyncFixture();
    const setId = store.add("A");
    store.failNext(operation, fault);
    await expect(writer.upload(file, "New.png", setId, none)).rejects.toThrow();
    expect(store.letters(setId)).toBe("A");
  });

  // After a lost answer the writer looks the screenshot up. If the store has it complete, the
  // upload counts as done. If the look-up fails too, nobody knows whether the commit arrived, so
  // the screenshot is left alone and the caller gets the first error.
  test("a commit whose answer was lost stands, and one that can't be looked up stays", async () => {
    const { store, writer } = createScreenshotSyncFixture();
    const setId = store.add("A");
    store.failNext("commitScreenshot", lineDropped);
    await writer.upload(file, "New.png", setId, none);
    expect(store.letters(setId)).toBe("AN");
    store.failNext("commitScreenshot", lineDropped);
    store.failNext("screenshot", offline);
    await expect(writer.upload(file, "Newer.png", setId, none)).rejects.toThrow("dropped");
    expect(store.letters(setId)).toBe("ANN");
  });
});

test("a set that was made before the line was dropped is not made again", async () => {
  const { store, writer } = createScreenshotSyncFixture();
  // The first call makes nothing, the second makes the set but loses the answer. The writer must
  // then adopt that set, and the count of one proves it.
  store.failNext("createScreenshotSet", refused(503), lineDropped);
  const parent = ASCScreenshotSetParent.versionLocalization("english");
  const setId = await writer.createOrAdoptScreenshotSet(parent, "APP_IPHONE_69");
  expect(store.letters(setId)).toBe("");
  expect(store.setCount).toBe(1);
});

describe("verifying a set", () => {
  async function prepared(letters = "AB") {
    const fixture = createScreenshotSyncFixture();
    const setId = fixture.store.add(letters);
    const ids = await fixture.store.api.listScreenshotOrder(setId);
    // Expects the screenshots in the order the store has them now, with one letter of the
    // checksums for each. The new ids mark those that were just uploaded and may still be judged.
    const verify = (checksums: string, newIds: readonly string[] = []) => {
      const expected = ids.map((id, index) => ({
        id,
        checksum: checksums[index]!,
        isUndecided: newIds.includes(id),
      }));
      return fixture.writer.verify(setId, expected, impatient);
    };
    return { ...fixture, setId, ids, verify };
  }

  test("reads that fail are put up with three times in a row", async () => {
    const { store, waits, verify } = await prepared();
    store.failNext("listScreenshots", refused(500), refused(500), refused(500));
    expect(await verify("AB")).toHaveLength(2);
    expect(waits).toEqual([2000, 4000, 8000]);
    // The count starts afresh after the successful read above, so it takes four more failures in a
    // row to give up. A 401 isn't put up with at all: one is enough.
    store.failNext("listScreenshots", ...Array.from({ length: 4 }, () => refused(500)));
    await expect(verify("AB")).rejects.toThrow("500");
    store.failNext("listScreenshotOrder", refused(401));
    await expect(verify("AB")).rejects.toThrow("401");
  });

  test("another order is waited for, thirty times, also where every other read fails", async () => {
    const { store, setId, ids, waits, log, verify } = await prepared();
    await store.api.setScreenshotOrder(setId, ids.toReversed());
    let reads = 0;
    // Every first, third, fifth read fails, so there are never two failures in a row and the limit
    // for those isn't reached. Failed reads still use up the thirty tries, which leaves 29 waits.
    store.faultFor = (call) =>
      call.startsWith("listScreenshots ") && reads++ % 2 === 0 ? refused(500) : undefined;
    expect(await verify("AB")).toBeUndefined();
    expect(waits).toHaveLength(29);
    expect(log).toEqual(["Verify gave up"]);
  });

  // The second screenshot has the wrong checksum both times. At first only the other one counts as
  // new, so nothing is deleted; then it is the new one itself, and it goes.
  test("an upload with other bytes is deleted, a screenshot that was there isn't", async () => {
    const { store, setId, ids, verify } = await prepared();
    await expect(verify("AX", [ids[0]!])).rejects.toThrow("unexpected checksum");
    expect(store.letters(setId)).toBe("AB");
    await expect(verify("AX", [ids[1]!])).rejects.toThrow("unexpected checksum");
    expect(store.letters(setId)).toBe("A");
  });

  test("an upload may still be worked on, or be refused", async () => {
    const { store, writer } = createScreenshotSyncFixture();
    const setId = store.add("");
    const upload = async (state: string, errors?: { message?: string; code?: string }[]) => {
      // Replaces what the store records on a commit, so each call can choose the state the upload
      // ends in. No checksum is recorded here.
      store.committed = ({ fileName }) => ({ fileName, assetDeliveryState: { state, errors } });
      const id = await writer.upload(file, "New.png", setId, none);
      return writer.verify(setId, [{ id, checksum: "N", isUndecided: true }], impatient);
    };
    await expect(
      upload("FAILED", [{ code: "ALPHA", message: "Has alpha" }, {}, { code: "SIZE" }]),
    ).rejects.toThrow("App Store Connect rejected the screenshot: Has alpha, SIZE");
    expect(await upload("UPLOAD_COMPLETE")).toMatchObject([{ state: "UPLOAD_COMPLETE" }]);
  });
});
