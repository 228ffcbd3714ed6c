/** An editor store, over one row unless told, whose host keeps what it is given to save. */
import { afterEach, beforeEach, vi } from "vitest";
import type { ProjectData } from "#domain/document/ProjectData.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import type { EditorHost } from "#page/features/editor/store/EditorHost.ts";
import { wholePicture } from "#page/lib/imageFiles.ts";
import { createEditorStore, type EditorStore } from "#page/features/editor/store/EditorStore.ts";
import { makeDocument, makeRow, makeShape } from "../documents.ts";

export const ROW = "row";

export interface Opened {
  readonly store: EditorStore;
  readonly saves: string[];
  /**
   * Writable, unlike in EditorHost: the store is given this same object, so a test can put another
   * method in its place after opening, as openOnDisk does with saveProject.
   */
  readonly host: { -readonly [Name in keyof EditorHost]: EditorHost[Name] };
}

export function open(shapes: readonly CanvasShapeModel[], templateCount = 3): Opened {
  return openDocument(makeDocument([makeRow({ id: ROW, templateCount, shapes })]));
}

export function openDocument(document: ProjectData): Opened {
  // Filled in the order of the saves, so the last entry is the newest text. The store's host and
  // the caller share this array.
  const saves: string[] = [];
  const host: Opened["host"] = {
    projectId: "project",
    saveProject: async (text) => {
      saves.push(text);
    },
    copyResources: async (copies) => copies.map(({ to }) => to),
    copyFonts: () => Promise.resolve(),
    writeResource: async () => {},
    readPicture: wholePicture,
    pruneImages: vi.fn(async (candidates: readonly string[]) => candidates),
    // Every picture is twice as wide as high, whatever file is asked for.
    imageSize: () => ({ width: 400, height: 200 }),
    clipboard: { copied: undefined, textStyle: undefined },
    textHeight: () => 100,
  };
  return { store: createEditorStore(document, "Shop", host), saves, host };
}

/**
 * Takes the first row by position, not by ROW, and throws for a document without rows. In the
 * document of openRows that is "top", not the row that has the shapes.
 */
export const shapesOf = (store: EditorStore) => store.getState().document.rows[0]!.shapes;
export const undoSteps = (store: EditorStore) =>
  store.getState().history.undo.map(({ actionName }) => actionName);
/**
 * What is in more comes last, so it can also replace the position and size given here.
 */
export const box = (id: string, x: number, more: Partial<CanvasShapeModel> = {}) =>
  makeShape({ id, x, y: 500, width: 100, height: 100, ...more });

/** Gives every test of the file its own timers, and keeps expected failures out of the output. */
export function useFakeTimers(): void {
  // Hooks can't be registered while a test runs, so useFakeTimers has to be called at the top of a
  // file or in a describe block.
  beforeEach(() => {
    vi.useFakeTimers();
    vi.spyOn(console, "error").mockImplementation(() => {});
  });
  afterEach(() => {
    vi.useRealTimers();
    vi.restoreAllMocks();
  });
}
