import { afterEach, expect, test, vi } from "vitest";
import { page } from "vitest/browser";
import { box, openCanvas } from "#test/editor/openCanvas.tsx";
import { PropertiesBar } from "./PropertiesBar.tsx";

afterEach(() => vi.unstubAllGlobals());

test("a search leaves only what it finds, also of fonts that share a name", async () => {
  vi.stubGlobal("queryLocalFonts", async () => [{ family: "System" }, { family: "Beta" }]);
  const texts = ["a", "b"].map((id, index) => box(id, 50 + 200 * index, 50, { type: "text" }));
  const canvas = await openCanvas(texts, { panel: <PropertiesBar /> });
  canvas.store.getState().selectShapes("row", new Set(["a", "b"]));
  await page.getByRole("button", { name: "Font", exact: true }).click();
  const names = () =>
    page
      .getByRole("option")
      .elements()
      .map(({ textContent }) => textContent);
  await expect.poll(names).toEqual(["System", "Beta", "System"]);
  await page.getByRole("searchbox", { name: "Search fonts" }).fill("beta");
  await expect.poll(names).toEqual(["Beta"]);
});
