/*
 * Lays out four phone screenshots on one shared plane, where screenshot n begins at x = n * W. A
 * helper turns a short description into the shadow, phone and headline of one screenshot, shifted
 * by that offset, and the phone finds its picture by key in the screens module. Discs and clouds
 * are placed by hand on the same plane, so a cloud can cross the border between two screenshots.
 * The order of the shapes counts, because a later shape lies over an earlier one.
 */
import { drawing, gradient, type Hex } from "../../kit/fills.ts";
import { PHONE } from "../../kit/rows.ts";
import {
  artwork,
  circle,
  device,
  groundShadow,
  shadow,
  text,
  type ShapeDesign,
} from "../../kit/shapes.ts";
import type { TemplateDesign } from "../../TemplateDesign.ts";
import { pictures } from "./screens.ts";

const W = PHONE.width;
const MODEL = "iphone17promaxmodel-default-portrait";

/**
 * The picture must be a key of the pictures map, so a misspelt screen fails to compile. Ink
 * colours the headline, shade the ground shadow, and turn becomes the rotation of the device.
 */
interface Scene {
  readonly picture: keyof typeof pictures;
  readonly says: string;
  readonly ink: Hex;
  readonly body: Hex;
  readonly pitch: number;
  readonly yaw: number;
  readonly turn: number;
  /** The background, as dark as the phone leaves it. */
  readonly shade: Hex;
}

/** Headlines of one line to three stand in the middle between the edge and the phone. */
const HEADLINE = {
  y: 110,
  width: W - 160,
  height: 500,
  vertical: "center",
  font: "Outfit SemiBold",
  size: 150,
  align: "center",
  leading: 0.82,
  tracking: -5,
} as const;

/** A phone that floats over its own soft shadow. */
function scene(index: number, { picture, says, ink, shade, ...pose }: Scene): ShapeDesign[] {
  // Screenshots count from 0, so the phone of scene 2 starts at 2 * W + 160. The headline box ends
  // at 110 + 500 = 610, which leaves 40 above the phone's top at 650.
  const left = index * W;
  // The shadow goes first so that the phone covers it, and both take the same x and width to stay
  // aligned.
  return [
    groundShadow({ x: left + 160, y: 2570, width: 1000, height: 210, fill: shade }),
    device(picture, {
      x: left + 160,
      y: 650,
      width: 1000,
      frame: MODEL,
      body: pose.body,
      pitch: pose.pitch,
      yaw: pose.yaw,
      rotation: pose.turn,
    }),
    text(says, { ...HEADLINE, x: left + 80, fill: ink }),
  ];
}

/**
 * Centre x, centre y and radius inside the 780 by 400 drawing. The puffs reach from 150 - 130 = 20
 * to 650 + 100 = 750, exactly the sides of the bar beneath them, and the highest touches 0, so
 * none is cut off.
 */
const PUFFS = [
  [150, 250, 130],
  [320, 170, 170],
  [520, 220, 140],
  [650, 280, 100],
] as const;

/** Soft as cotton: every puff has its own light from above. */
function cloud(x: number, y: number, width: number, light: Hex, shade: Hex): ShapeDesign {
  // What is called height here is the centre's distance from the top. The circles share one
  // gradient, but SVG fits it to the bounding box of each shape, so each puff gets its own
  // highlight.
  const puffs = PUFFS.map(
    ([middle, height, radius]) =>
      `<circle cx="${middle}" cy="${height}" r="${radius}" fill="url(#c)"/>`,
  );
  const markup = drawing(
    780,
    400,
    `<radialGradient id="c" cx=".42" cy=".22" r=".85"><stop stop-color="${light}"/><stop offset=".55" stop-color="${light}"/><stop offset="1" stop-color="${shade}"/></radialGradient><linearGradient id="f" x2="0" y2="1"><stop stop-color="${light}"/><stop offset="1" stop-color="${shade}"/></linearGradient><rect x="20" y="230" width="730" height="150" rx="75" fill="url(#f)"/>${puffs.join("")}`,
  );
  // The height keeps the 780 to 400 ratio so that the puffs stay round: a width of 760 gives about
  // 390.
  const at = { x, y, width, height: (width * 400) / 780 };
  return artwork(markup, { ...at, shadow: shadow(50, 50, 0.22, "#10203A") });
}

/**
 * The keys of grounds are the same indices that scene takes, so a scene that moves to another
 * place must take its ground colours along.
 */
export const frontRow: TemplateDesign = {
  name: "front-row",
  category: "showcase",
  pictures,
  preview: { count: 4, ground: "#FFB36B", gap: 0 },
  rows: [
    {
      ...PHONE,
      count: 4,
      background: "#FFB36B",
      grounds: {
        0: gradient(180, ["#FF9A5A", "#FFC98F", "#FFB071"]),
        1: gradient(180, ["#5E7F9B", "#93AFC4", "#7896AE"]),
        2: gradient(180, ["#DDE8F3", "#F8FBFE", "#DFE8F2"]),
        3: gradient(180, ["#1B1B45", "#3E2F6E", "#241E50"]),
      },
      frame: MODEL,
      shapes: [
        circle(980, 960, 330, gradient(180, ["#FFF3CF", "#FFD27A"])),
        circle(3 * W + 300, 880, 230, gradient(200, ["#FFF7E4", "#D9C7F0"])),
        ...scene(0, {
          picture: "sun",
          says: "Feels like\nJune already.",
          ink: "#4A1D0C",
          body: "#D9723A",
          pitch: -14,
          yaw: -26,
          turn: 4,
          shade: "#8F3A10",
        }),
        ...scene(1, {
          picture: "rain",
          says: "Feels like\na scarf day.",
          ink: "#FFFFFF",
          body: "#2E4557",
          pitch: -8,
          yaw: 28,
          turn: -5,
          shade: "#22384A",
        }),
        // Where another phone takes the place of this one, they lie behind it.
        cloud(W - 360, 1960, 760, "#FFFFFF", "#C9D6E6"),
        cloud(2 * W - 430, 860, 640, "#FFFFFF", "#B9CADB"),
        ...scene(2, {
          picture: "snow",
          says: "Feels like\nstaying in.",
          ink: "#1E3350",
          body: "#E8EDF2",
          pitch: -20,
          yaw: -20,
          turn: 0,
          shade: "#5F7FA6",
        }),
        ...scene(3, {
          picture: "night",
          says: "Feels like\na long night.",
          ink: "#FFFFFF",
          body: "#3A3366",
          pitch: -10,
          yaw: 24,
          turn: 5,
          shade: "#05041A",
        }),
        cloud(3 * W - 260, 2080, 560, "#FFFFFF", "#B7B2DC"),
      ],
    },
  ],
};
