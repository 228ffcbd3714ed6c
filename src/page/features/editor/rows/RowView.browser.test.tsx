import { expect, onTestFinished, test, vi } from "vitest";
import { type Locator, page, userEvent } from "vitest/browser";
import { appSettings } from "#page/settings/appSettings.ts";
import { makeDocument, makeLocaleState, makeRow } from "#test/documents.ts";
import { box, openCanvas } from "#test/editor/openCanvas.tsx";
import { mouse } from "#test/editor/realInput.ts";

const places = (shapes: readonly { readonly x: number; readonly y: number }[]) =>
  shapes.map(({ x, y }) => [x, y]);

test("a press selects; a drag begins after 10 pixels and then takes the whole travel, as one step", async () => {
  const canvas = await openCanvas([box("a", 50, 50), box("b", 250, 50), box("c", 50, 250)]);
  const { at, shape, selected, steps } = canvas;
  await mouse.drag([at(100, 100), at(109, 100)]);
  expect(selected()).toEqual(["a"]);
  expect(steps()).toEqual([]);
  await mouse.drag([at(100, 100), at(113, 107), at(133, 127)]);
  expect(places([shape("a")])).toEqual([[83, 77]]);
  expect(steps()).toEqual(["Edit Shape"]);

  await mouse.click(...at(300, 100), { shift: true });
  await mouse.click(...at(100, 300), { ctrl: true });
  expect(selected()).toEqual(["a", "b", "c"]);
  await mouse.drag([at(300, 100), at(290, 160)], { shift: false });
  expect(places(canvas.shapes())).toEqual([
    [73, 137],
    [240, 110],
    [40, 310],
  ]);
  expect(steps()).toEqual(["Edit Shape", "Move Shapes"]);
  await mouse.click(...at(290, 160));
  expect(selected()).toEqual(["b"]);
  await mouse.drag([at(290, 160), at(350, 160)], { shift: true });
  expect(selected()).toEqual([]);
  expect(steps()).toHaveLength(2);
});

test("a new shape comes into the screenshot that was pressed, and into view with its handles", async () => {
  const row = makeRow({ templateCount: 8, templateWidth: 500, templateHeight: 500 });
  const { at, shapes, store } = await openCanvas(makeDocument([row]));
  // A strip of the fourth one can be seen.
  await mouse.click(...at(1560, 20));
  store.getState().insertShape("star");
  const { x, y, width, height } = shapes()[0]!;
  expect([x + width / 2, y + height / 2]).toEqual([1750, 250]);
  const handles = () => [...document.querySelectorAll("[data-handle]")];
  await expect.poll(() => handles().length).toBe(9);
  const rights = handles().map((handle) => handle.getBoundingClientRect().right);
  expect(Math.max(...rights)).toBeLessThan(window.innerWidth);
});

test("a locked shape is selected but neither moves nor lets a sweep begin", async () => {
  const { at, selected, steps, store } = await openCanvas([box("a", 50, 50, { isLocked: true })]);
  await mouse.down(...at(100, 100));
  await mouse.move(...at(200, 100));
  expect(store.getState().marquee).toBeUndefined();
  await mouse.up(...at(200, 100));
  expect(selected()).toEqual(["a"]);
  expect(steps()).toEqual([]);
});

test("on empty canvas 2 pixels select the row, 3 sweep; Shift and Ctrl add; the edge stops the sweep", async () => {
  const shapes = [box("a", 50, 50), box("b", 250, 50), box("c", 250, 250, { isLocked: true })];
  const { at, selected, store } = await openCanvas(shapes);
  await mouse.click(...at(100, 100));
  await mouse.drag([at(200, 200), at(202, 200)], { shift: true });
  expect(store.getState().selection).toMatchObject({ rowId: "row", shapeIds: new Set() });

  await mouse.drag([at(10, 10), at(13, 10), at(60, 60)]);
  expect(selected()).toEqual(["a"]);
  await mouse.down(...at(490, 490), { ctrl: true });
  await mouse.move(...at(240, -300));
  expect(store.getState().marquee?.rect).toEqual({ minX: 240, minY: 0, maxX: 490, maxY: 490 });
  await mouse.up(...at(240, -300));
  expect(selected()).toEqual(["a", "b"]);
  expect(store.getState().marquee).toBeUndefined();
});

test("Alt held as the drag begins leaves copies behind, in a step of their own", async () => {
  const { at, shapes, steps, store } = await openCanvas([box("a", 50, 50)]);
  await mouse.down(...at(100, 100));
  await mouse.move(...at(120, 100));
  await mouse.move(...at(140, 180), { alt: true });
  await mouse.up(...at(140, 180), { alt: true });
  expect(shapes()).toHaveLength(1);
  await mouse.drag([at(140, 180), at(160, 180), at(300, 330)], { alt: true });
  await store.getState().settled();
  expect(steps()).toEqual(["Edit Shape", "Duplicate Shape", "Edit Shape"]);
  expect(places(shapes())).toEqual([
    [90, 130],
    [250, 280],
  ]);
});

test("handles resize and turn the shape; Shift keeps proportions and lands on 15 degrees", async () => {
  const { at, shape, steps } = await openCanvas([box("a", 200, 200)]);
  await mouse.click(...at(250, 250));
  await mouse.drag([at(300, 300), at(330, 350)]);
  expect(shape("a")).toMatchObject({ x: 200, y: 200, width: 130, height: 150 });
  await mouse.drag([at(200, 275), at(187, 275)], { shift: true });
  expect(shape("a")).toMatchObject({ x: 187, width: 143, height: 165 });

  const center = { x: shape("a").x + 143 / 2, y: shape("a").y + 165 / 2 };
  const knob = at(center.x, shape("a").y - 24);
  const radius = 165 / 2 + 24;
  const turned = (degrees: number) => {
    const angle = ((degrees - 90) * Math.PI) / 180;
    return at(center.x + radius * Math.cos(angle), center.y + radius * Math.sin(angle));
  };
  await mouse.drag([knob, turned(20)], { shift: true });
  expect(shape("a").rotation).toBeCloseTo(15);
  await mouse.drag([turned(15), turned(52)]);
  expect(shape("a").rotation).toBeCloseTo(52);
  expect(steps()).toHaveLength(4);
});

test("a pointer that is lost gives back what was there before the press", async () => {
  const { at, shape, selected, store } = await openCanvas([box("a", 50, 50)]);
  const strip = document.querySelector("canvas")!.parentElement!;
  let pointerId = 0;
  strip.addEventListener("pointerdown", (event) => ({ pointerId } = event));
  const lose = async () => {
    strip.releasePointerCapture(pointerId);
    await mouse.move(...at(300, 300));
  };
  await mouse.down(...at(100, 100));
  await mouse.move(...at(200, 200));
  expect(store.getState().gesture?.preview.get("a")).toMatchObject({ x: 150, y: 150 });
  await lose();
  await mouse.up(...at(300, 300));
  expect(store.getState().gesture).toBeUndefined();
  expect(shape("a").x).toBe(50);

  await mouse.down(...at(300, 300), { shift: true });
  await mouse.move(...at(30, 30));
  await lose();
  await mouse.up(...at(300, 300));
  expect(selected()).toEqual(["a"]);
  expect(store.getState().marquee).toBeUndefined();
});

test("a shape can be moved while files are being written for another edit", async () => {
  const { at, shape, store } = await openCanvas([box("a", 50, 50)]);
  let finish = () => {};
  const written = new Promise<void>((resolve) => {
    finish = resolve;
  });
  const agent = store.getState().applyAgentEdit("Wait", (data) => ({
    data,
    result: undefined,
    writeFiles: () => written,
  }));
  await mouse.drag([at(100, 100), at(200, 200)]);
  expect(places([shape("a")])).toEqual([[150, 150]]);
  await mouse.drag([at(230, 230), at(230, 330)]);
  finish();
  await agent;
  expect(places([shape("a")])).toEqual([[150, 250]]);
});

test("a double-click types in a text, crops a loaded picture and picks one for the others", async () => {
  const picture = { source: document.createElement("canvas"), width: 300, height: 150 };
  const shapes = [
    box("text", 50, 50, { type: "text", text: "Hi" }),
    box("cropped", 200, 50, { type: "image", imageFileName: "a.png" }),
    box("empty", 350, 50, { type: "image" }),
    box("device", 50, 200, { type: "device" }),
    box("locked", 200, 200, { type: "text", text: "Fixed", isLocked: true }),
  ];
  const { at, store, selected } = await openCanvas(shapes, { images: { "a.png": picture } });
  const choosing = vi.spyOn(HTMLInputElement.prototype, "click").mockImplementation(() => {});

  await mouse.doubleClick(...at(100, 70), { shift: true });
  expect(store.getState().textEdit).toBeUndefined();
  await mouse.click(...at(100, 70));
  await mouse.doubleClick(...at(80, 80));
  expect(store.getState().textEdit?.shapeId).toBe("text");
  await mouse.doubleClick(...at(230, 80));
  expect(store.getState()).toMatchObject({ textEdit: undefined, croppingShapeId: "cropped" });
  await mouse.doubleClick(...at(230, 230));
  expect(store.getState()).toMatchObject({ textEdit: undefined, croppingShapeId: undefined });
  expect(selected()).toEqual(["locked"]);
  expect(choosing).not.toHaveBeenCalled();
  await mouse.doubleClick(...at(380, 80));
  await mouse.doubleClick(...at(80, 230));
  expect(choosing).toHaveBeenCalledTimes(2);
  choosing.mockRestore();
});

test("a double-click at a text's corner opens it, but not one on the handle there", async () => {
  const shapes = [box("text", 50, 50, { type: "text", text: "Hi" }), box("other", 250, 50)];
  const { at, store } = await openCanvas(shapes);
  await mouse.doubleClick(...at(52, 52));
  expect(store.getState().textEdit?.shapeId).toBe("text");
  store.getState().commitTextEdit();
  await mouse.doubleClick(...at(52, 52));
  expect(store.getState().textEdit).toBeUndefined();
});

test("a double-click whose first click was elsewhere opens nothing", async () => {
  const { at, store, selected } = await openCanvas([box("a", 50, 50, { type: "text" })]);
  // This stands for the card that opened the project, or an entry of a menu above the shape.
  await mouse.click(...at(100, -20));
  await mouse.click(...at(100, 100), { clicks: 2 });
  expect(selected()).toEqual(["a"]);
  expect(store.getState().textEdit).toBeUndefined();
});

test("in crop mode a drag pans the picture and a handle moves the window over it", async () => {
  const picture = { source: document.createElement("canvas"), width: 200, height: 100 };
  const image = box("a", 100, 100, { type: "image", imageFileName: "a.png" });
  const { at, shape, steps } = await openCanvas([image], { images: { "a.png": picture } });
  await mouse.doubleClick(...at(150, 150));
  await mouse.drag([at(150, 150), at(130, 150)]);
  expect(shape("a")).toMatchObject({ x: 100, imageCrop: { scale: 1, offsetX: -0.2, offsetY: 0 } });
  await mouse.drag([at(200, 150), at(500, 150)]);
  expect(shape("a")).toMatchObject({ x: 100, width: 130, height: 100 });
  expect(steps()).toEqual(["Edit Shape", "Edit Shape"]);
});

test("undoing every gesture and redoing it gives the same documents", async () => {
  const { at, store, steps } = await openCanvas([box("a", 50, 50), box("b", 250, 250)]);
  const { undo, redo } = store.getState();
  const documents = [store.getState().document];
  const gestures = [
    () => mouse.drag([at(100, 100), at(160, 130)]),
    () => mouse.drag([at(210, 180), at(230, 220)]),
    () => mouse.drag([at(300, 300), at(700, 320)], { alt: true }),
  ];
  for (const gesture of gestures) {
    await gesture();
    await store.getState().settled();
    documents.push(store.getState().document);
  }
  expect(steps()).toHaveLength(4);
  for (const _ of steps()) undo();
  expect(store.getState().document).toEqual(documents[0]);
  for (let step = 0; step < 4; step++) redo();
  expect(store.getState().document).toEqual(documents[3]);
});

test("a double-click moves the same screenshot twice, and deletes just one", async () => {
  appSettings.setState({ confirmBeforeDeleting: false });
  onTestFinished(() => appSettings.setState({ confirmBeforeDeleting: true }));
  // The second click is a quick one, also where the page takes its time.
  const clock = vi.spyOn(Date, "now").mockReturnValue(Date.now());
  onTestFinished(() => clock.mockRestore());
  const { store } = await openCanvas([]);
  const templates = () => store.getState().document.rows[0]!.templates;
  const [first, second, third] = templates();
  const doubleClick = async (name: string) => {
    const button = page.getByRole("button", { name }).first();
    await expect.element(button).toBeVisible();
    const { left, top } = button.element().getBoundingClientRect();
    await mouse.doubleClick(left + 8, top + 8);
    await store.getState().settled();
  };
  await doubleClick("Move right");
  expect(templates()).toEqual([second, third, first]);
  await doubleClick("Delete Screenshot");
  expect(templates()).toEqual([third, first]);
});

test("after a move by keys the focus is on what moved, after a deletion on what is in its place", async () => {
  const { store } = await openCanvas(
    makeDocument(["A", "B", "C"].map((label) => makeRow({ id: label, label }))),
  );
  const row = (name: string) => page.getByRole("region", { name });
  const press = async (button: Locator, keys = "{Enter}") => {
    await expect.element(button).toBeVisible();
    (button.element() as HTMLElement).focus();
    await userEvent.keyboard(keys);
  };
  await press(row("B").getByRole("button", { name: "Move down" }));
  await expect.element(row("B")).toHaveFocus();
  const confirm = async () => {
    await expect.element(page.getByRole("button", { name: "Cancel" })).toHaveFocus();
    await userEvent.keyboard("{Tab}{Enter}");
  };
  await press(row("C").getByRole("button", { name: "Delete row" }));
  await confirm();
  await expect.element(row("B").getByRole("button", { name: "Delete row" })).toHaveFocus();

  const canvas = (name: string) => page.getByRole("group", { name, exact: true });
  await press(canvas("B"), "{Shift>}{F10}{/Shift}");
  await page.getByRole("menuitem", { name: "Delete Row" }).click();
  await confirm();
  await expect.element(canvas("A")).toHaveFocus();

  const bar = (number: number) => row("A").getByRole("toolbar", { name: `Screenshot ${number}` });
  await press(bar(1).getByRole("button", { name: "More actions" }));
  await expect.element(page.getByRole("menuitem").first()).toHaveFocus();
  await userEvent.keyboard("{End}{Enter}");
  await confirm();
  await expect.poll(() => store.getState().document.rows[0]?.templates.length).toBe(2);
  await expect.element(bar(1).getByRole("button", { name: "More actions" })).toHaveFocus();
});

test("a press beside a row's new name meets its button, though the name is shorter than its field", async () => {
  const localeState = makeLocaleState(["en", "fr"], { fr: { a: { offsetX: 5 } } }, "fr");
  const row = makeRow({ templateWidth: 500, templateHeight: 500, shapes: [box("a", 50, 50)] });
  const { selected } = await openCanvas(makeDocument([row], localeState));
  await userEvent.dblClick(page.getByRole("heading"));
  await userEvent.keyboard("New");
  const badge = page.getByRole("button", { name: /^1 shape overridden/ }).element();
  const { left, top } = badge.getBoundingClientRect();
  await mouse.click(left + 5, top + 5);
  await expect.element(page.getByRole("heading", { name: "New" })).toBeVisible();
  expect(badge.getBoundingClientRect().right).toBeLessThan(left);
  expect(selected()).toEqual(["a"]);
});

test("by keyboard alone one goes into the row, from screenshot to screenshot, into a text and out", async () => {
  const title = box("title", 100, 50, { type: "text", text: "Old", width: 300 });
  const { selected, shape } = await openCanvas([box("last", 600, 50), title]);
  const canvas = page.getByRole("group", { name: "Row" });
  canvas.element().focus();
  const blank = new KeyboardEvent("keydown", { key: " ", bubbles: true, cancelable: true });
  canvas.element().dispatchEvent(blank);
  expect(blank.defaultPrevented, "the view stays where it is").toBe(true);
  await userEvent.keyboard("{Enter}");
  expect(selected()).toEqual(["title"]);
  await userEvent.keyboard("{Tab}");
  expect(selected()).toEqual(["last"]);
  await userEvent.keyboard("{Shift>}{Tab}{/Shift}{Enter}");
  await expect.element(page.getByRole("textbox", { name: "Text" })).toHaveFocus();
  await userEvent.keyboard("{Control>}a{/Control}New{Escape}");
  expect(shape("title").text).toBe("New");
  await expect.element(canvas).toHaveFocus();

  await userEvent.keyboard("{Shift>}{F10}{/Shift}");
  await page.getByRole("menuitemcheckbox", { name: "Uppercase" }).click();
  expect(shape("title").uppercase).toBe(true);
  await userEvent.keyboard("{Tab}{Tab}");
  await expect.element(page.getByRole("button", { name: "Add screenshot" })).toHaveFocus();
});
