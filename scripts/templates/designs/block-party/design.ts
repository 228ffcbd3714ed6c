/*
 * Builds a template in which each screenshot has a headline in a coloured field above a wall of
 * toy blocks, with a device hung on the wall where a picture is named. The function posters turns
 * a screen size, a set of measures and a list of sheets into a row, and it runs once each for
 * phone, tablet and Android. The wall is chosen for the whole row at once and handed out as one
 * ground for each screenshot.
 */
import { drawing, type Hex } from "../../kit/fills.ts";
import { ANDROID, PHONE, TABLET, type RowDesign } from "../../kit/rows.ts";
import { device, rect, shadow, text, type ShapeDesign } from "../../kit/shapes.ts";
import type { TemplateDesign } from "../../TemplateDesign.ts";
import { pictures } from "./screens.ts";
import { COLORS, wall } from "./tiles.ts";

const { cobalt, orange, mint, lilac, cream, ink } = COLORS;

/**
 * The breaks are fixed, so the type size of each row has to leave room for the longest line.
 */
const LINES = {
  stack: "Good days\nstack up.",
  five: "One small\nthing a day.\nOr five.",
  built: "Look what\nyou built\nin October.",
  gaps: "Gaps are just\nvery small\nwindows.",
  dad: "Bring your dad.\nHe stretches\nloudly.",
} as const;

interface Sheet {
  /**
   * A key of pictures goes into picture; without one the sheet shows its headline and the bare
   * wall.
   */
  readonly line: string;
  readonly ground: Hex;
  readonly ink: Hex;
  readonly picture?: string;
}

interface Measures {
  /**
   * The edge of a block in pixels. The screen's width has to be a whole multiple of it, because
   * the quotient is the number of columns.
   */
  readonly side: number;
  /** Rows of blocks below the headline. */
  readonly rows: number;
  readonly margin: number;
  readonly type: number;
  readonly device: number;
}

/** A headline in a plain field above the wall, on which the devices hang like posters. */
function posters(
  size: typeof PHONE | typeof TABLET | typeof ANDROID,
  measures: Measures,
  sheets: readonly Sheet[],
): RowDesign {
  const { width, height } = size;
  const { side, rows, margin, type } = measures;
  // The wall is measured up from the lower edge. With 3.75 rows of 516 pixels it is 1935 high, yet
  // four full rows are drawn, so the last one runs 129 pixels past the edge and is cut.
  const top = height - rows * side;
  // A screenshot that is added has no field of its own.
  const sky = `<path d="M0 0H${width}V${top}H0Z" fill="${cream}"/>`;
  const grounds = wall(sheets.length, width / side, Math.ceil(rows)).map((blocks) => ({
    svg: drawing(
      width,
      height,
      `${sky}<g transform="translate(0 ${top}) scale(${side / 100})">${blocks}</g>`,
    ),
  }));
  // The offsetX comes after the spread, so it wins over one that shadow may set.
  const hardShadow = { ...shadow(0, 34, 1, ink), offsetX: 34 };
  const shapes = sheets.flatMap(({ line, ground, ink: letters, picture }, index): ShapeDesign[] => {
    const left = index * width;
    // The first headline is 1.4 times as large, 235.2 for a type of 168, but keeps the tracking of
    // the others.
    const words = text(line, {
      x: left + margin,
      // The font sits high in its lines.
      y: 1.15 * margin,
      width: width - 2 * margin,
      height: top - 2 * margin,
      font: "League Spartan ExtraBold",
      size: index === 0 ? 1.4 * type : type,
      fill: letters,
      leading: 1.09,
      vertical: "center",
      tracking: -type / 26,
    });
    const plain = rect({ x: left, y: 0, width, height: top, fill: ground });
    if (picture === undefined) return [plain, words];

    // Centred, and hung a quarter of a block below the top of the wall: 110 pixels for blocks of
    // 440.
    const poster = device(picture, {
      x: left + (width - measures.device) / 2,
      y: top + side / 4,
      width: measures.device,
      category: size.device,
      shadow: hardShadow,
    });
    return [plain, words, poster];
  });
  // The first ground also serves as the background, so a row needs at least one sheet.
  return {
    ...size,
    count: sheets.length,
    background: grounds[0]!,
    grounds,
    body: ink,
    shapes,
  };
}

/**
 * With a gap of 0 the preview joins the first four phone screenshots into one panorama, which
 * works because the wall runs on across their edges.
 */
export const blockParty: TemplateDesign = {
  name: "block-party",
  category: "colorful",
  pictures,
  preview: { count: 4, ground: cream, gap: 0 },
  rows: [
    posters(PHONE, { side: 440, rows: 5, margin: 80, type: 168, device: 930 }, [
      { line: LINES.stack, ground: cream, ink },
      { line: LINES.five, ground: cobalt, ink: cream, picture: "today" },
      { line: LINES.built, ground: orange, ink, picture: "wall" },
      { line: LINES.gaps, ground: lilac, ink },
      { line: LINES.dad, ground: mint, ink, picture: "friends" },
    ]),
    posters(TABLET, { side: 516, rows: 3.75, margin: 100, type: 204, device: 1290 }, [
      { line: LINES.stack, ground: cream, ink },
      { line: LINES.five, ground: cobalt, ink: cream, picture: "tablet-today" },
      { line: LINES.built, ground: orange, ink, picture: "tablet-wall" },
    ]),
    posters(ANDROID, { side: 360, rows: 4.5, margin: 66, type: 135, device: 680 }, [
      { line: LINES.stack, ground: cream, ink },
      { line: LINES.five, ground: cobalt, ink: cream, picture: "android-today" },
      { line: LINES.built, ground: orange, ink, picture: "android-wall" },
      { line: LINES.gaps, ground: lilac, ink },
    ]),
  ],
};
