import { beforeEach, describe, expect, test, vi } from "vitest";
import { surface } from "#test/drawing/pixels.ts";
import { sharedRenderer } from "./sharedRenderer.ts";

/** Each test has the caches for itself. */
beforeEach(() => {
  vi.resetModules();
});

function picture(width: number, height: number): OffscreenCanvas {
  return new OffscreenCanvas(width, height);
}

describe("snapshots", () => {
  test("beyond 160 push out the one that was not used for longest", async () => {
    const { cachedSnapshot, storeSnapshot } = await import("./snapshotCache.ts");
    for (let count = 0; count < 160; count++) storeSnapshot(`${count}`, picture(1, 1));
    expect(cachedSnapshot("0")).toBeDefined();
    storeSnapshot("160", picture(1, 1));
    expect(cachedSnapshot("0")).toBeDefined();
    expect(cachedSnapshot("1")).toBeUndefined();
    expect(cachedSnapshot("2")).toBeDefined();
  });

  test("beyond 256 MiB push out older ones, but the newest stays whatever its size", async () => {
    const { cachedSnapshot, storeSnapshot } = await import("./snapshotCache.ts");
    storeSnapshot("half", picture(8192, 4096));
    storeSnapshot("other half", picture(8192, 4096));
    expect(cachedSnapshot("half")).toBeDefined();
    storeSnapshot("huge", picture(8192, 8193));
    expect(cachedSnapshot("half")).toBeUndefined();
    expect(cachedSnapshot("other half")).toBeUndefined();
    expect(cachedSnapshot("huge")).toBeDefined();
    storeSnapshot("small", picture(1, 1));
    expect(cachedSnapshot("huge")).toBeUndefined();
    expect(cachedSnapshot("small")).toBeDefined();
  });

  test("go when the graphics driver loses their pixels", async () => {
    const { cachedSnapshot, storeSnapshot } = await import("./snapshotCache.ts");
    const lost = picture(1, 1);
    storeSnapshot("lost", lost);
    storeSnapshot("kept", picture(1, 1));
    lost.dispatchEvent(new Event("contextlost"));
    expect(cachedSnapshot("lost")).toBeUndefined();
    expect(cachedSnapshot("kept")).toBeDefined();
  });
});

test("the screen textures used last are kept, the seventeenth frees the oldest", async () => {
  const { screenTexture } = await import("./screenTextures.ts");
  const renderer = sharedRenderer()!;
  const source = surface(2, 2).canvas;
  const pictures = Array.from({ length: 17 }, () => ({ source, width: 2, height: 2 }));
  const freed: number[] = [];
  for (const [index, shown] of pictures.slice(0, 16).entries()) {
    screenTexture(renderer, shown).addEventListener("dispose", () => freed.push(index));
  }
  screenTexture(renderer, pictures[0]!);
  expect(freed).toEqual([]);
  screenTexture(renderer, pictures[16]!);
  expect(freed).toEqual([1]);
});
