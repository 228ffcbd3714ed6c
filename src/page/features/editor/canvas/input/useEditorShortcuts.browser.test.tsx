/*
 * Drives a mounted editor with real key presses, mouse input and menu picks, then reads the
 * outcome from its store. Most tests start from openTwoShapes, which leaves shape a selected, and
 * go on as one long sequence: each expectation builds on the state that the steps before it left,
 * so steps can't be moved or dropped singly. Zoom and inspector settings live in stores outside
 * the editor, so the tests that change them bring them back. Pasting and duplicating finish later
 * than the key press, hence the waits for settled().
 */
import { expect, onTestFinished, test } from "vitest";
import { userEvent } from "vitest/browser";
import { DocumentEditing } from "#domain/canvas/DocumentEditing.ts";
import { editorZoom, EditorZoom } from "#page/settings/editorZoom.ts";
import { inspectorPrefs } from "#page/settings/inspectorPrefs.ts";
import { takePastedFiles } from "#page/ui/pastedFiles.ts";
import { makeDocument, makeLocaleState, makeRow } from "#test/documents.ts";
import { box, openCanvas } from "#test/editor/openCanvas.tsx";
import { mouse } from "#test/editor/realInput.ts";

const { keyboard } = userEvent;
/**
 * Control stays down until the closing tag, so modifiers nested in the keys add to it:
 * ctrl("{Alt>}0{/Alt}") presses Control, Alt and 0 together.
 */
const ctrl = (keys: string) => keyboard(`{Control>}${keys}{/Control}`);

/**
 * One row with a at (50, 50) and b at (250, 250). The click at (100, 100) lands on a, which
 * selects it, so commands that need a selection have one from the start.
 */
async function openTwoShapes() {
  const row = makeRow({
    templateWidth: 500,
    templateHeight: 500,
    shapes: [box("a", 50, 50), box("b", 250, 250)],
  });
  const canvas = await openCanvas(makeDocument([row], makeLocaleState(["en", "de", "fr"])));
  await mouse.click(...canvas.at(100, 100));
  return {
    ...canvas,
    // Reads the store anew at each call, so a test can keep the function and still see later
    // changes of language.
    language: () => canvas.store.getState().document.localeState?.activeLocaleCode,
  };
}

test("keys edit the selected shapes and step back out of the selection", async () => {
  const { store, shape, shapes, selected, steps, clipboard, at } = await openTwoShapes();
  // Two plain arrows move by 1 and the one with Shift by 10: x is 50 + 1 + 10 = 61, y is 50 + 1 =
  // 51.
  await keyboard("{ArrowRight}{ArrowDown}{Shift>}{ArrowRight}{/Shift}");
  expect(shape("a")).toMatchObject({ x: 61, y: 51 });
  // Arrows with Control or Alt aren't nudges, so x must still be 61 after both.
  await ctrl("{ArrowLeft}");
  await keyboard("{Alt>}{ArrowLeft}{/Alt}");
  expect(shape("a").x).toBe(61);

  await ctrl("l");
  expect(shape("a").isLocked).toBe(true);
  // On a slow machine the nudges are more than one step.
  const taken = steps();
  // Undoes every step, the locking included, whatever their number. All but one are then redone
  // with Control+Y and the last with Control+Shift+Z, so both redo keys are covered; had either
  // failed, a would lack its lock.
  for (const _ of taken) await ctrl("z");
  expect(shape("a")).toMatchObject({ x: 50, y: 50 });
  for (const _ of taken.slice(1)) await ctrl("y");
  await ctrl("{Shift>}Z{/Shift}");
  expect(shape("a")).toMatchObject({ x: 61, isLocked: true });
  // Takes the lock off again before the shape is reordered, copied and deleted.
  await ctrl("l");

  await ctrl("{Shift>}]{/Shift}");
  expect(shapes().map(({ id }) => id)).toEqual(["b", "a"]);
  // In user-event's key syntax a doubled bracket stands for one press of that key, since a single
  // one opens a key code. The closing bracket needs no doubling.
  await ctrl("{Shift>}[[{/Shift}");
  expect(shapes().map(({ id }) => id)).toEqual(["a", "b"]);

  await ctrl("c");
  expect(clipboard.copied?.shapes.map(({ id }) => id)).toEqual(["a"]);
  // The paste goes to where the pointer is. The copy lies around (300, 100), so its corner is at
  // (250, 50).
  await mouse.move(...at(300, 100));
  await ctrl("v");
  await store.getState().settled();
  expect(shapes()).toHaveLength(3);
  expect(shapes()[2]).toMatchObject({ x: 250, y: 50 });
  // Duplicates the pasted shape, which is now the selected one, 50 further each way: (250, 50)
  // becomes (300, 100). The Delete that follows removes just this duplicate.
  await ctrl("d");
  await store.getState().settled();
  expect(shapes()[3]).toMatchObject({ x: 300, y: 100 });
  await keyboard("{Delete}");
  expect(shapes()).toHaveLength(3);
  expect(steps().at(-1)).toBe("Delete Shapes");

  await ctrl("a");
  expect(selected()).toHaveLength(3);
  // Escape leaves in two stages: the first empties the shape selection but keeps the row, the
  // second lets go of the row. Backspace between them finds no selected shape and must delete
  // nothing.
  await keyboard("{Escape}");
  expect(store.getState().selection).toMatchObject({ rowId: "row", shapeIds: new Set() });
  await keyboard("{Backspace}");
  expect(shapes()).toHaveLength(3);
  await keyboard("{Escape}");
  expect(store.getState().selection.rowId).toBeUndefined();
});

test("keys change zoom, language and inspector", async () => {
  const { language } = await openTwoShapes();
  // Both ways to type a plus zoom in by a quarter: 1, 1.25, 1.5.
  await ctrl("=");
  await ctrl("{Shift>}+{/Shift}");
  expect(editorZoom.getState().level).toBe(1.5);
  await ctrl("-");
  expect(editorZoom.getState().level).toBe(1.25);
  await ctrl("0");
  expect(editorZoom.getState().level).toBe(1);

  await ctrl("]");
  expect(language()).toBe("de");
  // From de the first press goes back to en, the second wraps round from the first language to the
  // last, fr.
  await ctrl("[[");
  await ctrl("[[");
  expect(language()).toBe("fr");
  await ctrl("{Alt>}0{/Alt}");
  expect(language()).toBe("en");

  const { presented } = inspectorPrefs.getState();
  await ctrl("{Alt>}i{/Alt}");
  expect(inspectorPrefs.getState().presented).toBe(!presented);
  // The second press puts the inspector's setting back as it was.
  await ctrl("{Alt>}i{/Alt}");
});

test("a text field, a menu and a popover keep the keys that are theirs", async () => {
  const { store, shapes, shape, at, selected } = await openTwoShapes();
  // The dialog role matters: commands that need a selection are left alone when the key comes from
  // inside such an element, even from a button that doesn't use the key itself.
  const popover = document.createElement("div");
  popover.setAttribute("role", "dialog");
  popover.innerHTML = "<input><button>Button</button>";
  document.body.append(popover);
  popover.querySelector("input")!.focus();
  await keyboard("x{Backspace}{ArrowLeft}");
  await ctrl("d");
  popover.querySelector("button")!.focus();
  await keyboard("{ArrowLeft}{Delete}");
  expect(shapes()).toHaveLength(2);
  expect(shape("a").x).toBe(50);
  // Locking still works from the button, as not every command that acts on shapes is held back in
  // a dialog.
  await ctrl("l");
  expect(shape("a").isLocked).toBe(true);
  popover.remove();

  await mouse.click(...at(300, 300), { button: "right" });
  await expect.poll(() => document.querySelector("[role=menu]")).not.toBeNull();
  // This Escape belongs to the open menu. Had the editor answered it too, a would no longer be
  // selected.
  await keyboard("{Escape}");
  await expect.poll(() => document.querySelector("[role=menu]")).toBeNull();
  expect(selected()).toEqual(["a"]);
  expect(store.getState().selection.rowId).toBe("row");
});

test("whoever types while an agent changes the same text doesn't delete its shape", async () => {
  const { at, shapes, store } = await openCanvas([box("a", 50, 50, { type: "text", text: "Old" })]);
  await mouse.doubleClick(...at(100, 100));
  await keyboard("New wro");
  // The agent's edit arrives in the middle of a word and changes another property of the same
  // shape. The text field must survive it, or the Backspaces below would reach the editor and
  // delete the shape.
  await store.getState().applyAgentEdit("Edit Shape", (data) => ({
    data: DocumentEditing.updateShape(data, "row", "a", (shape) => ({ ...shape, opacity: 0.5 })),
    result: undefined,
    writeFiles: () => Promise.resolve(),
  }));
  // Two Backspaces turn "New wro" into "New w", and "ord" completes it. Escape ends the writing
  // but keeps the shape selected, so the next Delete removes it.
  await keyboard("{Backspace}{Backspace}ord{Escape}");
  expect(shapes()).toMatchObject([{ text: "New word", opacity: 0.5 }]);
  await keyboard("{Delete}");
  expect(shapes()).toEqual([]);
});

test("where pictures can be pasted, copied shapes are pasted into their row", async () => {
  const { store, shapes } = await openTwoShapes();
  const panel = document.body.appendChild(document.createElement("button"));
  // The panel takes pasted pictures, but the clipboard holds shapes, so its callback must not run.
  // The returned function undoes the registration when the test ends.
  onTestFinished(takePastedFiles(panel, () => expect.unreachable()));
  await ctrl("c");
  panel.focus();
  await ctrl("v");
  await store.getState().settled();
  // Exactly one copy: the key press and the paste event that follows it must not both paste.
  expect(shapes()).toHaveLength(3);
  panel.remove();
});

test("Enter ends cropping, where arrows move the picture; F scrolls to the selection", async () => {
  const picture = { source: document.createElement("canvas"), width: 200, height: 100 };
  const image = box("a", 1100, 100, { type: "image", imageFileName: "a.png" });
  const { store, shape } = await openCanvas([image], { images: { "a.png": picture } });
  store.getState().beginImageCrop("row", "a");
  await keyboard("{ArrowLeft}");
  // The nudge goes into the crop's offset while the frame stays at 1100.
  expect(shape("a")).toMatchObject({ x: 1100, imageCrop: { offsetX: -0.01 } });
  await keyboard("{Enter}");
  expect(store.getState().croppingShapeId).toBeUndefined();
  const scroller = document.querySelector("canvas")!.parentElement!.parentElement!.parentElement!;
  // With Shift held, F is no command and nothing scrolls; the plain key brings the far shape into
  // view.
  await keyboard("{Shift>}F{/Shift}");
  expect(scroller.scrollLeft).toBe(0);
  await keyboard("f");
  expect(scroller.scrollLeft).toBeGreaterThan(300);
});

test("every entry of the menu bar reaches the project, but not while a field has the focus", async () => {
  const { pickInMenuBar, store, shapes, shape, selected, language } = await openTwoShapes();
  const state = () => store.getState();
  // The rows run in order on one document, each from the state that the one before left: paste
  // makes 2 + 2 = 4 shapes, duplicate 6, delete 4. Deselect lets go of the row at once because
  // delete left no shape selected. An unknown language and "toString", a name that every object
  // inherits, must change nothing.
  const picks: readonly (readonly [command: string, read: () => unknown, result: unknown])[] = [
    ["lock", () => shape("a").isLocked, true],
    ["undo", () => shape("a").isLocked, undefined],
    ["redo", () => shape("a").isLocked, true],
    ["lock", () => shape("a").isLocked, undefined],
    ["bringToFront", () => shapes()[1]!.id, "a"],
    ["sendToBack", () => shapes()[0]!.id, "a"],
    ["selectAll", () => selected().length, 2],
    ["copy", () => state().canPasteTextStyle(), false],
    ["paste", () => shapes().length, 4],
    ["duplicate", () => shapes().length, 6],
    ["delete", () => shapes().length, 4],
    ["deselect", () => state().selection.rowId, undefined],
    ["language:fr", language, "fr"],
    ["nextLanguage", language, "en"],
    ["previousLanguage", language, "fr"],
    ["baseLanguage", language, "en"],
    ["language:xx", language, "en"],
    ["zoomIn", () => editorZoom.getState().level, 1.25],
    ["zoomOut", () => editorZoom.getState().level, 1],
    ["zoomIn", () => editorZoom.getState().level, 1.25],
    ["actualSize", () => editorZoom.getState().level, 1],
    ["toString", () => shapes().length, 4],
  ];
  for (const [command, read, result] of picks) {
    pickInMenuBar(command);
    await state().settled();
    // The command is compared along with the result so that a failure tells which row it was.
    expect([command, read()]).toEqual([command, result]);
  }
  const field = document.createElement("input");
  document.body.append(field);
  field.focus();
  pickInMenuBar("undo");
  expect(shapes()).toHaveLength(4);
  field.remove();
  // The zoom level is shared by the page, so it is reset for whatever runs next.
  EditorZoom.reset();
});
