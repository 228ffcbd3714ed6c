import { expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import { inspectorPrefs } from "#page/settings/inspectorPrefs.ts";
import { makeDocument, makeLocaleState, makeRow } from "#test/documents.ts";
import { box, type OpenedCanvas, openCanvas } from "#test/editor/openCanvas.tsx";
import { mouse } from "#test/editor/realInput.ts";
import { EditorZoom, editorZoom } from "#page/settings/editorZoom.ts";
import { SHORTCUTS } from "./topics/shortcutTopic.ts";

const rows = SHORTCUTS.blocks.flatMap((block) => (block.kind === "shortcuts" ? block.rows : []));

/** A key combination as the help writes it, for `userEvent.keyboard`. */
function typed(keys: string): string {
  const parts = keys.split("+").filter((part, index, all) => part !== "" || index < all.length - 1);
  const key = parts.pop() ?? "";
  const named = { Esc: "Escape", Delete: "Delete" }[key];
  const pressed = named ? `{${named}}` : key === "[" ? "[[" : key.toLowerCase();
  const held = parts.map((part) => (part === "Ctrl" ? "Control" : part));
  return `${held.map((part) => `{${part}>}`).join("")}${pressed}${held.map((part) => `{/${part}}`).join("")}`;
}

const order = ({ shapes }: OpenedCanvas) =>
  shapes()
    .map(({ id }) => id)
    .join("");
const language = ({ store }: OpenedCanvas) =>
  store.getState().document.localeState?.activeLocaleCode;
const zoom = () => editorZoom.getState().level;

type Look = (canvas: OpenedCanvas) => unknown;

/** What each entry changes, looked at before and after. */
const CHANGES: Readonly<Record<string, Look>> = {
  Undo: (canvas) => canvas.shape("a").x,
  Redo: (canvas) => canvas.shape("a").x,
  "Copy selected shapes, or focused text": ({ clipboard }) => clipboard.copied?.shapes.length,
  "Paste shapes, or focused text": order,
  "Select all shapes in the active row, or focused text": ({ selected }) => selected().length,
  "Duplicate selected shapes": order,
  "Lock or unlock selected shapes": (canvas) => canvas.shape("a").isLocked ?? false,
  "Delete selected shapes": order,
  "Deselect shapes, then the row": ({ selected }) => selected().length,
  "Bring shape to front": order,
  "Send shape to back": order,
  "Nudge selection by 1px": (canvas) => canvas.shape("a").x,
  "Nudge selection by 10px": (canvas) => canvas.shape("a").x,
  "Zoom in": zoom,
  "Zoom out": zoom,
  "Reset to default zoom": zoom,
  "Show or hide the inspector": () => inspectorPrefs.getState().presented,
  "Next language": language,
  "Previous language": language,
  "Switch to base language": language,
};

/** What must have happened before the keys can do anything. */
const BEFORE: Readonly<Record<string, (canvas: OpenedCanvas) => void>> = {
  Undo: ({ store }) => store.getState().nudge(5, 0),
  Redo: ({ store }) => {
    store.getState().nudge(5, 0);
    store.getState().undo();
  },
  "Paste shapes, or focused text": ({ store }) => store.getState().copySelection(),
  "Send shape to back": ({ store }) => store.getState().bringSelectionToFront(),
  "Reset to default zoom": () => EditorZoom.set(2),
  "Switch to base language": ({ store }) => store.getState().setActiveLocale("fr"),
};

/** Gestures and keys that other tests look at: dragging, typing, scrolling, and the window's own. */
const ELSEWHERE = [
  "New project",
  "Cut focused text",
  "Duplicate while dragging",
  "Rotate in 15° steps",
  "Keep the aspect ratio",
  "Focus on selection",
  "Edit text in place",
  "Finish editing",
  "Go to the next part of the window, as from a shape to its properties",
  "Go to the previous part of the window",
  "Open Settings",
  "Open Zentarro Help",
];

test("every entry of the help's list is looked at", () => {
  expect(rows.map(({ description }) => description).toSorted()).toEqual(
    [...Object.keys(CHANGES), ...ELSEWHERE].toSorted(),
  );
});

const ARROWS: Readonly<Record<string, string>> = {
  "← → ↑ ↓": "{ArrowRight}",
  "Shift + Arrow": "{Shift>}{ArrowRight}{/Shift}",
};

test.each(rows.filter(({ description }) => description in CHANGES))(
  "$keys: $description",
  async ({ keys, description }) => {
    const row = makeRow({
      templateWidth: 500,
      templateHeight: 500,
      shapes: [box("a", 50, 50), box("b", 250, 250)],
    });
    const canvas = await openCanvas(makeDocument([row], makeLocaleState(["en", "de", "fr"])));
    EditorZoom.reset();
    await mouse.click(...canvas.at(100, 100));
    BEFORE[description]?.(canvas);
    const look = CHANGES[description]!;
    const before = look(canvas);
    await userEvent.keyboard(ARROWS[keys] ?? typed(keys));
    await canvas.store.getState().settled();
    expect(look(canvas)).not.toEqual(before);
  },
);
