/*
 * Runs the render cache against a fake host that keeps sessions and files in memory. Each test
 * asks for screenshots through `asking`, then reads from `drawn` how many were stored and from
 * `files` or `disk` what is left. The host's state starts afresh before each test, so file and
 * session numbers can be written out as expected values.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { makeDocument, makeLocaleState, makeRow, makeShape } from "#test/documents.ts";
import { loaded } from "#test/drawing/resources.ts";
import type { ProjectData } from "#domain/document/ProjectData.ts";
import type { StagedScreenshotFile } from "#domain/store/StagedScreenshotFile.ts";
import type { StoreResult } from "#domain/store/StoreResult.ts";
import type { EncodedImage } from "#shared/EncodedImage.ts";
import { createStoreRenderCache } from "./createStoreRenderCache.ts";

/** The files of the host's side by their sessions. */
let disk: Map<string, Set<string>>;
/**
 * Answers for the next calls of `storeScreenshot`, used up one per call before anything is stored.
 */
let refusals: StoreResult<never>[];
let sessions: number;
/**
 * Counts stored files and gives them their ids; a refused one takes no number.
 */
let drawn: number;

const files = () => [...disk.values()].flatMap((held) => [...held]);
const staging = {
  async beginScreenshotSession() {
    sessions += 1;
    disk.set(`session ${sessions}`, new Set());
    return `session ${sessions}`;
  },
  async storeScreenshot(session: string, { bytes }: EncodedImage) {
    const refusal = refusals.shift();
    if (refusal) return refusal;
    drawn += 1;
    const file: StagedScreenshotFile = { id: `${drawn}`, fileSize: bytes.length, md5: "" };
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
  // A copy for each test, so that a spy set on one of its methods doesn't stay in `staging`.
  vi.stubGlobal("host", { appStoreConnect: { ...staging } });
});

/** The addresses of the fonts in "Brand", by file name. */
const addresses = new Map<string, string>();
/**
 * Only a document that uses "Brand" gets the addresses, which become part of its signature.
 */
const filesFor = (names: Iterable<string>) => (new Set(names).has("Brand") ? addresses : new Map());
const loader = { ...loaded(), filesFor };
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
  // The clone is another object with the same content: signatures compare text, not identity.
  expect(await render(0, structuredClone(data))).toBe(file);
  expect(await render(1)).not.toBe(file);
  expect(drawn).toBe(2);

  const renamed = makeDocument([{ ...row, label: "Hero" }], data.localeState);
  const translated = makeDocument(
    [row],
    makeLocaleState(["en", "de"], { de: { a: { text: "" } } }),
  );
  // Each change replaces the entry of index 0: file 3 takes the place of 1, then 4 that of 3. File
  // 2, of index 1, stays.
  for (const [changes, document] of [renamed, translated].entries()) {
    await render(0, document);
    expect(drawn).toBe(3 + changes);
    // Polled because `entry` doesn't wait until the obsolete file is discarded.
    await expect.poll(files).toEqual(["2", `${drawn}`]);
  }
});

test("a screenshot is drawn anew when a font file that it needs comes or changes", async () => {
  const text = makeShape({ type: "text", fontName: "Brand" });
  const inBrand = makeDocument([{ ...row, shapes: [text] }]);
  const { render } = asking();
  // The document stays the same. A new address under a known name must count as much as a new
  // name.
  for (const [index, [name, address]] of [
    ["regular.ttf", "/regular.ttf#1"],
    ["regular.ttf", "/regular.ttf#2"],
    ["bold.ttf", "/bold.ttf#3"],
  ].entries()) {
    addresses.set(name!, address!);
    await render(0, inBrand);
    await render(0, inBrand);
    expect(drawn).toBe(index + 1);
  }
});

test("files stay for as long as an upload uses the cache", async () => {
  const { cache, render } = asking();
  const releases = [cache.beginUse(), cache.beginUse()];
  await render(0);
  // Retires session 1 but can't discard it while there are users, so the next render opens session
  // 2.
  await cache.clear();
  await render(0);
  await releases[0]!();
  // A second call of the same release must not count, or the other user would lose its files here.
  await releases[0]!();
  expect(files()).toEqual(["1", "2"]);
  await releases[1]!();
  expect([...disk.keys()]).toEqual(["session 2"]);
});

test("a render that fails fails alone, and is tried again when asked for again", async () => {
  const { render } = asking();
  refusals.push({ ok: false, failure: { kind: "file", message: "The disk is full" } });
  // The one refusal meets whichever render stores first; the other two become files 1 and 2.
  const outcomes = await Promise.allSettled([0, 1, 2].map((index) => render(index)));
  const failed = outcomes.filter(({ status }) => status === "rejected");
  expect(failed).toMatchObject([{ reason: { message: "The disk is full" } }]);
  // Two renders come from the cache, and only the failed one is drawn again, as file 3.
  await Promise.all([0, 1, 2].map((index) => render(index)));
  expect(files()).toEqual(["1", "2", "3"]);
});

test("a session that couldn't begin is begun again", async () => {
  const begin = vi.spyOn(host.appStoreConnect, "beginScreenshotSession");
  begin.mockRejectedValueOnce(new Error("The disk is full"));
  const { render } = asking();
  await expect(render(0)).rejects.toThrow("The disk is full");
  // The failed promise was dropped, so this render asks for a session again instead of failing
  // with the old error.
  expect(await render(0)).toMatchObject({ id: "1" });
});

test("a missing picture fails the render, naming a row without a label as well", async () => {
  const shapes = [makeShape({ type: "image", imageFileName: "gone.png" })];
  const { render } = asking();
  await expect(render(0, makeDocument([{ ...row, shapes }]))).rejects.toThrow(
    "Row · de uses 1 image file that could not be read",
  );
  // Without a loader `entry` throws at once rather than returning a rejected promise, hence the
  // function here.
  expect(() => asking(createStoreRenderCache()).render(0)).toThrow(
    "A store render needs the project's resource loader.",
  );
});
