import type { Point, Size } from "#domain/core/geometry.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import type { RowViewport } from "./RowViewport.ts";

/** What the modules of actions ask of one another, through the state. Each is written in one of them. */
export interface SharedActions {
  readonly selectRow: (rowId: string | undefined) => void;
  readonly selectShape: (rowId: string, shapeId: string, toggle?: boolean) => void;
  readonly selectedShapes: () => readonly CanvasShapeModel[];
  /** Where the pointer is, in the units of the row under it. */
  readonly pointerPlace: () => { readonly rowId: string; readonly point: Point } | undefined;
  /** Where in the row its canvas was pressed last. */
  readonly pressedX: (rowId: string) => number | undefined;
  readonly rowViewport: (rowId: string) => RowViewport | undefined;
  /** False when there was no gesture. */
  readonly cancelGesture: () => boolean;
  readonly cancelMarquee: () => boolean;
  readonly updateShapes: (
    rowId: string,
    ids: ReadonlySet<string>,
    actionName: string,
    edit: (shape: CanvasShapeModel) => CanvasShapeModel,
  ) => void;
  readonly duplicateInPlace: (rowId: string, ids: ReadonlySet<string>) => () => void;
  readonly commitTextEdit: () => void;
  /** The size of the picture that a shape may crop, once it is decoded. */
  readonly pictureSize: (shape: CanvasShapeModel) => Size | undefined;
  readonly nudgeImageCrop: (rowId: string, shapeId: string, travel: Point) => void;
  /** False when nothing was being cropped. */
  readonly endImageCrop: () => boolean;
}
