import { drawing } from "../../kit/fills.ts";
import { landscape, type Landscape } from "../../kit/landscape.ts";
import { PHONE, TABLET, type RowDesign } from "../../kit/rows.ts";
import { artwork, device, rect, shadow, text, type ShapeDesign } from "../../kit/shapes.ts";
import type { TemplateDesign } from "../../TemplateDesign.ts";
import { pictures } from "./screens.ts";
import { CREAM, PINE, RED, train } from "./train.ts";

const COUNTRY: Landscape = {
  sky: ["#F8EBD3", "#F8E3BE", "#F4C892"],
  ridges: ["#E2C48F", "#A9B58A", "#5F9183", "#2A6457"],
  rough: 0.3,
  seed: 95,
};

/** The land that the line runs through, with the track near the bottom. */
function country(width: number, height: number, track: number): string {
  return drawing(
    width,
    height,
    `${landscape(width, height, COUNTRY)}<rect y="${track - 110}" width="${width}" height="120" fill="#2A6457"/><rect y="${track}" width="${width}" height="${height - track}" fill="${PINE}"/><path d="M0 ${track + 9}H${width}" stroke="#C9B48A" stroke-width="18"/><path d="M0 ${track + 44}H${width}" stroke="#8B7350" stroke-width="26" stroke-dasharray="34 46"/>`,
  );
}

/** A train on the track, its last carriage at x. */
function trainAt(carriages: number, x: number, track: number, scale: number): ShapeDesign {
  const { content, width, height } = train(carriages);
  return artwork(drawing(width, height, content), {
    x,
    y: track - height * scale + 6,
    width: width * scale,
    height: height * scale,
  });
}

const LINES = {
  slow: "Take\nthe slow\none.",
  stops: "Every stop\nhas lunch.",
  seat: "Sea on the left.",
  sleep: "Sleep through\nFrance.",
  off: "Get off\nearly.",
} as const;

const serif = { font: "Young Serif Regular", fill: PINE, leading: 0.82, tracking: -5 } as const;
const lift = shadow(60, 40, 0.3, "#2A1F0A");
const W = PHONE.width;
const FRAME = "iphone18pro-silver-portrait";

/** Above every headline stands where the train is by then. */
function timetable(
  row: { width: number },
  entries: readonly string[],
  size: number,
): ShapeDesign[] {
  const margin = Math.round(row.width * 0.07);
  return entries.flatMap((entry, index) => [
    text(entry, {
      x: index * row.width + margin,
      y: size * 2.6,
      width: row.width - 2 * margin,
      height: size * 1.4,
      font: "Courier Prime Bold",
      size,
      fill: RED,
    }),
    rect({
      x: index * row.width + margin,
      y: size * 4.15,
      width: row.width - 2 * margin,
      height: 4,
      fill: RED,
    }),
  ]);
}

const TRACK = 2700;
const phone: RowDesign = {
  ...PHONE,
  count: 5,
  background: { svg: country(5 * W, PHONE.height, TRACK) },
  spans: true,
  frame: FRAME,
  shapes: [
    ...timetable(
      PHONE,
      ["07:12  Lisboa", "12:40  Salamanca", "19:05  Irún", "22:30  Bordeaux", "08:16  Genève"],
      50,
    ),
    text(LINES.slow, {
      ...serif,
      x: 88,
      y: 260,
      width: 1160,
      height: 1170,
      size: 282,
    }),
    text(LINES.stops, {
      ...serif,
      x: W + 88,
      y: 260,
      width: 1150,
      height: 520,
      size: 196,
    }),
    device("journey", { x: W + 220, y: 780, width: 880, frame: FRAME, shadow: lift }),
    device("map", { x: 2 * W + 190, y: 560, width: 940, rotation: -3, frame: FRAME, shadow: lift }),
    text(LINES.seat, { ...serif, x: 2 * W + 88, y: 260, width: 1150, height: 260, size: 148 }),
    text(LINES.sleep, {
      ...serif,
      x: 3 * W + 88,
      y: 260,
      width: 1150,
      height: 500,
      size: 170,
    }),
    device("ticket", {
      x: 3 * W + 220,
      y: 780,
      width: 880,
      rotation: 3,
      frame: FRAME,
      shadow: lift,
    }),
    text(LINES.off, { ...serif, x: 4 * W + 88, y: 260, width: 1150, height: 550, size: 210 }),
    device("places", { x: 4 * W + 220, y: 810, width: 880, frame: FRAME, shadow: lift }),
    trainAt(3, 380, TRACK, 1.28),
  ],
};

const T = TABLET.width;
const PAD = "ipadpro13-silver-portrait";
const TABLET_TRACK = 2580;
const tablet: RowDesign = {
  ...TABLET,
  count: 3,
  background: { svg: country(3 * T, TABLET.height, TABLET_TRACK) },
  spans: true,
  frame: PAD,
  shapes: [
    ...timetable(TABLET, ["07:12  Lisboa", "12:40  Salamanca", "19:05  Irún"], 56),
    text(LINES.slow, { ...serif, x: 140, y: 290, width: 1860, height: 1370, size: 366 }),
    text(LINES.stops, { ...serif, x: T + 140, y: 290, width: 1860, height: 530, size: 206 }),
    device("tablet-journey", { x: T + 372, y: 870, width: 1320, frame: PAD, shadow: lift }),
    text(LINES.seat, { ...serif, x: 2 * T + 140, y: 290, width: 1860, height: 300, size: 206 }),
    device("tablet-map", { x: 2 * T + 342, y: 640, width: 1380, frame: PAD, shadow: lift }),
    trainAt(3, 300, TABLET_TRACK, 1.24),
  ],
};

export const longWayRound: TemplateDesign = {
  name: "long-way-round",
  category: "editorial",
  pictures,
  preview: { count: 4, ground: CREAM, gap: 0 },
  rows: [phone, tablet],
};
