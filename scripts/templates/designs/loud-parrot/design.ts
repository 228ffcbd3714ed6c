import { drawing, type Hex } from "../../kit/fills.ts";
import { curve, type XY } from "../../kit/paths.ts";
import { PHONE } from "../../kit/rows.ts";
import { artwork, device, shadow, text, type ShapeDesign } from "../../kit/shapes.ts";
import type { TemplateDesign } from "../../TemplateDesign.ts";
import { BLUE, GREEN, INK, PARROT, RED, SKY, WHITE, YELLOW } from "./parrot.ts";
import { pictures } from "./screens.ts";

const W = PHONE.width;
const FRAME = "iphone17-white-portrait";
const lift = shadow(60, 46, 0.3, INK);
const FEATHER = 118;

/** The longest tail in any store. Its wave is one screenshot long, so that pieces meet in any order. */
const WAVE: readonly XY[] = [-1, 0, 1, 2].flatMap((index): XY[] => [
  [index * W + 370, 300],
  [index * W + 1030, 430],
]);
/**
 * How far before its screenshot a piece begins, hidden behind what stands there. With what reaches beyond, it's
 * less than a third of the piece, which so goes where its screenshot goes.
 */
const REACH = 220;

/** Four feathers, up to so far from the left edge of the screenshot. */
function tail(index: number, end: number): ShapeDesign {
  const [width, height] = [REACH + end, 740];
  const feathers = [RED, YELLOW, GREEN, BLUE].map((fill, feather) => {
    const points = WAVE.map(([x, y]): XY => [x + REACH, y + (feather - 1.5) * FEATHER]);
    return `<path d="${curve(points)}" stroke="${fill}"/>`;
  });
  const markup = drawing(
    width,
    height,
    `<g fill="none" stroke-width="${FEATHER + 2}">${feathers.join("")}</g>`,
  );
  return artwork(markup, { x: index * W - REACH, y: 1450, width, height });
}

const MARGIN = 80;
/** Three lines, and room for the longest word that an ordinary headline has. */
const headline = {
  font: "Gabarito ExtraBold",
  fill: INK,
  leading: 0.84,
  tracking: -6,
  y: 160,
  width: W - 2 * MARGIN,
  height: 590,
  size: 178,
} as const;

/** What is shouted about. */
function shout(
  words: string,
  x: number,
  y: number,
  width: number,
  rotation: number,
  fill: Hex,
  ink: Hex,
): ShapeDesign {
  return text(words, {
    x,
    y,
    width,
    height: 130,
    rotation,
    font: "Gabarito ExtraBold",
    size: 104,
    fill: ink,
    align: "center",
    vertical: "center",
    plate: { fill, padding: 34, radius: 70 },
  });
}

export const loudParrot: TemplateDesign = {
  name: "loud-parrot",
  category: "bold",
  pictures,
  preview: { count: 4, ground: SKY, gap: 0 },
  rows: [
    {
      ...PHONE,
      count: 5,
      background: SKY,
      frame: FRAME,
      shapes: [
        // Into the next screenshot: many phones are too narrow to hide a gap. The last piece ends behind its own.
        ...[1, 2, 3].map((index) => tail(index, W + 420)),
        tail(4, W / 2),
        artwork(drawing(1000, 1200, PARROT), { x: 10, y: 1264, width: 1340, height: 1608 }),
        text("Say it\nwrong.\nLoudly.", { ...headline, x: MARGIN, height: 830, size: 256 }),
        shout("¡Otra vez!", 60, 1210, 520, -9, WHITE, RED),

        text("Lost your\nturtle? Ask\nout loud.", { ...headline, x: W + MARGIN }),
        device("speak", {
          x: W + 190,
          y: 800,
          width: 950,
          rotation: -5,
          frame: FRAME,
          shadow: lift,
        }),
        shout("¡Tortuga!", W + 770, 2380, 500, 7, RED, WHITE),

        device("almost", {
          x: 2 * W + 190,
          y: -370,
          width: 940,
          rotation: 4,
          frame: FRAME,
          shadow: lift,
        }),
        text("Wrong is\nhow you\nlearn.", {
          ...headline,
          x: 2 * W + MARGIN,
          y: 2160,
          vertical: "center",
        }),

        text("Order lunch\nin Madrid\nby Friday.", { ...headline, x: 3 * W + MARGIN }),
        device("path", {
          x: 3 * W + 185,
          y: 790,
          width: 950,
          rotation: 3,
          frame: FRAME,
          shadow: lift,
        }),
        shout("¡Vale!", 3 * W + 70, 2300, 360, -10, YELLOW, INK),

        text("Go on, shout\na whole\nsentence.", { ...headline, x: 4 * W + MARGIN }),
        device("streak", {
          x: 4 * W + 185,
          y: 800,
          width: 950,
          rotation: -4,
          frame: FRAME,
          shadow: lift,
        }),
      ],
    },
  ],
};
