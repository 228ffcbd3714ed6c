/*
 * Checks how edits are grouped into undo steps: quick ones by their target, typed numbers for as
 * long as nothing else ends the typing. Time passes only where a test advances it, so a burst
 * can't close by accident between two edits.
 */
import { expect, test, vi } from "vitest";
import { CodableColor } from "#domain/document/fills/CodableColor.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { ROW, undoSteps, useFakeTimers } from "#test/editor/openStore.ts";
import { openRows } from "#test/editor/testActions.ts";

useFakeTimers();

test("quick edits of one control make one step, and those of the next one another", () => {
  const { store } = openRows();
  const s = store.getState();
  const fade = (opacity: number) => (shape: CanvasShapeModel) => ({ ...shape, opacity });
  const blur =
    (backgroundBlur: number) =>
    <Blurred>(blurred: Blurred): Blurred => ({ ...blurred, backgroundBlur });
  // Neighbours such as the edits of "a" and "b" have the same step name, so only their targets can
  // keep them apart.
  const controls: readonly (readonly [step: string, edit: (value: number) => void])[] = [
    ["Edit Shape", (value) => s.updateShape(ROW, "a", fade(value), true)],
    ["Edit Shape", (value) => s.updateShape(ROW, "b", fade(value), true)],
    [
      "Edit Shapes",
      (value) => s.updateShapes(ROW, new Set(["title", "phone"]), "Edit Shapes", fade(value), true),
    ],
    ["Move Shapes", (value) => s.nudge(value, 0)],
    ["Blur", (value) => s.updateRow(ROW, "Blur", blur(value), true)],
    ["Change Device Color", (value) => s.setDefaultDeviceBodyColor(ROW, gray(value), true)],
    ["Edit Template", (value) => s.updateTemplate(ROW, "1", blur(value), true)],
    ["Edit Template", (value) => s.updateTemplate(ROW, "2", blur(value), true)],
    ["Edit Base Text", (value) => s.updateBaseText(ROW, "title", `Hello ${value}`)],
    ["Edit Translation", (value) => s.updateTranslationText("title", "de", `Hallo ${value}`)],
  ];
  // `nudge` is given no ids and relies on this selection.
  s.selectShapes(ROW, new Set(["title", "phone"]));
  // Ten controls with three values each are 30 edits, which must leave ten steps.
  for (const [, edit] of controls) for (const value of [0.2, 0.4, 0.6]) edit(value);
  // No timer has run, so the last edits are still open and would be missing from the steps.
  s.commitPendingEdits();
  expect(undoSteps(store)).toEqual(controls.map(([step]) => step));
});

test("a number is one step however slowly it is typed, and Escape leaves none", async () => {
  const { store } = openRows();
  const { updateShape, takeBackTyping } = store.getState();
  const type = async (...sizes: number[]) => {
    for (const fontSize of sizes) {
      updateShape(ROW, "title", (shape) => ({ ...shape, fontSize }), "typing");
      // Far longer than the 500 ms after which a slider's burst closes; a typed one has no timer.
      await vi.advanceTimersByTimeAsync(2000);
    }
  };
  const before = store.getState().document;
  await type(8, 12);
  expect(store.getState().document).not.toBe(before);
  takeBackTyping();
  // The very same object, as the burst puts its base back instead of undoing edit by edit.
  expect(store.getState().document).toBe(before);
  expect(undoSteps(store)).toEqual([]);

  await type(8, 14);
  // An edit that isn't typing closes the burst first. It sets 14 again, which changes nothing, so
  // the typing is the one step and there is nothing left to take back.
  updateShape(ROW, "title", (shape) => ({ ...shape, fontSize: 14 }));
  takeBackTyping();
  expect(undoSteps(store)).toEqual(["Edit Shape"]);
});

const gray = (value: number) => CodableColor.make(value, value, value);
