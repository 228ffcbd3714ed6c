import { drawing, type Hex } from "../../kit/fills.ts";
import { PHONE } from "../../kit/rows.ts";
import { artwork, device, rect, shadow, text, type ShapeDesign } from "../../kit/shapes.ts";
import type { Words } from "../../kit/words.ts";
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
function folio(index: number, words: Words, ink: Hex): ShapeDesign[] {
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
  languages: ["en", "fr"],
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
        text(
          {
            en: "The recipe box\nthat sat on the fridge",
            fr: "La boîte à recettes\nposée sur le frigo",
          },
          { ...note, x: 90, y: 640, width: 700, height: 160, fill: PAPER },
        ),
        text(
          { en: "No. 214\nFree with hunger", fr: "Nº 214\nOfferte avec la faim" },
          {
            ...note,
            x: 800,
            y: 640,
            width: 430,
            height: 160,
            fill: PAPER,
            align: "right",
            size: 46,
          },
        ),
        plate("tart", 640, 1640, 1180, 12),
        text(
          { en: "Dinner,\nthe way your\naunt cooked it", fr: "Le dîner,\ncomme chez\nvotre tante" },
          { ...head, x: 90, y: 2300, width: 1000, height: 470, size: 134, fill: PAPER },
        ),

        ...folio(1, { en: "Recipes, in her own hand", fr: "Des recettes, de sa main" }, INK),
        plate("lemons", W + 90, 2500, 700, 20),
        device("recipe", {
          x: W + 285,
          y: 830,
          width: 900,
          rotation: 7,
          frame: FRAME,
          shadow: onTable,
        }),
        text(
          { en: "She never\nmeasured.", fr: "Elle ne pesait\njamais rien." },
          { ...head, x: W + 90, y: 250, height: 570, size: 232, fill: INK, sizes: { fr: 186 } },
        ),

        ...folio(2, { en: "What’s left in the fridge", fr: "Ce qui reste au frigo" }, INK),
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
        text(
          { en: "things in\nthe fridge\nare a meal.", fr: "choses\nau frigo,\nun repas." },
          {
            ...head,
            x: 2 * W + 550,
            y: 350,
            width: 750,
            height: 640,
            size: 140,
            fill: INK,
            leading: 0.82,
          },
        ),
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
        text(
          { en: "Hands full?\nSay “next”.", fr: "Mains prises\u00A0?\nDites «\u00A0suite\u00A0»." },
          {
            ...head,
            x: 3 * W + 90,
            y: 1170,
            height: 510,
            size: 208,
            fill: PAPER,
            sizes: { fr: 176 },
          },
        ),

        ...folio(4, { en: "Market day", fr: "Jour de marché" }, INK),
        text(
          { en: "One list.\nOne bag.", fr: "Une liste.\nUn panier." },
          { ...head, x: 4 * W + 90, y: 250, height: 570, size: 232, fill: INK },
        ),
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
