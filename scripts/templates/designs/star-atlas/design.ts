import { drawing, gradient } from "../../kit/fills.ts";
import { at } from "../../kit/paths.ts";
import { PHONE, TABLET, type RowDesign } from "../../kit/rows.ts";
import { artwork, device, shadow, text } from "../../kit/shapes.ts";
import type { TemplateDesign } from "../../TemplateDesign.ts";
import { pictures } from "./screens.ts";
import { figure, GOLD, moon, stars } from "./sky.ts";

const W = PHONE.width;
const T = TABLET.width;
const FRAME = "iphoneair-spaceblack-portrait";
const PAD = "ipadpro13-spacegray-portrait";
const glow = shadow(120, 0, 0.3, "#8FA2FF");

/** The turning sky: circles around the pole with their hours, over the whole row. */
function chart(
  width: number,
  height: number,
  reach: number,
  isFree: (x: number, y: number) => boolean,
): string {
  const [x, y] = [width / 2, 1500];
  const circles = Array.from(
    { length: 7 },
    (_, index) => `<circle cx="${x}" cy="${y}" r="${at((reach * (index + 1)) / 7)}"/>`,
  );
  const hours = Array.from({ length: 24 }, (_, hour) => {
    const turn = (hour * Math.PI) / 12;
    const [right, down] = [Math.cos(turn), Math.sin(turn)];
    return `M${at(x + (reach / 7) * right)} ${at(y + (reach / 7) * down)}L${at(x + reach * right)} ${at(y + reach * down)}`;
  });
  return drawing(
    width,
    height,
    `<g fill="none" stroke="${GOLD}" stroke-width="2.5" opacity=".26">${circles.join("")}<path d="${hours.join("")}"/></g>
     ${stars(width, height, 520, 7, 3, isFree)}`,
  );
}

const LINES = {
  up: "Look up.",
  names: "They all\nhave names.",
  tonight: "Worth staying\nup for.",
  old: "Old light,\nnew to you.",
  moon: "She’s early\ntonight.",
} as const;

const serif = {
  font: "Cormorant Medium",
  fill: "#F6F0E2",
  leading: 0.74,
  tracking: -6,
  align: "center",
} as const;
const caption = {
  font: "Space Mono Regular",
  size: 40,
  fill: GOLD,
  uppercase: true,
  tracking: 5,
  align: "center",
  height: 70,
} as const;
const sky = gradient(180, ["#070A1C", "#141A42", "#2C2A5E"]);

/** No star may pass for a full stop. */
function besideTexts(x: number, y: number): boolean {
  const isThird = Math.floor(x / W) === 2;
  return isThird ? y < 1450 || y > 2000 : y > 720;
}

const phone: RowDesign = {
  ...PHONE,
  count: 5,
  background: sky,
  frame: FRAME,
  shapes: [
    artwork(chart(5 * W, PHONE.height, 3300, besideTexts), {
      x: 0,
      y: 0,
      width: 5 * W,
      height: PHONE.height,
    }),
    artwork(drawing(400, 400, moon(0.74)), {
      x: 330,
      y: 1180,
      width: 1500,
      height: 1500,
      rotation: -18,
      shadow: shadow(150, 0, 0.45, "#F3E3BC"),
    }),
    text(LINES.up, {
      ...serif,
      x: 30,
      y: 230,
      width: 1260,
      height: 720,
      size: 350,
    }),
    text("48.2° N, 16.3° E", { ...caption, x: 60, y: 150, width: 1200 }),

    text(LINES.names, {
      ...serif,
      x: W + 230,
      y: 220,
      width: 1080,
      height: 460,
      size: 214,
    }),
    device("pointing", { x: W + 370, y: 900, width: 800, frame: FRAME, shadow: glow }),

    artwork(drawing(1000, 1000, figure("umbrella", 40, 40, 920, 6)), {
      x: 2 * W + 210,
      y: 1910,
      width: 900,
      height: 900,
    }),
    device("tonight", { x: 2 * W + 210, y: -460, width: 900, frame: FRAME, shadow: glow }),
    text(LINES.tonight, {
      ...serif,
      x: 2 * W + 60,
      y: 1480,
      width: 1200,
      height: 460,
      size: 206,
    }),

    text(LINES.old, {
      ...serif,
      x: 3 * W + 60,
      y: 220,
      width: 1200,
      height: 460,
      size: 214,
    }),
    device("light", { x: 3 * W + 210, y: 840, width: 900, frame: FRAME, shadow: glow }),

    text(LINES.moon, {
      ...serif,
      x: 4 * W + 60,
      y: 220,
      width: 1200,
      height: 460,
      size: 214,
    }),
    device("moonlight", { x: 4 * W + 210, y: 840, width: 900, frame: FRAME, shadow: glow }),
  ],
};

const tablet: RowDesign = {
  ...TABLET,
  count: 3,
  background: sky,
  frame: PAD,
  shapes: [
    artwork(
      chart(3 * T, TABLET.height, 3100, (_, y) => y > 700),
      { x: 0, y: 0, width: 3 * T, height: TABLET.height },
    ),
    artwork(drawing(400, 400, moon(0.74)), {
      x: 660,
      y: 1040,
      width: 1500,
      height: 1500,
      rotation: -18,
      shadow: shadow(150, 0, 0.45, "#F3E3BC"),
    }),
    text(LINES.up, {
      ...serif,
      x: 100,
      y: 260,
      width: 1860,
      height: 860,
      size: 440,
    }),
    text(LINES.names, {
      ...serif,
      x: T + 260,
      y: 190,
      width: 1700,
      height: 500,
      size: 230,
    }),
    device("tablet-pointing", { x: T + 420, y: 760, width: 1380, frame: PAD, shadow: glow }),
    text(LINES.tonight, { ...serif, x: 2 * T + 100, y: 190, width: 1860, height: 500, size: 230 }),
    device("tablet-tonight", { x: 2 * T + 342, y: 760, width: 1380, frame: PAD, shadow: glow }),
  ],
};

export const starAtlas: TemplateDesign = {
  name: "star-atlas",
  category: "dark",
  pictures,
  preview: { count: 4, ground: "#0B1027", gap: 0 },
  rows: [phone, tablet],
};
