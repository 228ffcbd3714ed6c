import { useEffect } from "react";
import type { Point } from "#domain/core/geometry.ts";
import type { EditorStore } from "#page/features/editor/store/EditorStore.ts";
import { pressedCommand } from "#page/lib/commandKeys.ts";
import { isForFocused, isTextEntry, modalOpen } from "#page/ui/keyboardOwnership.ts";
import { takesPastes } from "#page/ui/pastedFiles.ts";
import { COMMANDS } from "#shared/commands.ts";
import { EDITOR_COMMANDS, runMenuCommand } from "./runMenuCommand.ts";

/** What the editor's keys stand for: the commands of the menu bar, and some that it doesn't have. */
const KEYED_COMMANDS = [...EDITOR_COMMANDS, "nudge", "nudgeFar", "endCrop"] as const;

const ARROWS: Readonly<Record<string, Point>> = {
  ArrowLeft: { x: -1, y: 0 },
  ArrowRight: { x: 1, y: 0 },
  ArrowUp: { x: 0, y: -1 },
  ArrowDown: { x: 0, y: 1 },
};

/** Row units that an arrow key moves shapes, and those with Shift held. */
const STEP = 1;
const LARGE_STEP = 10;

/** While a project is shown, its store answers the keys and the application menu. */
export function useEditorShortcuts(store: EditorStore): void {
  useEffect(() => {
    const onKeyDown = (event: KeyboardEvent) => {
      const command = pressedCommand(event, ["undo", "redo", "paste"]);
      if (event.defaultPrevented || isForFocused(event.target, command) || modalOpen()) return;
      if (store.getState().textEdit) return;
      if (pressed(store, event)) event.preventDefault();
    };
    // Where pictures can be pasted, and there is none, it is shapes that the user has copied.
    const onPaste = ({ target, defaultPrevented }: ClipboardEvent) => {
      if (defaultPrevented || isTextEntry(target) || modalOpen()) return;
      if (takesPastes(target)) store.getState().paste();
    };
    window.addEventListener("keydown", onKeyDown);
    window.addEventListener("paste", onPaste);
    const unsubscribe = host.onMenuCommand((command) => {
      const isElsewhere = isForFocused(document.activeElement, command) || modalOpen();
      if (!isElsewhere) runMenuCommand(store, command);
    });
    return () => {
      window.removeEventListener("keydown", onKeyDown);
      window.removeEventListener("paste", onPaste);
      unsubscribe();
    };
  }, [store]);
}

/** Runs what the key stands for; false for a key that the page may keep. */
function pressed(store: EditorStore, event: KeyboardEvent): boolean {
  // Escape leads out whatever else is held.
  const command = event.key === "Escape" ? "deselect" : pressedCommand(event, KEYED_COMMANDS);
  if (!command) return false;
  const { selection, croppingShapeId, endImageCrop, nudge } = store.getState();
  if (COMMANDS[command].when === "selection") {
    const isInPanel = event.target instanceof Element && event.target.closest('[role="dialog"]');
    if (isInPanel || selection.shapeIds.size === 0) return false;
  }
  const arrow = ARROWS[event.key];
  if (arrow) {
    const step = command === "nudgeFar" ? LARGE_STEP : STEP;
    nudge(arrow.x * step, arrow.y * step);
  } else if (command === "endCrop") {
    if (croppingShapeId === undefined) return false;
    endImageCrop();
  } else runMenuCommand(store, command);
  return true;
}
