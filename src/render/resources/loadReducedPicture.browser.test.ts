/*
 * Loads generated and shipped pictures through the real workers and the browser's cache. The first
 * tests look at the returned sizes: `width` and `height` stay those of the file, while `source`
 * has the reduced ones. The later tests write to the cache themselves, to see when a kept picture
 * is used, passed over or removed.
 */
import { expect, test } from "vitest";
import { projectResourceUrl } from "#shared/resourceUrls.ts";
import { deviceFrameUrl } from "./deviceFrameUrl.ts";
import { forgetKeptPictures, keepPicture, keptPicture } from "./keptPictures.ts";
import { loadReducedPicture } from "./loadReducedPicture.ts";

const picture = async (width: number, height: number): Promise<string> => {
  const canvas = new OffscreenCanvas(width, height);
  const context = canvas.getContext("2d")!;
  context.fillStyle = "#0a0";
  context.fillRect(0, 0, width, height);
  return URL.createObjectURL(await canvas.convertToBlob());
};

const room = { width: 400, height: 200 };

test("a picture is made to fit the room, and keeps its natural size", async () => {
  // The tighter side decides: the scale is the smaller of 400/300 and 200/1200, a sixth, which
  // gives 50 by 200.
  const high = await loadReducedPicture(await picture(300, 1200), room);
  expect(high).toMatchObject({ width: 300, height: 1200 });
  expect(high!.source).toMatchObject({ width: 50, height: 200 });
  const wide = await loadReducedPicture(await picture(1200, 300), room);
  expect(wide!.source).toMatchObject({ width: 400, height: 100 });
  // The scale would be 10 here, and pictures are never enlarged.
  const small = await loadReducedPicture(await picture(30, 20), room);
  expect(small!.source).toMatchObject({ width: 30, height: 20 });
});

test("what a worker can't decode, the page does; and what is no picture is none", async () => {
  const svg = '<svg xmlns="http://www.w3.org/2000/svg" width="40" height="20"/>';
  const address = URL.createObjectURL(new Blob([svg], { type: "image/svg+xml" }));
  expect(await loadReducedPicture(address, room)).toMatchObject({ width: 40, height: 20 });
  // The page's own attempt is for files of an SVG type only, so this one ends as undefined.
  const text = URL.createObjectURL(new Blob(["no picture"], { type: "image/png" }));
  expect(await loadReducedPicture(text, room)).toBeUndefined();
});

test("a smaller picture is kept for as long as its file is the same", async () => {
  // The cache key is built without a base address, so `keptPicture` needs an absolute one.
  const address = new URL(
    deviceFrameUrl("applewatchultra3-blackalpineloopblack-portrait")!,
    location.href,
  ).href;
  const load = () => loadReducedPicture(address, room, { isKept: true });
  const first = await load();
  // The load may end before its picture is kept, hence the polling.
  await expect.poll(() => keptPicture(address, room)).toBeDefined();

  const { version, width, height } = (await keptPicture(address, room))!;
  // No reduction of the real file is 7 pixels wide here, so that width proves that the source came
  // from the cache.
  const surface = new OffscreenCanvas(7, 7);
  surface.getContext("2d");
  const other = { address, room, surface, width, height };
  await keepPicture({ ...other, version });
  expect(await load()).toMatchObject({ width, height, source: { width: 7 } });
  // This replaces the entry under the same key. Its version differs from the server's, so it is
  // passed over and the file is decoded again, to the width of the first load.
  await keepPicture({ ...other, version: "another one" });
  const { source, ...size } = first!;
  expect(await load()).toMatchObject({ ...size, source: { width: (source as ImageBitmap).width } });
});

test("nothing is kept of a deleted project's pictures, and all of another's", async () => {
  const surface = new OffscreenCanvas(7, 7);
  surface.getContext("2d");
  const facts = { room, surface, width: 70, height: 70, version: "1" };
  // One name begins with the other, so a removal that compared too short a beginning would take
  // both.
  for (const projectId of ["one", "one-more"]) {
    const address = new URL(projectResourceUrl(projectId, "a.png"), location.href).href;
    await keepPicture({ ...facts, address });
  }
  await forgetKeptPictures(projectResourceUrl("one", ""));
  const kept = await (await caches.open("canvas-pictures")).keys();
  // The keys also carry the room as a query, which the path leaves out.
  const paths = kept.map(({ url }) => new URL(url).pathname);
  expect(paths).toContain(projectResourceUrl("one-more", "a.png"));
  expect(paths).not.toContain(projectResourceUrl("one", "a.png"));
});
