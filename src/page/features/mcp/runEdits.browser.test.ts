/*
 * Runs agents' calls through `runMcpCall` against a stubbed host and checks what becomes of the
 * project. While `mcpApp.open` is set, edits land in the editor's store and can be undone;
 * otherwise the project is read from the host and saved through `saveProject`. Several tests let
 * the user act inside a host function, which is a moment when the call is under way but has not
 * landed. The mocks are shared by all tests, so they are reset before each.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { newId } from "#domain/core/newId.ts";
import { DocumentEncoder } from "#domain/document/DocumentEncoder.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import { Project } from "#domain/project/Project.ts";
import { createResourceLoader } from "#render/resources/ResourceLoader.ts";
import { makeDocument, makeLocaleState, makeRow, makeShape } from "#test/documents.ts";
import { openDocument, undoSteps } from "#test/editor/openStore.ts";
import { openProject as openEditor } from "#page/features/editor/openProject.ts";
import { libraryVersion } from "#page/lib/libraryVersion.ts";
import { mcpApp } from "./mcpApp.ts";
import { runMcpCall } from "./runMcpCall.ts";

const project = Project.make("Trips", newId());
const rowId = newId();
const picture = makeShape({ id: newId(), type: "image", imageFileName: "a.png" });
const document = makeDocument([makeRow({ id: rowId, shapes: [picture] })]);

const saveProject = vi.fn<typeof host.saveProject>();
const copyProjectResources = vi.fn<typeof host.copyProjectResources>();

beforeEach(() => {
  saveProject.mockReset().mockResolvedValue({});
  // By default each copy is reported under the name it was to get, which the edit takes as
  // success. A test that answers with an empty list makes the copying fail.
  copyProjectResources
    .mockReset()
    .mockImplementation(async (_, copies) => copies.map(({ to }) => to));
  vi.stubGlobal("host", {
    readProjectIndex: async () => ({ projects: [Project.encode(project)] }),
    readProject: async () => DocumentEncoder.projectJson(document),
    readTranslations: async () => ({}),
    listProjectResources: async () => [],
    saveProject,
    copyProjectResources,
  });
  // Vitest runs the returned function after each test. A project left in `mcpApp.open` would send
  // the tests of closed projects down the editor's path.
  return () => {
    mcpApp.open = undefined;
    vi.unstubAllGlobals();
  };
});

/**
 * `data` is only what the store holds; the host's `readProject` goes on answering with `document`.
 */
function openProject(data = document) {
  const { store } = openDocument(data);
  const loader = createResourceLoader(project.id, async () => []);
  mcpApp.open = { project, store, loader };
  return store;
}

/**
 * Gives the structured answer if there is one, else the first text. So a refused call can be
 * compared as a string that begins with "Error: ".
 */
async function call(name: string, args: Readonly<Record<string, unknown>> = {}) {
  const { content, structuredContent } = await runMcpCall({ callId: "1", name, arguments: args });
  return structuredContent ?? (content[0]?.type === "text" ? content[0].text : undefined);
}

const operation = (tool: string, args?: Readonly<Record<string, unknown>>) => ({
  tool,
  arguments: args,
});

test("a batch is one step of the open project, which undo names", async () => {
  const store = openProject();
  // "$0" stands for the row that the first operation adds, so the second can name it before its id
  // is known. The label "New" on the second row shows that it was resolved.
  const operations = [
    operation("add_row"),
    operation("update_row", { row_id: "$0", label: "New" }),
  ];
  const row_id = expect.any(String) as string;
  expect(await call("batch", { operations })).toEqual({ results: [{ row_id }, { row_id }] });
  expect(store.getState().document.rows.map(({ label }) => label)).toEqual(["Row", "New"]);
  expect(undoSteps(store)).toEqual(["Batch Edit"]);

  expect(await call("undo")).toEqual({ undone: "Batch Edit", can_undo: false, can_redo: true });
  // `toBe` asks for the very same object: undo puts the earlier document back and doesn't build an
  // equal one.
  expect(store.getState().document).toBe(document);
  expect(await call("undo")).toBe("Error: Nothing to undo");
  expect(await call("redo")).toEqual({ redone: "Batch Edit", can_undo: true, can_redo: false });
});

test("undo names the step that it undid, not the one that was last when it was asked", async () => {
  const store = openProject();
  store.getState().renameRow(rowId, "By hand");
  copyProjectResources.mockImplementation(async (_, copies) => {
    // The undo is asked for while the files are copied, when "Edit Row Label" is still the last
    // step. It isn't awaited here, because it waits for the duplication, which in turn waits for
    // this callback.
    undone = call("undo");
    return copies.map(({ to }) => to);
  });
  // The callback above may set this though it is declared later, as it runs only within the call
  // below.
  let undone: ReturnType<typeof call> | undefined;
  await call("duplicate_row", { row_id: rowId });
  expect(await undone).toMatchObject({ undone: "Duplicate Row" });
  expect(undoSteps(store)).toEqual(["Edit Row Label"]);
});

test("files are written once, though the user edits on and the step lands on what there is then", async () => {
  const store = openProject();
  copyProjectResources.mockImplementation(async (_, copies) => {
    // The rename comes after the batch was staged and before it lands. The copy must then be made
    // from the renamed row, hence "By hand copy", without its file being copied again.
    store.getState().renameRow(rowId, "By hand");
    return copies.map(({ to }) => to);
  });
  const copy = operation("duplicate_row", { row_id: rowId });
  await call("batch", { operations: [copy, operation("update_row", { row_id: "$0" })] });
  const { rows } = store.getState().document;
  expect(rows.map(({ label }) => label)).toEqual(["By hand", "By hand copy"]);
  // The name that the document ends up with has to be the one the file was copied to, even though
  // the edit was staged on an older document.
  const copied = { from: "a.png", to: rows[1]!.shapes[0]!.imageFileName };
  expect(copyProjectResources).toHaveBeenCalledExactlyOnceWith(project.id, [copied]);
});

test("nothing of a batch lands when one operation fails, or a file", async () => {
  const store = openProject();
  const copy = operation("duplicate_row", { row_id: rowId });
  // The first two operations are valid and only the third fails, so this shows that no file is
  // copied before the whole batch has been staged.
  expect(
    await call("batch", { operations: [copy, copy, operation("delete_row", { row_id: "$9" })] }),
  ).toBe(
    "Error: Invalid argument 'operations[2].arguments.row_id': $9 refers to an operation that has not run yet",
  );
  expect(copyProjectResources).not.toHaveBeenCalled();

  // Now every operation is staged, but the empty list reports no copied file, and the failure
  // comes from writing.
  copyProjectResources.mockResolvedValue([]);
  expect(await call("batch", { operations: [copy] })).toBe(
    "Error: Some of the duplicated shapes' image files could not be copied",
  );
  expect(store.getState().document).toBe(document);
  expect(undoSteps(store)).toEqual([]);
});

test("a picture that can't be written is told, and nothing names it", async () => {
  // The bytes have to be a real PNG: a file that can't be decoded would fail before the write that
  // is tested here.
  const canvas = new OffscreenCanvas(60, 40);
  canvas.getContext("2d")!.fillRect(0, 0, 60, 40);
  const bytes = new Uint8Array(await (await canvas.convertToBlob()).arrayBuffer());
  // These functions go onto this test's stub only, since `beforeEach` makes a new one.
  Object.assign(host, {
    readMcpFile: async () => bytes,
    writeProjectResource: () => Promise.reject(new Error("The disk is full")),
  });
  const store = openProject();
  const args = { shape_id: picture.id, image_path: "/sky.png" };
  expect(await call("replace_image", args)).toBe("Error: The disk is full");
  expect(store.getState().document).toBe(document);
});

test.each([
  ["import_screenshots", { row_id: rowId, paths: ["/agent.png"] }],
  ["replace_image", { shape_id: picture.id, image_path: "/agent.png" }],
])("what the user drops on a device during an agent's %s stays", async (tool, args) => {
  const surface = new OffscreenCanvas(60, 40);
  surface.getContext("2d")!.fillRect(0, 0, 60, 40);
  const photo = await surface.convertToBlob();
  const bytes = new Uint8Array(await photo.arrayBuffer());
  // The device starts with "a.png", so that the old picture can be told from the user's and the
  // agent's at the end.
  const phone = { ...picture, type: "device", screenshotFileName: "a.png" } as const;
  const store = openProject(makeDocument([makeRow({ id: rowId, shapes: [phone] })]));
  const { setShapeImage } = store.getState();
  const agents: string[] = [];
  let dropped: Promise<void> | undefined;
  Object.assign(host, {
    async readMcpFile() {
      const pause = () => new Promise((resolve) => setTimeout(resolve, 100));
      await pause();
      // The drop falls between two pauses, so it happens after the call began and before the
      // agent's bytes arrive. The drop isn't awaited here, so that reading the file doesn't depend
      // on it.
      dropped = setShapeImage(rowId, phone.id, photo);
      await pause();
      return bytes;
    },
    writeProjectResource: async (_: string, fileName: string) => void agents.push(fileName),
  });
  await call(tool, args);
  await dropped;
  const { screenshotFileName } = store.getState().document.rows[0]!.shapes[0]!;
  // The agent's file is written once, yet the shape names neither it, nor the old picture, nor
  // none at all. That leaves the user's.
  expect(agents).toHaveLength(1);
  expect([undefined, "a.png", ...agents]).not.toContain(screenshotFileName);
});

test("texts are fitted in the font that draws them, also with its first Russian letters", async () => {
  // The widths run from 500 to 1190 in steps of 30. Text measured in another font could fit one
  // width by chance, but hardly all 24.
  const shapes = Array.from({ length: 24 }, (_, index) =>
    makeShape({
      id: newId(),
      type: "text",
      text: "Plan",
      width: 500 + 30 * index,
      height: 160,
      fontSize: 80,
    }),
  );
  openProject(makeDocument([makeRow({ shapes })], makeLocaleState(["en", "ru"])));
  const text = "Планируйте каждую поездку вместе с друзьями";
  const entries = shapes.map(({ id }) => ({ shape_id: id, locale_code: "ru", text }));
  const fitted = await call("set_translations", { entries });
  expect(fitted).toMatchObject({ results: shapes.map(() => ({ auto_fit: {} })) });
  // By the second call the Russian letters have been used already. Equal answers mean that the
  // first call didn't measure before they were loaded.
  expect(await call("set_translations", { entries })).toEqual(fitted);
});

test("a translation with letters that no font has is named as such", async () => {
  const shape = makeShape({ id: newId(), type: "text", text: "Plan", width: 900, height: 300 });
  openProject(makeDocument([makeRow({ shapes: [shape] })], makeLocaleState(["en", "de", "ja"])));
  const entry = { shape_id: shape.id, locale_code: "de", text: "Planen" };
  // The code point lies in a private use area, to which Unicode assigns no character.
  const entries = [entry, { ...entry, locale_code: "ja", text: "\u{F1234}" }];
  const { results } = (await call("set_translations", { entries })) as {
    readonly results: object[];
  };
  expect(results.map((result) => "missing_letters" in result)).toEqual([false, true]);
  // Moving the shape doesn't touch its texts, but the answer still names the locale whose letters
  // are missing.
  expect(await call("update_shape", { shape_id: shape.id, x: 5 })).toMatchObject({
    missing_letters_locales: ["ja"],
  });
});

test("an agent is told of what the user has asked for, also while its files are copied", async () => {
  const { store, host: files } = openDocument(document);
  mcpApp.open = { project, store, loader: createResourceLoader(project.id, async () => []) };
  // `setTimeout` passes its third argument on to `resolve`, so the copying ends after 100 ms with
  // an empty list.
  files.copyResources = () => new Promise((resolve) => setTimeout(resolve, 100, []));
  store.getState().selectShape(rowId, picture.id);
  // The duplication is under way and not awaited when the agent asks. Two shapes in the answer
  // show that the snapshot waited for it.
  store.getState().duplicateSelection();
  const told = await call("get_project", { project_id: project.id });
  expect(told).toMatchObject({ rows: [{ shapes: [{}, {}] }] });
});

test("an edit of a project that isn't open is saved at once, and told to who shows the library", async () => {
  const before = libraryVersion.getState();
  // The id is given in lower case, and the save must still go out under the id as the project has
  // it.
  const args = { project_id: project.id.toLowerCase(), row_id: rowId, label: "Saved" };
  expect(await call("update_row", args)).toMatchObject({ id: rowId, index: 0, label: "Saved" });
  // Takes the id and the JSON from the first save.
  const [[id, json]] = saveProject.mock.calls as [[string, string]];
  expect(id).toBe(project.id);
  const saved = ProjectData.decode(JSON.parse(json));
  expect(saved).toMatchObject({ name: "Trips", rows: [{ label: "Saved" }] });
  expect(saved.modifiedAt).toBeGreaterThan(0);
  expect(libraryVersion.getState()).toBeGreaterThan(before);
});

test("what such a save tells of other programs is told to the user who opens the project", async () => {
  saveProject.mockResolvedValueOnce({ notice: "Hallo gave way" });
  await call("add_row", { project_id: project.id });
  const loader = createResourceLoader(project.id, async () => []);
  const opened = () => openEditor(project.id, project.name, loader);
  // The notice is handed over at the first opening and is gone at the second, so the user isn't
  // told twice.
  expect((await opened()).getState().notices).toEqual(["Hallo gave way"]);
  expect((await opened()).getState().notices).toBeUndefined();
});

test("an edit doesn't overwrite a project that was opened meanwhile", async () => {
  copyProjectResources.mockImplementation(async (_, copies) => {
    // The project opens while the files are copied: after the edit was staged on the host's data,
    // and before it is saved. Saving now would put that older data under the open editor.
    openProject();
    return copies.map(({ to }) => to);
  });
  expect(await call("duplicate_row", { project_id: project.id, row_id: rowId })).toBe(
    "Error: Trips was opened in the app while this edit was in progress. Retry it.",
  );
  expect(saveProject).not.toHaveBeenCalled();
});

test.each([
  ["add_row", {}, "No project is open in the app — pass project_id (from list_projects)"],
  ["add_row", { project_id: "x" }, "Invalid argument 'project_id': not a UUID: x"],
  ["undo", {}, "No project is open in the app"],
  ["undo", { project_id: project.id }, /^Error: Only the project open in the app has an undo/],
  ["batch", { operations: [] }, "Missing required argument: operations"],
  ["set_translations", {}, "Missing required argument: entries"],
  [
    "batch",
    { operations: [operation("add_row"), operation("list_projects")] },
    "Invalid argument 'operations[1].tool': list_projects is not an editing tool",
  ],
  [
    "batch",
    { operations: [operation("add_row", { project_id: null })] },
    "Invalid argument 'operations[0].arguments.project_id': set project_id on the batch, not on an operation",
  ],
  [
    "batch",
    { operations: [operation("delete_row", { row: 1 })] },
    "Invalid argument 'operations[0].arguments.row': unknown argument; accepted: project_id, row_id",
  ],
])("%s refuses %j", async (name, args, message) => {
  // `toMatch` looks for a string anywhere in the answer, so the messages leave out "Error: "; the
  // regular expression is anchored and includes it.
  expect(await call(name, args)).toMatch(message);
});
