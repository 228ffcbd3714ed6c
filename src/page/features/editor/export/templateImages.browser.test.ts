/*
 * Runs the image saves of templateImages against a real editor store, with the global host
 * replaced by two mocks that stand for the file dialog and the write. Edits are made inside the
 * mocked dialog or while the write hangs, which shows at what moment the document is read for
 * drawing. The outcome is judged by what reaches finishImageSave, by the store's editError and by
 * what flush answers. Where pixels or sizes matter, the encoded picture is decoded again.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { CodableColor } from "#domain/document/fills/CodableColor.ts";
import type { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import type { EncodedImage } from "#shared/EncodedImage.ts";
import { makeDocument, makeRow, makeShape } from "#test/documents.ts";
import { decoded } from "#test/drawing/pixels.ts";
import { loaded } from "#test/drawing/resources.ts";
import { noFiles } from "#test/editor/noFiles.ts";
import { createEditorStore, type EditorStore } from "../store/EditorStore.ts";
import type { ExportResources } from "./exportSession.ts";
import { rowExportJobs, saveRowImage, saveTemplatePng, stitchedRow } from "./templateImages.ts";

const RED = CodableColor.make(1, 0, 0);
const BLUE = CodableColor.make(0, 0, 1);
/**
 * Resources whose keepActive merely runs its work; a test that cares about the fonts puts its own
 * in place.
 */
const nothing: ExportResources = { ...loaded(), keepActive: (work) => work() };

/**
 * A string from beginImageSave is the id that finishImageSave must get back, while null would be a
 * cancelled dialog. Finishing without an image ends the save with nothing to write.
 */
const saving = {
  beginImageSave: vi.fn(async (_name: string): Promise<string | null> => "save"),
  finishImageSave: vi.fn(async (_id: string, _image?: EncodedImage) => {}),
};

beforeEach(() => {
  vi.stubGlobal("host", saving);
  vi.spyOn(console, "error").mockImplementation(() => {});
});
// The host mocks outlive a single test, so their recorded calls are cleared, or a check such as
// "not called" would count those of the test before.
afterEach(() => {
  vi.restoreAllMocks();
  vi.clearAllMocks();
});

/** Two screenshots of 10 by 20, the left half of the first red and that of the second blue. */
function twoColours(fields: Partial<ScreenshotRow> = {}): ScreenshotRow {
  // Shapes are placed in the row's coordinates, not in those of a screenshot: the second half
  // starts at x = 10, where the second screenshot begins.
  const half = (index: number, colorData: CodableColor) =>
    makeShape({ x: index * 10, y: 0, width: 5, height: 20, colorData });
  return makeRow({
    templateCount: 2,
    templateWidth: 10,
    templateHeight: 20,
    shapes: [half(0, RED), half(1, BLUE)],
    ...fields,
  });
}

function open(...rows: ScreenshotRow[]): EditorStore {
  return createEditorStore(makeDocument(rows), "Trips", noFiles);
}

test("a row's screenshots stand side by side in whole pixels", async () => {
  // Each screenshot's width is rounded before it is multiplied: 10.4 becomes 10, and two make 20.
  // Rounding the sum of 20.8 instead would give 21.
  const { image } = await stitchedRow(twoColours({ templateWidth: 10.4 }), "en", nothing);
  const { data, width, height } = await decoded(image);
  expect([width, height]).toEqual([20, 20]);
  // Reads the pixels at x = 2, 7, 12 and 17 of the top line, at four bytes a pixel. Each lies
  // inside one of the four halves, away from edges that could be blended.
  const line = Array.from({ length: 4 }, (_, quarter) =>
    [...data.subarray((quarter * 5 + 2) * 4, (quarter * 5 + 3) * 4)].join(),
  );
  const white = "255,255,255,255";
  expect(line).toEqual(["255,0,0,255", white, "0,0,255,255", white]);
});

test("a row too wide for one picture says so before it asks for a file", async () => {
  // One pixel more than the widest strip of 32,767, with a single screenshot so that the count
  // adds nothing.
  const store = open(makeRow({ templateCount: 1, templateWidth: 32_768 }));
  await saveRowImage(store, nothing, "row", "en");
  expect(saving.beginImageSave).not.toHaveBeenCalled();
  expect(store.getState().editError).toBe(
    "Couldn't save the row image: The row is too wide to save as one image.",
  );
});

test("a saved screenshot shows the edits made until then, and counts its missing pictures", async () => {
  const picture = makeShape({ type: "image", imageFileName: "gone.png", width: 5, height: 5 });
  const store = open(twoColours({ shapes: [picture] }));
  const [, second] = store.getState().document.rows[0]!.templates;
  // The edit falls between the choice of the default name and the drawing, because the host is
  // asked for the file before anything is rendered.
  saving.beginImageSave.mockImplementationOnce(async () => {
    store.getState().moveTemplate("row", second!.id, false);
    return "save";
  });
  await saveTemplatePng(store, nothing, "row", second!.id, "en");
  // The name keeps the position from before the dialog: index 1 gives "screenshot-2", although the
  // screenshot has been moved since.
  expect(saving.beginImageSave).toHaveBeenCalledWith("screenshot-2");
  const [id, saved] = saving.finishImageSave.mock.lastCall!;
  expect(id).toBe("save");
  expect(await decoded(saved!)).toMatchObject({ width: 10, height: 20 });

  // Read again from the store, since the move has changed which screenshot is second.
  const [, first] = store.getState().document.rows[0]!.templates;
  await saveTemplatePng(store, nothing, "row", first!.id, "en");
  expect(store.getState().editError).toBe(
    "Saved the screenshot, but 1 image file(s) were missing and left blank.",
  );
});

test("what is saved of a project is drawn with its fonts, though the project was left", async () => {
  const store = open(twoColours());
  let isKept = false;
  const drawnWithFonts: boolean[] = [];
  const resources: ExportResources = {
    ...nothing,
    // Notes at each load whether the fonts are held at that moment; void drops the new length that
    // push returns.
    load: async () => void drawnWithFonts.push(isKept),
    keepActive: async (work) => {
      isKept = true;
      // The flag falls only when the whole work has settled, so it covers the dialog, the drawing
      // and the write.
      return await work().finally(() => (isKept = false));
    },
  };
  await saveRowImage(store, resources, "row", "en");
  expect(drawnWithFonts).toEqual([true, true]);
  expect(isKept).toBe(false);
});

test("a project is left only after its picture is saved, and stays when that failed", async () => {
  const store = open(twoColours());
  let fail = (_: Error) => {};
  // Hands the promise's reject function to the test, which keeps the write open until fail is
  // called.
  saving.finishImageSave.mockImplementationOnce(() => new Promise((_, reject) => (fail = reject)));
  void saveRowImage(store, nothing, "row", "en");
  // Once the write has been asked for, onStart has already run and registered the save with
  // flushAfter. A flush before that would have nothing to wait for.
  await expect.poll(() => saving.finishImageSave.mock.calls).toHaveLength(1);
  const saved = vi.fn();
  const leaving = store.getState().flush().then(saved);
  // Gives a flush that doesn't wait the time to resolve, so that the next check can catch it.
  await new Promise((resolve) => setTimeout(resolve, 20));
  expect(saved).not.toHaveBeenCalled();
  fail(new Error("The disk is full"));
  await leaving;
  // The failed save makes the flush answer false, which keeps the user in the project.
  expect(saved).toHaveBeenCalledWith(false);
  expect(store.getState().editError).toBe("Couldn't save the row image: The disk is full");
  // The failure counts only for those who waited for it; a later flush isn't held back by it.
  expect(await store.getState().flush()).toBe(true);
});

test("a screenshot that is gone when its dialog closes writes nothing and says nothing", async () => {
  const store = open(twoColours());
  const [first] = store.getState().document.rows[0]!.templates;
  saving.beginImageSave.mockImplementationOnce(async () => {
    store.getState().removeTemplate("row", first!.id);
    return "save";
  });
  await saveTemplatePng(store, nothing, "row", first!.id, "en");
  // The save is still finished, without an image, so that the host can close the id it gave out.
  // The undefined result then skips both the missing pictures' message and the error.
  expect(saving.finishImageSave.mock.calls).toEqual([["save", undefined]]);
  expect(store.getState().editError).toBeUndefined();
});

test("a row export numbers its files, draws each row as it is by then, and fails for one that is gone", async () => {
  const store = open(twoColours({ id: "a", label: "" }), twoColours({ id: "b", label: "Hero" }));
  const render = vi.fn(async () => ({
    image: { format: "jpeg", bytes: new Uint8Array() } as const,
    missing: [],
  }));
  // File names are fixed here, from each row's label and place: an empty label leaves the bare
  // number "01.png".
  const jobs = rowExportJobs(store, store.getState().document.rows, "en", render);
  expect(jobs.map(({ fileName }) => fileName)).toEqual(["01.png", "02_Hero.png"]);
  store.getState().renameRow("b", "Late");
  const { signal } = new AbortController();
  await jobs[1]!.render(signal);
  // The first argument is looked up by id when the job runs and has the new label; the second is
  // the row as it was handed in.
  expect(render).toHaveBeenCalledWith(
    expect.objectContaining({ label: "Late" }),
    expect.objectContaining({ label: "Hero" }),
    signal,
  );
  store.getState().deleteRow("a");
  await expect(jobs[0]!.render()).rejects.toThrow("The row is gone.");
});
