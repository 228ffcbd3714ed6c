/*
 * Builds two rows of screenshots from the same headlines and paper cut-outs, a phone row of five
 * and an Android row of four. In both, a shape's place is a multiple of the screen width plus an
 * offset, so cut-outs can straddle the edge between neighbours. List order is painting order,
 * which decides what lies behind a phone and what overlaps it. Colours and pictures come from
 * screens.ts, so grounds and app screens share one palette.
 */
import { drawing } from "../../kit/fills.ts";
import { leaf, type Leaf } from "../../kit/leaves.ts";
import { ANDROID, PHONE, type RowDesign } from "../../kit/rows.ts";
import { artwork, device, shadow, text, type ShapeDesign } from "../../kit/shapes.ts";
import type { TemplateDesign } from "../../TemplateDesign.ts";
import { COLORS, pictures } from "./screens.ts";

const { cream, ink, green, lime, coral, pink, blue, sun } = COLORS;
const W = PHONE.width;
const A = ANDROID.width;
const FRAME = "iphone17-white-portrait";
const lift = shadow(60, 44, 0.28, "#17352B");

/** One cut-out, by the place of its middle. Two thirds of it lie in the screenshot with which it goes. */
function cut(
  kind: Leaf,
  x: number,
  y: number,
  width: number,
  rotation: number,
  fill: string,
): ShapeDesign {
  // The same proportion as the 200 by 300 canvas below, so the leaf is not distorted.
  const height = width * 1.5;
  // The leaf is drawn upright in the middle of its canvas, and the finished artwork is turned
  // instead. Callers give the middle, so half the size is taken off: a cut at 900, 2280 with width
  // 1000 is 1500 high and starts at 400, 1530.
  return artwork(drawing(200, 300, leaf(kind, [100, 150], 200, 0, fill)), {
    x: x - width / 2,
    y: y - height / 2,
    width,
    height,
    rotation,
  });
}

/**
 * Shared by both rows, except for the last line, as the Android row stops at the doctor. The
 * breaks are fixed here, so a new wording has to fit the narrower Android boxes as well.
 */
const LINES = {
  first: "Keep it\nalive\nthis time.",
  shelf: "Every plant\nhas a name.\nAnd moods.",
  water: "Not too much!\nPlants drown\nquietly.",
  doctor: "Dr. Leaf\nwill see\nGerald now.",
  light: "Follow the sun\naround the\nkitchen.",
} as const;

const display = { font: "Fraunces Black", leading: 0.82, tracking: -5 } as const;
/** All headlines after the first are alike, so that longer ones shrink alike. */
const headline = { ...display, width: W - 160, height: 492, size: 150 } as const;

/**
 * Screenshot 0 has no entry in grounds and keeps the cream background. The water phone starts at
 * -860 so that it hangs in from above and leaves room for its headline below, at 1410. The first
 * seaweed shows how a cut is shared: 820 wide around 3 * W + 138, it reaches 272 pixels into the
 * screenshot before.
 */
const phone: RowDesign = {
  ...PHONE,
  count: 5,
  background: cream,
  grounds: { 1: coral, 2: lime, 3: blue, 4: sun },
  frame: FRAME,
  shapes: [
    // Behind all phones, whichever follow or go before.
    cut("seaweed", 3 * W + 138, 2600, 820, 14, pink),
    cut("twig", 4 * W + 1192, 1300, 760, 24, green),
    cut("seaweed", 300, 2240, 900, -24, green),
    cut("monstera", 900, 2280, 1000, 22, pink),
    cut("twig", 760, 2560, 620, 70, coral),
    text(LINES.first, {
      ...display,
      x: 80,
      y: 146,
      width: W - 160,
      height: 1000,
      size: 236,
      fill: ink,
    }),

    device("shelf", { x: W + 130, y: 760, width: 1060, rotation: -4, frame: FRAME, shadow: lift }),
    text(LINES.shelf, { ...headline, x: W + 80, y: 170, fill: ink }),
    cut("palm", 2 * W + 150, 2600, 900, -12, ink),

    device("water", {
      x: 2 * W + 130,
      y: -860,
      width: 1060,
      rotation: 3,
      frame: FRAME,
      shadow: lift,
    }),
    text(LINES.water, { ...headline, x: 2 * W + 80, y: 1410, vertical: "center", fill: ink }),
    cut("drop", 2 * W + 680, 2300, 350, 64, green),

    device("doctor", {
      x: 3 * W + 150,
      y: 760,
      width: 1060,
      rotation: 5,
      frame: FRAME,
      shadow: lift,
    }),
    text(LINES.doctor, { ...headline, x: 3 * W + 80, y: 170, fill: cream }),

    cut("monstera", 4 * W + 138, 2600, 820, 30, coral),
    device("light", {
      x: 4 * W + 130,
      y: 760,
      width: 1060,
      rotation: -3,
      frame: FRAME,
      shadow: lift,
    }),
    text(LINES.light, { ...headline, x: 4 * W + 80, y: 170, fill: ink }),
  ],
};

/**
 * The Android counterpart of the headline settings. Its width leaves 65 pixels on each side, which
 * is why the texts start at 65.
 */
const small = { ...display, width: A - 130, height: 400, size: 122 } as const;
const androidDevice = { category: "android", width: 860, shadow: lift } as const;

/**
 * Repeats the phone row's composition with its own smaller numbers, so a change of layout there
 * has to be made here by hand. Its devices need the pictures whose names start with android.
 */
const android: RowDesign = {
  ...ANDROID,
  count: 4,
  background: cream,
  grounds: { 1: coral, 2: lime, 3: blue },
  body: "#1B2A24",
  shapes: [
    cut("seaweed", 3 * A + 108, 2050, 640, 14, pink),
    cut("seaweed", 250, 1660, 740, -24, green),
    cut("monstera", 750, 1760, 760, 22, pink),
    text(LINES.first, {
      ...display,
      x: 65,
      y: 100,
      width: A - 130,
      height: 800,
      size: 192,
      fill: ink,
    }),
    device("android-shelf", { ...androidDevice, x: A + 110, y: 600, rotation: -4 }),
    text(LINES.shelf, { ...small, x: A + 65, y: 120, fill: ink }),
    cut("palm", 2 * A + 101, 2030, 600, -12, ink),
    device("android-water", { ...androidDevice, x: 2 * A + 110, y: -720, rotation: 3 }),
    text(LINES.water, { ...small, x: 2 * A + 65, y: 1170, vertical: "center", fill: ink }),
    device("android-doctor", { ...androidDevice, x: 3 * A + 120, y: 600, rotation: 5 }),
    text(LINES.doctor, { ...small, x: 3 * A + 65, y: 120, fill: cream }),
  ],
};

export const paperGarden: TemplateDesign = {
  name: "paper-garden",
  category: "colorful",
  pictures,
  preview: { count: 4, ground: cream, gap: 0 },
  rows: [phone, android],
};
