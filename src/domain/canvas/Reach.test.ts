/*
 * Checks how far shapes may travel before a pointer could no longer catch them in their row.
 * Unturned boxes are compared with exact figures; a turned shape is moved by the limited way and
 * the row is then searched for a point that hits it.
 */
import { expect, test } from "vitest";
import { makeRow, makeShape } from "#test/documents.ts";
import { ScreenshotRow } from "../document/rows/ScreenshotRow.ts";
import { CanvasShapeModel } from "../document/shapes/CanvasShapeModel.ts";
import { Reach } from "./Reach.ts";

const row = { width: 3000, height: 2000 };
const box = makeShape({ x: 1000, y: 1000, width: 300, height: 200 });

// A twentieth of the row's height must stay inside, here 100. Going right, the box stops at x
// 2900, which is 1900 on; going left, its right edge stops at 100 instead of 1300, which is -1200.
// The dot is smaller than 100, so all 5 of it stay.
test.for([
  ["in the row", [box], 500, -400, 500, -400],
  ["past the right end", [box], 9000, 0, 1900, 0],
  ["past the top left corner", [box], -9000, -9000, -1200, -1100],
  ["of a dot, which stays whole", [{ ...box, width: 5, height: 5 }], 9000, 0, 1995, 0],
  ["of several, as far as the first that would go", [box, { ...box, x: 2850 }], 500, 0, 50, 0],
  ["of one that lies outside, back only", [{ ...box, x: 4000 }], 10, 0, 0, 0],
  ["of one that lies outside, home", [{ ...box, x: 4000 }], -2000, 0, -2000, 0],
] as const)("the way %s", ([, shapes, dx, dy, toX, toY]) => {
  expect(Reach.limited(row, shapes, { dx, dy })).toEqual({ dx: toX, dy: toY });
});

test.for([0, 30, 45, 90, 200])(
  "what is turned by %d degrees stays under the pointer",
  (rotation) => {
    const shape = { ...box, rotation };
    for (let angle = 0; angle < 360; angle += 5) {
      // A way of 9000 is longer than the row's diagonal, so it leads out of the row in any
      // direction and the limit has to act.
      const [x, y] = [Math.cos(angle), Math.sin(angle)].map((part) => part * 9000);
      const { dx, dy } = Reach.limited(row, [shape], { dx: x!, dy: y! });
      const moved = CanvasShapeModel.translated(shape, dx, dy);
      expect(isCaught(moved), `${angle}`).toBe(true);
    }
  },
);

/** Whether a press anywhere in the row hits the shape. */
function isCaught(shape: CanvasShapeModel): boolean {
  const whole = makeRow();
  const { minX, minY, maxX, maxY } = CanvasShapeModel.aabb(shape);
  // Without an overlap between the bounding box and the row, the loops don't run and the shape
  // counts as lost.
  for (let x = Math.max(minX, 0); x <= Math.min(maxX, row.width); x += 1) {
    for (let y = Math.max(minY, 0); y <= Math.min(maxY, row.height); y += 1) {
      if (ScreenshotRow.hitShape(whole, { x, y }, [shape])) return true;
    }
  }
  return false;
}
