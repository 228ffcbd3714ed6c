import { afterEach, expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { EditorZoom } from "#page/settings/editorZoom.ts";
import { box, openCanvas } from "#test/editor/openCanvas.tsx";
import { mouse } from "#test/editor/realInput.ts";

afterEach(EditorZoom.reset);

const scroller = () => document.querySelector("[data-canvas]")!.closest("div[dir=ltr]")!;

test("a dragged shape and a sweep stay under the pointer while the view scrolls", async () => {
  EditorZoom.set(2);
  const { at, shape, selected, store } = await openCanvas([box("a", 100, 50), box("b", 400, 50)]);
  await mouse.down(...at(300, 200));
  await mouse.move(...at(320, 200));
  scroller().scrollLeft = 150;
  await expect.poll(() => store.getState().gesture?.preview.get("a")?.x).toBe(185);
  await mouse.up(...at(470, 200));
  expect(shape("a")).toMatchObject({ x: 185, y: 50 });

  scroller().scrollLeft = 0;
  await mouse.down(...at(20, 20));
  await mouse.move(...at(700, 300));
  expect(selected()).toEqual(["a"]);
  scroller().scrollLeft = 150;
  await expect.poll(selected).toEqual(["a", "b"]);
  await mouse.up(...at(850, 300));
});

test("held at the edge, a dragged shape takes the view along to the end of the row", async () => {
  EditorZoom.set(2);
  const { at, shape } = await openCanvas([box("a", 900, 50)]);
  scroller().scrollLeft = 1000;
  const { right } = scroller().getBoundingClientRect();
  const [x, y] = at(1900, 200);
  await mouse.down(x, y);
  await mouse.move(right - 100, y);
  expect(scroller().scrollLeft).toBe(1000);
  await mouse.move(right + 5, y);
  const canvas = document.querySelector("[data-canvas]")!;
  await expect.poll(() => Math.round(canvas.getBoundingClientRect().right)).toBe(right);
  // The shape follows in the frame after the view.
  await new Promise(requestAnimationFrame);
  await new Promise(requestAnimationFrame);
  await mouse.up(right + 5, y);
  // Its last part, which was pressed at 50 of its 100, hangs over the end.
  expect(shape("a").x).toBeCloseTo(1500 - 50 + 2.5, 0);
});

test("Escape takes back a drag with its copies, a resize, a rotation and a sweep", async () => {
  const { at, store, steps, selected } = await openCanvas([box("a", 200, 200)]);
  await mouse.click(...at(250, 250));
  const { document: before, history } = store.getState();
  const gestures = [
    [at(250, 250), {}],
    [at(250, 250), { alt: true }],
    [at(300, 300), {}],
    [at(250, 176), {}],
    [at(20, 20), {}],
  ] as const;
  for (const [[x, y], held] of gestures) {
    await mouse.down(x, y, held);
    await mouse.move(x + 40, y + 30, held);
    await mouse.move(x + 60, y + 50, held);
    await store.getState().settled();
    await userEvent.keyboard("{Escape}");
    await mouse.move(x + 80, y + 90, held);
    await mouse.up(x + 80, y + 90, held);
    await store.getState().settled();
    const { document, history: steps, gesture, marquee } = store.getState();
    expect([document, steps, gesture, marquee]).toEqual([before, history, undefined, undefined]);
    expect(selected()).toEqual(["a"]);
  }
  await mouse.drag([at(250, 250), at(300, 250)]);
  expect(steps()).toEqual(["Edit Shape"]);
});

test("a drag ends with the canvas that it is on, and its shape goes back", async () => {
  const { at, shape, store } = await openCanvas([box("a", 100, 50)]);
  await mouse.down(...at(150, 100));
  await mouse.move(...at(200, 150));
  expect(store.getState().gesture?.preview.get("a")).toMatchObject({ x: 150, y: 100 });
  store.getState().setPreviewing("row", true);
  await expect.poll(() => store.getState().gesture).toBeUndefined();
  await mouse.up(200, 150);
  expect(shape("a")).toMatchObject({ x: 100, y: 50 });
});

test("however far it is dragged, a shape can be caught again", async () => {
  const { at, shape } = await openCanvas([box("a", 50, 50)]);
  await mouse.drag([at(100, 100), at(60, 90), at(-400, -300)]);
  expect(shape("a")).toMatchObject({ x: -75, y: -75 });
  await userEvent.keyboard("{Shift>}{ArrowUp}{/Shift}");
  expect(shape("a").y).toBe(-75);
  await mouse.drag([at(10, 10), at(110, 110)]);
  expect(shape("a")).toMatchObject({ x: 25, y: 25 });
});

test("a shape of a few pixels moves by its middle, and has its handles around it", async () => {
  const dot = box("a", 200, 200, { width: 4, height: 4 });
  const { at, shape } = await openCanvas([dot]);
  await mouse.click(...at(202, 202));
  await mouse.drag([at(203, 201), at(253, 251)]);
  expect(shape("a")).toMatchObject({ x: 250, y: 250, width: 4, height: 4 });
  await mouse.drag([at(252 + 17, 252), at(252 + 67, 252)]);
  expect(shape("a")).toMatchObject({ x: 250, width: 54 });
});

test("a shape stays outlined while its menu is open", async () => {
  const { at } = await openCanvas([box("a", 200, 200)]);
  const outlines = () => document.querySelectorAll("svg[preserveAspectRatio] rect").length;
  expect(outlines()).toBe(0);
  await mouse.click(...at(250, 250), { button: "right" });
  await page.getByRole("menuitem", { name: "Lock", exact: true }).hover();
  expect(outlines()).toBe(2);
  // Keys go to the menu once it has the focus.
  await expect.poll(() => document.activeElement?.closest("[role=menu]")).toBeTruthy();
  await userEvent.keyboard("{Escape}");
  await expect.element(page.getByRole("menu")).not.toBeInTheDocument();
  await mouse.move(...at(20, 20));
  await expect.poll(outlines).toBe(0);
});

test("a paste lands at the pointer, also when the zoom has changed beneath it", async () => {
  const { at, shapes, store } = await openCanvas([box("a", 100, 50)]);
  await mouse.click(...at(150, 100));
  await mouse.move(...at(300, 200));
  EditorZoom.set(2);
  await expect.poll(() => document.querySelector("[data-canvas]")!.clientWidth).toBe(3000);
  const { copySelection, paste, settled } = store.getState();
  copySelection();
  paste();
  await settled();
  expect(shapes()[1]).toMatchObject({ x: 100, y: 50 });
});
