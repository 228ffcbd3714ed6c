/*
 * Builds two rows of screenshots under one night sky, five for phones and three for tablets. In
 * both, the headlines are made first and handed to chart(), which draws the sky in one piece per
 * screenshot and leaves out stars that would stand among the words. The same headlines then go
 * into the row's shapes, after the sky so that they lie over it. Positions count from the left
 * edge of the row, in steps of W or T. Constellations, moon and stars come from sky.ts, the
 * screens from screens.ts.
 */
import type { Size } from "#domain/core/geometry.ts";
import { drawing, gradient } from "../../kit/fills.ts";
import { at } from "../../kit/paths.ts";
import { PHONE, TABLET, type RowDesign } from "../../kit/rows.ts";
import { artwork, device, shadow, text, type ShapeDesign } from "../../kit/shapes.ts";
import type { TemplateDesign } from "../../TemplateDesign.ts";
import { pictures } from "./screens.ts";
import { figure, GOLD, moon, stars } from "./sky.ts";

const W = PHONE.width;
const T = TABLET.width;
const FRAME = "iphoneair-spaceblack-portrait";
const PAD = "ipadpro13-spacegray-portrait";
const glow = shadow(120, 0, 0.3, "#8FA2FF");

/** Whether a star there would pass for a full stop. */
function isBeside({ model }: ShapeDesign, x: number, y: number): boolean {
  // Measured from the middle of the text's box and widened by 80 on both sides: a box at x 80 with
  // a width of 1160 covers everything between 0 and 1320. Above and below there is no such
  // allowance.
  const isAcross = Math.abs(x - model.x - model.width / 2) < model.width / 2 + 80;
  return isAcross && y > model.y && y < model.y + model.height;
}

/**
 * The turning sky: circles around the pole with their hours, over the whole row. Each screenshot has its
 * piece, so that no star comes to stand beside the words of another.
 */
function chart(
  { width, height }: Size,
  count: number,
  reach: number,
  texts: readonly ShapeDesign[],
): ShapeDesign[] {
  // The pole stands in the middle of the row: 2.5 widths along for five screenshots, 1.5 for
  // three, so at the centre of the middle one in both rows.
  const [x, y] = [(count * width) / 2, 1500];
  // Evenly spaced, the last one at reach itself. A reach of 3300 puts them about 471 apart.
  const circles = Array.from(
    { length: 7 },
    (_, index) => `<circle cx="${x}" cy="${y}" r="${at((reach * (index + 1)) / 7)}"/>`,
  );
  // One line every 15 degrees, from the innermost circle to the outermost, which keeps 24 lines
  // from running together at the pole. As y grows downwards, hour 6 points straight down.
  const hours = Array.from({ length: 24 }, (_, hour) => {
    const turn = (hour * Math.PI) / 12;
    const [right, down] = [Math.cos(turn), Math.sin(turn)];
    return `M${at(x + (reach / 7) * right)} ${at(y + (reach / 7) * down)}L${at(x + reach * right)} ${at(y + reach * down)}`;
  });
  return Array.from({ length: count }, (_, index) => {
    const left = index * width;
    // Works in the coordinates of the row, like the texts. The 10 on either side is more than the
    // largest star's radius, 7 * 1.12 = 7.84, so a star on a seam is drawn in both pieces and its
    // halves meet.
    const isShown = (x: number, y: number) =>
      x > left - 10 && x < left + width + 10 && !texts.some((text) => isBeside(text, x, y));
    // The whole row is drawn again for each piece and shifted left, so that the piece's own
    // stretch begins at 0. The stars must get the full width, the same count and the same seed
    // every time; otherwise the pieces would show different skies and not join up.
    const markup = drawing(
      width,
      height,
      `<g transform="translate(${-left})">
         <g fill="none" stroke="${GOLD}" stroke-width="2.5" opacity=".26">${circles.join("")}<path d="${hours.join("")}"/></g>
         ${stars(count * width, height, 520, 7, 3, isShown)}
       </g>`,
    );
    return artwork(markup, { x: left, y: 0, width, height });
  });
}

/**
 * Shared by both rows: the phones use all five, the tablets the first three. The line breaks are
 * set by hand, so check new wording against both sizes.
 */
const LINES = {
  up: "Look up.",
  names: "All of them\nhave names.",
  tonight: "Worth staying\nup late for.",
  old: "Old light that’s\nnew to you.",
  moon: "She’s up early\nthis evening.",
} as const;

/**
 * With as const, "center" keeps its literal type when this is spread into the options of a text;
 * otherwise it would widen to string.
 */
const serif = {
  font: "Cormorant Medium",
  fill: "#F6F0E2",
  leading: 0.84,
  align: "center",
  vertical: "center",
} as const;
/** Room for three lines. */
const line = { ...serif, width: 1160, height: 565, size: 172, tracking: -6 } as const;
/**
 * As wide as the tablets in the row, and placed at the same 342, so a headline and its device
 * share one centre.
 */
const tabletLine = { ...serif, width: 1380, height: 650, size: 200, tracking: -6 } as const;
const cover = { ...serif, tracking: -12 } as const;
const caption = {
  font: "Space Mono Regular",
  size: 40,
  fill: GOLD,
  uppercase: true,
  tracking: 5,
  align: "center",
  height: 70,
} as const;
/**
 * The ground of both rows. The pieces of the chart have no background of their own and let it show
 * through.
 */
const sky = gradient(180, ["#070A1C", "#141A42", "#2C2A5E"]);

/**
 * Kept apart from the row because they are needed twice, by chart() and in the shapes. The third
 * headline sits low, at 1490, because its phone hangs in from the top edge at -400; it ends at
 * 2055, just above the umbrella at 2080.
 */
const phoneTexts = [
  text("48.2° N, 16.3° E", { ...caption, x: 60, y: 150, width: 1200 }),
  text(LINES.up, { ...cover, x: 80, y: 250, width: 1160, height: 742, size: 320 }),
  text(LINES.names, { ...line, x: W + 80, y: 160 }),
  text(LINES.tonight, { ...line, x: 2 * W + 80, y: 1490 }),
  text(LINES.old, { ...line, x: 3 * W + 80, y: 160 }),
  text(LINES.moon, { ...line, x: 4 * W + 80, y: 160 }),
];

/**
 * The moon follows the chart and so hides the stars behind it. The headlines, 1160 wide at 80, and
 * the upright phones, 900 wide at 210, have the same centre, 660; keep that sum when changing a
 * width.
 */
const phone: RowDesign = {
  ...PHONE,
  count: 5,
  background: sky,
  frame: FRAME,
  shapes: [
    ...chart(PHONE, 5, 3300, phoneTexts),
    artwork(drawing(400, 400, moon(0.74)), {
      x: 25,
      y: 1250,
      width: 1360,
      height: 1360,
      rotation: -18,
      shadow: shadow(150, 0, 0.45, "#F3E3BC"),
    }),
    ...phoneTexts,

    device("pointing", { x: W + 210, y: 830, width: 900, frame: FRAME, shadow: glow }),
    artwork(drawing(1000, 1000, figure("umbrella", 40, 40, 920, 6)), {
      x: 2 * W + 290,
      y: 2080,
      width: 740,
      height: 740,
    }),
    device("tonight", { x: 2 * W + 210, y: -400, width: 900, frame: FRAME, shadow: glow }),

    device("light", { x: 3 * W + 210, y: 830, width: 900, frame: FRAME, shadow: glow }),
    device("moonlight", { x: 4 * W + 210, y: 830, width: 900, frame: FRAME, shadow: glow }),
  ],
};

const tabletTexts = [
  text(LINES.up, { ...cover, x: 100, y: 200, width: T - 200, height: 800, size: 400 }),
  text(LINES.names, { ...tabletLine, x: T + 342, y: 130 }),
  text(LINES.tonight, { ...tabletLine, x: 2 * T + 342, y: 130 }),
];

/**
 * Built like the phone row, with a slightly smaller reach for the chart. The moon is centred by
 * its own width: half of 1600 is taken from the middle of the first screenshot.
 */
const tablet: RowDesign = {
  ...TABLET,
  count: 3,
  background: sky,
  frame: PAD,
  shapes: [
    ...chart(TABLET, 3, 3100, tabletTexts),
    artwork(drawing(400, 400, moon(0.74)), {
      x: T / 2 - 800,
      y: 1036,
      width: 1600,
      height: 1600,
      rotation: -18,
      shadow: shadow(150, 0, 0.45, "#F3E3BC"),
    }),
    ...tabletTexts,
    device("tablet-pointing", { x: T + 342, y: 800, width: 1380, frame: PAD, shadow: glow }),
    device("tablet-tonight", { x: 2 * T + 342, y: 800, width: 1380, frame: PAD, shadow: glow }),
  ],
};

export const starAtlas: TemplateDesign = {
  name: "star-atlas",
  category: "dark",
  pictures,
  preview: { count: 4, ground: "#0B1027", gap: 0 },
  rows: [phone, tablet],
};
