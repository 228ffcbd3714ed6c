import type { SnapGuide } from "#domain/canvas/AlignmentService.ts";
import type { Bounds } from "#domain/core/Bounds.ts";
import type { ProjectData } from "#domain/document/ProjectData.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import type { UndoHistory } from "#domain/document/UndoHistory.ts";
import type { CatalogMemory } from "#domain/localization/translations/CatalogMemory.ts";
import type { UnreadableTranslation } from "#domain/localization/translations/TranslationCatalog.ts";
import type { TextEdit } from "./TextEdit.ts";

/** What the editor knows of its open project. An absent field means none. */
export interface EditorData {
  /** Replaced as a whole, never changed in place. */
  readonly document: ProjectData;
  readonly history: UndoHistory;
  readonly selection: EditorSelection;
  /** The rows shown as plain pictures. */
  readonly previewingRows: ReadonlySet<string>;
  readonly gesture?: ShapeGesture | undefined;
  readonly marquee?: { readonly rowId: string; readonly rect: Bounds } | undefined;
  readonly textEdit?: TextEdit | undefined;
  /** The text in whose field the user types, by `cellOf`. */
  readonly typedText?: string | undefined;
  /** The image shape whose picture the pointer and the arrow keys move. */
  readonly croppingShapeId?: string | undefined;
  /** Of the String Catalog. */
  readonly catalogMemory: CatalogMemory;
  /** Why it can't be read at the moment. */
  readonly catalogProblem?: string | undefined;
  /** Left in the String Catalog by other programs, as the document can't hold them. */
  readonly unreadableTranslations?: readonly UnreadableTranslation[] | undefined;
  /** Another screen shows: nothing changes or saves the project through this store any more. */
  readonly isLeft?: boolean | undefined;
  /** English in every interface language. */
  readonly saveError?: string | undefined;
  /** Another program took the project away: what is on screen is nowhere else. */
  readonly isLost?: boolean | undefined;
  /** Mostly English in every interface language, as the failures are that it tells. */
  readonly editError?: string | undefined;
  /** What other programs did, and where work is kept: each stays until the user has read it. */
  readonly notices?: readonly string[] | undefined;
}

/** At most one row, and shapes of that row. */
export interface EditorSelection {
  readonly rowId?: string | undefined;
  readonly shapeIds: ReadonlySet<string>;
}

/** A pointer gesture as the canvas draws it; the document changes when it ends. */
export interface ShapeGesture {
  readonly kind: "move" | "resize" | "cropPan" | "rotate";
  readonly rowId: string;
  /** The shapes to draw in place of the stored ones, by their ids. */
  readonly preview: ReadonlyMap<string, CanvasShapeModel>;
  readonly guides: readonly SnapGuide[];
}

export const NO_SHAPES: ReadonlySet<string> = new Set();
