/*
 * Turns projects into plain records in the order given, marks the one whose id equals the active
 * id, and writes times in UTC with fractions of a second cut off.
 */
import { ReferenceDate } from "#domain/core/ReferenceDate.ts";
import type { Project } from "#domain/project/Project.ts";

/** The projects as agents see them listed. */
export function projectList(projects: readonly Project[], activeProjectId: string | undefined) {
  return projects.map((project) => ({
    id: project.id,
    name: project.name,
    is_active: project.id === activeProjectId,
    is_starred: project.isStarred,
    asc_app_id: project.ascAppId,
    google_play_package_name: project.googlePlayPackageName,
    modified_at: `${ReferenceDate.toDate(project.modifiedAt).toISOString().slice(0, 19)}Z`,
  }));
}
