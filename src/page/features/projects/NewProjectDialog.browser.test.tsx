/*
 * Runs the new project dialog in a real browser against a stubbed host and checks what it creates,
 * when and how often. Each test starts with open, which renders the dialog and returns the mocks
 * along with helpers for the page. The mocks record the calls, so the tests can tell a project
 * that was created from one that was also shown.
 */
import { afterEach, expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { ProjectData } from "#domain/document/ProjectData.ts";
import { Project } from "#domain/project/Project.ts";
import type { ProjectTemplate } from "#domain/project/ProjectTemplate.ts";
import { libraryVersion } from "#page/lib/libraryVersion.ts";
import "#page/ui/base.css";
import { UiProvider } from "#page/ui/UiProvider.tsx";
import { NewProjectDialog } from "./NewProjectDialog.tsx";

const template = (id: string, name: string): ProjectTemplate => ({
  id,
  name,
  isIncludedInReleaseBuild: true,
  deviceFamilies: ["iPhone"],
  category: "minimal",
});

// Puts back console.error, which one test silences. The host needs no such care, since every open
// stubs it anew.
afterEach(() => vi.restoreAllMocks());

async function open(templates = [template("calm", "Calm"), template("loud", "Loud")]) {
  await page.viewport(1280, 820);
  const library = {
    listTemplates: async () => templates,
    // One project named "Project 1" already exists, which is why the tests expect "Project 2" as
    // the suggested name.
    readProjectIndex: async () => ({ projects: [Project.encode(Project.make("Project 1"))] }),
    createProject: vi.fn(async (name: string, _document: string) => Project.make(name)),
    createProjectFromTemplate: vi.fn(async (_id: string, name: string) => Project.make(name)),
  };
  // Has to happen before the render, as the dialog reads templates and projects through the global
  // host.
  vi.stubGlobal("host", library);
  const saveOpenProject = vi.fn(async () => true);
  const showProject = vi.fn();
  const screen = await render(
    <UiProvider>
      <NewProjectDialog
        saveOpenProject={saveOpenProject}
        showProject={showProject}
        onClose={() => {}}
      />
    </UiProvider>,
  );
  const name = screen.getByRole("textbox", { name: "Project name" });
  // Waiting for the focus also makes sure that keys pressed by a test reach the name field.
  await expect.element(name).toHaveFocus();
  // Takes the first match, because several rows each have a button with the same label.
  const press = (label: string) => screen.getByRole("button", { name: label }).first().click();
  return { library, saveOpenProject, showProject, screen, name, press };
}

test("Enter creates one project however often it is pressed, named as suggested when left empty", async () => {
  const { library, showProject, name } = await open();
  await expect.element(name).toHaveValue("Project 2");
  // Spaces alone count as empty, so the suggestion is used instead.
  await name.fill("   ");
  await userEvent.keyboard("{Enter}{Enter}");
  await expect.poll(() => showProject.mock.calls.length).toBe(1);
  // Comparing the whole list of calls also proves that the second Enter created nothing.
  expect(library.createProjectFromTemplate.mock.calls).toEqual([["calm", "Project 2"]]);
});

test("a double click on a template creates from it", async () => {
  const { library, showProject, screen } = await open();
  await userEvent.dblClick(screen.getByRole("button", { name: "Loud" }));
  await expect.poll(() => showProject.mock.calls.length).toBe(1);
  expect(library.createProjectFromTemplate.mock.calls).toEqual([["loud", "Project 2"]]);
});

test("nothing is created before the open project is saved, and a failure can be tried again", async () => {
  const { library, saveOpenProject, showProject, screen, press } = await open();
  vi.spyOn(console, "error").mockImplementation(() => {});
  const failure = screen.getByRole("alert");
  // Holds for one call only; the later presses get true again from the default mock and go on to
  // creating.
  saveOpenProject.mockResolvedValueOnce(false);
  await press("Create from Template");
  await expect.element(failure).toHaveTextContent("couldn't be saved, so nothing was created.");
  expect(library.createProjectFromTemplate).not.toHaveBeenCalled();

  library.createProjectFromTemplate.mockRejectedValueOnce(new Error("The disk is full"));
  await press("Create from Template");
  await expect.element(failure).toHaveTextContent("Failed to create the project: The disk is full");
  await press("Create from Template");
  await expect.poll(() => showProject.mock.calls.length).toBe(1);
});

test("a dialog that is closed in the meantime creates nothing more, and takes nobody elsewhere", async () => {
  const { library, saveOpenProject, showProject, screen, press } = await open();
  // The first half closes the dialog while the save is still under way. The promise is resolved by
  // hand after the unmount, so the order is certain.
  const saved = Promise.withResolvers<boolean>();
  saveOpenProject.mockReturnValueOnce(saved.promise);
  await press("Create from Template");
  await screen.unmount();
  saved.resolve(true);

  // The second half closes a dialog whose creation has already begun. That project can't be called
  // back, but it must not be shown.
  const later = await open();
  const created = Promise.withResolvers<Project>();
  later.library.createProjectFromTemplate.mockReturnValueOnce(created.promise);
  await later.press("Create from Template");
  await expect.poll(() => later.library.createProjectFromTemplate.mock.calls.length).toBe(1);
  await later.screen.unmount();
  // Read before the creation ends, so a rise by exactly one shows that the library still learns of
  // the late project.
  const version = libraryVersion.getState();
  created.resolve(Project.make("Late"));
  await expect.poll(() => libraryVersion.getState()).toBe(version + 1);
  expect(later.showProject).not.toHaveBeenCalled();
  expect(library.createProjectFromTemplate).not.toHaveBeenCalled();
  expect(showProject).not.toHaveBeenCalled();
});

test("a blank project has one to eight rows, as they are laid out", async () => {
  const { library, showProject, screen, press } = await open([]);
  await expect.element(screen.getByText("No Templates Available")).toBeVisible();
  await expect.element(screen.getByRole("button", { name: "Create from Template" })).toBeDisabled();
  await press("Blank");
  // Three rows are there at first: two deletions leave one, and its button is then disabled.
  await press("Delete row");
  await press("Delete row");
  await expect.element(screen.getByRole("button", { name: "Delete row" })).toBeDisabled();
  await press("Duplicate row");
  // Duplicating has made two rows, so the loop runs for 2 to 7 and adds six, which gives the full
  // eight.
  for (let count = 2; count < 8; count++) await press("Add Row");
  await expect.element(screen.getByRole("button", { name: "Add Row" })).toBeDisabled();
  await expect
    .element(screen.getByRole("button", { name: "Duplicate row" }).first())
    .toBeDisabled();
  await press("Create Blank Project");
  await expect.poll(() => showProject.mock.calls.length).toBe(1);
  const [, document] = library.createProject.mock.calls[0]!;
  // The document is decoded from the text handed to the host, so the labels are those that would
  // be saved: the remaining Android row, its duplicate and the six added iPhone rows, in the order
  // of the list.
  const labels = ProjectData.decode(JSON.parse(document)).rows.map(({ label }) => label);
  expect(labels).toEqual([
    "Android Phone",
    "Android Phone",
    ...Array.from({ length: 6 }, () => "iPhone 17"),
  ]);
});
