import type { Page } from "playwright";
import { beforeEach, expect, onTestFinished, test } from "vitest";
import { DocumentEncoder } from "#domain/document/DocumentEncoder.ts";
import { makeDocument, makeLocaleState, makeRow } from "#test/documents.ts";
import { GooglePlayStandIn } from "#test/stores/GooglePlayStandIn.ts";
import { untilTestEnds } from "#test/stores/untilTestEnds.ts";
import { temporaryFolder } from "#test/temporaryFolder.ts";
import { closeAnyway } from "./closeAnyway.ts";
import { continueToPlan, openWizard, upload } from "./googlePlayWizard.ts";
import { silentUntilClosed } from "./silentUntilClosed.ts";
import { type RunningApplication, startApplication } from "./startApplication.ts";
import { tabTo } from "./tabTo.ts";

const APP = "com.example.trips";
const NEW = ["01_Android Phone_en.png", "02_Android Phone_en.png", "03_Android Phone_en.png"];

const sixLanguages = DocumentEncoder.projectJson(
  makeDocument(
    [makeRow({ label: "Phone", templateWidth: 1080, templateHeight: 1920 })],
    makeLocaleState(["en", "de", "fr", "it", "ja", "ko"]),
  ),
);

let store: GooglePlayStandIn;
let userFolder: string;

beforeEach(async () => {
  userFolder = await temporaryFolder();
  store = await untilTestEnds(GooglePlayStandIn.start());
  store.addApp(APP);
  store.addImage(APP, "en-US", "phoneScreenshots", "old.png");
});

async function start(): Promise<RunningApplication> {
  const application = await startApplication({ userFolder, stores: { googlePlay: store } });
  onTestFinished(() => application.dispose());
  return application;
}

async function createProject(page: Page): Promise<void> {
  await page.getByRole("button", { name: "New Project" }).first().click();
  await page.getByRole("textbox", { name: "Project name" }).fill("Trips");
  await page.getByRole("button", { name: /^Blank/ }).click();
  await page.getByRole("button", { name: /^Create/ }).click();
}

const held = () => store.images(APP, "en-US", "phoneScreenshots").map(({ fileName }) => fileName);

test("the keyboard alone replaces the listing's screenshots", async () => {
  const { page } = await start();
  const { keyboard } = page;
  await createProject(page);
  await tabTo(page, "Export options", "Shift+Tab");
  await keyboard.press("Enter");
  await page.locator("[role=menu]:focus-within").waitFor();
  await keyboard.type("upl");
  await keyboard.press("Enter");
  await page.getByRole("textbox", { name: "Package name" }).and(page.locator(":focus")).waitFor();
  await keyboard.type(APP);
  await keyboard.press("Enter");
  await page.getByText("1 on Google Play").first().waitFor();
  await tabTo(page, "Upload", "Shift+Tab");
  await keyboard.press("Enter");
  const cancel = page.getByRole("alertdialog").getByRole("button", { name: "Cancel" });
  await cancel.and(page.locator(":focus")).waitFor();
  await keyboard.press("Tab");
  await keyboard.press("Enter");
  await page.getByRole("progressbar", { name: "Upload progress" }).waitFor();
  await keyboard.press("Escape");
  await page.getByRole("heading", { name: "Upload complete" }).waitFor();
  expect(held()).toEqual(NEW);
  expect(store.commits).toEqual([{ packageName: APP, sentForReview: false }]);
  await keyboard.press("Escape");
  await page.getByRole("dialog").waitFor({ state: "detached" });
});

test("after a failure the wizard tells it and the upload can be repeated", async () => {
  const { page } = await start();
  await createProject(page);
  await openWizard(page);
  await page.getByRole("textbox", { name: "Package name" }).fill(APP);
  await continueToPlan(page);
  store.failNext({ kind: "dropBefore" }, { path: ":commit" });
  await upload(page);
  const alert = page.getByRole("alert");
  await alert.getByText("The connection failed while trying to commit the Play Console").waitFor();
  await alert.getByRole("button", { name: "Details" }).click();
  await page.getByText("Nothing was published").waitFor();
  await page.getByRole("button", { name: "Close" }).click();
  await page.getByText("1 on Google Play").first().waitFor();
  expect(held()).toEqual(["old.png"]);

  await upload(page);
  await page.getByRole("heading", { name: "Upload complete" }).waitFor();
  expect(held()).toEqual(NEW);
});

test("of six languages, those without a store listing are told in the plan and left out", async () => {
  store.addApp(APP, ["en-US", "de-DE"]);
  const first = await start();
  await first.page.evaluate(async (json) => await host.createProject("Six", json), sixLanguages);
  await first.dispose();
  const { page } = await start();
  await page.getByRole("button", { name: "Six" }).first().click();
  await openWizard(page);
  await page.getByRole("textbox", { name: "Package name" }).fill(APP);
  await page.getByRole("button", { name: "Next" }).click();
  const checks = page.getByRole("region", { name: "Preflight" });
  await checks
    .getByText("This app has no store listing on Google Play in fr, it, ja, and ko.")
    .waitFor();
  expect(await page.getByRole("button", { name: "Upload", exact: true }).isDisabled()).toBe(true);
  expect(await page.getByText("No store listing", { exact: true }).count()).toBe(4);
  await checks.getByRole("button", { name: "Fix" }).click();
  await upload(page);
  await page.getByText("6 screenshots across 2 languages").waitFor();
  expect(store.images(APP, "de-DE", "phoneScreenshots")).toHaveLength(3);
});

test("an upload that begins at once waits for the checks before it", async () => {
  const { page } = await start();
  await createProject(page);
  await openWizard(page);
  await page.getByRole("textbox", { name: "Package name" }).fill(APP);
  // The check's own edit opens at once, that of the counts behind the upload's.
  const opening = { method: "POST", path: /edits$/ };
  store.failNext({ kind: "delay", ms: 0 }, opening);
  store.failNext({ kind: "delay", ms: 1000 }, opening);
  store.failNext({ kind: "delay", ms: 1000 }, { path: "/upload/" }, Infinity);
  await page.getByRole("button", { name: "Next" }).click();
  await upload(page);
  await page.getByRole("heading", { name: "Upload complete" }).waitFor();
  expect(held()).toEqual(NEW);
});

test("a cancel is shown at once and doesn't wait for a silent store", async () => {
  const { page } = await start();
  await createProject(page);
  await openWizard(page);
  await page.getByRole("textbox", { name: "Package name" }).fill(APP);
  await continueToPlan(page);
  const silence = silentUntilClosed(page);
  store.failNext(silence, { path: "/upload/" }, Infinity);
  store.failNext(silence, { method: "DELETE", path: /edits.\d+$/ }, Infinity);
  await upload(page);
  await page.getByText(/^Uploading Android Phone/).waitFor();
  await page.getByRole("button", { name: "Cancel Upload" }).click();
  await page.getByRole("button", { name: "Cancelling…" }).waitFor();
  await page.getByRole("alert").getByText("Upload cancelled.", { exact: true }).waitFor();
  expect(held()).toEqual(["old.png"]);

  store.recover();
  await upload(page);
  await page.getByRole("heading", { name: "Upload complete" }).waitFor();
  expect(held()).toEqual(NEW);
});

test("a window closed during an upload leaves the listing whole, and the next start completes it", async () => {
  const first = await start();
  await createProject(first.page);
  await openWizard(first.page);
  await first.page.getByRole("textbox", { name: "Package name" }).fill(APP);
  await continueToPlan(first.page);
  const silence = silentUntilClosed(first.page);
  store.failNext(silence, { path: "/upload/" }, Infinity);
  await upload(first.page);
  await first.page.getByText(/^Uploading Android Phone/).waitFor();
  await closeAnyway(first);
  expect(held()).toEqual(["old.png"]);

  store.recover();
  const { page } = await start();
  await page.getByRole("button", { name: "Trips" }).first().click();
  await openWizard(page);
  await page.getByRole("textbox", { name: "Package name" }).waitFor();
  await continueToPlan(page);
  await upload(page);
  await page.getByRole("heading", { name: "Upload complete" }).waitFor();
  expect(held()).toEqual(NEW);
});
