/** What somebody says, thinks or shouts. */
import { seededRandom } from "../templates/kit/random.ts";
import {
  arc,
  type Circle,
  lobes,
  map,
  mirrored,
  type Outline,
  polar,
  polygon,
  type XY,
} from "./Outline.ts";

/** An oval whose tail bends down to the left. */
function round(height: number): Outline {
  // The arc runs clockwise from 146 degrees over the top to 112, a sweep of 326. The 34 degrees
  // left open at the lower left are where the tail sits; with the two points swapped, only that
  // gap would be drawn.
  const from = polar([0, 0], 100, 146);
  const to = polar([0, 0], 100, 112);
  const tip: XY = [-98, 116];
  const oval: Outline = {
    start: from,
    segments: [
      ...arc([0, 0], from, to),
      [[-54, 108], [-76, 116], tip],
      [[-84, 104], [-78, 84], from],
    ],
  };
  // Flattening comes last because arc can only follow a true circle. It moves the tail too: at
  // 0.76 the tip goes from 116 to about 88.
  return map(oval, ([x, y]) => [x, y * height]);
}

/** A box with a pointer below, at a share of its width. */
function boxed(width: number, height: number, radius: number, pointer: number): Outline {
  // The pointer's foot spans from 20 left of this to 28 right of it. With a width of 200 and a
  // share of 0.24 it begins 28 from the lower left corner, so polygon cuts that corner by at most
  // 13.7, whatever its radius.
  const at = width * pointer;
  return polygon([
    [0, 0, radius],
    [width, 0, radius],
    [width, height, radius],
    [at + 28, height, 6],
    [at - 8, height + 42, 5],
    [at - 20, height, 6],
    [0, height, radius],
  ]);
}

/**
 * The circles must be listed clockwise with neighbours overlapping, as lobes takes the crossing on
 * the left of the way from each to the next.
 */
function cloud(circles: readonly (readonly [x: number, y: number, radius: number])[]): Outline {
  return lobes(circles.map(([x, y, radius]): Circle => ({ center: [x, y], radius })));
}

/** Uneven rays around an oval, one of them long enough to point at somebody. */
function shout(seed: number, rays: number, height: number, pointer?: number): Outline {
  const random = seededRandom(seed);
  const corners = Array.from({ length: rays * 2 }, (_, index): XY => {
    const isRay = index % 2 === 0;
    // A value is drawn even for the pointer's corner, which ignores it, so choosing a pointer
    // leaves the other rays as they were.
    const reach = isRay ? random(96, 118) : random(70, 78);
    const [x, y] = polar([0, 0], index === pointer ? 165 : reach, (index * 180) / rays - 90);
    return [x, y * height];
  });
  return polygon(corners, 2.5);
}

export const BUBBLES: readonly (readonly [Outline, Outline, Outline])[] = [
  [round(0.76), mirrored(round(0.76)), round(0.98)],
  [boxed(200, 116, 26, 0.28), mirrored(boxed(200, 84, 42, 0.24)), boxed(200, 140, 12, 0.5)],
  [
    cloud([
      [-58, 22, 36],
      [-34, -16, 40],
      [22, -32, 48],
      [66, 14, 40],
      [30, 34, 32],
      [-14, 38, 32],
    ]),
    cloud([
      [-76, 18, 30],
      [-44, -14, 34],
      [0, -30, 38],
      [46, -14, 34],
      [78, 18, 30],
      [38, 30, 34],
      [-2, 34, 34],
      [-40, 30, 34],
    ]),
    cloud([
      [-52, 18, 40],
      [4, -24, 54],
      [58, 16, 42],
      [4, 30, 40],
    ]),
  ],
  [shout(4, 12, 0.78), shout(9, 14, 0.7, 17), shout(31, 9, 0.92)],
];
