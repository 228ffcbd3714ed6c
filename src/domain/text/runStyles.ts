/** The weight, slant and sameness of a run's style. */
import { CodableColor } from "../document/fills/CodableColor.ts";
import type { RichTextStyle } from "./RichTextRun.ts";

/** From this weight on a text counts as bold. */
export const BOLD_WEIGHT = 600;

const REGULAR_WEIGHT = 400;

/** The style words of PostScript names. The first hit counts: "extrabold" before "bold". */
const NAME_WEIGHTS: readonly (readonly [word: string, weight: number])[] = [
  ["thin", 100],
  ["extralight", 200],
  ["ultralight", 200],
  ["light", 300],
  ["medium", 500],
  ["semibold", 600],
  ["demibold", 600],
  ["extrabold", 800],
  ["heavy", 800],
  ["black", 900],
  ["bold", 700],
];

export type RunTrait = "bold" | "italic";

export function weight(run: RichTextStyle): number {
  if (run.bold) return 700;
  const style = postScriptStyle(run);
  return NAME_WEIGHTS.find(([word]) => style.includes(word))?.[1] ?? REGULAR_WEIGHT;
}

export function isBold(run: RichTextStyle): boolean {
  return weight(run) >= BOLD_WEIGHT;
}

export function isItalic(run: RichTextStyle): boolean {
  return run.italic === true || namesTrait(run, "italic");
}

/** The change that sets a trait: a name that draws it anyway is cut to its family. */
export function withTrait(run: RichTextStyle, trait: RunTrait, on: boolean): RichTextStyle {
  const flag = trait === "bold" ? { bold: on } : { italic: on };
  return !on && namesTrait(run, trait) ? { ...flag, fontName: run.fontName?.split("-")[0] } : flag;
}

function namesTrait(run: RichTextStyle, trait: RunTrait): boolean {
  const style = postScriptStyle(run);
  return trait === "bold" ? style.includes("bold") : /italic|oblique/.test(style);
}

/** "bolditalic" of the font "Inter-BoldItalic"; empty where the name has no style. */
function postScriptStyle(run: RichTextStyle): string {
  return run.fontName?.split("-")[1]?.toLowerCase() ?? "";
}

export function sameStyle(a: RichTextStyle, b: RichTextStyle): boolean {
  return (
    a.fontName === b.fontName &&
    a.fontSize === b.fontSize &&
    Boolean(a.bold) === Boolean(b.bold) &&
    Boolean(a.italic) === Boolean(b.italic) &&
    Boolean(a.underline) === Boolean(b.underline) &&
    Boolean(a.strikethrough) === Boolean(b.strikethrough) &&
    equalColors(a.color, b.color)
  );
}

export function equalColors(a: CodableColor | undefined, b: CodableColor | undefined): boolean {
  return a && b ? CodableColor.equals(a, b) : a === b;
}
