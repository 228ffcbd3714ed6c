/** What the user does while files are being copied, written or saved. */
import { expect, test, vi } from "vitest";

import { DocumentEditing } from "#domain/canvas/DocumentEditing.ts";
import type { Size } from "#domain/core/geometry.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { makeDocument, makeLocaleState, makeRow } from "#test/documents.ts";
import {
  box,
  openDocument,
  ROW,
  shapesOf,
  undoSteps,
  useFakeTimers,
} from "#test/editor/openStore.ts";
import { finishEdits } from "../export/finishEdits.ts";

useFakeTimers();

const picture = box("picture", 0, { type: "image", imageFileName: "a.png" });
const star = box("star", 300);
const title = box("title", 600, { type: "text", text: "Hello" });
const faded = (shape: CanvasShapeModel) => ({ ...shape, opacity: 0.5 });

const PHOTO = new Blob(["photo"]);
const QUICK = new Blob(["icon"]);
const DAMAGED = new Blob(["half a photo"]);
const SVG = '<svg xmlns="http://www.w3.org/2000/svg"/>';
const LONG = 1000;
const OTHER_ROW = "other";

/** Photos take their time: first to be decoded, unless they are quick, then to be written. */
function openWithPhotos(shapes: readonly CanvasShapeModel[] = [picture, star, title]) {
  const languages = makeLocaleState(["en", "de"]);
  const row = makeRow({ id: ROW, shapes, templateWidth: 1000, templateCount: 3 });
  const opened = openDocument(makeDocument([row, makeRow({ id: OTHER_ROW })], languages));
  const { store, host } = opened;
  const later = () => new Promise<void>((resolve) => setTimeout(resolve, LONG));
  host.readPicture = async (file) => {
    if (file === PHOTO) await later();
    if (file === DAMAGED) throw new Error("the file is damaged");
    return { file, size: { width: 400, height: 200 } };
  };
  const files = new Map<string, Blob>();
  host.showUnwritten = (fileName, source) => {
    if (source && "file" in source) files.set(fileName, source.file);
  };
  vi.stubGlobal("Worker", PackingWorker);
  host.writeResource = later;
  const state = store.getState();
  const templateIds = () => store.getState().document.rows[0]!.templates.map(({ id }) => id);
  /** The photo is on the canvas, and not yet on the disk. */
  const decoded = () => vi.advanceTimersByTimeAsync(LONG);
  const shape = (id: string) => shapesOf(store).find((each) => each.id === id)!;
  /** What the picture shows in a language: a file that was brought, or the name of an older one. */
  const shown = (localeCode = "en") => {
    const { document } = store.getState();
    const name = DocumentEditing.shownPicture(document, shape("picture"), localeCode)!;
    return files.get(name) ?? name;
  };
  return { ...opened, state, templateIds, decoded, shape, shown };
}

/** Packs photos as the browser does, without looking at them. */
class PackingWorker {
  onmessage?: (event: { data: unknown }) => void;
  postMessage(file: Blob): void {
    setTimeout(() => this.onmessage?.({ data: [file] }), 1);
  }
  terminate(): void {}
}

type OpenedWithPhotos = ReturnType<typeof openWithPhotos>;

const background = ({ store }: OpenedWithPhotos) =>
  store.getState().document.rows[0]!.backgroundImageConfig;

/** What is done while a photo is being decoded, and what the document has in the end. */
const MEANWHILE: Readonly<
  Record<
    string,
    readonly [
      act: (opened: OpenedWithPhotos) => void,
      look: (opened: OpenedWithPhotos) => unknown,
      expected: unknown,
    ]
  >
> = {
  "a drawing that is chosen later for the background stays": [
    ({ state }) => {
      void state.setBackgroundImage(ROW, undefined, PHOTO);
      state.setBackgroundSvg(ROW, undefined, SVG);
    },
    (opened) => [background(opened).svgContent, background(opened).fileName],
    [SVG, undefined],
  ],
  "a background that is removed stays so": [
    ({ state }) => {
      state.setBackgroundSvg(ROW, undefined, SVG);
      void state.setBackgroundImage(ROW, undefined, PHOTO);
      state.removeBackgroundImage(ROW);
    },
    (opened) => [background(opened).svgContent, background(opened).fileName],
    [undefined, undefined],
  ],
  "a photo goes with the screenshot on which it was dropped": [
    ({ state, templateIds }) => {
      void state.addImageShape(ROW, { x: 1500, y: 400 }, PHOTO);
      state.moveTemplate(ROW, templateIds()[1]!, false);
    },
    ({ store }) => shapesOf(store).at(-1)!.x + shapesOf(store).at(-1)!.width / 2,
    500,
  ],
  "a photo for English stays English when the base language changes": [
    ({ state }) => {
      void state.setShapeImage(ROW, "picture", PHOTO);
      state.setBaseLocale("de");
    },
    ({ shape, store }) => [
      shape("picture").imageFileName,
      store.getState().document.localeState!.overrides["en"]?.["picture"]?.overrideImageFileName,
    ],
    ["a.png", expect.stringMatching(/^picture-en-/)],
  ],
  "a shape that is pressed stays selected, though it was so before": [
    ({ state }) => {
      state.selectShape(ROW, "star");
      void state.addImageShape(ROW, { x: 0, y: 0 }, PHOTO);
      state.pressShape(ROW, "star");
    },
    ({ store }) => [...store.getState().selection.shapeIds],
    ["star"],
  ],
  "a key deletes nothing that was selected before the photo": [
    ({ state }) => {
      state.selectShape(ROW, "star");
      void state.addImageShape(ROW, { x: 0, y: 0 }, PHOTO);
      state.deleteSelection();
    },
    ({ store }) => shapesOf(store).length,
    4,
  ],
  "an undo gives the photo up": [
    ({ state }) => {
      state.updateShape(ROW, "star", faded);
      void state.addImageShape(ROW, { x: 0, y: 0 }, PHOTO);
      state.selectShape(ROW, "star");
      state.copySelection();
      state.undo();
    },
    ({ store }) => [undoSteps(store), shapesOf(store).length],
    [["Edit Shape"], 3],
  ],
  "an undo gives it up, though a nudge before it could still go on": [
    ({ state }) => {
      state.selectShape(ROW, "star");
      state.nudge(7, 0);
      void state.addImageShape(ROW, { x: 0, y: 0 }, PHOTO);
      state.undo();
    },
    ({ store, shape }) => [undoSteps(store), shape("star").x],
    [["Move Shape"], 307],
  ],
  "a shape that is removed takes its photo along": [
    ({ state }) => {
      void state.setShapeImage(ROW, "picture", PHOTO);
      state.deleteShape(ROW, "picture");
    },
    ({ store }) => [undoSteps(store), shapesOf(store).length],
    [["Delete Shape"], 2],
  ],
  "an undo takes back what has been done since": [
    ({ state }) => {
      void state.addImageShape(ROW, { x: 0, y: 0 }, PHOTO);
      state.updateShape(ROW, "star", faded);
      state.undo();
    },
    ({ store, shape }) => [undoSteps(store), shape("star").opacity],
    [["Add Image"], 1],
  ],
};
test.each(Object.entries(MEANWHILE))("%s", async (_, [act, look, expected]) => {
  const opened = openWithPhotos();
  act(opened);
  await opened.decoded();
  expect(look(opened)).toEqual(expected);
});

/** What is done with several photos, what the device shows then in English and in German, and the steps. */
const SEVERAL: Readonly<
  Record<
    string,
    readonly [
      act: (opened: OpenedWithPhotos) => unknown,
      shown: readonly [unknown, unknown],
      steps: string,
    ]
  >
> = {
  "the photo that was chosen last for a place wins": [
    ({ state }) => {
      void state.setShapeImage(ROW, "picture", PHOTO);
      void state.setShapeImage(ROW, "picture", QUICK);
    },
    [QUICK, QUICK],
    "Assign Screenshot, Assign Screenshot",
  ],
  "a photo for a device comes on top of an earlier import": [
    ({ state }) => {
      void state.importScreenshots(ROW, [PHOTO]);
      void state.setShapeImage(ROW, "picture", QUICK);
    },
    [QUICK, QUICK],
    "Import Screenshots, Assign Screenshot",
  ],
  "so it does on what an agent has put there since": [
    ({ state }) => {
      void state.setShapeImage(ROW, "picture", PHOTO);
      return state.applyAgentEdit("Agent", (document) => ({
        data: DocumentEditing.updateShape(document, ROW, "picture", (shape) => ({
          ...shape,
          screenshotFileName: "agent.png",
        })),
        result: undefined,
        writeFiles: async () => {},
      }));
    },
    [PHOTO, PHOTO],
    "Agent, Assign Screenshot",
  ],
  "photos for two languages both come": [
    ({ state }) => {
      void state.setShapeImage(ROW, "picture", PHOTO);
      state.setActiveLocale("de");
      void state.setShapeImage(ROW, "picture", QUICK);
    },
    [PHOTO, QUICK],
    "Assign Screenshot, Assign Screenshot",
  ],
  "a damaged photo takes none before it along": [
    ({ state }) => {
      void state.setShapeImage(ROW, "picture", PHOTO);
      void state.setShapeImage(ROW, "picture", DAMAGED);
    },
    [PHOTO, PHOTO],
    "Assign Screenshot",
  ],
  "an undo gives up the newest that can still come": [
    async ({ state }) => {
      void state.setShapeImage(ROW, "picture", QUICK);
      await vi.advanceTimersByTimeAsync(0);
      void state.setShapeImage(ROW, "picture", PHOTO);
      void state.setShapeImage(ROW, "picture", DAMAGED);
      await vi.advanceTimersByTimeAsync(0);
      state.undo();
    },
    [QUICK, QUICK],
    "Assign Screenshot",
  ],
  "the next one doesn't wait for what was given up": [
    async ({ state }) => {
      void state.setShapeImage(ROW, "picture", PHOTO);
      state.undo();
      void state.setShapeImage(ROW, "picture", QUICK);
      await vi.advanceTimersByTimeAsync(0);
      state.renameRow(ROW, "Trips");
    },
    [QUICK, QUICK],
    "Assign Screenshot, Edit Row Label",
  ],
  "a later one that lands sooner in another row is undone first": [
    async ({ state }) => {
      void state.setShapeImage(ROW, "picture", PHOTO);
      void state.addImageShape(OTHER_ROW, { x: 0, y: 0 }, QUICK);
      await vi.advanceTimersByTimeAsync(0);
      state.undo();
    },
    [PHOTO, PHOTO],
    "Assign Screenshot",
  ],
  "one that was undone beside a slow one can be redone": [
    async ({ state }) => {
      void state.addImageShape(ROW, { x: 0, y: 0 }, PHOTO);
      void state.setShapeImage(ROW, "picture", QUICK);
      await vi.advanceTimersByTimeAsync(0);
      state.undo();
      state.redo();
    },
    [QUICK, QUICK],
    "Assign Screenshot, Add Image",
  ],
  "an earlier one that lands meanwhile isn't": [
    async ({ state }) => {
      void state.setShapeImage(ROW, "picture", PHOTO);
      await vi.advanceTimersByTimeAsync(LONG / 2);
      void state.addImageShape(OTHER_ROW, { x: 0, y: 0 }, PHOTO);
      await vi.advanceTimersByTimeAsync(LONG / 2);
      state.undo();
    },
    [PHOTO, PHOTO],
    "Assign Screenshot",
  ],
  "nor are words that a translator wrote": [
    ({ state }) => {
      state.renameRow(ROW, "Trips");
      void state.setShapeImage(ROW, "picture", PHOTO);
      const de = { stringUnit: { state: "translated", value: "Hallo" } };
      const strings = { title: { localizations: { de } } };
      const text = JSON.stringify({ sourceLanguage: "en", version: "1.0", strings });
      state.mergeTranslations({ text, version: "1" });
      state.undo();
    },
    ["a.png", "a.png"],
    "Edit Row Label",
  ],
  "what is typed meanwhile is, also once something has landed on it": [
    async ({ state }) => {
      void state.setShapeImage(ROW, "picture", PHOTO);
      state.beginTextEdit(ROW, "title");
      state.updateTextDraft("Hello you");
      void state.addImageShape(OTHER_ROW, { x: 0, y: 0 }, QUICK);
      await vi.advanceTimersByTimeAsync(0);
      state.undo();
      state.undo();
    },
    [PHOTO, PHOTO],
    "Assign Screenshot",
  ],
};
test.each(Object.entries(SEVERAL))("%s", async (_, [act, shown, steps]) => {
  const device = { ...picture, type: "device", screenshotFileName: "a.png" } as const;
  const opened = openWithPhotos([device, title]);
  await act(opened);
  await opened.decoded();
  expect([opened.shown("en"), opened.shown("de")]).toEqual(shown);
  expect(undoSteps(opened.store).join(", ")).toBe(steps);
});

/** An import can change the whole row. */
const AN_IMPORT = "an import";
const PLACES: Readonly<Record<string, (opened: OpenedWithPhotos, file: Blob) => unknown>> = {
  "a device": ({ state }, file) => state.setShapeImage(ROW, "picture", file),
  "another device": ({ state }, file) => state.setShapeImage(ROW, "other", file),
  "a fill": ({ state }, file) => state.setShapeFillImage(ROW, "star", file),
  "the row's background": ({ state }, file) => state.setBackgroundImage(ROW, undefined, file),
  "a screenshot's background": ({ state, templateIds }, file) =>
    state.setBackgroundImage(ROW, templateIds()[0], file),
  "a new shape": ({ state }, file) => state.addImageShape(ROW, { x: 0, y: 0 }, file),
  [AN_IMPORT]: ({ state }, file) => state.importScreenshots(ROW, [file]),
};
test.each(Object.entries(PLACES))(
  "a slow photo for %s holds back only others there",
  async (slow, bring) => {
    for (const [quick, bringToo] of Object.entries(PLACES)) {
      const opened = openWithPhotos([picture, { ...picture, id: "other" }, star]);
      void bring(opened, PHOTO);
      void bringToo(opened, QUICK);
      await vi.advanceTimersByTimeAsync(LONG / 2);
      const waits = slow === quick || [slow, quick].includes(AN_IMPORT);
      expect(undoSteps(opened.store), quick).toHaveLength(waits ? 0 : 1);
    }
  },
);

const COPY: Readonly<Record<string, (opened: OpenedWithPhotos) => void>> = {
  "Duplicate Row": ({ state }) => state.duplicateRow(ROW),
  "Ctrl+D": ({ state }) => {
    state.selectShape(ROW, "picture");
    state.duplicateSelection();
  },
  "an Alt-drag": ({ state }) => {
    state.beginDrag(ROW, "picture", true);
    state.updateDrag({ dx: 500, dy: 0 }, 0);
    state.endGesture();
  },
};
test.each(Object.entries(COPY))("%s copies a photo whose file isn't there yet", async (_, copy) => {
  const opened = openWithPhotos([box("picture", 0, { type: "image" })]);
  void opened.state.setShapeImage(ROW, "picture", PHOTO);
  await opened.decoded();
  copy(opened);
  const { rows } = opened.store.getState().document;
  const names = rows.flatMap(({ shapes }) => shapes.map(({ imageFileName }) => imageFileName));
  expect(names).toEqual([expect.any(String), expect.any(String)]);
  expect(new Set(names).size).toBe(2);
});

test("a photo can be cropped as soon as it shows", async () => {
  const { state, store, host, decoded, shape } = openWithPhotos([
    box("picture", 0, { type: "image" }),
  ]);
  const sizes = new Map<string, Size>();
  host.imageSize = (fileName) => sizes.get(fileName);
  host.showUnwritten = (fileName, source) => {
    if (source && "size" in source) sizes.set(fileName, source.size);
  };
  void state.setShapeImage(ROW, "picture", PHOTO);
  await decoded();
  state.beginImageCrop(ROW, "picture");
  state.beginDrag(ROW, "picture");
  expect(store.getState().gesture?.kind).toBe("cropPan");
  expect(shape("picture").x).toBe(0);
});

const BESIDE_TYPING: Readonly<Record<string, (opened: OpenedWithPhotos) => unknown>> = {
  "a dropped photo": ({ state }) => state.addImageShape(ROW, { x: 0, y: 0 }, PHOTO),
  "a dropped drawing": ({ state }) =>
    state.dropSvg(SVG, { width: 10, height: 10 }, { rowId: ROW, center: { x: 0, y: 0 } }),
  "a new project name": ({ state }) => {
    state.setProjectName("Other");
    return state.save();
  },
  "an agent's edit": ({ state }) =>
    state.applyAgentEdit("Agent", (document) => ({
      data: { ...document, palette: [] },
      result: undefined,
      writeFiles: async () => {},
    })),
  "an agent's undo": ({ state }) => expect(state.travel("undo")).rejects.toThrow("is writing"),
  "an export": ({ store }) => finishEdits(store),
};
test.each(Object.entries(BESIDE_TYPING))("%s leaves an open text open", async (_, act) => {
  const opened = openWithPhotos();
  const { state, store, decoded } = opened;
  state.updateShape(ROW, "star", faded);
  state.beginTextEdit(ROW, "title");
  state.updateTextDraft("Hello you");
  const { selection } = store.getState();
  const done = act(opened);
  await decoded();
  await decoded();
  await done;
  expect(store.getState().textEdit).toBeDefined();
  expect(store.getState().selection).toBe(selection);
});

test("an agent's undo leaves the sentence that the user writes into a new text", async () => {
  const { store } = openWithPhotos([]);
  const state = store.getState();
  const text = () => shapesOf(store)[0]?.text;
  state.insertShape("text", { rowId: ROW });
  const { id, text: placeholder } = shapesOf(store)[0]!;
  state.beginTextEdit(ROW, id);
  state.updateTextDraft("Plan each");
  await expect(state.travel("undo")).rejects.toThrow("is writing");
  state.updateTextDraft("Plan each of your journeys");
  state.commitTextEdit();
  expect(await state.travel("undo")).toBe("Edit Text");
  expect(text()).toBe(placeholder);
  await state.travel("redo");
  expect(text()).toBe("Plan each of your journeys");
});

test("an editor that was left changes and saves nothing, and says so to agents", async () => {
  const { store, host, saves } = openWithPhotos();
  const state = store.getState();
  state.updateShape(ROW, "star", faded);
  await state.flush();
  let stop = () => {};
  host.idleHands = () => new Promise((resolve) => (stop = resolve));
  const undone = state.travel("undo");
  await vi.advanceTimersByTimeAsync(0);
  const { document } = store.getState();
  state.leave();
  stop();
  await expect(undone).rejects.toThrow("closed");
  state.undo();
  state.updateShape(ROW, "title", faded);
  await vi.advanceTimersByTimeAsync(LONG);
  expect(store.getState().document).toBe(document);
  expect(saves).toHaveLength(1);
});

test("a slow save holds up nothing", async () => {
  const opened = openDocument(makeDocument([makeRow({ id: ROW, shapes: [picture, star] })]));
  const state = opened.store.getState();
  opened.host.saveProject = () => new Promise((saved) => setTimeout(saved, 5000, null));
  state.updateShape(ROW, "star", faded);
  await vi.advanceTimersByTimeAsync(1000);
  state.selectShape(ROW, "picture");
  state.duplicateSelection();
  await vi.advanceTimersByTimeAsync(0);
  expect(shapesOf(opened.store)).toHaveLength(3);
  expect(opened.host.pruneImages).not.toHaveBeenCalled();
});

test("an undo in the middle of a drag takes back the drag alone, and a redo does nothing", () => {
  const { store } = openDocument(makeDocument([makeRow({ id: ROW, shapes: [star] })]));
  const state = store.getState();
  state.updateShape(ROW, "star", faded);
  const { document, history } = store.getState();
  state.beginDrag(ROW, "star");
  state.updateDrag({ dx: 40, dy: 0 }, 0);
  state.redo();
  expect(store.getState().gesture).toBeDefined();
  state.undo();
  state.updateDrag({ dx: 80, dy: 0 }, 0);
  state.endGesture();
  expect(store.getState()).toMatchObject({ document, history, gesture: undefined });
});

test("a slider's drag that was undone changes nothing more; the next one does", () => {
  const { store, host } = openDocument(makeDocument([makeRow({ id: ROW, shapes: [star] })]));
  const state = store.getState();
  const fade = (opacity: number) =>
    state.updateShape(ROW, "star", (shape) => ({ ...shape, opacity }), true);
  host.heldPress = () => 1;
  fade(0.9);
  fade(0.8);
  state.undo();
  fade(0.7);
  expect(shapesOf(store)[0]!.opacity).toBe(1);
  expect(undoSteps(store)).toEqual([]);
  host.heldPress = () => 2;
  fade(0.6);
  expect(shapesOf(store)[0]!.opacity).toBe(0.6);
});

test("undo and redo leave the viewed language and collapsed rows as they are", () => {
  const rows = [makeRow({ id: ROW, shapes: [star] }), makeRow({ id: "other" })];
  const { store } = openDocument(makeDocument(rows, makeLocaleState(["en", "de"])));
  const state = store.getState();
  const view = () => {
    const { rows, localeState } = store.getState().document;
    return [localeState?.activeLocaleCode, rows[1]!.isCollapsed];
  };
  state.updateShape(ROW, "star", faded);
  state.setActiveLocale("de");
  state.toggleRowCollapsed("other");
  state.undo();
  expect(view()).toEqual(["de", true]);
  state.redo();
  expect(view()).toEqual(["de", true]);

  state.removeLocale("de");
  expect(view()).toEqual(["en", true]);
  state.undo();
  expect(view()).toEqual(["de", true]);
  state.redo();
  expect(view()).toEqual(["en", true]);
});
