/*
 * Paints a scene back to front as SVG: sky, stars, sun, ridges from far to near, then water over
 * their feet. One seeded generator is shared by the ridges, trees, stars and glints, so the order
 * of draws decides the picture. The ridges are computed before the final markup is put together,
 * and the trees come after the last ridge line. Switching on stars or trees therefore leaves the
 * ridge lines as they were, while the glints on the water move.
 */
import { at, polyline, type XY } from "./paths.ts";
import { seededRandom, type Random } from "./random.ts";

export interface Landscape {
  /** The colours from the top of the sky to the horizon. */
  readonly sky: readonly string[];
  /** The colours from the farthest ridge to the nearest. */
  readonly ridges: readonly string[];
  /** What lies between the ridges; the colour of the lowest sky when absent. */
  readonly mist?: string;
  readonly sun?: {
    readonly x: number;
    readonly y: number;
    readonly size: number;
    readonly color: string;
  };
  /** How jagged the ridges are: 0 for dunes, 1 for the Alps. */
  readonly rough?: number;
  /** Fir trees on the nearest ridge. */
  readonly trees?: boolean;
  /** Still water below this share of the height, with the light on it. */
  readonly water?: { readonly from: number; readonly colors: readonly [string, string] };
  readonly stars?: boolean;
  readonly seed?: number;
}

/** A painted view in layers of air, as SVG content; sizes are shares of the picture's. */
export function landscape(width: number, height: number, view: Landscape): string {
  const { sky, ridges, sun, rough = 0.4, seed = 1, water } = view;
  const random = seededRandom(seed);
  // Gradient ids are shared by a whole page, so seed and size go into them. Two different views of
  // equal seed and rounded size on one page would clash.
  const id = `view${seed}-${Math.round(width)}-${Math.round(height)}`;
  const mist = view.mist ?? sky.at(-1)!;
  const stops = sky.map(
    (color, index) => `<stop offset="${at(index / (sky.length - 1))}" stop-color="${color}"/>`,
  );
  // With water, the sky and ridges are squeezed into the share of the height above it.
  const ground = water ? water.from : 1;
  const layers = ridges.map((color, index) => {
    const depth = (index + 1) / ridges.length;
    // The power above 1 sets far ridges closer together than near ones. Three ridges without water
    // have their base lines at about 0.54, 0.70 and 0.88 of the height.
    const top = (0.42 + 0.46 * depth ** 1.25) * height * ground;
    const ridge = ridgeLine(width, top, height * 0.11 * (0.6 + depth), rough, random);
    const trees =
      view.trees && index === ridges.length - 1 ? firs(ridge, height * 0.05, random) : "";
    // The line is closed through both bottom corners, so each ridge is a solid area that hides
    // what lies behind it.
    const outline = polyline([...ridge, [width, height], [0, height]], true);
    // Farther ridges fade into the mist towards their foot; the nearest keeps its colour, which
    // its trees share.
    return `<linearGradient id="${id}r${index}" x2="0" y2="1"><stop stop-color="${color}"/><stop offset="1" stop-color="${index === ridges.length - 1 ? color : mist}"/></linearGradient>
      <path d="${outline}" fill="url(#${id}r${index})"/>${trees ? `<path d="${trees}" fill="${color}"/>` : ""}`;
  });
  // The last sky colour is reached at three quarters of the land's height and continues below
  // that.
  return `<defs><linearGradient id="${id}" x2="0" y2="${at(ground * 0.75)}">${stops.join("")}</linearGradient>
    ${sun ? `<radialGradient id="${id}s"><stop stop-color="${sun.color}" stop-opacity=".75"/><stop offset="1" stop-color="${sun.color}" stop-opacity="0"/></radialGradient>` : ""}</defs>
    <rect width="${width}" height="${height}" fill="url(#${id})"/>
    ${view.stars ? stars(width, height * 0.55, random) : ""}
    ${sun ? sunlight(width, height, sun, `${id}s`) : ""}
    ${layers.join("")}
    ${water ? lake(width, height, water, sun, id, random) : ""}`;
}

function ridgeLine(width: number, top: number, reach: number, rough: number, random: Random): XY[] {
  // Five sine waves of rising frequency and falling size are added up. The first ignores rough, so
  // 0 still gives gentle hills instead of a flat line.
  const waves = [1, 2.3, 5.1, 11.7, 23].map((frequency, octave) => ({
    frequency: frequency * random(0.8, 1.2),
    phase: random(0, 6.3),
    size: (octave === 0 ? 1 : rough) / (octave + 1) ** 1.3,
  }));
  const steps = 90;
  return Array.from({ length: steps + 1 }, (_, step) => {
    const along = step / steps;
    const rise = waves.reduce(
      (sum, { frequency, phase, size }) => sum + size * Math.sin(frequency * along * 4 + phase),
      0,
    );
    // Rise is subtracted because y grows downwards. The jitter is drawn even when rough is 0, so
    // changing rough doesn't shift later random numbers.
    return [along * width, top - reach * (rise + rough * 0.25 * random(-0.5, 0.5))];
  });
}

/** Each tree reaches down to the ground on both sides, also where the ridge is steep. */
function firs(ridge: readonly XY[], size: number, random: Random): string {
  // Ridge points are evenly spaced, so the first gap turns any x into an index. It needs at least
  // two points.
  const step = ridge[1]![0] - ridge[0]![0];
  // Trees at the edges can stand outside the ridge, so the index is held to its first and last
  // point.
  const groundAt = (x: number): number =>
    ridge[Math.min(Math.max(Math.round(x / step), 0), ridge.length - 1)]![1];
  return ridge
    .flatMap(([x, y]) =>
      Array.from({ length: 2 }, () => {
        const height = size * random(0.6, 1.7);
        const middle = x + random(-0.4, 0.4) * size;
        const [left, right] = [middle - height * 0.2, middle + height * 0.2];
        const tip = y + size * 0.3 - height;
        // The lowest of three levels wins, as a larger y is lower. With size 50, y 500 and height
        // 60 the tip is at 455 and the foot at 515; ground at 530 on one side pulls the foot to
        // 530, plus one step to sink it in.
        const foot = Math.max(tip + height, groundAt(left), groundAt(right)) + step;
        return `M${at(left)} ${at(foot)}L${at(middle)} ${at(tip)}L${at(right)} ${at(foot)}Z`;
      }),
    )
    .join("");
}

function sunlight(
  width: number,
  height: number,
  sun: NonNullable<Landscape["sun"]>,
  glow: string,
): string {
  const [x, y, radius] = [sun.x * width, sun.y * height, sun.size * width].map(at);
  // The glow reaches five times the disc's radius and is painted first, so the disc stays crisp on
  // top.
  return `<circle cx="${x}" cy="${y}" r="${at(sun.size * width * 5)}" fill="url(#${glow})"/>
    <circle cx="${x}" cy="${y}" r="${radius}" fill="${sun.color}"/>`;
}

function stars(width: number, height: number, random: Random): string {
  return Array.from(
    { length: 90 },
    () =>
      `<circle cx="${at(random(0, width))}" cy="${at(random(0, height))}" r="${at(width * random(0.0008, 0.003))}" fill="#fff" opacity="${at(random(0.3, 1))}"/>`,
  ).join("");
}

function lake(
  width: number,
  height: number,
  { from, colors }: NonNullable<Landscape["water"]>,
  sun: Landscape["sun"],
  id: string,
  random: Random,
): string {
  const top = from * height;
  const glints = Array.from({ length: 26 }, (_, index) => {
    // The offset of 0.6 keeps glints off both the shoreline and the bottom edge.
    const y = top + ((height - top) * (index + 0.6)) / 26;
    // Half the length of a glint, growing to about three times as long towards the viewer.
    const reach = width * (0.02 + 0.1 * random()) * (1 + index / 12);
    // The light lies below the sun, or in the middle when there is none.
    const middle = (sun?.x ?? 0.5) * width + random(-0.04, 0.04) * width;
    return `M${at(middle - reach)} ${at(y)}h${at(2 * reach)}`;
  });
  return `<linearGradient id="${id}w" x2="0" y2="1"><stop stop-color="${colors[0]}"/><stop offset="1" stop-color="${colors[1]}"/></linearGradient>
    <rect y="${at(top)}" width="${width}" height="${at(height - top)}" fill="url(#${id}w)"/>
    <path d="${glints.join("")}" stroke="${sun?.color ?? "#fff"}" stroke-opacity=".55" stroke-width="${at(height / 260)}" stroke-linecap="round"/>`;
}

/** The view as a picture of its own within page markup. */
export function landscapePicture(
  width: number,
  height: number,
  view: Landscape,
  style = "",
): string {
  // The viewBox equals the size, so the view's coordinates are pixels unless the style resizes it.
  return `<svg width="${width}" height="${height}" viewBox="0 0 ${width} ${height}" style="${style}">${landscape(width, height, view)}</svg>`;
}
