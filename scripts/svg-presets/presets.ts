import { ARROWS } from "./arrows.ts";
import { BADGES } from "./badges.ts";
import { BUBBLES } from "./bubbles.ts";
import { EMBLEMS } from "./emblems.ts";
import { LABELS } from "./labels.ts";
import { pathData } from "./pathData.ts";
import { STROKES } from "./strokes.ts";

interface Look {
  readonly fill: string;
  /** Further attributes of the drawing. */
  readonly root?: string;
}

const GREY: Look = { fill: "rgb(84, 84, 84)" };

/** Projects hold the markup itself, and the SVG dialog knows a preset by it, letter by letter. */
const OTHER_LOOKS: Readonly<Record<string, Look>> = {
  "Shape 12": { fill: "#545454", root: ' overflow="visible"' },
};

/** Each file's preset. Agents and projects know them by their numbers: new ones go to the end. */
export const PRESET_FILES: ReadonlyMap<string, string> = new Map(
  [...BADGES, ...BUBBLES, ...LABELS, ...ARROWS, ...STROKES, ...EMBLEMS]
    .flat()
    .map((outline, index) => {
      const id = `Shape ${index + 1}`;
      return [`${id}.svg`, markup(pathData(outline), OTHER_LOOKS[id] ?? GREY)];
    }),
);

function markup(path: string, { fill, root = "" }: Look): string {
  const size = `width="256" height="256"`;
  return `<svg xmlns="http://www.w3.org/2000/svg" ${size} fill="none"${root}><path d="${path}" fill="${fill}"></path></svg>\n`;
}
