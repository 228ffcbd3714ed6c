import { expect, test } from "vitest";
import { page } from "vitest/browser";
import { makeDocument, makeLocaleState, makeRow } from "#test/documents.ts";
import { box, type OpenedCanvas, openCanvas } from "#test/editor/openCanvas.tsx";
import { mouse } from "#test/editor/realInput.ts";

const menu = page.getByRole("menu", { name: "More actions" });

/** The entries of the open menu, those that can't be picked in brackets. */
const entries = () =>
  [...menu.element().querySelectorAll<HTMLElement>("[role^=menuitem]")].map((item) =>
    item.hasAttribute("data-disabled") ? `(${item.innerText})` : item.innerText,
  );

async function openMenu(canvas: OpenedCanvas, x: number, y: number): Promise<readonly string[]> {
  await mouse.click(...canvas.at(x, y), { button: "right" });
  await expect.element(menu).toBeVisible();
  return entries();
}

/** Opens the menu and picks an entry, in submenus one after another. */
async function pick(canvas: OpenedCanvas, x: number, y: number, ...labels: string[]) {
  await openMenu(canvas, x, y);
  for (const label of labels) {
    const item = [...document.querySelectorAll<HTMLElement>("[role^=menuitem]")].findLast(
      ({ innerText }) => innerText === label,
    );
    await page.elementLocator(item!).click();
    if (label !== labels.at(-1)) {
      await expect.poll(() => document.querySelectorAll("[role=menu]").length).toBeGreaterThan(1);
    }
  }
  await expect.element(menu).not.toBeInTheDocument();
}

const picture = { source: document.createElement("canvas"), width: 300, height: 100 };
const ARRANGED = "Clip to Frame, Center, Duplicate";
const ORDERED = "Bring to Front, Send to Back, Lock, Delete";

test("each kind of shape has its own entries, and the selection stays as it is", async () => {
  const canvas = await openCanvas(
    [
      box("text", 50, 50, { type: "text", text: "Hello", translationKey: "shared" }),
      box("image", 200, 50, { type: "image" }),
      box("cropped", 350, 50, {
        type: "image",
        imageFileName: "a.png",
        imageCrop: { scale: 2, offsetX: 0, offsetY: 0 },
      }),
      box("device", 50, 200, { type: "device" }),
      box("star", 200, 200, { type: "star" }),
      box("svg", 350, 200, { type: "svg", svgContent: "<svg/>" }),
      box("locked", 50, 350, { isLocked: true }),
      box("plain", 200, 350),
    ],
    { images: { "a.png": picture } },
  );
  const cases: readonly (readonly [x: number, y: number, entries: string])[] = [
    [
      100,
      100,
      "Align, Italic, Uppercase, Change Font Size, Copy Text Style, (Paste Text Style), " +
        `Reuse Translation, ${ARRANGED}, Bring to Front, (Send to Back), Lock, Delete`,
    ],
    [250, 100, `Replace Image\u2026, (Reset Image), ${ARRANGED}, ${ORDERED}`],
    [
      400,
      100,
      "Replace Image\u2026, Reset Image, Crop Image, Reset Crop, Restore Original Aspect Ratio, " +
        `Show in Explorer, ${ARRANGED}, ${ORDERED}`,
    ],
    [100, 250, `Image, Change Device, Match Size to Other Devices, ${ARRANGED}, ${ORDERED}`],
    [250, 250, `Points: 5, ${ARRANGED}, ${ORDERED}`],
    [400, 250, `Replace SVG…, Use Custom Color, ${ARRANGED}, ${ORDERED}`],
    [100, 400, "Unlock"],
    [250, 400, `${ARRANGED}, (Bring to Front), Send to Back, Lock, Delete`],
  ];
  for (const [x, y, expected] of cases) {
    expect((await openMenu(canvas, x, y)).join(", ")).toBe(expected);
    await mouse.click(...canvas.at(480, 480));
    await expect.element(menu).not.toBeInTheDocument();
  }
  expect(canvas.selected()).toEqual([]);
});

test("entries act on the clicked shape, which order and lock select first", async () => {
  const canvas = await openCanvas([
    box("a", 50, 50),
    box("text", 200, 50, { type: "text", text: "Hello", fontSize: 24.7 }),
    box("b", 350, 50),
  ]);
  const { shape, shapes, selected, steps, store } = canvas;
  await mouse.click(...canvas.at(100, 100));
  await pick(canvas, 250, 100, "Italic");
  await pick(canvas, 250, 100, "Align", "Right");
  expect(shape("text")).toMatchObject({ italic: true, textAlign: "right" });
  expect(selected()).toEqual(["a"]);
  await openMenu(canvas, 250, 100);
  await page.getByRole("menuitem", { name: "Change Font Size" }).click();
  await expect.element(page.getByRole("menuitemradio", { name: "24" })).toBeChecked();
  await page.getByRole("menuitemradio", { name: "96" }).click();
  expect(shape("text").fontSize).toBe(96);

  await pick(canvas, 250, 100, "Bring to Front");
  expect(selected()).toEqual(["text"]);
  expect(shapes().map(({ id }) => id)).toEqual(["a", "b", "text"]);
  await pick(canvas, 400, 100, "Center", "Screenshot Center");
  expect(shape("b")).toMatchObject({ x: 200, y: 200 });
  await pick(canvas, 250, 250, "Duplicate", "To All Screenshots on the Right");
  await store.getState().settled();
  expect(shapes().map(({ x }) => x)).toEqual([50, 200, 200, 700, 1200]);
  await pick(canvas, 250, 250, "Delete");
  expect(shapes().map(({ id }) => id)).not.toContain("b");
  expect(steps().at(-1)).toBe("Delete Shape");
});

test("in a selection of several shapes the entries are for all of them", async () => {
  const canvas = await openCanvas([
    box("a", 50, 50, { type: "text", text: "A" }),
    box("b", 200, 80, { type: "text", text: "B" }),
    box("c", 350, 120, { width: 120 }),
  ]);
  const { shape, shapes, store } = canvas;
  store.getState().selectShapes("row", new Set(["a", "b"]));
  await pick(canvas, 100, 100, "Uppercase");
  expect([shape("a").uppercase, shape("b").uppercase]).toEqual([true, true]);
  store.getState().selectShapes("row", new Set(["a", "b", "c"]));
  await pick(canvas, 100, 100, "Italic");
  expect([shape("a").italic, shape("b").italic]).toEqual([true, undefined]);
  await pick(canvas, 400, 150, "Align Selected", "Align Top");
  expect(shapes().map(({ y }) => y)).toEqual([50, 50, 50]);
  await pick(canvas, 400, 100, "Match to This", "Size");
  expect(shapes().map(({ width }) => width)).toEqual([120, 120, 120]);
  expect(await openMenu(canvas, 400, 100)).toContain("Delete Selected");
  await page.getByText("Delete Selected").click();
  expect(shapes()).toEqual([]);
});

test("the menu is for copies as soon as they are asked for, whatever files are written", async () => {
  const picture = { type: "image", imageFileName: "a.png" } as const;
  const canvas = await openCanvas([box("a", 50, 50, picture), box("b", 200, 50, picture)]);
  const { selectShapes, applyAgentEdit, duplicateSelection } = canvas.store.getState();
  const writeFiles = () => new Promise<void>(() => {});
  void applyAgentEdit("Agent", (data) => ({ data, result: undefined, writeFiles }));
  selectShapes("row", new Set(["a", "b"]));
  duplicateSelection();
  await openMenu(canvas, 100, 100);
  await page.getByText("Delete Selected").click();
  expect(canvas.shapes().map(({ x }) => x)).toEqual([50, 200]);
});

test("devices take each other's size, another frame, and show their file", async () => {
  const device = { type: "device", deviceCategory: "iphone", width: 100, height: 200 } as const;
  const canvas = await openCanvas(
    [
      box("a", 50, 50, { ...device, screenshotFileName: "a.png" }),
      box("b", 200, 50, { ...device, width: 60, height: 120 }),
      box("pad", 350, 50, { ...device, deviceCategory: "ipadPro11" }),
    ],
    { images: { "a.png": picture } },
  );
  await pick(canvas, 100, 100, "Match Size to Other Devices");
  expect(canvas.shapes().map(({ width }) => width)).toEqual([100, 100, 100]);
  expect(canvas.steps()).toEqual(["Edit Shapes"]);
  await pick(canvas, 100, 100, "Image", "Show in Explorer");
  expect(canvas.revealed).toEqual(["a.png"]);
  await pick(canvas, 100, 100, "Change Device", 'MacBook Air 13"');
  expect(canvas.shape("a").deviceFrameId).toBeDefined();
});

test("translations are reused, left again and reset from the menu", async () => {
  const row = makeRow({
    templateWidth: 500,
    templateHeight: 500,
    shapes: [
      box("a", 50, 50, { type: "text", text: "Buy" }),
      box("b", 200, 50, { type: "text", text: "Try it now" }),
    ],
  });
  const state = makeLocaleState(["en", "de"], { de: { a: { text: "Kaufen" } } });
  const canvas = await openCanvas(makeDocument([row], state));
  await pick(canvas, 250, 100, "Reuse Translation", "Buy");
  expect(canvas.shape("b").text).toBe("Buy");
  await pick(canvas, 250, 100, "Reuse Translation", "Stop Reusing Translation");
  expect(canvas.shape("b").translationKey).toBeUndefined();
  await pick(canvas, 100, 100, "Localization", "Reset All Translations");
  expect(canvas.steps().at(-1)).toBe("Reset All Translations");
  canvas.store.getState().setActiveLocale("de");
  expect(await openMenu(canvas, 100, 100)).not.toContain("Localization");
});

test("a click beside all shapes opens the row's menu, which adds elements there", async () => {
  const canvas = await openCanvas([box("a", 50, 50)]);
  await pick(canvas, 400, 300, "Add Element", "Circle");
  const added = canvas.shapes().at(-1)!;
  expect([added.x + added.width / 2, added.y + added.height / 2]).toEqual([400, 300]);
  await page.getByRole("heading", { name: "Row" }).click({ button: "right" });
  await expect.element(menu).toBeVisible();
  expect(entries()).toContain("Duplicate Row");
});
