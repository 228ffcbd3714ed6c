import { clamp } from "../core/numbers.ts";
import { CodableColor } from "../document/fills/CodableColor.ts";
import type { RichTextRun } from "./RichTextRun.ts";

/** What a run without a font is stored with. */
export const SYSTEM_FONT = ".AppleSystemUIFont";
const DEFAULT_FONT_SIZE = 12;

/** Colour 0 is the automatic one and colour 1 white, as the macOS text system writes them. */
const FIRST_PALETTE_INDEX = 2;

const PARAGRAPH_WORDS =
  "\\pard\\tx560\\tx1120\\tx1680\\tx2240\\tx2800\\tx3360\\tx3920\\tx4480\\tx5040\\tx5600\\tx6160\\tx6720" +
  "\\pardirnatural\\partightenfactor0";

/** An RTF document in ASCII, laid out as the macOS text system writes it. */
export function writeRtf(runs: readonly RichTextRun[]): string {
  const fonts = [...new Set(runs.map(fontNameOf))];
  const palette = paletteOf(runs);
  return [
    "{\\rtf1\\ansi\\ansicpg1252\\cocoartf2869",
    `\\cocoatextscaling0\\cocoaplatform0{\\fonttbl${fonts.map(fontEntry).join("")}}`,
    `{\\colortbl;\\red255\\green255\\blue255;${palette.map(colorEntry).join("")}}`,
    `{\\*\\expandedcolortbl;;${palette.map(expandedColorEntry).join("")}}`,
    PARAGRAPH_WORDS,
    "",
    `${body(runs, fonts, palette.map(CodableColor.hexKey))}}`,
  ].join("\n");
}

/** A text whose special characters stand as RTF escapes. */
function rtfText(text: string): string {
  return text.replace(/[^ -~]|[\\{}]/g, (unit) => {
    if (unit === "\n") return "\\\n";
    if (unit === "\t") return "\\tab ";
    return /[\\{}]/.test(unit) ? `\\${unit}` : `\\uc0\\u${unit.charCodeAt(0)} `;
  });
}

function fontNameOf(run: RichTextRun): string {
  return run.fontName ?? SYSTEM_FONT;
}

/** The colours of the runs in order of first use, those that the document stores alike once. */
function paletteOf(runs: readonly RichTextRun[]): readonly CodableColor[] {
  const byKey = new Map<string, CodableColor>();
  for (const { color } of runs) {
    if (color && !byKey.has(CodableColor.hexKey(color))) {
      byKey.set(CodableColor.hexKey(color), color);
    }
  }
  return [...byKey.values()];
}

function fontEntry(name: string, index: number): string {
  return `\\f${index}\\fnil\\fcharset0 ${rtfText(name)};`;
}

function colorEntry({ red, green, blue }: CodableColor): string {
  return `\\red${scaled(red, 255)}\\green${scaled(green, 255)}\\blue${scaled(blue, 255)};`;
}

function expandedColorEntry({ red, green, blue, opacity }: CodableColor): string {
  const components = opacity < 1 ? [red, green, blue, opacity] : [red, green, blue];
  return `\\cssrgb${components.map((component) => `\\c${scaled(component, 100000)}`).join("")};`;
}

function scaled(component: number, max: number): number {
  return Math.round(clamp(component, 0, 1) * max);
}

function body(
  runs: readonly RichTextRun[],
  fonts: readonly string[],
  palette: readonly string[],
): string {
  let previous = INITIAL_WORDS;
  let text = "";
  for (const run of runs) {
    const words = styleWords(run, fonts, palette);
    const changes = words.filter((word, index) => word !== previous[index]);
    text += `${changes.join("")}${changes.length > 0 ? " " : ""}${rtfText(run.text)}`;
    previous = words;
  }
  return text;
}

type StyleWords = readonly string[];

/** The control words of a run's whole style; a run writes those that its predecessor's differ in. */
function styleWords(
  run: RichTextRun,
  fonts: readonly string[],
  palette: readonly string[],
): StyleWords {
  return [
    `\\f${fonts.indexOf(fontNameOf(run))}`,
    run.bold ? "\\b" : "\\b0",
    run.italic ? "\\i" : "\\i0",
    sizeWords(run.fontSize ?? DEFAULT_FONT_SIZE),
    run.underline ? "\\ul" : "\\ulnone",
    run.strikethrough ? "\\strike" : "\\strike0",
    `\\cf${run.color ? palette.indexOf(CodableColor.hexKey(run.color)) + FIRST_PALETTE_INDEX : 0}`,
  ];
}

/** The state before the first run, which thus always names its font and size. */
const INITIAL_WORDS: StyleWords = ["", "\\b0", "\\i0", "", "\\ulnone", "\\strike0", "\\cf0"];

function sizeWords(fontSize: number): string {
  const halfPoints = fontSize * 2;
  return Number.isInteger(halfPoints)
    ? `\\fs${halfPoints}`
    : `\\fs${Math.round(halfPoints)}\\fsmilli${Math.round(fontSize * 1000)}`;
}
