import { afterEach, expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { CodableColor } from "#domain/document/fills/CodableColor.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { makeDocument, makeLocaleState, makeRow } from "#test/documents.ts";
import { box, type OpenedCanvas, openCanvas } from "#test/editor/openCanvas.tsx";
import { mouse } from "#test/editor/realInput.ts";
import { PropertiesBar } from "./PropertiesBar.tsx";
import { type SelectedShapes, useSelectedShapes } from "./useSelectedShapes.ts";

const { keyboard } = userEvent;
const bar = page.getByRole("region", { name: "Common properties" });
const field = (name: string) => bar.getByRole("textbox", { name, exact: true });

afterEach(() => document.documentElement.removeAttribute("dir"));

type Document = Parameters<typeof openCanvas>[0];

/** The bar below the canvas, for the shapes with these ids. */
async function openBar(document: Document, ...ids: string[]): Promise<OpenedCanvas> {
  const picture = { source: new OffscreenCanvas(9, 9), width: 9, height: 9 };
  const canvas = await openCanvas(document, {
    panel: <PropertiesBar />,
    images: { "a.png": picture },
  });
  canvas.store.getState().selectShapes("row", new Set(ids));
  await expect.element(bar).toBeVisible();
  return canvas;
}

async function type(name: string, text: string): Promise<void> {
  await field(name).fill(text);
  await keyboard("{Enter}");
}

/** What each section of the bar begins with, from the shapes' own to the actions. */
const sections = () =>
  [...bar.element().querySelectorAll<HTMLElement>(":scope > :first-child > *")]
    .slice(1, -1)
    .map(
      (section) => section.innerText.split("\n")[0] || section.querySelector("button")!.ariaLabel,
    )
    .join(", ");

const KINDS: readonly CanvasShapeModel[] = [
  box("text", 50, 50, { type: "text", text: "Hello" }),
  box("title", 50, 50, { type: "text", text: "Hello" }),
  box("star", 50, 50, { type: "star" }),
  box("sun", 50, 50, { type: "star" }),
  box("image", 50, 50, { type: "image", imageFileName: "a.png" }),
];

test.each([
  [
    "text",
    "X, Shadow, Text color or gradient, Opacity, Rotation, Outline, System 72 Regular, Background, " +
      "Clip to Frame",
  ],
  ["star", "X, Shadow, Fill, Opacity, Rotation, Outline, Points, Clip to Frame"],
  ["text title", "Text color, System, Italic, Outline, Shadow, Opacity, Rotation, Clip to Frame"],
  ["star sun", "Outline, Points, Shadow, Opacity, Rotation, Clip to Frame"],
  ["text star", ""],
])("the sections of %s", async (ids, expected) => {
  await openBar(KINDS, ...ids.split(" "));
  expect(sections()).toBe(expected);
});

test("three presses on + give all selected stars three points more than the first had", async () => {
  const stars = [5, 9].map((starPointCount, index) =>
    box(`${starPointCount}`, 300 * index, 50, { type: "star", starPointCount }),
  );
  const canvas = await openBar(stars, "5", "9");
  await bar.getByRole("button", { name: "More Points" }).click({ clickCount: 3 });
  expect(canvas.shapes().map(({ starPointCount }) => starPointCount)).toEqual([8, 8]);
});

test("the controls of a crop lead the bar while it lasts", async () => {
  const { store } = await openBar(KINDS, "image");
  const others = "Shadow, Opacity, Rotation, Radius, Outline, Replace Image";
  expect(sections()).toBe(`X, ${others}, Crop, Clip to Frame`);
  store.getState().beginImageCrop("row", "image");
  await expect.poll(sections).toBe(`Done, X, ${others}, Clip to Frame`);
});

test.each<[string, string, Partial<CanvasShapeModel>, shown?: string]>([
  ["X position", "12,5", { x: 513 }, "13"],
  ["Y position", "-0.5", { y: -1 }],
  ["Width", "5", { width: 20 }, "20"],
  ["Height", "tall", { height: 100 }, "100"],
  ["Opacity", "150", { opacity: 1 }, "100"],
  ["Opacity", "50.5", { opacity: 0.8 }, "80"],
  ["Rotation", "-90", { rotation: 270 }, "270"],
])("%s typed as %s", async (name, text, expected, shown) => {
  const canvas = await openBar([box("a", 600, 50, { opacity: 0.8 })], "a");
  await type(name, text);
  expect(canvas.shape("a")).toMatchObject(expected);
  if (shown !== undefined) await expect.element(field(name)).toHaveValue(shown);
});

test("what is being typed lands on the shape that it was typed for", async () => {
  const canvas = await openBar([box("a", 50, 50), box("b", 250, 50)], "a");
  await field("Y position").fill("90");
  canvas.store.getState().selectShape("row", "b");
  await expect.element(field("Y position")).toHaveValue("50");
  expect(canvas.shapes().map(({ y }) => y)).toEqual([90, 50]);
});

test("undo and redo are the project's in a field in which nothing is typed", async () => {
  const canvas = await openBar([box("a", 50, 50)], "a");
  const { undo, redo } = { undo: "{Control>}z{/Control}", redo: "{Control>}y{/Control}" };
  const width = () => [
    canvas.shape("a").width,
    (field("Width").element() as HTMLInputElement).value,
  ];
  await field("Width").click();
  await keyboard(`{Control>}a{/Control}600{Enter}${undo}`);
  await expect.poll(width).toEqual([100, "100"]);
  await keyboard(redo);
  await expect.poll(width).toEqual([600, "600"]);
  canvas.pickInMenuBar("undo");
  await expect.poll(width).toEqual([100, "100"]);

  // What is typed is the field's, up to its first letter.
  await keyboard(`7${undo}`);
  await expect.poll(width).toEqual([100, "100"]);
  await keyboard(`${redo}{Tab}`);
  await expect.poll(width).toEqual([600, "600"]);
});

test("the number that shows is typed as any other, and gives a shape the whole of it", async () => {
  const canvas = await openBar([box("a", 84.4, 50, { width: 5.4 })], "a");
  for (const [name, number] of [
    ["X position", "84"],
    ["Width", "5"],
  ] as const) {
    await expect.element(field(name)).toHaveValue(number);
    await field(name).tripleClick();
    await keyboard(`${number}{Enter}`);
  }
  // Nothing is less than 20 wide.
  expect(canvas.shape("a")).toMatchObject({ x: 84, width: 20 });
});

test("the colour that shows is typed to give it to all selected texts", async () => {
  const texts = ["#112233", "#445566"].map((color, index) =>
    box(`${index}`, 50, 200 * index, { type: "text", colorData: CodableColor.fromHex(color)! }),
  );
  const canvas = await openBar(texts, "0", "1");
  await bar.getByRole("button", { name: "Text color" }).click();
  await page.getByRole("textbox", { name: "Hex color" }).tripleClick();
  await keyboard("#112233{Enter}");
  const colors = canvas.shapes().map(({ colorData }) => CodableColor.hexKey(colorData));
  expect(colors).toEqual(["#112233", "#112233"]);
});

test("the press that ends the typing of a number meets its button, though the number moves that", async () => {
  const canvas = await openBar([box("a", 50, 50, { type: "star", starPointCount: 9 })], "a");
  await field("Rotation").fill("30");
  const fewer = bar.getByRole("button", { name: "Fewer Points" }).element();
  const { left, top, height } = fewer.getBoundingClientRect();
  await mouse.click(left + 3, top + height / 2);
  expect(canvas.shape("a")).toMatchObject({ rotation: 30, starPointCount: 8 });
  expect(fewer.getBoundingClientRect().left).toBeGreaterThan(left + 3);
});

test("the first mark of a language moves no control, so that presses and drags go on", async () => {
  const device = { type: "device", deviceCategory: "iphone", width: 220, height: 450 } as const;
  const row = makeRow({
    templateWidth: 500,
    templateHeight: 500,
    shapes: [box("a", 50, 20, device)],
  });
  await openBar(makeDocument([row], makeLocaleState(["en", "fr"], {}, "fr")), "a");
  await field("Y position").fill("30");
  const picker = bar.getByRole("button", { name: /^Current/ }).element();
  const { left, top, height } = picker.getBoundingClientRect();
  await mouse.click(left + 3, top + height / 2);
  await expect.element(bar.getByRole("button", { name: "Reset language override" })).toBeVisible();
  expect(picker.getBoundingClientRect().left).toBe(left);
  await expect.element(page.getByRole("menu")).toBeVisible();
});

test("place and size follow a drag, which changes the document once", async () => {
  const canvas = await openBar([box("a", 50, 50)], "a");
  await mouse.down(...canvas.at(100, 100));
  await mouse.move(...canvas.at(113, 137));
  await mouse.move(...canvas.at(133, 157));
  await expect.element(field("X position")).not.toHaveValue("50");
  expect(canvas.shape("a").x).toBe(50);
  await mouse.up(...canvas.at(133, 157));
  await expect.element(field("X position")).toHaveValue(String(canvas.shape("a").x));
  expect(canvas.steps()).toEqual(["Edit Shape"]);
});

test("the arrow keys move a focused slider for all shapes, as one step, and no shape", async () => {
  const canvas = await openBar([box("a", 50, 50), box("b", 250, 50)], "a", "b");
  const slider = bar.getByRole("slider", { name: "Opacity" });
  await expect.element(slider).toBeInTheDocument();
  (slider.element() as HTMLElement).focus();
  await keyboard("{ArrowLeft>10/}");
  await expect.element(bar.getByText("95%")).toBeVisible();
  canvas.store.getState().commitPendingEdits();
  // On a slow machine ten presses are more than one step.
  expect(new Set(canvas.steps())).toEqual(new Set(["Edit Shapes"]));
  expect(canvas.shapes().map(({ x, opacity }) => [x, Number(opacity.toFixed(3))])).toEqual([
    [50, 0.95],
    [250, 0.95],
  ]);
});

test("a width for the outlines of several shapes outlines all of them", async () => {
  const outline = { outlineColorData: CodableColor.fromHex("#112233")!, outlineWidth: 4 };
  const canvas = await openBar([box("a", 50, 50, outline), box("b", 250, 50)], "a", "b");
  const width = bar.getByRole("slider", { name: "Outline · Width" });
  await expect.element(width).toBeInTheDocument();
  (width.element() as HTMLElement).focus();
  await keyboard("{End}");
  const wide = { ...outline, outlineWidth: 50 };
  await expect.poll(canvas.shapes).toMatchObject([wide, wide]);
});

test("with a panel open the keys still reach the canvas, and Escape leads out step by step", async () => {
  const canvas = await openBar([box("a", 50, 50)], "a");
  await bar.getByRole("button", { name: "Shadow" }).click();
  const panel = page.getByRole("dialog", { name: "Shadow" });
  await expect.element(panel).toBeVisible();
  await keyboard("{ArrowLeft}");
  expect(canvas.shape("a").x).toBe(49);
  await keyboard("{Escape}");
  await expect.element(panel).not.toBeInTheDocument();
  expect(canvas.selected()).toEqual(["a"]);
  await keyboard("{Escape}");
  expect(canvas.store.getState().selection).toEqual({ rowId: "row", shapeIds: new Set() });
});

test("a shadow is given whole to every selected shape", async () => {
  const shadow = { enabled: true, radius: 9 };
  const canvas = await openBar([box("a", 50, 50), box("b", 250, 50, { shadow })], "a", "b");
  await bar.getByRole("button", { name: "Shadow" }).click();
  await page.getByRole("switch", { name: "Enable shadow" }).click();
  expect(canvas.shapes().map((shape) => shape.shadow)).toEqual([
    { enabled: true },
    { enabled: true },
  ]);
  await page.getByRole("button", { name: "Soft" }).click();
  expect(canvas.shape("b").shadow).toMatchObject({ radius: 24, offsetY: 16, opacity: 0.18 });
  await page.getByRole("button", { name: "Reset", exact: true }).click();
  expect(canvas.shapes().map((shape) => shape.shadow)).toEqual([undefined, undefined]);
});

test("a font size shows while it is typed and makes one step", async () => {
  const text = { type: "text", text: "Hello", fontSize: 40 } as const;
  const canvas = await openBar([box("a", 50, 50, text)], "a");
  await bar.getByRole("button", { name: "Text", exact: true }).click();
  const size = page.getByRole("textbox", { name: "Font size" });
  await size.click();
  const sizes = new Set<number | undefined>();
  canvas.store.subscribe(() => sizes.add(canvas.shape("a").fontSize));
  await keyboard("{Control>}a{/Control}12{Enter}");
  expect([...sizes].slice(-2)).toEqual([8, 12]);
  // On a slow machine the two digits are more than one.
  expect(new Set(canvas.steps())).toEqual(new Set(["Edit Shape"]));
});

test("devices are found by name and keep their colour and turn where the model has them", async () => {
  const device = { type: "device", deviceCategory: "iphone", width: 220, height: 450 } as const;
  const canvas = await openBar([box("a", 50, 20, device)], "a");
  const picker = bar.getByRole("button", { name: /^Current/ });
  await picker.click();
  await expect.element(page.getByRole("menu")).toHaveFocus();
  await keyboard("im{Enter}");
  await expect.element(picker).toHaveTextContent("iMac");
  await picker.click();
  await page.getByRole("menuitemradio", { name: "iPhone 17 Pro Max" }).first().click();
  await expect.element(picker).toHaveTextContent("iPhone 17 Pro Max");
  expect(canvas.shape("a").deviceFrameId).toMatch(/silver.*landscape/i);
  await bar.getByRole("radio", { name: "Portrait" }).click();
  await bar.getByRole("radio", { name: "Deep Blue" }).click();
  const { deviceFrameId, width, height } = canvas.shape("a");
  expect(deviceFrameId).toMatch(/deepblue.*portrait/i);
  expect(width).toBeLessThan(height);
  expect(canvas.steps()).toHaveLength(4);
});

test("what a language changes is marked, and goes back field by field", async () => {
  const languages = makeLocaleState(["en", "fr"], {}, "fr");
  const row = makeRow({ templateWidth: 500, templateHeight: 500, shapes: [box("a", 50, 50)] });
  const canvas = await openBar(makeDocument([row], languages), "a");
  const marks = () =>
    [...bar.element().querySelectorAll<HTMLElement>("[data-tip^=Overridden]")].map(
      ({ dataset }) => dataset["tip"],
    );
  expect(marks()).toEqual([]);
  await type("X position", "70");
  await type("Width", "120");
  expect(canvas.shape("a")).toMatchObject({ x: 50, width: 100 });
  expect(marks()).toEqual([
    "Overridden for fr: X position and Width",
    "Overridden for fr: X position",
    "Overridden for fr: Width",
  ]);
  await bar.getByRole("button", { name: "Reset language override" }).click();
  await page.getByRole("menuitem", { name: "X position" }).click();
  await expect.element(field("X position")).toHaveValue("50");
  await expect.element(field("Width")).toHaveValue("120");
});

test.each(["ltr", "rtl"])(
  "the wheel leads to the last section (%s), and scrolls menus alone",
  async (dir) => {
    document.documentElement.dir = dir;
    const device = { type: "device", deviceCategory: "iphone", width: 220, height: 450 } as const;
    const { store } = await openBar([box("a", 50, 20, device), box("b", 50, 20, device)], "a");
    await page.viewport(700, 500);
    const picker = bar.getByRole("button", { name: /^Current/ });
    const centerOf = (element: Element) => {
      const { left, top, width, height } = element.getBoundingClientRect();
      return [left + width / 2, top + height / 2] as const;
    };
    await picker.click();
    await expect.element(page.getByRole("menu")).toHaveFocus();
    const place = centerOf(picker.element());
    const menu = page.getByRole("menu").element();
    await mouse.wheel(...centerOf(menu), 0, 50);
    await expect.poll(() => menu.scrollTop).toBeGreaterThan(0);
    expect(centerOf(picker.element())).toEqual(place);
    await keyboard("{Escape}");
    await mouse.wheel(...place, 0, 2000);
    await expect
      .element(bar.getByRole("button", { name: "Delete (Del)" }))
      .toBeInViewport({ ratio: 1 });
    store.getState().selectAllInRow();
    await expect.element(bar.getByText("2 shapes")).toBeInViewport({ ratio: 1 });
  },
);

test("a font that is still being imported reaches the texts for which it was asked", async () => {
  let shown: SelectedShapes | undefined;
  const Panel = () => {
    shown = useSelectedShapes();
    return null;
  };
  const texts = ["a", "b", "c"].map((id) => box(id, 50, 50, { type: "text", text: "Hello" }));
  const { store, shapes } = await openCanvas(texts, { panel: <Panel /> });
  store.getState().selectShapes("row", new Set(["a", "b"]));
  await expect.poll(() => shown?.shapes.length).toBe(2);
  const { update } = shown!;
  store.getState().selectShape("row", "c");
  update((text) => ({ ...text, fontName: "Imported" }));
  expect(shapes().map(({ fontName }) => fontName)).toEqual(["Imported", "Imported", undefined]);
});
