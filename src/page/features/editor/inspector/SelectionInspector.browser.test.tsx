/*
 * Checks the inspector of selected shapes in a real browser: which sections a selection gets, and
 * what its controls do to the document. The tests share one set of shapes, opened afresh by
 * inspect and selected through the store, and the last one builds its own document with two
 * languages. Results are read from the canvas helpers, the store or the layout.
 */
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { makeDocument, makeLocaleState, makeRow } from "#test/documents.ts";
import { box, type OpenedCanvas, openCanvas } from "#test/editor/openCanvas.tsx";
import { SelectionInspector } from "./SelectionInspector.tsx";

const device = { type: "device", width: 200, height: 400 } as const;
/**
 * A frame whose device gets the 3D Device section, which the phone without a frame doesn't.
 */
const model = "iphone17promaxmodel-default-portrait";

/**
 * The order is the stacking order, the last shape being topmost. The star comes second, so that it
 * can still be brought to the front, and the first, second and fourth shapes start at 0, 100 and
 * 300 for the distribution.
 */
const SHAPES: readonly CanvasShapeModel[] = [
  box("rectangle", 0, 0),
  box("star", 100, 0, { type: "star", starPointCount: 20 }),
  box("text", 200, 0, { type: "text", text: "Hello" }),
  box("image", 300, 0, { type: "image" }),
  box("phone", 0, 100, { ...device, deviceCategory: "iphone" }),
  box("model", 250, 100, { ...device, deviceCategory: "iphone", deviceFrameId: model }),
  box("invisible", 500, 100, { ...device, deviceCategory: "invisible" }),
  box("svg", 400, 0, { type: "svg", svgContent: "<svg/>" }),
];

/** The inspector of the shapes with these ids, the page's own rows aside. */
async function inspect(...ids: string[]): Promise<OpenedCanvas> {
  const panel = (
    <div role="complementary">
      <SelectionInspector />
    </div>
  );
  const canvas = await openCanvas(SHAPES, { panel });
  canvas.store.getState().selectShapes("row", new Set(ids));
  // Appearance is the one section waited for because every selection tested here has it, alone or
  // with others.
  await expect.element(inspector.getByRole("region", { name: "Appearance" })).toBeVisible();
  return canvas;
}

/**
 * Declared below inspect, which is fine because inspect reads it only once a test runs.
 */
const inspector = page.getByRole("complementary");
/**
 * Reads the labels in document order, so the expected strings check the order of the sections as
 * well as their presence.
 */
const sections = () =>
  [...inspector.element().querySelectorAll("section")].map((section) => section.ariaLabel);

test.each([
  ["rectangle", "Position & Size, Appearance, Fill, Outline, Shadow"],
  ["text", "Position & Size, Text, Text Background, Appearance, Fill, Outline, Shadow"],
  ["image", "Position & Size, Image, Appearance, Outline, Shadow"],
  ["phone", "Position & Size, Device, Appearance, Shadow"],
  ["model", "Position & Size, Device, 3D Device, Appearance, Shadow"],
  ["invisible", "Position & Size, Device, Appearance, Outline, Shadow"],
  ["svg", "Position & Size, SVG, Appearance, Shadow"],
  ["phone model", "Device, Appearance, Shadow"],
  ["rectangle star", "Appearance, Shadow"],
])("the sections of %s", async (ids, expected) => {
  // Several ids are separated by spaces. Position & Size is missing for two shapes, and Device
  // stays only when both are devices.
  await inspect(...ids.split(" "));
  expect(sections().join(", ")).toBe(expected);
});

test("a star has at most 20 points, the topmost shape can't go further up", async () => {
  const canvas = await inspect("star");
  // The star starts with 20 points, the most allowed, so one step down must give 19.
  await expect.element(inspector.getByRole("button", { name: "More Points" })).toBeDisabled();
  await inspector.getByRole("button", { name: "Fewer Points" }).click();
  expect(canvas.shape("star").starPointCount).toBe(19);
  const toFront = inspector.getByRole("button", { name: "Bring to front (Ctrl+Shift+])" });
  await toFront.click();
  // The button turns itself off once the star is the last shape of the row.
  await expect.element(toFront).toBeDisabled();
  expect(canvas.shapes().at(-1)?.id).toBe("star");
});

test("three shapes can be distributed, two only lined up", async () => {
  const canvas = await inspect("rectangle", "star");
  const distribute = inspector.getByRole("button", { name: "Distribute Horizontally" });
  await expect.element(distribute).toBeDisabled();
  // The last argument adds the image to the selection in place of replacing it, which makes three.
  canvas.store.getState().selectShape("row", "image", true);
  await expect.element(inspector.getByText("3 shapes")).toBeVisible();
  await distribute.click();
  // The outer two stay at 0 and 300 and the star moves from 100 to halfway between them, 150.
  expect(canvas.shape("star").x).toBe(150);
  await userEvent.keyboard("{Escape}");
  await expect.element(inspector.getByText("3 shapes")).not.toBeInTheDocument();
  // Escape lets go of the shapes but keeps their row selected.
  expect(canvas.store.getState().selection.rowId).toBe("row");
});

test("the look of a 3D device can be taken back as a whole", async () => {
  const canvas = await inspect("model");
  await inspector.getByRole("button", { name: "3D Device" }).click();
  const reset = inspector.getByRole("button", { name: "Reset all" });
  // Nothing has been changed yet, so there is nothing to take back and no button.
  await expect.element(reset).not.toBeInTheDocument();
  await inspector.getByRole("radio", { name: "Matte" }).click();
  // Focused directly, because a click on a slider could itself change the value before the arrow
  // key does.
  (inspector.getByRole("slider", { name: "Key" }).element() as HTMLElement).focus();
  await userEvent.keyboard("{ArrowRight}");
  expect(canvas.shape("model")).toMatchObject({
    deviceBodyMaterial: { finish: "matte" },
    deviceLighting: { keyIntensity: 1620 },
  });
  await reset.click();
  // One click clears both the material and the lighting, back to undefined and not to default
  // values.
  expect(canvas.shape("model").deviceBodyMaterial).toBeUndefined();
  expect(canvas.shape("model").deviceLighting).toBeUndefined();
});

test("the narrowest inspector has room for the actions beside a language's changes", async () => {
  // The language with the long name is the one being viewed, so the edit of X below counts as its
  // change and brings its chip into the header.
  const languages = makeLocaleState(["en", "Chinese (Traditional)"], {}, "Chinese (Traditional)");
  const row = makeRow({ templateWidth: 1206, templateHeight: 2622, shapes: [box("a", 50, 50)] });
  const panel = (
    <div role="complementary" style={{ width: 250 }}>
      <SelectionInspector />
    </div>
  );
  const canvas = await openCanvas(makeDocument([row], languages), { panel });
  canvas.store.getState().selectShapes("row", new Set(["a"]));
  await inspector.getByRole("textbox", { name: "X position" }).fill("70");
  await userEvent.keyboard("{Enter}");
  await expect.element(inspector.getByText("Chinese (Traditional)")).toBeVisible();
  const right = (element: Element) => element.getBoundingClientRect().right;
  const remove = inspector.getByRole("button", { name: "Delete (Del)" }).element();
  // If the chip and the actions didn't fit into 250 pixels, the Delete button's right edge would
  // pass that of the panel.
  expect(right(remove)).toBeLessThanOrEqual(right(inspector.element()));
});
