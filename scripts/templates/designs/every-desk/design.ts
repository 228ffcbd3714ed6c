import { gradient } from "../../kit/fills.ts";
import { DESKTOP, PHONE, TABLET, type RowDesign } from "../../kit/rows.ts";
import { device, groundShadow, rect, shadow, text, type ShapeDesign } from "../../kit/shapes.ts";
import type { TemplateDesign } from "../../TemplateDesign.ts";
import { BLUSH, INK, PAPER, pictures } from "./screens.ts";

const LAPTOP = "macbookpro14-silver-landscape";
const DESK = "imac24-silver-landscape";
const PAD = "ipadpro13-silver-portrait";
const PHONE_FRAME = "iphone17pro-silver-portrait";
const serif = {
  font: "Newsreader Medium",
  fill: INK,
  leading: 0.94,
  align: "center",
} as const;
const lift = shadow(70, 46, 0.28, "#4A2C18");
const wall = gradient(180, ["#F6E6D8", "#EFD3BF"]);

/** What stands on a table darkens it right below. */
function contact(x: number, y: number, width: number): ShapeDesign {
  return groundShadow({
    x,
    y: y - width * 0.03,
    width,
    height: width * 0.06,
    fill: "#4A2C18",
  });
}

const D = DESKTOP.width;
const desktop: RowDesign = {
  ...DESKTOP,
  count: 3,
  background: wall,
  grounds: { 2: gradient(180, ["#E57152", BLUSH]) },
  frame: LAPTOP,
  shapes: [
    // The table.
    rect({ x: 0, y: 1450, width: 2 * D, height: DESKTOP.height - 1450, fill: "#DDB698" }),
    text("One page. Every desk.", {
      ...serif,
      x: 140,
      y: 150,
      width: D - 280,
      height: 240,
      size: 190,
      tracking: -5,
    }),
    contact(390, 1551, 1940),
    device("desk", { x: 430, y: 390, width: 1860, frame: LAPTOP }),
    contact(1900, 1604, 770),
    device("tablet-desk", { x: 1930, y: 690, width: 710, frame: PAD, shadow: lift }),
    contact(232, 1641, 396),
    device("page", { x: 262, y: 962, width: 336, frame: PHONE_FRAME, shadow: lift }),

    text("The big one\nis for seeing\nit whole.", {
      ...serif,
      x: D + 170,
      y: 470,
      width: 900,
      height: 700,
      size: 156,
      align: "left",
      tracking: -3,
    }),
    contact(D + 1470, 1617, 880),
    device("wide-desk", { x: D + 1080, y: 230, width: 1660, frame: DESK }),

    text("Only this line.", {
      ...serif,
      x: 2 * D + 140,
      y: 116,
      width: D - 280,
      height: 240,
      size: 190,
      fill: PAPER,
      tracking: -5,
    }),
    device("focus", { x: 2 * D + 330, y: 430, width: 2220, frame: LAPTOP, shadow: lift }),
  ],
};

const T = TABLET.width;
const tablet: RowDesign = {
  ...TABLET,
  count: 3,
  background: wall,
  grounds: { 2: gradient(180, ["#E57152", BLUSH]) },
  frame: PAD,
  shapes: [
    text("Write it\non the sofa.", {
      ...serif,
      x: 100,
      y: 190,
      width: T - 200,
      height: 640,
      size: 250,
      tracking: -6,
    }),
    device("tablet-desk", { x: 282, y: 860, width: 1500, frame: PAD, shadow: lift }),
    text("Argue with it\nby hand.", {
      ...serif,
      x: T + 100,
      y: 2060,
      width: T - 200,
      height: 640,
      size: 250,
      tracking: -6,
    }),
    device("tablet-marks", {
      x: T + 232,
      y: -240,
      width: 1600,
      rotation: -3,
      frame: PAD,
      shadow: lift,
    }),
    text("Finish it\nat the bus stop.", {
      ...serif,
      x: 2 * T + 100,
      y: 190,
      width: T - 200,
      height: 640,
      size: 230,
      fill: PAPER,
      tracking: -6,
    }),
    device("tablet-desk", {
      x: 2 * T + 120,
      y: 960,
      width: 1280,
      rotation: -4,
      frame: PAD,
      shadow: lift,
    }),
    device("page", {
      x: 2 * T + 1130,
      y: 1220,
      width: 700,
      rotation: 6,
      frame: PHONE_FRAME,
      shadow: lift,
    }),
  ],
};

const W = PHONE.width;
const phone: RowDesign = {
  ...PHONE,
  count: 4,
  background: wall,
  grounds: { 2: gradient(180, ["#E57152", BLUSH]) },
  frame: PHONE_FRAME,
  shapes: [
    text("It began\non a phone.", {
      ...serif,
      x: 60,
      y: 200,
      width: W - 120,
      height: 600,
      size: 232,
      tracking: -6,
    }),
    device("page", { x: 160, y: 860, width: 1000, frame: PHONE_FRAME, shadow: lift }),
    text("One pile.\nNo folders.", {
      ...serif,
      x: W + 60,
      y: 2190,
      width: W - 120,
      height: 600,
      size: 232,
      tracking: -6,
    }),
    device("sheets", { x: W + 160, y: 80, width: 1000, frame: PHONE_FRAME, shadow: lift }),
    text("Hands cold?\nJust talk.", {
      ...serif,
      x: 2 * W + 60,
      y: 200,
      width: W - 120,
      height: 600,
      size: 222,
      fill: PAPER,
      tracking: -6,
    }),
    device("dictate", { x: 2 * W + 160, y: 860, width: 1000, frame: PHONE_FRAME, shadow: lift }),
    text("It ended\nup a book.", {
      ...serif,
      x: 3 * W + 60,
      y: 200,
      width: W - 120,
      height: 600,
      size: 232,
      tracking: -6,
    }),
    device("tablet-desk", {
      x: 3 * W + 110,
      y: 960,
      width: 1500,
      rotation: -5,
      frame: PAD,
      shadow: lift,
    }),
  ],
};

export const everyDesk: TemplateDesign = {
  name: "every-desk",
  category: "showcase",
  pictures,
  preview: { count: 1, ground: PAPER, gap: 0, align: 0.4 },
  rows: [desktop, tablet, phone],
};
