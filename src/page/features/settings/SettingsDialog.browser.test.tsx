/*
 * Drives the whole settings dialog in a real browser, with a fake host that records what it is
 * asked. The tests click through the panes as a user would and then check the settings store, the
 * recorded requests or the visible text. The variables below steer the fake host and the saving;
 * they are read at the time of each call, so a test can change them while the dialog is open. The
 * stores belong to modules and outlive a test, which is why the settings are reset before each
 * one.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { page, userEvent } from "vitest/browser";
import { appSettings } from "#page/settings/appSettings.ts";
import { inspectorPrefs } from "#page/settings/inspectorPrefs.ts";
import "#page/ui/base.css";
import { SettingsDialog } from "./SettingsDialog.tsx";

/** What the page asked of the host, in order. */
let asked: string[];
/**
 * What saving the open project answers; false plays a failed save.
 */
let canSave: boolean;
/** Answers to "Choose…". */
let chosenFolders: (string | null)[];
/**
 * Plays the end of a backup: true for saved, false for cancelled, a rejection for a failure.
 */
let backup: () => Promise<boolean>;

beforeEach(async () => {
  // The smallest window, below its menu bar.
  await page.viewport(900, 572);
  asked = [];
  canSave = true;
  chosenFolders = [];
  backup = async () => true;
  // The settings are one store shared by all tests here, so values changed by one would otherwise
  // reach the next.
  appSettings.setState(appSettings.getInitialState());
  vi.stubGlobal("host", {
    platform: "win32",
    restartApp: async () => void asked.push("restart"),
    createBackup: async () => {
      // Recorded before the outcome is known, so failed and cancelled backups count as well.
      asked.push("backup");
      return backup();
    },
    diagnostics: async () => "Zentarro 1.0",
    copyText: async (text: string) => void asked.push(`copy ${text}`),
    exportFolder: async () => "",
    chooseExportFolder: async () => chosenFolders.shift(),
    clearExportFolder: async () => undefined,
  });
});

/**
 * Renders the dialog, goes to a pane and returns helpers bound to this screen.
 */
async function open(pane = "General") {
  const onClose = vi.fn();
  const screen = await render(
    <SettingsDialog saveOpenProject={async () => canSave} onClose={onClose} />,
  );
  await screen.getByRole("navigation").getByRole("button", { name: pane }).click();
  // Without exact, a name also matches as a part of longer ones, whatever the case: "Export" would
  // fit "Clear export folder" too.
  const press = (name: string) => screen.getByRole("button", { name, exact: true }).click();
  const choose = async (field: string, option: string) => {
    await screen.getByRole("combobox", { name: field }).click();
    await screen.getByRole("option", { name: option, exact: true }).click();
  };
  return { screen, onClose, press, choose };
}

// Checks the stored values, which differ from the labels: "1080×1920" is kept as "1080x1920" and
// "150%" as 1.5.
test("what is chosen holds at once", async () => {
  const { screen, press, choose } = await open();
  await choose("Appearance", "Dark");
  await choose("Default screenshot size", "1080×1920");
  await choose("Screenshots per new row", "5");
  await choose("Project order", "Alphabetically");
  await choose("Default zoom level", "150%");
  await screen.getByRole("switch", { name: "Ask before deleting rows and screenshots" }).click();
  await press("Default device frame");
  await screen.getByRole("menuitem", { name: "No device" }).click();
  expect(appSettings.getState()).toMatchObject({
    appearance: "dark",
    defaultScreenshotSize: "1080x1920",
    defaultTemplateCount: 5,
    projectSortOrder: "alphabetical",
    defaultZoomLevel: 1.5,
    confirmBeforeDeleting: false,
    defaultDeviceCategory: "",
    defaultDeviceFrameId: "",
  });
  await expect
    .element(screen.getByRole("button", { name: "Default device frame" }))
    .toHaveTextContent("No device");

  await press("Default device frame");
  // Picking a generic device stores its category and leaves the frame id empty.
  await screen.getByRole("menuitemradio", { name: "Generic iPad Pro 11" }).first().click();
  expect(appSettings.getState()).toMatchObject({
    defaultDeviceCategory: "ipadPro11",
    defaultDeviceFrameId: "",
  });
});

test("every setting can be changed", async () => {
  // Gives the frame id a value, so that "No device" has something to clear and the comparison at
  // the end sees a change.
  appSettings.setState({ defaultDeviceFrameId: "a frame" });
  const before = appSettings.getState();
  const { screen, press } = await open();
  await press("Default device frame");
  await screen.getByRole("menuitem", { name: "No device" }).click();
  // Export goes first, because General ends with the language, whose restart prompt then lies over
  // the dialog.
  for (const pane of ["Export", "General"]) {
    await press(pane);
    for (const control of screen.getByRole("switch").all()) await control.click();
    for (const control of screen.getByRole("textbox").all()) await control.fill("changed");
    // The language comes first, and asks for a restart.
    for (const control of screen.getByRole("combobox").all().toReversed()) {
      await control.click();
      // Taking an option that isn't selected makes sure that the value changes.
      await screen.getByRole("option", { selected: false }).first().click();
      // Waits until the list has closed before the next control is clicked.
      await expect.element(screen.getByRole("option")).not.toBeInTheDocument();
    }
  }
  const after = appSettings.getState();
  const names = Object.keys(before) as (keyof typeof before)[];
  // Compares each key of the store, so a new setting without a control on these two panes fails
  // here and needs a decision.
  expect(names.filter((name) => after[name] === before[name])).toEqual([]);
});

// Switching on must show the hidden inspector, and switching off must not hide it again.
test("shapes can't be edited in an inspector that stays hidden", async () => {
  inspectorPrefs.setState({ presented: false });
  const { screen } = await open();
  const edits = screen.getByRole("switch", { name: "Edit selected shapes in the inspector" });
  await edits.click();
  expect(inspectorPrefs.getState().presented).toBe(true);
  await edits.click();
  expect(inspectorPrefs.getState().presented).toBe(true);
});

// The size isn't among the usual ones, so it is listed with "Custom" behind it, and the field
// doesn't go blank.
test("a size of the user's own stays among the choices", async () => {
  appSettings.setState({ defaultScreenshotSize: "1000x2000" });
  const { screen } = await open();
  const size = screen.getByRole("combobox", { name: "Default screenshot size" });
  await expect.element(size).toHaveTextContent("1000×2000 Custom");
});

test("another language restarts the application, but never over unsaved work", async () => {
  const { screen, press, choose } = await open();
  // The first round plays a failed save: the prompt stays with its message and the host isn't
  // asked to restart.
  canSave = false;
  await choose("Language", "Deutsch");
  await press("Restart Now");
  await expect.element(screen.getByRole("alert")).toHaveTextContent("couldn't be saved");
  expect(asked).toEqual([]);
  await press("Later");
  // "Later" only closes the prompt; the language stays chosen.
  expect(appSettings.getState().appLanguageOverride).toBe("de");

  canSave = true;
  await choose("Language", "System");
  await press("Restart Now");
  // The click doesn't wait for the saving and the request that follow it, so the list is polled.
  await expect.poll(() => asked).toEqual(["restart"]);
  expect(appSettings.getState().appLanguageOverride).toBe("");
});

test("a backup says how it went, unless it was cancelled", async () => {
  const { screen, press } = await open();
  const saved = screen.getByText("Backup saved successfully.");
  await press("Create Backup…");
  await expect.element(saved).toBeVisible();

  backup = () => Promise.reject(new Error("The disk is full"));
  await press("Create Backup…");
  await expect
    .element(screen.getByRole("alert"))
    .toHaveTextContent("Backup failed: The disk is full");
  // The failure must replace the earlier success, not stand beside it.
  await expect.element(saved).not.toBeInTheDocument();

  // Cancelling is no failure, so the message of the previous try goes and no new alert comes.
  backup = async () => false;
  await press("Create Backup…");
  await expect.element(screen.getByRole("alert")).not.toBeInTheDocument();
  // Saved, failed and cancelled: each of the three tries reached the host.
  expect(asked).toHaveLength(3);

  // Here the save fails before the host is asked, so the count below stays at three.
  canSave = false;
  await press("Create Backup…");
  await expect
    .element(screen.getByRole("alert"))
    .toHaveTextContent("Backup failed: The open project couldn't be saved.");
  expect(asked).toHaveLength(3);
});

test("a backup whose settings were left is seen when one comes back, and told once", async () => {
  // Replaced by the promise's own resolve when the host is asked, so the test decides when the
  // backup ends.
  let end = (_isSaved: boolean): void => undefined;
  backup = () => new Promise((resolve) => (end = resolve));
  const { screen, press } = await open();
  const saved = screen.getByText("Backup saved successfully.");
  const create = screen.getByRole("button", { name: "Create Backup…" });
  await create.click();
  // The first trip away and back shows that the running state outlives the pane.
  await press("Export");
  await press("General");
  await expect.element(screen.getByRole("button", { name: "Creating Backup…" })).toBeDisabled();
  await press("Export");
  // Ends the backup while General isn't shown, so the result has to wait in the store.
  end(true);
  await press("General");
  // A ratio of 1 asks for the whole message inside the small window, so it must have been scrolled
  // into view.
  await expect.element(saved).toBeInViewport({ ratio: 1 });
  // Leaving clears the result, so the second return finds an idle button and no message.
  await press("Export");
  await press("General");
  await expect.element(create).toBeEnabled();
  await expect.element(saved).not.toBeInTheDocument();
});

test("the diagnostics are copied, and each pane begins anew", async () => {
  const { screen, press } = await open();
  await press("Copy Diagnostics");
  await expect.element(screen.getByRole("button", { name: "Copied" })).toBeVisible();
  expect(asked).toEqual(["copy Zentarro 1.0"]);
  // The confirmation belongs to the component, so leaving the pane is enough to reset it.
  await press("Export");
  await press("General");
  await expect.element(screen.getByRole("button", { name: "Copy Diagnostics" })).toBeVisible();
});

test("exports go where the user says, and the example shows their names", async () => {
  const { screen, press, choose } = await open("Export");
  await expect.element(screen.getByText("Ask each time")).toBeVisible();
  // The first choice gives a folder and the second is cancelled, which must keep the first.
  chosenFolders.push("/home/ada/Shots", null);
  await press("Choose…");
  await press("Choose…");
  await expect.element(screen.getByText("/home/ada/Shots")).toBeVisible();
  await press("Clear export folder");
  await expect.element(screen.getByText("Ask each time")).toBeVisible();

  await choose("Format", "JPEG");
  // The space becomes an underscore and the exclamation mark goes, in the example only.
  await screen.getByRole("textbox", { name: "Custom filename suffix" }).fill("my app!");
  await expect.element(screen.getByText("Example: 01_Onboarding_en_my_app.jpeg")).toBeVisible();
  await choose("File layout", "fastlane");
  await expect
    .element(screen.getByText("Example: en-US/01_Onboarding_my_app.jpeg — ready for"))
    .toBeVisible();
  // The setting still holds the text as typed.
  expect(appSettings.getState().exportCustomSuffix).toBe("my app!");
});

test("Escape closes the dialog, and in the web edition it has no panes for the desktop", async () => {
  // Copies the fake host and changes just its platform, before the dialog renders.
  vi.stubGlobal("host", { ...host, platform: "web" });
  const { screen, onClose } = await open();
  const names = screen.getByRole("navigation").getByRole("button").elements();
  // Compares the complete list in order, so a desktop pane that turns up in the web edition fails
  // here.
  expect(names.map((entry) => entry.textContent)).toEqual([
    "General",
    "Export",
    "Attributions",
    "About",
  ]);
  await expect.element(screen.getByText("Projects in this browser")).toBeVisible();
  await userEvent.keyboard("{Escape}");
  expect(onClose).toHaveBeenCalledOnce();
});
