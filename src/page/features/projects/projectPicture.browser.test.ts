import { createElement } from "react";
import { beforeEach, expect, onTestFinished, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { newId } from "#domain/core/newId.ts";
import { DocumentEncoder } from "#domain/document/DocumentEncoder.ts";
import { CodableColor } from "#domain/document/fills/CodableColor.ts";
import { Project } from "#domain/project/Project.ts";
import { makeDocument, makeRow, makeShape } from "#test/documents.ts";
import { beginPicture, frozeWindow } from "./pictureAttempts.ts";
import { ProjectThumbnail } from "./ProjectThumbnail.tsx";
import { projectPicture } from "./projectPicture.ts";

const GREEN = makeRow({ backgroundColor: CodableColor.make(0, 1, 0) });

const files = {
  readProjectThumbnail: vi.fn(async (): Promise<Uint8Array | null> => null),
  writeProjectThumbnail: vi.fn(async (_id: string, _modifiedAt: number, _png: Uint8Array) => {}),
  readProject: vi.fn(async () => DocumentEncoder.projectJson(makeDocument([GREEN]))),
  readTranslations: async () => ({}),
  listProjectResources: async () => [],
};

beforeEach(() => {
  vi.clearAllMocks();
  vi.stubGlobal("host", files);
});

const thumbnail = (id: string, modifiedAt = 1, signal = new AbortController().signal) =>
  projectPicture({ id, modifiedAt }, signal);

async function middle(png: Uint8Array<ArrayBuffer>): Promise<readonly number[]> {
  const picture = await createImageBitmap(new Blob([png]));
  const context = new OffscreenCanvas(1, 1).getContext("2d")!;
  context.drawImage(picture, -picture.width / 2, -picture.height / 2);
  return [...context.getImageData(0, 0, 1, 1).data];
}

test("a version is drawn once, and stored; the next version is drawn anew", async () => {
  const id = newId();
  const first = await thumbnail(id);
  expect(await middle(first!)).toEqual([0, 255, 0, 255]);
  expect(files.writeProjectThumbnail).toHaveBeenCalledExactlyOnceWith(id, 1, first);
  expect(await thumbnail(id)).toBe(first);
  expect(files.readProject).toHaveBeenCalledOnce();
  await thumbnail(id, 2);
  expect(files.readProject).toHaveBeenCalledTimes(2);
});

test("a stored picture spares the drawing, unless it is damaged", async () => {
  const png = (await thumbnail(newId()))!;
  files.readProject.mockClear();
  files.readProjectThumbnail.mockResolvedValueOnce(png);
  expect(await thumbnail(newId())).toEqual(png);
  expect(files.readProject).not.toHaveBeenCalled();

  const id = newId();
  files.readProjectThumbnail.mockResolvedValueOnce(png.slice(0, 30));
  expect(await thumbnail(id)).toEqual(png);
  expect(files.writeProjectThumbnail).toHaveBeenLastCalledWith(id, 1, png);
});

test("pictures come one at a time; one that is given up or fails holds up no other", async () => {
  const gone = new AbortController();
  files.readProject.mockResolvedValueOnce("{ not JSON");
  const asked = [thumbnail(newId()), thumbnail(newId(), 1, gone.signal), thumbnail(newId())];
  gone.abort();
  const [broken, dropped, last] = await Promise.allSettled(asked);
  expect([broken?.status, dropped?.status, last?.status]).toEqual([
    "rejected",
    "rejected",
    "fulfilled",
  ]);
  expect(files.readProject).toHaveBeenCalledTimes(2);
});

test("a project that takes too long holds up no other, and is drawn when it is asked for again", async () => {
  const [endless, other] = [newId(), newId()];
  vi.useFakeTimers({ toFake: ["setInterval", "clearInterval"] });
  files.readProject.mockReturnValueOnce(new Promise<never>(() => {}));
  const asked = [thumbnail(endless), thumbnail(other)];
  const outcomes = Promise.allSettled(asked);
  while (files.readProject.mock.calls.length === 0) await Promise.resolve();
  vi.advanceTimersByTime(20_000);
  vi.useRealTimers();
  expect((await outcomes).map(({ status }) => status)).toEqual(["rejected", "fulfilled"]);
  expect(await thumbnail(endless)).toBeDefined();
});

test("artwork that would take minutes isn't drawn, and isn't tried again", async () => {
  const filtered = '<rect width="9" height="9" filter="url(#f)"/>'.repeat(900);
  const svgContent = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 9 9"><filter id="f"><feMorphology radius="1"/></filter>${filtered}</svg>`;
  const row = makeRow({
    shapes: [makeShape({ type: "svg", svgContent, width: 1000, height: 2000 })],
  });
  files.readProject.mockResolvedValueOnce(DocumentEncoder.projectJson(makeDocument([row])));
  const id = newId();
  expect(await thumbnail(id)).toBeUndefined();
  expect(await thumbnail(id)).toBeUndefined();
  expect(files.readProject).toHaveBeenCalledOnce();
});

test("a project that froze the window is remembered by the next run", () => {
  const [frozen, drawn] = [newId(), newId()].map((id) => ({ id, modifiedAt: 1 }));
  beginPicture(drawn!)();
  beginPicture(frozen!);
  expect([frozeWindow(frozen!), frozeWindow(drawn!)]).toEqual([true, false]);
  // Once changed, it has another chance.
  expect(frozeWindow({ ...frozen!, modifiedAt: 2 })).toBe(false);
  dispatchEvent(new Event("pagehide"));
  expect(frozeWindow(frozen!)).toBe(false);
});

test("a card in view whose picture failed tries again after a while", async () => {
  vi.spyOn(console, "warn").mockImplementation(() => {});
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
  onTestFinished(() => void vi.useRealTimers());
  files.readProject.mockRejectedValueOnce(new Error("The file is locked"));
  const { container } = await render(
    createElement(ProjectThumbnail, { project: Project.make("") }),
  );
  await expect.poll(() => console.warn).toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(60_000);
  await expect.poll(() => container.querySelector("img")).toBeTruthy();
});

test("the memory keeps 32 pictures, and forgets first what it was given first", async () => {
  const png = (await thumbnail(newId()))!;
  files.readProjectThumbnail.mockResolvedValue(png);
  const ids = Array.from({ length: 33 }, newId);
  for (const id of ids) await thumbnail(id);
  const asksFor = async (id: string): Promise<boolean> => {
    files.readProjectThumbnail.mockClear();
    await thumbnail(id);
    return files.readProjectThumbnail.mock.calls.length > 0;
  };
  expect(await asksFor(ids[1]!)).toBe(false);
  expect(await asksFor(ids[0]!)).toBe(true);
  expect(await asksFor(ids[1]!)).toBe(true);
});
