import { drawing, type Hex } from "../../kit/fills.ts";
import { ANDROID, PHONE, TABLET, type RowDesign } from "../../kit/rows.ts";
import { device, rect, text, type ShapeDesign } from "../../kit/shapes.ts";
import type { TemplateDesign } from "../../TemplateDesign.ts";
import { pictures } from "./screens.ts";
import { COLORS, wall } from "./tiles.ts";

const { cobalt, orange, mint, lilac, cream, ink } = COLORS;

const LINES = {
  stack: "Good days\nstack up.",
  five: "One a day.\nOr five.",
  built: "Look what\nyou built.",
  gaps: "Gaps are\nwindows.",
  dad: "Bring\nyour dad.",
} as const;

interface Sheet {
  readonly line: string;
  readonly ground: Hex;
  readonly ink: Hex;
  readonly picture?: string;
}

interface Measures {
  readonly side: number;
  /** Rows of blocks below the headline. */
  readonly rows: number;
  readonly type: number;
  readonly device: number;
  /** The radius of the device's corners. */
  readonly radius: number;
}

/** A headline in a plain field above the wall; the screens hang on it like posters, without a frame. */
function posters(
  size: typeof PHONE | typeof TABLET | typeof ANDROID,
  measures: Measures,
  sheets: readonly Sheet[],
): RowDesign {
  const { width, height } = size;
  const { side, rows, type } = measures;
  const top = height - rows * side;
  const columns = Math.round((sheets.length * width) / side);
  const margin = Math.round(width * 0.07);
  const shapes = sheets.flatMap(({ line, ground, ink: letters, picture }, index): ShapeDesign[] => {
    const left = index * width;
    const words = text(line, {
      x: left + margin,
      y: margin * 1.2,
      width: width - margin * 1.3,
      height: top - margin * 1.2,
      font: "League Spartan ExtraBold",
      size: type,
      fill: letters,
      leading: 0.92,
      tracking: -type / 26,
    });
    const plain = rect({ x: left, y: 0, width, height: top, fill: ground });
    if (picture === undefined) return [plain, words];

    const screen = pictures[picture]!;
    const poster = {
      x: left + (width - measures.device) / 2,
      y: top + side / 4,
      width: measures.device,
      height: (measures.device * screen.height) / screen.width,
      radius: measures.radius,
    };
    return [
      plain,
      words,
      rect({ ...poster, x: poster.x + 34, y: poster.y + 34, fill: ink }),
      device(picture, { ...poster, category: "invisible", outline: [ink, 14] }),
    ];
  });
  return {
    ...size,
    count: sheets.length,
    background: {
      svg: drawing(sheets.length * width, height, wall(columns, Math.ceil(rows), side, top)),
    },
    spans: true,
    shapes,
  };
}

export const blockParty: TemplateDesign = {
  name: "block-party",
  category: "colorful",
  pictures,
  preview: { count: 4, ground: cream, gap: 0 },
  rows: [
    posters(PHONE, { side: 440, rows: 5, type: 236, device: 900, radius: 70 }, [
      { line: LINES.stack, ground: cream, ink },
      { line: LINES.five, ground: cobalt, ink: cream, picture: "today" },
      { line: LINES.built, ground: orange, ink, picture: "wall" },
      { line: LINES.gaps, ground: lilac, ink },
      { line: LINES.dad, ground: mint, ink, picture: "friends" },
    ]),
    posters(TABLET, { side: 516, rows: 4, type: 270, device: 1290, radius: 44 }, [
      { line: LINES.stack, ground: cream, ink },
      { line: LINES.five, ground: cobalt, ink: cream, picture: "tablet-today" },
      { line: LINES.built, ground: orange, ink, picture: "tablet-wall" },
    ]),
    posters(ANDROID, { side: 360, rows: 4.5, type: 186, device: 660, radius: 56 }, [
      { line: LINES.stack, ground: cream, ink },
      { line: LINES.five, ground: cobalt, ink: cream, picture: "android-today" },
      { line: LINES.built, ground: orange, ink, picture: "android-wall" },
      { line: LINES.gaps, ground: lilac, ink },
    ]),
  ],
};
