/*
 * Plays a user who sends a project's screenshots and texts to App Store Connect through the
 * application's wizard, with a local store server in place of the real one. Each test gets a new
 * user folder and a store whose app already has one old phone picture. The application starts on
 * both, so a second start in the same test finds the first one's project and whatever its upload
 * left behind. Failures are set on the store just before the step they should hit and last until
 * it recovers. Tests then compare the file names that the store holds with those a new project
 * makes.
 */
import type { Page } from "playwright";
import { beforeEach, expect, onTestFinished, test } from "vitest";
import { type AppIds, AppStoreConnectStandIn } from "#test/stores/AppStoreConnectStandIn.ts";
import { untilTestEnds } from "#test/stores/untilTestEnds.ts";
import { temporaryFolder } from "#test/temporaryFolder.ts";
import { continueToPlan, heldScreenshots, openWizard, press, upload } from "./appStoreWizard.ts";
import { closeAnyway } from "./closeAnyway.ts";
import { silentUntilClosed } from "./silentUntilClosed.ts";
import { type RunningApplication, startApplication } from "./startApplication.ts";
import { tabTo } from "./tabTo.ts";

/** What a new project's rows make, by the store's display types. */
const NEW = {
  APP_IPHONE_61: ["01_iPhone 17_en.png", "02_iPhone 17_en.png", "03_iPhone 17_en.png"],
  APP_IPAD_PRO_3GEN_129: [
    "01_iPad Pro 13_en.png",
    "02_iPad Pro 13_en.png",
    "03_iPad Pro 13_en.png",
  ],
};

/**
 * Set anew before each test; the helpers below read them when called, so they work only inside a
 * test.
 */
let store: AppStoreConnectStandIn;
let app: AppIds;
let userFolder: string;

beforeEach(async () => {
  userFolder = await temporaryFolder();
  store = await untilTestEnds(AppStoreConnectStandIn.start());
  store.readsUntilDelivered = 0;
  app = store.addApp("Trips");
  store.addSoldVersion(app.appId);
  const parent = { type: "appStoreVersionLocalizations", id: app.localizations["en-US"]! };
  // The picture is three bytes of text, enough to be counted and replaced. Its name isn't among
  // the new ones, so a comparison with them also shows that it is gone.
  store.addScreenshotSet(parent, "APP_IPHONE_61", { "old.png": Buffer.from("old") });
});

/**
 * Can be called more than once in a test: each application gets the same folder and store, and is
 * disposed of at the end even if the test fails.
 */
async function start(): Promise<RunningApplication> {
  const application = await startApplication({ userFolder, stores: { appStoreConnect: store } });
  onTestFinished(() => application.dispose());
  return application;
}

async function createProject(page: Page): Promise<void> {
  await page.getByRole("button", { name: "New Project" }).first().click();
  await page.getByRole("textbox", { name: "Project name" }).fill("Trips");
  await page.getByRole("button", { name: /^Blank/ }).click();
  await page.getByRole("button", { name: /^Create/ }).click();
}

/** The width in a PNG's header; the old pictures here are shorter than that. */
const widthOf = (picture: Buffer) => (picture.length > 24 ? picture.readUInt32BE(16) : 0);

/**
 * Gives the file names by display type, in the order in which the store holds them, so a
 * comparison also notices duplicates and a wrong order.
 */
const held = (localizationId: string) => heldScreenshots(store, localizationId);

test("the keyboard alone reviews and replaces a version's screenshots", async () => {
  const { page } = await start();
  const { keyboard } = page;
  await createProject(page);
  await tabTo(page, "Export options", "Shift+Tab");
  await keyboard.press("Enter");
  // Keys go to whatever has the focus, so the letter must wait until the menu has taken it.
  await page.locator("[role=menu]:focus-within").waitFor();
  // Typing a letter moves to the menu's entry that begins with it, and Enter then opens the
  // wizard.
  await keyboard.type("s");
  await keyboard.press("Enter");
  await page.getByText("com.example.trips").waitFor();
  await tabTo(page, "Next");
  await keyboard.press("Enter");
  await page.getByRole("checkbox", { name: "iOS · Version 1.0" }).waitFor();
  // The button has the focus again.
  await keyboard.press("Enter");
  await page.getByRole("textbox", { name: "What's New" }).waitFor();
  await tabTo(page, "What's New");
  await keyboard.type("Faster.");
  await tabTo(page, "Save & Continue");
  await keyboard.press("Enter");
  await page.getByText("1 on App Store").waitFor();
  await tabTo(page, "Review Changes", "Shift+Tab");
  await keyboard.press("Enter");
  // Two sets, one for the phone and one for the tablet: the phone's replaces the old picture, the
  // tablet's is new to the store.
  await page.getByText("2 of 2 changed sets included").waitFor();
  await tabTo(page, "Sync Selected Sets", "Shift+Tab");
  await keyboard.press("Enter");
  const cancel = page.getByRole("alertdialog").getByRole("button", { name: "Cancel" });
  // The question must open with the focus on Cancel, so that one Enter too many doesn't start the
  // upload. Tab then moves on to the button that confirms.
  await cancel.and(page.locator(":focus")).waitFor();
  await keyboard.press("Tab");
  await keyboard.press("Enter");
  await page.getByRole("progressbar", { name: "Upload progress" }).waitFor();
  // Escape during the upload must not end it: the heading of the result still comes. Only the next
  // Escape, after that, closes the dialog.
  await keyboard.press("Escape");
  await page.getByRole("heading", { name: /^Screenshot/ }).waitFor();
  await keyboard.press("Escape");
  await page.getByRole("dialog").waitFor({ state: "detached" });

  const english = app.localizations["en-US"]!;
  expect(held(english)).toEqual(NEW);
  const texts = store.resources.find("appStoreVersionLocalizations", english);
  expect(texts?.attributes["whatsNew"]).toBe("Faster.");
});

test("release notes and the key go only after a question, and a disabled Save says why", async () => {
  // A second app with two languages, since copying to all locales needs another one to copy to.
  store.addApp("Notes", ["en-US", "de-DE"]);
  const { page } = await start();
  await createProject(page);
  await openWizard(page);
  await page.getByRole("combobox", { name: "App", exact: true }).click();
  await page.getByRole("option", { name: "Notes" }).click();
  await press(page, "Next");
  await page.getByRole("checkbox", { name: "iOS · Version 1.0" }).waitFor();
  await press(page, "Next");
  const question = page.getByRole("alertdialog");
  const notes = page.getByRole("textbox", { name: "What's New" });
  await press(page, "de-DE");
  // 11 characters 400 times make 4400, more than the 4000 that App Store Connect takes for release
  // notes.
  await notes.fill("Schneller. ".repeat(400));
  await page.getByRole("button", { name: /^en-US/ }).click();
  // The message names the language at fault even while another one is open, so the user knows
  // where to look.
  await page.getByText("exceed App Store Connect's character limits: de-DE").waitFor();
  await notes.fill("Faster.");
  await press(page, "Copy to all locales");
  // The German notes aren't empty, so copying over them needs a consent. Once replaced by the
  // short text they are within the limit, and saving goes through.
  await question.getByText("will be replaced: de-DE").waitFor();
  await question.getByRole("button", { name: "Replace" }).click();
  await press(page, "Save & Continue");
  await page.getByText("Choose what to upload").waitFor();
  await press(page, "Cancel");

  await page.keyboard.press("Control+,");
  await press(page, "App Store Connect");
  await press(page, "Remove");
  // Cancelling keeps the key, so the settings still show it as imported.
  await question.getByRole("button", { name: "Cancel" }).click();
  await page.getByText("Imported", { exact: true }).waitFor();
});

test("after a failure the wizard says what stands, and a new upload leaves no duplicates", async () => {
  const { page } = await start();
  await createProject(page);
  await openWizard(page);
  await continueToPlan(page);
  // Only the PATCH that completes a screenshot fails. The POST before it succeeds, so the store is
  // left with screenshots that were begun and never finished, which the next upload has to deal
  // with.
  store.failNext({ kind: "dropBefore" }, { path: "/v1/appScreenshots", method: "PATCH" }, Infinity);
  await upload(page);
  const alert = page.getByRole("alert");
  await alert.getByRole("button", { name: "Save Upload Log…" }).waitFor();
  await page
    .getByText("Some changes reached App Store Connect. Refresh to compare the remaining changes.")
    .waitFor();

  store.recover();
  await press(page, "Refresh Changes");
  // The number is left open, as it depends on how far the first attempt came.
  await page.getByText(/ of \d changed sets included/).waitFor();
  await press(page, "Sync Selected Sets");
  await press(page, "Apply Selected Changes");
  await page.getByRole("heading", { name: /^Screenshot/ }).waitFor();
  // Exact equality means that neither the old picture nor anything from the failed attempt remains
  // beside the new ones.
  expect(held(app.localizations["en-US"]!)).toEqual(NEW);
});

/**
 * Ten is the most that App Store Connect takes in a set, so no new picture fits until an old one
 * goes.
 */
const PADS = Array.from({ length: 10 }, (_, index) => `${index}.png`);

// Each case gives the width above which pictures are refused, how many of those pass first, and
// what each set holds afterwards. 0 hits the phone's pictures, which come first, so the tablet's
// set stays whole. 1500 lets the phone's pass and hits the tablet's: the first refusal costs
// "0.png", which had made room. If one passes before the refusal, "0.png" and "1.png" are gone and
// one new picture stands after the remaining eight.
test.each([
  // One made room in the full set.
  ["the pictures of the first set", 0, 0, ["old.png"], PADS],
  ["the pictures of the last set", 1500, 0, NEW.APP_IPHONE_61, PADS.slice(1)],
  [
    "all but the first picture of the last set",
    1500,
    1,
    NEW.APP_IPHONE_61,
    [...PADS.slice(2), NEW.APP_IPAD_PRO_3GEN_129[0]],
  ],
])(
  "where the store refuses %s, the old ones stay",
  async (_, widest, taken, phoneLeft, padLeft) => {
    const parent = { type: "appStoreVersionLocalizations", id: app.localizations["en-US"]! };
    const old = PADS.map((name) => [name, Buffer.from(name)]);
    store.addScreenshotSet(parent, "APP_IPAD_PRO_3GEN_129", Object.fromEntries(old));
    store.readsUntilDelivered = 2;
    let seen = 0;
    // The counter goes up only for pictures that are wide enough, because the second condition
    // isn't evaluated for others. With one to be taken, the first gives 1 > 1 and passes, the
    // second 2 > 1 and is refused.
    store.problemOf = (picture) =>
      widthOf(picture) > widest && ++seen > taken
        ? { code: "IMAGE_CORRUPT", description: "It can't be read." }
        : undefined;
    const { page } = await start();
    await createProject(page);
    await openWizard(page);
    await continueToPlan(page);
    await upload(page);
    await page
      .getByRole("alert")
      .getByText(/rejected the screenshot: It can't be read/)
      .waitFor();
    const { APP_IPHONE_61: phone, APP_IPAD_PRO_3GEN_129: pad } = held(app.localizations["en-US"]!);
    expect(phone).toEqual(phoneLeft);
    expect(pad).toEqual(padLeft);
  },
);

test("a cancel is shown at once and doesn't wait for a silent store", async () => {
  const { page } = await start();
  await createProject(page);
  await openWizard(page);
  await continueToPlan(page);
  const silence = silentUntilClosed(page);
  // Two rules, as an upload both creates resources by POST and sends the files by PUT. Reading
  // isn't covered, so the wizard still gets its plan.
  store.failNext(silence, { method: "POST", path: "/v1/" }, Infinity);
  store.failNext(silence, { method: "PUT" }, Infinity);
  await upload(page);
  await page.getByText("Uploading screenshots…").waitFor();
  await page.getByText("iPhone 17 · en-US", { exact: true }).waitFor();
  await press(page, "Cancel");
  // The button must change although no request has been answered. The upload then has to stop
  // while the store is still silent.
  await page.getByRole("button", { name: "Cancelling…" }).waitFor();
  await page.getByRole("alert").getByText("Sync stopped.").waitFor();
  // Once the sync has stopped, the same button closes the wizard instead of stopping anything.
  await press(page, "Cancel");
  await page.getByRole("dialog").waitFor({ state: "detached" });
});

test("texts that aren't sent yet hold their project and the window", async () => {
  const { page, closeWindow, ended } = await start();
  const { keyboard } = page;
  await createProject(page);
  await page.getByRole("button", { name: "Export options" }).click();
  await page.getByRole("menuitem", { name: "Update App Store Metadata" }).click();
  await press(page, "Next");
  await page.getByRole("checkbox", { name: "iOS · Version 1.0" }).waitFor();
  await press(page, "Next");
  const text = page.getByRole("textbox", { name: "What's New" });
  // Typed but not saved: from here on, whatever would leave this project has to ask first.
  await text.fill("Faster.");

  await keyboard.press("Control+n");
  await page.getByRole("textbox", { name: "Project name" }).and(page.locator(":focus")).waitFor();
  await keyboard.press("Enter");
  const question = page.getByRole("alertdialog", { name: "Discard metadata edits?" });
  // A locator is looked up at each use, so this one also finds the button when closing the window
  // brings up the question again.
  const cancel = question.getByRole("button", { name: "Cancel" });
  await cancel.click();
  await question.waitFor({ state: "detached" });
  // Closes the dialog for the new project, which is still open after the question was cancelled.
  await keyboard.press("Escape");
  await closeWindow();
  await cancel.click();
  // Neither of the two cancelled attempts may cost the user his text.
  expect(await text.inputValue()).toBe("Faster.");

  await keyboard.press("Control+n");
  await page.getByRole("textbox", { name: "Project name" }).and(page.locator(":focus")).waitFor();
  await keyboard.press("Enter");
  await question.getByRole("button", { name: "Discard" }).click();
  await page.getByRole("heading", { name: "Project 2" }).waitFor();
  // With the edits discarded nothing holds the window any more, so it closes without a question
  // and the application ends with code 0.
  await closeWindow();
  expect(await ended).toBe(0);
});

test("a window closed during an upload leaves nothing twice after the next one", async () => {
  const first = await start();
  await createProject(first.page);
  await openWizard(first.page);
  await continueToPlan(first.page);
  const silence = silentUntilClosed(first.page);
  // Unlike a failure, silence keeps the upload running, so the window closes in the middle of it.
  store.failNext(silence, { path: "/v1/appScreenshots", method: "PATCH" }, Infinity);
  await upload(first.page);
  // Closing any earlier could leave nothing in the store, and then the next upload would have
  // nothing to duplicate.
  await expect.poll(() => store.requests).toContain("POST /v1/appScreenshots");
  await closeAnyway(first);

  store.recover();
  // The second application shares only the user folder and the store with the first, so it must
  // recognise the leftovers from what these hold.
  const { page } = await start();
  await page.getByRole("button", { name: "Trips" }).first().click();
  await openWizard(page);
  await press(page, "Next");
  await page.getByRole("checkbox", { name: "iOS · Version 1.0" }).waitFor();
  await press(page, "Next");
  await press(page, "Continue");
  await upload(page);
  await page.getByRole("heading", { name: /^Screenshot/ }).waitFor();
  expect(held(app.localizations["en-US"]!)).toEqual(NEW);
});

test("a custom product page and a new experiment get the screenshots", async () => {
  const { page } = await start();
  await createProject(page);
  await openWizard(page);
  const choose = async (destination: string) => {
    await page.getByRole("combobox", { name: "Destination" }).click();
    await page.getByRole("option", { name: destination }).click();
  };
  await choose("Custom Product Pages");
  await press(page, "Next");
  await page.getByRole("region", { name: "Summer" }).waitFor();
  await press(page, "Next");
  await upload(page);
  await page.getByRole("heading", { name: /^Screenshot/ }).waitFor();
  expect(held(app.pageLocalizations["en-US"]!)).toEqual(NEW);

  // Three steps back lead from the result to the choice of a destination, so the second upload
  // runs in the same wizard as the first.
  await press(page, "Back");
  await press(page, "Back");
  await press(page, "Back");
  await choose("Experiment");
  await press(page, "Next");
  await page.getByRole("textbox", { name: "Treatment name" }).fill("Blue");
  await press(page, "Next");
  await upload(page);
  await page.getByRole("heading", { name: /^Screenshot/ }).waitFor();
  // The upload itself creates the treatment and its localization, so their ids aren't known
  // beforehand and are looked up by type.
  const [treatment] = store.resources.ofType("appStoreVersionExperimentTreatments");
  expect(treatment?.attributes["name"]).toBe("Blue");
  const [localization] = store.resources.ofType("appStoreVersionExperimentTreatmentLocalizations");
  expect(held(localization!.id)).toEqual(NEW);
  // The button with the ellipsis only opens a question; the one without it submits.
  await press(page, "Submit for Review…");
  await press(page, "Submit for Review");
  await page.getByText("Status: Waiting for Review").waitFor();
});
