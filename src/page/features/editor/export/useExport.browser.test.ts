/*
 * Drives the useExport hook, with a real store and a mocked host, through the life of an export:
 * folder dialog, writes, finish and notice. Tests hold a host promise open, or make it reject, to
 * look at the state in between. The arguments of finishExport tell whether the folder was kept,
 * and the hook's state and the notices tell what the user learns.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { renderHook } from "vitest-browser-react";
import { makeDocument, makeRow } from "#test/documents.ts";
import { loaded } from "#test/drawing/resources.ts";
import { noFiles } from "#test/editor/noFiles.ts";
import { unfinishedWork } from "#page/lib/unfinishedWork.ts";
import type { EncodedImage } from "#shared/EncodedImage.ts";
import { inEnglish } from "#test/inEnglish.ts";
import type { EditorHost } from "../store/EditorHost.ts";
import { createEditorStore } from "../store/EditorStore.ts";
import type { ExportResources } from "./exportSession.ts";
import { notifyFinished, useExport } from "./useExport.ts";

/**
 * Its one byte is no readable picture; row jobs hand it to the host without decoding it.
 */
const IMAGE: EncodedImage = { format: "jpeg", bytes: new Uint8Array([1]) };
const session = { exportId: "1", folder: "/exports/Trips rows" };
/**
 * The return type of beginExport is widened to null so that a test can answer as a cancelled
 * dialog does.
 */
const exporting = {
  beginExport: vi.fn(async (_name: string): Promise<typeof session | null> => session),
  writeExportFile: vi.fn(async (..._values: unknown[]) => {}),
  finishExport: vi.fn(async (..._values: unknown[]) => {}),
  notify: vi.fn(),
};
/**
 * The host is given texts still to be translated, so they are turned into English before they are
 * compared.
 */
const notices = () => inEnglish(exporting.notify.mock.calls);

beforeEach(() => {
  vi.stubGlobal("host", exporting);
  vi.spyOn(console, "error").mockImplementation(() => {});
});
afterEach(() => {
  vi.restoreAllMocks();
  vi.clearAllMocks();
});

async function openExporter(files: EditorHost = noFiles) {
  const document = makeDocument([
    makeRow({ templateCount: 2, templateWidth: 4, templateHeight: 8 }),
  ]);
  const store = createEditorStore(document, "Trips", files);
  const resources: ExportResources = { ...loaded(), keepActive: (work) => work() };
  // The exporter is the object of the first render and stays usable, because its functions work
  // through a ref and a state setter that don't change between renders. The state does change, so
  // it is read from the latest render.
  const { result, unmount } = await renderHook(() => useExport("Trips", store, resources));
  const state = () => result.current.state;
  return { exporter: result.current, state, unmount, store };
}

/**
 * A row job that draws nothing and reports the given names as missing pictures.
 */
const job = (fileName: string, ...missing: string[]) => ({
  fileName,
  render: async () => ({ image: IMAGE, missing }),
});

test("the whole project is drawn, written and announced with its folder", async () => {
  const { exporter, state } = await openExporter();
  exporter.start("png");
  await expect.poll(() => state().kind).toBe("done");
  expect(state()).toEqual({ kind: "done", written: 2, unrenderable: [], folder: session.folder });
  expect(exporting.beginExport).toHaveBeenCalledWith("Trips");
  // Skips the export's id and keeps the path of each write; a path is a list of parts, here with
  // the file name alone.
  expect(exporting.writeExportFile.mock.calls.map(([, paths]) => paths)).toEqual([
    ["01_Row_en.png"],
    ["02_Row_en.png"],
  ]);
  // The first true keeps the folder. The second is the setting to open it on success, which is
  // passed on for failures too.
  expect(exporting.finishExport).toHaveBeenCalledWith("1", true, true);
  expect(notices()).toEqual([["Export complete", "2 screenshots exported · Trips"]]);
  exporter.dismiss();
  await expect.poll(() => state().kind).toBe("idle");
});

test("an export begins with the edits that still wait for files", async () => {
  let listed = (_: readonly string[]) => {};
  const { exporter, state, store } = await openExporter({
    ...noFiles,
    pruneImages: async () => [],
    // Leaves the cleanup waiting for its listing until the test calls listed, so the rename made
    // meanwhile has something to wait behind.
    listResources: () => new Promise((resolve) => (listed = resolve)),
  });
  void store.getState().cleanupResources();
  store.getState().renameRow("row", "Late");
  exporter.start("png");
  // Running is reached before the edits are finished: onStart fires once the folder exists, and
  // only then are the edits awaited.
  await expect.poll(() => state().kind).toBe("running");
  listed([]);
  await expect.poll(() => state().kind).toBe("done");
  // The plan is made a second time after the edits have settled, so the file carries the new
  // label.
  expect(exporting.writeExportFile.mock.calls[0]?.[1]).toEqual(["01_Late_en.png"]);
});

test("a second export is ignored while the folder is asked for, and cancelling there changes nothing", async () => {
  const { exporter, state } = await openExporter();
  exporter.startRows("rows", [job("01.png", "a.png"), job("02.png", "b.png", "a.png")]);
  await expect.poll(() => state().kind).toBe("done");
  const banner = state();
  // Of "a.png", "b.png" and "a.png" again, each name is kept once, in the order in which it first
  // turned up.
  expect(banner).toMatchObject({ unrenderable: ["a.png", "b.png"] });

  let answer = (_: null) => {};
  // Keeps the folder dialog open until the test answers it.
  exporting.beginExport.mockImplementationOnce(() => new Promise((resolve) => (answer = resolve)));
  exporter.startRows("rows", [job("01.png")]);
  exporter.start("png");
  // One call is from the finished export and one from the open dialog; start("png") added none. No
  // wait is needed, as startRows reaches the host within the same turn.
  expect(exporting.beginExport).toHaveBeenCalledTimes(2);
  answer(null);
  // Lets the pending promise steps run, among them the one that frees the exporter for the next
  // export.
  await new Promise((resolve) => setTimeout(resolve));
  // The very same object: a cancelled dialog sets no state, so the earlier banner stays.
  expect(state()).toBe(banner);
  // That call belongs to the first export. Without a session there is no id to finish.
  expect(exporting.finishExport).toHaveBeenCalledOnce();
  exporter.startRows("rows", [job("01.png")]);
  expect(exporting.beginExport).toHaveBeenCalledTimes(3);
  await expect.poll(() => state()).toMatchObject({ written: 1 });
});

test("cancelling removes the export, even while its last file is written", async () => {
  const { exporter, state } = await openExporter();
  // Cancels from within the only write, which still succeeds. The check after the loop of jobs is
  // what turns this into an abort.
  exporting.writeExportFile.mockImplementationOnce(async () => exporter.cancel());
  exporter.startRows("rows", [job("01.png")]);
  await expect.poll(() => exporting.finishExport.mock.calls).toEqual([["1", false, true]]);
  await expect.poll(() => state().kind).toBe("idle");
  expect(exporting.notify).not.toHaveBeenCalled();
});

test("an export holds its project, and ends with the screen that shows its progress", async () => {
  const { exporter, state, unmount } = await openExporter();
  // Holds the first write open while the screen goes away.
  let written = () => {};
  exporting.writeExportFile.mockImplementationOnce(
    () => new Promise((resolve) => (written = resolve)),
  );
  exporter.startRows("rows", [job("01.png"), job("02.png")]);
  await expect.poll(() => state().kind).toBe("running");
  expect(unfinishedWork()?.title).toBe("Exporting");
  await unmount();
  expect(unfinishedWork()).toBeUndefined();
  // The abort doesn't interrupt a write under way. The signal is looked at before the next job, so
  // the cleanup comes only after this write has ended.
  written();
  await expect.poll(() => exporting.finishExport.mock.calls).toEqual([["1", false, true]]);
});

test("an export whose files have gone by its end is no success", async () => {
  const { exporter, state } = await openExporter();
  // Rejects just the first finish, the one that would keep the folder. The error leads to a second
  // call that drops it, and that one succeeds.
  exporting.finishExport.mockRejectedValueOnce(new Error("They are gone"));
  exporter.startRows("rows", [job("01.png")]);
  await expect.poll(state).toEqual({ kind: "failed", message: "They are gone" });
  expect(exporting.finishExport).toHaveBeenLastCalledWith("1", false, true);
});

test("a failure is told with its reason and leaves no folder", async () => {
  const { exporter, state } = await openExporter();
  exporting.writeExportFile.mockRejectedValueOnce(new Error("The disk is full"));
  // The cleanup fails as well, but its error is only logged: the state and the notice keep the
  // reason that came first.
  exporting.finishExport.mockRejectedValueOnce(new Error("It is busy"));
  exporter.startRows("rows", [job("01.png"), job("02.png")]);
  await expect.poll(state).toEqual({ kind: "failed", message: "The disk is full" });
  // The second job is never written, as the first failure ends the loop.
  expect(exporting.writeExportFile).toHaveBeenCalledOnce();
  expect(exporting.finishExport).toHaveBeenCalledWith("1", false, true);
  expect(notices()).toEqual([["Export failed", "The disk is full"]]);
});

// A blank name leaves out the project's part of the text. With unreadable pictures the notice
// speaks of them alone, so neither the 3 nor "Trips" appears in it.
test.each([
  [1, "", 0, "Export complete", "1 screenshot exported"],
  [3, "Trips", 1, "Export finished with blank frames", "1 image file could not be read"],
  [3, "Trips", 2, "Export finished with blank frames", "2 image files could not be read"],
])("announces %d screenshots of %j with %d unreadable pictures", (count, name, bad, ...texts) => {
  notifyFinished(count, name, bad);
  expect(notices()).toEqual([texts]);
});
