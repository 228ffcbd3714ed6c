/*
 * Tells one train journey in two rows, five phone screenshots and three tablet ones. Each row has
 * a single wide landscape with a railway behind all its screenshots and one train laid over them,
 * and the two meet because both are given the same track height. Headlines and styles are shared,
 * while positions and sizes are set for each row. Devices find their screens by name, with a
 * "tablet-" prefix in the tablet row.
 */
import { drawing, type Paint } from "../../kit/fills.ts";
import { landscape, type Landscape } from "../../kit/landscape.ts";
import { PHONE, TABLET, type RowDesign } from "../../kit/rows.ts";
import { artwork, device, rect, shadow, text, type ShapeDesign } from "../../kit/shapes.ts";
import type { TemplateDesign } from "../../TemplateDesign.ts";
import { pictures } from "./screens.ts";
import { CREAM, PINE, RED, train } from "./train.ts";

/**
 * The last ridge colour is also the colour of the flat strip that country lays along the track.
 * Change both together, or the strip shows as a band of its own.
 */
const COUNTRY: Landscape = {
  sky: ["#F8EBD3", "#F8E3BE", "#F4C892"],
  ridges: ["#E2C48F", "#A9B58A", "#5F9183", "#2A6457"],
  rough: 0.3,
  seed: 95,
};

/** The land that the line runs through, flat where the track is. */
function country(width: number, height: number, track: number): Paint {
  // The strip runs from 110 above the track to 10 below it, and the dark ground, drawn after it,
  // covers those last 10. The overlap keeps a seam from showing between them.
  const ground = `<rect y="${track - 110}" width="${width}" height="120" fill="#2A6457"/><rect y="${track}" width="${width}" height="${height - track}" fill="${PINE}"/>`;
  // A stroke spreads evenly to both sides of its line, so the 18 wide rail drawn at track + 9 has
  // its upper edge exactly on the track. The dashes beneath repeat every 80, 34 drawn and 46 left
  // open, and look like sleepers.
  const railway = `<path d="M0 ${track + 9}H${width}" stroke="#C9B48A" stroke-width="18"/><path d="M0 ${track + 44}H${width}" stroke="#8B7350" stroke-width="26" stroke-dasharray="34 46"/>`;
  const content = landscape(width, height, COUNTRY) + ground + railway;
  return { svg: drawing(width, height, content), stretches: true };
}

/**
 * A train on the track, its last carriage at x. A screenshot is as wide as one carriage or two: copied with
 * it, the train comes to lie on itself, and is a longer one.
 */
function trainAt(x: number, track: number, carriageWidth: number, length: number): ShapeDesign {
  // Length is the size of a carriage in the units of the train drawing, carriageWidth its size in
  // the screenshot. Their ratio scales width and height alike, so the wheels stay round. The
  // bottom edge ends 6 below the track, so that the train rests on the rail and does not float
  // above it.
  const { content, width, height } = train(3, length);
  const scale = carriageWidth / length;
  return artwork(drawing(width, height, content), {
    x,
    y: track - height * scale + 6,
    width: width * scale,
    height: height * scale,
  });
}

/**
 * Both rows draw on these lines. The tablet row has three screenshots and uses the first three.
 */
const LINES = {
  slow: "Take the\nslow train\nto Geneva.",
  stops: "Every change\nof trains comes\nwith lunch.",
  seat: "Sit left for\nthree hours\nof sea.",
  sleep: "Sleep your\nway through\nFrance.",
  off: "Get off early\nand stay\nthe night.",
} as const;

const serif = { font: "Young Serif Regular", fill: PINE, leading: 0.76, tracking: -5 } as const;
const lift = shadow(60, 40, 0.3, "#2A1F0A");
const W = PHONE.width;
const FRAME = "iphone18pro-silver-portrait";

/** Above every headline stands where the train is by then. */
function timetable(
  row: { width: number },
  margin: number,
  entries: readonly string[],
  size: number,
): ShapeDesign[] {
  // Entry n lands on screenshot n, so the list must be in the order of the screenshots. Heights
  // are multiples of the type size: at 50 the text box runs from 110 to 180 and the rule lies at
  // 187.5, above the headline at 230. A larger size pushes the rule down towards the headline.
  return entries.flatMap((entry, index) => [
    text(entry, {
      x: index * row.width + margin,
      y: size * 2.2,
      width: row.width - 2 * margin,
      height: size * 1.4,
      font: "Courier Prime Bold",
      size,
      fill: RED,
    }),
    rect({
      x: index * row.width + margin,
      y: size * 3.75,
      width: row.width - 2 * margin,
      height: 4,
      fill: RED,
    }),
  ]);
}

const MARGIN = 80;
/**
 * The distance from the top to the rail. The landscape and the train both take it, so moving it
 * moves them together.
 */
const TRACK = 2730;
/** Three lines, and room for the longest word that an ordinary headline has. */
const headline = { ...serif, y: 230, width: W - 2 * MARGIN, height: 560, size: 156 } as const;
/**
 * The background is drawn 5 * W wide to match the count, so a sixth screenshot needs both numbers
 * changed. The first screenshot has no phone, which leaves room for a larger headline. The train
 * stands last so that it passes in front of the phones, with carriages exactly one screenshot
 * wide.
 */
const phone: RowDesign = {
  ...PHONE,
  count: 5,
  background: country(5 * W, PHONE.height, TRACK),
  spans: true,
  frame: FRAME,
  shapes: [
    ...timetable(
      PHONE,
      MARGIN,
      ["07:12  Lisboa", "12:40  Salamanca", "19:05  Irún", "22:30  Bordeaux", "08:16  Genève"],
      50,
    ),
    text(LINES.slow, { ...headline, x: MARGIN, height: 810, size: 226 }),
    text(LINES.stops, { ...headline, x: W + MARGIN }),
    device("journey", { x: W + 215, y: 810, width: 890, frame: FRAME, shadow: lift }),
    text(LINES.seat, { ...headline, x: 2 * W + MARGIN }),
    device("map", { x: 2 * W + 215, y: 830, width: 890, rotation: -3, frame: FRAME, shadow: lift }),
    text(LINES.sleep, { ...headline, x: 3 * W + MARGIN }),
    device("ticket", {
      x: 3 * W + 215,
      y: 830,
      width: 890,
      rotation: 3,
      frame: FRAME,
      shadow: lift,
    }),
    text(LINES.off, { ...headline, x: 4 * W + MARGIN }),
    device("places", { x: 4 * W + 215, y: 810, width: 890, frame: FRAME, shadow: lift }),
    trainAt(270, TRACK, W, 1270),
  ],
};

const T = TABLET.width;
const PAD = "ipadpro13-silver-portrait";
const TABLET_MARGIN = 125;
const TABLET_TRACK = 2640;
const tabletHeadline = {
  ...serif,
  y: 250,
  width: T - 2 * TABLET_MARGIN,
  height: 710,
  size: 196,
} as const;
/**
 * Follows the phone row with its own measures. The headline box ends at 250 + 710 = 960, exactly
 * where the tablets begin, so a taller headline means lower tablets. Carriages are half a
 * screenshot wide here, so two of them fill one.
 */
const tablet: RowDesign = {
  ...TABLET,
  count: 3,
  background: country(3 * T, TABLET.height, TABLET_TRACK),
  spans: true,
  frame: PAD,
  shapes: [
    ...timetable(TABLET, TABLET_MARGIN, ["07:12  Lisboa", "12:40  Salamanca", "19:05  Irún"], 56),
    text(LINES.slow, { ...tabletHeadline, x: TABLET_MARGIN, height: 1070, size: 300 }),
    text(LINES.stops, { ...tabletHeadline, x: T + TABLET_MARGIN }),
    device("tablet-journey", { x: T + 412, y: 960, width: 1240, frame: PAD, shadow: lift }),
    text(LINES.seat, { ...tabletHeadline, x: 2 * T + TABLET_MARGIN }),
    device("tablet-map", { x: 2 * T + 412, y: 960, width: 1240, frame: PAD, shadow: lift }),
    trainAt(130, TABLET_TRACK, T / 2, 940),
  ],
};

export const longWayRound: TemplateDesign = {
  name: "long-way-round",
  category: "editorial",
  pictures,
  preview: { count: 4, ground: CREAM, gap: 0 },
  rows: [phone, tablet],
};
