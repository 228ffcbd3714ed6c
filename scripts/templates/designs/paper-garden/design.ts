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

/** One cut-out, by the place of its middle. */
function cut(
  kind: Leaf,
  x: number,
  y: number,
  width: number,
  rotation: number,
  fill: string,
): ShapeDesign {
  const height = width * 1.5;
  return artwork(drawing(200, 300, leaf(kind, [100, 150], 200, 0, fill)), {
    x: x - width / 2,
    y: y - height / 2,
    width,
    height,
    rotation,
  });
}

const LINES = {
  first: "Keep it\nalive\nthis time.",
  shelf: "Every plant\nhas a name.",
  water: "Not too\nmuch!",
  doctor: "Dr. Leaf\nis in.",
  light: "Follow\nthe sun.",
} as const;

const display = { font: "Fraunces Black", leading: 0.8, tracking: -6, height: 800 } as const;

const phone: RowDesign = {
  ...PHONE,
  count: 5,
  background: cream,
  grounds: { 1: coral, 2: lime, 3: blue, 4: sun },
  frame: FRAME,
  shapes: [
    cut("seaweed", 300, 2240, 900, -24, green),
    cut("monstera", 1230, 2060, 1060, 22, pink),
    cut("twig", 760, 2560, 620, 70, coral),
    text(LINES.first, {
      ...display,
      x: 90,
      y: 190,
      width: 1180,
      height: 1000,
      size: 244,
      fill: ink,
    }),

    device("shelf", { x: W + 190, y: 980, width: 940, rotation: -4, frame: FRAME, shadow: lift }),
    text(LINES.shelf, {
      ...display,
      x: W + 90,
      y: 190,
      width: 1200,
      size: 200,
      fill: ink,
    }),
    cut("palm", 2 * W - 20, 2480, 900, -12, ink),

    device("water", {
      x: 2 * W + 190,
      y: -760,
      width: 940,
      rotation: 3,
      frame: FRAME,
      shadow: lift,
    }),
    text(LINES.water, {
      ...display,
      x: 2 * W + 90,
      y: 1270,
      width: 1200,
      size: 290,
      fill: ink,
    }),
    cut("drop", 2 * W + 620, 2330, 330, 64, green),

    cut("seaweed", 3 * W + 10, 2540, 820, 14, pink),
    device("doctor", {
      x: 3 * W + 230,
      y: 1000,
      width: 940,
      rotation: 5,
      frame: FRAME,
      shadow: lift,
    }),
    text(LINES.doctor, {
      ...display,
      x: 3 * W + 90,
      y: 190,
      width: 1200,
      size: 250,
      fill: cream,
    }),

    cut("monstera", 4 * W + 40, 2500, 820, 30, coral),
    cut("twig", 4 * W + 1210, 1180, 600, 24, green),
    device("light", {
      x: 4 * W + 190,
      y: 1000,
      width: 940,
      rotation: -3,
      frame: FRAME,
      shadow: lift,
    }),
    text(LINES.light, {
      ...display,
      x: 4 * W + 90,
      y: 190,
      width: 1200,
      size: 250,
      fill: ink,
    }),
  ],
};

const androidDevice = { category: "pixel9", body: "#1B2A24", shadow: lift } as const;

const android: RowDesign = {
  ...ANDROID,
  count: 4,
  background: cream,
  grounds: { 1: coral, 2: lime, 3: blue },
  shapes: [
    cut("seaweed", 250, 1660, 740, -24, green),
    cut("monstera", 1000, 1560, 820, 22, pink),
    text(LINES.first, {
      ...display,
      x: 70,
      y: 130,
      width: 990,
      height: 800,
      size: 208,
      fill: ink,
    }),
    device("android-shelf", { ...androidDevice, x: A + 150, y: 720, width: 780, rotation: -4 }),
    text(LINES.shelf, {
      ...display,
      x: A + 70,
      y: 130,
      width: 990,
      size: 162,
      fill: ink,
    }),
    cut("palm", 2 * A - 10, 1950, 600, -12, ink),
    device("android-water", { ...androidDevice, x: 2 * A + 150, y: -640, width: 780, rotation: 3 }),
    text(LINES.water, {
      ...display,
      x: 2 * A + 70,
      y: 1010,
      width: 990,
      size: 236,
      fill: ink,
    }),
    cut("seaweed", 3 * A + 10, 1940, 640, 14, pink),
    device("android-doctor", { ...androidDevice, x: 3 * A + 190, y: 690, width: 720, rotation: 5 }),
    text(LINES.doctor, {
      ...display,
      x: 3 * A + 70,
      y: 130,
      width: 990,
      size: 204,
      fill: cream,
    }),
  ],
};

export const paperGarden: TemplateDesign = {
  name: "paper-garden",
  category: "colorful",
  pictures,
  preview: { count: 4, ground: cream, gap: 0 },
  rows: [phone, android],
};
