/*
 * Tests text editing on the canvas with real keys, mouse and input method in a browser. Most tests
 * open a text through openText, type or press something, and then compare three places: the field
 * on the page, the draft in the store's textEdit, and the shape in the document. The draft follows
 * the typing, while the document gets the text when the edit ends or something else, such as an
 * agent's edit, makes a step of it. Undo within an open edit is checked through the draft.
 */
import { expect, onTestFinished, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { DocumentEditing } from "#domain/canvas/DocumentEditing.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { RichText } from "#domain/text/RichText.ts";
import type { EditorStore } from "#page/features/editor/store/EditorStore.ts";
import { EditorZoom } from "#page/settings/editorZoom.ts";
import { PropertiesBar } from "../properties/PropertiesBar.tsx";
import { makeDocument, makeLocaleState, makeRow } from "#test/documents.ts";
import { box, openCanvas } from "#test/editor/openCanvas.tsx";
import { field, openText, paste } from "#test/editor/openText.tsx";
import { inputMethod, mouse } from "#test/editor/realInput.ts";

const { keyboard } = userEvent;
/**
 * The name has to match exactly, as "Font size" is also a part of "Increase font size".
 */
const press = (name: string) => page.getByRole("button", { name, exact: true }).click();

/**
 * Writes each run as its text followed by its marks, so that a bold and underlined "two" reads
 * "two bold underline".
 */
const runsOf = ({ richText = "" }: CanvasShapeModel) =>
  RichText.decode(richText)?.map(({ text, bold, italic, underline }) => {
    const marks = [bold && "bold", italic && "italic", underline && "underline"];
    return [text, ...marks.filter(Boolean)].join(" ");
  });

test("typing replaces the whole text, and Escape makes it one step", async () => {
  const { text, steps, selected, store } = await openText("Old");
  // The whole text is selected when the edit begins. A paste without any text must not replace
  // that selection with nothing.
  paste(new DataTransfer());
  expect(field.element().textContent).toBe("Old");
  const drafts: string[] = [];
  store.subscribe(({ textEdit }) => drafts.push(textEdit?.draft ?? ""));
  await keyboard("New text");
  // Each letter is applied once, though the page tells of it twice.
  expect(drafts).toHaveLength(8);
  await keyboard("{Enter}line");
  expect(store.getState().textEdit?.draft).toBe("New text\nline");
  // The line break is in the draft only; the document still has the old text until Escape.
  expect(text().text).toBe("Old");
  await keyboard("{Escape}");
  expect(text()).toMatchObject({ text: "New text\nline", richText: undefined });
  expect(steps()).toEqual(["Edit Text"]);
  expect(selected()).toEqual(["text"]);
  // The first Escape ended the edit and left the shape selected; the second one clears the
  // selection.
  await keyboard("{Escape}");
  expect(selected()).toEqual([]);
});

test("an edit that changes nothing is no step; a press beside the text ends it", async () => {
  const { at, steps, store, text } = await openText("Same");
  await mouse.click(...at(450, 450));
  expect(store.getState().textEdit).toBeUndefined();
  expect(steps()).toEqual([]);
  store.getState().beginTextEdit("row", "text");
  await expect.element(field).toHaveFocus();
  // Both presses have the same x, so their height alone decides: the lower one sets the caret at
  // the end for "!", the upper one at the start for "The ".
  await mouse.click(...at(100, 390));
  await keyboard("!");
  await mouse.click(...at(100, 210));
  await keyboard("The ");
  expect(store.getState().textEdit?.draft).toBe("The Same!");
  await mouse.click(...at(450, 450));
  expect(text().text).toBe("The Same!");
});

/** An agent's edit of the text on the canvas. */
const editAsAgent = (store: EditorStore, change: Partial<CanvasShapeModel>) =>
  store.getState().applyAgentEdit("Agent", (document) => ({
    data: DocumentEditing.updateShape(document, "row", "text", (shape) => ({
      ...shape,
      ...change,
    })),
    result: undefined,
    writeFiles: async () => {},
  }));

test("typing goes on where it was while an agent moves and styles the text", async () => {
  const { steps, store, text } = await openText("One");
  // Five steps to the left put the caret before "three". "two " typed there later gives "One two
  // three" only if the caret has survived the agent's edit.
  await keyboard("{End} three{ArrowLeft}{ArrowLeft}{ArrowLeft}{ArrowLeft}{ArrowLeft}");
  const left = field.element().getBoundingClientRect().left;
  await editAsAgent(store, { x: 90, fontSize: 60 });
  await expect.element(field).toHaveStyle({ fontSize: "60px" });
  expect(field.element().getBoundingClientRect().left).toBeGreaterThan(left);
  await keyboard("two {Shift>}{ArrowLeft}{ArrowLeft}{ArrowLeft}{ArrowLeft}{/Shift}");
  await press("Toggle bold");
  await keyboard("{Escape}");
  expect(text()).toMatchObject({ x: 90, fontSize: 60, text: "One two three" });
  // The bold "two " splits the text into three runs, and each of them must have taken the agent's
  // size.
  expect(RichText.decode(text().richText!)!.map(({ fontSize }) => fontSize)).toEqual([60, 60, 60]);
  // The agent's edit closes what was typed before it as a step of its own, and the typing after it
  // makes another.
  expect(steps()).toEqual(["Edit Text", "Agent", "Edit Text"]);
});

test("an agent's words show in the open text once the user pauses, and its undo has the others", async () => {
  const { store, text } = await openText("One");
  await keyboard("Two");
  // Not awaited here: the edit lands only once the typing pauses, and the typing has to go on
  // meanwhile.
  const landed = editAsAgent(store, { text: "Three" });
  await keyboard(" words");
  expect(field.element().textContent).toBe("Two words");
  await landed;
  expect(field.element().textContent).toBe("Three");
  await keyboard("!");
  expect(field.element().textContent).toBe("Three!");
  // The first undo takes back the "!", the second one the agent's words, which brings back what
  // the user had typed.
  await keyboard("{Control>}zz{/Control}");
  expect(field.element().textContent).toBe("Two words");
  await keyboard("{Escape}");
  expect(text().text).toBe("Two words");
});

test("formatting takes the selected characters, and at a caret what is typed next", async () => {
  const { text, store } = await openText("One two");
  await keyboard("{End}{Shift>}{ArrowLeft}{ArrowLeft}{ArrowLeft}{/Shift}");
  await press("Toggle bold");
  await press("Toggle underline");
  await keyboard("{End}");
  // The caret stands behind "two" and takes over its bold and underline. Turning bold off and
  // italic on leaves italic and underline for what is typed next.
  await press("Toggle bold");
  await expect
    .element(page.getByRole("button", { name: "Toggle bold" }))
    .toHaveAttribute("aria-pressed", "false");
  await press("Toggle italic");
  // A format chosen at a caret changes no text; it waits for the next characters.
  expect(store.getState().textEdit?.draft).toBe("One two");
  await keyboard(" 3");
  // A thumb and its skin tone are two code points that show as one sign. They have to arrive
  // together, in the same run as " 3".
  await inputMethod.confirm("\u{1F44D}\u{1F3FD}");
  await keyboard("{Escape}");
  expect(text().text).toBe("One two 3\u{1F44D}\u{1F3FD}");
  expect(runsOf(text())).toEqual([
    "One ",
    "two bold underline",
    " 3\u{1F44D}\u{1F3FD} italic underline",
  ]);

  // Beginning the edit selects everything, so clearing the formatting takes all runs, and no rich
  // text is left to store.
  store.getState().beginTextEdit("row", "text");
  await expect.element(field).toHaveFocus();
  await press("Clear formatting");
  await keyboard("{Escape}");
  expect(text().richText).toBeUndefined();
  expect(text().text).toBe("One two 3\u{1F44D}\u{1F3FD}");
});

test("an emoji that replaces a styled one of the same family stays whole", async () => {
  const { text } = await openText("a\u{1F600}b");
  await keyboard("{Home}{ArrowRight}{Shift>}{ArrowRight}{/Shift}");
  await press("Toggle bold");
  // In UTF-16 both emoji begin with the same surrogate, D83D, and differ in the second: DE00 and
  // DE01. A comparison by single units would find just the second half changed and could cut the
  // sign in two.
  await inputMethod.confirm("\u{1F601}");
  await keyboard("{Escape}");
  expect(runsOf(text())).toEqual(["a", "\u{1F601} bold", "b"]);
});

test("sizes and colours come from the bar, whose menu and picker leave the selection in the text", async () => {
  const { text, store } = await openText("Big words", { fontSize: 24.5 });
  await keyboard("{Home}{Shift>}{ArrowRight}{ArrowRight}{ArrowRight}{/Shift}");
  // The bar shows the size rounded, 25 for 24.5, while the run of the other words keeps 24.5 to
  // the end.
  await expect
    .element(page.getByRole("button", { name: "Font size", exact: true }))
    .toHaveTextContent("25");
  const { height } = field.element().getBoundingClientRect();
  await press("Increase font size");
  await press("Font size");
  await page.getByText("48 pt").click();
  await expect.element(field).toHaveFocus();
  expect(field.element().getBoundingClientRect().height / height).toBeCloseTo(48 / 24.5, 1);
  expect(document.getSelection()?.toString()).toBe("Big");
  await press("Text color");
  const square = page.getByRole("slider", { name: "Saturation and brightness" }).element();
  const { right, top } = square.getBoundingClientRect();
  // The upper right corner is full saturation and brightness. In a grey or black the hue would
  // make no difference, and the drag below could not produce three colours.
  await mouse.click(right - 2, top + 2);
  const thumb = page.getByRole("slider", { name: "Hue" }).element().parentElement!;
  const { x, y } = thumb.getBoundingClientRect();
  await mouse.down(x + 7, y + 7);
  const colors = new Set<unknown>();
  // The colour changes during the drag, before the button is released, and at each stop it goes to
  // "Big" alone.
  for (const travel of [40, 80, 120]) {
    await mouse.move(x + travel, y + 7);
    const [big, others] = store.getState().textEdit?.runs ?? [];
    expect([big?.text, others?.text]).toEqual(["Big", " words"]);
    colors.add(JSON.stringify(big?.color));
  }
  await mouse.up(x + 120, y + 7);
  expect(colors.size).toBe(3);
  const hex = page.getByLabelText("Hex color");
  await hex.fill("#ff0000");
  await keyboard("{Enter}");
  // This Escape closes the picker only. The edit goes on, with the focus and the selection back in
  // the text.
  await keyboard("{Escape}");
  await expect.element(field).toHaveFocus();
  expect(document.getSelection()?.toString()).toBe("Big");
  expect(store.getState().textEdit?.runs).toMatchObject([
    { text: "Big", fontSize: 48, color: { red: 1, green: 0, blue: 0 } },
    { text: " words", fontSize: 24.5 },
  ]);
  await press("Text color");
  await keyboard("{Escape}");
  await expect.element(hex).not.toBeInTheDocument();
  expect(store.getState().textEdit).toBeDefined();
  await keyboard("{Escape}");
  expect(RichText.decode(text().richText!)).toHaveLength(2);
});

// The whole text is selected before the colour is chosen. If the press merely brought that
// selection back, the "!" would replace all the words instead of standing before them.
test.each(["typed", "entered"])(
  "after a colour was %s, a press in the text sets the caret",
  async (how) => {
    const { store } = await openText("Big words, and many more of them", { width: 1400 });
    await press("Text color");
    await page.getByLabelText("Hex color").fill("#ff0000");
    if (how === "entered") await keyboard("{Enter}");
    const letters = field.element().querySelector("span")!.getBoundingClientRect();
    await mouse.click(letters.left + 2, letters.top + 10);
    await keyboard("!");
    expect(store.getState().textEdit?.draft).toBe("!Big words, and many more of them");
  },
);

test("after a number was typed, a press in the text goes on with the text", async () => {
  const shape = box("text", 50, 300, {
    type: "text",
    text: "Some words",
    width: 800,
    fontSize: 60,
  });
  const { store } = await openCanvas([shape], { panel: <PropertiesBar /> });
  store.getState().beginTextEdit("row", "text");
  await expect.element(field).toHaveFocus();
  // Filling presses no Enter, so the number is typed but not confirmed. The press in the text must
  // apply it, moving x from 50 to 60, and also set the caret before the first word.
  await page.getByRole("textbox", { name: "X position" }).fill("60");
  const letters = field.element().querySelector("span")!.getBoundingClientRect();
  await mouse.click(letters.left + 12, letters.top + letters.height / 2);
  await keyboard("Not ");
  await keyboard("{Escape}");
  expect(store.getState().document.rows[0]!.shapes).toMatchObject([
    { x: 60, text: "Not Some words" },
  ]);
});

test("Tab leads on from the number that ends a text; a text that goes leaves the focus to its canvas", async () => {
  const words = box("text", 50, 200, { type: "text", text: "Old", width: 400, fontSize: 40 });
  const { at, shapes, store } = await openCanvas([words], { panel: <PropertiesBar /> });
  const canvas = page.getByRole("group", { name: "Row" });
  await mouse.click(...at(100, 250));
  await keyboard("{Enter}New");
  await page.getByRole("textbox", { name: "X position" }).click();
  await keyboard("80{Tab}");
  await expect.element(page.getByRole("textbox", { name: "Y position" })).toHaveFocus();
  // With the focus in the number field this key edits the number. Had the focus fallen back to the
  // canvas, it could have deleted the selected shape.
  await keyboard("{Backspace}");
  expect(shapes()).toMatchObject([{ text: "New", x: 80 }]);

  // The shape has moved from x 50 to 80, so the press is 30 further right than the first one.
  await mouse.click(...at(130, 250));
  await keyboard("{Enter}Newer{Escape}");
  await expect.element(canvas).toHaveFocus();
  await keyboard("{Enter}");
  await expect.element(field).toHaveFocus();
  // Deleting the shape takes the focused field away with it. The focus must go to the canvas, or
  // further keys would reach nothing.
  await store.getState().applyAgentEdit("Agent", (document) => ({
    data: DocumentEditing.deleteShapes(document, "row", new Set(["text"])),
    result: undefined,
    writeFiles: async () => {},
  }));
  await expect.element(canvas).toHaveFocus();
});

test("undo takes back what was typed together; breaks and pastes are steps of their own", async () => {
  const { store } = await openText("");
  const draft = () => store.getState().textEdit?.draft;
  const now = vi.spyOn(Date, "now");
  // The clock is set by hand, as the pause between two letters decides whether they share a step.
  // 401 ms before "c" begin a new one, 400 ms before "d" don't, which gives "ab" and "cd".
  let time = 1000;
  const after = (delay: number) => now.mockReturnValue((time += delay));
  after(0);
  await keyboard("ab");
  after(401);
  await keyboard("c");
  after(400);
  await keyboard("d");
  await keyboard("{Enter}");
  const clipboardData = new DataTransfer();
  // Each kind of line break becomes "\n" and the last one is dropped, so this arrives as
  // "x\ny\nz". The plain text counts, as the HTML holds no more than the "x".
  clipboardData.setData("text/plain", "x\r\ny\rz\r\n");
  clipboardData.setData("text/html", "<b>x</b>");
  paste(clipboardData);
  expect(draft()).toBe("abcd\nx\ny\nz");

  const drafts: unknown[] = [];
  const ctrl = async (key: string) => {
    await keyboard(`{Control>}${key}{/Control}`);
    drafts.push(draft());
  };
  // Four undos take back the paste, the break, "cd" and "ab"; the fifth finds nothing left. Ctrl+Y
  // and Ctrl+Shift+Z both redo.
  for (const key of ["z", "z", "z", "z", "z", "y", "{Shift>}z{/Shift}"]) await ctrl(key);
  expect(drafts).toEqual(["abcd\n", "abcd", "ab", "", "", "ab", "abcd"]);
  const undo = new InputEvent("beforeinput", {
    inputType: "historyUndo",
    bubbles: true,
    cancelable: true,
  });
  // The browser's own undo, as from a menu, arrives as this event. False means that its default
  // was prevented, so that the editor's history answers in its place.
  expect(field.element().dispatchEvent(undo)).toBe(false);
  expect(draft()).toBe("ab");
  await keyboard("e");
  // Typing after an undo drops the steps that could be redone, so this changes nothing.
  await ctrl("y");
  expect(draft()).toBe("abe");
  now.mockRestore();
});

test("a dragged word goes where it is dropped, as one step", async () => {
  const { store } = await openText("One two three");
  const letters = field.element().querySelector("span span")!.firstChild!;
  const placeOf = (offset: number) => {
    const caret = document.createRange();
    caret.setStart(letters, offset);
    const { x, y, height } = caret.getBoundingClientRect();
    return [x, y + height / 2] as const;
  };
  // Offset 5 lies within "two", so that a double click there selects the word; 13 is the end of
  // the text.
  const [from, to] = [placeOf(5), placeOf(13)];
  await mouse.doubleClick(...from);
  await mouse.drag([from, [from[0] + 20, from[1]], to]);
  // Both blanks around the word stay behind. One undo then has to revert the removal and the
  // insertion together.
  await expect.poll(() => store.getState().textEdit?.draft).toBe("One  threetwo");
  expect(field.element().textContent).toBe("One  threetwo");
  await keyboard("{Control>}z{/Control}");
  expect(store.getState().textEdit?.draft).toBe("One two three");
});

test("the mouse selects to the nearest letters, however far it leaves the text", async () => {
  // At half size, distances on the page differ from those in the document, which would show in the
  // selection if the two were mixed up.
  EditorZoom.set(0.5);
  onTestFinished(EditorZoom.reset);
  const { store } = await openText("one two\nthree four\nfive six");
  const { left, right, top, bottom, width, height } = field.element().getBoundingClientRect();
  const middle = [left + width / 2, top + height / 2] as const;
  // All of the text is selected at first, which mustn't be dragged about instead.
  await mouse.drag([middle, [middle[0] + 3, middle[1]], [right + 30, middle[1]]]);
  expect(document.getSelection()?.toString().trim()).toBe("four");
  // Ctrl+End first collapses the selection, since a press on selected letters would drag them. The
  // result is trimmed because the middle lies beside the blank between "three" and "four", which
  // may be selected too.
  const selectedFrom = async (x: number, y: number) => {
    await keyboard("{Control>}{End}{/Control}");
    await mouse.drag([middle, [middle[0] + 3, middle[1]], [x, y]]);
    return document.getSelection()?.toString().trim();
  };
  const start = "one two\nthree";
  const end = "four\nfive six";
  expect(await selectedFrom(right + 30, middle[1])).toBe("four");
  expect(await selectedFrom(left - 30, middle[1])).toBe("three");
  expect(await selectedFrom(right, bottom + 100)).toBe(end);
  expect(await selectedFrom(left, top - 60)).toBe(start);
  // This drag begins in the empty part of the box.
  await mouse.drag([[left, bottom + 10], [left + 9, bottom + 10], middle]);
  expect(document.getSelection()?.toString().trim()).toBe(end);
  // These begin beside the row, and over its header.
  expect(await selectedFrom(1590, 610)).toBe(end);
  expect(await selectedFrom(2, 2)).toBe(start);
  // The last drag has selected "one two" and "three", and typing replaces just that: the blank
  // before "four" remains.
  await keyboard("ONE");
  expect(store.getState().textEdit?.draft).toBe("ONE four\nfive six");
  // A press inside the text keeps the edit open, even after drags that ended far outside it.
  await mouse.click(...middle);
  expect(store.getState().textEdit).toBeDefined();
});

test("the format bar goes along with the text as the canvas is scrolled", async () => {
  await openText("One");
  await page.viewport(700, 620);
  const middleOf = (element: Element) => {
    const { left, width } = element.getBoundingClientRect();
    return left + width / 2;
  };
  const before = middleOf(field.element());
  field.element().closest('[dir="ltr"]')!.scrollLeft = 60;
  const bar = page.getByRole("toolbar", { name: "Text formatting" });
  // The bar is centred on the text, so a scroll by 60 has to move its middle by 60 as well. It may
  // follow a moment later, hence the poll.
  await expect.poll(() => middleOf(bar.element())).toBe(before - 60);
  // It would cover other controls once its text is out of view.
  field.element().closest('[dir="ltr"]')!.scrollLeft = 1e4;
  await expect.element(bar).not.toBeInTheDocument();
});

// Browsers scroll a caret into view while one types. Five lines don't fit the box at the row's
// lower edge, and if the canvas were scrolled for them, the same point would lie elsewhere on the
// page.
test("typing below a row's edge leaves its canvas in place", async () => {
  const { at } = await openText("One", { y: 440, height: 50, textVerticalAlign: "top" });
  const before = at(0, 0);
  await keyboard("1{Enter}2{Enter}3{Enter}4{Enter}5");
  expect(at(0, 0)).toEqual(before);
});

test("an input method composes undisturbed, and its keys don't end the edit", async () => {
  const { store, text } = await openText("Hello ");
  await keyboard("{End}");
  await press("Toggle bold");
  await inputMethod.compose("\u306B");
  await inputMethod.compose("\u306B\u307B");
  const composed = field.element().innerHTML;
  // Text that is still being composed isn't in the draft yet.
  expect(store.getState().textEdit?.draft).toBe("Hello ");
  // During a composition these keys belong to the input method, which accepts or drops its
  // suggestion with them. The edit must ignore both.
  for (const key of ["Enter", "Escape"]) {
    const event = new KeyboardEvent("keydown", { key, isComposing: true, bubbles: true });
    field.element().dispatchEvent(event);
  }
  await inputMethod.compose("\u65E5\u672C");
  // The characters differ but are two each time, so an equal length shows that the markup around
  // them wasn't rebuilt.
  expect(field.element().innerHTML.length).toBe(composed.length);
  await inputMethod.confirm("\u65E5\u672C");
  expect(store.getState().textEdit?.draft).toBe("Hello \u65E5\u672C");
  // The confirmed word is one step, however many stages it was composed in.
  await keyboard("{Control>}z{/Control}");
  expect(store.getState().textEdit?.draft).toBe("Hello ");
  await keyboard("{Control>}y{/Control}{Escape}");
  expect(runsOf(text())).toEqual(["Hello ", "\u65E5\u672C bold"]);
});

test("what is still composed counts when the window closes or the pointer goes elsewhere", async () => {
  const { at, store, text } = await openText("One");
  await keyboard("{End}");
  await inputMethod.compose("\u306B");
  // Nothing confirms the composition here. The flush has to end the edit and take the composed
  // character along before it saves.
  (field.element() as HTMLElement).blur();
  expect(await store.getState().flush()).toBe(true);
  expect(text().text).toBe("One\u306B");

  store.getState().beginTextEdit("row", "text");
  await expect.element(field).toHaveFocus();
  await keyboard("{End}");
  await inputMethod.compose("\u307B");
  // The same by a press beside the text, which adds the second character to the first.
  await mouse.click(...at(450, 450));
  expect(text().text).toBe("One\u306B\u307B");
});

test("text typed in another language is that language's", async () => {
  const shape = box("text", 50, 200, { type: "text", text: "Hi", width: 300, richText: undefined });
  const row = makeRow({ templateWidth: 500, templateHeight: 500, shapes: [shape] });
  const { store, shapes } = await openCanvas(
    makeDocument([row], makeLocaleState(["en", "de"], {}, "de")),
  );
  store.getState().beginTextEdit("row", "text");
  await expect.element(field).toHaveFocus();
  // Shift+Enter ends the edit instead of adding a break. "Hallo" goes to the overrides of the
  // active language, and the shape itself keeps "Hi".
  await keyboard("Hallo{Shift>}{Enter}{/Shift}");
  expect(shapes()[0]?.text).toBe("Hi");
  expect(store.getState().document.localeState?.overrides["de"]?.["text"]?.text).toBe("Hallo");
});
