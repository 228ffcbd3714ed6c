import { type PointerEvent, useEffect, useEffectEvent, useRef, useState } from "react";
import { type ResizeEdge, RESIZE_EDGES } from "#domain/canvas/ResizeGeometry.ts";
import { RotateGeometry } from "#domain/canvas/RotateGeometry.ts";
import type { Point } from "#domain/core/geometry.ts";
import { CanvasHitTesting } from "#domain/document/shapes/CanvasHitTesting.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import type { EditorStore } from "#page/features/editor/store/EditorStore.ts";
import { isOwnEvent } from "#page/lib/isOwnEvent.ts";
import { handleNameOf, handlesFrame, KNOB_STEM } from "../overlay/handles.ts";
import type { CanvasPress, EmptyPress, PointerState, ShapePress } from "./canvasPress.ts";
import type { CanvasTargets } from "./canvasTargets.ts";
import { scrollTowards } from "./scrollTowards.ts";

/** Screen pixels of travel before a press on a shape drags it. */
const DRAG_SLOP = 10;
/** Screen pixels of travel before a press on empty canvas sweeps. */
const MARQUEE_SLOP = 3;
/** Screen pixels within which shapes snap. */
const SNAP_DISTANCE = 4;

interface CanvasPointerOptions {
  readonly store: EditorStore;
  readonly rowId: string;
  readonly displayScale: number;
  readonly targets: CanvasTargets;
  /** The shape that shows handles. */
  readonly handlesShape: CanvasShapeModel | undefined;
}

/** Turns the pointer over a row's canvas into selections and gestures of the store. */
export function useCanvasPointer(options: CanvasPointerOptions) {
  const { store, rowId, displayScale, targets, handlesShape } = options;
  const actions = store.getState();
  const press = useRef<CanvasPress>(undefined);
  /** Whether the last press was on a handle, and the one before. */
  const onHandle = useRef({ last: false, before: false });
  const [hoveredId, setHoveredId] = useState<string>();
  const latestTargets = useRef(targets);
  useEffect(() => {
    latestTargets.current = targets;
  }, [targets]);

  // A canvas that goes away, with its row or into a preview, hears neither of a release nor that the
  // pointer has left.
  useEffect(
    () => () => {
      const { cancelGesture, hoverCanvas } = store.getState();
      if (press.current) cancelGesture();
      hoverCanvas(rowId, undefined);
    },
    [store, rowId],
  );

  function startedPress(event: PointerEvent): CanvasPress | undefined {
    const { pointerId, clientX, clientY, currentTarget: strip } = event;
    const start = { pointerId, strip, start: placeOf(strip, event), last: stateOf(event) };
    const handle = handlesShape && handleNameOf(event.target);
    if (handlesShape && handle === "rotate") {
      if (!actions.beginRotate(rowId, handlesShape.id)) return undefined;
      const frame = handlesFrame(handlesShape, 1 / displayScale);
      const from = RotateGeometry.knobOffset(frame, KNOB_STEM / displayScale);
      return { ...start, kind: "rotate", from };
    }
    if (handlesShape && isResizeEdge(handle)) {
      const begun = actions.beginResize(rowId, handlesShape.id, handle);
      return begun ? { ...start, kind: "resize" } : undefined;
    }
    const toggles = event.shiftKey || event.ctrlKey;
    const origin = targets.mapping(strip)(clientX, clientY);
    actions.pressCanvas(rowId, origin.x);
    const shape = betweenHandles(origin) ?? targets.shapeAt(origin);
    if (!shape) {
      return { ...start, kind: "empty", origin, isAdditive: toggles, isSweeping: false };
    }
    const { collapse } = actions.pressShape(rowId, shape.id, toggles);
    if (toggles) return undefined;
    return { ...start, kind: "shape", shapeId: shape.id, collapse, isDragging: false };
  }

  /** A tiny shape is hard to hit, so all that its handles leave free belongs to it. */
  function betweenHandles(point: Point): CanvasShapeModel | undefined {
    const frame = handlesShape && handlesFrame(handlesShape, 1 / displayScale);
    if (!frame || frame === handlesShape) return undefined;
    return CanvasHitTesting.contains(point, frame, frame.rotation) ? handlesShape : undefined;
  }

  /** Where the pointer is over the whole canvas, in row units; also beyond its ends. */
  function placeOf(strip: Element, { clientX, clientY }: PointerState): Point {
    const { left, top } = strip.getBoundingClientRect();
    return { x: (clientX - left) / displayScale, y: (clientY - top) / displayScale };
  }

  function onPointerDown(event: PointerEvent): void {
    if (!isOwnEvent(event)) return;
    // The screen around the rows selects whole rows by their presses.
    event.stopPropagation();
    if (event.button !== 0) return;
    if (press.current && press.current.pointerId !== event.pointerId) return;
    const isHandle = handleNameOf(event.target) !== undefined;
    onHandle.current = { last: isHandle, before: onHandle.current.last };
    press.current = startedPress(event);
    if (press.current) event.currentTarget.setPointerCapture(event.pointerId);
  }

  function onPointerMove(event: PointerEvent): void {
    if (!isOwnEvent(event)) return;
    const { clientX, clientY, currentTarget } = event;
    // A paste asks for it later, perhaps at another zoom.
    const locate = () => latestTargets.current.mapping(currentTarget)(clientX, clientY);
    actions.hoverCanvas(rowId, locate);
    const current = press.current;
    setHoveredId(current ? undefined : targets.shapeAt(locate())?.id);
    if (current?.pointerId !== event.pointerId) return;
    current.last = stateOf(event);
    follow(current);
  }

  /** Each step scrolls the page, which calls for the next one. */
  const edgeFrame = useRef(0);
  function followAtEdge({ strip }: CanvasPress): void {
    cancelAnimationFrame(edgeFrame.current);
    edgeFrame.current = requestAnimationFrame(() => {
      if (press.current) scrollTowards(strip, press.current.last);
    });
  }

  // What is dragged stays under the pointer when the page scrolls beneath it.
  const onScroll = useEffectEvent(() => {
    if (press.current) follow(press.current);
  });
  useEffect(() => {
    const listener = () => onScroll();
    window.addEventListener("scroll", listener, { capture: true, passive: true });
    return () => window.removeEventListener("scroll", listener, { capture: true });
  }, []);

  function follow(current: CanvasPress): void {
    const { strip, start, last } = current;
    const at = placeOf(strip, last);
    const travel = { dx: at.x - start.x, dy: at.y - start.y };
    const distance = Math.hypot(travel.dx, travel.dy) * displayScale;
    const snapDistance = SNAP_DISTANCE / displayScale;
    if (distance >= DRAG_SLOP) followAtEdge(current);
    switch (current.kind) {
      case "shape":
        if (isDragged(current, distance, last.altKey)) actions.updateDrag(travel, snapDistance);
        break;
      case "empty":
        if (isSwept(current, distance)) {
          actions.updateMarquee(targets.mapping(strip)(last.clientX, last.clientY));
        }
        break;
      case "resize":
        actions.updateResize(travel, last.shiftKey, snapDistance);
        break;
      case "rotate":
        actions.updateRotate(RotateGeometry.delta(current.from, travel), last.shiftKey);
    }
  }

  /** Begins the drag once the pointer has gone far enough; a refused one ends the press. */
  function isDragged(current: ShapePress, distance: number, duplicates: boolean): boolean {
    if (!current.isDragging && distance >= DRAG_SLOP) {
      current.isDragging = actions.beginDrag(rowId, current.shapeId, duplicates);
      if (!current.isDragging) press.current = undefined;
    }
    return current.isDragging;
  }

  function isSwept(current: EmptyPress, distance: number): boolean {
    if (!current.isSweeping && distance >= MARQUEE_SLOP) {
      actions.beginMarquee(rowId, current.origin, current.isAdditive);
      current.isSweeping = true;
    }
    return current.isSweeping;
  }

  function onPointerUp(event: PointerEvent): void {
    const ended = press.current;
    if (ended?.pointerId !== event.pointerId) return;
    press.current = undefined;
    switch (ended.kind) {
      case "shape":
        if (ended.isDragging) actions.endGesture();
        else if (ended.collapse) actions.selectShape(rowId, ended.shapeId);
        break;
      case "empty":
        if (ended.isSweeping) actions.endMarquee();
        else actions.selectRow(rowId);
        break;
      default:
        actions.endGesture();
    }
  }

  /** The capture is lost after every release as well, when no press is left. */
  function cancel(event: PointerEvent): void {
    if (press.current?.pointerId !== event.pointerId) return;
    press.current = undefined;
    actions.cancelGesture();
  }

  function onPointerLeave(): void {
    setHoveredId(undefined);
    actions.hoverCanvas(rowId, undefined);
  }

  return {
    hoveredId,
    /** Handles that the first press of a double-click brings up don't take the second one. */
    beganOnHandle: (): boolean => onHandle.current.before,
    handlers: {
      onPointerDown,
      onPointerMove,
      onPointerUp,
      onPointerLeave,
      onPointerCancel: cancel,
      onLostPointerCapture: cancel,
    },
  };
}

function stateOf({ clientX, clientY, shiftKey, altKey }: PointerEvent): PointerState {
  return { clientX, clientY, shiftKey, altKey };
}

function isResizeEdge(name: string | undefined): name is ResizeEdge {
  return RESIZE_EDGES.some((edge) => edge === name);
}
