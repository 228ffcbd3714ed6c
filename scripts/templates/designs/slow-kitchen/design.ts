/*
 * Lays out a phone row of five screenshots, side by side on one long canvas, as pages of a cookery
 * magazine. Positions count from the left edge of the row, so something on the screenshot with
 * index 3 starts from 3 * W, and a plate may lie across the seam between two. The dishes come as
 * SVG strings from dishes.ts, and the screens inside the phones come from screens.ts through
 * pictures, where device() finds them by name. The order of the shapes matters, since later ones
 * lie over earlier ones.
 */
import { drawing, type Hex } from "../../kit/fills.ts";
import { PHONE } from "../../kit/rows.ts";
import { artwork, device, rect, shadow, text, type ShapeDesign } from "../../kit/shapes.ts";
import type { TemplateDesign } from "../../TemplateDesign.ts";
import { DISHES, type Dish } from "./dishes.ts";
import { INK, OLIVE, PAPER, pictures, TOMATO } from "./screens.ts";

/**
 * Width of one screenshot, and so the step from one to the next in the row.
 */
const W = PHONE.width;
const FRAME = "iphone17pro-silver-portrait";
const DISPLAY = "DM Serif Display Regular";
const SLANTED = "Newsreader Italic";
/** Everything lies on one table, under one lamp. */
const onTable = shadow(46, 40, 0.36, "#2A1608");

/**
 * Takes the centre of the dish and turns it into the top left corner that artwork() is given. The
 * tart at 660, 1260 with size 1260 gets x 30 and y 630. The drawing itself stays in its box of 400
 * by 400 and is scaled up to size.
 */
function plate(name: Dish, x: number, y: number, size: number, rotation = 0): ShapeDesign {
  const at = { x: x - size / 2, y: y - size / 2, width: size, height: size };
  return artwork(drawing(400, 400, DISHES[name]), { ...at, rotation, shadow: onTable });
}

/** As far from both edges as the headlines and the lines above them stay. */
const MARGIN = 80;
/**
 * What is left between the two margins; folio, the headlines and the cover share it, so their
 * edges line up.
 */
const MEASURE = W - 2 * MARGIN;

/** The line at the top of a magazine's page. */
function folio(index: number, words: string, ink: Hex): ShapeDesign[] {
  // Shared by the words and the page number, which keeps both on one baseline above the rule at y
  // 186.
  const at = { y: 110, height: 60, font: SLANTED, size: 44, fill: ink } as const;
  // The index counts screenshots from 0, so the folio moves along with its page.
  const left = index * W + MARGIN;
  return [
    text(words, { ...at, x: left, width: 900 }),
    text(String(index * 2 + 10), { ...at, x: left + MEASURE - 200, width: 200, align: "right" }),
    rect({ x: left, y: 186, width: MEASURE, height: 3, fill: ink }),
  ];
}

/**
 * Spread first into a text, so that a later property wins: the cover's name replaces both width
 * and tracking this way. It has no size or height, which whoever uses it must add.
 */
const display = { font: DISPLAY, leading: 0.76, tracking: -3, width: MEASURE } as const;
/** Three lines, and room for the longest word that an ordinary headline has. */
const headline = { ...display, height: 600, size: 174 } as const;
/** Between the letters of the name, which so fill a cover's line. */
const SPACED = 79;
/**
 * The two notes under the cover's name differ in x, width and alignment, and share this line and
 * height so that they stand level.
 */
const note = { font: SLANTED, size: 50, leading: 1.06, y: 372, height: 130, fill: PAPER } as const;

/**
 * The keys of pictures must match the names given to device() below. Plates that cross a seam do
 * so by their numbers: the eggs, 1240 wide around 4 * W - 210, reach from 4 * W - 830 to 4 * W +
 * 410 and so show on the last two screenshots. Moving such a plate changes both.
 */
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
        // Under all phones, whichever lie beside them. With a copy, the second soup hides under the first pan.
        plate("soup", 3 * W + 98, 2480, 580),
        plate("eggs", 4 * W - 210, 2420, 1240, -14),

        text("Larder", {
          ...display,
          x: MARGIN,
          y: 90,
          width: MEASURE + SPACED,
          height: 290,
          size: 210,
          fill: PAPER,
          tracking: SPACED,
          uppercase: true,
        }),
        text("The recipe box\nthat sat on the fridge", { ...note, x: MARGIN, width: 700 }),
        text("No. 214\nFree with hunger", {
          ...note,
          x: MARGIN + MEASURE - 430,
          width: 430,
          align: "right",
        }),
        plate("tart", 660, 1260, 1260, 12),
        text("Dinner, as\nyour aunt\ncooked it", {
          ...display,
          x: MARGIN,
          y: 1990,
          height: 810,
          size: 232,
          fill: PAPER,
          vertical: "bottom",
        }),

        ...folio(1, "Recipes, in her own hand", INK),
        plate("lemons", W + 235, 2530, 700, 17),
        device("recipe", {
          x: W + 285,
          y: 880,
          width: 900,
          rotation: 7,
          frame: FRAME,
          shadow: onTable,
        }),
        text("She never\nmeasured\nanything.", { ...headline, x: W + MARGIN, y: 230, fill: INK }),

        ...folio(2, "What’s left in the fridge", INK),
        text("Three things\nin the fridge\nare a meal.", {
          ...headline,
          x: 2 * W + MARGIN,
          y: 230,
          fill: TOMATO,
        }),
        device("larder", { x: 2 * W + 100, y: 850, width: 1120, frame: FRAME, shadow: onTable }),

        device("steps", {
          x: 3 * W + 120,
          y: -860,
          width: 960,
          rotation: -5,
          frame: FRAME,
          shadow: onTable,
        }),
        text("Flour on your\nhands? Just\nsay “next”.", {
          ...headline,
          x: 3 * W + MARGIN,
          y: 1190,
          fill: PAPER,
          vertical: "center",
        }),

        ...folio(4, "Market day", INK),
        text("One list.\nOne bag.\nDone by ten.", {
          ...headline,
          x: 4 * W + MARGIN,
          y: 230,
          fill: INK,
        }),
        device("market", {
          x: 4 * W + 350,
          y: 880,
          width: 860,
          rotation: 5,
          frame: FRAME,
          shadow: onTable,
        }),
      ],
    },
  ],
};
