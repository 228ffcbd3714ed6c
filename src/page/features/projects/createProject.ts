/*
 * Creates a project through the host, either from a template or from drafted rows.
 */
import { DocumentEncoder } from "#domain/document/DocumentEncoder.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import { BlankProjectRowDraft } from "#domain/project/BlankProjectRowDraft.ts";
import type { Project } from "#domain/project/Project.ts";

/** What a new project starts with. */
export type ProjectContent =
  | { readonly templateId: string }
  | { readonly drafts: readonly BlankProjectRowDraft[] };

export function createProject(name: string, content: ProjectContent): Promise<Project> {
  // The property tells the two kinds of content apart. A template goes to the host by id alone,
  // whereas drafts are first built into a document here and sent as JSON.
  if ("templateId" in content) return host.createProjectFromTemplate(content.templateId, name);
  const document = ProjectData.make(BlankProjectRowDraft.rows(content.drafts));
  return host.createProject(name, DocumentEncoder.projectJson(document));
}
