import type { ReactElement } from "react";
import { afterEach, expect, test } from "vitest";
import { render } from "vitest-browser-react";
import { page, userEvent } from "vitest/browser";
import { useStore } from "zustand";
import { CodableColor } from "#domain/document/fills/CodableColor.ts";
import "#page/ui/base.css";
import { UiProvider } from "#page/ui/UiProvider.tsx";
import { makeDocument, makeRow, makeShape } from "#test/documents.ts";
import { noFiles } from "#test/editor/noFiles.ts";
import { mouse } from "#test/editor/realInput.ts";
import { EditorContext, type EditorServices } from "../EditorContext.ts";
import { createEditorStore, type EditorStore } from "../store/EditorStore.ts";
import { ColorWell } from "./ColorWell.tsx";

const { keyboard } = userEvent;
const color = (hex: string): CodableColor => CodableColor.fromHex(hex)!;

interface FillProps {
  readonly store: EditorStore;
  readonly supportsOpacity: boolean;
}

/** The fill of the document's first shape. */
function Fill({ store, supportsOpacity }: FillProps): ReactElement {
  const fill = useStore(store, ({ document }) => document.rows[0]!.shapes[0]!.colorData);
  return (
    <ColorWell
      label="Fill"
      color={fill}
      supportsOpacity={supportsOpacity}
      onChange={(colorData) => {
        store.getState().updateShape("row", "0", (shape) => ({ ...shape, colorData }), true);
      }}
    />
  );
}

/** The picker of the first of the given fills. */
async function pick(fills: readonly string[], supportsOpacity = false) {
  await page.viewport(900, 600);
  const shapes = fills.map((fill, index) => makeShape({ id: `${index}`, colorData: color(fill) }));
  const row = makeRow({ backgroundColor: color("#00000000"), gradientConfig: NO_GRADIENT, shapes });
  const store = createEditorStore(makeDocument([row]), "Trips", noFiles);
  const services = { store } as EditorServices;
  const screen = await render(
    <UiProvider>
      <EditorContext value={services}>
        <Fill store={store} supportsOpacity={supportsOpacity} />
      </EditorContext>
    </UiProvider>,
  );
  await screen.getByRole("button", { name: "Fill" }).click();
  const square = screen.getByRole("slider", { name: "Saturation and brightness" });
  return {
    store,
    screen,
    square,
    hex: screen.getByRole("textbox", { name: "Hex color" }),
    fill: () => CodableColor.hexKey(store.getState().document.rows[0]!.shapes[0]!.colorData),
    steps: () => store.getState().history.undo.map(({ actionName }) => actionName),
    /** Presses a point of the square and drags over others, all as shares of its sides. */
    drag: async (...points: readonly (readonly [number, number])[]) => {
      const { left, top, width, height } = square.element().getBoundingClientRect();
      await mouse.drag(points.map(([x, y]) => [left + x * width, top + y * height]));
    },
  };
}

const NO_GRADIENT = { ...makeRow().gradientConfig, stops: [] };

afterEach(() => document.documentElement.removeAttribute("dir"));

test("black keeps the hue that it is given, and a drag beyond the square holds its edges", async () => {
  const { drag, fill, screen } = await pick(["#336699"]);
  await drag([0.5, 0.5], [0.9, 0.8], [1.5, 1.5]);
  expect(fill()).toBe("#000000");
  const hue = screen.getByRole("slider", { name: "Hue" });
  (hue.element() as HTMLElement).focus();
  await keyboard("{Home}");
  expect(fill()).toBe("#000000");
  await drag([0.9, 0.1], [1.2, -0.5]);
  expect(fill()).toBe("#FF0000");
});

test("a press in the square comes after the colour that was being typed", async () => {
  const { drag, fill, hex } = await pick(["#0000FF"]);
  await hex.fill("#ff0000");
  await drag([0.5, 0.5]);
  expect(fill()).toMatch(/^#[78].[34].[34].$/);
  await expect.element(hex).toHaveValue(fill());
});

test("the picker follows a change that isn't its own", async () => {
  const { drag, fill, hex, square, store } = await pick(["#FF0000"]);
  await drag([0.5, 0]);
  await expect.element(hex).toHaveValue(fill());
  store.getState().undo();
  await expect.element(hex).toHaveValue("#FF0000");
  await expect
    .element(square)
    .toHaveAttribute("aria-valuetext", "100% saturation, 100% brightness");
});

test.each([
  ["ff000080", true, "#FF000080"],
  ["ff000080", false, "#336699"],
  ["#FF0000ff", false, "#FF0000"],
  ["#abc", true, "#AABBCC"],
  ["#abcd", true, "#336699"],
  [" 00ff00 ", false, "#00FF00"],
  ["##00ff00", true, "#00FF00"],
])("reads the typed %j, opacity allowed: %s, as %s", async (text, supportsOpacity, expected) => {
  const { fill, hex, screen } = await pick(["#336699"], supportsOpacity);
  await hex.fill(text);
  await keyboard("{Enter}");
  expect(fill()).toBe(expected);
  await expect.element(hex).toHaveValue(expected);
  if (expected.length === 9) await expect.element(screen.getByText("50%")).toBeVisible();
});

test("colours move between the document's and the project's", async () => {
  const { fill, screen, steps, store } = await pick(["#336699", "#FFCC00", "#FFCC00"]);
  const swatches = () =>
    screen
      .getByRole("button", { name: /^#/ })
      .elements()
      .map((swatch) => swatch.getAttribute("aria-label"));
  expect(swatches()).toEqual(["#FFCC00", "#336699"]);
  const add = screen.getByRole("button", { name: "Add Current Color" });
  await add.click();
  await add.click();
  await screen.getByRole("button", { name: "Save to Project Colors #FFCC00" }).click();
  expect(store.getState().document.palette.map(CodableColor.hexKey)).toEqual([
    "#336699",
    "#FFCC00",
  ]);
  expect(steps()).toEqual(["Add Color to Palette", "Add Color to Palette"]);
  await expect.element(screen.getByText("Document Colors")).not.toBeInTheDocument();

  await screen.getByRole("button", { name: "Remove from Project Colors #336699" }).click();
  await expect.poll(swatches).toEqual(["#FFCC00", "#336699"]);
  await screen.getByRole("button", { name: "#FFCC00", exact: true }).click();
  expect(fill()).toBe("#FFCC00");
});

test("a double-click removes one colour of the project, and leaves the next", async () => {
  const { screen, store } = await pick(["#336699"]);
  const palette = () => store.getState().document.palette.map(CodableColor.hexKey);
  for (const hex of ["#112233", "#445566", "#778899"]) store.getState().addPaletteColor(color(hex));
  const remove = screen.getByRole("button", { name: "Remove from Project Colors #112233" });
  await expect.element(remove).toBeInTheDocument();
  const { left, top } = remove.element().getBoundingClientRect();
  await mouse.doubleClick(left + 7, top + 7);
  expect(palette()).toEqual(["#445566", "#778899"]);
});

test("a picker without opacity shows and saves a translucent colour opaque", async () => {
  const { hex, screen, store } = await pick(["#33669980"]);
  await expect.element(hex).toHaveValue("#336699");
  await screen.getByRole("button", { name: "Add Current Color" }).click();
  expect(store.getState().document.palette).toEqual([color("#336699")]);
});

test("the strips run from left to right in every interface", async () => {
  document.documentElement.dir = "rtl";
  const { fill, screen } = await pick(["#FF0000"]);
  const strip = screen.getByRole("slider", { name: "Hue" }).element().closest("[role=group]")!;
  const { left, top, width } = strip.getBoundingClientRect();
  await mouse.click(left + width / 3, top + 7);
  expect(fill()).toMatch(/^#..FF..$/);
});

test("a disabled well opens no picker", async () => {
  const screen = await render(
    <UiProvider>
      <ColorWell disabled label="Fill" color={CodableColor.black} onChange={() => {}} />
    </UiProvider>,
  );
  await expect.element(screen.getByRole("button", { name: "Fill" })).toBeDisabled();
});
