import type { ReactElement } from "react";
import { ShapeProperties } from "#domain/canvas/ShapeProperties.ts";
import { Fill } from "#domain/document/fills/Fill.ts";
import { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { useEditor } from "../EditorContext.ts";
import type { ShapeEdit } from "../store/shapeActions.ts";
import { BackgroundEditor } from "./BackgroundEditor.tsx";

export interface FillFieldsProps {
  readonly rowId: string;
  readonly shape: CanvasShapeModel;
  /** The continuous edits of a drag make one undo step. */
  readonly update: (edit: ShapeEdit, continuous?: boolean) => void;
}

/** The fill editor for a shape; of a text it edits what paints the glyphs. */
export function FillFields({ rowId, shape, update }: FillFieldsProps): ReactElement {
  const actions = useEditor().store.getState();
  const { id, type } = shape;
  return (
    <BackgroundEditor
      fill={Fill.ofShape(shape)}
      onStyle={(style) => update((edited) => ShapeProperties.withFillStyle(edited, style))}
      onChange={(fill, continuous) => update((edited) => Fill.ontoShape(edited, fill), continuous)}
      onPickImage={(file) => void actions.setShapeFillImage(rowId, id, file)}
      onRemoveImage={() => actions.removeShapeFillImage(rowId, id)}
      allowsImage={CanvasShapeModel.typeSupportsFillImage(type)}
    />
  );
}
