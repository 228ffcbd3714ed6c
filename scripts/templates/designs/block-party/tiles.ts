/** Building blocks: shapes in squares of 100 by 100, as in a box of wooden toys. */
import { seededRandom } from "../../kit/random.ts";

export const COLORS = {
  cobalt: "#2446E0",
  orange: "#FF7A1F",
  mint: "#86E3BD",
  lilac: "#C8A5FF",
  cream: "#FFF6E5",
  ink: "#15131C",
} as const;

/**
 * Each shape stays within its square under a quarter turn about the middle. Both block and wall
 * pick by position, so a shape added or moved changes pictures already drawn.
 */
const BLOCKS: readonly ((fill: string) => string)[] = [
  (fill) => `<circle cx="50" cy="50" r="50" fill="${fill}"/>`,
  (fill) => `<path d="M0 0A100 100 0 0 1 100 100H0Z" fill="${fill}"/>`,
  (fill) => `<path d="M0 50A50 50 0 0 1 100 50ZM0 100A50 50 0 0 1 100 100Z" fill="${fill}"/>`,
  (fill) => `<path d="M0 100L100 0V100Z" fill="${fill}"/>`,
  (fill) => `<path d="M0 0H20V100H0ZM40 0H60V100H40ZM80 0H100V100H80Z" fill="${fill}"/>`,
  (fill) => `<path d="M0 0A50 50 0 0 0 100 0ZM0 100A50 50 0 0 1 100 100Z" fill="${fill}"/>`,
  (fill) => `<path d="M50 0L100 50L50 100L0 50Z" fill="${fill}"/>`,
  (fill) =>
    `<path d="M0 100A100 100 0 0 1 100 0V36A64 64 0 0 0 36 100Z" fill="${fill}"/><path d="M64 100A36 36 0 0 1 100 64V100Z" fill="${fill}"/>`,
];

/**
 * The ground comes first, then the shape. Two pairs may share a ground, as the first and the
 * seventh do with cobalt, and wall still counts them as different.
 */
const PAIRS = [
  ["cobalt", "mint"],
  ["orange", "cream"],
  ["lilac", "ink"],
  ["mint", "orange"],
  ["cream", "cobalt"],
  ["ink", "lilac"],
  ["cobalt", "orange"],
  ["lilac", "cobalt"],
  ["orange", "ink"],
] as const;

/**
 * The same index gives the same block each time. Index 12 takes pair 3, orange on mint, no turn,
 * and shape (60 + 1) % 8 = 5.
 */
export function block(index: number, size: number): string {
  const [ground, fill] = PAIRS[index % PAIRS.length]!;
  const turn = ((index * 7) % 4) * 90;
  const shape = BLOCKS[(index * 5 + Math.floor(index / 9)) % BLOCKS.length]!(COLORS[fill]);
  return `<svg width="${size}" height="${size}" viewBox="0 0 100 100" style="background:${COLORS[ground]}"><g transform="rotate(${turn} 50 50)">${shape}</g></svg>`;
}

/**
 * A wall of blocks without two alike side by side, in one piece for each screenshot: each keeps its own
 * when others come or go.
 */
export function wall(pieces: number, columns: number, rows: number): string[] {
  // The fixed seed gives the same wall for the same arguments.
  const random = seededRandom(77);
  // Colours are chosen across the full width of the row and only the markup is split, so that
  // neighbours differ across the edge of two screenshots as well.
  const width = pieces * columns;
  const chosen: number[] = [];
  const markup = Array.from({ length: pieces }, () => "");
  for (let index = 0; index < width * rows; index++) {
    const [column, row] = [index % width, Math.floor(index / width)];
    // The block to the left and the one above. At the start of a row the first of them is the end
    // of the row before, which merely rules out one more pair; outside the wall both are
    // undefined.
    const taken = [chosen[index - 1], chosen[index - width]];
    // Each block draws its pair, shape and turn in this order. One more draw in between would
    // change all that follows.
    let pair = Math.floor(random(0, PAIRS.length));
    // At most two of the nine pairs are taken, so this ends after two steps at the latest.
    while (taken.some((other) => other !== undefined && other % PAIRS.length === pair)) {
      pair = (pair + 1) % PAIRS.length;
    }
    chosen.push(pair);
    const [ground, fill] = PAIRS[pair]!;
    const shape = BLOCKS[Math.floor(random(0, BLOCKS.length))]!(COLORS[fill]);
    const turn = Math.floor(random(0, 4)) * 90;
    // A little larger than its place, so that no seam shows.
    markup[Math.floor(column / columns)] +=
      `<g transform="translate(${(column % columns) * 100} ${row * 100})"><path d="M0 0H100.3V100.3H0Z" fill="${COLORS[ground]}"/><g transform="rotate(${turn} 50 50)">${shape}</g></g>`;
  }
  return markup;
}
