import { type Project, sameId } from "#domain/project/Project.ts";
import { ProjectIndex } from "#domain/project/ProjectIndex.ts";

/**
 * What the library says of the open project now: an upload or an agent may have given it another app
 * since it was opened.
 */
export async function readIndexEntry({ id }: Project): Promise<Project | undefined> {
  const index = ProjectIndex.fromFile(await host.readProjectIndex());
  return index.projects.find((project) => sameId(project.id, id));
}
