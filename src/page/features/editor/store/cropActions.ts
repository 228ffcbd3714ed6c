/*
 * Turns crop mode on and off and changes which part of a picture shows inside its shape's frame.
 * The mode is nothing but `croppingShapeId` in the store, so turning it on or off is no undo step.
 * A reset goes through `apply` and is a step at once, while nudges go through `applyInBurst` and
 * share one when they follow quickly. Entering and nudging both need the picture's size and do
 * nothing until the host has it.
 */
import { DocumentEditing } from "#domain/canvas/DocumentEditing.ts";
import type { Point, Size } from "#domain/core/geometry.ts";
import { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { ImageCrop } from "#domain/document/shapes/ImageCrop.ts";
import { type Editing, NUDGE_UNDO_DELAY_MS } from "./editing.ts";
import { shownRow } from "./shownShapes.ts";

/** Crop mode: drags, handles and arrow keys act on the picture inside a shape's frame. */
export function createCropActions({ get, set, host, select, apply, applyInBurst }: Editing) {
  /** The size of an image shape's picture, once it is decoded. */
  function pictureSize(shape: CanvasShapeModel): Size | undefined {
    const fileName = CanvasShapeModel.croppablePicture(shape);
    return fileName === undefined ? undefined : host.imageSize(fileName);
  }

  function beginImageCrop(rowId: string, shapeId: string): void {
    get().commitPendingEdits();
    // Looked up after the commit, which may have put a new document in place.
    const shape = shownRow(get().document, rowId)?.shapes.find(({ id }) => id === shapeId);
    if (!shape || shape.isLocked || !pictureSize(shape)) return;
    select({ rowId, shapeIds: new Set([shapeId]) });
    set({ croppingShapeId: shapeId });
  }

  /** True when crop mode was on. */
  function endImageCrop(): boolean {
    if (get().croppingShapeId === undefined) return false;
    set({ croppingShapeId: undefined });
    return true;
  }

  /** Shows the whole picture again, without moving it on the canvas. */
  function resetImageCrop(rowId: string, shapeId: string): void {
    apply("Edit Shape", (document) =>
      DocumentEditing.updateShape(document, rowId, shapeId, (shape) => {
        const { imageCrop, rotation } = shape;
        // A shape handed back as it was leaves the document equal, and `apply` then records no
        // step.
        if (!imageCrop || shape.isLocked) return shape;
        const size = pictureSize(shape);
        // With no size known the frame stays as it is and only the crop is removed.
        const frame = size ? ImageCrop.uncroppedFrame(imageCrop, shape, rotation, size) : {};
        return { ...shape, ...frame, imageCrop: undefined };
      }),
    );
  }

  function nudgeImageCrop(rowId: string, shapeId: string, travel: Point): void {
    // The shape's id is part of the target, so nudging another shape closes this burst. With no
    // press held, nudges 300 ms apart make one step and those 500 ms apart make two.
    applyInBurst(`crop/${shapeId}`, "Edit Shape", NUDGE_UNDO_DELAY_MS, (document) =>
      DocumentEditing.updateShape(document, rowId, shapeId, (shape) => {
        const size = pictureSize(shape);
        if (shape.isLocked || !size) return shape;
        const crop = shape.imageCrop ?? ImageCrop.identity;
        const moved = ImageCrop.panned(crop, travel, shape.rotation, shape, size);
        return { ...shape, imageCrop: ImageCrop.stored(moved) };
      }),
    );
  }

  return { pictureSize, beginImageCrop, endImageCrop, resetImageCrop, nudgeImageCrop };
}
