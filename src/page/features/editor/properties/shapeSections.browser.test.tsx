/*
 * Guards against a shape property that no inspector control can change. It opens a canvas with
 * shapes of several kinds that have nearly all fields filled, selects them in turn and works the
 * controls the inspector shows. A store subscription notes which properties changed along the way.
 * At the end, a property that neither changed nor is listed as edited elsewhere fails the test.
 */
import { expect, onTestFinished, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { UNKNOWN_KEYS } from "#domain/core/json.ts";
import { BackgroundImageConfig } from "#domain/document/fills/BackgroundImageConfig.ts";
import { CodableColor } from "#domain/document/fills/CodableColor.ts";
import { DEFAULT_GRADIENT } from "#domain/document/fills/GradientConfig.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { InspectorPrefs, inspectorPrefs } from "#page/settings/inspectorPrefs.ts";
import { openCanvas } from "#test/editor/openCanvas.tsx";
import { SelectionInspector } from "../inspector/SelectionInspector.tsx";

/**
 * `Required` over this type makes a new shape property a type error in `FULL` until it is added
 * there, and from then on the test demands a control for it.
 */
type Properties = Omit<CanvasShapeModel, typeof UNKNOWN_KEYS | "language">;

/** Has every field, so that as any type it shows all its controls. */
const FULL: Required<Properties> = {
  id: "full",
  type: "rectangle",
  x: 50,
  y: 50,
  width: 300,
  height: 300,
  rotation: 10,
  opacity: 0.5,
  borderRadius: 10,
  clipToTemplate: false,
  isLocked: false,
  shadow: { enabled: true },
  colorData: CodableColor.white,
  fillStyle: "color",
  fillGradientConfig: DEFAULT_GRADIENT,
  fillImageConfig: { ...BackgroundImageConfig.make(), fileName: "a.png" },
  outlineColorData: CodableColor.white,
  outlineWidth: 5,
  starPointCount: 7,
  text: "Hello",
  translationKey: "hello",
  richText: "e30=",
  fontName: "Arial",
  fontSize: 40,
  fontWeight: 400,
  textAlign: "center",
  textVerticalAlign: "center",
  italic: false,
  uppercase: false,
  letterSpacing: 1,
  lineSpacing: 3,
  lineHeightMultiple: 1,
  shrinkToFit: false,
  textBackgroundColorData: CodableColor.white,
  textBackgroundOpacity: 0.5,
  textBackgroundCornerRadius: 5,
  textBackgroundPadding: 5,
  textBackgroundOutlineColorData: CodableColor.white,
  textBackgroundOutlineWidth: 5,
  imageFileName: "a.png",
  imageCrop: { scale: 2, offsetX: 0, offsetY: 0 },
  svgContent: "<svg/>",
  svgUseColor: true,
  deviceCategory: "android",
  deviceFrameId: "",
  deviceBodyColorData: CodableColor.white,
  hideCameraCutout: false,
  screenshotFileName: "a.png",
  devicePitch: 1,
  deviceYaw: 1,
  deviceBodyMaterial: {},
  deviceLighting: {},
};

/** They have menus, dialogs and commands of their own, or stay as they are. */
const ELSEWHERE: ReadonlySet<string> = new Set<keyof Properties>([
  "id",
  "type",
  "isLocked",
  "text",
  "richText",
  "translationKey",
  "fontName",
  "imageFileName",
  "svgContent",
  "deviceCategory",
  "deviceFrameId",
  "screenshotFileName",
]);

/**
 * Laid over `FULL`, so a kind names just what differs. Fill styles are spread over the kinds
 * because each style has controls of its own, and the device comes both without a frame and with
 * one.
 */
const KINDS: readonly Partial<Properties>[] = [
  { type: "star", fillStyle: "image" },
  { type: "text", fillStyle: "gradient" },
  { type: "image" },
  { type: "svg" },
  { type: "device", deviceFrameId: undefined },
  { type: "device", deviceFrameId: "iphone17promaxmodel-default-portrait" },
];

const picture = { source: document.createElement("canvas"), width: 300, height: 100 };
const { keyboard } = userEvent;
const inspector = page.getByRole("complementary");
/**
 * `querySelectorAll` gives a fixed list: controls that appear while the loop runs aren't visited
 * in that pass.
 */
const all = (selector: string) => inspector.element().querySelectorAll<HTMLElement>(selector);

test("every property of shapes has its control", async () => {
  const panel = (
    <div role="complementary" style={{ width: 300 }}>
      <SelectionInspector />
    </div>
  );
  // The id comes last in the spread, since otherwise the shapes would share the one from `FULL`.
  const shapes = KINDS.map((kind, index) => ({ ...FULL, ...kind, id: `${index}` }));
  const { store } = await openCanvas(shapes, { panel, images: { "a.png": picture } });
  const names = Object.keys(FULL) as (keyof Properties)[];
  const changed = new Set<string>();
  // Compares the state before and after each store change, shape by shape at the same index, so
  // the order of shapes must not change. A name stays in the set once added, even if the value
  // later returns to what it was.
  store.subscribe(({ document }, { document: before }) => {
    const old = before.rows[0]!.shapes;
    for (const [index, shape] of document.rows[0]!.shapes.entries()) {
      for (const name of names) if (shape[name] !== old[index]![name]) changed.add(name);
    }
  });
  // Opened beforehand, so that its controls are on the page for the first shape.
  InspectorPrefs.setExpanded("shapeShadow", true, true);
  // The preferences outlive the canvas, so they are put back whole, even when the test fails, and
  // don't leak into other tests.
  onTestFinished(() => inspectorPrefs.setState(inspectorPrefs.getInitialState(), true));
  for (const { id } of shapes) {
    store.getState().selectShape("row", id);
    await expect.element(inspector.getByRole("region", { name: "Shadow" })).toBeVisible();
    await useControls();
    store.getState().selectRow("row");
    // Waits for the old shape's sections to go. Otherwise the next round could find them still
    // there and work the controls of the wrong shape.
    await expect.element(inspector.getByRole("region")).not.toBeInTheDocument();
    // Once is enough for what they all have.
    InspectorPrefs.setExpanded("shapeGeometry", false, false);
    InspectorPrefs.setExpanded("shapeOutline", false, false);
    InspectorPrefs.setExpanded("shapeShadow", false, false);
  }
  // Comparing a list of names with an empty one makes a failure say which properties lack a
  // control.
  expect(names.filter((name) => !changed.has(name) && !ELSEWHERE.has(name))).toEqual([]);
});

/** Gives each control of the inspector another value. */
async function useControls(): Promise<void> {
  // Buttons that open a dialog come first, while the shape still has its starting values.
  for (const well of all("[aria-haspopup=dialog]")) {
    well.click();
    const panel = page.getByRole("dialog");
    await expect.element(panel).toBeVisible();
    // Not every dialog has a colour field; those without one are just opened and closed.
    const hex = panel.getByRole("textbox", { name: "Hex color" });
    if (hex.query()) {
      await hex.fill("123456");
      await keyboard("{Enter}");
    }
    await keyboard("{Escape}");
    // The dialog is looked up on the whole page, so the old one has to be gone before the next
    // opens.
    await expect.element(panel).not.toBeInTheDocument();
  }
  for (const field of inspector.getByRole("textbox").all()) {
    await field.fill("77");
    await keyboard("{Enter}");
  }
  for (const slider of all("[type=range]")) {
    slider.focus();
    // Two steps, so that a slider at its maximum changes as well: right does nothing there, but
    // left lowers it.
    await keyboard("{ArrowRight}{ArrowLeft}");
  }
  for (const list of inspector.getByRole("combobox").all()) {
    await list.click();
    // An option not yet selected, since choosing the current one would change nothing.
    await page.getByRole("option", { selected: false }).first().click();
  }
  // Kept for last, because switching something off can remove other controls, as the text plate's
  // switch does with its fields.
  for (const button of all("[role=radio], [role=switch], [aria-label^=More]")) button.click();
}
