/** The straps of a watch, above and below its case, as they bend away from the viewer. */
import type { Rect } from "#domain/core/geometry.ts";
import { fillShape } from "#render/devices/primitives.ts";
import type { Metal } from "./metal.ts";
import { css, mix, scaled } from "./paint.ts";
import type { Rgb } from "./paint.ts";

/** One strap in its own coordinates: from the case outward, measured along the bent strap. */
interface Strap {
  readonly width: number;
  readonly length: number;
  /** The distance from the case at which the viewer sees a point of the strap. */
  readonly project: (along: number) => number;
  /** How much light a point of the strap gets, 1 beside the case. */
  readonly light: (along: number) => number;
}

interface BandColors {
  readonly base: Rgb;
  readonly accent: Rgb;
}

type DrawBand = (surface: CanvasRenderingContext2D, strap: Strap, colors: BandColors) => void;

const BANDS: Readonly<Record<string, DrawBand>> = {
  "Alpine Loop": drawAlpineLoop,
  "Milanese Loop": drawMilaneseLoop,
  "Ocean Band": drawOceanBand,
  "Trail Loop": drawTrailLoop,
};

const COLORS: Readonly<Record<string, BandColors>> = {
  Black: { base: [0.11, 0.11, 0.12], accent: [0.2, 0.2, 0.21] },
  "Light Blue": { base: [0.56, 0.68, 0.78], accent: [0.7, 0.8, 0.88] },
  "Terra Cotta": { base: [0.66, 0.36, 0.26], accent: [0.8, 0.49, 0.37] },
  "Anchor Blue": { base: [0.13, 0.2, 0.33], accent: [0.2, 0.29, 0.45] },
  "Neon Green": { base: [0.74, 0.9, 0.3], accent: [0.86, 0.97, 0.5] },
  "Black Charcoal": { base: [0.12, 0.12, 0.13], accent: [0.33, 0.34, 0.36] },
  "Blue Bright Blue": { base: [0.13, 0.22, 0.42], accent: [0.22, 0.52, 0.93] },
  "Green Neon": { base: [0.2, 0.31, 0.25], accent: [0.77, 0.94, 0.32] },
};

const WIDTH = 362;
/** The radius of the curve in which the straps bend around the wrist. */
const BEND_RADIUS = 220;
/** The straps bend past the edge of the picture. */
const BEND = 0.95;
/** How far the straps reach under the case. */
const TUCKED = 60;

export function drawStraps(
  surface: CanvasRenderingContext2D,
  watchCase: Rect,
  bandName: string,
  colorName: string | undefined,
  metal: Metal,
): void {
  const colors = COLORS[colorName ?? ""] ?? {
    base: metal.color,
    accent: mix(metal.color, [1, 1, 1], 0.25),
  };
  for (const upward of [true, false]) {
    surface.save();
    const edge = upward ? watchCase.y : watchCase.y + watchCase.height;
    surface.translate(watchCase.x + watchCase.width / 2, edge);
    if (upward) surface.scale(1, -1);
    const strap: Strap = {
      width: WIDTH,
      length: BEND_RADIUS * BEND,
      project: (along) => (along <= 0 ? along : BEND_RADIUS * Math.sin(along / BEND_RADIUS)),
      light: (along) => strapLight(along / BEND_RADIUS, upward),
    };
    const outline = {
      x: -WIDTH / 2,
      y: -TUCKED,
      width: WIDTH,
      height: TUCKED + strap.project(strap.length),
    };
    surface.beginPath();
    surface.rect(outline.x, outline.y, outline.width, outline.height);
    surface.clip();
    BANDS[bandName]!(surface, strap, colors);
    shadeEdges(surface, outline);
    surface.restore();
  }
}

/** The upper strap bends toward the lamp above before it turns away. */
function strapLight(bend: number, upward: boolean): number {
  const facing = Math.cos(Math.max(bend, 0));
  // The case casts a shadow on the strap beside it.
  const shadow = 1 - 0.45 * Math.exp(-Math.max(bend, 0) * 14);
  return shadow * (upward ? 0.3 + 0.8 * facing : 0.14 + 0.88 * facing);
}

/** The strap is a little rounded across, too. */
function shadeEdges(surface: CanvasRenderingContext2D, { x, y, width, height }: Rect): void {
  const shade = surface.createLinearGradient(x, 0, x + width, 0);
  shade.addColorStop(0, "rgba(0, 0, 0, 0.5)");
  shade.addColorStop(0.03, "rgba(0, 0, 0, 0.16)");
  shade.addColorStop(0.1, "rgba(0, 0, 0, 0)");
  shade.addColorStop(0.9, "rgba(0, 0, 0, 0)");
  shade.addColorStop(0.97, "rgba(0, 0, 0, 0.16)");
  shade.addColorStop(1, "rgba(0, 0, 0, 0.5)");
  surface.fillStyle = shade;
  surface.fillRect(x, y, width, height);
}

/** Calls `draw` for each row of a pattern with its visible top and height and its light. */
function eachRow(
  strap: Strap,
  pitch: number,
  draw: (top: number, height: number, light: number, row: number) => void,
): void {
  const first = -Math.ceil(TUCKED / pitch);
  for (let row = first; row * pitch < strap.length; row++) {
    const top = strap.project(row * pitch);
    const height = strap.project((row + 1) * pitch) - top;
    draw(top, height, strap.light((row + 0.5) * pitch), row);
  }
}

/** Woven in one piece with a row of raised loops along its middle. */
function drawAlpineLoop(
  surface: CanvasRenderingContext2D,
  strap: Strap,
  { base, accent }: BandColors,
): void {
  drawWeave(surface, strap, base, 2.5, 3.6);
  const width = strap.width * 0.56;
  eachRow(strap, 34, (top, height, light) => {
    const loop = { x: -width / 2, y: top + height * 0.12, width, height: height * 0.78 };
    const shadow = { ...loop, y: loop.y + height * 0.1 };
    fillShape(surface, shadow, height * 0.3, "rgba(0, 0, 0, 0.45)");
    const roundness = surface.createLinearGradient(0, loop.y, 0, loop.y + loop.height);
    roundness.addColorStop(0, css(scaled(accent, light * 0.72)));
    roundness.addColorStop(0.35, css(scaled(accent, light * 1.06)));
    roundness.addColorStop(1, css(scaled(accent, light * 0.6)));
    fillShape(surface, loop, height * 0.3, roundness);
    surface.fillStyle = "rgba(0, 0, 0, 0.16)";
    for (let x = loop.x + 5; x < loop.x + width - 4; x += 6) {
      surface.fillRect(x, loop.y, 1.6, loop.height);
    }
  });
}

/** A mesh of fine steel links. */
function drawMilaneseLoop(
  surface: CanvasRenderingContext2D,
  strap: Strap,
  { base, accent }: BandColors,
): void {
  const link = 6;
  surface.fillStyle = css(scaled(base, 0.22));
  surface.fillRect(-strap.width / 2, -TUCKED, strap.width, strap.length + TUCKED);
  eachRow(strap, 4.2, (top, height, light, row) => {
    const lean = row % 2 === 0 ? 0.55 : -0.55;
    const offset = row % 2 === 0 ? 0 : link / 2;
    for (let x = -strap.width / 2 - link + offset; x < strap.width / 2 + link; x += link) {
      surface.beginPath();
      surface.ellipse(x, top + height / 2, link * 0.56, height * 0.42, lean * 0.5, 0, 2 * Math.PI);
      surface.fillStyle = css(scaled(base, light * 0.95));
      surface.fill();
      surface.beginPath();
      surface.ellipse(
        x - 0.6,
        top + height * 0.4,
        link * 0.3,
        height * 0.16,
        lean * 0.5,
        0,
        2 * Math.PI,
      );
      surface.fillStyle = css(scaled(accent, light * 1.2));
      surface.fill();
    }
  });
}

/** Moulded in soft tubes, with openings between them. */
function drawOceanBand(
  surface: CanvasRenderingContext2D,
  strap: Strap,
  { base, accent }: BandColors,
): void {
  surface.fillStyle = css(scaled(base, 0.35));
  surface.fillRect(-strap.width / 2, -TUCKED, strap.width, strap.length + TUCKED);
  eachRow(strap, 46, (top, height, light) => {
    const tube = { x: -strap.width / 2, y: top, width: strap.width, height: height * 0.97 };
    const roundness = surface.createLinearGradient(0, top, 0, top + height);
    roundness.addColorStop(0, css(scaled(base, light * 0.62)));
    roundness.addColorStop(0.3, css(scaled(accent, light)));
    roundness.addColorStop(0.6, css(scaled(base, light)));
    roundness.addColorStop(1, css(scaled(base, light * 0.5)));
    fillShape(surface, tube, height * 0.2, roundness);
  });
  eachRow(strap, 46, (top, height) => {
    for (const x of [-74, 10]) {
      const opening = { x, y: top - height * 0.15, width: 64, height: height * 0.3 };
      fillShape(surface, opening, height * 0.15, css(scaled(base, 0.16)));
    }
  });
}

/** A soft weave with a bright thread along both edges. */
function drawTrailLoop(
  surface: CanvasRenderingContext2D,
  strap: Strap,
  { base, accent }: BandColors,
): void {
  drawWeave(surface, strap, base, 3, 4.8);
  for (const side of [-1, 1]) {
    eachRow(strap, 4.5, (top, height, light, row) => {
      for (let column = 0; column < 6; column++) {
        const x = side * (strap.width / 2 - 34 - column * 4.5) - 2;
        const shade = (row + column) % 2 === 0 ? 1.05 : 0.84;
        const stitch = { x, y: top + height * 0.05, width: 4.2, height: height * 0.9 };
        fillShape(surface, stitch, 1.6, css(scaled(accent, light * shade)));
      }
    });
  }
}

/** Threads that pass over and under each other. */
function drawWeave(
  surface: CanvasRenderingContext2D,
  strap: Strap,
  color: Rgb,
  pitch: number,
  threadWidth: number,
): void {
  surface.fillStyle = css(scaled(color, 0.6));
  surface.fillRect(-strap.width / 2, -TUCKED, strap.width, strap.length + TUCKED);
  eachRow(strap, pitch, (top, height, light, row) => {
    const offset = row % 2 === 0 ? 0 : threadWidth / 2;
    surface.fillStyle = css(scaled(color, light * (row % 2 === 0 ? 1.08 : 0.94)));
    surface.beginPath();
    for (let x = -strap.width / 2 - offset; x < strap.width / 2; x += threadWidth) {
      surface.roundRect(x, top + height * 0.08, threadWidth * 0.92, height * 0.84, height * 0.4);
    }
    surface.fill();
  });
}
