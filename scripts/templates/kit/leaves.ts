/** Leaves as if cut from paper, each in a box of 200 by 300 with its stem at the bottom. */
import { at, type XY } from "./paths.ts";

export type Leaf = keyof typeof LEAVES;

/**
 * Built once on load. Each outline starts its parts with a capital M, which paths relies on to
 * split them.
 */
export const LEAVES = {
  seaweed: fingers(5),
  monstera: pierced(),
  drop: "M100 300C96 240 20 200 22 118C24 50 80 14 100 0C120 14 176 50 178 118C180 200 104 240 100 300Z",
  palm: fan(9),
  twig: twig(),
} as const;

/** A leaf turned about its middle, so wide, at this place of a drawing. */
export function leaf(
  kind: Leaf,
  [x, y]: XY,
  width: number,
  turn: number,
  fill: string,
  vein?: string,
): string {
  // The box is 200 wide and 300 high, so a leaf comes out one and a half times as high as its
  // width.
  const scale = width / 200;
  const middle = vein
    ? `<path d="M100 296C98 200 102 110 100 26" fill="none" stroke="${vein}" stroke-width="5" stroke-linecap="round"/>`
    : "";
  // Transforms apply from right to left: the middle of the box goes to the origin first, so
  // scaling and turning happen about it before the leaf moves to its place.
  return `<g transform="translate(${at(x)} ${at(y)}) rotate(${at(turn)}) scale(${scale.toFixed(3)}) translate(-100 -150)"><g fill="${fill}">${paths(kind)}</g>${middle}</g>`;
}

/** Each part by itself, as parts that turn the other way would cut holes. */
function paths(kind: Leaf): string {
  // The holes are parts of the same path and need evenodd to stay open, so this outline must not
  // be split. The stem is a path of its own, or its overlap with the heart would be cut out too.
  if (kind === "monstera") {
    return `<path d="${LEAVES[kind]}" fill-rule="evenodd"/><path d="M95 250H105L103 300H97Z"/>`;
  }
  return LEAVES[kind].replace(/M[^M]+/g, '<path d="$&"/>');
}

/** Round fingers on both sides of a stem, and one at its top. */
function fingers(pairs: number): string {
  const shapes = Array.from({ length: pairs }, (_, index) => {
    // Runs from 0 at the bottom pair to 1 at the top one, so at least two pairs are needed.
    const along = index / (pairs - 1);
    const y = 262 - along * 190;
    // The fingers reach about 82 at the bottom, 96 a little below the middle and 73 at the top,
    // which rounds the whole leaf.
    const reach = 62 + 34 * Math.sin(Math.PI * (0.2 + along * 0.7));
    // Side mirrors the finger about the stem at x 100, which also reverses the direction its
    // outline is drawn in.
    return [1, -1].map((side) => {
      const [tipX, tipY] = [100 + side * reach, y - reach * 0.62];
      const [bendX, bendY] = [100 + side * reach * 0.55, y - 2];
      return `M${at(100 - side * 4)} ${at(y + 16)}C${at(bendX)} ${at(bendY + 12)} ${at(tipX + side * 4)} ${at(tipY + 40)} ${at(tipX + side * 3)} ${at(tipY + 12)}C${at(tipX + side * 2)} ${at(tipY - 12)} ${at(tipX - side * 26)} ${at(tipY - 10)} ${at(tipX - side * 28)} ${at(tipY + 10)}C${at(tipX - side * 30)} ${at(tipY + 30)} ${at(100 + side * 14)} ${at(y - 26)} ${at(100 - side * 4)} ${at(y - 30)}Z`;
    });
  });
  return `${shapes.flat().join("")}M88 276C92 200 84 90 84 26C84 4 116 4 116 26C116 90 108 200 112 276L104 300H96Z`;
}

/** A heart with long holes between its ribs, without its stem. */
function pierced(): string {
  const holes = Array.from({ length: 4 }, (_, index) => {
    const y = 208 - index * 44;
    // One length for each hole from the bottom up, shorter at the top where the heart narrows. The
    // list must have as many entries as there are holes.
    const reach = [58, 64, 46, 20][index]!;
    return [1, -1].map((side) => {
      const [fromX, toX] = [100 + side * 18, 100 + side * (18 + reach)];
      return `M${fromX} ${y}C${fromX + side * 16} ${y - 20} ${toX - side * 10} ${y - 34} ${toX} ${y - 26}C${toX + side * 4} ${y - 14} ${fromX + side * 26} ${y + 8} ${fromX} ${y}Z`;
    });
  });
  return `M100 262C78 292 8 268 4 178C0 84 66 40 100 0C134 40 200 84 196 178C192 268 122 292 100 262Z${holes.flat().join("")}`;
}

function fan(fingers: number): string {
  return Array.from({ length: fingers }, (_, index) => {
    // From -185 to 5 degrees, with negative angles pointing up: the middle one of nine blades is
    // at -90, straight up.
    const angle = ((index / (fingers - 1)) * 190 - 185) * (Math.PI / 180);
    // Side blades are 150 long and the middle one 190, so its tip just touches the top of the box
    // at y 0.
    const length = 150 + 40 * Math.sin((Math.PI * index) / (fingers - 1));
    const [tipX, tipY] = [100 + length * 0.62 * Math.cos(angle), 190 + length * Math.sin(angle)];
    // A step of 13 at right angles to the blade; added to and taken from its midpoint, it bends
    // the two edges apart.
    const [sideX, sideY] = [-Math.sin(angle) * 13, Math.cos(angle) * 13];
    const [halfX, halfY] = [(100 + tipX) / 2, (190 + tipY) / 2];
    return `M100 190Q${at(halfX + sideX)} ${at(halfY + sideY)} ${at(tipX)} ${at(tipY)}Q${at(halfX - sideX)} ${at(halfY - sideY)} 100 190Z`;
  })
    .concat("M95 185H105L103 300H97Z")
    .join("");
}

function twig(): string {
  const leaflets = Array.from({ length: 9 }, (_, index) => {
    // Two neighbours share a height: indices 0 and 1 sit at 262, 6 and 7 at 106. Index 8 has no
    // partner and becomes the fixed leaflet at the top.
    const y = 262 - Math.floor(index / 2) * 52;
    const sign = index === 8 ? 0 : index % 2 ? 1 : -1;
    if (sign === 0) return "M100 60C74 40 84 12 100 0C116 12 126 40 100 60Z";
    const tip: XY = [100 + sign * 84, y - 48];
    return `M100 ${y}C${100 + sign * 24} ${y - 48} ${100 + sign * 60} ${y - 58} ${tip[0]} ${tip[1]}C${100 + sign * 78} ${y - 10} ${100 + sign * 40} ${y + 6} 100 ${y}Z`;
  });
  return `${leaflets.join("")}M97 40H103V300H97Z`;
}
