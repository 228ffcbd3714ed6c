import { beforeEach, expect, test } from "vitest";
import type { Host } from "#shared/Host.ts";
import { type AppIds, AppStoreConnectStandIn } from "#test/stores/AppStoreConnectStandIn.ts";
import { GooglePlayStandIn } from "#test/stores/GooglePlayStandIn.ts";
import { untilTestEnds } from "#test/stores/untilTestEnds.ts";
import { continueToPlan, heldScreenshots, openWizard, press } from "./appStoreWizard.ts";
import { reviewSync } from "./reviewSync.ts";
import type { RunningAgent } from "./connectAgent.ts";
import { silentUntilClosed } from "./silentUntilClosed.ts";
import { startWithAgent } from "./startWithAgent.ts";

const PACKAGE = "com.example.trips";

/**
 * Exists in the application's page alone, so it can be used just inside functions given to
 * `page.evaluate`.
 */
declare const host: Host;

let appStore: AppStoreConnectStandIn;
let googlePlay: GooglePlayStandIn;
let app: AppIds;
let agent: RunningAgent;
/** The open project "Trips". */
let project: { readonly id: string; readonly rows: readonly Row[] };

interface Row {
  readonly id: string;
  readonly templates: readonly { readonly id: string }[];
}

beforeEach(async () => {
  appStore = await untilTestEnds(AppStoreConnectStandIn.start());
  appStore.readsUntilDelivered = 0;
  app = appStore.addApp("Trips");
  googlePlay = await untilTestEnds(GooglePlayStandIn.start());
  googlePlay.addApp(PACKAGE);
  // Must outlive a cancelled upload, and give way to a successful one.
  googlePlay.addImage(PACKAGE, "en-US", "phoneScreenshots", "old.png");
  agent = await startWithAgent({ appStoreConnect: appStore, googlePlay });
  project = (await agent.call("create_project", {
    name: "Trips",
    rows: [{ size: "1290x2796", label: "Phones" }],
  })) as typeof project;
  // With this link, later calls can leave out the app and the package: the upload to Google Play
  // names neither, and still reports `PACKAGE`.
  const link = { project_id: project.id, app_id: app.appId, play_package_name: PACKAGE };
  await agent.call("link_project_stores", link);
});

interface Job {
  readonly job_id: string;
  readonly phase: string;
  readonly did_mutate: boolean;
  readonly completed: number;
  readonly result?: Readonly<Record<string, unknown>>;
}

/**
 * The arguments come after the open project's id, so a caller can name another project, as the
 * demo test does. A refused call is answered with a text in place of a job, in spite of the cast.
 */
const run = async (tool: string, args: Readonly<Record<string, unknown>> = {}): Promise<Job> =>
  (await agent.call(tool, { project_id: project.id, ...args })) as Job;

/**
 * Asks anew at each call, so that it can be polled while a job goes on.
 */
async function status({ job_id }: Job): Promise<Job> {
  return (await agent.call("get_sync_job_status", { job_id })) as Job;
}

const reviewed = () => reviewSync(agent, project.id);

const columns = () => project.rows[0]!.templates;
/**
 * One operation for `batch`, on the first row. Its `arguments` also serve alone for a direct call;
 * there the tool's name is left empty, and just the row's id counts.
 */
const edit = (tool: string, args: Readonly<Record<string, unknown>>) => ({
  tool,
  arguments: { row_id: project.rows[0]!.id, ...args },
});

/** Gives each screenshot a colour of its own. */
async function colourColumns(): Promise<void> {
  // Pairs colours with columns by index, so the row needs three columns at least. With a colour
  // each, a moved screenshot can be told from a new one.
  const operations = ["#FF0000", "#00FF00", "#0000FF"].map((background_color, index) =>
    edit("update_template", { template_id: columns()[index]!.id, background_color }),
  );
  await agent.call("batch", { project_id: project.id, operations });
}

const english = () => app.localizations["en-US"]!;
/**
 * The file names in the set, in the store's order; empty as long as there is no such set.
 */
const held = () => heldScreenshots(appStore, english())["APP_IPHONE_67"] ?? [];
function addOldScreenshot(): void {
  // Goes into the same set that `held` reads, so that a sync has something to replace.
  const parent = { type: "appStoreVersionLocalizations", id: english() };
  appStore.addScreenshotSet(parent, "APP_IPHONE_67", { "old.png": Buffer.from("old") });
}
/**
 * Whatever isn't a GET counts as a change. An empty list proves something only if the journal was
 * emptied before the step.
 */
const writes = () => appStore.journal.filter(({ method }) => method !== "GET");

/** A window that is to close asks first while the store is being changed. */
async function refuseToClose(work: string): Promise<void> {
  // Closing this way doesn't wait for the page to go, so the question can still be answered. It
  // bears the name of the running work; with no work running, the wait for it would time out.
  const { page, closeWindow } = agent.application;
  await closeWindow();
  const question = page.getByRole("alertdialog", { name: work });
  await question.getByRole("button", { name: "Cancel" }).click();
  await question.waitFor({ state: "detached" });
}

test("an agent previews what a sync would change, and applies that once", async () => {
  await colourColumns();
  const first = await reviewed();
  // The store starts without screenshots, so all three columns are new.
  expect(first.preview.sets).toMatchObject([{ status: "changed", new: 3, removed: 0 }]);
  expect(await run("apply_app_store_screenshot_sync", first.apply)).toMatchObject({
    phase: "succeeded",
    did_mutate: true,
  });
  expect(held()).toHaveLength(3);

  // The ids from the project's creation still hold; the names are the colours given above, in the
  // columns' order.
  const [red, green, blue] = columns().map(({ id }) => ({ template_id: id }));
  const operations = [
    edit("move_template", { ...blue, to_index: 0 }),
    edit("remove_template", { ...green }),
    edit("update_template", { ...red, background_color: "#FFFF00" }),
  ];
  await agent.call("batch", { project_id: project.id, operations });
  const { preview, apply } = await reviewed();
  // The store holds red, green, blue, and the row now shows blue, yellow. Blue is kept but changes
  // its place (moved 1), yellow has to be uploaded (new 1), and the old red and green go (removed
  // 2).
  expect(preview.sets).toMatchObject([{ status: "changed", moved: 1, new: 1, removed: 2 }]);

  appStore.journal.length = 0;
  // Without the confirmation the tool answers with a text and writes nothing. The plan isn't used
  // up by this: the same arguments succeed next.
  const unconfirmed = { ...apply, confirm: false };
  expect(await run("apply_app_store_screenshot_sync", unconfirmed)).toBe(
    "Error: Invalid argument 'confirm': must be true",
  );
  expect(writes()).toEqual([]);
  expect(await run("apply_app_store_screenshot_sync", apply)).toMatchObject({
    phase: "succeeded",
    did_mutate: true,
    result: { sets: [{ state: "succeeded", uploaded: 1, removed: 2, preserved: 1 }] },
  });
  expect(held()).toHaveLength(2);

  // Applying a plan a second time counts as a success that changes nothing, so an agent that
  // repeats its call causes no second upload.
  appStore.journal.length = 0;
  expect(await run("apply_app_store_screenshot_sync", apply)).toMatchObject({
    phase: "succeeded",
    did_mutate: false,
    result: { already_applied: 1, sets: [{ state: "already_applied" }] },
  });
  expect(writes()).toEqual([]);
  expect((await reviewed()).preview.sets).toMatchObject([{ status: "unchanged", unchanged: 2 }]);
});

test("a sync cancelled in the middle tells what it has sent", async () => {
  await colourColumns();
  const { apply } = await reviewed();
  let answer = () => {};
  const until = new Promise<void>((resolve) => (answer = resolve));
  // Once the store holds more than one screenshot, a PATCH to one gets no reply until `answer` is
  // called. That holds the job in the middle for as long as the test needs.
  appStore.faultFor = ({ method, path }) =>
    method === "PATCH" && path.startsWith("/v1/appScreenshots") && held().length > 1
      ? { kind: "silence", until }
      : undefined;
  // With `async` the tool answers at once with a queued job; without it, the answer comes when the
  // job is over.
  const job = await run("apply_app_store_screenshot_sync", { ...apply, mode: "async" });
  expect(job).toMatchObject({ phase: "queued", completed: 0 });
  await expect.poll(() => held().length).toBe(2);
  await refuseToClose("Sync App Store Screenshots");
  await agent.call("cancel_sync_job", { job_id: job.job_id });
  // Only after the cancel, as the job could otherwise go on to its end first.
  answer();
  await expect
    .poll(() => status(job))
    .toMatchObject({
      phase: "cancelled",
      did_mutate: true,
      sets: [{ state: "failed" }],
      result: {
        succeeded: false,
        sets: [{ state: "failed", error: expect.stringContaining("were not reverted") }],
      },
    });
  // Counted once the job is over, when the number no longer changes. The exact number isn't fixed,
  // but job, store and a new review must agree on it: with 2 sent, the job tells of 2 uploaded,
  // and the review finds 2 unchanged and 1 new.
  const sent = held().length;
  expect(sent).toBeLessThan(3);
  expect(await status(job)).toMatchObject({ result: { sets: [{ uploaded: sent }] } });
  expect((await reviewed()).preview.sets).toMatchObject([{ unchanged: sent, new: 3 - sent }]);
});

test("what the store refuses from an agent costs no old screenshot", async () => {
  addOldScreenshot();
  const { apply } = await reviewed();
  appStore.readsUntilDelivered = 2;
  // Set after the review, so that the trouble comes while the plan is being applied.
  appStore.problemOf = () => ({ code: "IMAGE_CORRUPT", description: "It can't be read." });
  expect(await run("apply_app_store_screenshot_sync", apply)).toMatchObject({
    phase: "failed",
    result: { sets: [{ state: "failed", uploaded: 0, removed: 0 }] },
  });
  // The old screenshot is there alone: it wasn't removed ahead of the new ones' success, and no
  // refused one stays beside it.
  expect(held()).toEqual(["old.png"]);
});

test("an agent and the wizard don't undo each other's work", async () => {
  const { page } = agent.application;
  addOldScreenshot();
  const { apply } = await reviewed();
  await openWizard(page);
  await continueToPlan(page);
  await press(page, "Review Changes");
  // Now both the agent and the wizard have a plan made from the same state of the store. Whichever
  // applies first makes the other's out of date.
  await page.getByText(/^1 of 1 changed/).waitFor();

  expect(await run("apply_app_store_screenshot_sync", apply)).toMatchObject({ phase: "succeeded" });
  const applied = held();
  appStore.journal.length = 0;
  await press(page, "Sync Selected Sets");
  await press(page, "Apply Selected Changes");
  await page
    .getByText(/changed after review/)
    .first()
    .waitFor();
  // The wizard has noticed the change before its first write, so the agent's screenshots stay as
  // they are.
  expect(writes()).toEqual([]);
  expect(held()).toEqual(applied);
});

test("the question before an upload counts what an agent has changed under it", async () => {
  const { page } = agent.application;
  addOldScreenshot();
  await openWizard(page);
  await continueToPlan(page);
  await press(page, "Upload");
  const question = page.getByRole("alertdialog");
  await question.getByText("3 screenshots across 1 set, 1 locale, and 1 version.").waitFor();
  // `arguments` can't be the name of a variable in a module, hence the other name. The question
  // stays open meanwhile, and its count must go from 3 to 2 by itself.
  const { tool, arguments: column } = edit("remove_template", { template_id: columns()[0]!.id });
  await agent.call(tool, { project_id: project.id, ...column });
  await question.getByText("2 screenshots across 1 set, 1 locale, and 1 version.").waitFor();
});

test("an agent replaces the screenshots on Google Play, or leaves all as it was", async () => {
  const images = () =>
    googlePlay.images(PACKAGE, "en-US", "phoneScreenshots").map(({ fileName }) => fileName);
  const chosen = { row_ids: [project.rows[0]!.id] };
  await agent.call("update_row", { ...edit("", {}).arguments, width: 1080, height: 1920 });
  // Holds for each upload until `recover` below, so the job stays in its uploading phase while the
  // window is asked to close and the job is cancelled.
  googlePlay.failNext(silentUntilClosed(agent.application.page), { path: "/upload/" }, Infinity);
  const started = { ...chosen, confirm: true, mode: "async" };
  const job = await run("upload_play_screenshots", started);
  await expect.poll(() => status(job)).toMatchObject({ phase: "uploading" });
  await refuseToClose("Upload to Google Play");
  await agent.call("cancel_sync_job", { job_id: job.job_id });
  await expect
    .poll(() => status(job))
    .toMatchObject({
      phase: "cancelled",
      did_mutate: false,
    });
  expect(images()).toEqual(["old.png"]);
  // Google Play collects changes in an edit, which shows nothing until it is committed. It is
  // polled, as the edit may be given up a little after the job reports its end.
  await expect.poll(() => googlePlay.openEdits).toBe(0);

  googlePlay.recover();
  expect(await run("upload_play_screenshots", { ...chosen, confirm: true })).toMatchObject({
    phase: "succeeded",
    did_mutate: true,
    result: { package_name: PACKAGE, screenshots: 3, sent_for_review: false },
  });
  // Three and not four: the old image was replaced, not added to.
  expect(images()).toHaveLength(3);
});

test("header and search pictures go up once, and not at all in the demo", async () => {
  const rows = [{ size: "5244x2950", template_count: 1 }];
  const {
    id,
    rows: [row],
  } = (await agent.call("create_project", { name: "Art", rows })) as typeof project;
  // This project isn't the linked one, so both it and the app are named here; its id overrides the
  // one that `run` puts first.
  const args = { project_id: id, app_id: app.appId, confirm: true };
  const upload = () => run("upload_app_store_creative_assets", args);
  const placed = () => appStore.resources.ofType("appAssetLibraryPlacements").length;
  // The single column fills two placements. The second upload finds both unchanged, and so changes
  // nothing.
  expect(await upload()).toMatchObject({
    phase: "succeeded",
    did_mutate: true,
    result: { placements: 2, unchanged: 0, targets: [{ locales: ["en-US"] }] },
  });
  expect(placed()).toBe(2);
  expect(await upload()).toMatchObject({ did_mutate: false, result: { unchanged: 2 } });

  await agent.application.page.evaluate(async () => {
    await host.appStoreConnect.setDemoMode(true);
    await host.googlePlay.setDemoMode(true);
  });
  appStore.journal.length = 0;
  googlePlay.journal.length = 0;
  const { apps } = (await agent.call("list_app_store_apps")) as { apps: { id: string }[] };
  const demo = await run("upload_app_store_creative_assets", { ...args, app_id: apps[0]!.id });
  expect(demo).toMatchObject({ phase: "succeeded", did_mutate: false });
  const chosen = { project_id: id, row_ids: [row!.id], confirm: true };
  expect(await run("upload_play_screenshots", chosen)).toMatchObject({
    phase: "succeeded",
    did_mutate: false,
    result: { package_name: "com.example.demo" },
  });
  expect([...appStore.requests, ...googlePlay.requests]).toEqual([]);
});

test("a plan holds when its project is closed, and no longer when that is edited", async () => {
  await colourColumns();
  // Two plans from the same state: one is applied after the project is closed, the other after it
  // is edited.
  const [first, second] = [await reviewed(), await reviewed()];
  await agent.call("create_project", { name: "Other", rows: [{ size: "1290x2796" }] });
  expect(await run("apply_app_store_screenshot_sync", first.apply)).toMatchObject({
    phase: "succeeded",
  });
  // The other project is the open one now, so this one has to be named. A new label changes no
  // picture, yet it is enough to end the plan. The first plan has changed the store as well, hence
  // the check that the error speaks of the project.
  await agent.call("update_row", { ...edit("", {}).arguments, project_id: project.id, label: "B" });
  appStore.journal.length = 0;
  expect(await run("apply_app_store_screenshot_sync", second.apply)).toMatchObject({
    phase: "failed",
    error: expect.stringMatching(/project changed/i),
  });
  expect(writes()).toEqual([]);
});
