import { type DragEvent, useState } from "react";
import { classes } from "#page/ui/classes.ts";
import styles from "./languageDialogs.module.css";

interface Drag {
  readonly from: number;
  /** The place before which a drop lands; the number of lines means after the last. */
  readonly to?: number;
}

/** Drags lines of a list to other places. The first line stays where it is. */
export function useReordering(count: number, onMove: (from: number, to: number) => void) {
  const [drag, setDrag] = useState<Drag>();
  return {
    handlersOf: (index: number) => ({
      onDragStart: (event: DragEvent) => {
        event.dataTransfer.effectAllowed = "move";
        setDrag({ from: index });
      },
      onDragOver: (event: DragEvent) => {
        // Only lines of this list: files and texts from elsewhere start no drag here.
        if (!drag) return;
        event.preventDefault();
        const to = placeOf(event, index);
        if (to !== drag.to) setDrag({ ...drag, to });
      },
      onDrop: (event: DragEvent) => {
        if (!drag) return;
        event.preventDefault();
        onMove(drag.from, placeOf(event, index));
        setDrag(undefined);
      },
      onDragEnd: () => setDrag(undefined),
    }),
    classOf: (index: number): string =>
      classes(
        index === drag?.from && styles.dragged,
        index === drag?.to && styles.dropBefore,
        index === count - 1 && drag?.to === count && styles.dropAfter,
      ),
  };
}

function placeOf(event: DragEvent, index: number): number {
  const { top, height } = event.currentTarget.getBoundingClientRect();
  return event.clientY < top + height / 2 ? index : index + 1;
}
