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

/**
 * A queen who looks out from behind a phone into the screenshot before. She stands at the left of her frame:
 * with most of it behind the phone she goes where that goes, and never ends up behind other words.
 */
function lurkingQueen(middle: number, y: number, width: number): ShapeDesign {
  const height = width * 1.6;
  const content = `<g transform="translate(-30 0)">${piece("queen", INK, CREAM)}</g>`;
  const x = middle - 0.35 * width;
  return artwork(drawing(200, 320, content), { x, y: y - height, width, height });
}

const LINES = {
  lose: "Lose better every Tuesday.",
  grandma: "Your move,\nGrandma.\nBe gentle.",
  mistakes: "Meet all forty\nof your\nmistakes.",
  club: "Everyone here\nis bad. Bring\nbiscuits.",
  mate: "It’s only\na game.\n(It isn’t.)",
} as const;

const fat = { font: "Abril Fatface Regular", leading: 0.75, tracking: -4 } as const;
const lift = shadow(70, 50, 0.35, "#3A1208");
const W = PHONE.width;
const FRAME = "iphone18pro-burgundy-portrait";
/** All headlines after the first are alike, so that longer ones shrink alike. */
const headline = { ...fat, width: W - 160, height: 562, size: 166 } as const;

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
      x: 80,
      y: 114,
      width: W - 160,
      height: 1180,
      size: 262,
      fill: CREAM,
    }),
    man("pawn", 450, 2900, 1050, CREAM, INK),
    lurkingQueen(W + 20, 2900, 860),

    text(LINES.grandma, { ...headline, x: W + 80, y: 150, fill: INK }),
    device("game", { x: W + 260, y: 790, width: 980, rotation: 4, frame: FRAME, shadow: lift }),

    device("lesson", {
      x: 2 * W + 150,
      y: -780,
      width: 1020,
      rotation: -5,
      frame: FRAME,
      shadow: lift,
    }),
    text(LINES.mistakes, { ...headline, x: 2 * W + 80, y: 1450, vertical: "center", fill: CREAM }),
    man("pawn", 2 * W + 360, 2900, 440, INK, CREAM),
    man("knight", 3 * W - 180, 2900, 620, GOLD, INK),

    text(LINES.club, { ...headline, x: 3 * W + 80, y: 150, fill: INK }),
    man("queen", 4 * W + 440, 2240, 740, INK, CREAM),
    man("king", 4 * W + 722, 2876, 765, CREAM, INK, 78),
    device("club", {
      x: 3 * W + 170,
      y: 790,
      width: 980,
      rotation: -3,
      frame: FRAME,
      shadow: lift,
    }),

    text(LINES.mate, { ...headline, x: 4 * W + 80, y: 150, fill: CREAM }),
  ],
};

const T = TABLET.width;
const PAD = "ipadpro13-spacegray-portrait";
const wide = { ...fat, width: 1364, height: 650, size: 190 } as const;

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
      y: 82,
      width: T - 240,
      height: 1180,
      size: 350,
      fill: CREAM,
    }),
    man("pawn", 620, 2790, 880, CREAM, INK),
    man("queen", T - 130, 2790, 940, INK, CREAM),
    text(LINES.grandma, { ...wide, x: T + 350, y: 130, fill: INK }),
    device("tablet-game", {
      x: T + 350,
      y: 850,
      width: 1364,
      rotation: 3,
      frame: PAD,
      shadow: lift,
    }),
    text(LINES.mistakes, { ...wide, x: 2 * T + 350, y: 130, fill: CREAM }),
    device("tablet-lesson", {
      x: 2 * T + 350,
      y: 850,
      width: 1364,
      rotation: -3,
      frame: PAD,
      shadow: lift,
    }),
    man("knight", 3 * T - 130, 2790, 760, GOLD, INK),
  ],
};

const A = ANDROID.width;
const small = { ...fat, width: A - 130, height: 458, size: 135 } as const;
const androidDevice = { category: "android", shadow: lift } as const;

const android: RowDesign = {
  ...ANDROID,
  count: 5,
  background: CREAM,
  grounds: { 0: RED, 2: RED, 4: RED },
  body: "#2A2030",
  shapes: [
    text(LINES.lose, {
      ...fat,
      x: 65,
      y: 81,
      width: A - 130,
      height: 940,
      size: 212,
      fill: CREAM,
    }),
    man("pawn", 370, 2190, 720, CREAM, INK),
    lurkingQueen(A + 20, 2190, 640),
    text(LINES.grandma, { ...small, x: A + 65, y: 110, fill: INK }),
    device("android-game", { ...androidDevice, x: A + 220, y: 630, width: 800, rotation: 4 }),
    device("android-lesson", {
      ...androidDevice,
      x: 2 * A + 130,
      y: -430,
      width: 820,
      rotation: -5,
    }),
    text(LINES.mistakes, { ...small, x: 2 * A + 65, y: 1510, vertical: "center", fill: CREAM }),
    text(LINES.club, { ...small, x: 3 * A + 65, y: 110, fill: INK }),
    device("android-club", { ...androidDevice, x: 3 * A + 140, y: 630, width: 800, rotation: -3 }),
    text(LINES.mate, { ...small, x: 4 * A + 65, y: 110, fill: CREAM }),
    man("queen", 4 * A + 430, 1636, 530, INK, CREAM),
    man("king", 4 * A + 605, 2102, 640, CREAM, INK, 78),
  ],
};

export const firstMoves: TemplateDesign = {
  name: "first-moves",
  category: "bold",
  pictures,
  preview: { count: 4, ground: CREAM, gap: 0 },
  rows: [phone, tablet, android],
};
