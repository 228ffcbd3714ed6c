/** A night sky with constellations that only this app knows. */
import { at, polyline, type XY } from "../../kit/paths.ts";
import { seededRandom } from "../../kit/random.ts";

/**
 * Used for the lines in the design and for accents on the screens too, so the chart and the app
 * keep one gold.
 */
export const GOLD = "#E9CB8F";

/** Stars in a box of 100 by 100, and which of them are joined. */
const FIGURES = {
  kettle: {
    stars: [
      [12, 62],
      [30, 30],
      [58, 26],
      [76, 48],
      [70, 80],
      [30, 84],
      [92, 34],
      [44, 10],
    ],
    lines: [
      [0, 1],
      [1, 2],
      [2, 3],
      [3, 4],
      [4, 5],
      [5, 1],
      [3, 6],
      [1, 7],
      [7, 2],
    ],
  },
  umbrella: {
    stars: [
      [8, 46],
      [28, 20],
      [52, 10],
      [76, 22],
      [94, 48],
      [52, 46],
      [54, 84],
      [42, 92],
    ],
    lines: [
      [0, 1],
      [1, 2],
      [2, 3],
      [3, 4],
      [4, 5],
      [5, 0],
      [2, 5],
      [5, 6],
      [6, 7],
    ],
  },
  dog: {
    stars: [
      [6, 30],
      [22, 18],
      [34, 38],
      [70, 40],
      [92, 20],
      [38, 78],
      [34, 96],
      [72, 76],
      [78, 96],
    ],
    lines: [
      [0, 1],
      [1, 2],
      [2, 3],
      [3, 4],
      [2, 5],
      [5, 6],
      [3, 7],
      [7, 8],
    ],
  },
} as const satisfies Record<string, { stars: readonly XY[]; lines: readonly XY[] }>;

/**
 * Turns a constellation into SVG with its box's top left corner at x, y and a side of size. The
 * lines come first, so the stars cover the places where they meet. Weight is the thickness of the
 * lines, and the stars grow with it.
 */
export function figure(
  name: keyof typeof FIGURES,
  x: number,
  y: number,
  size: number,
  weight: number,
): string {
  const { stars, lines } = FIGURES[name];
  // From the box of 100 to the drawing. The umbrella's first star, at 8, 46, with x and y 40 and
  // size 920, lands at 113.6, 463.2. The numbers in lines are positions in stars, which the types
  // do not check: one past the end would throw here.
  const place = (index: number): XY => [
    x + (stars[index]![0] * size) / 100,
    y + (stars[index]![1] * size) / 100,
  ];
  // Each joint is a piece of its own with two points. It encloses no area, so the path's default
  // fill paints nothing although none is switched off.
  const joints = lines.map(([from, to]) => polyline([place(from), place(to)])).join("");
  const dots = stars.map((_, index) => {
    const [left, top] = place(index);
    // Four sizes taken in turn, so neighbouring stars differ without any chance involved. With
    // weight 6 the first has a radius of 20.4 and the second 14.4; the faint halo is three times
    // as wide.
    const radius = weight * [3.4, 2.4, 3, 2.2][index % 4]!;
    return `<circle cx="${at(left)}" cy="${at(top)}" r="${at(radius * 3)}" fill="${GOLD}" opacity=".16"/><circle cx="${at(left)}" cy="${at(top)}" r="${at(radius)}" fill="#FFF8E8"/>`;
  });
  return `<path d="${joints}" stroke="${GOLD}" stroke-width="${at(weight)}" opacity=".75"/>${dots.join("")}`;
}

/**
 * Scatters count stars over the box. The same arguments give the same sky, which chart() in
 * design.ts needs to draw one sky in several pieces. The result may hold fewer stars than count,
 * as isFree can refuse some.
 */
export function stars(
  width: number,
  height: number,
  count: number,
  size: number,
  seed: number,
  isFree: (x: number, y: number) => boolean = () => true,
): string {
  const random = seededRandom(seed);
  return Array.from({ length: count }, () => {
    const [x, y] = [random(0, width), random(0, height)];
    // The cube makes small stars common and large ones rare, and the added share keeps the
    // smallest visible. For size 7 the radius runs from about 0.95 to 7.84, and a middling draw of
    // 0.625 gives about 2.5.
    const radius = size * random(0.25, 1) ** 3 + size * 0.12;
    const look = `fill="${random() < 0.2 ? GOLD : "#fff"}" opacity="${at(random(0.3, 1))}"`;
    // Asked only after the star's five draws are done. A refused star has thus used up its
    // numbers, and those after it stay where they are; asking earlier would move the rest of the
    // sky.
    return isFree(x, y) ? `<circle cx="${at(x)}" cy="${at(y)}" r="${at(radius)}" ${look}/>` : "";
  }).join("");
}

/** The moon in a box of 400 by 400, lit from the right up to this share. */
export function moon(lit: number): string {
  // A fixed seed, so the craters are the same at every phase and only the shadow moves.
  const random = seededRandom(31);
  const seas = (
    [
      [150, 130, 62],
      [235, 110, 44],
      [120, 215, 50],
      [215, 205, 34],
      [265, 180, 30],
      [180, 290, 26],
    ] as const
  ).map(
    ([x, y, radius]) =>
      `<ellipse cx="${x}" cy="${y}" rx="${radius}" ry="${radius * 0.8}" fill="#B9AC96" opacity=".5" transform="rotate(${x % 40} ${x} ${y})"/>`,
  );
  // The square root spreads the craters evenly over the disc, where a plain draw would crowd them
  // in the middle. They stay within 178 of the centre, which with the largest radius of 11 still
  // lies inside the rim at 196. The lighter disc in each is smaller and shifted down to the right,
  // leaving a dark edge at the upper left.
  const craters = Array.from({ length: 34 }, () => {
    const [turn, far] = [random(0, 6.28), 178 * Math.sqrt(random())];
    const [x, y, radius] = [
      200 + far * Math.cos(turn),
      200 + far * Math.sin(turn),
      random(2.5, 11),
    ];
    return `<circle cx="${at(x)}" cy="${at(y)}" r="${at(radius)}" fill="#CFC3AE"/><circle cx="${at(x + radius * 0.18)}" cy="${at(y + radius * 0.18)}" r="${at(radius * 0.8)}" fill="#E9DFCC"/>`;
  });
  // Half the width of the ellipse that bounds the shadow; 0.74 gives 94.08 and 0.5 gives 0, which
  // SVG draws as a straight line.
  const bulge = 196 * Math.abs(1 - 2 * lit);
  // The shadow runs down the left rim and back up along that ellipse. Above one half the way back
  // bends left and leaves a crescent of shadow; otherwise it bends right, past the middle. At 0.74
  // the shadow spans 4 to about 106 of a disc 392 wide, which is 26 percent. It comes last, to
  // darken seas and craters too.
  return `<radialGradient id="m" cx=".62" cy=".4" r=".7"><stop stop-color="#FFF9EC"/><stop offset=".7" stop-color="#E6DAC4"/><stop offset="1" stop-color="#B5A88F"/></radialGradient><clipPath id="k"><circle cx="200" cy="200" r="196"/></clipPath>
    <circle cx="200" cy="200" r="196" fill="url(#m)"/><g clip-path="url(#k)">${seas.join("")}${craters.join("")}</g>
    <path d="M200 4A196 196 0 0 0 200 396A${at(bulge)} 196 0 0 ${lit > 0.5 ? 1 : 0} 200 4Z" fill="#0B1027" opacity=".9"/>`;
}
