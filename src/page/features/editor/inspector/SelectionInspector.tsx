import type { ReactElement } from "react";
import { useSelectedShapes } from "../properties/useSelectedShapes.ts";
import { MultiShapeInspector } from "./MultiShapeInspector.tsx";
import { ShapeInspector } from "./ShapeInspector.tsx";

/** The properties of the selected shapes, as sections that fold. */
export function SelectionInspector(): ReactElement | null {
  const selected = useSelectedShapes();
  if (!selected) return null;
  const { row, bases, shapes, localeState } = selected;
  const [base] = bases;
  const [shape] = shapes;
  if (!base || !shape) return null;
  if (shapes.length > 1) return <MultiShapeInspector row={row} first={shape} shapes={shapes} />;
  return (
    // Keyed by the shape, so that what is being typed lands on the shape that it was typed for.
    <ShapeInspector key={base.id} row={row} base={base} shape={shape} localeState={localeState} />
  );
}
