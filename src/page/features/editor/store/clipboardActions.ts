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
import type { Editing } from "./editing.ts";
import type { CopiedFromProject } from "./EditorHost.ts";
import { shapesActionName } from "./shapesActionName.ts";

const DUPLICATE_OFFSET = 50;
const PASTE_OFFSET = 20;

type Place = (source: CanvasShapeModel) => Point;
const shifted =
  (offset: number): Place =>
  ({ x, y }) => ({ x: x + offset, y: y + offset });

/** Copies of shapes. A copy is drawn only after its picture files exist, so the step comes last. */
export function createClipboardActions(editing: Editing) {
  const { get, set, host, ordered, withFiles, applyNow, setDocument } = editing;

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

  function duplicate(
    rowId: string,
    sources: readonly CanvasShapeModel[],
    actionName: string,
    place: Place,
    selects: boolean,
  ): Promise<void> {
    const { projectId } = host;
    const localeState = ProjectData.resolvedLocaleState(get().document);
    const copied = { shapes: sources, localeState, projectId };
    return insertCopies(rowId, copied, actionName, place, selects);
  }

  async function insertCopies(
    rowId: string,
    { shapes: sources, localeState, projectId }: CopiedFromProject,
    actionName: string,
    place: Place,
    selects: boolean,
  ): Promise<void> {
    const isForeign = projectId !== host.projectId;
    const plan = DocumentEditing.planDuplicates(sources, localeState, isForeign);
    const copied = await copyFiles(plan.copies, isForeign ? projectId : undefined);
    const hasFonts = !isForeign || (await copyFonts(plan, projectId));
    if (isForeign && (!hasFonts || copied.size < plan.copies.length)) {
      set({ editError: t("Some pictures or fonts couldn't be copied from the other project.") });
    }
    const row = ProjectData.row(get().document, rowId);
    if (!row) return;
    const inReach: Place = (source) => Reach.placed(ScreenshotRow.size(row), source, place(source));
    const types = sources.map(({ type }) => type);
    applyNow(actionName, (data) =>
      DocumentEditing.showShapeTypes(
        DocumentEditing.insertDuplicates(data, rowId, plan, inReach, copied),
        rowId,
        types,
      ),
    );
    if (selects) {
      set({ selection: { rowId, shapeIds: new Set(plan.entries.map(({ id }) => id)) } });
    }
  }

  function duplicateSelection(): void {
    void withFiles(async () => {
      const { rowId } = get().selection;
      const sources = get().selectedShapes();
      if (rowId === undefined || sources.length === 0) return;
      const name = shapesActionName("Duplicate", sources.length);
      await duplicate(rowId, sources, name, shifted(DUPLICATE_OFFSET), true);
    });
  }

  /**
   * Copies that stay behind while a drag takes the shapes themselves along. The result takes them
   * back, with their undo step, unless something else has been edited since.
   */
  function duplicateInPlace(rowId: string, ids: ReadonlySet<string>): () => void {
    let before = get();
    let after = before.document;
    void withFiles(async () => {
      const row = ProjectData.row(get().document, rowId);
      const sources = row?.shapes.filter(({ id }) => ids.has(id)) ?? [];
      const name = shapesActionName("Duplicate", sources.length);
      before = get();
      await duplicate(rowId, sources, name, shifted(0), false);
      after = get().document;
    });
    return () =>
      ordered(() => {
        if (get().document === after) setDocument(before.document, before.history);
      });
  }

  function duplicateToTemplates(
    rowId: string,
    ids: ReadonlySet<string>,
    direction: CopyDirection,
  ): void {
    void withFiles(async () => {
      const row = ProjectData.row(get().document, rowId);
      if (!row) return;
      const sources = ShapeArrange.templateCopies(row, ids, direction);
      await duplicate(rowId, sources, "Duplicate to Screenshots", shifted(0), false);
    });
  }

  function copySelection(): void {
    const shapes = get().selectedShapes();
    if (shapes.length === 0) return;
    const { projectId } = host;
    host.clipboard.copied = { ...CopiedShapes.make(get().document, shapes), projectId };
  }

  function paste(): void {
    const pointer = get().pointerPlace();
    void withFiles(async () => {
      const { selection, previewingRows, document } = get();
      const row = ProjectData.row(document, selection.rowId);
      const { copied } = host.clipboard;
      if (!row || !copied || previewingRows.has(row.id)) return;
      const adopted = { ...copied, ...CopiedShapes.adopted(copied, document) };
      const { shapes } = adopted;
      const place =
        pointer?.rowId === row.id ? around(pointer.point, shapes) : shifted(PASTE_OFFSET);
      await insertCopies(row.id, adopted, shapesActionName("Paste", shapes.length), place, true);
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
