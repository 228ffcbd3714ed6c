/*
 * Checks when the tools that create, delete and link projects reach the host, and when they hold
 * back. The host's writing functions are mocks, so a refusal shows as a call that never came. What
 * the user is doing is played by input and pointer events, by unfinished work and by setting
 * `mcpApp.open`.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { renderHook } from "vitest-browser-react";
import { Project } from "#domain/project/Project.ts";
import { stillRunning, useUnfinishedWork } from "#page/lib/unfinishedWork.ts";
import { withProjectAccess } from "#page/lib/withProjectAccess.ts";
import type { OpenProject } from "../editor/openProject.ts";
import { mcpApp } from "./mcpApp.ts";
import { runMcpCall } from "./runMcpCall.ts";

const project = Project.make("Trips", "0B9E7A54-1B2C-4D3E-8F90-A1B2C3D4E5F6");
const createProject = vi.fn<typeof host.createProject>();
const deleteProject = vi.fn<typeof host.deleteProject>();
const setProjectAscAppId = vi.fn<typeof host.setProjectAscAppId>();
const setProjectGooglePlayPackage = vi.fn<typeof host.setProjectGooglePlayPackage>();

beforeEach(() => {
  vi.clearAllMocks();
  vi.stubGlobal("host", {
    readProjectIndex: async () => ({ projects: [Project.encode(project)] }),
    createProject,
    deleteProject,
    setProjectAscAppId,
    setProjectGooglePlayPackage,
  });
  // Vitest runs the returned function after each test. `mcpApp` is shared by the whole module, so
  // an open project would otherwise carry over into the next test.
  return () => {
    mcpApp.open = undefined;
    mcpApp.navigate = undefined;
    vi.unstubAllGlobals();
  };
});

/**
 * The id is stored in upper case and sent in lower case, so each of these calls also shows that
 * case doesn't matter.
 */
const call = (name: string, args: Readonly<Record<string, unknown>> = {}) =>
  runMcpCall({ callId: "1", name, arguments: { project_id: project.id.toLowerCase(), ...args } });

test("a project is deleted once the edits that run on it have ended", async () => {
  let endEdit = () => {};
  const edit = new Promise<void>((resolve) => {
    endEdit = resolve;
  });
  void withProjectAccess([project.id], () => edit);
  const deletion = call("delete_project");
  // Long enough for the deletion to reach the host if it didn't wait for the edit.
  await new Promise((resolve) => setTimeout(resolve, 20));
  expect(deleteProject).not.toHaveBeenCalled();

  endEdit();
  expect((await deletion).isError).toBeUndefined();
  expect(deleteProject).toHaveBeenCalledExactlyOnceWith(project.id);
});

test("a project that was opened meanwhile is kept", async () => {
  const opening = withProjectAccess([project.id], async () => {
    await new Promise((resolve) => setTimeout(resolve, 20));
    mcpApp.open = { project } as OpenProject;
  });
  // The editor doesn't show the project yet when the deletion is asked for, but `opening` already
  // holds access to it. By the time the deletion has its turn, the project is open, so it has to
  // look again then.
  const deletion = call("delete_project");
  await opening;
  expect((await deletion).content).toEqual([
    { type: "text", text: "Error: Trips was opened in the app again, so it wasn't deleted" },
  ]);
  expect(deleteProject).not.toHaveBeenCalled();
});

test("what the user is busy with stays on screen, and nothing is made or deleted", async () => {
  await renderHook(() => useUnfinishedWork(stillRunning("Upload")));
  mcpApp.open = { project } as OpenProject;
  const creation = { callId: "2", name: "create_project", arguments: { name: "Notes" } };
  for (const refused of [call("delete_project"), runMcpCall(creation)]) {
    const text = expect.stringContaining("isn't finished");
    expect((await refused).content).toMatchObject([{ text }]);
  }
  expect(deleteProject).not.toHaveBeenCalled();
});

test("no project is made for an agent that is refused once the user has stopped typing", async () => {
  mcpApp.open = { project } as OpenProject;
  mcpApp.navigate = async () => true;
  // The typing makes the creation wait, and the upload begins during that wait. A check made only
  // at the start would miss it.
  window.dispatchEvent(new InputEvent("input"));
  const creation = runMcpCall({
    callId: "2",
    name: "create_project",
    arguments: { name: "Notes" },
  });
  await renderHook(() => useUnfinishedWork(stillRunning("Upload")));
  expect((await creation).isError).toBe(true);
  expect(createProject).not.toHaveBeenCalled();
});

test("a project isn't left in the middle of a sentence, or of a drag that begins meanwhile", async () => {
  mcpApp.open = { project } as OpenProject;
  const typedAt = performance.now();
  let leftAt = 0;
  mcpApp.navigate = async (_, mayLeave) => {
    // Only the first attempt to leave meets a drag, so `mayLeave` refuses it. The press ends 200
    // ms later, and a further attempt gets through.
    if (leftAt === 0) window.dispatchEvent(new PointerEvent("pointerdown", { buttons: 1 }));
    setTimeout(() => window.dispatchEvent(new PointerEvent("pointerup")), 200);
    leftAt = performance.now();
    if (!mayLeave?.()) return false;
    mcpApp.open = undefined;
    return true;
  };
  window.dispatchEvent(new InputEvent("input"));
  await call("delete_project");
  // `leftAt` is the time of the last attempt: 1500 ms after the typing, and then the 200 ms of the
  // drag. Leaving at the first attempt would fall short of the 1700.
  expect(leftAt - typedAt).toBeGreaterThan(1500 + 200);
});

test("null unlinks a store, and leaves the other link alone", async () => {
  await call("link_project_stores", { app_id: null });
  // `null` is passed on as a value, while an argument that is left out means no change.
  expect(setProjectAscAppId).toHaveBeenCalledExactlyOnceWith(project.id, null);
  expect(setProjectGooglePlayPackage).not.toHaveBeenCalled();
});

test("nothing is linked when one of the names is none", async () => {
  await call("link_project_stores", { app_id: "12", play_package_name: "trips" });
  // The app id would do, but `trips` is no package name. Both must be checked before either is
  // written, or half of the call would take effect.
  expect(setProjectAscAppId).not.toHaveBeenCalled();
  expect(await call("link_project_stores")).toMatchObject({
    content: [{ text: "Error: Missing required argument: app_id or play_package_name" }],
  });
});
