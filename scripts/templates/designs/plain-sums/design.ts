/*
 * Composes five plain screenshots around one budget: a giant total on the cover, a week drawn as
 * full-size bars, and three phones. Places are counted across the whole row, each screenshot
 * starting at a multiple of the phone width. The bars are computed once from the same week that
 * the app screen shows, then spread into the list of shapes. Ink is dark except on the last
 * screenshot, whose green ground needs white.
 */
import type { Hex } from "../../kit/fills.ts";
import { PHONE } from "../../kit/rows.ts";
import { device, rect, shadow, text, type ShapeDesign } from "../../kit/shapes.ts";
import type { TemplateDesign } from "../../TemplateDesign.ts";
import { GREEN, INK, pictures, WEEK } from "./screens.ts";

const W = PHONE.width;
const BOLD = "Host Grotesk Bold";
const FRAME = "iphone17-black-portrait";
const PAPER = "#F1F3F0";
const MARGIN = 96;
const lift = shadow(60, 40, 0.16);

/** Ends above the phones with up to three lines. */
const headline = {
  font: BOLD,
  size: 138,
  leading: 0.82,
  tracking: -5,
  y: 200,
  width: W - 2 * MARGIN,
  height: 490,
} as const;

/** The screenshot's number, on a line of its own above the headline. */
function number(index: number, ink: Hex): ShapeDesign {
  return text(`${index + 1}`, {
    x: index * W + MARGIN,
    y: 96,
    width: 100,
    height: 90,
    font: BOLD,
    size: 56,
    fill: ink,
  });
}

/** Where phones begin. */
const TOP = 740;
/** As on paper, the total stands below a line, here with both turned to fill the cover. */
const LINE = 960;

/** One bar a day, the longest as high as the phones. */
const GAP = 20;
/**
 * Seven bars have only six gaps between them, so one gap is added before dividing. Seven steps
 * less the last gap then fill the width between the margins exactly.
 */
const DAY = (W - 2 * MARGIN + GAP) / WEEK.length;
/**
 * Each unit spent is 24 pixels high, so 88 becomes 2112 and 12 becomes 288. Subtracting the height
 * from the screen's puts each foot on the bottom edge. Day 5 is Saturday, the day named in the
 * headline.
 */
const bars = WEEK.map((spent, day) =>
  rect({
    x: 2 * W + MARGIN + day * DAY,
    y: PHONE.height - spent * 24,
    width: DAY - GAP,
    height: spent * 24,
    fill: day === 5 ? GREEN : INK,
  }),
);

/**
 * The cover's total is set in a box of 1960 by 940 and turned upright. Taking off half of each,
 * 980 and 470, centres it across the screen and along the line beside it. The figure is the one on
 * the left screen and has to change with it.
 */
export const plainSums: TemplateDesign = {
  name: "plain-sums",
  category: "minimal",
  pictures,
  preview: { count: 4, ground: PAPER, gap: 0 },
  rows: [
    {
      ...PHONE,
      count: 5,
      background: PAPER,
      grounds: { 4: GREEN },
      frame: FRAME,
      shapes: [
        rect({ x: MARGIN, y: LINE, width: 16, height: PHONE.height - LINE - MARGIN, fill: INK }),
        text("1,284", {
          x: W / 2 - 980,
          y: (LINE + PHONE.height - MARGIN) / 2 - 470,
          width: 1960,
          height: 940,
          rotation: -90,
          font: BOLD,
          size: 700,
          fill: INK,
          align: "center",
          vertical: "center",
          tracking: -27,
        }),
        text("Here’s what\nyou can\nspend.", {
          ...headline,
          x: MARGIN,
          y: 184,
          size: 186,
          height: 660,
          fill: INK,
        }),
        text("One number.\nNo spreadsheet.", { ...headline, x: W + MARGIN, fill: INK }),
        device("left", { x: W + 180, y: TOP, width: 960, frame: FRAME, shadow: lift }),

        ...bars,
        text("Saturday was\na lot of fun.", { ...headline, x: 2 * W + MARGIN, fill: INK }),
        text("And that’s\nperfectly fine.", { ...headline, x: 3 * W + MARGIN, fill: INK }),
        device("week", { x: 3 * W + 180, y: TOP, width: 960, frame: FRAME, shadow: lift }),

        text("Three taps,\nthen lunch.", { ...headline, x: 4 * W + MARGIN, fill: "#FFFFFF" }),
        device("add", { x: 4 * W + 180, y: TOP, width: 960, frame: FRAME, shadow: lift }),
        ...[0, 1, 2, 3].map((index) => number(index, INK)),
        number(4, "#FFFFFF"),
      ],
    },
  ],
};
