import { DocumentEncoder } from "#domain/document/DocumentEncoder.ts";
import { ImageResources } from "#domain/document/ImageResources.ts";
import type { Project } from "#domain/project/Project.ts";
import { pngData } from "#page/lib/imageFiles.ts";
import { lastKeptPicture } from "#render/resources/keptPictures.ts";
import { type ResourceLoader, SCREEN_ROOM } from "#render/resources/ResourceLoader.ts";
import { finishEdits } from "../export/finishEdits.ts";
import type { OpenProject } from "../openProject.ts";

/**
 * Makes a new project of what is on screen. Of its pictures and fonts, those come along that still lie
 * in the old folder, and those that the page still has.
 */
export async function keepWork({ project, store, loader }: OpenProject): Promise<Project> {
  const document = await finishEdits(store);
  const text = DocumentEncoder.projectJson(document);
  const fonts = loader.fontFiles();
  const kept = await host.keepProject(project.id, project.name, text, fonts);
  const present = new Set(await host.listProjectResources(kept.id));
  const needed = [...ImageResources.referenced(document), ...fonts];
  for (const fileName of needed.filter((name) => !present.has(name))) {
    try {
      const file = await fileOnPage(fileName, loader);
      await host.writeProjectResource(kept.id, fileName, new Uint8Array(await file.arrayBuffer()));
    } catch (error) {
      console.warn(`${fileName} is lost with its project`, error);
    }
  }
  return kept;
}

/** The file as the page or the browser keeps it, or else the picture as it is or was drawn. */
async function fileOnPage(fileName: string, loader: ResourceLoader): Promise<Blob> {
  const address = loader.addressOf(fileName);
  // A photo that never reached the folder.
  if (address.startsWith("blob:")) {
    const photo = await fetch(address).then((response) => response.blob());
    return new Blob([await pngData(photo)]);
  }
  const kept = await fetch(address, { cache: "only-if-cached", mode: "same-origin" }).catch(
    () => undefined,
  );
  if (kept?.ok) return await kept.blob();
  const picture =
    loader.image(fileName) ??
    loader.onScreen.image(fileName) ??
    (await lastKeptPicture(address, SCREEN_ROOM));
  if (!picture) throw new Error("The page has no copy of it");
  // One that was made smaller for the canvas still takes the same place.
  const { source, width, height } = picture;
  const surface = new OffscreenCanvas(width, height);
  surface.getContext("2d")!.drawImage(source, 0, 0, width, height);
  return await surface.convertToBlob();
}
