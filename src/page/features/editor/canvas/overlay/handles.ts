import { type ResizeEdge, ResizeGeometry } from "#domain/canvas/ResizeGeometry.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";

/** The rotate knob's distance above the shape's top edge, in screen pixels. */
export const KNOB_STEM = 24;

/** The double arrows of 45 degrees each, from the one that lies flat, clockwise. */
const RESIZE_CURSORS = ["ew-resize", "nwse-resize", "ns-resize", "nesw-resize"] as const;

/** The double arrow nearest to the handle's direction on the turned shape. */
export function resizeCursor(edge: ResizeEdge, rotation: number): string {
  const angle = ResizeGeometry.outwardAngle(edge) + rotation;
  const halfTurn = ((angle % 180) + 180) % 180;
  return RESIZE_CURSORS[Math.floor(((halfTurn + 22.5) % 180) / 45)]!;
}

/** The least distance between opposite handles: the middle between them stays free to be dragged. */
const HANDLE_SPREAD = 34;

/** The frame at which a shape shows its handles: its own, unless that is tiny on screen. */
export function handlesFrame(shape: CanvasShapeModel, pixel: number): CanvasShapeModel {
  const width = Math.max(shape.width, HANDLE_SPREAD * pixel);
  const height = Math.max(shape.height, HANDLE_SPREAD * pixel);
  if (width === shape.width && height === shape.height) return shape;
  const x = shape.x + (shape.width - width) / 2;
  const y = shape.y + (shape.height - height) / 2;
  return { ...shape, x, y, width, height };
}

/** The mark by which a press finds the handle under it: a resize edge or "rotate". */
export function handleMark(name: ResizeEdge | "rotate"): { readonly "data-handle": string } {
  return { "data-handle": name };
}

export function handleNameOf(target: EventTarget | null): string | undefined {
  const handle = target instanceof Element ? target.closest("[data-handle]") : null;
  return handle?.getAttribute("data-handle") ?? undefined;
}
