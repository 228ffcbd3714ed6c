import { expect, test } from "vitest";
import { barPosition } from "./barPosition.ts";

/** The window below its menu bar. */
const PAGE = { x: 0, y: 28, width: 1000, height: 672 };

test.for([
  ["above the middle of the text", { x: 400, width: 200, y: 300 }, { x: 314, y: 250 }],
  ["over a text at the top", { x: 400, width: 200, y: 20 }, { x: 314, y: 32 }],
  ["inside the left edge", { x: -50, width: 100, y: 300 }, { x: 4, y: 250 }],
  ["inside the right and bottom edges", { x: 950, width: 100, y: 900 }, { x: 624, y: 654 }],
] as const)("the bar stands %s", ([, anchor, place]) => {
  expect(barPosition({ ...anchor, height: 40 }, PAGE)).toEqual(place);
});
