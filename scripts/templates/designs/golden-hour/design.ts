import { drawing, gradient } from "../../kit/fills.ts";
import { landscape, type Landscape } from "../../kit/landscape.ts";
import { PHONE } from "../../kit/rows.ts";
import {
  artwork,
  circle,
  device,
  image,
  shadow,
  text,
  type ShapeDesign,
} from "../../kit/shapes.ts";
import type { TemplateDesign } from "../../TemplateDesign.ts";
import { VIEWS } from "./photos.ts";
import { pictures } from "./screens.ts";

const W = PHONE.width;
const H = PHONE.height;
const FRAME = "iphone17promax-cosmicorange-portrait";
const lift = shadow(90, 70, 0.45, "#3A0E2E");

/** One half of a view that is two screenshots wide. */
function half(view: Landscape, left: number): { svg: string } {
  const whole = landscape(2 * W, H, view);
  return { svg: drawing(W, H, `<g transform="translate(${-left} 0)">${whole}</g>`) };
}

function print(name: string, x: number, y: number, width: number, rotation: number): ShapeDesign {
  return image(`print-${name}`, {
    x,
    y,
    width,
    height: width * 1.2,
    rotation,
    radius: 10,
    outline: ["#FFFBF4", 26],
    shadow: shadow(50, 40, 0.35, "#3A0E2E"),
  });
}

const bold = {
  font: "Bricolage Grotesque ExtraBold",
  fill: "#FFF8EC",
  leading: 0.8,
  tracking: -7,
} as const;
const handle = drawing(
  200,
  200,
  `<path d="M78 66L44 100L78 134M122 66L156 100L122 134" fill="none" stroke="#3B1C3F" stroke-width="15" stroke-linecap="round" stroke-linejoin="round"/>`,
);

export const goldenHour: TemplateDesign = {
  name: "golden-hour",
  category: "gradient",
  pictures,
  preview: { count: 4, ground: "#C6417F", gap: 0 },
  rows: [
    {
      ...PHONE,
      count: 5,
      background: gradient(100, ["#4B2A86", "#C6417F", "#DF4862", "#DC5138", "#D6425D", "#8E2F86"]),
      spans: true,
      grounds: { 1: half(VIEWS.grey, 0), 2: half(VIEWS.bay, W) },
      frame: FRAME,
      shapes: [
        text("It looked\nbetter in\nreal life.", {
          ...bold,
          x: 84,
          y: 170,
          width: 1160,
          height: 860,
          size: 270,
        }),
        print("alps", 40, 2040, 560, -14),
        device("edit", { x: 260, y: 1120, width: 900, rotation: 6, frame: FRAME, shadow: lift }),

        text("What your\nphone saw.", {
          ...bold,
          x: W + 84,
          y: 170,
          width: 1200,
          height: 500,
          size: 206,
        }),
        text("What\nyou saw.", {
          ...bold,
          x: 2 * W + 84,
          y: 170,
          width: 1200,
          height: 500,
          size: 206,
        }),
        circle(2 * W, 1640, 120, "#FFF8EC", { shadow: shadow(40, 20, 0.35) }),
        artwork(handle, { x: 2 * W - 100, y: 1540, width: 200, height: 200 }),

        text("Pick an\nhour.", {
          ...bold,
          x: 3 * W + 84,
          y: 170,
          width: 1200,
          height: 560,
          size: 250,
        }),
        device("hours", {
          x: 3 * W + 190,
          y: 860,
          width: 940,
          rotation: -4,
          frame: FRAME,
          shadow: lift,
        }),

        text("Then send\nit to mum.", {
          ...bold,
          x: 4 * W + 84,
          y: 170,
          width: 1200,
          height: 500,
          size: 226,
        }),
        print("dunes", 4 * W + 520, 820, 660, 9),
        print("town", 4 * W + 100, 1240, 640, -8),
        print("lake", 4 * W + 470, 1810, 700, 5),
      ],
    },
  ],
};
