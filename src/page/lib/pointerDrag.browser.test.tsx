/*
 * Presses, moves and drags a mouse over a rendered box to check which positions `pointerDrag`
 * reports.
 */
import { expect, test } from "vitest";
import { render } from "vitest-browser-react";
import { mouse } from "#test/editor/realInput.ts";
import { pointerDrag } from "./pointerDrag.ts";

test("a drag is told in fractions of the inner area, also beyond it, until the button is up", async () => {
  const told: string[] = [];
  const follow = pointerDrag(
    (x, y) => told.push(`${Math.round(x * 100)} ${Math.round(y * 100)}`),
    6,
  );
  // The inset of 6 leaves 100 by 50 pixels from 56, 56, so 206, 31 gives 150 and -50.
  await render(
    <div style={{ position: "fixed", left: 50, top: 50, width: 112, height: 62 }} {...follow} />,
  );
  await mouse.click(60, 60, { button: "right" });
  await mouse.move(60, 60);
  await mouse.drag([
    [56, 56],
    [156, 81],
    [206, 31],
  ]);
  await mouse.move(60, 60);
  expect(told).toEqual(["0 0", "100 50", "150 -50"]);
});
