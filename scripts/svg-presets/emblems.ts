/** Hearts, crowns, laurels and waves. */
import {
  type Corner,
  mirrored,
  type Outline,
  polygon,
  reversed,
  turned,
  type XY,
} from "./Outline.ts";

/**
 * Only the right half is spelled out, from the dip down to the tip. Both ends have x = 0, so the
 * mirrored half, gone the other way round, continues at the tip and ends at the start.
 */
function heart(width: number, tip: number, dip: number): Outline {
  const start: XY = [0, -dip];
  const right: Outline = {
    start,
    segments: [
      [
        [width * 0.2, -96],
        [width, -98],
        [width, -26],
      ],
      [
        [width, 24],
        [width * 0.44, 52],
        [0, tip],
      ],
    ],
  };
  return { start, segments: [...right.segments, ...reversed(mirrored(right)).segments] };
}

/** The points stand on a band, the middle one highest. */
function crown(heights: readonly number[], lean: number, radius: number): Outline {
  const points = heights.flatMap((height, index): Corner[] => {
    // Runs from -1 to 1, so at least two heights are needed. Three heights give tips at -1, 0 and
    // 1 and valleys at -0.5 and 0.5; the check below drops the valley that would follow the last
    // tip.
    const x = (index / (heights.length - 1)) * 2 - 1;
    const next = x + 1 / (heights.length - 1);
    const tip: Corner = [x * (78 + lean), -height, radius];
    return next < 1 ? [tip, [next * 70, 6, 4]] : [tip];
  });
  return polygon([...points, [76, 70, 8], [-76, 70, 8]]);
}

interface Leaf {
  /** Where the leaf grows out of the stem. */
  readonly from: XY;
  /**
   * Where the leaf comes back to the stem.
   */
  readonly to: XY;
  readonly tip: XY;
}

/**
 * The path must already stand at from, as the first curve starts there. For a leaf 100 long
 * pointing right with a bulge of 0.24, the first side's control points are 20 and 70 along and 24
 * above; the second side returns below.
 */
function leafSegments({ from, to, tip }: Leaf, bulge: number): Outline["segments"] {
  const [dx, dy] = [tip[0] - from[0], tip[1] - from[1]];
  const aside = (point: XY, share: number, side: number): XY => [
    point[0] + dx * share + dy * bulge * side,
    point[1] + dy * share - dx * bulge * side,
  ];
  return [
    [aside(from, 0.2, 1), aside(from, 0.7, 1), tip],
    [aside(to, 0.7, -1), aside(to, 0.2, -1), to],
  ];
}

/** The left half of a wreath: a stem with leaves on both sides, from its foot to its tip and back. */
function branch(leaves: number, length: number, bulge: number): Outline {
  const radius = 100;
  // Degrees on the circle: the foot is just left of the bottom, the tip at the upper left.
  const [foot, tip] = [98, 222];
  const at = (degrees: number, reach: number): XY => [
    reach * Math.cos((degrees * Math.PI) / 180),
    reach * Math.sin((degrees * Math.PI) / 180),
  ];
  // Eight leaves stand 14.5 degrees apart, from 104 to 205.5, which leaves room for the one at the
  // tip.
  const step = (tip - foot - 8) / leaves;
  const grow = (index: number, side: 1 | -1): Leaf => {
    const degrees = foot + 6 + index * step;
    // Leaves shrink towards the tip: with 8 leaves of length 34, the last has a size of about
    // 23.6.
    const size = length * (1 - 0.35 * (index / leaves));
    const from = at(degrees, radius + side * 1.6);
    const to = at(degrees + 4, radius + side * 1.6);
    const end = at(degrees + size * 0.62, radius + side * size * 0.72);
    return { from, to, tip: end };
  };
  const outer = Array.from({ length: leaves }, (_, index) => grow(index, 1));
  // The path comes back down the inner side, so these leaves are taken from tip to foot, and each
  // has from and to swapped below. Otherwise the line along the stem would jump back and forth.
  const inner = Array.from({ length: leaves }, (_, index) => grow(index, -1)).reverse();
  const last = at(tip + 14, radius);
  return {
    start: at(foot, radius + 2),
    segments: [
      ...outer.flatMap((leaf) => [[leaf.from] as const, ...leafSegments(leaf, bulge)]),
      [at(tip, radius + 8), at(tip + 8, radius + 6), last],
      [at(tip + 8, radius - 6), at(tip, radius - 8), at(tip - 4, radius - 1.6)],
      ...inner.flatMap((leaf) => [
        [leaf.to] as const,
        ...leafSegments({ ...leaf, from: leaf.to, to: leaf.from }, bulge),
      ]),
      [at(foot, radius - 2)],
    ],
  };
}

/** Both branches, joined at the foot. */
function wreath(leaves: number, length: number, bulge: number): Outline {
  const left = branch(leaves, length, bulge);
  // The left branch ends on the inner side of its foot, and its reversed mirror image starts there
  // too. One line bridges the two feet, and closing the path joins their outer sides.
  const right = reversed(mirrored(left));
  return { start: left.start, segments: [...left.segments, [right.start], ...right.segments] };
}

/** The foot of a screenshot: a swinging edge over a filled area. */
function wave(
  swings: readonly (readonly [width: number, height: number])[],
  depth: number,
): Outline {
  // Widths add up while heights are taken as they are: [104, -52] and [136, -4] lead to crests at
  // (104, -52) and (240, -4).
  const crests: XY[] = [[0, 0]];
  for (const [width, height] of swings) crests.push([crests.at(-1)![0] + width, height]);
  const right = crests.at(-1)![0];
  const segments = crests.slice(1).map((to, index): Outline["segments"][number] => {
    const from = crests[index]!;
    // Control points level with their crests make neighbouring curves meet without a kink.
    const reach = (to[0] - from[0]) * 0.45;
    return [[from[0] + reach, from[1]], [to[0] - reach, to[1]], to];
  });
  // The depth is a y of its own, not a distance from the last crest, so it must exceed each height
  // for the area to stay below the edge.
  return { start: [0, 0], segments: [...segments, [[right, depth]], [[0, depth]]] };
}

/**
 * These come last in PRESET_FILES, as Shape 61 to 72, so a row added at the end here changes no
 * existing number.
 */
export const EMBLEMS: readonly (readonly [Outline, Outline, Outline])[] = [
  [heart(98, 96, 46), turned(heart(98, 96, 46), -16), heart(112, 84, 40)],
  [crown([46, 92, 46], 22, 7), crown([40, 70, 92, 70, 40], 26, 5), crown([70, 70, 70], 14, 16)],
  [branch(8, 34, 0.24), mirrored(branch(6, 44, 0.28)), wreath(8, 34, 0.24)],
  [
    wave(
      [
        [104, -52],
        [136, -4],
      ],
      72,
    ),
    wave(
      [
        [40, -26],
        [40, 0],
        [40, -26],
        [40, 0],
        [40, -26],
        [40, 0],
      ],
      60,
    ),
    wave(
      [
        [90, 40],
        [150, -36],
      ],
      84,
    ),
  ],
];
