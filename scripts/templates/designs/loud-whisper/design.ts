import { drawing } from "../../kit/fills.ts";
import { at } from "../../kit/paths.ts";
import { PHONE } from "../../kit/rows.ts";
import { artwork, device, image, shadow, text, type ShapeDesign } from "../../kit/shapes.ts";
import type { TemplateDesign } from "../../TemplateDesign.ts";
import { loudness, pictures } from "./screens.ts";

const W = PHONE.width;
const COUNT = 5;
const FRAME = "iphone18promax-black-portrait";

/** Soft pools of colour that the row's own blur melts into one another. */
const POOLS = [
  [200, 300, 1700, "#4A1580"],
  [700, 2800, 1500, "#FF8A4D"],
  [1900, 200, 1500, "#8A1F8F"],
  [2300, 2700, 1500, "#FF4F6E"],
  [3200, 300, 1500, "#5B1B9A"],
  [3000, 1500, 900, "#E8327C"],
  [4600, 300, 1500, "#FF7A4D"],
  [4300, 2500, 1700, "#4A1580"],
  [6000, 400, 1700, "#3B1478"],
  [5900, 2800, 1500, "#F0457E"],
] as const;
const pools = drawing(
  COUNT * W,
  PHONE.height,
  `<rect width="${COUNT * W}" height="${PHONE.height}" fill="#B5267F"/>
   ${POOLS.map(
     ([x, y, radius, fill], index) =>
       `<radialGradient id="p${index}"><stop offset=".25" stop-color="${fill}"/><stop offset="1" stop-color="${fill}" stop-opacity="0"/></radialGradient><circle cx="${x}" cy="${y}" r="${radius}" fill="url(#p${index})"/>`,
   ).join("")}`,
);

/** The bars of one screenshot, whole ones, so that the voice goes on whatever follows. */
const BARS = 26;
const STEP = W / BARS;

function voice(screenshot: number): ShapeDesign {
  const bars = Array.from({ length: BARS }, (_, place) => {
    const index = screenshot * BARS + place;
    // It falls to a whisper towards the last screenshot.
    const tall = 880 * loudness(index * 0.9) * (1 - 0.82 * (index / (COUNT * BARS)) ** 1.4);
    return `<rect x="${at(place * STEP + 12)}" y="${at(450 - tall / 2)}" width="26" height="${at(tall)}" rx="13"/>`;
  });
  const markup = drawing(W, 900, `<g fill="#fff">${bars.join("")}</g>`);
  return artwork(markup, { x: screenshot * W, y: 1010, width: W, height: 900, opacity: 0.5 });
}

const wide = {
  font: "Unbounded Bold",
  fill: "#FFFFFF",
  leading: 0.84,
  tracking: -4,
  width: W - 160,
} as const;
const line = { ...wide, height: 530, size: 123 } as const;
const lift = shadow(90, 70, 0.45, "#2A0838");
const near = shadow(50, 40, 0.4, "#2A0838");

export const loudWhisper: TemplateDesign = {
  name: "loud-whisper",
  category: "gradient",
  pictures,
  preview: { count: 4, ground: "#B5267F", gap: 0 },
  rows: [
    {
      ...PHONE,
      count: COUNT,
      background: { svg: pools },
      spans: true,
      blur: 150,
      frame: FRAME,
      shapes: [
        ...Array.from({ length: COUNT }, (_, index) => voice(index)),

        text("Turn it\nup to a\nwhisper.", { ...wide, x: 80, y: 130, height: 820, size: 192 }),
        device("player", {
          // Less than a third lies in the next screenshot: it goes where its own goes.
          x: 493,
          y: 985,
          width: 1240,
          rotation: -13,
          frame: FRAME,
          shadow: lift,
        }),

        text("Shows that\nskip the\nsmall talk.", { ...line, x: W + 80, y: 150 }),
        image("cover-noon", {
          x: W + 620,
          y: 740,
          width: 600,
          height: 600,
          rotation: 9,
          radius: 64,
          shadow: near,
        }),
        image("cover-moth", {
          x: W + 330,
          y: 1320,
          width: 540,
          height: 540,
          rotation: -5,
          radius: 58,
          shadow: near,
        }),
        image("cover-salt", {
          x: W + 660,
          y: 1820,
          width: 640,
          height: 640,
          rotation: -8,
          radius: 68,
          shadow: near,
        }),

        text("Good company\nat any hour\nof night.", { ...line, x: 2 * W + 80, y: 150 }),
        device("library", { x: 2 * W + 180, y: 750, width: 960, frame: FRAME, shadow: lift }),

        device("quote", {
          x: 3 * W + 190,
          y: 170,
          width: 940,
          rotation: 4,
          frame: FRAME,
          shadow: lift,
        }),
        text("Keep the line\nthat made\nyou stop.", {
          ...line,
          x: 3 * W + 80,
          y: 2188,
          vertical: "bottom",
        }),

        text("Drift off\nhalfway\nthrough a sen…", { ...line, x: 4 * W + 80, y: 150 }),
        device("timer", { x: 4 * W + 180, y: 750, width: 960, frame: FRAME, shadow: lift }),
      ],
    },
  ],
};
