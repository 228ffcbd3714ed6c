import { gradient } from "../../kit/fills.ts";
import { PHONE, TABLET, type RowDesign } from "../../kit/rows.ts";
import { band, circle, device, shadow, text, type ShapeDesign } from "../../kit/shapes.ts";
import type { TemplateDesign } from "../../TemplateDesign.ts";
import { pictures } from "./screens.ts";

const INK = "#2B2723";
const HEADLINES: readonly string[] = [
  "Ten quiet\nminutes.",
  "Pick a place\nto sit.",
  "In for four.\nOut for six.",
  "No streaks.\nNo guilt.",
  "Then sleep\nfinds you.",
];

/**
 * The day passes over the row, from first light to the moon. This sun ends at its middle, so that it needs no
 * ground to hide the rest.
 */
function sunrise(x: number, y: number, radius: number): ShapeDesign {
  const colors = gradient(180, ["#F3A56F", ["#F5BF92", 0.5], ["#F5BF9200", 0.5], "#F5BF9200"]);
  return circle(x, y, radius, colors);
}

interface HeadlinePlace {
  readonly y: number;
  readonly width: number;
  readonly height: number;
  readonly size: number;
}

function headline(index: number, middle: number, at: HeadlinePlace): ShapeDesign {
  return text(HEADLINES[index]!, {
    ...at,
    x: middle - at.width / 2,
    font: "Instrument Serif Regular",
    fill: index === 4 ? "#F6EEDF" : INK,
    align: "center",
    vertical: "center",
    leading: 0.81,
    tracking: -at.size / 55,
  });
}

const W = PHONE.width;
const AIR = "iphoneair-lightgold-portrait";
const soft = shadow(80, 60, 0.2, "#6B4A32");
/** Above the devices, for up to three lines. */
const line = { y: 140, width: 1160, height: 612, size: 180 };
const tabletLine = { y: 120, width: 1380, height: 646, size: 190 };

const phone: RowDesign = {
  ...PHONE,
  count: 5,
  background: "#F4EDE1",
  grounds: { 4: gradient(180, ["#20263F", "#4A4568", "#B77F7C"]) },
  frame: AIR,
  shapes: [
    sunrise(1120, 2180, 900),
    ...band(4, W, { y: 2180, height: 3, fill: "#2B272355" }),
    headline(0, W / 2, { y: 330, width: 1160, height: 650, size: 264 }),
    text("Ebb", {
      x: 60,
      y: 2420,
      width: 1200,
      height: 130,
      font: "Instrument Serif Italic",
      size: 96,
      fill: INK,
      align: "center",
    }),

    headline(1, 1.5 * W, line),
    device("today", { x: W + 215, y: 845, width: 890, frame: AIR, shadow: soft }),

    circle(2.5 * W, 1002, 250, gradient(180, ["#F6C77E", "#F9E3B8"])),
    headline(2, 2.5 * W, line),
    device("breathe", { x: 2 * W + 215, y: 845, width: 890, frame: AIR, shadow: soft }),

    headline(3, 3.5 * W, line),
    device("weeks", { x: 3 * W + 215, y: 845, width: 890, frame: AIR, shadow: soft }),

    circle(4 * W + 1060, 900, 130, "#F6EEDF"),
    headline(4, 4.5 * W, line),
    device("sleep", { x: 4 * W + 215, y: 845, width: 890, frame: AIR, shadow: soft }),
  ],
};

const T = TABLET.width;
const PAD = "ipadpro13-silver-portrait";

const tablet: RowDesign = {
  ...TABLET,
  count: 5,
  background: "#F4EDE1",
  grounds: { 4: gradient(180, ["#20263F", "#4A4568", "#B77F7C"]) },
  frame: PAD,
  shapes: [
    sunrise(1900, 2060, 980),
    ...band(4, T, { y: 2060, height: 4, fill: "#2B272355" }),
    headline(0, T / 2, { y: 250, width: T - 200, height: 800, size: 330 }),
    headline(1, 1.5 * T, tabletLine),
    device("tablet-today", { x: T + 352, y: 810, width: 1360, frame: PAD, shadow: soft }),
    headline(2, 2.5 * T, tabletLine),
    device("tablet-breathe", { x: 2 * T + 352, y: 810, width: 1360, frame: PAD, shadow: soft }),
    headline(3, 3.5 * T, tabletLine),
    device("tablet-weeks", { x: 3 * T + 352, y: 810, width: 1360, frame: PAD, shadow: soft }),
    headline(4, 4.5 * T, tabletLine),
    device("tablet-sleep", { x: 4 * T + 352, y: 810, width: 1360, frame: PAD, shadow: soft }),
  ],
};

export const firstLight: TemplateDesign = {
  name: "first-light",
  category: "minimal",
  pictures,
  preview: { count: 4, ground: "#F4EDE1", gap: 0 },
  rows: [phone, tablet],
};
