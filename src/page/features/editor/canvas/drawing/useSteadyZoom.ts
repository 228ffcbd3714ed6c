import { useEffect, useLayoutEffect, useRef } from "react";
import { useStore } from "zustand";
import { Bounds } from "#domain/core/Bounds.ts";
import type { Point } from "#domain/core/geometry.ts";
import { deepEqual } from "#domain/core/deepEqual.ts";
import { clamp } from "#domain/core/numbers.ts";
import { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import type { EditorStore } from "#page/features/editor/store/EditorStore.ts";
import { shownRow } from "#page/features/editor/store/shownShapes.ts";
import { editorZoom } from "#page/settings/editorZoom.ts";
import styles from "../canvas.module.css";

/**
 * What one looks at stays in place at another zoom: the selected shapes in view, else the middle. Where
 * a row's end has kept it away from there, it is back when one zooms back.
 */
export function useSteadyZoom(store: EditorStore): void {
  const level = useStore(editorZoom, (zoom) => zoom.level);
  const view = useRef<HeldView>(undefined);
  // Told before the page shows the new zoom.
  useEffect(
    () =>
      editorZoom.subscribe(() => {
        if (!view.current?.isUntouched()) view.current = holdView(store);
      }),
    [store],
  );
  useLayoutEffect(() => view.current?.restore(), [level]);
}

interface HeldView {
  /** Scrolls what is held back to its place, as far as the rows reach. */
  restore(): void;
  /** Whether nothing was edited, selected or scrolled since. */
  isUntouched(): boolean;
}

interface RowInView {
  readonly scroller: Element;
  /** The row's first screenshot, by which places in the row are measured. */
  readonly first: Element;
  readonly isSelected: boolean;
}

/** Notes where things are. */
function holdView(store: EditorStore): HeldView | undefined {
  const main = document.querySelector("main");
  const rows = [...(main?.querySelectorAll("[data-row-id]") ?? [])].flatMap(rowInView);
  const selected = rows.find(({ isSelected }) => isSelected);
  const view = main?.getBoundingClientRect();
  if (!main || !view) return undefined;

  const middle = { x: (view.left + view.right) / 2, y: (view.top + view.bottom) / 2 };
  const shape = selected && selectionInView(store, selected, view);
  const distance = ({ first }: RowInView) => {
    const { top, bottom } = first.getBoundingClientRect();
    return Math.abs(clamp(middle.y, top, bottom) - middle.y);
  };
  const held = shape ? selected : rows.toSorted((a, b) => distance(a) - distance(b))[0];
  const returns = rows.map((row) => {
    const returned = holdPoint(row.first, row === selected && shape ? shape : middle);
    return () => {
      const { x, y } = returned();
      row.scroller.scrollLeft += x;
      if (row === held) main.scrollTop += y;
    };
  });
  const { document: edited, selection } = store.getState();
  const state = () => [
    main.clientWidth,
    main.clientHeight,
    main.scrollTop,
    ...rows.map(({ first, scroller }) => first.isConnected && scroller.scrollLeft),
  ];
  let atRest = state();
  return {
    restore: () => {
      returns.forEach((back) => back());
      atRest = state();
    },
    isUntouched: () => {
      const now = store.getState();
      return now.document === edited && now.selection === selection && deepEqual(state(), atRest);
    },
  };
}

function rowInView(row: Element): RowInView[] {
  const first = row.querySelector("canvas");
  const scroller = first?.closest(`.${styles["scroller"]}, .${styles["tiles"]}`);
  const isSelected = row.getAttribute("aria-current") === "true";
  return first && scroller ? [{ first, scroller, isSelected }] : [];
}

/** How far the point, which moves with the element as that changes its size, has gone since. */
function holdPoint(element: Element, point: Point): () => Point {
  const before = element.getBoundingClientRect();
  const across = (point.x - before.left) / before.width;
  const down = (point.y - before.top) / before.height;
  return () => {
    const { left, top, width, height } = element.getBoundingClientRect();
    return { x: left + across * width - point.x, y: top + down * height - point.y };
  };
}

/** The middle of what can be seen of the selected shapes. */
function selectionInView(
  store: EditorStore,
  { first, scroller }: RowInView,
  main: DOMRect,
): Point | undefined {
  const { document, selection } = store.getState();
  const shown = shownRow(document, selection.rowId);
  const boxes = shown?.shapes
    .filter(({ id }) => selection.shapeIds.has(id))
    .map(CanvasShapeModel.aabb);
  if (!shown || !boxes?.length) return undefined;
  const canvas = first.getBoundingClientRect();
  const scale = canvas.height / shown.row.templateHeight;
  const row = scroller.getBoundingClientRect();
  const view = {
    minX: Math.max(main.left, row.left),
    minY: Math.max(main.top, row.top),
    maxX: Math.min(main.right, row.right),
    maxY: Math.min(main.bottom, row.bottom),
  };
  const box = {
    minX: canvas.left + Math.min(...boxes.map(({ minX }) => minX)) * scale,
    minY: canvas.top + Math.min(...boxes.map(({ minY }) => minY)) * scale,
    maxX: canvas.left + Math.max(...boxes.map(({ maxX }) => maxX)) * scale,
    maxY: canvas.top + Math.max(...boxes.map(({ maxY }) => maxY)) * scale,
  };
  if (!Bounds.overlaps(box, view)) return undefined;
  return {
    x: (Math.max(box.minX, view.minX) + Math.min(box.maxX, view.maxX)) / 2,
    y: (Math.max(box.minY, view.minY) + Math.min(box.maxY, view.maxY)) / 2,
  };
}
