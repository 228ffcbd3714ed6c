import { CopiedShapes } from "#domain/canvas/CopiedShapes.ts";
import { DocumentEditing } from "#domain/canvas/DocumentEditing.ts";
import type { CopyDepth, DuplicatePlan } from "#domain/canvas/edits/duplicates.ts";
import { Reach } from "#domain/canvas/Reach.ts";
import { type CopyDirection, ShapeArrange } from "#domain/canvas/ShapeArrange.ts";
import type { Point } from "#domain/core/geometry.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import { ResourceReferences, type TextModel } from "#domain/document/ResourceReferences.ts";
import { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { TextProperties } from "#domain/text/TextProperties.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { createSelectionEdits } from "./createSelectionEdits.ts";
import type { EditorSelection } from "./EditorData.ts";
import type { Editing } from "./editing.ts";
import type { CopiedFromProject } from "./EditorHost.ts";
import { shapesActionName } from "./shapesActionName.ts";

const DUPLICATE_OFFSET = 50;
const PASTE_OFFSET = 20;

type Place = (source: CanvasShapeModel) => Point;
const shifted =
  (offset: number): Place =>
  ({ x, y }) => ({ x: x + offset, y: y + offset });

interface Copying {
  readonly rowId: string;
  readonly copied: CopiedFromProject;
  readonly actionName: string;
  readonly place: Place;
  readonly depth?: CopyDepth;
}

/** Copies of shapes. They are there at once, and their picture files follow. */
export function createClipboardActions(editing: Editing) {
  const { get, set, host, select, apply, unwritten, setDocument } = editing;
  const { withShapes } = createSelectionEdits(editing);

  async function copyFonts(
    models: readonly TextModel[],
    sourceProjectId: string,
  ): Promise<boolean> {
    const names = [...ResourceReferences.fontNamesInModels(models)];
    if (names.length === 0) return true;
    try {
      await host.copyFonts(sourceProjectId, names);
      return true;
    } catch (error) {
      console.error("Fonts could not be copied for a paste", error);
      return false;
    }
  }

  async function copyFromElsewhere(
    projectId: string,
    models: readonly TextModel[],
    copies: DuplicatePlan["copies"] = [],
  ): Promise<void> {
    const copied = [unwritten.copy(copies, projectId), copyFonts(models, projectId)];
    if ((await Promise.all(copied)).every(Boolean)) return;
    set({ editError: t("Some pictures or fonts couldn't be copied from the other project.") });
  }

  /** Gives the copies as they can be selected. */
  function insertCopies({ rowId, copied, actionName, place, depth }: Copying): EditorSelection {
    const { shapes: sources, localeState, projectId } = copied;
    const isForeign = projectId !== host.projectId;
    const plan = DocumentEditing.planDuplicates(sources, localeState);
    if (isForeign) {
      const models = plan.entries.flatMap(({ source, overrides }) => [
        source,
        ...overrides.values(),
      ]);
      void copyFromElsewhere(projectId, models, plan.copies);
    } else {
      void unwritten.copy(plan.copies);
    }
    apply(actionName, (data) => {
      const row = ProjectData.row(data, rowId);
      if (!row) return data;
      const size = ScreenshotRow.size(row);
      const inReach: Place = (source) => Reach.placed(size, source, place(source));
      const inserted = DocumentEditing.insertDuplicates(data, rowId, plan, inReach, depth);
      const types = sources.map(({ type }) => type);
      return DocumentEditing.showShapeTypes(inserted, rowId, types);
    });
    return { rowId, shapeIds: new Set(plan.entries.map(({ id }) => id)) };
  }

  /** The shapes of a row, with what has just been typed into them. */
  function ownShapes(rowId: string, ids: ReadonlySet<string>): CopiedFromProject {
    const document = get().commitPendingEdits();
    const shapes = ProjectData.row(document, rowId)?.shapes.filter(({ id }) => ids.has(id)) ?? [];
    const localeState = ProjectData.resolvedLocaleState(document);
    return { shapes, localeState, projectId: host.projectId };
  }

  function duplicateSelection(): void {
    withShapes((rowId, ids) => {
      const actionName = shapesActionName("Duplicate", ids.size);
      const place = shifted(DUPLICATE_OFFSET);
      select(insertCopies({ rowId, copied: ownShapes(rowId, ids), actionName, place }));
    });
  }

  /**
   * Copies that stay behind while a drag takes the shapes themselves along. The result takes them
   * back, with their undo step, unless something else has been edited since.
   */
  function duplicateInPlace(rowId: string, ids: ReadonlySet<string>): () => void {
    const actionName = shapesActionName("Duplicate", ids.size);
    const copied = ownShapes(rowId, ids);
    const before = get();
    insertCopies({ rowId, copied, actionName, place: shifted(0), depth: "under" });
    const after = get().document;
    return () => {
      if (get().document === after) setDocument(before.document, before.history);
    };
  }

  function duplicateToTemplates(
    rowId: string,
    ids: ReadonlySet<string>,
    direction: CopyDirection,
  ): void {
    const row = ProjectData.row(get().commitPendingEdits(), rowId);
    if (!row) return;
    const copied = {
      ...ownShapes(rowId, ids),
      shapes: ShapeArrange.templateCopies(row, ids, direction),
    };
    const actionName = "Duplicate to Screenshots";
    insertCopies({ rowId, copied, actionName, place: shifted(0), depth: "spread" });
  }

  function copySelection(): void {
    withShapes((rowId, ids) => {
      const { shapes, projectId } = ownShapes(rowId, ids);
      host.clipboard.copied = { ...CopiedShapes.make(get().document, shapes), projectId };
    });
  }

  function paste(): void {
    const document = get().commitPendingEdits();
    const { previewingRows, pointerPlace, selection } = get();
    const { rowId } = selection;
    const { copied } = host.clipboard;
    if (rowId === undefined || !copied || previewingRows.has(rowId)) return;
    const adopted = { ...copied, ...CopiedShapes.adopted(copied, document) };
    const { shapes } = adopted;
    const pointer = pointerPlace();
    const isBelow = pointer?.rowId === rowId;
    const place = isBelow ? around(pointer.point, shapes) : shifted(PASTE_OFFSET);
    const actionName = shapesActionName("Paste", shapes.length);
    select(insertCopies({ rowId, copied: adopted, actionName, place }));
  }

  return {
    duplicateSelection,
    duplicateInPlace,
    duplicateToTemplates,
    copySelection,
    paste,
    copyTextStyle: (shape: CanvasShapeModel): void => {
      const { projectId } = host;
      host.clipboard.textStyle = { ...TextProperties.style(shape), projectId };
    },
    canPasteTextStyle: (): boolean => host.clipboard.textStyle !== undefined,
    pasteTextStyle: (rowId: string, ids: ReadonlySet<string>): void => {
      const { textStyle } = host.clipboard;
      if (!textStyle) return;
      const { projectId, ...style } = textStyle;
      if (projectId !== host.projectId) void copyFromElsewhere(projectId, [style]);
      get().updateShapes(rowId, ids, "Edit Shapes", (shape) =>
        TextProperties.withStyle(shape, style),
      );
    },
  };
}

/** Puts the middle of the shapes' joint box on the point. */
function around(point: Point, shapes: readonly CanvasShapeModel[]): Place {
  const left = Math.min(...shapes.map(({ x }) => x));
  const right = Math.max(...shapes.map(({ x, width }) => x + width));
  const top = Math.min(...shapes.map(({ y }) => y));
  const bottom = Math.max(...shapes.map(({ y, height }) => y + height));
  const dx = point.x - (left + right) / 2;
  const dy = point.y - (top + bottom) / 2;
  return ({ x, y }) => ({ x: x + dx, y: y + dy });
}
