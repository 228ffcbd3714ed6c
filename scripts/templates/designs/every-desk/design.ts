/*
 * Lays out one writing app on desktop, tablet and phone, as three rows of four screenshots with
 * the same four headlines. Each row has its own base style, which the headlines spread before they
 * add their place. Positions count across the whole row, so the second screenshot begins at one
 * screen width, the third at two. The pictures are named by their keys in the screens module.
 */
import { gradient } from "../../kit/fills.ts";
import { DESKTOP, PHONE, TABLET, type RowDesign } from "../../kit/rows.ts";
import { band, device, groundShadow, shadow, text, type ShapeDesign } from "../../kit/shapes.ts";
import type { TemplateDesign } from "../../TemplateDesign.ts";
import { BLUSH, INK, PAPER, pictures } from "./screens.ts";

const LAPTOP = "macbookpro14-silver-landscape";
const DESK = "imac24-silver-landscape";
const PAD = "ipadpro13-silver-portrait";
const PHONE_FRAME = "iphone17pro-silver-portrait";
/**
 * The base of all headlines. What is given after a spread wins, which is how the third headline of
 * each row turns to the colour of paper.
 */
const serif = {
  font: "Newsreader Medium",
  fill: INK,
  leading: 1,
  align: "center",
  vertical: "center",
} as const;
/**
 * For devices that float or stand in front. The laptop and the wide screen on the table go without
 * it and have only their contact shadow.
 */
const lift = shadow(70, 46, 0.28, "#4A2C18");
const wall = gradient(180, ["#F6E6D8", "#EFD3BF"]);
const evening = gradient(180, ["#E57152", BLUSH]);

/** The same in each row, so that they are typed once. */
const HEADLINES = {
  every: halves("One page.", "Every desk."),
  whole: halves("Start it small.", "See it whole."),
  line: halves("Only this line.", "Nothing else."),
  argue: halves("Argue with it", "all you like."),
} as const;

/** One line where there is room for it, else one for each half. */
function halves(first: string, second: string): string {
  // The spaces within a half do not break, so "One page. Every desk." can only wrap after "page."
  return [first, second].map((half) => half.replaceAll(" ", "\u00A0")).join(" ");
}

/** What stands on a table darkens it right below. */
function contact(x: number, y: number, width: number): ShapeDesign {
  // The shadow's middle lies at y, so y is where the device touches the table. A width of 1940
  // gives a height of 116.4, of which 58.2 is above that line.
  return groundShadow({
    x,
    y: y - width * 0.03,
    width,
    height: width * 0.06,
    fill: "#4A2C18",
  });
}

const D = DESKTOP.width;
/**
 * The width leaves out 400, which centres the text when x is 200 past the screenshot's left edge.
 * The field ends at 435, just above the laptops at 450.
 */
const wide = {
  ...serif,
  y: 105,
  width: D - 400,
  height: 330,
  size: 160,
  tracking: -4,
} as const;
const near = { y: 450, width: 2220, frame: LAPTOP, shadow: lift } as const;
/**
 * The grounds count from 0, so the evening falls on the third screenshot. The contact shadows are
 * placed by hand and have to move with their devices: on the first screenshot they reach 30 or 40
 * pixels past the device on both sides, while that of the wide screen is narrower and shares its
 * middle, D + 1440.
 */
const desktop: RowDesign = {
  ...DESKTOP,
  count: 4,
  background: wall,
  grounds: { 2: evening },
  frame: LAPTOP,
  shapes: [
    // The table.
    ...band(2, D, { y: 1500, height: DESKTOP.height - 1500, fill: "#DDB698" }),
    text(HEADLINES.every, { ...wide, x: 200 }),
    contact(390, 1611, 1940),
    device("desk", { x: 430, y: 450, width: 1860, frame: LAPTOP }),
    contact(1900, 1664, 770),
    device("tablet-desk", { x: 1930, y: 750, width: 710, frame: PAD, shadow: lift }),
    contact(232, 1701, 396),
    device("page", { x: 262, y: 1022, width: 336, frame: PHONE_FRAME, shadow: lift }),

    text(HEADLINES.whole, { ...wide, x: D + 200 }),
    contact(D + 1069, 1675, 742),
    device("wide-desk", { x: D + 740, y: 505, width: 1400, frame: DESK }),

    text(HEADLINES.line, { ...wide, x: 2 * D + 200, fill: PAPER }),
    device("focus", { ...near, x: 2 * D + 330 }),

    text(HEADLINES.argue, { ...wide, x: 3 * D + 200 }),
    device("marks", { ...near, x: 3 * D + 330 }),
  ],
};

const T = TABLET.width;
/**
 * Belongs with an x of 100 past the screenshot's edge. Where the headline is on top its field ends
 * at 810, and the devices begin at 880 or lower.
 */
const large = { ...serif, width: T - 200, height: 700, size: 230, tracking: -5 } as const;
/**
 * The last screenshot is turned round: the device is at the top and the headline begins at 1980,
 * so a larger device there needs the headline moved as well.
 */
const tablet: RowDesign = {
  ...TABLET,
  count: 4,
  background: wall,
  grounds: { 2: evening },
  frame: PAD,
  shapes: [
    text(HEADLINES.every, { ...large, x: 100, y: 110 }),
    device("tablet-desk", { x: 252, y: 880, width: 1560, frame: PAD, shadow: lift }),

    text(HEADLINES.whole, { ...large, x: T + 100, y: 110 }),
    device("tablet-desk", {
      x: T + 120,
      y: 900,
      width: 1300,
      rotation: -4,
      frame: PAD,
      shadow: lift,
    }),
    device("page", {
      x: T + 1150,
      y: 1190,
      width: 700,
      rotation: 6,
      frame: PHONE_FRAME,
      shadow: lift,
    }),

    text(HEADLINES.line, { ...large, x: 2 * T + 100, y: 110, fill: PAPER }),
    device("tablet-focus", { x: 2 * T + 252, y: 880, width: 1560, frame: PAD, shadow: lift }),

    device("tablet-marks", {
      x: 3 * T + 352,
      y: 125,
      width: 1360,
      rotation: -3,
      frame: PAD,
      shadow: lift,
    }),
    text(HEADLINES.argue, { ...large, x: 3 * T + 100, y: 1980 }),
  ],
};

const W = PHONE.width;
/**
 * Belongs with an x of 80 past the screenshot's edge. A headline at 120 ends at 680, which leaves
 * 100 pixels above the phone.
 */
const tall = { ...serif, width: W - 160, height: 560, size: 176, tracking: -4 } as const;
const phone: RowDesign = {
  ...PHONE,
  count: 4,
  background: wall,
  grounds: { 2: evening },
  frame: PHONE_FRAME,
  shapes: [
    text(HEADLINES.every, { ...tall, x: 80, y: 120 }),
    device("page", { x: 130, y: 780, width: 1060, frame: PHONE_FRAME, shadow: lift }),

    text(HEADLINES.whole, { ...tall, x: W + 80, y: 120 }),
    device("sheets", { x: W + 130, y: 780, width: 1060, frame: PHONE_FRAME, shadow: lift }),

    text(HEADLINES.line, { ...tall, x: 2 * W + 80, y: 120, fill: PAPER }),
    device("focus-page", { x: 2 * W + 130, y: 780, width: 1060, frame: PHONE_FRAME, shadow: lift }),

    device("dictate", { x: 3 * W + 160, y: 100, width: 1000, frame: PHONE_FRAME, shadow: lift }),
    text(HEADLINES.argue, { ...tall, x: 3 * W + 80, y: 2215 }),
  ],
};

/**
 * The preview is made from the first row, so the desktop has to stay first. It shows one
 * screenshot, moved 0.62 of the way from its top towards its end.
 */
export const everyDesk: TemplateDesign = {
  name: "every-desk",
  category: "showcase",
  pictures,
  preview: { count: 1, ground: PAPER, gap: 0, align: 0.62 },
  rows: [desktop, tablet, phone],
};
