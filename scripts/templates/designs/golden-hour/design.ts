/*
 * Lays out five phone screenshots on one plane, each starting at a multiple of W, over a single
 * background that spans them all. The second and third show the left and right half of the same
 * bay, first in dull colours and then in warm ones, so that together they read as one comparison
 * with a round handle on the border. Phones and prints find their pictures by name in the screens
 * module. The halves come first among the shapes, because headlines and handle must lie over them.
 */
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

/** The half that one screenshot shows of a view across the second and the third. */
function half(view: Landscape, index: 1 | 2): ShapeDesign {
  // The view is drawn at double width and then shifted: by 0 for index 1, which leaves the left
  // half in the frame, and by -W for index 2, which brings in the right half. Drawn at single
  // width, each screenshot would hold a whole bay and the ridges would not meet.
  const whole = landscape(2 * W, H, view);
  const markup = drawing(W, H, `<g transform="translate(${(1 - index) * W} 0)">${whole}</g>`);
  return artwork(markup, { x: index * W, y: 0, width: W, height: H });
}

/**
 * Takes the name without its prefix, so "alps" finds the picture "print-alps". The factor 1.2
 * matches the 300 by 360 of those pictures: a print 560 wide is 672 high.
 */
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

const MARGIN = 80;
/** Three lines, and room for the longest word that an ordinary headline has. */
const headline = {
  font: "Bricolage Grotesque ExtraBold",
  fill: "#FFF8EC",
  leading: 0.84,
  tracking: -6,
  y: 170,
  width: W - 2 * MARGIN,
  height: 520,
  size: 158,
} as const;
/**
 * Two arrowheads pointing away from each other, centred on 100, 100. Placed at its own size at 2 *
 * W - 100 and 1540, the drawing has its middle at 2 * W and 1640, the same point that the disc is
 * given.
 */
const handle = drawing(
  200,
  200,
  `<path d="M78 66L44 100L78 134M122 66L156 100L122 134" fill="none" stroke="#3B1C3F" stroke-width="15" stroke-linecap="round" stroke-linejoin="round"/>`,
);

/**
 * Values written after the headline spread replace its own, which is how the first headline gets a
 * larger box and size. The alps print stands before the first phone so that the phone overlaps it.
 */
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
      frame: FRAME,
      shapes: [
        half(VIEWS.grey, 1),
        half(VIEWS.bay, 2),
        text("It looked\nbetter in\nreal life.", {
          ...headline,
          x: MARGIN,
          height: 750,
          size: 232,
        }),
        print("alps", 40, 2040, 560, -14),
        device("edit", { x: 250, y: 1050, width: 920, rotation: 6, frame: FRAME, shadow: lift }),

        text("What your\nphone saw\nat sunset.", { ...headline, x: W + MARGIN }),
        text("What you\nactually saw\nat sunset.", { ...headline, x: 2 * W + MARGIN }),
        circle(2 * W, 1640, 120, "#FFF8EC", { shadow: shadow(40, 20, 0.35) }),
        artwork(handle, { x: 2 * W - 100, y: 1540, width: 200, height: 200 }),

        text("Pick the hour\nthat you\nremember.", { ...headline, x: 3 * W + MARGIN }),
        device("hours", {
          x: 3 * W + 170,
          y: 780,
          width: 970,
          rotation: -4,
          frame: FRAME,
          shadow: lift,
        }),

        text("Then send\nyour mum\nthe prints.", { ...headline, x: 4 * W + MARGIN }),
        print("dunes", 4 * W + 520, 780, 680, 9),
        print("town", 4 * W + 90, 1220, 660, -8),
        print("lake", 4 * W + 460, 1800, 720, 5),
      ],
    },
  ],
};
