import { describe, expect, test } from "vitest";
import { pixelAt, surface } from "#test/drawing/pixels.ts";
import type { Rect } from "#domain/core/geometry.ts";
import { continuousRoundedRect, cornerCurve, insetRadii } from "./continuousRoundedRect.ts";
import type { CornerRadii } from "./continuousRoundedRect.ts";

const context = document.createElement("canvas").getContext("2d")!;

function outline(width: number, height: number, radii: CornerRadii): Path2D {
  return outlineOf({ x: 0, y: 0, width, height }, radii);
}

function outlineOf(rect: Rect, radii: CornerRadii): Path2D {
  const path = new Path2D();
  continuousRoundedRect(path, rect, radii);
  return path;
}

describe("cornerCurve", () => {
  test("eases into the edges as far as the room allows", () => {
    expect(cornerCurve(20, 50)?.p).toBeCloseTo(30.5733, 4);
    expect(cornerCurve(40, 50)?.p).toBe(50);
    expect(cornerCurve(80, 50)?.p).toBe(50);
    expect(cornerCurve(0, 50)).toBeUndefined();
    expect(cornerCurve(-3, 50)).toBeUndefined();
    expect(cornerCurve(20, 0)).toBeUndefined();
  });

  test("joins its segments along one tangent, symmetric about the diagonal", () => {
    const curve = cornerCurve(100, 1000)!;
    const [easeIn, arc, easeOut] = curve.segments;
    const [arcStart, arcEnd] = [easeIn[2], arc[2]];
    expect(arcStart.u).toBeCloseTo(-59.66, 1);
    expect(arcStart.v).toBeCloseTo(8.5, 1);
    expect(arcEnd.u).toBeCloseTo(-arcStart.v, 9);
    expect(arcEnd.v).toBeCloseTo(-arcStart.u, 9);

    const slopeBefore = (arcStart.v - easeIn[1].v) / (arcStart.u - easeIn[1].u);
    const slopeAfter = (arc[0].v - arcStart.v) / (arc[0].u - arcStart.u);
    expect(slopeAfter).toBeCloseTo(slopeBefore, 6);
    expect(easeOut[2]).toEqual({ u: 0, v: curve.p });
  });
});

describe("continuousRoundedRect", () => {
  test("is a circle when the radius takes half the side", () => {
    const path = outline(100, 100, 70);
    for (let degrees = 0; degrees < 360; degrees += 15) {
      const [x, y] = [Math.cos((degrees * Math.PI) / 180), Math.sin((degrees * Math.PI) / 180)];
      expect(context.isPointInPath(path, 50 + 49.9 * x, 50 + 49.9 * y)).toBe(true);
      expect(context.isPointInPath(path, 50 + 50.1 * x, 50 + 50.1 * y)).toBe(false);
    }
  });

  test("gives every corner its own radius", () => {
    const corners = {
      topLeading: [2, 2],
      topTrailing: [98, 2],
      bottomTrailing: [98, 58],
      bottomLeading: [2, 58],
    } as const;
    const square = { topLeading: 0, topTrailing: 0, bottomTrailing: 0, bottomLeading: 0 };
    for (const rounded of Object.keys(corners) as (keyof typeof corners)[]) {
      const path = outline(100, 60, { ...square, [rounded]: 20 });
      for (const [corner, [x, y]] of Object.entries(corners)) {
        expect(context.isPointInPath(path, x, y), `${rounded}: ${corner}`).toBe(corner !== rounded);
      }
    }
  });

  test("has no dents where its corners run flat, even drawn small", () => {
    const small = surface(231, 500);
    small.scale(0.17883, 0.17883);
    small.fill(outlineOf({ x: 140.18, y: 301.16, width: 1009.64, height: 2193.67 }, 141.28));
    const alphas = Array.from({ length: 60 }, (_, i) => pixelAt(small, 26 + i, 445)[3]!);
    expect(alphas).toEqual(alphas.toSorted((a, b) => a - b));
  });

  test("collapses without failing when the rectangle has no area", () => {
    expect(context.isPointInPath(outline(-5, 40, 10), -2, 20)).toBe(false);
  });
});

test("insetRadii keeps the form of the radii and never goes below zero", () => {
  expect(insetRadii(10, 4)).toBe(6);
  expect(insetRadii(3, 4)).toBe(0);
  expect(
    insetRadii({ topLeading: 10, topTrailing: 2, bottomTrailing: 5, bottomLeading: 0 }, 4),
  ).toEqual({ topLeading: 6, topTrailing: 0, bottomTrailing: 1, bottomLeading: 0 });
});
