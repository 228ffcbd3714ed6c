/*
 * Checks the undo history on documents told apart by their names alone: each version is named
 * after its number, so a snapshot's name tells which state came back. The functions return new
 * histories, so the tests carry both the history and the shown document from one call to the next.
 */
import { expect, test } from "vitest";
import { makeDocument } from "#test/documents.ts";
import type { ProjectData } from "./ProjectData.ts";
import { UndoHistory } from "./UndoHistory.ts";

const version = (number: number): ProjectData => ({
  ...makeDocument([]),
  name: String(number),
});

/** The history after edits that led from version 0 to version `count`. */
function edited(count: number): UndoHistory {
  let history = UndoHistory.empty();
  // Edit n is stored with version n, the state before it. Version `count` is in no step, so
  // callers pass it to `undo` as the current document.
  for (let n = 0; n < count; n++) history = UndoHistory.record(history, `Edit ${n}`, version(n));
  return history;
}

test("fifty steps back reach the document after the first of fifty-one edits", () => {
  let history = edited(51);
  let shown = version(51);
  // The 51 edits store versions 0 to 50, and the depth of 50 drops version 0, so the last step
  // back shows version 1.
  for (let step = UndoHistory.undo(history, shown); step; step = UndoHistory.undo(history, shown)) {
    ({ history, snapshot: shown } = step);
  }
  expect(shown.name).toBe("1");
  expect(history.redo).toHaveLength(50);
});

test("undo and redo go back and forth under the edit's name, until a new edit", () => {
  const shown = version(2);
  const undone = UndoHistory.undo(edited(2), shown)!;
  expect(undone.snapshot.name).toBe("1");
  expect(undone.history.redo).toEqual([{ actionName: "Edit 1", snapshot: shown }]);
  const redone = UndoHistory.redo(undone.history, undone.snapshot)!;
  expect(redone).toEqual({ history: edited(2), snapshot: shown });
  // After an undo, a step waits in `redo`; recording another edit must drop it, since its snapshot
  // belongs to the abandoned branch.
  expect(UndoHistory.record(undone.history, "Other", undone.snapshot).redo).toEqual([]);
  expect(UndoHistory.undo(UndoHistory.empty(), shown)).toBeUndefined();
  expect(UndoHistory.redo(edited(2), shown)).toBeUndefined();
});
