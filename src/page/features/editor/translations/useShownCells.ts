import { type FocusEvent, type UIEvent, useState } from "react";

/** The pixels that the style sheet gives a cell. */
export const LINE_HEIGHT = 124;
export const BASE_WIDTH = 320;
export const COLUMN_WIDTH = 260;

/** As many cells as the table has room for, and some to scroll into. */
const REACH = { lines: 8, columns: 6 };
const BEFORE = 2;

interface Cell {
  readonly line: number;
  /** The column of the base language isn't counted: it is always there. */
  readonly column: number;
}

interface ShownCells {
  readonly lines: readonly number[];
  readonly columns: readonly number[];
  /** Brings a cell onto the page that is about to take the focus. */
  readonly show: (cell: Cell) => void;
  readonly onScroll: (event: UIEvent) => void;
  readonly onFocus: (event: FocusEvent) => void;
}

/**
 * Which cells of a large table are on the page: those around the view, and whichever the focus can go
 * to next, so that the keyboard reaches all. The cell with the focus keeps it out of view, too.
 */
export function useShownCells(lineCount: number, columnCount: number): ShownCells {
  const [first, setFirst] = useState<Cell>({ line: 0, column: 0 });
  const [focused, setFocused] = useState<Cell>({ line: 0, column: -1 });
  return {
    lines: shownIndexes(lineCount, first.line, REACH.lines, focused.line),
    columns: shownIndexes(columnCount, first.column, REACH.columns, focused.column),
    show: setFocused,
    onScroll: ({ currentTarget: { scrollTop, scrollLeft } }) => {
      const line = Math.floor(scrollTop / LINE_HEIGHT);
      // Counts down from 0 where the table reads from right to left.
      const column = Math.floor(Math.abs(scrollLeft) / COLUMN_WIDTH);
      if (line !== first.line || column !== first.column) setFirst({ line, column });
    },
    onFocus: ({ target }) => {
      const { line, column } = target.closest<HTMLElement>("[data-column]")?.dataset ?? {};
      if (line !== undefined) setFocused({ line: Number(line), column: Number(column) });
    },
  };
}

function shownIndexes(count: number, first: number, reach: number, focused: number): number[] {
  const indexes = new Set([0, focused - 1, focused, focused + 1, count - 1]);
  for (let index = first - BEFORE; index < first + reach; index++) indexes.add(index);
  return [...indexes].filter((index) => index >= 0 && index < count).sort((a, b) => a - b);
}
