import { ARROWS } from "./arrows.ts";
import { BADGES } from "./badges.ts";
import { BUBBLES } from "./bubbles.ts";
import { EMBLEMS } from "./emblems.ts";
import { LABELS } from "./labels.ts";
import { pathData } from "./pathData.ts";
import { STROKES } from "./strokes.ts";

/** By file name. Agents and projects know the presets by their numbers: new ones go to the end. */
export const PRESET_FILES: ReadonlyMap<string, string> = new Map(
  [...BADGES, ...BUBBLES, ...LABELS, ...ARROWS, ...STROKES, ...EMBLEMS]
    .flat()
    .map((outline, index) => [`Shape ${index + 1}.svg`, markup(pathData(outline))]),
);

function markup(path: string): string {
  const size = `width="256" height="256"`;
  const fill = `fill="rgb(84, 84, 84)"`;
  return `<svg xmlns="http://www.w3.org/2000/svg" ${size} fill="none"><path d="${path}" ${fill}></path></svg>\n`;
}
