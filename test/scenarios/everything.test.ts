import { createHash } from "node:crypto";
import { readFile, writeFile } from "node:fs/promises";
import path from "node:path";
import type { Page } from "playwright";
import { beforeEach, expect, test } from "vitest";
import { type AppIds, AppStoreConnectStandIn } from "#test/stores/AppStoreConnectStandIn.ts";
import { GooglePlayStandIn } from "#test/stores/GooglePlayStandIn.ts";
import { untilTestEnds } from "#test/stores/untilTestEnds.ts";
import { temporaryFolder } from "#test/temporaryFolder.ts";
import * as appStoreWizard from "./appStoreWizard.ts";
import { isWine } from "../isWine.ts";
import { dropFile, writeCapture } from "./captures.ts";
import { differenceFromRow } from "./differenceFromRow.ts";
import * as googlePlayWizard from "./googlePlayWizard.ts";
import { reviewSync } from "./reviewSync.ts";
import type { RunningAgent } from "./connectAgent.ts";
import { startWithAgent } from "./startWithAgent.ts";

const { press } = appStoreWizard;
const PACKAGE = "com.example.trips";
/** The window draws smaller pictures, whose edges differ a little. Another headline makes 3. */
const SAME = 1.5;

/** The added ones; the headline is the user's at first, and then the agent's. */
const TRANSLATIONS = [
  { language: "German", code: "de", user: "In echt war\nes schöner.", agent: "Jetzt mit\nNebel." },
  { language: "French", code: "fr", user: "C’était\nplus beau.", agent: "Avec de\nla brume." },
  { language: "Italian", code: "it", user: "Dal vivo\nera meglio.", agent: "Ora con\nla nebbia." },
];

/** The listings of each language in the stores. */
const LISTINGS = [
  { language: "English", appStore: "en-US", googlePlay: "en-US" },
  { language: "German", appStore: "de-DE", googlePlay: "de-DE" },
  { language: "French", appStore: "fr-FR", googlePlay: "fr-FR" },
  { language: "Italian", appStore: "it", googlePlay: "it-IT" },
];
type Listing = (typeof LISTINGS)[number];

let appStore: AppStoreConnectStandIn;
let googlePlay: GooglePlayStandIn;
let app: AppIds;
let agent: RunningAgent;
let page: Page;

beforeEach(async () => {
  appStore = await untilTestEnds(AppStoreConnectStandIn.start());
  appStore.readsUntilDelivered = 0;
  const localizations = LISTINGS.map((listing) => listing.appStore);
  app = appStore.addApp("Trips", localizations);
  const parent = { type: "appStoreVersionLocalizations", id: app.localizations["en-US"]! };
  appStore.addScreenshotSet(parent, "APP_IPHONE_47", { "old.png": Buffer.from("old") });
  googlePlay = await untilTestEnds(GooglePlayStandIn.start());
  const languages = LISTINGS.map((listing) => listing.googlePlay);
  googlePlay.addApp(PACKAGE, languages);
  googlePlay.addImage(PACKAGE, "en-US", "phoneScreenshots", "old.png");
  agent = await startWithAgent({ appStoreConnect: appStore, googlePlay });
  ({ page } = agent.application);
});

test("what a new user designs and an agent changes is what both stores show", async ({ skip }) => {
  skip(isWine, "no file can be dropped");
  await createFromTemplate();
  await setCaptures();
  await addLanguages();
  await translateHeadline();
  await exportScreenshots();
  await uploadToAppStore();
  await uploadToGooglePlay();
  await expectStoresToShowTheWindow();

  await changeHeadlineAsAgent();
  await expect.poll(() => differenceFromWindow(LISTINGS.at(-1)!)).toBeGreaterThan(SAME);
  await syncAsAgent();
  await expectStoresToShowTheWindow();
});

/** Leaves the template's two screenshots with a phone, in a size that both stores take. */
async function createFromTemplate(): Promise<void> {
  await press(page, "New Project");
  await page.getByRole("textbox", { name: "Project name" }).fill("Trips");
  await press(page, "Golden Hour");
  await press(page, "Create from Template");
  for (const number of [5, 3, 2]) {
    const screenshot = page.getByRole("toolbar", { name: `Screenshot ${number}` });
    await screenshot.getByRole("button", { name: "Delete Screenshot" }).click();
    await page.getByRole("alertdialog").getByRole("button", { name: "Delete" }).click();
  }
  await page.locator("[data-row-id]").getByRole("heading").click();
  await page.getByRole("radio", { name: "Custom" }).first().click();
  for (const [side, length] of Object.entries({ Width: "750", Height: "1334" })) {
    await page.getByRole("textbox", { name: side }).fill(length);
    await page.keyboard.press("Enter");
  }
}

async function setCaptures(): Promise<void> {
  const file = await writeCapture(page, agent.application.userFolder);
  const screenshots = page.locator("[data-row-id] canvas");
  await dropFile(page, file, screenshots.nth(0));
  await dropFile(page, file, screenshots.nth(1));
  const capture = await readFile(file, "base64");
  // Without it the row is 70 away from its red; one phone makes that 58, and both 43.
  await expect.poll(() => differenceFromRow(page, [capture])).toBeLessThan(50);
}

async function addLanguages(): Promise<void> {
  await press(page, "Add Language…");
  await press(page, "Add Language");
  for (const { language } of TRANSLATIONS) {
    await page.getByRole("textbox", { name: "Search languages…" }).fill(language);
    await press(page, `Add ${language}`);
  }
  await page.keyboard.press("Escape");
  await press(page, "Done");
}

async function translateHeadline(): Promise<void> {
  await press(page, "Edit Translations");
  const [first] = TRANSLATIONS;
  await page
    .getByRole("button", { name: `${first!.language} text` })
    .first()
    .click();
  for (const { language, user } of TRANSLATIONS) {
    await page.getByRole("textbox", { name: `${language} text` }).fill(user);
    await page.keyboard.press("Tab");
  }
  await press(page, "Done");
}

async function exportScreenshots(): Promise<void> {
  const { userFolder } = agent.application;
  await writeFile(path.join(userFolder, "export-folder.txt"), await temporaryFolder());
  await press(page, "Export…");
  await page.getByRole("status").getByText("8 screenshots exported · ").waitFor();
}

async function uploadToAppStore(): Promise<void> {
  await appStoreWizard.openWizard(page);
  await appStoreWizard.continueToPlan(page);
  await appStoreWizard.upload(page);
  await page.getByRole("heading", { name: /^Screenshot/ }).waitFor();
  await page.keyboard.press("Escape");
}

async function uploadToGooglePlay(): Promise<void> {
  await googlePlayWizard.openWizard(page);
  await page.getByRole("textbox", { name: "Package name" }).fill(PACKAGE);
  await googlePlayWizard.continueToPlan(page);
  // A row of iPhones is left out unless the user wants it.
  await page.getByRole("checkbox", { name: "Upload 750×1334" }).click();
  await googlePlayWizard.upload(page);
  await page.getByRole("heading", { name: "Upload complete" }).waitFor();
  await page.keyboard.press("Escape");
}

interface Project {
  readonly id: string;
  readonly rows: readonly [
    { readonly id: string; readonly shapes: readonly { readonly id: string; type: string }[] },
  ];
}

async function openProject(): Promise<Project> {
  const { projects } = (await agent.call("list_projects")) as { projects: [{ id: string }] };
  return (await agent.call("get_project", { project_id: projects[0].id })) as Project;
}

async function changeHeadlineAsAgent(): Promise<void> {
  const { id: project_id, rows } = await openProject();
  const shape_id = rows[0].shapes.find(({ type }) => type === "text")!.id;
  const operations = [
    { tool: "update_shape", arguments: { shape_id, text: "Now with\nfog." } },
    ...TRANSLATIONS.map(({ code, agent: text }) => ({
      tool: "set_translation",
      arguments: { shape_id, locale_code: code, text },
    })),
  ];
  await agent.call("batch", { project_id, operations });
}

async function syncAsAgent(): Promise<void> {
  const { id: project_id, rows } = await openProject();
  const { apply } = await reviewSync(agent, project_id);
  const succeeded = { phase: "succeeded", did_mutate: true };
  const sync = { ...apply, project_id, mode: "sync" };
  expect(await agent.call("apply_app_store_screenshot_sync", sync)).toMatchObject(succeeded);
  const upload = { project_id, row_ids: [rows[0].id], confirm: true, mode: "sync" };
  expect(await agent.call("upload_play_screenshots", upload)).toMatchObject(succeeded);
}

const picturesOnGooglePlay = (language: string) =>
  googlePlay.images(PACKAGE, language, "phoneScreenshots").map(({ bytes }) => bytes);

/** How far Google Play's pictures are from the window, which shows the same language. */
function differenceFromWindow({ googlePlay: language }: Listing): Promise<number> {
  const pictures = picturesOnGooglePlay(language).map((bytes) => bytes.toString("base64"));
  return differenceFromRow(page, pictures);
}

async function expectStoresToShowTheWindow(): Promise<void> {
  // Each language has a headline of its own.
  const firsts = LISTINGS.map((listing) => String(picturesOnGooglePlay(listing.googlePlay)[0]));
  expect(new Set(firsts).size).toBe(LISTINGS.length);
  for (const listing of LISTINGS) {
    const pictures = picturesOnGooglePlay(listing.googlePlay);
    const md5 = pictures.map((bytes) => createHash("md5").update(bytes).digest("hex"));
    const sets = appStoreWizard.heldSets(appStore, app.localizations[listing.appStore]!);
    expect(sets).toMatchObject([["APP_IPHONE_47", md5.map((each) => ({ md5: each }))]]);
    await page.getByRole("button", { name: new RegExp(`, ${listing.language}$`) }).click();
    await expect.poll(() => differenceFromWindow(listing)).toBeLessThan(SAME);
  }
}
