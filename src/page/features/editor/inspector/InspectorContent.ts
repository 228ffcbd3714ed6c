import type { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";

/** What the inspector shows. */
export type InspectorContent =
  | { readonly kind: "empty" | "row" | "shapes" }
  | { readonly kind: "shape"; readonly shapeId: string };

export const InspectorContent = { resolve, showsShapeProperties, showsPropertiesBar };

/** @param includesShapes the setting that moves selected shapes from the bar into the inspector */
function resolve(
  row: ScreenshotRow | undefined,
  selectedIds: ReadonlySet<string>,
  previewingRows: ReadonlySet<string>,
  includesShapes: boolean,
): InspectorContent {
  if (!row) return { kind: "empty" };
  if (!showsShapeProperties(includesShapes, previewingRows.has(row.id))) return { kind: "row" };
  const [shape, ...others] = row.shapes.filter(({ id }) => selectedIds.has(id));
  if (!shape) return { kind: "row" };
  return others.length > 0 ? { kind: "shapes" } : { kind: "shape", shapeId: shape.id };
}

/** A row in preview takes no edits, so its own panel stays. */
function showsShapeProperties(includesShapes: boolean, isPreviewing: boolean): boolean {
  return includesShapes && !isPreviewing;
}

/** Selected shapes are always editable somewhere: in the bar unless the inspector shows them. */
function showsPropertiesBar(
  hasShapes: boolean,
  inspectorShowsShapes: boolean,
  isInspectorPresented: boolean,
): boolean {
  return hasShapes && !(inspectorShowsShapes && isInspectorPresented);
}
