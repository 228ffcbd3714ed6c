/*
 * Drives a screenshot's background panel with real mouse, keyboard and file input in a browser,
 * and checks what ends up in the store's document. Each test opens the canvas through one helper
 * that gives the screenshots their starting background, selects a shape and clicks the override
 * button. The gradient tests turn stop locations into screen points before they press or drag, and
 * the picture test tells pictures apart by the width written in their SVG. Results are polled,
 * since input reaches the document with a delay.
 */
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { CodableColor } from "#domain/document/fills/CodableColor.ts";
import { GradientConfig } from "#domain/document/fills/GradientConfig.ts";
import type { LocaleState } from "#domain/document/LocaleState.ts";
import type { ScreenshotTemplate } from "#domain/document/rows/ScreenshotTemplate.ts";
import { makeDocument, makeLocaleState, makeRow } from "#test/documents.ts";
import { box, openCanvas } from "#test/editor/openCanvas.tsx";
import { mouse } from "#test/editor/realInput.ts";

const RED = CodableColor.make(1, 0, 0);
const BLUE = CodableColor.make(0, 0, 1);

/** The first screenshot's own background, open in its panel, while a shape is selected. */
async function openBackground(fields: Partial<ScreenshotTemplate>, localeState?: LocaleState) {
  const row = makeRow({ templateWidth: 500, templateHeight: 300, shapes: [box("box", 0, 0)] });
  // The id comes last, so the fields under test can't replace the one that the row gave the
  // screenshot.
  const templates = row.templates.map((template) => ({ ...template, ...fields, id: template.id }));
  const editor = await openCanvas(makeDocument([{ ...row, templates }], localeState));
  // With a shape selected, a Delete key that got past the gradient bar would have something to
  // remove, which the shape count in the stop test would show.
  editor.store.getState().selectShape("row", "box");
  await page
    .getByRole("button", { name: /^Background override/ })
    .first()
    .click();
  return {
    ...editor,
    // A function, so that each poll reads the document as it is then, not as it was when the panel
    // opened.
    background: () => editor.store.getState().document.rows[0]!.templates[0]!,
  };
}

const stops = [
  { id: "red", colorData: RED, location: 0 },
  { id: "white", colorData: CodableColor.white, location: 0.5 },
  { id: "blue", colorData: BLUE, location: 1 },
];
const gradient = {
  overrideBackground: true,
  backgroundStyle: "gradient",
  gradientConfig: { ...GradientConfig.make(), stops },
} as const;

/**
 * Interpolates between the centres of the 0% and 100% handles: with these at x 10 and 210,
 * location 0.7 gives 10 + 0.7 × 200 = 150. Stops must stand at both ends when it is called.
 */
function barPoint(location: number): [x: number, y: number] {
  const handle = (name: string) => page.getByRole("button", { name, exact: true }).element();
  const centre = ({ left, top, width, height }: DOMRect) => [left + width / 2, top + height / 2];
  const [start, y] = centre(handle("0%").getBoundingClientRect());
  const [end] = centre(handle("100%").getBoundingClientRect());
  return [start! + location * (end! - start!), y!];
}

test("a dragged stop passes its neighbour, and is sorted as it is let go, in one undo step", async () => {
  const { store, background, steps } = await openBackground(gradient);
  const placed = () =>
    background().gradientConfig.stops.map(({ id, location }) => `${id} ${location.toFixed(1)}`);
  // Both points are measured before the press, because the 0% handle loses that name as soon as
  // the red stop moves.
  const [from, past] = [barPoint(0), barPoint(0.7)];
  await mouse.down(...from);
  await mouse.move(...past);
  // While the button is down the red stop keeps its place in the list, although 0.7 lies beyond
  // white's 0.5. The order changes on release.
  await expect.poll(placed).toEqual(["red 0.7", "white 0.5", "blue 1.0"]);
  // A look at the result takes as long.
  await new Promise((resolve) => setTimeout(resolve, 700));
  await mouse.up(...past);
  await expect.poll(placed).toEqual(["white 0.5", "red 0.7", "blue 1.0"]);
  // Closes the edit that the drag left open, so that the whole drag counts as a single step and
  // one undo brings back the original stops.
  store.getState().commitPendingEdits();
  expect(steps()).toEqual(["Edit Template"]);
  store.getState().undo();
  expect(background().gradientConfig.stops).toEqual(stops);
});

test("a press on the bar adds a stop of the colour there, and Delete removes it, not the shape", async () => {
  const { background, shapes } = await openBackground(gradient);
  const colors = () =>
    background().gradientConfig.stops.map(({ colorData }) => CodableColor.hexKey(colorData));
  await mouse.click(...barPoint(0.75));
  // 0.75 lies halfway between white at 0.5 and blue at 1, so red and green come to about half of
  // 255, 7F or 80 depending on rounding and the exact pixel. The pattern accepts both.
  await expect
    .poll(colors)
    .toEqual(["#FF0000", "#FFFFFF", expect.stringMatching(/^#[78].[78].FF$/), "#0000FF"]);
  await userEvent.keyboard("{Delete}");
  await expect.poll(colors).toEqual(["#FF0000", "#FFFFFF", "#0000FF"]);
  // The first stop is selected now; two stops always stay.
  await userEvent.keyboard("{Backspace}{Backspace}{Delete}");
  // Of the three key presses only the first removes a stop, the red one. The others find just two
  // left and change nothing.
  await expect.poll(colors).toEqual(["#FFFFFF", "#0000FF"]);
  expect(shapes()).toHaveLength(1);
});

test("a language's first picture is everybody's, its next one its own until that is reset", async () => {
  const languages = makeLocaleState(["en", "de"], {}, "de");
  const image = { overrideBackground: true, backgroundStyle: "image" } as const;
  const { background, store } = await openBackground(image, languages);
  // The width serves as the picture's mark. The file has no MIME type and an upper-case extension,
  // so the upload must cope with both.
  const pick = (width: number) => {
    const markup = `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="9"/>`;
    const file = new File([markup], "art.SVG");
    return page.getByLabelText("Choose background image").upload(file);
  };
  // The base picture's width first, then that of German's own entry, with undefined where there is
  // none.
  const widths = () => {
    const { svgContent, localeImages } = background().backgroundImageConfig;
    return [svgContent, localeImages["de"]?.svgContent].map(
      (svg) => /width="(\d+)/.exec(svg ?? "")?.[1],
    );
  };
  await expect
    .element(page.getByRole("button", { name: "Background override (image not selected)" }).first())
    .toBeVisible();
  // Named like an SVG but without any markup: it sets an error and stores nothing, so the pick of
  // width 30 below still counts as the first picture.
  const words = new File(["only words"], "art.svg");
  await page.getByLabelText("Choose background image").upload(words);
  await expect.poll(() => store.getState().editError).toMatch(/^Couldn't use the SVG: Not a valid/);
  await pick(30);
  await expect.poll(widths).toEqual(["30", "30"]);
  await pick(40);
  await expect.poll(widths).toEqual(["30", "40"]);
  // While German has its own picture the panel offers the reset instead of Remove, which comes
  // back after the reset.
  await expect
    .element(page.getByRole("button", { name: "Remove", exact: true }))
    .not.toBeInTheDocument();
  await page.getByRole("button", { name: "Use en Image" }).click();
  await expect.poll(widths).toEqual(["30", undefined]);
  await page.getByRole("button", { name: "Remove", exact: true }).click();
  await expect.poll(widths).toEqual([undefined, undefined]);
});
