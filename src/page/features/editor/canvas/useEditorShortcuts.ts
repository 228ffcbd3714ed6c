import { useEffect } from "react";
import type { Point } from "#domain/core/geometry.ts";
import { isTextEntry, modalOpen } from "#page/ui/keyboardOwnership.ts";
import type { EditorStore } from "../store/EditorStore.ts";
import { type MenuCommand, runMenuCommand } from "./runMenuCommand.ts";

/** The keys that work anywhere in the window. The first match counts. */
interface Shortcut {
  readonly command: MenuCommand;
  readonly alt?: boolean;
  /** Without it, Shift may be held or not. */
  readonly shift?: boolean;
  /** What the key types, in lower case. */
  readonly keys?: readonly string[];
  /** The key's place, where the layout or Shift changes what it types. */
  readonly code?: string;
}

/** All with Ctrl. */
const SHORTCUTS: readonly Shortcut[] = [
  { keys: ["i"], alt: true, command: "toggleInspector" },
  { keys: ["y"], command: "redo" },
  { keys: ["z"], shift: true, command: "redo" },
  { keys: ["z"], command: "undo" },
  { keys: ["a"], command: "selectAll" },
  { keys: ["c"], command: "copy" },
  { keys: ["v"], command: "paste" },
  { keys: ["d"], command: "duplicate" },
  { keys: ["l"], command: "lock" },
  { keys: ["=", "+"], command: "zoomIn" },
  { keys: ["-"], command: "zoomOut" },
  { keys: ["0"], command: "actualSize" },
  { code: "BracketRight", shift: true, command: "bringToFront" },
  { code: "BracketLeft", shift: true, command: "sendToBack" },
  { code: "BracketRight", command: "nextLanguage" },
  { code: "BracketLeft", command: "previousLanguage" },
  { code: "Digit0", alt: true, command: "baseLanguage" },
];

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
      if (event.defaultPrevented || isTextEntry(event.target) || modalOpen()) return;
      if (store.getState().textEdit) return;
      if (pressed(store, event)) event.preventDefault();
    };
    window.addEventListener("keydown", onKeyDown);
    const unsubscribe = host.onMenuCommand((command) => {
      if (!isTextEntry(document.activeElement) && !modalOpen()) runMenuCommand(store, command);
    });
    return () => {
      window.removeEventListener("keydown", onKeyDown);
      unsubscribe();
    };
  }, [store]);
}

/** Runs what the key stands for; false for a key that the page may keep. */
function pressed(store: EditorStore, event: KeyboardEvent): boolean {
  const command = event.key === "Escape" ? "deselect" : shortcutFor(event)?.command;
  if (command) {
    runMenuCommand(store, command);
    return true;
  }
  const hasModifier = event.ctrlKey || event.altKey || event.metaKey;
  const isInPopover = event.target instanceof Element && event.target.closest('[role="dialog"]');
  return !hasModifier && !isInPopover && pressedOnShapes(store, event);
}

function shortcutFor(event: KeyboardEvent): Shortcut | undefined {
  if (!event.ctrlKey || event.metaKey) return undefined;
  return SHORTCUTS.find(
    ({ alt = false, shift = event.shiftKey, keys, code }) =>
      alt === event.altKey &&
      shift === event.shiftKey &&
      (code === event.code || keys?.includes(event.key.toLowerCase()) === true),
  );
}

/** The plain keys, which need a selected shape. */
function pressedOnShapes(store: EditorStore, { key, shiftKey }: KeyboardEvent): boolean {
  const { selection, croppingShapeId, endImageCrop, focusOnSelection, deleteSelection, nudge } =
    store.getState();
  if (selection.shapeIds.size === 0) return false;
  const arrow = ARROWS[key];
  const step = shiftKey ? LARGE_STEP : STEP;
  if (key === "Enter" && croppingShapeId !== undefined) endImageCrop();
  else if (key.toLowerCase() === "f" && !shiftKey) focusOnSelection();
  else if (key === "Delete" || key === "Backspace") deleteSelection();
  else if (arrow) nudge(arrow.x * step, arrow.y * step);
  else return false;
  return true;
}
