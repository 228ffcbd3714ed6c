import { afterEach, expect, test, vi } from "vitest";
import { page } from "vitest/browser";
import { box, openCanvas } from "#test/editor/openCanvas.tsx";
import { PropertiesBar } from "./PropertiesBar.tsx";

afterEach(() => vi.unstubAllGlobals());

test("a search shows only what it finds, of fonts that share a name and from the list's end", async () => {
  const others = Array.from({ length: 2000 }, (_, index) => ({ family: `Zeta ${index}` }));
  vi.stubGlobal("queryLocalFonts", async () => [
    { family: "System" },
    { family: "Beta" },
    ...others,
  ]);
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
  page.getByRole("listbox", { name: "Custom fonts" }).element().scrollTo(0, 1e6);
  await expect.poll(names).toContain("Zeta 999");
  await page.getByRole("searchbox", { name: "Search fonts" }).fill("beta");
  expect(names()).toEqual(["Beta"]);
});
