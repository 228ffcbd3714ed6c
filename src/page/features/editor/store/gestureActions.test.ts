import { ROW } from "#test/editor/openStore.ts";
import { inTurn, testActions } from "#test/editor/testActions.ts";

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
