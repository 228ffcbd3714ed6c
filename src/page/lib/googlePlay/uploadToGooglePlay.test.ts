import { writeFile } from "node:fs/promises";
import path from "node:path";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { Wording, wording } from "#domain/core/Wording.ts";
import { makeRow } from "#test/documents.ts";
import { pngImage } from "#test/drawing/pngImage.ts";
import { ScriptedShell } from "#test/ScriptedShell.ts";
import { GooglePlayStandIn } from "#test/stores/GooglePlayStandIn.ts";
import { makeStoreAccess } from "#test/stores/makeStoreAccess.ts";
import type { Fault, StoreRequest } from "#test/stores/StandInServer.ts";
import { untilTestEnds } from "#test/stores/untilTestEnds.ts";
import { temporaryFolder } from "#test/temporaryFolder.ts";
import { GooglePlayUploadError } from "#domain/googlePlay/GooglePlayUploadError.ts";
import type { GPUploadTarget } from "#domain/googlePlay/GPRowPlans.ts";
import { registerStoreHandlers } from "#host/handlers/registerStoreHandlers.ts";
import type { GPRender } from "./googlePlayRenderer.ts";
import { uploadToGooglePlay, type GPUploadRequest } from "./uploadToGooglePlay.ts";

/**
 * The waits that the retries asked for, in milliseconds. The mock below is hoisted above this
 * line, which works because the array is touched only when `storeDelay` is called.
 */
const pauses: number[] = [];
// The pauses between two tries take no time.
vi.mock(import("#domain/store/storeDelay.ts"), () => ({
  storeDelay: async (ms, signal) => {
    signal?.throwIfAborted();
    pauses.push(ms);
  },
}));
// Equals the template count of the shared row; the exact order of labels in the first test is
// checked with this value.
vi.mock(import("#render/screenshotFiles/fileWorkers.ts"), () => ({ FILES_AT_ONCE: 2 }));

const APP = "com.example.notes";
const OLD = "old.png";
let store: GooglePlayStandIn;

beforeEach(async () => {
  pauses.length = 0;
  store = await untilTestEnds(GooglePlayStandIn.start());
  const folder = await temporaryFolder();
  const shell = new ScriptedShell(folder);
  registerStoreHandlers(shell, makeStoreAccess({ googlePlay: store.url }));
  const { host } = shell.openWindow();
  vi.stubGlobal("host", host);
  const keyFile = path.join(folder, "key.json");
  await writeFile(keyFile, store.keyFile);
  // Queued before `importKey` is called, since that call takes its key file from the shell's
  // answers.
  shell.answers.push([keyFile]);
  await host.googlePlay.importKey();
  await host.googlePlay.testConnection();
  startOver();
});
afterEach(() => vi.unstubAllGlobals());

/** The listing holds one old screenshot in each language. */
function startOver(): void {
  store.recover();
  store.addApp(APP, ["en-US", "de-DE"]);
  for (const language of ["en-US", "de-DE"]) {
    store.addImage(APP, language, "phoneScreenshots", OLD);
  }
  // Emptied last, so that the journal holds nothing of the set-up and its length counts the
  // requests of the upload alone.
  store.journal.length = 0;
}

const picture = await pngImage([], 320, 640);
const row = makeRow({ label: "Hero", templateCount: 2 });
const target: GPUploadTarget = {
  rowId: row.id,
  rowLabel: "Hero",
  rowSize: { width: 1000, height: 2000 },
  imageType: "phoneScreenshots",
  languages: [
    { projectCode: "en", playCode: "en-US", label: "English" },
    { projectCode: "de", playCode: "de-DE", label: "German" },
  ],
  templateCount: 2,
};
/**
 * The file name tells index and language, such as `1_de.png`, so the names in the store prove
 * which picture went where and in what order.
 */
const render: GPRender = async (_row, { projectCode }, templateIndex) => ({
  screenshot: { templateIndex, fileName: `${templateIndex}_${projectCode}.png`, image: picture },
  missing: [],
});

function upload(changes: Partial<GPUploadRequest> = {}): Promise<boolean> {
  return uploadToGooglePlay({
    packageName: APP,
    targets: [target],
    sendForReview: false,
    rows: [row],
    demo: false,
    render,
    onProgress: () => {},
    ...changes,
  });
}

/**
 * English first, then German, each in the store's order; `BEFORE` and `AFTER` are laid out the
 * same way.
 */
const held = () =>
  ["en-US", "de-DE"].map((language) =>
    store.images(APP, language, "phoneScreenshots").map(({ fileName }) => fileName),
  );
const BEFORE = [[OLD], [OLD]];
const AFTER = [
  ["0_en.png", "1_en.png"],
  ["0_de.png", "1_de.png"],
];

test("all languages change together, each drawn before its first call and while another is sent", async () => {
  const labels: string[] = [];
  const drawn: string[] = [];
  const sentForReview = await upload({
    onProgress: ({ completedSteps, totalSteps, currentLabel }) =>
      labels.push(`${completedSteps}/${totalSteps} ${Wording.english(currentLabel)}`),
    render: (...screenshot) => {
      // With the closing slash this matches calls for a single language, not the one that lists
      // the languages.
      const sent = store.requests.filter((request) => request.includes("/listings/"));
      drawn.push(`${screenshot[1].projectCode} after ${sent.length}`);
      return render(...screenshot);
    },
  });
  expect(sentForReview).toBe(false);
  expect(held()).toEqual(AFTER);
  expect(store.commits).toEqual([{ packageName: APP, sentForReview: false }]);
  // German is drawn before English has made its first call, though its "Rendering" labels below
  // appear only once English stands at 2/4.
  expect(drawn).toEqual(["en after 0", "en after 0", "de after 0", "de after 0"]);
  // The total is 2 languages × 2 templates = 4. Clearing and drawing don't move the count; it
  // rises when an upload has ended.
  expect(labels).toEqual([
    "0/4 Starting…",
    "0/4 Rendering Hero · English · 1/2",
    "0/4 Rendering Hero · English · 2/2",
    "0/4 Clearing existing screenshots · Hero · English · Phone",
    "0/4 Uploading Hero · English · 1/2",
    "1/4 Hero · English · 1/2",
    "1/4 Uploading Hero · English · 2/2",
    "2/4 Hero · English · 2/2",
    "2/4 Rendering Hero · German · 1/2",
    "2/4 Rendering Hero · German · 2/2",
    "2/4 Clearing existing screenshots · Hero · German · Phone",
    "2/4 Uploading Hero · German · 1/2",
    "3/4 Hero · German · 1/2",
    "3/4 Uploading Hero · German · 2/2",
    "4/4 Hero · German · 2/2",
    "4/4 Saving draft…",
    "4/4 Done",
  ]);
});

test.each<Fault>([
  { kind: "dropBefore" },
  { kind: "dropAfter" },
  { kind: "status", status: 403 },
  { kind: "status", status: 503 },
])("after %j at any step, the listing is the old or the new one", async (fault) => {
  await upload();
  // A clean run tells how many requests there are; the loop then lets each of them fail in turn.
  const requestCount = store.journal.length;
  const outcomes: string[] = [];
  for (let failing = 0; failing < requestCount; failing += 1) {
    startOver();
    // Counts the requests of this round. Just the one at position `failing` gets the fault, so a
    // repeated call goes through.
    let request = 0;
    // oxlint-disable-next-line no-loop-func
    store.faultFor = () => (request++ === failing ? fault : undefined);
    const outcome = await upload().then(
      () => "new",
      (error: unknown) => (GooglePlayUploadError.isOutcomeUnknown(error) ? "unknown" : "old"),
    );
    outcomes.push(outcome);
    expect(held()).toEqual(outcome === "old" ? BEFORE : AFTER);
    // When the answer to the very first request is lost, the store has opened an edit whose id
    // never arrived, so that one can't be discarded and stays open.
    expect(store.openEdits).toBe(fault.kind === "dropAfter" && failing === 0 ? 1 : 0);
  }
  // Opening and committing the edit are tried once, and a refusal for good ends it all.
  const repeatable = "status" in fault && fault.status === 403 ? "old" : "new";
  // The first and the last request are set apart, hence the minus 2. A lost answer at the commit
  // is "unknown" although the store has carried it out, which is why the loop expects `AFTER` for
  // that outcome.
  const between = Array.from({ length: requestCount - 2 }, () => repeatable);
  const atCommit = fault.kind === "dropAfter" ? "unknown" : "old";
  expect(outcomes).toEqual(["old", ...between, atCommit]);
});

test.each([
  [
    "whose edit another program has ended",
    () => {
      store.faultFor = ({ path: address }) => {
        if (!address.includes(":commit")) return undefined;
        // The commit isn't carried out, but the edit has ended all the same. Seen from the upload,
        // that looks just like a commit that went through, so it can't call this a failure.
        store.openEditElsewhere(APP);
        return { kind: "dropBefore" };
      };
    },
    BEFORE,
  ],
  [
    "whose edit can't be asked for",
    () => {
      const deletion = { method: "DELETE", path: /edits.\d+$/ };
      store.failNext({ kind: "dropAfter" }, { path: ":commit" });
      // The commit is carried out and its answer lost. With each deletion refused, the upload
      // can't learn whether the edit still exists.
      store.failNext({ kind: "status", status: 503 }, deletion, Infinity);
    },
    AFTER,
  ],
])("a commit without an answer %s is no success, nor a failure", async (_, prepare, expected) => {
  const log = vi.spyOn(console, "error").mockImplementation(() => {});
  prepare();
  // Were the upload to succeed, this would be a boolean and the match below would fail.
  const error = await upload().catch((reason: unknown) => reason as GooglePlayUploadError);
  expect(error).toMatchObject({
    summary: { text: expect.stringContaining("it is unknown whether Google Play accepted it") },
    context: { isOutcomeUnknown: true },
  });
  expect(held()).toEqual(expected);
  log.mockRestore();
});

/** Whether it sends the second English screenshot. */
const isSecond = ({ body, headers }: StoreRequest) =>
  body.length > 0 && String(headers["content-disposition"]).includes("1_en");

test("a language with a screenshot that arrived twice is sent again", async () => {
  let sent = 0;
  // Resolving `when` lets the held-back first upload take effect. That happens while the second
  // try is being sent, after the language was cleared, so English ends up with three screenshots
  // instead of two.
  let arrive = () => {};
  const when = new Promise<void>((resolve) => (arrive = resolve));
  store.faultFor = (request) => {
    if (!isSecond(request)) return undefined;
    sent += 1;
    if (sent === 1) return { kind: "dropAndAct", when };
    arrive();
    return undefined;
  };
  const steps: number[] = [];
  await upload({ onProgress: ({ completedSteps }) => steps.push(completedSteps) });
  // The broken one, the one of the retry, and the one sent after the count before the commit found
  // too many.
  expect(sent).toBe(3);
  expect(held()).toEqual(AFTER);
  expect(store.commits).toHaveLength(1);
  // German isn't sent again.
  expect(Math.min(...steps.slice(steps.indexOf(4)))).toBe(2);
});

test("a full language is sent again when one that arrived late took the last one's place", async () => {
  const templateCount = 8;
  let arrive = () => {};
  const when = new Promise<void>((resolve) => (arrive = resolve));
  let sent = 0;
  store.faultFor = (request) => {
    if (!isSecond(request)) return undefined;
    sent += 1;
    if (sent === 1) return { kind: "dropAndAct", when };
    arrive();
    return undefined;
  };
  // Takes just the templates of the new row, because the target finds its row by the id.
  const rows = [{ ...row, templates: makeRow({ templateCount }).templates }];
  await upload({ rows, targets: [{ ...target, templateCount }] });
  // The late arrival fills one of the eight places, so the eighth upload is refused. A 403
  // normally ends the upload; here the store already holds 8 and number 8 was being sent, which
  // marks the language as crowded and has it sent again.
  expect(store.journal.filter(({ status }) => status === 403)).toHaveLength(1);
  const names = (code: string) => Array.from({ length: 8 }, (_, index) => `${index}_${code}.png`);
  expect(held()).toEqual([names("en"), names("de")]);
  expect(store.commits).toHaveLength(1);
});

test("nothing is committed where the store has lost a screenshot", async () => {
  // The store's answer looks like success while nothing is kept. English then holds 1 of 2, which
  // the count before the commit finds; a count of 0 would be told as a missing store listing
  // instead.
  store.faultFor = (request) =>
    isSecond(request) ? { kind: "status", status: 200, body: {} } : undefined;
  await expect(upload()).rejects.toThrow(
    "The screenshots for Hero · English · Phone didn't arrive on Google Play as they were sent: 1 instead of 2.",
  );
  expect(held()).toEqual(BEFORE);
  expect(store.openEdits).toBe(0);
});

test("a cancel at any step leaves the listing as it was", async () => {
  // Counts the reports of a full run, so that the loop can cancel at each one but the last.
  let reportCount = 0;
  await upload({ onProgress: () => (reportCount += 1) });
  // With the last one it is done.
  for (let cancelled = 0; cancelled < reportCount - 1; cancelled += 1) {
    startOver();
    const controller = new AbortController();
    let reports = 0;
    const run = upload({
      signal: controller.signal,
      onProgress: () => {
        if (reports++ === cancelled) controller.abort();
      },
    });
    await expect(run).rejects.toMatchObject({
      message:
        cancelled === 0 ? "Upload cancelled." : "Upload cancelled. The draft edit was discarded.",
      uploadFailure: { kind: "cancelled" },
    });
    expect(held()).toEqual(BEFORE);
    // Polled, because the edit need not be gone at the moment the run rejects.
    await expect.poll(() => store.openEdits).toBe(0);
  }
});

test("a cancel doesn't wait for a silent store, and says only what it knows", async () => {
  const log = vi.spyOn(console, "error").mockImplementation(() => {});
  const controller = new AbortController();
  store.faultFor = ({ path: address }) =>
    /edits./.test(address) && !address.endsWith("/listings") ? { kind: "silence" } : undefined;
  const run = upload({
    signal: controller.signal,
    onProgress: ({ currentLabel }) => {
      if (Wording.english(currentLabel).startsWith("Clearing")) controller.abort();
    },
  });
  // The pattern ends after the first sentence on purpose: the deletion of the edit got no answer,
  // so the message must not say that the draft was discarded.
  await expect(run).rejects.toThrow(/^Upload cancelled\.$/);
  log.mockRestore();
});

test("languages without a store listing are told before anything is drawn", async () => {
  // Adds the app anew with English alone, which leaves German without a listing.
  store.addApp(APP, ["en-US"]);
  const draw = vi.fn(render);
  await expect(upload({ render: draw })).rejects.toMatchObject({
    summary: wording("This app has no store listing on Google Play in %@.", { items: ["German"] }),
    message: expect.stringContaining("Add the language to the listing in the Play Console"),
  });
  expect(draw).not.toHaveBeenCalled();
  expect(store.openEdits).toBe(0);
});

test("nothing is committed where the store has kept no picture of a language", async () => {
  store.addApp(APP, ["en-US"]);
  const unlistedLanguages = async () => ({ ok: true, value: [] }) as const;
  // The first check is made to find nothing, so the German pictures are sent and the count of 0
  // before the commit has to catch it. The other calls of `host` are kept.
  vi.stubGlobal("host", { ...host, googlePlay: { ...host.googlePlay, unlistedLanguages } });
  await expect(upload()).rejects.toThrow("has no store listing on Google Play in German");
  expect(store.commits).toEqual([]);
});

test.each([
  ["always", false, 'then enable "Send changes to review" here'],
  ["never", true, 'turn off "Send changes to review" here'],
] as const)(
  "an app whose changes go to review %s, uploaded with the switch %s, gets the advice to turn it",
  async (sendsToReview, sendForReview, advice) => {
    store.sendsToReview = sendsToReview;
    await expect(upload({ sendForReview })).rejects.toThrow(advice);
    expect(held()).toEqual(BEFORE);
    // Following the advice has to work: the same upload with the switch turned is accepted and
    // reports that setting.
    expect(await upload({ sendForReview: !sendForReview })).toBe(!sendForReview);
  },
);

test("a language is sent again from its first screenshot, with the same pictures", async () => {
  let refusals = 2;
  // The number goes down only for the second English screenshot, so its first two sendings lose
  // their answer and the third succeeds. The store keeps those two as well, but each new try
  // clears the language first.
  store.faultFor = (request) =>
    isSecond(request) && refusals-- > 0 ? { kind: "dropAfter" } : undefined;
  const draw = vi.fn(render);
  await upload({ render: draw });
  expect(held()).toEqual(AFTER);
  // 2 languages × 2 templates, although English was sent three times: a retry uses the pictures
  // already drawn.
  expect(draw).toHaveBeenCalledTimes(4);
  // The base delay for a language is 2000, and it doubles for the second wait.
  expect(pauses).toEqual([2000, 4000]);
});

test("the failure that ended the upload is told, not that of the cleaning up", async () => {
  const log = vi.spyOn(console, "error").mockImplementation(() => {});
  store.failNext({ kind: "status", status: 403 }, { path: "/upload/" });
  // Repeated nine times, so that further tries at discarding the edit fail as well.
  store.failNext({ kind: "status", status: 500 }, { method: "DELETE", path: /edits\/\d+$/ }, 9);
  await expect(upload()).rejects.toMatchObject({
    summary: wording("Google Play returned %lld while trying to upload screenshot %lld.", 403, 1),
  });
  expect(log).toHaveBeenCalledWith("The Play edit could not be discarded", expect.anything());
  log.mockRestore();
});

test.each([
  [{ targets: [] }, "No rows selected for upload."],
  [{ rows: [] }, "This plan no longer matches the project"],
])("without anything to upload, the store isn't asked", async (changes, message) => {
  await expect(upload(changes)).rejects.toThrow(message);
  expect(store.journal).toEqual([]);
});

test("a picture that can't be read ends the upload before its language is touched", async () => {
  const broken: GPRender = async (...screenshot) => ({
    ...(await render(...screenshot)),
    missing: screenshot[1].projectCode === "de" ? ["gone.png"] : [],
  });
  await expect(upload({ render: broken })).rejects.toThrow(
    "Could not read 1 image used by Hero in German.",
  );
  // English may already have been sent into the edit; since that is never committed, the listing
  // still shows the old screenshots in both languages.
  expect(store.requests.some((request) => request.includes("de-DE"))).toBe(false);
  expect(held()).toEqual(BEFORE);
});
