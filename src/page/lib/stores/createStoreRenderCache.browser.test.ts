import { beforeEach, expect, test, vi } from "vitest";
import { makeDocument, makeLocaleState, makeRow, makeShape } from "#test/documents.ts";
import { loaded } from "#test/drawing/resources.ts";
import type { ProjectData } from "#domain/document/ProjectData.ts";
import { CustomFontRegistry } from "#domain/fonts/CustomFontRegistry.ts";
import type { StagedScreenshotFile } from "#domain/store/StagedScreenshotFile.ts";
import type { StoreResult } from "#domain/store/StoreResult.ts";
import type { PngPixels } from "#shared/EncodedImage.ts";
import { createStoreRenderCache } from "./createStoreRenderCache.ts";

/** The files of the host's side by their sessions. */
let disk: Map<string, Set<string>>;
let refusals: StoreResult<never>[];
let sessions: number;
let drawn: number;

const files = () => [...disk.values()].flatMap((held) => [...held]);
const staging = {
  async beginScreenshotSession() {
    sessions += 1;
    disk.set(`session ${sessions}`, new Set());
    return `session ${sessions}`;
  },
  async storeScreenshot(session: string, { width, height }: PngPixels) {
    const refusal = refusals.shift();
    if (refusal) return refusal;
    drawn += 1;
    const file: StagedScreenshotFile = { id: `${drawn}`, fileSize: width * height, md5: "" };
    disk.get(session)!.add(file.id);
    return { ok: true, value: file } as const;
  },
  async discardScreenshotFile({ id }: StagedScreenshotFile) {
    for (const held of disk.values()) held.delete(id);
  },
  discardScreenshotSession: async (session: string) => void disk.delete(session),
};

beforeEach(() => {
  [disk, refusals, sessions, drawn] = [new Map(), [], 0, 0];
  vi.stubGlobal("host", { appStoreConnect: { ...staging } });
});

const fonts = { fontRegistry: () => CustomFontRegistry.make([]) };
const loader = { ...loaded(), ...fonts };
const row = makeRow({ templateWidth: 20, templateHeight: 10, label: "" });
const data = makeDocument([row], makeLocaleState(["en", "de"]));

/** Asks for a screenshot of the document's first row. */
function asking(cache = createStoreRenderCache(loader)) {
  const render = (index: number, document: ProjectData = data) =>
    cache.entry({ data: document, row: document.rows[0]!, localeCode: "de", index });
  return { cache, render };
}

test("a screenshot is drawn anew only when something that shows in it has changed", async () => {
  const { render } = asking();
  const file = await render(0);
  expect(await render(0, structuredClone(data))).toBe(file);
  expect(await render(1)).not.toBe(file);
  expect(drawn).toBe(2);

  const renamed = makeDocument([{ ...row, label: "Hero" }], data.localeState);
  const translated = makeDocument(
    [row],
    makeLocaleState(["en", "de"], { de: { a: { text: "" } } }),
  );
  for (const [changes, document] of [renamed, translated].entries()) {
    await render(0, document);
    expect(drawn).toBe(3 + changes);
    await vi.waitFor(() => expect(files()).toEqual(["2", `${drawn}`]));
  }
});

test("files stay for as long as an upload uses the cache", async () => {
  const { cache, render } = asking();
  const releases = [cache.beginUse(), cache.beginUse()];
  await render(0);
  await cache.clear();
  await render(0);
  await releases[0]!();
  await releases[0]!();
  expect(files()).toEqual(["1", "2"]);
  await releases[1]!();
  expect([...disk.keys()]).toEqual(["session 2"]);
});

test("renders run one after another in their order, past one that fails", async () => {
  let [running, most] = [0, 0];
  const order: string[] = [];
  const slow = {
    ...loader,
    load: async () => {
      most = Math.max(most, ++running);
      await new Promise((resolve) => setTimeout(resolve, 5));
      running -= 1;
    },
  };
  const { render } = asking(createStoreRenderCache(slow));
  refusals.push({ ok: false, failure: { kind: "file", message: "The disk is full" } });
  const outcomes = [0, 1, 2].map(async (index) => {
    const outcome = await render(index).then(
      ({ id }) => id,
      (error: Error) => error.message,
    );
    order.push(outcome);
  });
  await Promise.all(outcomes);
  expect(order).toEqual(["The disk is full", "1", "2"]);
  expect(most).toBe(1);
  expect(await render(0)).toMatchObject({ id: "3" });
});

test("the next are drawn while a few are being written", async () => {
  const { storeScreenshot } = host.appStoreConnect;
  let [running, most] = [0, 0];
  let write = () => {};
  const whenDiskIsFree = new Promise<void>((resolve) => (write = resolve));
  vi.spyOn(host.appStoreConnect, "storeScreenshot").mockImplementation(async (...picture) => {
    most = Math.max(most, ++running);
    await whenDiskIsFree;
    running -= 1;
    return storeScreenshot(...picture);
  });
  const long = makeRow({ templateWidth: 20, templateHeight: 10, templateCount: 12 });
  const { render } = asking();
  const document = makeDocument([long], data.localeState);
  const files = long.templates.map((_, index) => render(index, document));
  await vi.waitFor(() => expect(running).toBe(4));
  write();
  await Promise.all(files);
  expect(most).toBe(4);
});

test("a session that couldn't begin is begun again", async () => {
  const begin = vi.spyOn(host.appStoreConnect, "beginScreenshotSession");
  begin.mockRejectedValueOnce(new Error("The disk is full"));
  const { render } = asking();
  await expect(render(0)).rejects.toThrow("The disk is full");
  expect(await render(0)).toMatchObject({ id: "1" });
});

test("a missing picture fails the render, naming a row without a label as well", async () => {
  const shapes = [makeShape({ type: "image", imageFileName: "gone.png" })];
  const { render } = asking();
  await expect(render(0, makeDocument([{ ...row, shapes }]))).rejects.toThrow(
    "Row · de uses 1 image file that could not be read",
  );
  expect(() => asking(createStoreRenderCache()).render(0)).toThrow(
    "A store render needs the project's resource loader.",
  );
});
