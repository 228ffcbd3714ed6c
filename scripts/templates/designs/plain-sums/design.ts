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

const line = {
  font: BOLD,
  size: 138,
  leading: 0.86,
  tracking: -5,
  y: 150,
  width: W - 150,
  height: 400,
} as const;

/** The screenshot's number, in its upper right corner. */
function number(index: number, ink: Hex): ShapeDesign {
  return text(`${index + 1}`, {
    x: index * W + W - 196,
    y: 150,
    width: 100,
    height: 90,
    font: BOLD,
    size: 56,
    fill: ink,
    align: "right",
  });
}

/** One bar a day over two screenshots. */
const DAY = (2 * W - 2 * MARGIN + 40) / WEEK.length;
const bars = WEEK.map((spent, day) =>
  rect({
    x: 2 * W + MARGIN + day * DAY,
    y: PHONE.height - spent * 23,
    width: DAY - 40,
    height: spent * 23,
    fill: day === 5 ? GREEN : INK,
  }),
);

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
        text("1,284", {
          x: 40,
          y: 1700,
          width: 2700,
          height: 1400,
          font: BOLD,
          size: 940,
          fill: INK,
          tracking: -38,
        }),
        text("Here’s what\nyou can\nspend.", {
          ...line,
          x: MARGIN,
          size: 186,
          height: 700,
          fill: INK,
        }),

        device("left", { x: W + 210, y: -240, width: 900, frame: FRAME, shadow: lift }),
        text("One number.", { ...line, x: W + MARGIN, y: 1670, fill: INK }),

        ...bars,
        text("Saturday\nwas fun.", { ...line, x: 2 * W + MARGIN, fill: INK }),
        text("And that’s\nfine.", { ...line, x: 3 * W + MARGIN, fill: INK }),
        device("week", { x: 3 * W - 420, y: 560, width: 840, frame: FRAME, shadow: lift }),

        text("Three taps,\nthen lunch.", { ...line, x: 4 * W + MARGIN, fill: "#FFFFFF" }),
        device("add", { x: 4 * W + 190, y: 760, width: 940, frame: FRAME, shadow: lift }),
        ...[0, 1, 2, 3].map((index) => number(index, INK)),
        number(4, "#FFFFFF"),
      ],
    },
  ],
};
