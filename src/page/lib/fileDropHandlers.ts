/*
 * Turns drag events on a zone into calls that mark it, unmark it and pass on a drop.
 */
import type { DragEvent } from "react";

interface FileDropHandlers {
  readonly onDragOver: (event: DragEvent) => void;
  readonly onDragLeave: (event: DragEvent) => void;
  readonly onDrop: (event: DragEvent) => void;
}

/** The handlers of a drop zone for files; any other drag passes by. */
export function fileDropHandlers(
  onOver: (event: DragEvent) => void,
  onLeave: () => void,
  onDrop: (event: DragEvent) => void,
): FileDropHandlers {
  return {
    onDragOver: (event) => {
      if (!holdsFiles(event)) return;
      // Without this the browser doesn't accept the zone as a target, and no drop event follows.
      event.preventDefault();
      event.dataTransfer.dropEffect = "copy";
      onOver(event);
    },
    onDragLeave: (event) => {
      const next = event.relatedTarget;
      // Moving onto a child also fires dragleave, with the child as `relatedTarget`; the zone
      // stays marked then.
      if (!(next instanceof Node && event.currentTarget.contains(next))) onLeave();
    },
    onDrop: (event) => {
      if (!holdsFiles(event)) return;
      event.preventDefault();
      onLeave();
      onDrop(event);
    },
  };
}

function holdsFiles(event: DragEvent): boolean {
  return event.dataTransfer.types.includes("Files");
}
