import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { box, openCanvas } from "#test/editor/openCanvas.tsx";
import { PropertiesBar } from "./PropertiesBar.tsx";

const others = Array.from({ length: 2000 }, (_, index) => ({ family: `Zeta ${index}` }));

beforeEach(() =>
  vi.stubGlobal("queryLocalFonts", async () => [
    { family: "System" },
    { family: "Beta" },
    ...others,
  ]),
);
afterEach(() => vi.unstubAllGlobals());

test("a search shows only what it finds, of fonts that share a name and from the list's end", async () => {
  const texts = ["a", "b"].map((id, index) => box(id, 50 + 200 * index, 50, { type: "text" }));
  const canvas = await openCanvas(texts, { panel: <PropertiesBar /> });
  canvas.store.getState().selectShapes("row", new Set(["a", "b"]));
  await page.getByRole("button", { name: "Font", exact: true }).click();
  const names = () =>
    page
      .getByRole("option")
      .elements()
      .map(({ textContent }) => textContent);
  await expect.poll(() => names().slice(0, 3)).toEqual(["System", "Beta", "System"]);
  const list = () => page.getByRole("listbox", { name: "Custom fonts" }).element();
  const { clientHeight } = list();
  list().scrollTo(0, 1e6);
  await expect.poll(names).toContain("Zeta 999");
  await page.getByRole("searchbox", { name: "Search fonts" }).fill("beta");
  expect(names()).toEqual(["Beta"]);
  // Else the field above, in a panel that stands on its lower edge, would move away.
  expect(list().clientHeight).toBe(clientHeight);
});

test("the list opens at the chosen font, and the arrow keys start there", async () => {
  const canvas = await openCanvas([box("a", 50, 50, { type: "text", fontName: "Zeta 500" })], {
    panel: <PropertiesBar />,
  });
  canvas.store.getState().selectShapes("row", new Set(["a"]));
  await page.getByRole("button", { name: "Text", exact: true }).click();
  await page.getByRole("button", { name: "Font", exact: true }).click();
  await expect.element(page.getByRole("option", { name: "Zeta 500", exact: true })).toBeVisible();
  await userEvent.keyboard("{ArrowDown}{Enter}");
  await expect.poll(() => canvas.shape("a").fontName).toBe("Zeta 501");
});
