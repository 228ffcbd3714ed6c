import { textOrder } from "../core/textOrder.ts";
import type { CanvasShapeModel } from "../document/shapes/CanvasShapeModel.ts";
import { bestMatch } from "./bestMatch.ts";
import { CustomFont, type FontSelection } from "./CustomFont.ts";
import { FONT_WEIGHTS, presetWeight, type FontWeight } from "./FontWeight.ts";

/** The faces of one project's font files, sorted, one for each display name. */
export interface CustomFontRegistry {
  readonly faces: readonly CustomFont[];
  readonly byDisplayName: ReadonlyMap<string, CustomFont>;
  readonly byFamily: ReadonlyMap<string, readonly CustomFont[]>;
}

/** What the weight picker and the italic switch show for a shape in a project font. */
export interface FontControlState {
  readonly effectiveWeight: FontWeight;
  readonly effectiveItalic: boolean;
  readonly availableWeights: readonly FontWeight[];
  readonly showsWeightPicker: boolean;
  readonly showsItalicToggle: boolean;
}

/** What a shape asks of the registry. */
interface FontRequest {
  readonly name: string;
  /** The faces of the family that the name belongs to. */
  readonly variants: readonly CustomFont[];
  readonly weight: FontWeight;
  readonly italic: boolean;
}

/**
 * Ties the font fields of a text shape to the faces that a project brings. A shape stores a face's
 * display name or a family name; one whose font is no project font gets no answer.
 */
export const CustomFontRegistry = {
  make,
  controlState,
  preferredSelection,
  applying,
  withWeight,
  withItalic,
  showsMultiWeightPicker,
  showsMultiItalicToggle,
};

function make(faces: readonly CustomFont[]): CustomFontRegistry {
  const sorted = faces.toSorted(
    (a, b) =>
      textOrder(a.familyName, b.familyName) ||
      Number(a.isItalic) - Number(b.isItalic) ||
      a.typographicWeight - b.typographicWeight ||
      CustomFont.plainerStyleFirst(a, b),
  );
  const byDisplayName = new Map<string, CustomFont>();
  for (const face of sorted) {
    const name = CustomFont.displayName(face);
    if (!byDisplayName.has(name)) byDisplayName.set(name, face);
  }
  const listed = [...byDisplayName.values()];
  const byFamily = new Map<string, CustomFont[]>();
  for (const face of listed) {
    const family = byFamily.get(face.familyName);
    if (family) family.push(face);
    else byFamily.set(face.familyName, [face]);
  }
  return { faces: listed, byDisplayName, byFamily };
}

/** The family that a stored font name belongs to: that of the face it names, else itself. */
function family(registry: CustomFontRegistry, name: string): string {
  return registry.byDisplayName.get(name)?.familyName ?? name;
}

function controlState(
  registry: CustomFontRegistry,
  shape: CanvasShapeModel,
): FontControlState | undefined {
  const request = requestOf(registry, shape);
  if (!request) return undefined;
  const selected =
    registry.byDisplayName.get(request.name) ??
    bestVariant(request.variants, request.weight, request.italic);
  if (!selected) return undefined;
  const { suggestedFontWeight: effectiveWeight, isItalic: effectiveItalic } = selected;
  const offered = new Set(
    request.variants
      .filter((face) => face.isItalic === effectiveItalic)
      .map((face) => face.suggestedFontWeight),
  );
  return {
    effectiveWeight,
    effectiveItalic,
    availableWeights: FONT_WEIGHTS.filter((weight) => offered.has(weight)),
    showsWeightPicker: offered.size > 1,
    showsItalicToggle: Boolean(exactVariant(request.variants, effectiveWeight, !effectiveItalic)),
  };
}

/** The face that a shape's weight and slant call for; nothing where the shape keeps its face. */
function selection(
  registry: CustomFontRegistry,
  shape: CanvasShapeModel,
): FontSelection | undefined {
  const request = requestOf(registry, shape);
  if (!request) return undefined;
  const { name, variants, weight, italic } = request;
  const current = registry.byDisplayName.get(name);
  // Several faces can stand for one offered weight: a semibold face stays semibold in italics.
  const closestTo = current?.suggestedFontWeight === weight ? current.typographicWeight : weight;
  const face =
    exactVariant(variants, weight, italic, closestTo) ??
    (current ? undefined : bestVariant(variants, weight, italic));
  return face && CustomFont.selection(face);
}

/** What a freshly imported file selects: its regular face, or the one closest to it. */
function preferredSelection(faces: readonly CustomFont[]): FontSelection | undefined {
  const face = bestVariant(faces, 400, false, true);
  return face && CustomFont.selection(face);
}

function applying(shape: CanvasShapeModel, selection: FontSelection): CanvasShapeModel {
  return {
    ...shape,
    fontName: selection.fontName,
    fontWeight: selection.fontWeight ?? shape.fontWeight,
    italic: selection.italic ?? shape.italic,
  };
}

function withWeight(
  registry: CustomFontRegistry,
  shape: CanvasShapeModel,
  fontWeight: number,
): CanvasShapeModel {
  const changed = { ...shape, fontWeight };
  const face = selection(registry, changed);
  return face ? applying(shape, face) : changed;
}

function withItalic(
  registry: CustomFontRegistry,
  shape: CanvasShapeModel,
  italic: boolean,
): CanvasShapeModel {
  const changed = { ...shape, italic };
  const face = selection(registry, changed);
  return face ? applying(shape, face) : changed;
}

/** Whether one weight picker can serve all of these shapes. */
function showsMultiWeightPicker(
  registry: CustomFontRegistry,
  shapes: readonly CanvasShapeModel[],
): boolean {
  const [first, ...others] = shapes.map((shape) => controlState(registry, shape));
  if (!first) return true;
  const weights = String(first.availableWeights);
  return (
    first.showsWeightPicker &&
    others.every((state) => !state || String(state.availableWeights) === weights)
  );
}

function showsMultiItalicToggle(
  registry: CustomFontRegistry,
  shapes: readonly CanvasShapeModel[],
): boolean {
  return shapes.every((shape) => controlState(registry, shape)?.showsItalicToggle ?? true);
}

function requestOf(registry: CustomFontRegistry, shape: CanvasShapeModel): FontRequest | undefined {
  const name = shape.fontName;
  const variants = name ? registry.byFamily.get(family(registry, name)) : undefined;
  if (!name || !variants) return undefined;
  const { fontWeight = 400, italic = false } = shape;
  return { name, variants, weight: presetWeight(fontWeight), italic };
}

/** Only faces that stand for this very weight and slant count. */
function exactVariant(
  faces: readonly CustomFont[],
  weight: FontWeight,
  italic: boolean,
  closestTo: number = weight,
): CustomFont | undefined {
  const exact = faces.filter(
    (face) => face.suggestedFontWeight === weight && face.isItalic === italic,
  );
  return bestMatch(exact, closestTo, italic, (face) => face.typographicWeight);
}

function bestVariant(
  faces: readonly CustomFont[],
  weight: FontWeight,
  italic: boolean,
  preferRegularStyle = false,
): CustomFont | undefined {
  return bestMatch(faces, weight, italic, (face) => face.suggestedFontWeight, preferRegularStyle);
}
