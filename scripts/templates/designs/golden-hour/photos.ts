/** What the photographs in this template show: the same light that the app promises. */
import { landscape, type Landscape } from "../../kit/landscape.ts";
import { seededRandom } from "../../kit/random.ts";
import { at } from "../../kit/paths.ts";

/**
 * Kept apart so that the grey view can be built from it. Seed, roughness and sun position must
 * stay common to both, or the two halves in the design would no longer join into one coastline.
 */
const BAY: Landscape = {
  sky: ["#3A2A6B", "#C4507C", "#FF9A5E", "#FFD99A"],
  ridges: ["#C56A77", "#8E4770", "#4F2C5C", "#2A1A42"],
  sun: { x: 0.62, y: 0.47, size: 0.045, color: "#FFF3D0" },
  rough: 0.45,
  seed: 41,
};
/**
 * Checking with satisfies holds each view to the Landscape type yet keeps the exact keys, from
 * which Photo is derived. A Record annotation would widen them to any string.
 */
export const VIEWS = {
  bay: BAY,
  /** The bay as a hurried phone has it. */
  grey: {
    ...BAY,
    sky: ["#5C656F", "#747C83", "#A3A6A6", "#C3C3BC"],
    ridges: ["#969A9B", "#7C8083", "#62666A", "#4B4F53"],
    sun: { ...BAY.sun!, color: "#DDDCD3" },
  },
  lake: {
    sky: ["#243B73", "#8C6BA8", "#F7A98A", "#FFE1B5"],
    ridges: ["#8F6E9E", "#4B4A7D", "#262B55"],
    sun: { x: 0.32, y: 0.36, size: 0.05, color: "#FFF5DA" },
    water: { from: 0.68, colors: ["#C98A8F", "#2E2F5E"] },
    rough: 0.6,
    trees: true,
    seed: 43,
  },
  dunes: {
    sky: ["#FF8F5C", "#FFC48A", "#FFE9C4"],
    ridges: ["#F0A26C", "#D97B4E", "#A94F3A", "#6B2D33"],
    sun: { x: 0.72, y: 0.3, size: 0.07, color: "#FFFBEA" },
    rough: 0.06,
    seed: 47,
  },
  alps: {
    sky: ["#33407F", "#A77BB3", "#FFB8A0"],
    ridges: ["#E7A3AE", "#9C6FA1", "#574A86", "#272A5A"],
    rough: 1.1,
    trees: true,
    stars: true,
    seed: 53,
  },
} satisfies Record<string, Landscape>;

/** A street at dusk: lit windows against the last of the sky. */
function town(width: number, height: number): string {
  // One sequence serves all three rows, so one random call more or less changes every house and
  // window after it.
  const random = seededRandom(59);
  // Rows are drawn from back to front: each is darker, stands lower and covers part of the one
  // before.
  const houses = Array.from({ length: 3 }, (_, row) => {
    const color = ["#7B4A86", "#4A2F6B", "#241A45"][row]!;
    let x = -20;
    let drawn = "";
    // Starts a little left of the edge and goes on until a house reaches past the right one, so no
    // gap is left. Each house is at least a tenth of the width, so the loop ends.
    while (x < width) {
      const [wide, tall] = [
        width * random(0.1, 0.2),
        height * random(0.22, 0.42) * (1 - row * 0.14),
      ];
      // Measured from the top, with the rows based at 0.78, 0.89 and 1 of the height. In a picture
      // 300 high, a back house 90 tall has its top at 234 - 90 = 144.
      const top = height * (0.78 + row * 0.11) - tall;
      // Two columns of four, with somewhat more than half lit; dark ones are left out. Index 3 is
      // in the right column, second row. Distances scale with the width of the house.
      const windows = Array.from({ length: 8 }, (_, index) =>
        random() < 0.55
          ? `<rect x="${at(x + wide * (0.18 + 0.4 * (index % 2)))}" y="${at(top + wide * (0.25 + 0.42 * Math.floor(index / 2)))}" width="${at(wide * 0.2)}" height="${at(wide * 0.26)}" fill="#FFD27A"/>`
          : "",
      );
      drawn += `<path d="M${at(x)} ${height}V${at(top)}L${at(x + wide / 2)} ${at(top - wide * random(0.1, 0.5))}L${at(x + wide)} ${at(top)}V${height}Z" fill="${color}"/>${windows.join("")}`;
      x += wide;
    }
    return drawn;
  });
  return `${landscape(width, height, { sky: ["#3B2C77", "#D4607F", "#FFB27A"], ridges: ["#A35A83"], rough: 0.3, seed: 61 })}${houses.join("")}`;
}

/**
 * The grey view serves the comparison in the design and is no photograph of the app. The town is
 * added by hand because a function draws it, not an entry in VIEWS.
 */
export type Photo = Exclude<keyof typeof VIEWS, "grey"> | "town";

/**
 * The test for the town comes first and also narrows the name, so that the lookup in VIEWS
 * compiles.
 */
export function photo(name: Photo, width: number, height: number, style = ""): string {
  const content = name === "town" ? town(width, height) : landscape(width, height, VIEWS[name]);
  return `<svg width="${width}" height="${height}" viewBox="0 0 ${width} ${height}" style="${style}">${content}</svg>`;
}
