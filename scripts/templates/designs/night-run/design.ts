import { drawing } from "../../kit/fills.ts";
import { cityMap } from "../../kit/cityMap.ts";
import { curve, type XY } from "../../kit/paths.ts";
import { PHONE } from "../../kit/rows.ts";
import { artwork, device, rect, shadow, text } from "../../kit/shapes.ts";
import type { TemplateDesign } from "../../TemplateDesign.ts";
import { LIME, pictures } from "./screens.ts";

const W = PHONE.width;
const COUNT = 5;
const POSTER = "Barlow Condensed ExtraBold Italic";
const FRAME = "iphone17promax-deepblue-portrait";

const WATCH = "applewatchultra3-naturaltrailloopgreenneon-portrait";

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

/** One run through the whole city: it starts in the first screenshot and ends in the last. */
const RUN = { x: 240, y: 780, width: 5900, height: 640 } as const;
const ROUTE: readonly XY[] = [
  [90, 490],
  [520, 510],
  [940, 430],
  [1180, 530],
  [1660, 560],
  [2180, 560],
  [2400, 380],
  [2550, 190],
  [2960, 135],
  [3460, 125],
  [3770, 95],
  [4060, 100],
  [4520, 135],
  [4990, 80],
  [5260, 185],
  [5520, 180],
  [5780, 230],
];
const [[startX, startY], [endX, endY]] = [ROUTE[0]!, ROUTE.at(-1)!];
const run = drawing(
  RUN.width,
  RUN.height,
  `<g fill="none" stroke="${LIME}" stroke-linecap="round">
     <path d="${curve(ROUTE)}" stroke-width="120" opacity=".05"/>
     <path d="${curve(ROUTE)}" stroke-width="70" opacity=".1"/>
     <path d="${curve(ROUTE)}" stroke-width="22"/>
   </g>
   <circle cx="${startX}" cy="${startY}" r="34" fill="#0A0C0B" stroke="#fff" stroke-width="18"/>
   <circle cx="${endX}" cy="${endY}" r="110" fill="${LIME}" opacity=".2"/><circle cx="${endX}" cy="${endY}" r="52" fill="${LIME}"/>`,
);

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
        artwork(run, RUN),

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
