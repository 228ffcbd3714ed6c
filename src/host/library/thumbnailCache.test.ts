/*
 * Writes thumbnails to a real cache folder, changes the files or the conditions around them, and
 * checks what can still be read. The cache folder isn't made beforehand, so the first write has to
 * create it. What doesn't match its stamp must read as null, while arguments that can't be right
 * must reject.
 */
import { readdir, readFile, writeFile } from "node:fs/promises";
import path from "node:path";
import { beforeEach, expect, test } from "vitest";
import { temporaryFolder } from "#test/temporaryFolder.ts";
import { createProjectThumbnailCache, type ProjectThumbnailCache } from "./thumbnailCache.ts";

const ID = "0F4D4C4E-0000-4000-8000-00000000000A";
const SIGNATURE = [137, 80, 78, 71, 13, 10, 26, 10];
/**
 * The cache checks the signature and the size but doesn't decode the picture, so any bytes may
 * follow.
 */
const png = new Uint8Array([...SIGNATURE, 1, 2, 3]);
const isCurrent = async (): Promise<boolean> => true;

let folder: string;
let cache: ProjectThumbnailCache;
beforeEach(async () => {
  folder = path.join(await temporaryFolder(), "Cache");
  cache = createProjectThumbnailCache(folder);
});

test("a thumbnail is answered for exactly the time it was drawn for", async () => {
  // Not awaited on purpose: the read below must queue behind this write. The lowercase id must
  // also lead to the same files as the uppercase one.
  const written = cache.write(ID.toLowerCase(), 100.5, png, isCurrent);
  expect(await cache.read(ID, 100.5)).toEqual(Buffer.from(png));
  await written;
  expect(await cache.read(ID, 100.50001)).toBeNull();
  await cache.remove(ID);
  expect(await readdir(folder)).toEqual([]);
  expect(await cache.read(ID, 100.5)).toBeNull();
});

test("a picture of a state that the project has left is never stored", async () => {
  await cache.write(ID, 1, png, async () => false);
  expect(await cache.read(ID, 1)).toBeNull();
});

test.each([
  ["the picture", `${ID}.png`, Buffer.from([...SIGNATURE, 1, 2, 4])],
  ["the stamp", `${ID}.png.version`, Buffer.from("{")],
])("a thumbnail counts as missing once something else wrote %s", async (_, name, bytes) => {
  // The altered picture keeps its signature and length and differs in the last byte, 3 to 4, so
  // only the digest gives it away.
  await cache.write(ID, 1, png, isCurrent);
  await writeFile(path.join(folder, name), bytes);
  expect(await cache.read(ID, 1)).toBeNull();
});

test("thumbnails of another version are drawn anew", async () => {
  await cache.write(ID, 1, png, isCurrent);
  const stamp = path.join(folder, `${ID}.png.version`);
  // The replaced text has to follow the cache's version number. If it no longer matched, the stamp
  // would stay valid and the test would fail.
  await writeFile(stamp, (await readFile(stamp, "utf8")).replace('"version":4', '"version":3'));
  expect(await cache.read(ID, 1)).toBeNull();
});

// The last picture has a proper signature and 16,777,217 bytes, one more than 16 × 1024 × 1024.
test.each([
  ["../x", 1, png, "Invalid project id"],
  [ID, Number.POSITIVE_INFINITY, png, "Invalid thumbnail timestamp"],
  [ID, "1", png, "Invalid thumbnail timestamp"],
  [ID, 1, new Uint8Array([1, 2, 3]), "Invalid thumbnail PNG"],
  [ID, 1, Buffer.concat([png, Buffer.alloc(16_777_217 - png.length)]), "Invalid thumbnail PNG"],
])("writing for %s at %s is refused when it can't be right", async (id, time, bytes, message) => {
  await expect(cache.write(id, time, bytes, isCurrent)).rejects.toThrow(message);
});
