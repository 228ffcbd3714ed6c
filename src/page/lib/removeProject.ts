import { projectResourceUrl } from "#shared/resourceUrls.ts";
import { forgetKeptPictures } from "#render/resources/keptPictures.ts";

/** Deletes a project for good, with what the browser keeps of its pictures. */
export async function removeProject(projectId: string): Promise<void> {
  await host.deleteProject(projectId);
  await forgetKeptPictures(projectResourceUrl(projectId, "")).catch((error: unknown) =>
    console.warn("The kept pictures of a deleted project couldn't be removed", error),
  );
}
