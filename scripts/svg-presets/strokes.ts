/** What a pen or a marker leaves under, behind and around words. */
import { seededRandom } from "../templates/kit/random.ts";
import { brush } from "./brush.ts";
import { type Outline, polygon, type XY } from "./Outline.ts";

/**
 * Gives least at both ends and most in the middle. The power below 1 makes it swell early:
 * tapered(11) is already about 8.8 at a quarter of the way. The share must stay within 0 and 1, as
 * a negative sine would yield NaN here. Brush takes the result as half the width.
 */
const tapered =
  (most: number, least = 1) =>
  (share: number) =>
    least + (most - least) * Math.sin(Math.PI * share) ** 0.7;

const UNDERLINES: readonly [Outline, Outline, Outline] = [
  brush(
    [
      [0, 12],
      [70, 2],
      [150, 0],
      [240, 8],
    ],
    { width: tapered(11) },
  ),
  brush(
    [
      [0, 8],
      [110, 0],
      [226, 2],
      [236, 6],
      [130, 14],
      [52, 26],
      [56, 31],
      [120, 30],
      [186, 34],
    ],
    { width: (share) => 7 - 4 * share },
  ),
  brush(
    Array.from({ length: 13 }, (_, index): XY => [index * 20, index % 2 === 0 ? 10 : -10]),
    { width: tapered(7, 4) },
  ),
];

/** A broad marker: its ends are frayed, and its edges never quite straight. */
function marker(seed: number, height: number, hairs: number): Outline {
  const random = seededRandom(seed);
  const edge = (y: number) =>
    [30, 90, 150, 210].map((x): XY => [x + random(-14, 14), y + random(-2.5, 2.5)]);
  // The odd count lets each end start and finish with a long hair: 5 hairs give 9 points, with 4
  // notches between them.
  const end = (x: number, reach: number) =>
    Array.from({ length: hairs * 2 - 1 }, (_, index): XY => [
      x + reach * (index % 2 === 0 ? random(0.45, 1) : random(0, 0.3)),
      (height * (index + 0.5)) / (hairs * 2 - 1),
    ]);
  // Clockwise from the upper left. The lower edge and the left end are built in the same direction
  // as their counterparts, then reversed to continue the round.
  const outline = [
    ...edge(0),
    ...end(236, 30),
    ...edge(height).reverse(),
    ...end(4, -26).reverse(),
  ];
  // The hand that draws it slants it.
  return polygon(
    outline.map(([x, y]): XY => [x - y * 0.25, y - x * 0.03]),
    2.5,
  );
}

/** A line around a word, a little more than once. */
function ring(height: number, drift: number, width: number): Outline {
  // Fifteen steps of 27 degrees make 405, so the line passes its start by 45. The drift keeps the
  // overlap apart: 16 takes the reach from 92 to 108, and a negative one winds inward.
  const points = Array.from({ length: 16 }, (_, index): XY => {
    const angle = ((200 + index * 27) * Math.PI) / 180;
    const reach = 100 + drift * (index / 15 - 0.5);
    return [reach * Math.cos(angle), height * reach * Math.sin(angle)];
  });
  return brush(points, { width: tapered(width, 1) });
}

/**
 * Eight points make a turn. Near the top the swing goes back faster than the 5.6 per point goes
 * forward, which closes the loops.
 */
const SPRING = Array.from({ length: 37 }, (_, index): XY => {
  const angle = ((index - 2) * 45 * Math.PI) / 180;
  return [index * 5.6 - 26 * Math.sin(angle), -32 * Math.cos(angle)];
});
/**
 * Rounds lie 36 apart, nine points of 4 each, well over the 14 that the stroke is wide at most.
 */
const SPIRAL = Array.from({ length: 24 }, (_, index): XY => {
  const angle = (index * 40 * Math.PI) / 180;
  const reach = 6 + index * 4;
  return [reach * Math.cos(angle), reach * Math.sin(angle)];
});
const ZIGZAG: readonly XY[] = Array.from({ length: 8 }, (_, index) => [
  index * 30,
  (index % 2) * 62,
]);

/** A line of one width with its corners kept. */
function folded(points: readonly XY[], width: number): Outline {
  // The copies are shifted up and down, not across the line, so a width of 14 is 28 measured
  // vertically but only about 12 across the steep strokes of ZIGZAG.
  const shifted = (by: number) => points.map(([x, y]): XY => [x, y + by]);
  return polygon([...shifted(-width), ...shifted(width).reverse()], 4);
}

export const STROKES: readonly (readonly [Outline, Outline, Outline])[] = [
  UNDERLINES,
  [marker(3, 66, 5), marker(8, 104, 7), marker(14, 40, 3)],
  [ring(0.42, 16, 5), ring(0.62, -18, 6), ring(0.96, 18, 7)],
  [
    folded(ZIGZAG, 14),
    brush(SPRING, { width: () => 4.5 }),
    brush(SPIRAL, { width: (share) => 3 + 4 * share }),
  ],
];
