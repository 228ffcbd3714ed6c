/*
 * Exercises the limits of the two caches, for finished snapshots and for screen textures, and the
 * retry after a failed read. Both caches are module-level state, so each test imports its cache
 * module inside its own body, after the registry has been reset. A static import would carry one
 * test's entries into the next.
 */
import { beforeEach, describe, expect, test, vi } from "vitest";
import { sharedRenderer } from "./sharedRenderer.ts";

/** Each test has the caches for itself. */
beforeEach(() => {
  vi.resetModules();
});

function canvas(width: number, height: number): OffscreenCanvas {
  const created = new OffscreenCanvas(width, height);
  // A canvas that has no context yet makes transferToImageBitmap throw.
  created.getContext("2d");
  return created;
}

function picture(width: number, height: number): ImageBitmap {
  return canvas(width, height).transferToImageBitmap();
}

describe("snapshots", () => {
  test("beyond 160 push out the one that was not used for longest", async () => {
    const { cachedSnapshot, storeSnapshot } = await import("./snapshotCache.ts");
    for (let count = 0; count < 160; count++) storeSnapshot(`${count}`, picture(1, 1));
    // Reading counts as use, so "1" is now the oldest and goes when "160" arrives.
    expect(cachedSnapshot("0")).toBeDefined();
    storeSnapshot("160", picture(1, 1));
    expect(cachedSnapshot("0")).toBeDefined();
    expect(cachedSnapshot("1")).toBeUndefined();
    expect(cachedSnapshot("2")).toBeDefined();
  });

  test("beyond 256 MiB push out older ones, but the newest stays whatever its size", async () => {
    const { cachedSnapshot, storeSnapshot } = await import("./snapshotCache.ts");
    // At four bytes a pixel this is 128 MiB, so the two halves fill the limit exactly and both
    // stay.
    storeSnapshot("half", picture(8192, 4096));
    storeSnapshot("other half", picture(8192, 4096));
    expect(cachedSnapshot("half")).toBeDefined();
    // One row more than 256 MiB: over the limit even alone, it stays until "small" comes.
    storeSnapshot("huge", picture(8192, 8193));
    expect(cachedSnapshot("half")).toBeUndefined();
    expect(cachedSnapshot("other half")).toBeUndefined();
    expect(cachedSnapshot("huge")).toBeDefined();
    storeSnapshot("small", picture(1, 1));
    expect(cachedSnapshot("huge")).toBeUndefined();
    expect(cachedSnapshot("small")).toBeDefined();
  });
});

test("the screen textures used last are kept, the seventeenth frees the oldest", async () => {
  const { screenTexture } = await import("./screenTextures.ts");
  const renderer = sharedRenderer()!;
  const address = URL.createObjectURL(await canvas(2, 2).convertToBlob());
  const show = (identity: number) =>
    screenTexture(renderer, { identity: `${identity}`, address, room: { width: 2, height: 2 } });
  const freed: number[] = [];
  for (let index = 0; index < 16; index++) {
    const shown = await show(index);
    shown.texture.addEventListener("dispose", () => freed.push(index));
  }
  // Showing 0 again moves it to the end of the order, so 16 pushes out 1.
  await show(0);
  expect(freed).toEqual([]);
  await show(16);
  expect(freed).toEqual([1]);
});

test("a screen that couldn't be read is read again", async () => {
  const { screenTexture } = await import("./screenTextures.ts");
  const read = vi.spyOn(globalThis, "fetch").mockRejectedValueOnce(new Error("interrupted"));
  const address = URL.createObjectURL(await canvas(2, 2).convertToBlob());
  const show = () =>
    screenTexture(sharedRenderer()!, { identity: "A", address, room: { width: 2, height: 2 } });
  // The rejected promise leaves the cache; otherwise the second call would get the same error.
  await expect(show()).rejects.toThrow("interrupted");
  expect((await show()).isWide).toBe(false);
  read.mockRestore();
});
