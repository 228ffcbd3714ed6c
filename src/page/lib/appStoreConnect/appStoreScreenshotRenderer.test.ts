/*
 * Tests the drawing of a plan's screenshots with a cache of mocks, so no pixels are drawn. `draw`
 * builds a document with one row and starts the renderer at once for its German page; each test
 * then awaits `ended` and looks at the calls that the mocks recorded. The id of a mock file tells
 * whether it came straight from the cache or from a copy.
 */
import { expect, test, vi } from "vitest";
import type { StagedScreenshotFile } from "#domain/store/StagedScreenshotFile.ts";
import { makeDocument, makeLocaleState, makeRow } from "#test/documents.ts";
import { uploadTarget } from "#test/stores/screenshotSets.ts";
import type { StoreRenderCache } from "../stores/createStoreRenderCache.ts";
import type { ScreenshotLoader } from "../stores/drawScreenshot.ts";
import { appStoreScreenshotRenderer } from "./appStoreScreenshotRenderer.ts";

const file = (id: string): StagedScreenshotFile => ({ id, fileSize: 1, md5: `md5 of ${id}` });

/** Draws the row "Phones", the only one of its document. */
function draw(fields: Parameters<typeof makeRow>[0], signal?: AbortSignal) {
  // `fields` come last, so a test can replace the id, too: with "another", the target still asks
  // for "Phones" and finds no row.
  const row = makeRow({ id: "Phones", label: "Phones", ...fields });
  const cache = {
    entry: vi.fn(async ({ localeCode, index }) => file(`${localeCode} ${index}`)),
    copy: vi.fn(async (sessionId, { id }) => file(`${sessionId}: ${id}`)),
    beginUse: vi.fn(),
    clear: vi.fn(),
  } satisfies StoreRenderCache;
  const data = makeDocument([row], makeLocaleState(["en", "de"]));
  const render = appStoreScreenshotRenderer(data, {} as ScreenshotLoader, cache);
  const rendered = vi.fn();
  const target = uploadTarget({
    rowId: "Phones",
    rowLabel: "Phones",
    displayType: "APP_IPHONE_67",
  });
  const localization = { id: "1", label: "de-DE", localeCode: "de" };
  return { cache, rendered, ended: render(target, localization, "plan", rendered, signal) };
}

test("a plan gets files of its own, in the row's order", async () => {
  const { rendered, ended } = draw({ templateWidth: 1290, templateHeight: 2796 });
  const screenshots = await ended;
  expect(rendered).toHaveBeenCalledTimes(3);
  expect(screenshots.map(({ fileName }) => fileName)).toEqual([
    "01_Phones_de.png",
    "02_Phones_de.png",
    "03_Phones_de.png",
  ]);
  // The prefix "plan: " shows that the plan holds the copy and not the cache's own file "de 2".
  // The index counts from 0, the file name from 1.
  expect(screenshots[2]).toMatchObject({
    id: "plan: de 2",
    index: 2,
    checksum: "md5 of plan: de 2",
    width: 1290,
    height: 2796,
  });
});

test.each([
  [{ id: "another" }, "The project changed after the preview was created."],
  [{}, "Phones has an unsupported screenshot size for iPhone"],
])("a row of %j ends the plan", async (fields, expected) => {
  const { rendered, ended } = draw(fields);
  await expect(ended).rejects.toThrow(expected);
  // The size is checked before the report, so a refused screenshot doesn't count as progress.
  expect(rendered).not.toHaveBeenCalled();
});

test("nothing more is drawn after a cancel", async () => {
  const { cache, ended } = draw({}, AbortSignal.abort());
  await expect(ended).rejects.toThrow("aborted");
  expect(cache.entry).not.toHaveBeenCalled();
});
