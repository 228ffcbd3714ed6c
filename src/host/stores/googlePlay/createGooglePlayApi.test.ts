import { generateKeyPairSync } from "node:crypto";
import { beforeEach, describe, expect, test, vi } from "vitest";
import type { GPEdit, GPImageSet } from "#domain/googlePlay/GPEdit.ts";
import { failureWording } from "#domain/core/WordedError.ts";
import { inEnglish } from "#test/inEnglish.ts";
import { pngImage } from "#test/drawing/pngImage.ts";
import { fetchFromStandIns } from "#test/stores/fetchFromStandIns.ts";
import { GooglePlayStandIn } from "#test/stores/GooglePlayStandIn.ts";
import type { Fault } from "#test/stores/StandInServer.ts";
import { untilTestEnds } from "#test/stores/untilTestEnds.ts";
import { createGooglePlayApi, type GooglePlayApi } from "./createGooglePlayApi.ts";
import { createGooglePlayDemoApi } from "./createGooglePlayDemoApi.ts";
import { createGooglePlayAuth, parseServiceAccount } from "./googlePlayAuth.ts";

const APP = "com.example.notes";
const PHONES: GPImageSet = { language: "en-US", imageType: "phoneScreenshots" };
const png = Buffer.from((await pngImage([], 320, 640)).bytes);

let store: GooglePlayStandIn;
let api: GooglePlayApi;
/**
 * The account is parsed from this variable whenever it is asked for, so a test can change the key
 * after the API has been built.
 */
let keyFile: string | undefined;
let mostAtATime: number;
beforeEach(async () => {
  store = await untilTestEnds(GooglePlayStandIn.start());
  store.addApp(APP, ["en-US", "fr-FR"]);
  ({ keyFile } = store);
  const standIn = fetchFromStandIns({ googlePlay: store.url });
  let atATime = 0;
  mostAtATime = 0;
  // Counts the requests under way and keeps their peak, which the test of the screenshot counts
  // reads.
  const fetch: typeof standIn = async (...request) => {
    atATime += 1;
    mostAtATime = Math.max(mostAtATime, atATime);
    return await standIn(...request).finally(() => (atATime -= 1));
  };
  const account = async () => parseServiceAccount(keyFile);
  api = createGooglePlayApi({
    fetch,
    auth: createGooglePlayAuth(account, fetch),
    clientEmail: async () => (await account())?.clientEmail,
    // Pauses end at once, so that repeated attempts cost the tests no time.
    sleep: async () => undefined,
  });
});

const signIns = (): number => store.requests.filter((request) => request === "POST /token").length;

describe("signing in", () => {
  test("once for many requests at the same moment, and again a minute before the end", async () => {
    store.tokenLifetime = 120;
    // The server has no apps by these names, so the calls may fail; what counts is that four
    // requests at once share one sign-in.
    await Promise.all(
      ["a", "b", "c", "d"].map((name) => api.insertEdit(name).catch(() => undefined)),
    );
    expect(signIns()).toBe(1);
    // The token lasts 120 seconds. After 59 there are 61 left and it is used again; 1.5 seconds
    // later 59.5 are left, less than a minute, so a new one is fetched. Only `Date` is faked, as
    // the requests need real timers.
    vi.useFakeTimers({ now: Date.now() + 59_000, toFake: ["Date"] });
    try {
      await api.verifyPackage(APP);
      expect(signIns()).toBe(1);
      vi.setSystemTime(Date.now() + 1500);
      await api.verifyPackage(APP);
      expect(signIns()).toBe(2);
    } finally {
      vi.useRealTimers();
    }
  });

  test.each([10, -120])("by a clock that is %d minutes fast", async (minutes) => {
    // The server's time is set instead of this machine's: 10 puts it ten minutes behind, and -120
    // puts it two hours ahead.
    store.now = () => Date.now() - minutes * 60_000;
    await api.verifyPackage(APP);
    await api.verifyPackage(APP);
    // One sign-in is refused and one goes by the corrected time. The second `verifyPackage` then
    // needs no other.
    expect(signIns()).toBe(2);
  });

  test("anew where a session has ended early", async () => {
    const edit = await api.insertEdit(APP);
    store.endSessions();
    // The caller sees nothing of the refused token: the commit succeeds after a new sign-in.
    await api.commitEdit(edit, true);
    expect(signIns()).toBe(2);
  });

  test("a test of the connection is of the key that is stored now", async () => {
    expect(await api.testConnection()).toBe(
      "Connected. Authorized as uploads@example.iam.gserviceaccount.com.",
    );
    const { privateKey } = generateKeyPairSync("rsa", { modulusLength: 2048 });
    const deleted = privateKey.export({ type: "pkcs8", format: "pem" });
    // A sound key that the server doesn't know, under the same address. The token from the first
    // test of the connection is still good, and using it would hide the change.
    keyFile = JSON.stringify({ ...JSON.parse(store.keyFile), private_key: deleted });
    await expect(api.testConnection()).rejects.toThrow("Google rejected the sign-in (400)");
  });

  test.each([
    ["no key", undefined, "Import the Google service account JSON key in Settings → Google Play."],
    [
      "no usable key",
      "PRIVATE KEY",
      "Could not read the private key from the service account JSON.",
    ],
    [
      "another kind of key",
      generateKeyPairSync("ec", {
        namedCurve: "P-256",
        privateKeyEncoding: { type: "pkcs8", format: "pem" },
        publicKeyEncoding: { type: "spki", format: "pem" },
      }).privateKey,
      "Could not read the private key from the service account JSON.",
    ],
  ])("%s: nothing is sent", async (_, key, message) => {
    // Without a key the whole file is undefined, as if none had been imported. The other two pass
    // as an account and fail later, when the key is read: one is no PEM at all, the other is an
    // elliptic curve key and not RSA.
    keyFile = key && JSON.stringify({ client_email: "a@example.com", private_key: key });
    await expect(api.insertEdit(APP)).rejects.toThrow(message);
    expect(store.journal).toEqual([]);
  });

  // The description is preferred to the error's code, and the bare status stands in where there is
  // no body. An answer of 200 without a token is a failure too.
  test.each([
    [400, { error: "invalid_grant" }, "invalid_grant"],
    [400, { error: "invalid_grant", error_description: "Too old" }, "Too old"],
    [503, undefined, "HTTP 503"],
    [200, { token: "x" }, "Missing access_token in response"],
    [307, undefined, "HTTP 307"],
  ])("an answer of %d with %j is told", async (status, body, reason) => {
    store.failNext({ kind: "status", status, body, location: "http://127.0.0.1:1/" });
    await expect(api.insertEdit(APP)).rejects.toMatchObject({
      message: `Google rejected the sign-in (${status}): ${reason}`,
      failure: { kind: "auth" },
    });
    // One request in all: the sign-in is neither repeated after a 503 nor sent on to the address
    // of a 307.
    expect(store.journal).toHaveLength(1);
  });

  test("a line that breaks is told as such", async () => {
    store.failNext({ kind: "dropBefore" });
    const error = await api.insertEdit(APP).catch((reason: unknown) => reason);
    // The failure is of kind "auth" because it happened during the sign-in, while its wording
    // still speaks of the connection.
    expect(error).toMatchObject({
      message: expect.stringMatching(/closed|ECONNRESET/),
      failure: { kind: "auth" },
    });
    expect(inEnglish(failureWording(error))).toBe("The connection to Google Play failed.");
  });
});

// Each row has one flaw: a blank address, a key that is no text, a key without the words of a PEM
// header, and a list in place of a record.
test.each([
  { client_email: " ", private_key: "PRIVATE KEY" },
  { client_email: "a@example.com", private_key: 5 },
  { client_email: "a@example.com", private_key: "secret" },
  [],
])("%j is no service account", (file) => {
  expect(parseServiceAccount(JSON.stringify(file))).toBeUndefined();
});

// The names hold what a header makes difficult: characters beyond ASCII, quotes, a backslash, an
// apostrophe, an asterisk and a semicolon. `attachmentHeader` turns the first into `01___ja.png`
// for its plain form, so the true name can come only from the encoded one.
test.each(["01_画面_ja.png", "plain.png", `"quoted" \\ 'and' (more)*.png`, "Übersicht 1;2.png"])(
  "an upload of %s arrives by its name",
  async (fileName) => {
    const edit = await api.insertEdit(APP);
    await api.uploadImage(edit, PHONES, fileName, png);
    // An upload stays within its edit, and the store shows it after the commit.
    expect(store.images(APP, "en-US", "phoneScreenshots")).toEqual([]);
    expect(await api.commitEdit(edit, true)).toBe(true);
    expect(store.images(APP, "en-US", "phoneScreenshots")).toMatchObject([
      { fileName, bytes: png },
    ]);
  },
);

test("a commit that can't be held back from review is refused, not sent", async () => {
  const edit = await api.insertEdit(APP);
  store.sendsToReview = "always";
  await expect(api.commitEdit(edit, false)).rejects.toThrow(
    "Google Play returned 400: Changes are sent for review automatically.",
  );
  // The refusal must reach the caller. Repeating the commit without the wish to hold it back would
  // send the changes to review unasked.
  expect(store.commits).toEqual([]);
  store.sendsToReview = "asAsked";
  expect(await api.commitEdit(edit, false)).toBe(false);
  expect(store.commits).toEqual([{ packageName: APP, sentForReview: false }]);
  // The commit has used up the edit, so the server refuses it with 400. An id it never gave out is
  // a 404.
  await expect(api.deleteAllImages(edit, PHONES)).rejects.toThrow("400");
  await expect(api.deleteAllImages({ ...edit, id: "99" }, PHONES)).rejects.toThrow("404");
});

test("only changes that are sent to review cancel the one that runs", async () => {
  store.hasRunningReview = true;
  await api.commitEdit(await api.insertEdit(APP), false);
  expect(store.cancelledReviews).toBe(0);
  await api.commitEdit(await api.insertEdit(APP), true);
  expect(store.cancelledReviews).toBe(1);
});

test("screenshots are counted in an edit that is thrown away", async () => {
  const edit = await api.insertEdit(APP);
  await api.uploadImage(edit, PHONES, "1.png", png);
  await api.commitEdit(edit, true);
  // The fault is set for three requests, so that repeated attempts don't get past it.
  store.failNext({ kind: "status", status: 500 }, { path: "fr-FR/seven" }, 3);
  // The app has no German listing, which gives null. French is left out altogether: its count
  // failed, and a null or a zero would claim to know something.
  expect(await api.screenshotCounts(APP, ["en-US", "de-DE", "fr-FR"])).toEqual({
    "en-US": { phoneScreenshots: 1, sevenInchScreenshots: 0, tenInchScreenshots: 0 },
    "de-DE": null,
  });
  // The counts run side by side, yet no more than four requests are open at a time.
  expect(mostAtATime).toBe(4);
  expect(store.openEdits).toBe(0);
});

test("an app has one edit at a time, and another app another", async () => {
  store.addApp("com.example.other");
  const edit = await api.insertEdit(APP);
  // These three queue behind the open edit, in this order. They can't be awaited yet, since the
  // edit is committed further down.
  const waiting = [
    api.screenshotCounts(APP, ["en-US"]),
    api.insertEdit(APP),
    api.verifyPackage(APP),
  ];
  // Would never end if the queue were shared between apps.
  await api.verifyPackage("com.example.other");
  await api.uploadImage(edit, PHONES, "1.png", png);
  await api.commitEdit(edit, true);
  // The count ran after the commit, so it sees the picture uploaded above.
  expect(await waiting[0]).toMatchObject({ "en-US": { phoneScreenshots: 1 } });
  // The second in the queue now holds an edit of its own, and `verifyPackage` gets its turn once
  // that is deleted.
  await api.deleteEdit((await waiting[1]) as GPEdit);
  await waiting[2];
  // Overlapping edits would show up here as refused requests, or as some without an answer.
  expect(store.journal.filter(({ status }) => status === undefined || status >= 400)).toEqual([]);
});

test("a count on a silent line soon makes way for an upload", async () => {
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
  try {
    store.failNext({ kind: "silence" }, { method: "GET", path: "Screenshots" }, Infinity);
    // The expectation is attached before the line is cut, so that the rejection has a handler when
    // it comes.
    const isCut = expect(api.screenshotCounts(APP, ["en-US", "fr-FR"])).rejects.toThrow("aborted");
    const upload = api.insertEdit(APP);
    // The time may move only when the count has really begun and holds the app's turn.
    await expect.poll(() => store.requests.at(-1)).toMatch(/listings$/);
    // Half a minute has to be enough for the silent count to be aborted and the waiting
    // `insertEdit` to go ahead.
    await vi.advanceTimersByTimeAsync(30_000);
    await upload;
    await isCut;
  } finally {
    vi.useRealTimers();
  }
});

test("a discarded edit cuts its transfers short, and holds up no other", async () => {
  const edit = await api.insertEdit(APP);
  // The path fits the deletion as well as the upload, so neither gets an answer.
  store.failNext({ kind: "silence" }, { path: `edits/${edit.id}` }, Infinity);
  const transfer = api.uploadImage(edit, PHONES, "1.png", png);
  const isCut = expect(transfer).rejects.toThrow("aborted");
  // Not awaited, because its own request meets the silence too. What matters is that it aborts the
  // transfer and frees the app for the next edit.
  api.deleteEdit(edit).catch(() => {});
  await isCut;
  await api.insertEdit(APP);
});

// With `dropAfter` the server carries out the request and then cuts the line; with `dropBefore` it
// never does. The caller sees a broken connection both times.
test.each<[string, Fault, committed: boolean]>([
  ["arrived", { kind: "dropAfter" }, true],
  ["got lost", { kind: "dropBefore" }, false],
])("a deletion tells whether a commit without an answer %s", async (_, fault, isCommitted) => {
  const edit = await api.insertEdit(APP);
  store.failNext(fault, { path: ":commit" });
  await expect(api.commitEdit(edit, true)).rejects.toThrow();
  // Asked for before the deletion, so it waits for the first edit to end, and it must get its turn
  // whether the deletion succeeds or is refused.
  const next = api.insertEdit(APP);
  const deletion = api.deleteEdit(edit);
  // A committed edit can't be deleted, so the 400 shows that the commit did arrive.
  if (isCommitted) await expect(deletion).rejects.toMatchObject({ httpStatus: 400 });
  else await deletion;
  await next;
});

test("a deletion that may have been carried out the first time tells nothing", async () => {
  const edit = await api.insertEdit(APP);
  store.failNext({ kind: "dropAfter" }, { method: "DELETE" });
  // A repeated deletion finds the edit gone, just as after a commit. Passing that refusal on would
  // look like the committed case above, so the broken connection is told instead.
  await expect(api.deleteEdit(edit)).rejects.toMatchObject({ failure: { kind: "transport" } });
});

test("a package's name stays one part of the address", async () => {
  // Encoded, the slashes and the question mark stay within the name, and the server looks for a
  // package called just that.
  await expect(api.verifyPackage("a/../b?c")).rejects.toThrow("Package not found: a/../b?c.");
  // Encoding leaves dots as they are, and an address drops a part that is `..` together with the
  // one before it, so this name has to be refused.
  await expect(api.verifyPackage("..")).rejects.toThrow("is no id of a store");
  await api.verifyPackage(APP);
  expect(store.openEdits).toBe(0);
});

test("the demo counts what it was given", async () => {
  const demo = createGooglePlayDemoApi(0);
  const edit = await demo.insertEdit("a");
  expect(edit).toEqual({ packageName: "a", id: "demo-edit-1", demo: true });
  expect(await demo.insertEdit("b")).toMatchObject({ id: "demo-edit-2" });
  const images = { ...PHONES, language: "b" };
  // Empties the phone pictures of `b` first, so that the count below is of the two uploads alone.
  await demo.deleteAllImages(edit, images);
  for (const name of ["1.png", "2.png"]) await demo.uploadImage(edit, images, name, png);
  // Nothing was uploaded for `a`, `c` and `d`: their numbers are the demo's own, and `d` shows the
  // same as `a`.
  expect(await demo.screenshotCounts("a", ["a", "b", "c", "d"])).toEqual({
    a: { phoneScreenshots: 5, tenInchScreenshots: 4 },
    b: { phoneScreenshots: 2 },
    c: { sevenInchScreenshots: 3 },
    d: { phoneScreenshots: 5, tenInchScreenshots: 4 },
  });
});
