/*
 * Checks which pictures `keepWork` can still bring into a new project when their files are gone
 * from the folder. The host is a stub that records what is written, while the resource loader, the
 * store and the drawing are real. One test covers pictures that were drawn now or earlier, the
 * other a photo that was never saved.
 */
import { expect, test, vi } from "vitest";
import { noFiles } from "#test/editor/noFiles.ts";
import { makeDocument, makeRow, makeShape } from "#test/documents.ts";
import { Project } from "#domain/project/Project.ts";
import { keepPicture } from "#render/resources/keptPictures.ts";
import { createResourceLoader, SCREEN_ROOM } from "#render/resources/ResourceLoader.ts";
import { emptyRequests } from "#render/resources/ResourceRequests.ts";
import { projectResourceUrl } from "#shared/resourceUrls.ts";
import { createEditorStore } from "../store/EditorStore.ts";
import { keepWork } from "./keepWork.ts";

// With `spy`, the module keeps working as it is, and a test can still replace a single result.
vi.mock(import("#shared/resourceUrls.ts"), { spy: true });

test("pictures whose files are gone are kept as they are drawn, or were", async () => {
  // The picture without any copy makes `keepWork` warn, which is expected here.
  vi.spyOn(console, "warn").mockImplementation(() => {});
  const writeProjectResource = vi.fn(async (_id: string, _name: string, _png: Uint8Array) => {});
  const kept = Project.make("Trips 2");
  vi.stubGlobal("host", {
    keepProject: async () => kept,
    // Only this file came along with the folder, so it must not be written again.
    listProjectResources: async () => ["there.png"],
    writeProjectResource,
  });
  const size = { width: 900, height: 3000 };
  const surface = new OffscreenCanvas(size.width, size.height);
  surface.getContext("2d")!.fillRect(0, 0, size.width, size.height);
  const address = URL.createObjectURL(await surface.convertToBlob());
  // Holds for the next call only: the loader draws “drawn.png” from this blob, and later calls
  // give the real address again.
  vi.mocked(projectResourceUrl).mockReturnValueOnce(address);
  const loader = createResourceLoader(kept.id, async () => []);
  await loader.onScreen.load({ ...emptyRequests(), images: new Set(["drawn.png"]) });
  const before = new URL(projectResourceUrl(kept.id, "seen before.png"), location.href).href;
  // This loader never loads the picture, so only the kept drawing can supply it.
  await keepPicture({ address: before, room: SCREEN_ROOM, surface, ...size, version: "1" });

  const pictures = ["there.png", "drawn.png", "seen before.png", "never seen.png"];
  const shapes = pictures.map((imageFileName) => makeShape({ type: "image", imageFileName }));
  const store = createEditorStore(makeDocument([makeRow({ shapes })]), "Trips", noFiles);
  // The id is that of the loader and of the kept picture; just the name differs.
  expect(await keepWork({ project: { ...kept, name: "Trips" }, store, loader })).toBe(kept);
  const written = writeProjectResource.mock.calls;
  // “there.png” is present already, and “never seen.png” has no copy anywhere. The missing one
  // must not keep the others from being written.
  expect(written.map(([id, name]) => [id, name])).toEqual([
    [kept.id, "drawn.png"],
    [kept.id, "seen before.png"],
  ]);
  for (const [, , png] of written) {
    expect(await createImageBitmap(new Blob([png.slice()]))).toMatchObject(size);
  }
});

test("a photo that never reached its folder comes along whole, and the editor can be left", async () => {
  const writeProjectResource = vi.fn(async (_id: string, _name: string, _png: Uint8Array) => {});
  const kept = Project.make("Trips 2");
  vi.stubGlobal("host", {
    keepProject: async () => kept,
    listProjectResources: async () => [],
    writeProjectResource,
  });
  vi.spyOn(console, "error").mockImplementation(() => {});
  const loader = createResourceLoader(kept.id, async () => []);
  // Saving and writing both fail, so the photo exists on the page alone.
  const gone = () => Promise.reject(new Error("The project is gone"));
  const store = createEditorStore(makeDocument([makeRow()]), "Trips", {
    ...noFiles,
    saveProject: gone,
    writeResource: gone,
    showUnwritten: (name, source) =>
      loader.showUnwritten(name, source && "file" in source ? source : undefined),
  });
  // Wide enough to show whether the photo is shrunk on its way: all 5000 pixels must arrive.
  const surface = new OffscreenCanvas(5000, 40);
  surface.getContext("2d")!.fillRect(0, 0, 5000, 40);
  const photo = await surface.convertToBlob({ type: "image/jpeg" });
  await store.getState().addImageShape("row", { x: 0, y: 0 }, photo);
  expect(await store.getState().flush()).toBe(false);

  await keepWork({ project: kept, store, loader });
  // The photo was a JPEG, but what is written is a PNG made from it.
  const [, , png] = writeProjectResource.mock.calls[0]!;
  expect(await createImageBitmap(new Blob([png.slice()]))).toMatchObject({ width: 5000 });
  // Saving would still fail, yet after leaving, `flush` must no longer hold the user back.
  store.getState().leave();
  expect(await store.getState().flush()).toBe(true);
});
