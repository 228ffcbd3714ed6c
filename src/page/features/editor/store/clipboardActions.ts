import { CopiedShapes } from "#domain/canvas/CopiedShapes.ts";
import { DocumentEditing } from "#domain/canvas/DocumentEditing.ts";
import type { DuplicatePlan } from "#domain/canvas/edits/duplicates.ts";
import type { FileCopy } from "#domain/canvas/FileCopy.ts";
import { Reach } from "#domain/canvas/Reach.ts";
import { type CopyDirection, ShapeArrange } from "#domain/canvas/ShapeArrange.ts";
import type { Point } from "#domain/core/geometry.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import { ResourceReferences } from "#domain/document/ResourceReferences.ts";
import { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { TextProperties } from "#domain/text/TextProperties.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import type { Brought } from "./createSelecting.ts";
import { createSelectionEdits } from "./createSelectionEdits.ts";
import type { EditorSelection } from "./EditorData.ts";
import type { Editing } from "./editing.ts";
import type { Landing } from "./Landing.ts";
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
}

/** Copies of shapes. A copy is drawn only after its picture files exist, so the step comes last. */
export function createClipboardActions(editing: Editing) {
  const { get, set, host, withSelection, addStep, apply, setDocument } = editing;
  const { withShapes } = createSelectionEdits(editing);

  /** The names written; without a copy of its own a duplicate shares its source's file. */
  async function copyFiles(
    copies: readonly FileCopy[],
    sourceProjectId?: string,
  ): Promise<ReadonlySet<string>> {
    if (copies.length === 0) return new Set();
    try {
      return new Set(await host.copyResources(copies, sourceProjectId));
    } catch (error) {
      console.error("Image files could not be copied for a duplicate", error);
      return new Set();
    }
  }

  async function copyFonts(plan: DuplicatePlan, sourceProjectId: string): Promise<boolean> {
    const models = plan.entries.flatMap(({ source, overrides }) => [source, ...overrides.values()]);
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

  function plan({ rowId, copied, actionName, place }: Copying) {
    const { shapes: sources, localeState, projectId } = copied;
    const isForeign = projectId !== host.projectId;
    const planned = DocumentEditing.planDuplicates(sources, localeState, isForeign);
    const types = sources.map(({ type }) => type);

    async function copy(): Promise<ReadonlySet<string>> {
      const written = await copyFiles(planned.copies, isForeign ? projectId : undefined);
      const hasFonts = !isForeign || (await copyFonts(planned, projectId));
      if (isForeign && (!hasFonts || written.size < planned.copies.length)) {
        set({ editError: t("Some pictures or fonts couldn't be copied from the other project.") });
      }
      return written;
    }

    function insert(land: Landing["land"], written: ReadonlySet<string>): EditorSelection {
      land(actionName, (data) => {
        const row = ProjectData.row(data, rowId);
        if (!row) return data;
        const size = ScreenshotRow.size(row);
        const inReach: Place = (source) => Reach.placed(size, source, place(source));
        const inserted = DocumentEditing.insertDuplicates(data, rowId, planned, inReach, written);
        return DocumentEditing.showShapeTypes(inserted, rowId, types);
      });
      return { rowId, shapeIds: new Set(planned.entries.map(({ id }) => id)) };
    }

    return { copy, insert, needsFiles: isForeign || planned.copies.length > 0 };
  }

  /** The copies: there at once when they have no files, or else once those are written. */
  function copies(copying: Copying): Brought {
    const { needsFiles, copy, insert } = plan(copying);
    return needsFiles ? async ({ land }) => insert(land, await copy()) : insert(apply, new Set());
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
      return copies({ rowId, copied: ownShapes(rowId, ids), actionName, place });
    });
  }

  /**
   * Copies that stay behind while a drag takes the shapes themselves along. The result takes them
   * back, with their undo step, unless something else has been edited since.
   */
  function duplicateInPlace(rowId: string, ids: ReadonlySet<string>): () => void {
    const actionName = shapesActionName("Duplicate", ids.size);
    const copied = ownShapes(rowId, ids);
    const { needsFiles, copy, insert } = plan({ rowId, copied, actionName, place: shifted(0) });
    let isWanted = true;
    let before = get();
    let after = before.document;
    const leave = (land: Landing["land"], written: ReadonlySet<string>) => {
      if (!isWanted) return;
      before = get();
      insert(land, written);
      after = get().document;
    };
    if (needsFiles) void addStep(async ({ land }) => leave(land, await copy()));
    else leave(apply, new Set());
    return () => {
      isWanted = false;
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
    const copying = copies({ rowId, copied, actionName, place: shifted(0) });
    if (typeof copying === "function") void addStep(copying);
  }

  function copySelection(): void {
    withShapes((rowId, ids) => {
      const { shapes, projectId } = ownShapes(rowId, ids);
      host.clipboard.copied = { ...CopiedShapes.make(get().document, shapes), projectId };
    });
  }

  function paste(): void {
    const pointer = get().pointerPlace();
    withSelection(({ rowId }) => {
      const document = get().commitPendingEdits();
      const { previewingRows } = get();
      const { copied } = host.clipboard;
      if (rowId === undefined || !copied || previewingRows.has(rowId)) return undefined;
      const adopted = { ...copied, ...CopiedShapes.adopted(copied, document) };
      const { shapes } = adopted;
      const isBelow = pointer?.rowId === rowId;
      const place = isBelow ? around(pointer.point, shapes) : shifted(PASTE_OFFSET);
      const actionName = shapesActionName("Paste", shapes.length);
      return copies({ rowId, copied: adopted, actionName, place });
    });
  }

  return {
    copyFiles,
    duplicateSelection,
    duplicateInPlace,
    duplicateToTemplates,
    copySelection,
    paste,
    copyTextStyle: (shape: CanvasShapeModel): void => {
      host.clipboard.textStyle = TextProperties.style(shape);
    },
    canPasteTextStyle: (): boolean => host.clipboard.textStyle !== undefined,
    pasteTextStyle: (rowId: string, ids: ReadonlySet<string>): void => {
      const { textStyle } = host.clipboard;
      if (!textStyle) return;
      get().updateShapes(rowId, ids, "Edit Shapes", (shape) =>
        TextProperties.withStyle(shape, textStyle),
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
