/*
 * Tries the fill editor in a browser in two settings. Inside the properties bar, with one selected
 * shape, the tests look at the shape and the recorded steps after each click. On its own, with
 * mock callbacks and a made-up file address, they look at how a picture fill is shown and
 * reported.
 */
import { expect, test, vi } from "vitest";
import { page } from "vitest/browser";
import { BackgroundImageConfig } from "#domain/document/fills/BackgroundImageConfig.ts";
import { CodableColor } from "#domain/document/fills/CodableColor.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { box, openCanvas } from "#test/editor/openCanvas.tsx";
import { PropertiesBar } from "../properties/PropertiesBar.tsx";
import { BackgroundEditor } from "./BackgroundEditor.tsx";

/**
 * Selects the only shape, so that the bar shows its properties, and opens the panel of its fill.
 * `name` has to be the button's exact label, which for a text is not "Fill".
 */
async function openFill(name: string, fields: Partial<CanvasShapeModel>) {
  const canvas = await openCanvas([box("shape", 0, 0, fields)], { panel: <PropertiesBar /> });
  canvas.store.getState().selectShape("row", "shape");
  await page.getByRole("button", { name, exact: true }).click();
  return canvas;
}

const style = (name: string) => page.getByRole("radio", { name, exact: true });

test("a shape finds the gradient again that it had before a plain colour", async () => {
  const { shape, steps } = await openFill("Fill", { type: "star" });
  await style("Gradient").click();
  await page.getByRole("button", { name: "Flame" }).click();
  // Kept for comparison after the detour through a plain colour.
  const gradient = shape("shape").fillGradientConfig;
  await style("Color").click();
  // On a shape, a plain colour is expressed by having no style at all.
  expect(shape("shape").fillStyle).toBeUndefined();
  await style("Gradient").click();
  expect(shape("shape")).toMatchObject({ fillStyle: "gradient", fillGradientConfig: gradient });
  // The preset that is there already is no step.
  await page.getByRole("button", { name: "Flame" }).click();
  // Gradient, Flame, Color and Gradient make four steps; the fifth click changes nothing.
  expect(steps()).toEqual(Array.from({ length: 4 }, () => "Edit Shape"));
});

test("a text can't be filled with a picture", async () => {
  await openFill("Text color or gradient", { type: "text", text: "Trips" });
  // Shows that the editor is open, without which the missing Image choice would prove nothing.
  await expect.element(style("Gradient")).toBeVisible();
  await expect.element(style("Image")).not.toBeInTheDocument();
});

/** A picture fill whose file is found at the address. */
async function openPicture(address: string) {
  // Tiling brings up the spacing sliders that the last test looks for. The file name itself
  // doesn't matter, as `fileUrl` below answers every name with the same address.
  const image = { ...BackgroundImageConfig.make(), fileName: "picked", fillMode: "tile" } as const;
  const reports = {
    onStyle: vi.fn(),
    onChange: vi.fn(),
    onPickImage: vi.fn(),
    onRemoveImage: vi.fn(),
  };
  const panel = (
    <BackgroundEditor
      fill={{ style: "image", image, color: CodableColor.white }}
      fileUrl={() => address}
      {...reports}
    />
  );
  // The canvas has no shapes; it is there because the picture editor calls `useEditor`.
  await openCanvas([], { panel });
  return reports;
}

test("a picture that is kept elsewhere has its preview, and can be removed", async () => {
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9"/>`;
  const { onRemoveImage } = await openPicture(`data:image/svg+xml,${encodeURIComponent(svg)}`);
  await expect.element(page.getByRole("img", { name: "Fill image" })).toBeVisible();
  await page.getByRole("button", { name: "Remove", exact: true }).click();
  expect(onRemoveImage).toHaveBeenCalledOnce();
});

test("a picture that can't be shown is asked for again, and keeps its settings", async () => {
  // The address exists but holds no picture, so the image element fails to load. The button for
  // choosing takes its place, while the settings stay enabled because they depend on the address
  // alone.
  await openPicture("data:image/png,broken");
  await expect.element(page.getByRole("button", { name: "Choose or Drop Image" })).toBeVisible();
  await expect.element(page.getByRole("slider", { name: "Spacing X" })).toBeEnabled();
});
