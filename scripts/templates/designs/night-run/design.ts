/*
 * Lays out a row of five dark screenshots as one long canvas, with a glowing running route that
 * links them across their edges. Route points are written relative to the screenshot they belong
 * to, and a helper shifts them by a multiple of the screen width. The shapes are listed in
 * painting order, so the route comes first and the devices cover its loose ends. Pictures are
 * looked up by the names that screens.ts exports.
 */
import { drawing } from "../../kit/fills.ts";
import { cityMap } from "../../kit/cityMap.ts";
import { curve, type XY } from "../../kit/paths.ts";
import { PHONE } from "../../kit/rows.ts";
import { artwork, device, rect, shadow, text, type ShapeDesign } from "../../kit/shapes.ts";
import type { TemplateDesign } from "../../TemplateDesign.ts";
import { LIME, pictures } from "./screens.ts";

const W = PHONE.width;
const COUNT = 5;
const POSTER = "Barlow Condensed ExtraBold Italic";
const FRAME = "iphone17promax-deepblue-portrait";

const WATCH = "applewatchultra3-naturaltrailloopgreenneon-portrait";

/**
 * One map is drawn for all five widths together, so that streets run on across the edges between
 * screenshots.
 */
const backdrop = drawing(
  COUNT * W,
  PHONE.height,
  cityMap(
    COUNT * W,
    PHONE.height,
    { land: "#0A0C0B", street: "#151B18", avenue: "#1C2420", water: "#0A1A1F", park: "#0F1813" },
    { seed: 21, block: 190 },
  ),
);

/** How far the light around the run reaches. */
const GLOW = 120;

/** One screenshot's leg of the run. It ends behind a device, from where any other may go on. */
function leg(index: number, route: readonly XY[], marks = ""): ShapeDesign {
  // The box is measured from the route's points, not from the drawn curve, so GLOW also has to
  // hold whatever the curve swings beyond them. It must cover the largest mark too, the end circle
  // with radius 110.
  const [across, down] = [route.map(([x]) => x), route.map(([, y]) => y)];
  // For START this gives left 330 - 120 = 210 and top 1250 - 120 = 1130, then a width of 950 and a
  // height of 590. Routes that begin with RISE get left -340 and so reach into the screenshot
  // before.
  const [left, top] = [Math.min(...across) - GLOW, Math.min(...down) - GLOW];
  const [width, height] = [Math.max(...across) + GLOW - left, Math.max(...down) + GLOW - top];
  const path = curve(route);
  const markup = drawing(
    width,
    height,
    `<g transform="translate(${-left} ${-top})">
       <g fill="none" stroke="${LIME}" stroke-linecap="round">
         <path d="${path}" stroke-width="120" opacity=".05"/>
         <path d="${path}" stroke-width="70" opacity=".1"/>
         <path d="${path}" stroke-width="22"/>
       </g>${marks}
     </g>`,
  );
  // Adding left and top undoes the translate in the markup, so a route point at x 330 lands 330
  // from the left edge of its own screenshot.
  return artwork(markup, { x: index * W + left, y: top, width, height });
}

/** Up from behind the device of the screenshot before, whichever that is. */
const RISE: readonly XY[] = [
  [-220, 1560],
  [-130, 1330],
  [0, 1160],
];
const START: readonly XY[] = [
  [330, 1270],
  [640, 1290],
  [880, 1250],
  [1010, 1370],
  [1040, 1600],
];
/**
 * Ends at x 660, the middle of the watch, which is 1300 wide and starts at 10.
 */
const PAST_THE_WATCH: readonly XY[] = [...RISE, [150, 970], [560, 915], [660, 910]];
const OVER_THE_PHONE: readonly XY[] = [
  ...RISE,
  [150, 970],
  [420, 885],
  [800, 915],
  [1040, 930],
  [1150, 1180],
];
const HOME: readonly XY[] = [...RISE, [180, 1000], [480, 960], [740, 1010]];
/**
 * Repeats the first point of START, as the end mark repeats the last of HOME. Move them together.
 */
const start = `<circle cx="330" cy="1270" r="34" fill="#0A0C0B" stroke="#fff" stroke-width="18"/>`;
const end = `<circle cx="740" cy="1010" r="110" fill="${LIME}" opacity=".2"/><circle cx="740" cy="1010" r="52" fill="${LIME}"/>`;

const poster = {
  font: POSTER,
  fill: "#F3F6F0",
  uppercase: true,
  leading: 0.84,
  tracking: -5,
  width: W - 160,
  accent: { fill: LIME },
} as const;
const line = { ...poster, height: 664, size: 206 } as const;
const lift = shadow(90, 70, 0.7);

/**
 * Screenshot n starts at n times W. The lime plate has to follow the watch in the list: it is 830
 * high while the watch starts at 790, so it hides the top 40 pixels.
 */
export const nightRun: TemplateDesign = {
  name: "night-run",
  category: "dark",
  pictures,
  preview: { count: 4, ground: "#0A0C0B", gap: 0 },
  rows: [
    {
      ...PHONE,
      count: COUNT,
      background: { svg: backdrop },
      spans: true,
      frame: FRAME,
      shapes: [
        leg(0, START, start),
        leg(2, PAST_THE_WATCH),
        leg(3, OVER_THE_PHONE),
        leg(4, HOME, end),

        text("Run the\ncity\n*empty*", { ...poster, x: 80, y: 42, height: 1120, size: 322 }),
        device("live", { x: 170, y: 1420, width: 1060, rotation: 8, frame: FRAME, shadow: lift }),

        device("splits", { x: W + 130, y: -200, width: 1060, frame: FRAME, shadow: lift }),
        text("The last\nkilometre\n*never lies*", { ...line, x: W + 80, y: 2080 }),

        device("watch", { x: 2 * W + 10, y: 790, width: 1300, frame: WATCH }),
        // The band comes out from under the plate.
        rect({
          x: 2 * W,
          y: 0,
          width: W,
          height: 830,
          fill: LIME,
          shadow: shadow(50, 20, 0.6),
        }),
        text("Glance.\nDon’t even\nslow down.", {
          ...line,
          x: 2 * W + 80,
          y: 76,
          fill: "#0A0C0B",
          vertical: "center",
        }),

        text("A coach who\nsends you\nto *bed*", { ...line, x: 3 * W + 80, y: 76 }),
        device("plan", { x: 3 * W + 130, y: 1000, width: 1060, frame: FRAME, shadow: lift }),

        text("212 lamps\nwill see\n*you home*", { ...line, x: 4 * W + 80, y: 76 }),
        device("routes", {
          x: 4 * W + 170,
          y: 1160,
          width: 1100,
          rotation: -9,
          frame: FRAME,
          shadow: lift,
        }),
      ],
    },
  ],
};
