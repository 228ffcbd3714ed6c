/*
 * Connects the fill editor to one shape. The shape is converted to a `Fill` for display, and a
 * changed `Fill` is merged back by a function given to `update`. Picture files take another way,
 * through the store's actions under the ids of the row and the shape.
 */
import type { ReactElement } from "react";
import { ShapeProperties } from "#domain/canvas/ShapeProperties.ts";
import { Fill } from "#domain/document/fills/Fill.ts";
import type { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { useEditor } from "../EditorContext.ts";
import type { ShapeUpdate } from "../properties/ShapeUpdate.ts";
import { BackgroundEditor } from "./BackgroundEditor.tsx";
import styles from "./fills.module.css";

export interface FillFieldsProps {
  readonly row: ScreenshotRow;
  readonly shape: CanvasShapeModel;
  readonly update: ShapeUpdate;
}

/** The fill editor for a shape; of a text it edits what paints the glyphs. */
export function FillFields({ row, shape, update }: FillFieldsProps): ReactElement {
  // Only actions are taken from this state, so no subscription is needed; the shape arrives
  // through the props.
  const actions = useEditor().store.getState();
  const { id, type } = shape;
  // For a type that can't hold a picture the editor leaves out the Image choice.
  return (
    <BackgroundEditor
      fill={Fill.ofShape(shape)}
      onStyle={(style) => update((edited) => ShapeProperties.withFillStyle(edited, style))}
      onChange={(fill, continuous) => update((edited) => Fill.ontoShape(edited, fill), continuous)}
      onPickImage={(file) => void actions.setShapeFillImage(row.id, id, file)}
      onRemoveImage={() => actions.removeShapeFillImage(row.id, id)}
      allowsImage={CanvasShapeModel.typeSupportsFillImage(type)}
    />
  );
}

/** The inspector's rows. */
export function FillRows(props: FillFieldsProps): ReactElement {
  // The note below needs all three: a plain text has no coloured parts to lose, and with another
  // style than a gradient the note would be untrue.
  const { type, fillStyle, richText } = props.shape;
  return (
    <>
      <FillFields {...props} />
      {type === "text" && fillStyle === "gradient" && richText && (
        <p className={styles.hint}>
          {t("A gradient replaces the colors set on parts of the text.")}
        </p>
      )}
    </>
  );
}
