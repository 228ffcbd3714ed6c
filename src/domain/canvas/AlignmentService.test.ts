/*
 * Checks which line a dragged shape or a resized edge is pulled to, by how much, and which guides
 * are drawn. The cases choose sizes and positions so that only the intended lines come within the
 * threshold, which is 4 unless a case passes another.
 */
import { describe, expect, it } from "vitest";
import { makeShape } from "#test/documents.ts";
import { AlignmentService, type SnapRow } from "./AlignmentService.ts";

const row: SnapRow = { templateWidth: 1000, templateHeight: 2000, templateCount: 4 };

function snapped(
  dragged: Parameters<typeof makeShape>[0],
  others: readonly Parameters<typeof makeShape>[0][] = [],
  threshold?: number,
) {
  const boxes = AlignmentService.makeSnapTargets(others.map(makeShape));
  // The others mostly sit at y 900, far from this default of 300, so that only the horizontal pull
  // is at play.
  const shape = makeShape({ y: 300, ...dragged });
  return AlignmentService.computeSnap(shape, { dx: 0, dy: 0 }, boxes, row, threshold);
}

describe("moving a shape", () => {
  it("lands a centre on a centre line although an edge is nearer to an edge", () => {
    // The left edge is 3 from the other's right edge, the centre 4 from the screenshot's.
    const other = { x: 343, y: 900, width: 100 };
    const { offset, guides } = snapped({ x: 446, width: 100 }, [other]);
    expect(offset.dx).toBe(4);
    expect(guides).toEqual([{ axis: "vertical", position: 500, start: 0, end: 2000 }]);
  });

  it.each([
    { x: 104, dx: -4, why: "a distance of the threshold counts" },
    { x: 104.001, dx: 0, why: "one above it doesn't" },
    { x: 97, dx: 3, why: "the edge is pulled either way" },
  ])("moves an edge at $x by $dx: $why", ({ x, dx }) => {
    expect(snapped({ x, width: 333 }, [{ x: 0, width: 100, y: 900 }]).offset.dx).toBe(dx);
  });

  it("takes the first of two equally near edges", () => {
    const others = [
      { x: 198, width: 333, y: 900 },
      { x: 202, width: 777, y: 900 },
    ];
    // The candidates are 2 to the left and 2 to the right. A later line must be strictly nearer to
    // win, so the first one stays.
    expect(snapped({ x: 200, width: 41 }, others).offset.dx).toBe(-2);
  });

  it("looks no farther than the neighbouring screenshots", () => {
    const dragged = { x: 900, width: 41, y: 300 };
    const beyond = { x: 2000, y: 303, width: 100, height: 77 };
    // The dragged centre is at 920.5, in the first screenshot, so lines are gathered up to the end
    // of the second, at 2000. A box that starts exactly there is left out.
    expect(snapped(dragged, [beyond]).offset.dy).toBe(0);
    expect(snapped(dragged, [{ ...beyond, x: 1999 }]).offset.dy).toBe(3);
  });

  it("measures turned shapes by the box around them", () => {
    // 200 by 100 turned upright reaches from 50 to 150 across.
    const turned = { width: 200, height: 100, rotation: 90 };
    const other = { x: 700, width: 100, y: 900 };
    const { offset } = snapped({ ...turned, x: 803 - 50 }, [other]);
    // The turned shape's box starts at 803 and the other ends at 800. Rotation goes through
    // floating-point arithmetic, hence the approximate comparison.
    expect(offset.dx).toBeCloseTo(-3);
    const { offset: onto } = snapped({ x: 153, width: 333 }, [{ ...turned, x: 0, y: 900 }]);
    expect(onto.dx).toBeCloseTo(-3);
  });

  it("shows a guide for each axis, as long as both things together", () => {
    const other = { x: 100, y: 100, width: 77, height: 33 };
    const { offset, guides } = snapped({ x: 102, y: 131, width: 41, height: 555 }, [other]);
    expect(offset).toEqual({ dx: -2, dy: 2 });
    // The vertical guide ends at 686, which is 131 + 555: spans are measured before the snap is
    // added.
    expect(guides).toEqual([
      { axis: "vertical", position: 100, start: 100, end: 686 },
      { axis: "horizontal", position: 133, start: 100, end: 177 },
    ]);
  });
});

it("pulls only the moving edge of a resize", () => {
  const boxes = AlignmentService.makeSnapTargets([makeShape({ x: 300, y: 203, width: 77 })]);
  const frame = { x: 2, y: 200, width: 300, height: 41 };
  // The right edge at 302 goes to 300. The top edge is only 3 from a line, but no vertical side is
  // being moved, so `dy` stays 0.
  const { delta, guides } = AlignmentService.computeResizeSnap(frame, "max", undefined, boxes, row);
  expect(delta).toEqual({ dx: -2, dy: 0 });
  expect(guides).toEqual([{ axis: "vertical", position: 300, start: 200, end: 303 }]);
});
