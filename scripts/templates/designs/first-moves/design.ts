import { drawing, type Hex } from "../../kit/fills.ts";
import { ANDROID, PHONE, TABLET, type RowDesign } from "../../kit/rows.ts";
import { artwork, device, shadow, text, type ShapeDesign } from "../../kit/shapes.ts";
import type { TemplateDesign } from "../../TemplateDesign.ts";
import { piece, type Piece } from "./pieces.ts";
import { CREAM, GOLD, INK, pictures, RED } from "./screens.ts";

/** A piece that stands with its foot at y. */
function man(
  name: Piece,
  middle: number,
  y: number,
  width: number,
  fill: Hex,
  eye: Hex,
  turn = 0,
): ShapeDesign {
  const height = width * 1.6;
  return artwork(drawing(200, 320, piece(name, fill, eye)), {
    x: middle - width / 2,
    y: y - height,
    width,
    height,
    rotation: turn,
  });
}

const LINES = {
  lose: "Lose\nbetter.",
  grandma: "Your move,\nGrandma.",
  mistakes: "Learn from\nall forty\nmistakes.",
  club: "Everyone\nhere is bad.",
  mate: "It’s only\na game.\n(It isn’t.)",
} as const;

const fat = { font: "Abril Fatface Regular", leading: 0.78, tracking: -4 } as const;
const lift = shadow(70, 50, 0.35, "#3A1208");
const W = PHONE.width;
const FRAME = "iphone18pro-burgundy-portrait";

/** The row is a rank of the board: its squares change colour, and so does the type. */
const phone: RowDesign = {
  ...PHONE,
  count: 5,
  background: CREAM,
  grounds: { 0: RED, 2: RED, 4: RED },
  frame: FRAME,
  shapes: [
    text(LINES.lose, {
      ...fat,
      x: 84,
      y: 170,
      width: 1220,
      height: 960,
      size: 384,
      fill: CREAM,
    }),
    man("pawn", 450, 2900, 1050, CREAM, INK),
    man("queen", W + 20, 2900, 860, INK, CREAM),

    text(LINES.grandma, {
      ...fat,
      x: W + 90,
      y: 200,
      width: 1150,
      height: 560,
      size: 224,
      fill: INK,
    }),
    device("game", { x: W + 330, y: 860, width: 900, rotation: 4, frame: FRAME, shadow: lift }),

    device("lesson", {
      x: 2 * W + 150,
      y: -720,
      width: 960,
      rotation: -5,
      frame: FRAME,
      shadow: lift,
    }),
    text(LINES.mistakes, {
      ...fat,
      x: 2 * W + 90,
      y: 1420,
      width: 1150,
      height: 760,
      size: 216,
      fill: CREAM,
    }),
    man("knight", 3 * W - 110, 2900, 640, GOLD, INK),

    text(LINES.club, {
      ...fat,
      x: 3 * W + 90,
      y: 200,
      width: 1150,
      height: 560,
      size: 210,
      fill: INK,
    }),
    // Its foot reaches under the phone's shadow.
    man("king", 4 * W + 780, 2660, 980, CREAM, INK, 78),
    device("club", {
      x: 3 * W + 290,
      y: 820,
      width: 900,
      rotation: -3,
      frame: FRAME,
      shadow: lift,
    }),

    text(LINES.mate, {
      ...fat,
      x: 4 * W + 90,
      y: 190,
      width: 1190,
      height: 1000,
      size: 256,
      fill: CREAM,
    }),
  ],
};

const T = TABLET.width;
const PAD = "ipadpro13-spacegray-portrait";

const tablet: RowDesign = {
  ...TABLET,
  count: 3,
  background: CREAM,
  grounds: { 0: RED, 2: RED },
  frame: PAD,
  shapes: [
    text(LINES.lose, {
      ...fat,
      x: 120,
      y: 150,
      width: 1900,
      height: 1260,
      size: 520,
      fill: CREAM,
    }),
    man("pawn", 620, 2790, 880, CREAM, INK),
    man("queen", T - 130, 2790, 940, INK, CREAM),
    text(LINES.grandma, {
      ...fat,
      x: T + 400,
      y: 170,
      width: 1600,
      height: 560,
      size: 230,
      fill: INK,
    }),
    device("tablet-game", {
      x: T + 400,
      y: 760,
      width: 1400,
      rotation: 3,
      frame: PAD,
      shadow: lift,
    }),
    text(LINES.club, {
      ...fat,
      x: 2 * T + 120,
      y: 170,
      width: 1700,
      height: 560,
      size: 230,
      fill: CREAM,
    }),
    device("tablet-club", {
      x: 2 * T + 120,
      y: 760,
      width: 1400,
      rotation: -3,
      frame: PAD,
      shadow: lift,
    }),
    man("knight", 3 * T - 300, 2790, 760, GOLD, INK),
  ],
};

const A = ANDROID.width;
const pixel = { category: "pixel9", body: "#2A2030", shadow: lift } as const;

const android: RowDesign = {
  ...ANDROID,
  count: 4,
  background: CREAM,
  grounds: { 0: RED, 2: RED },
  shapes: [
    text(LINES.lose, {
      ...fat,
      x: 70,
      y: 120,
      width: 1000,
      height: 790,
      size: 314,
      fill: CREAM,
    }),
    man("pawn", 370, 2190, 800, CREAM, INK),
    man("queen", A + 20, 2190, 640, INK, CREAM),
    text(LINES.grandma, {
      ...fat,
      x: A + 70,
      y: 140,
      width: 1000,
      height: 460,
      size: 182,
      fill: INK,
    }),
    device("android-game", { ...pixel, x: A + 270, y: 660, width: 740, rotation: 4 }),
    device("android-club", { ...pixel, x: 2 * A + 130, y: -470, width: 780, rotation: -5 }),
    text(LINES.club, {
      ...fat,
      x: 2 * A + 70,
      y: 1330,
      width: 1000,
      height: 460,
      size: 172,
      fill: CREAM,
    }),
    text(LINES.mate, {
      ...fat,
      x: 3 * A + 70,
      y: 140,
      width: 1000,
      height: 800,
      size: 208,
      fill: INK,
    }),
    man("king", 3 * A + 620, 2010, 740, RED, CREAM, 78),
  ],
};

export const firstMoves: TemplateDesign = {
  name: "first-moves",
  category: "bold",
  pictures,
  preview: { count: 4, ground: CREAM, gap: 0 },
  rows: [phone, tablet, android],
};
