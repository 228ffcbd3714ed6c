/**
 * How long a pointer move takes to snap a dragged shape against 500 others, beside making the 500
 * boxes anew, which every move would cost without the targets kept from the start of the gesture.
 */
import { AlignmentService } from "#domain/canvas/AlignmentService.ts";
import { makeShape } from "#test/documents.ts";
import { meanTime } from "./support/times.ts";

const LIMIT_MS = 0.3;
const MOVES = 2000;

const row = { templateWidth: 1242, templateHeight: 2688, templateCount: 3 };
const others = Array.from({ length: 500 }, (_, index) =>
  makeShape({ x: (index * 37) % 3700, y: (index * 91) % 2600, rotation: index % 7 }),
);
const dragged = makeShape({ x: 1800, y: 1300, width: 300, height: 200 });
const boxes = AlignmentService.makeSnapTargets(others);

const snapping = meanTime(MOVES, (index) =>
  AlignmentService.computeSnap(dragged, { dx: index / 10, dy: index / 20 }, boxes, row),
);
const boxing = meanTime(MOVES, () => AlignmentService.makeSnapTargets(others));

console.log(`computeSnap against 500 shapes: ${snapping.toFixed(4)} ms (limit ${LIMIT_MS} ms)`);
console.log(`yardstick, the boxes of 500 shapes: ${boxing.toFixed(4)} ms`);
if (snapping > LIMIT_MS) process.exitCode = 1;
