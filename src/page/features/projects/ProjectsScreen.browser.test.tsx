/*
 * Runs the projects screen in a real browser against a stubbed host. The tests open it with their
 * own projects, act through cards, menus and dialogs, and check the order, the banner, the scroll
 * position or the calls that reached the host. The stubbed index doesn't follow changes by itself,
 * so a test that expects a different list must set the next answer before it acts.
 */
import { afterEach, expect, test, vi } from "vitest";
import { page } from "vitest/browser";
import { render } from "vitest-browser-react";
import { Project } from "#domain/project/Project.ts";
import { withProjectAccess } from "#page/lib/withProjectAccess.ts";
import { appSettings } from "#page/settings/appSettings.ts";
import "#page/ui/base.css";
import { UiProvider } from "#page/ui/UiProvider.tsx";
import { ProjectsScreen } from "./ProjectsScreen.tsx";

// Brings back the console methods that were spied on. The stubbed host isn't undone by this call,
// but the next open replaces it.
afterEach(() => vi.restoreAllMocks());

async function open(projects: readonly Project[]) {
  // A fixed size keeps the tests with 100 projects meaningful: that many cards don't fit into 600
  // pixels of height.
  await page.viewport(900, 600);
  const files = {
    platform: "linux",
    readProjectIndex: vi.fn(async () => ({ projects: projects.map(Project.encode) })),
    dataDirectory: async () => "/data",
    readProjectThumbnail: async () => null,
    readProject: () => Promise.reject(new Error("not looked at here")),
    readTranslations: async () => ({}),
    setProjectStarred: vi.fn(async (_id: string, _starred: boolean) => {}),
    deleteProject: vi.fn(async (_id: string) => {}),
  };
  // Must come before the render, because the screen reads the index from the host as soon as it
  // mounts.
  vi.stubGlobal("host", files);
  // A thumbnail that can't be drawn logs a warning, and this host refuses to read projects, so the
  // log is kept quiet.
  vi.spyOn(console, "warn").mockImplementation(() => {});
  const screen = await render(
    <UiProvider>
      <div style={{ height: "100vh" }}>
        <ProjectsScreen leftId={undefined} onOpen={() => {}} onNewProject={() => {}} />
      </div>
    </UiProvider>,
  );
  // Reads the order from the page itself. A card's text also holds its date, so the pattern cuts
  // out just "App 10"; a card with another sort of name gives undefined.
  const names = () =>
    [...screen.container.querySelectorAll("main button")].map(
      (card) => /App \d+/.exec(card.textContent)?.[0],
    );
  return { files, screen, names };
}

test("starred projects come first, and both parts follow a change of the sort order at once", async () => {
  const { names } = await open([
    Project.make("App 10"),
    { ...Project.make("App 3"), isStarred: true },
    Project.markDeleted(Project.make("App 0")),
    Project.make("App 2"),
    { ...Project.make("App 1"), isStarred: true },
  ]);
  // The deleted App 0 is missing, and each part keeps the order in which the projects were given.
  await expect.poll(names).toEqual(["App 3", "App 1", "App 10", "App 2"]);
  appSettings.setState({ projectSortOrder: "alphabetical" });
  // The order goes by number and not by character, so App 2 comes before App 10.
  await expect.poll(names).toEqual(["App 1", "App 3", "App 2", "App 10"]);
  // The settings store outlives the test, so the order is put back for the next one.
  appSettings.setState({ projectSortOrder: "creation" });
});

test("projects that were copied into the empty library show with the window's next focus", async () => {
  const { files, screen, names } = await open([]);
  await expect.element(screen.getByRole("heading", { name: "No Projects" })).toBeVisible();
  // Set before the event, as the focus is what makes the screen read the index again.
  files.readProjectIndex.mockResolvedValue({ projects: [Project.encode(Project.make("App 1"))] });
  window.dispatchEvent(new Event("focus"));
  await expect.poll(names).toEqual(["App 1"]);
});

test("a change that fails says why until one succeeds, however far down one is", async () => {
  const others = Array.from({ length: 100 }, (_, index) => Project.make(`Other ${index}`));
  const { files, screen } = await open([...others, Project.make("App")]);
  vi.spyOn(console, "error").mockImplementation(() => {});
  // Fails the first call only; the second star falls through to the stub that succeeds.
  files.setProjectStarred.mockRejectedValueOnce(new Error("The disk is full"));
  const star = async () => {
    // The pattern is anchored to "App", which none of the "Other" cards before it match.
    await screen.getByRole("button", { name: /^App/ }).click({ button: "right" });
    await screen.getByRole("menuitem", { name: "Star Project" }).click();
  };
  await star();
  const banner = screen.getByRole("alert");
  await expect.element(banner).toHaveTextContent("Couldn't change the project: The disk is full");
  await expect.element(banner).toBeInViewport();
  // A failed change doesn't reload, so the only read is the one from opening. The success below
  // adds the second.
  expect(files.readProjectIndex).toHaveBeenCalledOnce();
  await star();
  await expect.element(banner).not.toBeInTheDocument();
  expect(files.readProjectIndex).toHaveBeenCalledTimes(2);
});

test("whoever stars a project far down goes on there, not at the top where it has gone", async () => {
  const others = Array.from({ length: 100 }, (_, index) => Project.make(`App ${index + 1}`));
  const { files, screen, names } = await open(others);
  const card = screen.getByRole("button", { name: /^App 90/ });
  await card.click({ button: "right" });
  const list = screen.getByRole("main").element();
  // Taken after the right click has brought the card into view, and before the star moves it.
  const { scrollTop } = list;
  // The names count from 1, so index 89 is App 90.
  const starred = others.map((project, index) => ({ ...project, isStarred: index === 89 }));
  files.readProjectIndex.mockResolvedValue({ projects: starred.map(Project.encode) });
  await screen.getByRole("menuitem", { name: "Star Project" }).click();
  await expect.poll(() => names()[0]).toBe("App 90");
  // The browser moves the view with the next frame.
  for (let frame = 0; frame < 3; frame++) await new Promise(requestAnimationFrame);
  // Without this the next check could pass with 0 on both sides, in a list that never scrolled.
  expect(scrollTop).toBeGreaterThan(0);
  expect(list.scrollTop).toBe(scrollTop);
});

test("a project is deleted once an agent's edit of it has ended", async () => {
  const project = Project.make("App");
  const { files, screen } = await open([project]);
  // A placeholder until the promise below is made and puts its own resolve here.
  let endEdit = () => {};
  // Stands in for an agent's edit: it holds the access to the project until endEdit is called.
  const edit = withProjectAccess(
    [project.id],
    () =>
      new Promise<void>((resolve) => {
        endEdit = resolve;
      }),
  );
  await screen.getByRole("button", { name: /^App/ }).click({ button: "right" });
  await screen.getByRole("menuitem", { name: "Delete" }).click();
  await screen.getByRole("button", { name: "Delete" }).click();
  await expect.element(screen.getByRole("alertdialog")).not.toBeInTheDocument();
  // The dialog has closed by now, yet the deletion is still waiting for the edit.
  expect(files.deleteProject).not.toHaveBeenCalled();
  endEdit();
  await edit;
  // Polled, since the deletion goes on by itself after the edit has ended.
  await expect.poll(() => files.deleteProject.mock.calls).toEqual([[project.id]]);
});
