import { brush } from "./brush.ts";
import { type Outline, polygon, type XY } from "./Outline.ts";

/** A straight arrow, pointing right. */
function block(shaft: number, head: number, length: number, radius: number, notch = 0): Outline {
  return polygon(
    [
      [0, -shaft],
      [length, -shaft],
      [length, -head],
      [length + head * 1.05, 0],
      [length, head],
      [length, shaft],
      [0, shaft],
      ...(notch > 0 ? [[notch, 0] as const] : []),
    ],
    radius,
  );
}

const CHEVRON: Outline = polygon(
  [
    [0, -90],
    [52, -90],
    [120, 0],
    [52, 90],
    [0, 90],
    [68, 0],
  ],
  9,
);

/** Drawn by hand: thin where it starts, with a head at its end. */
function drawn(points: readonly XY[], weight = 1): Outline {
  return brush(points, {
    width: (share) => (3 + 8 * share) * weight,
    head: [46 * weight, 32 * weight],
  });
}

/** The points of an oval, clockwise; 0 is its right end. */
function sweep(width: number, height: number, from: number, to: number): XY[] {
  return Array.from({ length: 9 }, (_, index) => {
    const angle = ((from + ((to - from) * index) / 8) * Math.PI) / 180;
    return [width * Math.cos(angle), height * Math.sin(angle)];
  });
}

/** A line that turns over once on its way. */
const LOOP = Array.from({ length: 17 }, (_, index): XY => {
  const turn = (index / 16) * 2.7 * Math.PI - 1.35 * Math.PI;
  return [26 * turn - 62 * Math.sin(turn), -46 * Math.cos(turn)];
});

export const ARROWS: readonly (readonly [Outline, Outline, Outline])[] = [
  [block(26, 62, 90, 8), CHEVRON, block(19, 48, 160, 3, 24)],
  [drawn(sweep(100, 92, 190, 342)), drawn(LOOP, 1.4), drawn(sweep(92, 70, 250, 450))],
];
