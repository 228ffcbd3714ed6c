import type { PointerEvent } from "react";

interface PointerDragHandlers {
  readonly onPointerDown: (event: PointerEvent<HTMLElement>) => void;
  readonly onPointerMove: (event: PointerEvent<HTMLElement>) => void;
  readonly onLostPointerCapture: (event: PointerEvent<HTMLElement>) => void;
}

/** The boxes of pressed elements, measured once a press so that moves cause no layout. */
const boxes = new WeakMap<Element, DOMRect>();

/**
 * Follows a drag over a control. Positions are fractions of its area less `inset` on every side, and
 * are not clamped: the pointer may leave the element.
 */
export function pointerDrag(
  onMove: (x: number, y: number) => void,
  inset = 0,
): PointerDragHandlers {
  const report = (event: PointerEvent<HTMLElement>) => {
    const box = boxes.get(event.currentTarget);
    if (!box) return;
    onMove(
      (event.clientX - box.left - inset) / (box.width - 2 * inset),
      (event.clientY - box.top - inset) / (box.height - 2 * inset),
    );
  };
  return {
    onPointerDown: (event) => {
      if (event.button !== 0) return;
      event.currentTarget.setPointerCapture(event.pointerId);
      boxes.set(event.currentTarget, event.currentTarget.getBoundingClientRect());
      report(event);
    },
    onPointerMove: (event) => {
      if (event.buttons === 1) report(event);
    },
    onLostPointerCapture: (event) => {
      boxes.delete(event.currentTarget);
    },
  };
}
