import { createHash } from "node:crypto";
import { mkdtemp, rm } from "node:fs/promises";
import { tmpdir } from "node:os";
import path from "node:path";
import { afterAll, afterEach, beforeAll, describe, expect, onTestFinished, test, vi } from "vitest";
import type { ASCLocalScreenshot } from "#domain/appStoreConnect/screenshotSync/ASCLocalScreenshot.ts";
import type { ASCScreenshotSyncPlan } from "#domain/appStoreConnect/screenshotSync/ASCScreenshotSyncPlan.ts";
import { createRandom } from "#test/createRandom.ts";
import { Wording } from "#domain/core/Wording.ts";
import { pngImage } from "#test/drawing/pngImage.ts";
import { AppStoreConnectStandIn } from "#test/stores/AppStoreConnectStandIn.ts";
import { connectHostToAppStore } from "#test/stores/connectHostToAppStore.ts";
import { uploadTarget } from "#test/stores/screenshotSets.ts";
import type { Fault } from "#test/stores/StandInServer.ts";
import { appStoreScreenshotSync } from "./appStoreScreenshotSync.ts";
import { unwrapped } from "./unwrapped.ts";

// The pauses between two tries take no time.
vi.mock(import("#domain/store/storeDelay.ts"), () => ({
  storeDelay: async (_ms, signal) => signal?.throwIfAborted(),
}));

/** The page's sync, through the host's own services, before a store that fails as it is told. */
let store: AppStoreConnectStandIn;
let folder: string;

beforeAll(async () => {
  store = await AppStoreConnectStandIn.start();
  folder = await mkdtemp(path.join(tmpdir(), "zentarro-"));
  // Must be in place before the first `startWith`: the sync takes `host.appStoreConnect` when it
  // is first made and keeps it.
  vi.stubGlobal("host", await connectHostToAppStore(store, folder));
});
afterAll(async () => {
  vi.unstubAllGlobals();
  await store.close();
  // The upload log may still be writing.
  await rm(folder, { recursive: true, maxRetries: 9 });
});

afterEach(() => store.recover());

/**
 * A letter that a test uses must be listed here, or `startWith` finds no file for it and `held`
 * shows it as "?".
 */
const LETTERS = [..."ABCDXYZ"];
/**
 * The letter's character code is the first colour value, 65 for A and 66 for B, so each letter
 * gives other bytes and another checksum.
 */
const pictureOf = (letter: string) => pngImage([letter.charCodeAt(0), 0, 0, 255]);

/** A screenshot for each letter, as the page draws and stages it. */
async function draw(letters: string, sessionId: string): Promise<ASCLocalScreenshot[]> {
  const drawn: ASCLocalScreenshot[] = [];
  for (const [index, letter] of [...letters].entries()) {
    const image = await pictureOf(letter);
    const file = await unwrapped(host.appStoreConnect.storeScreenshot(sessionId, image));
    const fileName = `0${index + 1}_Phones_en.png`;
    drawn.push({ id: file.id, index, fileName, file, checksum: file.md5, width: 1, height: 1 });
  }
  return drawn;
}

/** An app whose English page holds these screenshots, and what the sync of it does. */
async function startWith(letters: string) {
  const files = await Promise.all(
    LETTERS.map(async (letter) => [letter, Buffer.from((await pictureOf(letter)).bytes)] as const),
  );
  // The store tells a screenshot's MD5, which this map turns back into its letter.
  const letterOf = new Map(
    files.map(([letter, file]) => [createHash("md5").update(file).digest("hex"), letter]),
  );
  const { appId, localizations } = store.addApp("Notes");
  const localizationId = localizations["en-US"]!;
  const page = { type: "appStoreVersionLocalizations", id: localizationId };
  // Without letters the page gets no set at all, so the sync has to create one.
  if (letters !== "") {
    // The pictures are keyed by letter, so a letter given twice would be added once.
    const screenshots = [...letters].map((letter) => files.find(([name]) => name === letter)!);
    store.addScreenshotSet(page, "APP_IPHONE_67", Object.fromEntries(screenshots));
  }
  const sync = appStoreScreenshotSync(false);
  // Planning and applying see the same stamp, as if nobody had edited the project in between.
  const document = { projectId: "project", modifiedAt: 0, revision: "1" };

  const plan = (drawn: string): Promise<ASCScreenshotSyncPlan> =>
    sync.buildPlan({
      appId,
      targets: [
        uploadTarget({ localizations: [{ id: localizationId, label: "en-US", localeCode: "en" }] }),
      ],
      document,
      render: (_target, _localization, sessionId) => draw(drawn, sessionId),
    });
  const apply = ({ id, sets }: ASCScreenshotSyncPlan) =>
    sync.apply({
      planId: id,
      setIds: new Set(sets.map((set) => set.id)),
      currentDocument: async () => document,
    });
  /** What the store holds: "?" stands for a screenshot without its file. */
  const held = (): string => {
    const sets = store.resources.childrenOf(page, "appScreenshotSets");
    const screenshots = sets.flatMap(({ id }) => store.screenshots(id));
    return screenshots.map(({ md5 = "" }) => letterOf.get(md5) ?? "?").join("");
  };
  return { plan, apply, held };
}

test("local A, B onto the store's X, A", async () => {
  const { plan, apply, held } = await startWith("XA");
  const reviewed = await plan("AB");
  const { sets } = await apply(reviewed);
  expect(held()).toBe("AB");
  // B is uploaded, X is removed and A is preserved; A also moves, since it is second in "XA" and
  // first in "AB".
  expect(sets).toMatchObject([
    { uploaded: 1, removed: 1, moved: 1, preserved: 1, verified: true, state: "succeeded" },
  ]);

  // Emptied first, so that the empty journal below proves that applying the same plan again asked
  // nothing of the store.
  store.journal.length = 0;
  expect((await apply(reviewed)).sets).toMatchObject([{ state: "already_applied" }]);
  expect(store.journal).toEqual([]);

  // A new plan stages its files again, yet both count as unchanged, since the same letters give
  // the same pictures.
  const [drawnAnew] = (await plan("AB")).sets;
  expect(drawnAnew!.items.map(({ status }) => status)).toEqual(["unchanged", "unchanged"]);
});

describe("a dropped line", () => {
  test.each([
    ["POST", "/v1/appScreenshots"],
    ["POST", "/v1/appScreenshotSets"],
    ["DELETE", "/v1/appScreenshots"],
    ["PATCH", "/v1/appScreenshots"],
    ["PATCH", "/relationships/"],
  ])("after %s %s leaves no second screenshot", async (method, address) => {
    // Only a page without a set makes the sync send the request that creates one.
    const { plan, apply, held } = await startWith(address.endsWith("Sets") ? "" : "XA");
    const reviewed = await plan("AB");
    // The store carries out the request before the line drops, so the sync gets no answer to
    // something that did happen. Simply sending the POST again would leave a second B.
    store.failNext({ kind: "dropAfter" }, { method, path: address });
    expect((await apply(reviewed)).sets).toMatchObject([{ state: "succeeded" }]);
    expect(held()).toBe("AB");
  });
});

test("a picture that the store refuses is told in its words", async () => {
  const { plan, apply, held } = await startWith("XA");
  const reviewed = await plan("AB");
  const { problemOf } = store;
  // The store is shared, so its own check has to come back even if an expectation below fails.
  onTestFinished(() => void Object.assign(store, { problemOf }));
  const description = "Images can't contain alpha channels";
  store.problemOf = () => ({ code: "IMAGE_ALPHA_NOT_ALLOWED", description });
  const [set] = (await apply(reviewed)).sets;
  expect(Wording.english(set!.error!)).toBe(
    `App Store Connect rejected the screenshot: ${description}`,
  );
  // The refused B costs the page nothing: X, which was to go, is still there, and no "?" is left
  // behind.
  expect(held()).toBe("XA");
});

const FAULTS: readonly Fault[] = [
  ...[403, 408, 409, 429, 500, 503].map((status) => ({ kind: "status", status }) as const),
  { kind: "dropBefore" },
  { kind: "dropAfter" },
  { kind: "brokenJson" },
];

test("whatever fails, a set ends as planned or is reported, without a screenshot twice", async () => {
  const ended = { asPlanned: 0, reported: 0 };
  // Each seed gives a sequence of random numbers of its own, which can be repeated.
  for (let seed = 1; seed <= 25; seed += 1) {
    const { plan, apply, held } = await startWith("XAYB");
    const reviewed = await plan("BCAD");
    const random = createRandom(seed);
    // Set only after the plan is made, so the faults hit just the applying; about one request in
    // twelve fails.
    store.faultFor = () =>
      random() < 0.08 ? FAULTS[Math.floor(random() * FAULTS.length)] : undefined;
    // An error of the whole run becomes a value, so that it counts as reported, like a set that
    // didn't succeed.
    const result = await apply(reviewed).catch((error: unknown) => ({ error }));
    // The second plan below has to work without faults.
    store.recover();

    const after = held();
    if ("sets" in result && result.sets[0]!.state === "succeeded") {
      ended.asPlanned += 1;
      expect(after).toBe("BCAD");
      continue;
    }
    ended.reported += 1;
    // A run that threw counts as one that changed nothing, and then the store must hold just what
    // it held before.
    const didMutate = "sets" in result && result.didMutate;
    if (!didMutate) expect(after).toBe("XAYB");
    // Screenshots without a file are tolerated after a failure, but no finished one may be there
    // twice.
    const whole = after.replaceAll("?", "");
    expect(new Set(whole).size, after).toBe(whole.length);
    // A and B are both in the store and in the plan, so they must survive any failure. Either
    // order will do: "XAYB" has A first, "BCAD" has B first.
    const kept = [...whole].filter((letter) => "AB".includes(letter)).join("");
    expect(["AB", "BA"]).toContain(kept);

    const refreshed = await plan("BCAD");
    // If only the last answer was lost, the store may hold the planned set already, and nothing is
    // left to apply.
    if (held() !== "BCAD") await apply(refreshed);
    expect(held()).toBe("BCAD");
  }
  // Both outcomes must have occurred, or one branch of the loop would have tested nothing.
  expect(ended.asPlanned).toBeGreaterThan(0);
  expect(ended.reported).toBeGreaterThan(0);
}, 180_000);
