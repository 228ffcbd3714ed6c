/*
 * Draws a street map from seeded random numbers and returns it as SVG elements without an outer
 * svg tag. Streets, avenues and parks are laid out around the origin, then moved to the middle and
 * rotated together. The river uses plain picture coordinates and is painted last, so it covers the
 * streets it crosses. Adding or moving a random draw changes what is drawn from later numbers.
 */
import { at, curve, type XY } from "./paths.ts";
import { seededRandom } from "./random.ts";

interface MapColors {
  readonly land: string;
  readonly street: string;
  readonly avenue: string;
  readonly water: string;
  readonly park: string;
}

/** The streets, parks and the river of an invented city, as SVG content. */
export function cityMap(
  width: number,
  height: number,
  colors: MapColors,
  { seed = 1, block = 46, turn = -18 } = {},
): string {
  const random = seededRandom(seed);
  // The diagonal, so avenues running this far both ways from the middle still cross the picture at
  // any turn.
  const reach = Math.hypot(width, height);
  const streets: string[] = [];
  const avenues: string[] = [];
  for (let side = 0; side < 2; side++) {
    let position = -reach / 2;
    while (position < reach / 2) {
      // This step is what ends the loop, so block must be above zero.
      position += block * random(0.6, 1.5);
      const isAvenue = random() < 0.2;
      const from = isAvenue ? -reach : -reach * random(0.1, 0.6);
      const to = isAvenue ? reach : reach * random(0.1, 0.6);
      const line = side ? [position, from, position, to] : [from, position, to, position];
      (isAvenue ? avenues : streets).push(
        `M${at(line[0]!)} ${at(line[1]!)}L${at(line[2]!)} ${at(line[3]!)}`,
      );
    }
  }
  // One park for each 55 blocks of area, rounded up: 1000 by 1000 with blocks of 46 gives 8.6, so
  // 9.
  const parks = Array.from({ length: Math.ceil((width * height) / (block * block * 55)) }, () => {
    const [x, y] = [random(-0.5, 0.5) * reach, random(-0.5, 0.5) * reach];
    return `<rect x="${at(x)}" y="${at(y)}" width="${at(block * random(1.5, 3.5))}" height="${at(block * random(1, 2.6))}" rx="${at(block / 8)}"/>`;
  });
  const bank = random(0.55, 0.8) * height;
  // The seven points run from -0.1 to 1.1 of the width, which keeps both ends of the river out of
  // sight.
  const river: XY[] = Array.from({ length: 7 }, (_, index) => [
    ((index - 0.5) * width) / 5,
    bank + random(-0.12, 0.12) * height - index * height * 0.05,
  ]);
  const thin = block / 11;
  return `<rect width="${width}" height="${height}" fill="${colors.land}"/>
    <g transform="translate(${at(width / 2)} ${at(height / 2)}) rotate(${turn})" fill="none">
      <g fill="${colors.park}">${parks.join("")}</g>
      <path d="${streets.join("")}" stroke="${colors.street}" stroke-width="${at(thin)}"/>
      <path d="${avenues.join("")}" stroke="${colors.avenue}" stroke-width="${at(thin * 2.6)}"/>
    </g>
    <path d="${curve(river)}" fill="none" stroke="${colors.water}" stroke-width="${at(block * 1.5)}"/>`;
}
