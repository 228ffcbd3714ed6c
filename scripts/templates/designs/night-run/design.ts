import { drawing } from "../../kit/fills.ts";
import { cityMap } from "../../kit/cityMap.ts";
import { curve, type XY } from "../../kit/paths.ts";
import { PHONE } from "../../kit/rows.ts";
import { device, rect, shadow, text } from "../../kit/shapes.ts";
import type { TemplateDesign } from "../../TemplateDesign.ts";
import { LIME, pictures } from "./screens.ts";

const W = PHONE.width;
const COUNT = 5;
const POSTER = "Barlow Condensed ExtraBold Italic";
const FRAME = "iphone17promax-deepblue-portrait";

const WATCH = "applewatchultra3-naturaltrailloopgreenneon-portrait";

/** One run through the whole city: it starts in the first screenshot and ends in the last. */
const ROUTE: readonly XY[] = [
  [330, 1330],
  [760, 1350],
  [1180, 1280],
  [1420, 1380],
  [1900, 1402],
  [2420, 1392],
  [2640, 1180],
  [2790, 960],
  [3200, 905],
  [3700, 930],
  [4010, 880],
  [4300, 905],
  [4760, 940],
  [5230, 880],
  [5500, 990],
  [5760, 960],
  [6020, 1010],
];

const backdrop = drawing(
  COUNT * W,
  PHONE.height,
  `${cityMap(COUNT * W, PHONE.height, { land: "#0A0C0B", street: "#151B18", avenue: "#1C2420", water: "#0A1A1F", park: "#0F1813" }, { seed: 21, block: 190 })}
   <g fill="none" stroke="${LIME}" stroke-linecap="round">
     <path d="${curve(ROUTE)}" stroke-width="120" opacity=".05"/>
     <path d="${curve(ROUTE)}" stroke-width="70" opacity=".1"/>
     <path d="${curve(ROUTE)}" stroke-width="22"/>
   </g>
   <circle cx="330" cy="1330" r="34" fill="#0A0C0B" stroke="#fff" stroke-width="18"/>
   <circle cx="6020" cy="1010" r="110" fill="${LIME}" opacity=".2"/><circle cx="6020" cy="1010" r="52" fill="${LIME}"/>`,
);

const poster = {
  font: POSTER,
  fill: "#F3F6F0",
  uppercase: true,
  leading: 0.78,
  tracking: -5,
} as const;
const line = { ...poster, width: 1200, height: 600, size: 262, accent: { fill: LIME } } as const;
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
        text("Run the\ncity\n*empty*", {
          ...line,
          x: 84,
          y: 120,
          width: 1200,
          height: 1200,
          size: 388,
        }),
        device("live", { x: 190, y: 1500, width: 1010, rotation: 8, frame: FRAME, shadow: lift }),

        device("splits", { x: W + 170, y: -690, width: 980, frame: FRAME, shadow: lift }),
        text("The last\none never\n*lies*", {
          ...line,
          x: W + 90,
          y: 1690,
          height: 1050,
          size: 300,
        }),

        device("watch", { x: 2 * W + 10, y: 790, width: 1300, frame: WATCH }),
        // The band comes out from under the plate.
        rect({
          x: 2 * W,
          y: 0,
          width: W,
          height: 810,
          fill: LIME,
          shadow: shadow(50, 20, 0.6),
        }),
        text("Glance.\nDon’t *stop.*", {
          ...line,
          x: 2 * W + 90,
          y: 150,
          fill: "#0A0C0B",
          accent: { fill: "#0A0C0B" },
        }),

        text("A coach who\nsays *rest*", { ...line, x: 3 * W + 90, y: 150, size: 244 }),
        device("plan", { x: 3 * W + 170, y: 1070, width: 980, frame: FRAME, shadow: lift }),

        text("Home by\n*lamplight*", { ...line, x: 4 * W + 90, y: 150 }),
        device("routes", {
          x: 4 * W + 190,
          y: 1260,
          width: 1060,
          rotation: -9,
          frame: FRAME,
          shadow: lift,
        }),
      ],
    },
  ],
};
