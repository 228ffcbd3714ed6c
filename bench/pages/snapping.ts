import { AlignmentService } from "#domain/canvas/AlignmentService.ts";
import { makeShape } from "#test/documents.ts";
import { type Compared, compared } from "../support/compared.ts";

const MOVES = 500;

/**
 * Moves of a dragged shape that snaps against 500 others, beside the least that they can cost: a
 * plain look along all lines of the others for the nearest.
 */
export function measure(): Promise<Compared> {
  const row = { templateWidth: 1242, templateHeight: 2688, templateCount: 3 };
  const others = Array.from({ length: 500 }, (_, index) =>
    makeShape({ x: (index * 37) % 3700, y: (index * 91) % 2600, rotation: index % 7 }),
  );
  const dragged = makeShape({ x: 1800, y: 1300, width: 300, height: 200 });
  const boxes = AlignmentService.makeSnapTargets(others);
  const linesAcross = boxes.flatMap(({ minX, maxX }) => [minX, (minX + maxX) / 2, maxX]);
  const linesDown = boxes.flatMap(({ minY, maxY }) => [minY, (minY + maxY) / 2, maxY]);

  return compared(
    MOVES,
    (move) =>
      AlignmentService.computeSnap(dragged, { dx: move / 10, dy: move / 20 }, boxes, row).offset,
    (move) => ({
      dx: nearest(linesAcross, dragged.x + move / 10, dragged.width),
      dy: nearest(linesDown, dragged.y + move / 20, dragged.height),
    }),
  );
}

/** How far the nearest line lies from either edge or the centre. */
function nearest(lines: readonly number[], start: number, length: number): number {
  let least = Infinity;
  for (const own of [start, start + length / 2, start + length]) {
    for (const line of lines) least = Math.min(least, Math.abs(line - own));
  }
  return least;
}
