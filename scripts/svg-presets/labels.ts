/** Ribbons, tags and emblems: what a line of text or an award is put on. */
import {
  arc,
  type Corner,
  type Outline,
  polar,
  polygon,
  reversed,
  turned,
  type XY,
} from "./Outline.ts";

/** A ribbon whose folded ends look out behind it. */
function ribbon(drop: number, end: number): Outline {
  const height = 74;
  return polygon(
    [
      [-84, -height / 2],
      [84, -height / 2],
      [84, -height / 2 + drop],
      [84 + end, -height / 2 + drop],
      [84 + end - 18, drop],
      [84 + end, height / 2 + drop],
      [62, height / 2 + drop],
      [62, height / 2],
      [-62, height / 2],
      [-62, height / 2 + drop],
      [-84 - end, height / 2 + drop],
      [-84 - end + 18, drop],
      [-84 - end, -height / 2 + drop],
      [-84, -height / 2 + drop],
    ],
    2,
  );
}

/** A ribbon in the wind, both edges of which swing alike. */
function flying(swing: number): Outline {
  const height = 76;
  const edge = (y: number, forth: boolean) => {
    const [from, to] = forth ? [-110, 110] : [110, -110];
    const bend = forth ? swing : -swing;
    return [[from / 3, y - bend] as const, [to / 3, y + bend] as const, [to, y] as const] as const;
  };
  return {
    start: [-110, -height / 2],
    segments: [
      edge(-height / 2, true),
      [[90, 0]],
      [[110, height / 2]],
      edge(height / 2, false),
      [[-90, 0]],
    ],
  };
}

/** A banner that arches over what stands below it. */
function arched(): Outline {
  const center: XY = [0, 190];
  const [outer, inner] = [220, 160];
  const at = (radius: number, degrees: number) => polar(center, radius, degrees - 90);
  const inside = reversed({
    start: at(inner, -32),
    segments: arc(center, at(inner, -32), at(inner, 32)),
  });
  return {
    start: at(outer, -32),
    segments: [
      ...arc(center, at(outer, -32), at(outer, 32)),
      [at((outer + inner) / 2, 27)],
      [inside.start],
      ...inside.segments,
      [at((outer + inner) / 2, -27)],
    ],
  };
}

/** A tag with the hole for its string, which a cut without width joins to the edge. */
function priceTag(): Outline {
  const tag = polygon(PRICE_TAG);
  const [left, right]: [XY, XY] = [
    [-74, 0],
    [-50, 0],
  ];
  const hole = reversed({
    start: left,
    segments: [...arc([-62, 0], left, right), ...arc([-62, 0], right, left)],
  });
  return {
    start: tag.start,
    segments: [...tag.segments, [hole.start], ...hole.segments, [tag.start]],
  };
}

const PRICE_TAG: readonly Corner[] = [
  [-50, -44, 12],
  [84, -44, 14],
  [84, 44, 14],
  [-50, 44, 12],
  [-96, 0, 12],
];
const BOOKMARK: readonly Corner[] = [
  [-48, -86, 12],
  [48, -86, 12],
  [48, 86, 5],
  [0, 48, 5],
  [-48, 86, 5],
];
const TICKET: readonly Corner[] = [
  [-100, -34, 8],
  [76, -34, 8],
  [104, 0, 8],
  [76, 34, 8],
  [-100, 34, 8],
  [-76, 0, 6],
];

/** A shield with its lower half drawn to a point. */
function shield(shoulder: number, belly: number, crest: number): Outline {
  return {
    start: [0, -100 - crest],
    segments: [
      [
        [26, -84 - crest / 2],
        [54, -80 + shoulder],
        [82, -80 + shoulder],
      ],
      [
        [82, 10],
        [belly, 66],
        [0, 104],
      ],
      [
        [-belly, 66],
        [-82, 10],
        [-82, -80 + shoulder],
      ],
      [
        [-54, -80 + shoulder],
        [-26, -84 - crest / 2],
        [0, -100 - crest],
      ],
    ],
  };
}

/** An emblem with its ribbons hanging below. */
function award(edge: readonly XY[], radius: number, spread: number): Outline {
  const tail = (side: 1 | -1): Corner[] => {
    const points: Corner[] = [
      [side * 46, 62, 0],
      [side * (46 + spread), 158, 3],
      [side * (26 + spread / 2), 142, 3],
      [side * (4 + spread / 3), 164, 3],
    ];
    return side === 1 ? points : points.reverse();
  };
  return polygon([
    ...edge.map(([x, y]): Corner => [x, y, radius]),
    ...tail(1),
    [0, 84, 2],
    ...tail(-1),
  ]);
}

/** The rim from the lower left over the top to the lower right, leaving room for the ribbons. */
function rim(rays: number, depth: number): XY[] {
  return Array.from({ length: rays * 2 + 1 }, (_, index) =>
    polar([0, 0], index % 2 === 0 ? 92 * (1 - depth) : 92, 126 + (index * 288) / (rays * 2)),
  );
}

export const LABELS: readonly (readonly [Outline, Outline, Outline])[] = [
  [ribbon(20, 34), flying(46), arched()],
  [turned(priceTag(), -18), polygon(BOOKMARK), polygon(TICKET)],
  [shield(0, 70, 0), shield(0, 96, 14), shield(-14, 50, -14)],
  [award(rim(13, 0.12), 3, 14), award(rim(9, 0.14), 14, 24), award(rim(24, 0.06), 1, 4)],
];
