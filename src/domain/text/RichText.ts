import { deepEqual } from "../core/deepEqual.ts";
import { CodableColor } from "../document/fills/CodableColor.ts";
import { CanvasShapeModel } from "../document/shapes/CanvasShapeModel.ts";
import { changedWords } from "./changedWords.ts";
import { parseRtf } from "./parseRtf.ts";
import type { RichTextRun, RichTextStyle } from "./RichTextRun.ts";
import { replacing, styleAt, styling } from "./runRanges.ts";
import {
  BOLD_WEIGHT,
  equalColors,
  isBold,
  isItalic,
  sameStyle,
  weight,
  withTrait,
} from "./runStyles.ts";
import { inCapitals } from "./textLanguage.ts";
import { SYSTEM_FONT, writeRtf } from "./writeRtf.ts";

/**
 * The styled runs of a text shape. The document stores them as RTF in Base64; alignment and spacing
 * are always the shape's.
 */
export const RichText = {
  decode,
  encode,
  plainText,
  text: textOf,
  isSame,
  baseStyle,
  displayRuns,
  editableRuns,
  changedStyleProperties,
  syncShapeStyle,
  syncChangedStyle,
  followChangedStyle,
  takingStyle,
  reworded,
  weight,
  isBold,
  isItalic,
  withTrait,
  replacing,
  styling,
  styleAt,
};

/** The style of a whole text shape, as far as its runs have one too. */
export type ShapeStyleProperty = "color" | RunStyleProperty;

/** The properties that a language can set by itself. */
export const RUN_STYLE_PROPERTIES = ["fontName", "fontSize", "fontWeight", "italic"] as const;
export type RunStyleProperty = (typeof RUN_STYLE_PROPERTIES)[number];

/** None for what is no RTF in Base64; a text without characters has no runs. */
function decode(stored: string): readonly RichTextRun[] | undefined {
  let document: string;
  try {
    document = atob(stored);
  } catch {
    return undefined;
  }
  return parseRtf(document);
}

function encode(runs: readonly RichTextRun[]): string {
  return btoa(writeRtf(runs));
}

function plainText(stored: string): string | undefined {
  const runs = decode(stored);
  return runs && textOf(runs);
}

function textOf(runs: readonly RichTextRun[]): string {
  return runs.map((run) => run.text).join("");
}

/** Whether two stored texts have the same runs, whoever wrote them. */
function isSame(a: string, b: string): boolean {
  return a === b || deepEqual(decode(a), decode(b));
}

/** The style of the one run that a plain text shape amounts to. */
function baseStyle(shape: CanvasShapeModel): RichTextStyle {
  return {
    fontName: shape.fontName || undefined,
    fontSize: CanvasShapeModel.resolvedFontSize(shape),
    bold: isBoldShape(shape),
    italic: shape.italic === true,
    color: shape.colorData,
  };
}

function isBoldShape(shape: CanvasShapeModel): boolean {
  return (shape.fontWeight ?? 400) >= BOLD_WEIGHT;
}

const displayedRuns = new WeakMap<CanvasShapeModel, readonly RichTextRun[] | "plain">();

/** The runs to draw; none for a shape that draws as plain text. Remembered, as every paint asks. */
function displayRuns(shape: CanvasShapeModel): readonly RichTextRun[] | undefined {
  if (!shape.richText) return undefined;
  let runs = displayedRuns.get(shape);
  if (!runs) {
    runs = runsShowing(shape, shape.uppercase === true) ?? "plain";
    displayedRuns.set(shape, runs);
  }
  return runs === "plain" ? undefined : runs;
}

/** The runs that the in-place editor opens with, in their real letter case. */
function editableRuns(shape: CanvasShapeModel): readonly RichTextRun[] {
  return runsShowing(shape, false) ?? [{ ...baseStyle(shape), text: shape.text ?? "" }];
}

/** The plain text decides: runs of other characters are stale, and only the first one's style counts. */
function runsShowing(
  shape: CanvasShapeModel,
  uppercase: boolean,
): readonly RichTextRun[] | undefined {
  const runs = shape.richText === undefined ? undefined : decode(shape.richText);
  if (!runs) return undefined;
  const shown = (text: string): string => (uppercase ? inCapitals(text, shape.language) : text);
  const text = shown(shape.text ?? "");
  if (text !== shown(textOf(runs))) return text === "" ? [] : [{ ...runs[0], text }];
  return uppercase ? runs.map((run) => ({ ...run, text: shown(run.text) })) : runs;
}

/** What an edit changed of the shape's own text style, compared as stored. */
function changedStyleProperties(
  before: CanvasShapeModel,
  after: CanvasShapeModel,
): readonly ShapeStyleProperty[] {
  const changed: ShapeStyleProperty[] = [];
  if (!equalColors(before.colorData, after.colorData)) changed.push("color");
  for (const property of RUN_STYLE_PROPERTIES) {
    if (before[property] !== after[property]) changed.push(property);
  }
  return changed;
}

/** The shape with these properties of its own written into every run. */
function syncShapeStyle(
  shape: CanvasShapeModel,
  ...properties: readonly ShapeStyleProperty[]
): CanvasShapeModel {
  if (!shape.richText || properties.length === 0) return shape;
  const runs = decode(shape.richText);
  if (!runs) return shape;
  if (runs.length === 0) return { ...shape, richText: undefined };
  const styled = runs.map((run) =>
    properties.reduce((styledRun, property) => withShapeStyle(styledRun, shape, property), run),
  );
  return { ...shape, richText: encode(styled) };
}

/** Carries a change of the whole shape's text style into its runs. */
function syncChangedStyle(before: CanvasShapeModel, after: CanvasShapeModel): CanvasShapeModel {
  return syncShapeStyle(after, ...changedStyleProperties(before, after));
}

/**
 * Carries a change of the whole shape's text style into those runs that looked like the whole text.
 * Words that were made to stand out still do.
 */
function followChangedStyle(before: CanvasShapeModel, after: CanvasShapeModel): CanvasShapeModel {
  const properties = changedStyleProperties(before, after);
  const runs = after.richText && properties.length > 0 ? decode(after.richText) : undefined;
  if (!runs) return after;
  const followed = runs.map((run) =>
    properties
      .filter((property) => hasShapeStyle(run, before, property))
      .reduce((styledRun, property) => withShapeStyle(styledRun, after, property), run),
  );
  return { ...after, richText: encode(followed) };
}

function hasShapeStyle(
  run: RichTextRun,
  shape: CanvasShapeModel,
  property: ShapeStyleProperty,
): boolean {
  // Stored runs hold their colours a little less precisely than the shape does.
  if (property === "color") {
    return (
      run.color !== undefined &&
      CodableColor.hexKey(run.color) === CodableColor.hexKey(shape.colorData)
    );
  }
  return sameStyle(named(run), named(withShapeStyle(run, shape, property)));
}

function named(run: RichTextRun): RichTextRun {
  return { ...run, fontName: run.fontName ?? SYSTEM_FONT };
}

/** Stored runs with one property of their style taken from others over the same words. */
function takingStyle(stored: string, source: string, property: RunStyleProperty): string {
  const [runs, sourceRuns] = [decode(stored), decode(source)];
  if (!runs || !sourceRuns) return stored;
  let end = 0;
  const styled = sourceRuns.reduce((taking, { text, ...style }) => {
    const range = { start: end, end: (end += text.length) };
    return styling(taking, range, (run) => styleOf(style, property, run));
  }, runs);
  return encode(styled);
}

function styleOf(
  style: RichTextStyle,
  property: RunStyleProperty,
  run: RichTextStyle,
): RichTextStyle {
  switch (property) {
    case "fontName":
      return { fontName: style.fontName };
    case "fontSize":
      return { fontSize: style.fontSize };
    case "fontWeight":
      return withTrait(run, "bold", isBold(style));
    case "italic":
      return withTrait(run, "italic", isItalic(style));
  }
}

/** The shape with another text, in which the words that stay keep their style. */
function reworded(shape: CanvasShapeModel, text: string): CanvasShapeModel {
  const before = shape.text ?? "";
  if (text === before) return shape;
  const runs = runsShowing(shape, false);
  if (!runs) return { ...shape, text };
  // From the end on, each change finds its range where it was.
  const edited = changedWords(before, text).reduceRight(
    (styled, { range, words }) =>
      replacing(styled, range, words, styleAt(runs, range) ?? baseStyle(shape)),
    runs,
  );
  return { ...shape, text, richText: text === "" ? undefined : encode(edited) };
}

function withShapeStyle(
  run: RichTextRun,
  shape: CanvasShapeModel,
  property: ShapeStyleProperty,
): RichTextRun {
  switch (property) {
    case "color":
      return { ...run, color: shape.colorData };
    case "fontName":
      return { ...run, fontName: shape.fontName || undefined };
    case "fontSize":
      return { ...run, fontSize: CanvasShapeModel.resolvedFontSize(shape) };
    case "fontWeight":
      return { ...run, ...withTrait(run, "bold", isBoldShape(shape)) };
    case "italic":
      return { ...run, ...withTrait(run, "italic", shape.italic === true) };
  }
}
