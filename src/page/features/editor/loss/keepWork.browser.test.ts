import { expect, test, vi } from "vitest";
import { noFiles } from "#test/editor/noFiles.ts";
import { makeDocument, makeRow, makeShape } from "#test/documents.ts";
import { Project } from "#domain/project/Project.ts";
import { createResourceLoader } from "#render/resources/ResourceLoader.ts";
import { emptyRequests } from "#render/resources/ResourceRequests.ts";
import { projectResourceUrl } from "#shared/resourceUrls.ts";
import { createEditorStore } from "../store/EditorStore.ts";
import { keepWork } from "./keepWork.ts";

vi.mock(import("#shared/resourceUrls.ts"), { spy: true });

test("pictures whose files are gone are kept as they are drawn", async () => {
  const surface = new OffscreenCanvas(900, 3000);
  surface.getContext("2d")!.fillRect(0, 0, 900, 3000);
  const address = URL.createObjectURL(await surface.convertToBlob());
  vi.mocked(projectResourceUrl).mockReturnValue(address);
  vi.spyOn(console, "warn").mockImplementation(() => {});
  const writeProjectResource = vi.fn(async (_id: string, _name: string, _png: Uint8Array) => {});
  const kept = Project.make("Trips 2");
  vi.stubGlobal("host", {
    keepProject: async () => kept,
    listProjectResources: async () => ["there.png"],
    writeProjectResource,
  });
  const loader = createResourceLoader("P", async () => []);
  await loader.onScreen.load({ ...emptyRequests(), images: new Set(["drawn.png"]) });
  URL.revokeObjectURL(address);

  const shapes = ["there.png", "drawn.png", "never seen.png"].map((imageFileName) =>
    makeShape({ type: "image", imageFileName }),
  );
  const store = createEditorStore(makeDocument([makeRow({ shapes })]), "Trips", noFiles);
  expect(await keepWork({ project: Project.make("Trips"), store, loader })).toBe(kept);
  expect(writeProjectResource).toHaveBeenCalledOnce();
  const [id, name, png] = writeProjectResource.mock.lastCall!;
  expect([id, name]).toEqual([kept.id, "drawn.png"]);
  const size = { width: 900, height: 3000 };
  expect(await createImageBitmap(new Blob([png.slice()]))).toMatchObject(size);
});
