/*
 * Checks what pointer gestures leave in the document, also when something else changes the shapes
 * halfway. The table runs whole gestures from begin to end. The tests after it open two shapes and
 * mix pointer calls with deletions, a switch of language or `change`, which edits the document
 * while the gesture is still under way.
 */
import { expect, test } from "vitest";
import { DocumentEditing } from "#domain/canvas/DocumentEditing.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { makeDocument, makeLocaleState, makeRow } from "#test/documents.ts";
import { box, openDocument, ROW, shapesOf } from "#test/editor/openStore.ts";
import { inTurn, testActions } from "#test/editor/testActions.ts";

// Pulling the right edge by 7 across and 50 down changes only the width, to 107. A turn of -40
// that snaps becomes -45, which is stored as 315.
testActions([
  [
    "Edit Shape",
    "a",
    inTurn(
      (s) => s.beginResize(ROW, "a", "right"),
      (s) => s.updateResize({ dx: 7, dy: 50 }, false, 0),
      (s) => s.endGesture(),
    ),
    { shapes: { a: { x: 100, width: 107, height: 100 } } },
  ],
  [
    "Edit Shape",
    "a",
    inTurn(
      (s) => s.beginRotate(ROW, "a"),
      (s) => s.updateRotate(-40, true),
      (s) => s.endGesture(),
    ),
    { shapes: { a: { rotation: 315 } } },
  ],
]);

/** Two shapes, the first one under the pointer, in a project of two languages. */
function openShapes() {
  const shapes = [box("a", 100), box("b", 400)];
  const { store } = openDocument(
    makeDocument([makeRow({ id: ROW, shapes })], makeLocaleState(["en", "de"])),
  );
  const state = store.getState();
  /** Changes it as an agent or a file does, whatever the pointer holds. */
  const change = (id: string, values: Partial<CanvasShapeModel>) =>
    state.applyAgentEdit("Agent", (document) => ({
      data: DocumentEditing.updateShape(document, ROW, id, (shape) => ({ ...shape, ...values })),
      result: undefined,
      writeFiles: async () => {},
    }));
  return { store, state, change };
}

test("a resize goes on from where the shape is by now", async () => {
  const { store, state, change } = openShapes();
  state.beginResize(ROW, "a", "right");
  state.updateResize({ dx: 30, dy: 0 }, false, 0);
  // The resize starts over from the new width of 200 and repeats the last pull of 30, which gives
  // 230. The new `y` is kept, since the pull doesn't touch it.
  await change("a", { y: 700, width: 200 });
  const moved = { x: 100, y: 700, width: 230 };
  expect(store.getState().gesture?.preview.get("a")).toMatchObject(moved);
  state.endGesture();
  expect(shapesOf(store)[0]).toMatchObject(moved);
});

// `undefined` stands for a shape that is deleted instead of changed.
test.each([{ isLocked: true }, undefined])("a shape that becomes %j is let go", async (values) => {
  const { store, state, change } = openShapes();
  state.beginDrag(ROW, "a");
  state.updateDrag({ dx: 30, dy: 0 }, 0);
  if (values) await change("a", values);
  else state.deleteShape(ROW, "a");
  expect(store.getState().gesture).toBeUndefined();
  // The pointer may still move and let go after the gesture was dropped; neither may change
  // anything.
  state.updateDrag({ dx: 60, dy: 0 }, 0);
  state.endGesture();
  // A locked shape is back at 100, where it was before the drag; a deleted one isn't found, so
  // both sides are `undefined`.
  expect(shapesOf(store).find(({ id }) => id === "a")?.x).toBe(values && 100);
});

test("a drag moves the shapes in the language in which it began", () => {
  const { store, state } = openShapes();
  state.setActiveLocale("de");
  state.selectShapes(ROW, new Set(["a", "b"]));
  state.beginDrag(ROW, "a");
  state.updateDrag({ dx: 30, dy: 0 }, 0);
  // The drag keeps the language it began in, so what follows still goes to "de".
  state.setActiveLocale("en");
  state.updateDrag({ dx: 40, dy: 0 }, 0);
  state.endGesture();
  // The base positions stay, and the offsets are 40 rather than 30 + 40, because each translation
  // counts from the start of the drag.
  expect(shapesOf(store).map(({ x }) => x)).toEqual([100, 400]);
  const { overrides } = store.getState().document.localeState!;
  expect(overrides["de"]).toMatchObject({ a: { offsetX: 40 }, b: { offsetX: 40 } });
});

test("a marquee selects what is there by now", async () => {
  const { store, state, change } = openShapes();
  const selected = () => [...store.getState().selection.shapeIds];
  state.beginMarquee(ROW, { x: 0, y: 0 });
  state.updateMarquee({ x: 150, y: 1000 });
  expect(selected()).toEqual(["a"]);
  // Deletes "a", which the sweep has just selected, without ending the sweep.
  state.deleteSelection();
  await change("b", { x: 600 });
  // Reaches past 400, where "b" was, but not to 600, where it is now.
  state.updateMarquee({ x: 500, y: 1000 });
  expect(selected()).toEqual([]);
  state.updateMarquee({ x: 650, y: 1000 });
  expect(selected()).toEqual(["b"]);
});
