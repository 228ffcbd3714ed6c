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
 * What one looks at stays in place at another zoom: the selected shapes in view, else the selected row, else the one
 * in the middle. What can be seen of it stays in view until it fills that. Where a row's end has kept it away from
 * there, it is back when one zooms back.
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
  /** Whether nothing was scrolled since, and the same shapes are selected, in the same places. */
  isUntouched(): boolean;
}

interface RowInView {
  readonly scroller: Element;
  /** The row's first screenshot, by which places in the row are measured. */
  readonly first: Element;
  readonly last: Element;
  /** The part of the window that can show it. */
  readonly room: Bounds;
  readonly isSelected: boolean;
}

/** Notes where things are. */
function holdView(store: EditorStore): HeldView | undefined {
  const main = document.querySelector("main");
  if (!main) return undefined;

  const view = main.getBoundingClientRect();
  const rows = [...main.querySelectorAll("[data-row-id]")].flatMap((row) => rowInView(row, view));
  const selected = rows.find(({ isSelected }) => isSelected);
  const shapes = selected && selectionInView(store, selected);
  const middle = (view.top + view.bottom) / 2;
  const distance = ({ first }: RowInView) => {
    const { top, bottom } = first.getBoundingClientRect();
    return Math.abs(clamp(middle, top, bottom) - middle);
  };
  const held =
    selected && (shapes || isFree(margins(selected).y))
      ? selected
      : rows.toSorted((a, b) => distance(a) - distance(b))[0];
  const returns = rows.map((row) => {
    const returned = holdBox(row, row === selected && shapes ? shapes : placeInView(row));
    const before = margins(row);
    return () => {
      const { x, y } = returned();
      row.scroller.scrollLeft += x;
      if (row === held) main.scrollTop += y;
      // The selected shapes push no row out that still fits.
      const after = margins(row);
      if (isFree(before.x)) row.scroller.scrollLeft += wayBack(after.x);
      if (row === held && isFree(before.y)) main.scrollTop += wayBack(after.y);
    };
  });
  const { selection, selectedShapes } = store.getState();
  const places = selectedShapes();
  const state = () => [
    main.clientWidth,
    main.clientHeight,
    ...rows.map(({ first }) => first.getBoundingClientRect().toJSON()),
  ];
  let atRest = state();
  return {
    restore: () => {
      returns.forEach((back) => back());
      atRest = state();
    },
    isUntouched: () => {
      const isSelected = store.getState().selection === selection;
      return isSelected && deepEqual(selectedShapes(), places) && deepEqual(state(), atRest);
    },
  };
}

function rowInView(row: Element, { top, bottom }: DOMRect): RowInView[] {
  const canvases = [...row.querySelectorAll("canvas")];
  const [first, last] = [canvases[0], canvases.at(-1)];
  const scroller = first?.closest(`.${styles["scroller"]}, .${styles["tiles"]}`);
  if (!first || !last || !scroller) return [];
  const { left, right } = scroller.getBoundingClientRect();
  const room = { minX: left, minY: top, maxX: right, maxY: bottom };
  const isSelected = row.getAttribute("aria-current") === "true";
  return [{ first, last, scroller, room, isSelected }];
}

/**
 * How far the box, which moves and grows with the row, has gone since from its place, or from the nearest one at
 * which it lies in the room or fills it.
 */
function holdBox({ first, room }: RowInView, box: Bounds): () => Point {
  const before = first.getBoundingClientRect();
  const across = (box.minX + box.maxX) / 2 - before.left;
  const down = (box.minY + box.maxY) / 2 - before.top;
  return () => {
    const { left, top, height } = first.getBoundingClientRect();
    // Its width is rounded, which would add up to a row's end.
    const growth = height / before.height;
    const x = steadyMiddle([box.minX, box.maxX], growth, [room.minX, room.maxX]);
    const y = steadyMiddle([box.minY, box.maxY], growth, [room.minY, room.maxY]);
    return { x: left + growth * across - x, y: top + growth * down - y };
  };
}

type Span = readonly [from: number, to: number];

function steadyMiddle([from, to]: Span, growth: number, [start, end]: Span): number {
  const half = (growth * (to - from)) / 2;
  const ends = [start + half, end - half];
  return clamp((from + to) / 2, Math.min(...ends), Math.max(...ends));
}

/** The room on either side; less than nothing where something goes on outside it. */
type Margins = readonly [before: number, after: number];

function margins({ first, last, room }: RowInView): { readonly x: Margins; readonly y: Margins } {
  const { left, top, bottom } = first.getBoundingClientRect();
  const { right } = last.getBoundingClientRect();
  return {
    x: [left - room.minX, room.maxX - right],
    y: [top - room.minY, room.maxY - bottom],
  };
}

const isFree = ([before, after]: Margins): boolean => before >= 0 && after >= 0;

/** The least way after which one sees the whole again; none where it doesn't fit. */
const wayBack = ([before, after]: Margins): number =>
  before + after < 0 ? 0 : clamp(0, -after, before);

/** The beginning of a row that can be seen as a whole, else the middle of what can be seen of it. */
function placeInView(row: RowInView): Bounds {
  const { first, room } = row;
  const { left, top, bottom } = first.getBoundingClientRect();
  const x = isFree(margins(row).x) ? left : (room.minX + room.maxX) / 2;
  return { minX: x, minY: Math.max(top, room.minY), maxX: x, maxY: Math.min(bottom, room.maxY) };
}

/** What can be seen of the selected shapes. */
function selectionInView(store: EditorStore, { first, room }: RowInView): Bounds | undefined {
  const { document, selection } = store.getState();
  const shown = shownRow(document, selection.rowId);
  const boxes = shown?.shapes
    .filter(({ id }) => selection.shapeIds.has(id))
    .map(CanvasShapeModel.aabb);
  if (!shown || !boxes?.length) return undefined;
  const canvas = first.getBoundingClientRect();
  const scale = canvas.height / shown.row.templateHeight;
  const view = {
    ...room,
    minY: Math.max(room.minY, canvas.top),
    maxY: Math.min(room.maxY, canvas.bottom),
  };
  const box = {
    minX: canvas.left + Math.min(...boxes.map(({ minX }) => minX)) * scale,
    minY: canvas.top + Math.min(...boxes.map(({ minY }) => minY)) * scale,
    maxX: canvas.left + Math.max(...boxes.map(({ maxX }) => maxX)) * scale,
    maxY: canvas.top + Math.max(...boxes.map(({ maxY }) => maxY)) * scale,
  };
  if (!Bounds.overlaps(box, view)) return undefined;
  return {
    minX: Math.max(box.minX, view.minX),
    minY: Math.max(box.minY, view.minY),
    maxX: Math.min(box.maxX, view.maxX),
    maxY: Math.min(box.maxY, view.maxY),
  };
}
