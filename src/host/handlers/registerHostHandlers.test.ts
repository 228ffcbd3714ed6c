/*
 * Drives the host's handlers as a page does, through the `host` of a scripted window, while real
 * files are written to a temporary folder. Replies to dialogs are queued in `shell.answers` before
 * the request that needs them, and what the host asked of the desktop is read from `shell.deeds`.
 * Every test starts with its own folder, shell and window, so the order of the tests doesn't
 * matter; within a test, answers have to be queued in the order of the dialogs.
 */
import { mkdir, readdir, rename, writeFile } from "node:fs/promises";
import { release } from "node:os";
import path from "node:path";
import { beforeEach, describe, expect, test, vi } from "vitest";
import { makeDocument, makeRow } from "#test/documents.ts";
import { buildFont } from "#test/fonts/buildFont.ts";
import { ScriptedShell, type ScriptedWindow } from "#test/ScriptedShell.ts";
import { makeStoreAccess } from "#test/stores/makeStoreAccess.ts";
import { temporaryFolder } from "#test/temporaryFolder.ts";
import { Wording, wording } from "#domain/core/Wording.ts";
import { DocumentEncoder } from "#domain/document/DocumentEncoder.ts";
import { ProjectIndex } from "#domain/project/ProjectIndex.ts";
import type { Host } from "#shared/Host.ts";
import { installAppMenu } from "../installAppMenu.ts";
import { createMcp } from "../mcp/createMcp.ts";
import { registerHostHandlers } from "./registerHostHandlers.ts";

/**
 * A well-formed id that belongs to no project. It lets a case fail on its other argument, and with
 * a slash added it shows that one extra character is enough to be refused.
 */
const ID = "0F4D4C4E-0000-4000-8000-00000000000A";
const blank = DocumentEncoder.projectJson(makeDocument([makeRow()]));
/**
 * The host takes it as a thumbnail; the test compares no more than its length.
 */
const png = new Uint8Array([137, 80, 78, 71, 13, 10, 26, 10, 1]);

/**
 * Passes no `updates`, so these tests see an application that doesn't update itself. The menu's
 * own actions are mocks.
 */
function register(shell: ScriptedShell): void {
  const menu = installAppMenu(shell, { send: vi.fn(), revealDataDirectory: vi.fn() });
  registerHostHandlers(shell, { menu, mcp: createMcp(shell), stores: makeStoreAccess() });
}

let folder: string;
let shell: ScriptedShell;
let window: ScriptedWindow;
let host: Host;
beforeEach(async () => {
  // Overrides what the machine running the tests may have set, so that no test works on real
  // projects.
  vi.stubEnv("ZENTARRO_DATA_DIR", "");
  folder = await temporaryFolder();
  shell = new ScriptedShell(folder);
  register(shell);
  window = shell.openWindow();
  ({ host } = window);
  // Vitest runs a function returned from `beforeEach` after the test, which undoes the variables
  // stubbed in the test as well.
  return () => vi.unstubAllEnvs();
});

test("a project lives through the page's requests", async () => {
  expect(await host.readProjectIndex()).toBeNull();
  const { id } = await host.createProject("App", blank);
  // Ids are found in either letter case: the project is saved, read and deleted by the lower-case
  // form, and its thumbnail is handled by the id as it was given.
  const lowerCase = id.toLowerCase();
  await host.saveProject(lowerCase, blank);
  expect(await host.readProject(lowerCase)).toBe(blank);
  const [stored] = ProjectIndex.fromFile(await host.readProjectIndex()).projects;
  // A thumbnail stamped one unit before the project's last change is out of date. Reading it with
  // that very stamp still gives null; with the current stamp the same bytes come back.
  await host.writeProjectThumbnail(id, stored!.modifiedAt - 1, png);
  expect(await host.readProjectThumbnail(id, stored!.modifiedAt - 1)).toBeNull();
  await host.writeProjectThumbnail(id, stored!.modifiedAt, png);
  expect(await host.readProjectThumbnail(id, stored!.modifiedAt)).toHaveLength(png.length);
  await host.deleteProject(lowerCase);
  expect(await host.readProjectThumbnail(id, stored!.modifiedAt)).toBeNull();
  // Looks at the visible projects, so the test holds whether the index drops a deleted project or
  // merely hides it.
  expect(
    ProjectIndex.visibleProjects(ProjectIndex.fromFile(await host.readProjectIndex())),
  ).toEqual([]);
});

test("a project whose folder is gone says so, whatever is done with it", async () => {
  const { id } = await host.createProject("App", blank);
  // Moves the folder without the host's knowledge, so the index still lists a project that has no
  // files.
  await rename(path.join(await host.dataDirectory(), "projects", id), path.join(folder, "moved"));
  const reason = "Another program deleted, moved or renamed this project.";
  await expect(host.readProject(id)).rejects.toThrow(reason);
  await expect(host.duplicateProject(id, "Copy")).rejects.toThrow(reason);
});

describe("arguments are checked before anything touches the disk", () => {
  // Where two arguments are bad, the message pins which is checked first. `saveProject` with "x"
  // and 5 complains of the data, not the id, while `duplicateProject` with the same values
  // complains of the id.
  test.each<[keyof Host, readonly unknown[], string]>([
    ["readProject", ["../../x"], "Invalid project id"],
    ["translationCatalogPath", [`${ID}/`], "Invalid project id"],
    ["saveProject", ["x", 5], "Invalid project data"],
    ["createProject", [5, 5], "Invalid project data"],
    ["createProject", [5, blank], "Invalid project name"],
    ["keepProject", [ID, "A", 5], "Invalid project data"],
    ["duplicateProject", ["x", 5], "Invalid project id"],
    ["renameProject", [ID, null], "Invalid project name"],
    ["createProjectFromTemplate", ["../x", "A"], "Invalid template"],
    ["setProjectGooglePlayPackage", ["x", 5], "Invalid package name"],
    ["setProjectAscAppId", [ID, undefined], "Invalid app id"],
    ["revealProjectResource", ["x", ".hidden"], "Invalid resource name"],
    ["revealProjectResource", ["x", "a.png"], "Invalid project id"],
    ["importProjectFonts", ["x"], "Invalid project id"],
    ["copyText", [5], "Expected text to copy"],
  ])("%s%j: %s", async (member, values, refusal) => {
    // The cast lets the test send values that the types forbid, as a page could at run time.
    const call = host[member] as (...given: readonly unknown[]) => Promise<unknown>;
    await expect(call(...values)).rejects.toThrow(refusal);
    expect(shell.deeds).toEqual([]);
    // Not even the data folder may have been made by a refused call.
    expect(await readdir(folder)).toEqual([]);
  });
});

test("font files are asked for and taken in", async () => {
  const { id } = await host.createProject("App", blank);
  const file = path.join(folder, "Inter.ttf");
  await writeFile(file, buildFont({ family: "Inter" }));
  // One answer for each import below: a cancelled dialog, a real font, and a file that is no font.
  shell.answers.push([], [file], [path.join(folder, "projects.json")]);
  expect(await host.importProjectFonts(id)).toEqual([]);
  expect(await host.importProjectFonts(id)).toEqual(["Inter.ttf"]);
  await expect(host.importProjectFonts(id)).rejects.toThrow("can't be used: projects.json");
  // The refused file has left no trace among the project's resources.
  expect(await host.listProjectResources(id)).toEqual(["Inter.ttf"]);
});

test("templates are read once", async () => {
  const resources = path.join(folder, "resources");
  const other = new ScriptedShell(folder, { resources });
  register(other);
  const { host: page } = other.openWindow();
  await expect(page.listTemplates()).rejects.toThrow("ENOENT");
  await mkdir(path.join(resources, "templates"), { recursive: true });
  // The folder exists by now, yet the call fails as before: the outcome of the first reading is
  // kept, even when it was a failure.
  await expect(page.listTemplates()).rejects.toThrow("ENOENT");
});

test("notifications show only while no window has the focus", async () => {
  // The window has the focus at this point, so this notification is dropped and doesn't appear
  // among the deeds.
  host.notify("Done", Wording.of("1 screenshot exported"));
  window.isFocused = false;
  host.notify("Done", Wording.of("2 screenshots exported"));
  // A title that isn't text is ignored. The page awaits nothing from `notify`, so there is no
  // rejection to look for.
  (host.notify as (...values: unknown[]) => void)(5, "x");
  expect(shell.deeds).toEqual([["notify", "Done", "2 screenshots exported"]]);
});

test("notifications speak the interface's language", async () => {
  const other = new ScriptedShell(folder, { resources: "resources" });
  register(other);
  const page = other.openWindow();
  page.isFocused = false;
  await page.host.loadInterfaceLanguage("de");
  // The inner wording fills the placeholder of the outer one. It has no German text here and stays
  // as written, while the sentence around it is translated.
  page.host.notify("Upload failed", wording("Upload failed: %@", wording("Disk full")));
  // Switching back afterwards must not change the notification, whose language was settled when it
  // was shown.
  await page.host.loadInterfaceLanguage("en");
  expect(other.deeds).toEqual([
    ["notify", "Upload fehlgeschlagen", "Upload fehlgeschlagen: Disk full"],
  ]);
});

test("text fields run the six editing commands and no other", () => {
  host.textEdit("selectAll");
  // A command outside the list is dropped without an error, so the deeds hold the first one alone.
  (host.textEdit as (command: string) => void)("delete");
  expect(shell.deeds).toEqual([["runTextEdit", "selectAll"]]);
});

test("a backup is written where the user says", async () => {
  await host.createProject("App", blank);
  // The first dialog is cancelled, which gives false; the second names a file, which gives true.
  shell.answers.push(undefined, path.join(folder, "b.zip"));
  expect(await host.createBackup()).toBe(false);
  expect(await host.createBackup()).toBe(true);
  // The archive lies beside the data folder, and no half-written or temporary file is left there.
  expect((await readdir(folder)).toSorted()).toEqual(["b.zip", "data"]);
});

test("the diagnostics tell versions and counts", async () => {
  // Before the first project there are four lines; the pattern below has five.
  expect((await host.diagnostics()).split("\n")).toHaveLength(4);
  await host.createProject("Secret", blank);
  // Anchored at both ends, so the project's name "Secret" would break the match if the diagnostics
  // gave it away.
  expect(await host.diagnostics()).toMatch(
    new RegExp(
      `^Zentarro 1\\.2\\.3 · \\w+ ${release()}\nSource       Direct\nLanguage     en\n` +
        "Projects     1\nFree disk    \\d+ MB$",
    ),
  );
});

test("the data folder is created before it is shown", async () => {
  await host.revealDataDirectory();
  expect(shell.deeds).toEqual([["openFolder", path.join(folder, "data")]]);
  expect(await readdir(folder)).toEqual(["data"]);
  // The host is already registered, so this shows that the variable is looked up on request and
  // not once at the start.
  vi.stubEnv("ZENTARRO_DATA_DIR", path.join(folder, "elsewhere"));
  expect(await host.dataDirectory()).toBe(path.join(folder, "elsewhere"));
});

test("a data folder that can't be shown is named in a box that says so", async () => {
  // Keeps the expected failure out of the test output.
  vi.spyOn(console, "error").mockImplementation(() => {});
  // A plain file stands where a parent folder is needed, so creating the data folder below it has
  // to fail.
  await writeFile(path.join(folder, "file"), "");
  vi.stubEnv("ZENTARRO_DATA_DIR", path.join(folder, "file", "data"));
  shell.answers.push(0);
  await host.revealDataDirectory();
  // The lengths of the lists have to match too, so this also proves that no folder was opened.
  expect(shell.deeds).toMatchObject([
    ["showMessage", { detail: expect.stringContaining(path.join(folder, "file", "data")) }],
  ]);
});

// Forcing wins when both variables are on. "0" and "FALSE" count as off although they are set, and
// "yes" counts as on just as "1" does.
test.each([
  [{}, "normal"],
  [{ ZENTARRO_SKIP_ONBOARDING: "1" }, "skip"],
  [{ ZENTARRO_SKIP_ONBOARDING: "1", ZENTARRO_FORCE_ONBOARDING: "yes" }, "force"],
  [{ ZENTARRO_SKIP_ONBOARDING: "0", ZENTARRO_FORCE_ONBOARDING: "FALSE" }, "normal"],
])("with the variables %j the onboarding mode is %s", async (variables, mode) => {
  for (const [name, value] of Object.entries(variables)) vi.stubEnv(name, value);
  expect(await host.onboardingMode()).toBe(mode);
});

test("the menu bar speaks the language that the page asks for", async () => {
  expect((await host.loadInterfaceLanguage("de")).locale).toBe("de");
  expect(shell.menus[0]?.label).toBe("&Datei");
  // A language that the interface doesn't have falls back to English, and the menu follows.
  expect((await host.loadInterfaceLanguage("xx")).locale).toBe("en");
  expect(shell.menus[0]?.label).toBe("&File");
});

test("the application restarts, and has no reviews and updates outside the store", async () => {
  await host.restartApp();
  // The order matters: the relaunch has to be requested while the application is still running.
  expect(shell.deeds).toEqual([["relaunch"], ["quit"]]);
  expect(await host.reviewAvailability()).toEqual({ available: false, version: "1.2.3" });
  await expect(host.openStoreReview()).rejects.toThrow("Microsoft Store installations only");
  expect(await host.updateSettings()).toEqual({ available: false, automaticChecks: false });
  // Without an update service this has nothing to do; the test passes if it doesn't reject.
  await host.checkForUpdates();
});
