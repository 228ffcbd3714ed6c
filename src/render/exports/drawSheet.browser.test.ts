import { expect, test, vi } from "vitest";
import { CodableColor } from "#domain/document/fills/CodableColor.ts";
import { makeRow, makeShape } from "#test/documents.ts";
import { decoded } from "#test/drawing/pixels.ts";
import { createResourceLoader } from "../resources/ResourceLoader.ts";
import { screenshotFile } from "../screenshotFiles/screenshotFile.ts";
import { drawSheet } from "./drawSheet.ts";

const [WIDTH, HEIGHT, COUNT] = [90, 120, 12];
const loader = createResourceLoader("P", async () => []);
/** Each with another text; the first takes longest. */
const row = makeRow({
  templateCount: COUNT,
  templateWidth: WIDTH,
  templateHeight: HEIGHT,
  backgroundStyle: "gradient",
  shapes: Array.from({ length: COUNT }, (_, index) =>
    makeShape({
      type: "text",
      text: `${index} `.repeat(index === 0 ? 5000 : 1),
      shrinkToFit: true,
      x: index * WIDTH,
      width: WIDTH,
      height: 60,
      fontSize: 40,
      colorData: CodableColor.make(1, index / COUNT, 0),
    }),
  ),
});
const screenshots = row.templates.map((_, index) => ({ row, index, localeCode: "en" }));
const strip = { size: { width: WIDTH * COUNT, height: HEIGHT }, format: "png" } as const;

test("a row in one picture shows each screenshot as its own file does", async () => {
  const { image } = await drawSheet(strip, screenshots, loader);
  const { data, width } = await decoded(image);
  for (const [place, input] of screenshots.entries()) {
    const file = await decoded((await screenshotFile(input, loader, "png")).image);
    const lines = Array.from({ length: HEIGHT }, (_, y) => {
      const start = 4 * (y * width + place * WIDTH);
      return [...data.subarray(start, start + 4 * WIDTH)];
    });
    expect(lines.flat()).toEqual([...file.data]);
  }
});

test("a cancelled sheet ends at once, and so does its worker", async () => {
  const terminate = vi.spyOn(Worker.prototype, "terminate");
  const cancelling = new AbortController();
  const { signal } = cancelling;
  const sheet = drawSheet(strip, screenshots, loader, { signal });
  cancelling.abort(new Error("Cancelled"));
  await expect(sheet).rejects.toThrow("Cancelled");
  expect(terminate).toHaveBeenCalledOnce();
});

test("a background that can't be painted fails its sheet", async () => {
  const next = () => Promise.reject(new Error("No picture"));
  const background = { [Symbol.asyncIterator]: () => ({ next }) };
  const sheet = drawSheet(strip, screenshots, loader, { background });
  await expect(sheet).rejects.toThrow("No picture");
});
