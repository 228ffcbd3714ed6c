/*
 * Drives SvgDialog in a real browser page, and SvgArt once without the dialog. The open helper
 * renders the dialog with mock callbacks and waits until the markup field has the focus; the tests
 * then fill in markup or pick a preset, confirm, and look at what the callbacks got or which
 * message is shown.
 */
import { expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { page } from "vitest/browser";
import { CodableColor } from "#domain/document/fills/CodableColor.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { SvgContent } from "#domain/document/shapes/SvgContent.ts";
import "#page/ui/base.css";
import { UiProvider } from "#page/ui/UiProvider.tsx";
import { loadSvg } from "#render/resources/loadSvg.ts";
import { makeShape } from "#test/documents.ts";
import { nestedUses } from "#test/drawing/nestedUses.ts";
import { pixelAt } from "#test/drawing/pixels.ts";
import { SvgArt } from "./SvgArt.tsx";
import { SvgDialog } from "./SvgDialog.tsx";

/**
 * Cleaning must leave this text exactly as it is, since a test expects it back character for
 * character. Its rectangle has no fill, so red pixels can only come from a tint.
 */
const BOX = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 10 5"><rect width="10" height="5"/></svg>`;
const RED = CodableColor.make(1, 0, 0);

async function open(replacing?: CanvasShapeModel) {
  await page.viewport(900, 700);
  const onConfirm = vi.fn();
  const onClose = vi.fn();
  await render(
    <UiProvider>
      <SvgDialog {...(replacing && { replacing })} onConfirm={onConfirm} onClose={onClose} />
    </UiProvider>,
  );
  const field = page.getByRole("textbox", { name: "SVG markup" });
  await expect.element(field).toHaveFocus();
  return { onConfirm, onClose, field, add: page.getByRole("button", { name: /^(Add|Replace)$/ }) };
}

// The last row counts bytes, not characters: "é" takes two in UTF-8, so half of MAX_BYTES of them
// reach the limit and the tag before them goes over it. Blanks alone count as no markup, which is
// no problem to tell of.
test.each([
  ["words", "Not a valid SVG — must contain an <svg> element"],
  ["<svg><", "Could not render SVG — check for syntax errors"],
  [nestedUses(20), "SVG repeats its parts too often to be drawn"],
  [`<svg>${"é".repeat(SvgContent.MAX_BYTES / 2)}`, "SVG content is too large (max 512 KB)"],
])("what can't be used is told, and can't be added", async (markup, message) => {
  const { field, add } = await open();
  await field.fill(markup);
  await expect.element(page.getByRole("alert")).toHaveTextContent(message);
  await expect.element(add).toBeDisabled();
  await field.fill("  ");
  await expect.element(page.getByRole("alert")).not.toBeInTheDocument();
});

test("markup is handed over without its scripts, in its natural size, once", async () => {
  const { field, add, onConfirm, onClose } = await open();
  await field.fill(BOX.replace("<rect", "<script>alert(1)</script><rect"));
  // The removed script makes the cleaned text differ from the typed one, so confirm has to wait
  // for a new rendering. The second click must not hand the artwork over again.
  await add.dblClick();
  await expect.poll(() => onClose.mock.calls).toHaveLength(1);
  expect(onConfirm.mock.calls).toEqual([[BOX, { width: 40, height: 20 }, undefined]]);
});

test("what draws only with its script is refused, until the text changes", async () => {
  const { field, add, onConfirm } = await open();
  // As typed, both script tags sit in comments and the group is well formed, so there is a
  // preview. Cut from the first tag to the second, the rest has a closing g without its opening
  // one and can't be drawn.
  const script = "<!-- <script> --><g><!-- </script> --></g>";
  await field.fill(BOX.replace("</svg>", `${script}</svg>`));
  await add.click();
  await expect.element(page.getByRole("alert")).toHaveTextContent("Invalid SVG content");
  expect(onConfirm).not.toHaveBeenCalled();
  await field.fill(BOX);
  await expect.element(page.getByRole("alert")).not.toBeInTheDocument();
});

// New artwork takes the colour that pick sets, black in the light appearance. A replaced shape
// keeps its own setting instead: red where svgUseColor is set, none where only colorData is there.
test.each([
  ["new artwork", undefined, CodableColor.black],
  ["a shape with a colour", makeShape({ colorData: RED, svgUseColor: true }), RED],
  ["a shape without one", makeShape({ colorData: RED }), undefined],
])("a preset for %s", async (_, replacing, color) => {
  const { add, onConfirm } = await open(replacing);
  const preset = page.getByRole("button", { name: "Shape 10", exact: true });
  await preset.click();
  await expect.element(preset).toHaveAttribute("aria-pressed", "true");
  await add.click();
  const size = { width: 256, height: 256 };
  expect(onConfirm.mock.calls).toEqual([[expect.stringMatching(/^<svg /), size, color]]);
});

test("a translucent tint doesn't thin the artwork with each change", async () => {
  const image = (await loadSvg(BOX))!;
  const art = (opacity: number) => (
    <SvgArt image={image} tint={{ ...RED, opacity }} box={{ width: 40, height: 40 }} />
  );
  const screen = await render(art(0.5));
  // Tinting the same pixels over and over would multiply the opacities: 0.5 × 0.4 × 0.5 × 1 leaves
  // a tenth. The full 255 at the end shows that the artwork was drawn afresh after a translucent
  // tint.
  for (const opacity of [0.4, 0.5, 1]) await screen.rerender(art(opacity));
  const canvas = screen.container.querySelector("canvas")!;
  expect([...pixelAt(canvas.getContext("2d")!, 20, 10)]).toEqual([255, 0, 0, 255]);
  expect(canvas.style.cssText).toBe("width: 40px; height: 20px;");
});
