/** Shapes around a middle: what carries "New", a price or a number. */
import { type Random, seededRandom } from "../templates/kit/random.ts";
import { lobes, type Outline, polar, polygon, smooth, type XY } from "./Outline.ts";

const MIDDLE: XY = [0, 0];

/**
 * The first item stands at the top, since polar puts 0 at the right: four items get -90, 0, 90 and
 * 180 degrees. The end of the turn is not repeated, because polygon, smooth and lobes wrap from
 * the last item to the first themselves.
 */
function around<Value>(count: number, make: (degrees: number, index: number) => Value): Value[] {
  return Array.from({ length: count }, (_, index) => make((index * 360) / count - 90, index));
}

/** Sharp rays, as on a price tag. */
function burst(rays: number, depth: number, radius: number): Outline {
  const corners = around(rays * 2, (degrees, index) =>
    polar(MIDDLE, index % 2 === 0 ? 100 : 100 * (1 - depth), degrees),
  );
  return polygon(corners, radius);
}

/** A glint: its sides bend inward. */
function sparkle(tips: number, waist: number, short = 1): Outline {
  const points = around(tips, (degrees, index) =>
    polar(MIDDLE, index % 2 === 0 ? 100 : 100 * short, degrees),
  );
  // Each waist lies halfway between two tips, 45 degrees on where there are four.
  const waists = around(tips, (degrees) => polar(MIDDLE, waist, degrees + 180 / tips));
  const segments = waists.map((toward, index) => {
    const from = points[index]!;
    const to = points[(index + 1) % tips]!;
    // Both control points lie 86% of the way from a tip to the waist. The curve is drawn towards
    // the waist but does not reach it: with four tips and a waist of 8, the side comes no nearer
    // to the middle than about 30.
    const bend = ([x, y]: XY): XY => [toward[0] * 0.86 + x * 0.14, toward[1] * 0.86 + y * 0.14];
    return [bend(from), bend(to), to] as const;
  });
  return { start: points[0]!, segments };
}

/** A seal with a soft edge, or a flower where the lobes are few and large. */
function scalloped(count: number, radius: number): Outline {
  // Neighbouring circles must overlap, so the radius has to exceed 100 * sin(180 / count): for 8
  // lobes that is 38.3, and 46 is given.
  return lobes(around(count, (degrees) => ({ center: polar(MIDDLE, 100, degrees), radius })));
}

function star(tips: number, depth: number, radius: number): Outline {
  const corners = around(tips * 2, (degrees, index) => {
    const isTip = index % 2 === 0;
    const [x, y] = polar(MIDDLE, isTip ? 100 : 100 * (1 - depth), degrees);
    return [x, y, isTip ? radius : radius * 0.6] as const;
  });
  return polygon(corners);
}

/** A pebble or a splash of colour that sits behind a headline. */
function blob(random: Random, bumps: number, unrest: number): Outline {
  // Whole numbers of turns make the waves meet themselves after 360 degrees. Three bumps give
  // waves of 2, 3 and 4 turns, the later ones divided by 2 and 3.
  const waves = Array.from({ length: 3 }, (_, index) => ({
    turns: bumps + index - 1,
    height: (unrest * random(0.6, 1)) / (index + 1),
    shift: random(0, 360),
  }));
  return smooth(
    around(bumps * 6, (degrees) => {
      const reach = waves.reduce(
        (sum, { turns, height, shift }) =>
          sum + height * Math.sin(((degrees * turns + shift) * Math.PI) / 180),
        1,
      );
      return polar(MIDDLE, 100 * reach, degrees);
    }),
  );
}

/**
 * The order here sets the numbers in PRESET_FILES: these are Shape 1 to 18, and scalloped(6, 56)
 * is the Shape 12 with a look of its own. A row added here would renumber all later presets.
 */
export const BADGES: readonly (readonly [Outline, Outline, Outline])[] = [
  [burst(12, 0.24, 4), burst(20, 0.16, 3), burst(32, 0.1, 1.5)],
  [sparkle(4, 8), sparkle(4, 46), sparkle(8, 20, 0.58)],
  [scalloped(8, 46), scalloped(12, 30), scalloped(20, 18)],
  [scalloped(4, 78), scalloped(5, 66), scalloped(6, 56)],
  [star(5, 0.5, 5), star(5, 0.42, 22), star(4, 0.46, 18)],
  [
    blob(seededRandom(11), 3, 0.12),
    blob(seededRandom(5), 4, 0.13),
    blob(seededRandom(23), 5, 0.12),
  ],
];
