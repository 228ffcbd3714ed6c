/*
 * Draws one row as an editable canvas and routes input on it to the store. The store's editing
 * state is first narrowed to this row, then merged with the row into a drawn version that the
 * canvases and the overlay share, so a gesture's preview shows in both. Pointer, drop and key
 * hooks act on the store, and their results return as new state. Double-clicks and the key handler
 * share one function for opening a shape.
 */
import { type MouseEvent, type ReactElement, type RefObject, useMemo } from "react";
import { useStore } from "zustand";
import { useShallow } from "zustand/react/shallow";
import { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { isOwnDoubleClick } from "#page/lib/presses.ts";
import { classes } from "#page/ui/classes.ts";
import type { ResourceLoader } from "#render/resources/ResourceLoader.ts";
import { NO_SHAPES } from "../store/EditorData.ts";
import type { EditorStore } from "../store/EditorStore.ts";
import { InlineTextEditor } from "../text/InlineTextEditor.tsx";
import styles from "./canvas.module.css";
import { drawnRow } from "./drawing/drawnRow.ts";
import { TemplateCanvas } from "./drawing/TemplateCanvas.tsx";
import type { CanvasTargets } from "./input/canvasTargets.ts";
import { useCanvasKeys } from "./input/useCanvasKeys.ts";
import { useCanvasPointer } from "./input/useCanvasPointer.ts";
import { useRowDrop } from "./input/useRowDrop.ts";
import { CropModeHint } from "./overlay/CropModeHint.tsx";
import { RowOverlay } from "./overlay/RowOverlay.tsx";

interface RowStripProps {
  readonly strip: RefObject<HTMLDivElement | null>;
  readonly store: EditorStore;
  readonly loader: ResourceLoader;
  /** The row as the viewed language shows it. */
  readonly row: ScreenshotRow;
  readonly localeCode: string;
  readonly overriddenIds: readonly string[];
  /**
   * Screen pixels per unit of the row: a template height of 2000 at 0.25 makes a strip 500 pixels
   * high.
   */
  readonly displayScale: number;
  readonly targets: CanvasTargets;
  /** The shape whose menu is open. */
  readonly menuShapeId: string | undefined;
  /**
   * Called when a shape that takes an image is opened but can't be cropped.
   */
  readonly onPickImage: (shapeId: string) => void;
}

/** A row's screenshots side by side as one canvas on which shapes are moved, sized and written. */
export function RowStrip(props: RowStripProps): ReactElement {
  const { strip, store, loader, row, localeCode, displayScale, targets } = props;
  const { gesture, marquee, editingId, selectedIds, croppingId } = useRowEditing(store, row.id);
  // Memoized on the preview rather than the whole gesture, so a change to its guides alone doesn't
  // build the row again.
  const drawn = useMemo(
    () => drawnRow(row, gesture?.preview, editingId),
    [row, gesture?.preview, editingId],
  );
  // Ids that are selected but not among the drawn shapes drop out here, so the count below is of
  // shapes that really show.
  const selected = drawn.shapes.filter(({ id }) => selectedIds.has(id));
  const [only] = selected;
  // Handles need exactly one unlocked shape, and give way to a marquee or to text being written.
  const showsHandles = selected.length === 1 && !only?.isLocked && !marquee && !editingId;
  const handlesShape = showsHandles ? only : undefined;
  // Cropping counts only while the shape has its handles. With neither a handled shape nor a
  // cropped one, both sides are undefined and the result is still undefined.
  const cropShape = handlesShape?.id === croppingId ? handlesShape : undefined;
  // Looked up in the row itself, not in the drawn one, which is built with the gesture's preview
  // and the edited id.
  const editedShape = editingId && row.shapes.find(({ id }) => id === editingId);

  const pointer = useCanvasPointer({ store, rowId: row.id, displayScale, targets, handlesShape });
  const drop = useRowDrop({ store, rowId: row.id, targets });
  const shapeOf = (id: string | undefined) =>
    id === undefined ? undefined : drawn.shapes.find((shape) => shape.id === id);
  // An open menu keeps its shape marked wherever the pointer goes. During a gesture or marquee
  // nothing counts as hovered.
  const hovered = gesture || marquee ? undefined : shapeOf(props.menuShapeId ?? pointer.hoveredId);
  // A selected shape gets no hover mark, but stays in hovered because the cursor depends on it.
  const isHoverShown = hovered && !selectedIds.has(hovered.id);

  // Starts what suits the shape: writing for a text, cropping or picking for one that accepts an
  // image.
  function open(shape: CanvasShapeModel): void {
    if (shape.type === "text") store.getState().beginTextEdit(row.id, shape.id);
    if (!CanvasShapeModel.acceptsImage(shape)) return;
    const picture = CanvasShapeModel.croppablePicture(shape);
    // Cropping needs a picture whose size the loader can give; without one, the user is asked for
    // an image instead.
    if (picture !== undefined && loader.imageSize(picture)) {
      store.getState().beginImageCrop(row.id, shape.id);
    } else {
      props.onPickImage(shape.id);
    }
  }

  function onDoubleClick(event: MouseEvent): void {
    if (!isOwnDoubleClick(event)) return;
    const { clientX, clientY, currentTarget } = event;
    // Shift and Ctrl double-clicks open nothing, nor do those begun on a handle, which may lie
    // over another shape.
    if (event.shiftKey || event.ctrlKey || pointer.beganOnHandle()) return;
    // The mapping is made from the strip's element and turns the client position into the point
    // that shapeAt takes.
    const shape = targets.shapeAt(targets.mapping(currentTarget)(clientX, clientY));
    if (shape) open(shape);
  }

  const onKeyDown = useCanvasKeys({ store, row, selected, onOpen: open });

  const width = ScreenshotRow.width(row) * displayScale;
  const height = row.templateHeight * displayScale;
  return (
    <div
      ref={strip}
      data-canvas
      role="group"
      aria-label={ScreenshotRow.displayLabel(row)}
      tabIndex={0}
      className={classes(styles.strip, selected.length === 0 && styles.unselected)}
      style={{ width, height, cursor: cursorFor(gesture?.kind, hovered, selectedIds) }}
      onDoubleClick={onDoubleClick}
      onKeyDown={onKeyDown}
      {...pointer.handlers}
      {...drop.handlers}
    >
      {row.templates.map(({ id }, index) => (
        <TemplateCanvas
          key={id}
          row={drawn}
          index={index}
          localeCode={localeCode}
          displayScale={displayScale}
          loader={loader}
        />
      ))}
      <RowOverlay
        row={drawn}
        displayScale={displayScale}
        shapes={selected}
        handlesShape={handlesShape}
        isCropping={cropShape !== undefined}
        showsCropGrid={gesture !== undefined}
        hovered={
          isHoverShown
            ? { shape: hovered, isOverridden: props.overriddenIds.includes(hovered.id) }
            : undefined
        }
        guides={gesture?.guides}
        marquee={marquee?.rect}
        dropTarget={shapeOf(drop.targetId)}
      />
      {cropShape && (
        <CropModeHint shape={cropShape} displayScale={displayScale} width={width} height={height} />
      )}
      {editedShape && (
        <InlineTextEditor
          key={editedShape.id}
          store={store}
          shape={editedShape}
          displayScale={displayScale}
        />
      )}
    </div>
  );
}

/** What the store's state says about this row alone, so that work in another one passes it by. */
function useRowEditing(store: EditorStore, rowId: string) {
  // The selector builds a new object at every call, so useShallow compares its fields one by one.
  // Each field must therefore keep its identity while nothing changes: NO_SHAPES is one shared
  // set, where a new empty set would count as a change each time.
  return useStore(
    store,
    useShallow(({ gesture, marquee, textEdit, selection, croppingShapeId }) => {
      // The cropped shape's id comes without a row of its own, so it is taken to belong to the
      // selected row.
      const isSelected = selection.rowId === rowId;
      return {
        gesture: gesture?.rowId === rowId ? gesture : undefined,
        marquee: marquee?.rowId === rowId ? marquee : undefined,
        editingId: textEdit?.rowId === rowId ? textEdit.shapeId : undefined,
        selectedIds: isSelected ? selection.shapeIds : NO_SHAPES,
        croppingId: isSelected ? croppingShapeId : undefined,
      };
    }),
  );
}

/**
 * Undefined leaves the cursor to the stylesheet. That is also the outcome for resizing and
 * rotating, as the strip passes no hovered shape during a gesture.
 */
function cursorFor(
  gesture: "move" | "resize" | "cropPan" | "rotate" | undefined,
  hovered: CanvasShapeModel | undefined,
  selectedIds: ReadonlySet<string>,
): string | undefined {
  if (gesture === "move" || gesture === "cropPan") return "grabbing";
  // Only a shape that is already selected and not locked offers to be grabbed.
  const isMovable = hovered && selectedIds.has(hovered.id) && !hovered.isLocked;
  return isMovable ? "grab" : undefined;
}
