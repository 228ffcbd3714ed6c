import { drawing, type Hex } from "../../kit/fills.ts";
import { PHONE } from "../../kit/rows.ts";
import { artwork, device, rect, shadow, text, type ShapeDesign } from "../../kit/shapes.ts";
import type { TemplateDesign } from "../../TemplateDesign.ts";
import { DISHES, type Dish } from "./dishes.ts";
import { INK, OLIVE, PAPER, pictures, TOMATO } from "./screens.ts";

const W = PHONE.width;
const FRAME = "iphone17pro-silver-portrait";
const DISPLAY = "DM Serif Display Regular";
const SLANTED = "Newsreader Italic";
/** Everything lies on one table, under one lamp. */
const onTable = shadow(46, 40, 0.36, "#2A1608");

function plate(name: Dish, x: number, y: number, size: number, rotation = 0): ShapeDesign {
  const at = { x: x - size / 2, y: y - size / 2, width: size, height: size };
  return artwork(drawing(400, 400, DISHES[name]), { ...at, rotation, shadow: onTable });
}

/** The line at the top of a magazine's page. */
function folio(index: number, words: string, ink: Hex): ShapeDesign[] {
  const at = { y: 110, height: 60, font: SLANTED, size: 44, fill: ink } as const;
  return [
    text(words, { ...at, x: index * W + 90, width: 900 }),
    text(String(index * 2 + 10), { ...at, x: index * W + 1030, width: 200, align: "right" }),
    rect({ x: index * W + 90, y: 186, width: 1140, height: 3, fill: ink }),
  ];
}

const head = { font: DISPLAY, leading: 0.76, tracking: -3, width: 1150 } as const;
const note = { font: SLANTED, size: 58, leading: 1.06 } as const;

export const slowKitchen: TemplateDesign = {
  name: "slow-kitchen",
  category: "editorial",
  pictures,
  preview: { count: 4, ground: PAPER, gap: 0 },
  rows: [
    {
      ...PHONE,
      count: 5,
      background: PAPER,
      grounds: { 0: TOMATO, 3: OLIVE },
      frame: FRAME,
      shapes: [
        text("Larder", {
          ...head,
          x: 54,
          y: 130,
          width: 1240,
          height: 600,
          size: 418,
          fill: PAPER,
          tracking: -12,
        }),
        text("The recipe box\nthat sat on the fridge", {
          ...note,
          x: 90,
          y: 640,
          width: 700,
          height: 160,
          fill: PAPER,
        }),
        text("No. 214\nFree with hunger", {
          ...note,
          x: 800,
          y: 640,
          width: 430,
          height: 160,
          fill: PAPER,
          align: "right",
          size: 46,
        }),
        plate("tart", 640, 1640, 1180, 12),
        text("Dinner,\nthe way your\naunt cooked it", {
          ...head,
          x: 90,
          y: 2300,
          width: 1000,
          height: 470,
          size: 134,
          fill: PAPER,
        }),

        ...folio(1, "Recipes, in her own hand", INK),
        plate("lemons", W + 90, 2500, 700, 20),
        device("recipe", {
          x: W + 285,
          y: 830,
          width: 900,
          rotation: 7,
          frame: FRAME,
          shadow: onTable,
        }),
        text("She never\nmeasured.", {
          ...head,
          x: W + 90,
          y: 250,
          height: 570,
          size: 232,
          fill: INK,
        }),

        ...folio(2, "What’s left in the fridge", INK),
        text("3", {
          ...head,
          x: 2 * W + 60,
          y: 110,
          width: 520,
          height: 1190,
          size: 860,
          fill: TOMATO,
          tracking: 0,
        }),
        text("things in\nthe fridge\nare a meal.", {
          ...head,
          x: 2 * W + 550,
          y: 350,
          width: 750,
          height: 640,
          size: 140,
          fill: INK,
          leading: 0.82,
        }),
        device("larder", { x: 2 * W + 150, y: 1120, width: 960, frame: FRAME, shadow: onTable }),

        plate("eggs", 4 * W - 210, 2370, 1240, -14),
        plate("soup", 3 * W - 40, 2490, 640),
        device("steps", {
          x: 3 * W + 120,
          y: -820,
          width: 960,
          rotation: -5,
          frame: FRAME,
          shadow: onTable,
        }),
        text("Hands full?\nSay “next”.", {
          ...head,
          x: 3 * W + 90,
          y: 1170,
          height: 510,
          size: 208,
          fill: PAPER,
        }),

        ...folio(4, "Market day", INK),
        text("One list.\nOne bag.", {
          ...head,
          x: 4 * W + 90,
          y: 250,
          height: 570,
          size: 232,
          fill: INK,
        }),
        device("market", {
          x: 4 * W + 350,
          y: 840,
          width: 860,
          rotation: 5,
          frame: FRAME,
          shadow: onTable,
        }),
      ],
    },
  ],
};
